import { useRef, useState, type KeyboardEvent } from 'react';
import { Icon, type IconName } from '../icons/Icon.tsx';
import { classes } from './classes.ts';

const LONGEST_DRAFT = 16;

interface NumberStepperProps {
  value: number;
  onChange: (value: number) => void;
  min?: number;
  max?: number;
  disabled?: boolean;
  /** Accessible name of the field. */
  label?: string;
  className?: string;
}

/** What a draft says, as typed: spaces and commas separate thousands. */
function readDraft(draft: string): number | undefined {
  const digits = draft.replace(/[\s,]/g, '');
  if (digits === '' || digits === '-') return undefined;
  const number = Number(digits);
  return Number.isFinite(number) ? number : undefined;
}

export function NumberStepper({
  value,
  onChange,
  min = 1,
  max = 1_000_000,
  disabled = false,
  label,
  className,
}: NumberStepperProps) {
  const field = useRef<HTMLInputElement>(null);
  const [draft, setDraft] = useState<string>();
  /** Set by Escape, so that the blur it causes doesn't commit. */
  const isCancelled = useRef(false);

  const clamp = (number: number) => Math.min(max, Math.max(min, Math.round(number)));
  const text = draft ?? String(value);

  const step = (by: number) => {
    setDraft(undefined);
    onChange(clamp(value + by));
  };

  const type = (typed: string) => {
    // Chinese and Japanese keyboards type wide digits, which count as the plain ones.
    const plain = typed.normalize('NFKC');
    const next = plain.replace(min < 0 ? /[^\d.,\s-]/g : /[^\d.,\s]/g, '').slice(0, LONGEST_DRAFT);
    setDraft(next);
    const number = readDraft(next);
    if (number === undefined || number < min || number > max) return;
    if (Math.round(number) !== value) onChange(Math.round(number));
  };

  const focus = () => {
    isCancelled.current = false;
    setDraft(String(value));
    requestAnimationFrame(() => {
      // On a busy machine the first digit may come before the frame: the next one mustn't replace it.
      if (field.current?.value === String(value)) field.current.select();
    });
  };

  const leave = () => {
    setDraft(undefined);
    const number = isCancelled.current || draft === undefined ? undefined : readDraft(draft);
    if (number !== undefined && clamp(number) !== value) onChange(clamp(number));
  };

  const press = (event: KeyboardEvent<HTMLInputElement>) => {
    if (event.key === 'Enter') event.currentTarget.blur();
    if (event.key === 'Escape') {
      // The first Escape gives up the draft; only the next one reaches a dialog around the field.
      event.stopPropagation();
      isCancelled.current = true;
      event.currentTarget.blur();
    }
    if (event.key === 'ArrowUp' || event.key === 'ArrowDown') {
      event.preventDefault();
      step(event.key === 'ArrowUp' ? 1 : -1);
    }
  };

  const button = (label: string, icon: IconName, by: number, isAtBound: boolean) => (
    <button
      type="button"
      aria-label={label}
      disabled={disabled || isAtBound}
      onClick={() => step(by)}
      className="focus-ring flex w-6 shrink-0 items-center justify-center text-gray-400 transition-colors ring-inset enabled:hover:text-white disabled:cursor-not-allowed disabled:opacity-30"
    >
      <Icon name={icon} strokeWidth={2.5} className="size-3" />
    </button>
  );

  return (
    <div
      className={classes(
        'inline-flex h-7 overflow-hidden rounded-lg border border-white/10 bg-field transition-colors focus-within:border-white/30',
        disabled && 'opacity-50',
        className,
      )}
    >
      {button('Decrease', 'minus', -1, value <= min)}
      <input
        ref={field}
        type="text"
        inputMode="numeric"
        aria-label={label}
        value={text}
        disabled={disabled}
        // A keyboard that composes its characters holds on to them until it is done.
        onChange={({ target, nativeEvent }) =>
          (nativeEvent as InputEvent).isComposing ? setDraft(target.value) : type(target.value)
        }
        onCompositionEnd={(event) => type(event.currentTarget.value)}
        onFocus={focus}
        onBlur={leave}
        onKeyDown={press}
        style={{ width: `${Math.min(14, Math.max(5, text.length)) + 2}ch` }}
        className="bg-transparent text-center text-[11px] font-semibold text-white tabular-nums outline-hidden"
      />
      {button('Increase', 'plus', 1, value >= max)}
    </div>
  );
}
