import { useRef, useState, type KeyboardEvent } from 'react';

interface DraftFieldProps {
  value: number;
  /** The value as it is shown while nobody types. */
  text: string;
  /** Takes out what can't be a part of a number. */
  clean: (typed: string) => string;
  /** Undefined while the draft says no number. */
  read: (draft: string) => number | undefined;
  /** Every number on the way, then the last one once the field is left. */
  onNumber: (number: number, isLast: boolean) => void;
  onStep: (direction: 1 | -1) => void;
  /** In letters, for a text of that length. */
  width: (length: number) => number;
  disabled?: boolean;
  /** Accessible name. */
  label?: string;
}

/** Where the number of a stepper is typed: it counts while it is being typed, and Escape gives up the rest. */
export function DraftField({
  value,
  text: settled,
  clean,
  read,
  onNumber,
  onStep,
  width,
  disabled,
  label,
}: DraftFieldProps) {
  const field = useRef<HTMLInputElement>(null);
  const [draft, setDraft] = useState<string>();
  /** Set by Escape, so that the blur it causes doesn't commit. */
  const isCancelled = useRef(false);
  const text = draft ?? settled;

  const type = (typed: string) => {
    // Chinese and Japanese keyboards type wide digits, which count as the plain ones.
    const next = clean(typed.normalize('NFKC'));
    setDraft(next);
    const number = read(next);
    if (number !== undefined) onNumber(number, false);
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
    const number = isCancelled.current || draft === undefined ? undefined : read(draft);
    if (number !== undefined) onNumber(number, true);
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
      setDraft(undefined);
      onStep(event.key === 'ArrowUp' ? 1 : -1);
    }
  };

  return (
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
      style={{ width: `${width(text.length)}ch` }}
      className="bg-transparent text-center text-[11px] font-semibold text-white tabular-nums outline-hidden"
    />
  );
}
