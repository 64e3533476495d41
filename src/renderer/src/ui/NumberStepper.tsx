import { useTranslator } from '../i18n/index.ts';
import { NumberStepperInput } from './NumberStepperInput.tsx';
import { parseNumber } from './parseNumber.ts';
import { StepperFrame } from './StepperFrame.tsx';

const MAX_TEXT_LENGTH = 16;

interface NumberStepperProps {
  value: number;
  onChange: (value: number) => void;
  min?: number;
  max?: number;
  /**
   * Applies a typed number only when the streamer leaves the field. Otherwise, typing 500 would first apply 5
   * and 50.
   */
  commitsOnBlur?: boolean;
  /** Accessible name of the field. */
  label?: string;
  className?: string;
}

export function NumberStepper({
  value,
  onChange,
  min = 1,
  max = 1_000_000,
  commitsOnBlur = false,
  label,
  className,
}: NumberStepperProps) {
  const t = useTranslator();
  const clamp = (number: number) => Math.min(max, Math.max(min, Math.round(number)));
  const step = (direction: 1 | -1, from = value) => {
    const newValue = clamp(from + direction);
    onChange(newValue);
    return newValue;
  };
  return (
    <StepperFrame
      decrease={{ label: t('common.action.decrease'), isAtBound: value <= min }}
      increase={{ label: t('common.action.increase'), isAtBound: value >= max }}
      onStep={step}
      className={className}
    >
      <NumberStepperInput
        value={value}
        formattedValue={String(value)}
        maxLength={MAX_TEXT_LENGTH}
        parse={(typedText) => {
          const number = parseNumber(typedText, Infinity, min);
          return Number.isNaN(number) ? undefined : number;
        }}
        onNumberTyped={(number, isFinal) => {
          if (!isFinal && (commitsOnBlur || number < min || number > max)) return false;
          if (clamp(number) !== value) onChange(clamp(number));
          return true;
        }}
        onStep={step}
        getWidth={(length) => Math.min(14, Math.max(5, length)) + 2}
        label={label}
      />
    </StepperFrame>
  );
}
