import {
  type KeyboardEvent,
  type MouseEvent,
  useEffect,
  useEffectEvent,
  useLayoutEffect,
  useRef,
} from 'react';
import { clearUndoHistory } from './clearUndoHistory.ts';
import { useTypedText } from './useTypedText.ts';

interface NumberStepperInputProps {
  value: number;
  /** The formatted value, which is shown while the streamer isn't typing. */
  formattedValue: string;
  /** Reads the number from the typed text. Undefined if the text contains no number. */
  parse: (typedText: string) => number | undefined;
  /**
   * Called with each number while the streamer types. Returns whether it has applied the number. If not, it is
   * called again when they leave the field (`isFinal`).
   */
  onNumberTyped: (number: number, isFinal: boolean) => boolean;
  /** Called on the arrow keys. `from` is the number in the field, if it contains one. Returns the new number. */
  onStep: (direction: 1 | -1, from?: number) => number;
  maxLength: number;
  /** Returns the width of the field for a text of this length, both in characters. */
  getWidth: (length: number) => number;
  /** Accessible name. */
  label?: string;
}

/**
 * The field of a number stepper. The number applies while it is being typed. Escape discards what hasn't been
 * applied yet.
 */
export function NumberStepperInput({
  value,
  formattedValue,
  parse,
  onNumberTyped,
  onStep,
  maxLength,
  getWidth,
  label,
}: NumberStepperInputProps) {
  const field = useRef<HTMLInputElement>(null);
  const { isFocused, fieldProps, replaceText, applyText } = useTypedText(
    String(value),
    (typedText, isFinal) => {
      const number = parse(typedText);
      return number !== undefined && onNumberTyped(number, isFinal);
    },
  );
  // The field may disappear while it has the focus, for instance because the game has stopped. React then ignores
  // `blur`.
  const applyTextOfRemovedField = useEffectEvent(applyText);
  useEffect(() => () => applyTextOfRemovedField(), []);

  // Show the plain number while the field has the focus: deleting the last digit of "1,000" would leave
  // "1,00", which means 1.
  const text = isFocused ? fieldProps.value : formattedValue;

  // Select the number, so that typing replaces it. A layout effect does that before the next key press.
  useLayoutEffect(() => {
    if (isFocused) field.current?.select();
  }, [isFocused]);

  /**
   * Focuses the field, and stops the browser's own reaction to the click: that would place the caret, so that
   * the number would no longer be selected.
   */
  const handleMouseDown = (event: MouseEvent<HTMLInputElement>) => {
    if (event.button !== 0 || event.currentTarget === document.activeElement) return;
    event.preventDefault();
    event.currentTarget.focus({ preventScroll: true });
  };

  const handleKeyDown = (event: KeyboardEvent<HTMLInputElement>) => {
    const { key, currentTarget } = event;
    if (key === 'Escape') {
      // The first Escape only discards the text. A dialog that contains the field closes on the next one.
      event.stopPropagation();
      replaceText(undefined);
    }
    if (key === 'Escape' || key === 'Enter') currentTarget.blur();
    if (key === 'ArrowUp' || key === 'ArrowDown') {
      event.preventDefault();
      clearUndoHistory(currentTarget);
      replaceText(String(onStep(key === 'ArrowUp' ? 1 : -1, parse(currentTarget.value))));
    }
  };

  return (
    <input
      ref={field}
      type="text"
      inputMode="numeric"
      aria-label={label}
      {...fieldProps}
      value={text}
      maxLength={maxLength}
      onMouseDown={handleMouseDown}
      onKeyDown={handleKeyDown}
      style={{ width: `${getWidth(text.length)}ch` }}
      className="bg-transparent text-center text-[11px] font-semibold text-white tabular-nums outline-hidden"
    />
  );
}
