import { type InputHTMLAttributes, useEffect, useEffectEvent, useRef, useState } from 'react';
import { forgetTyping } from '../../../ui/forgetTyping.ts';
import { TextInput } from '../../../ui/TextInput.tsx';

export interface CommitFieldProps extends Omit<
  InputHTMLAttributes<HTMLInputElement>,
  'value' | 'onChange' | 'step'
> {
  value: string;
  /** Hears only of what was typed and differs: each change loads the widget anew on stream. */
  onCommit: (typed: string) => void;
  /** What a typed text means; undefined for nothing. */
  read?: (typed: string) => string | undefined;
  /** The text that an arrow key puts in the place of what is there. */
  step?: (typed: string, direction: 1 | -1) => string;
}

/** No widget shows more. A whole page pasted by mistake would be in the scene for good, and too much for a hosted link. */
const MOST_LETTERS = 300;

/** Takes a text once the field is left, by Enter, or with the dialog that closes around it. */
export function CommitField({ value, onCommit, read = (typed) => typed, step, ...rest }: CommitFieldProps) {
  const [draft, setDraft] = useState<string>();
  const typed = useRef<string>(undefined);
  const commit = () => {
    const last = typed.current === undefined ? undefined : read(typed.current);
    typed.current = undefined;
    if (last !== undefined && last !== value) onCommit(last);
  };
  const type = (text: string) => {
    typed.current = text;
    setDraft(text);
  };
  const number = step && ((draft === undefined ? undefined : read(draft)) ?? value);
  const leave = useEffectEvent(commit);
  useEffect(() => () => leave(), []);
  return (
    <TextInput
      maxLength={MOST_LETTERS}
      value={draft ?? value}
      aria-valuenow={number ? Number(number) : undefined}
      onChange={({ target }) => type(target.value)}
      onBlur={({ currentTarget }) => {
        commit();
        forgetTyping(currentTarget);
        setDraft(undefined);
      }}
      onKeyDown={(event) => {
        const { key, currentTarget, nativeEvent } = event;
        // A dialog around the field closes, and what was typed counts.
        const isGivenUp = key === 'Escape' && !currentTarget.closest('[role=dialog]');
        if (isGivenUp) type(value);
        // Enter also ends a word that the keyboard is composing.
        if (isGivenUp || (key === 'Enter' && !nativeEvent.isComposing)) currentTarget.blur();
        if (step && (key === 'ArrowUp' || key === 'ArrowDown')) {
          event.preventDefault();
          // As if typed: a text that is set is unknown to the browser's undo, which then glues two together.
          const next = step(currentTarget.value, key === 'ArrowUp' ? 1 : -1);
          currentTarget.select();
          document.execCommand('insertText', false, next);
        }
      }}
      {...rest}
    />
  );
}
