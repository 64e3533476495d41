import { type InputHTMLAttributes, useEffect, useEffectEvent, useRef, useState } from 'react';
import { classes } from '../../../ui/classes.ts';
import { TextInput } from '../../../ui/TextInput.tsx';

interface CommitFieldProps extends Omit<InputHTMLAttributes<HTMLInputElement>, 'value' | 'onChange'> {
  value: string;
  /** Hears only of what was typed and differs: each change loads the widget anew on stream. */
  onCommit: (typed: string) => void;
}

/** No widget shows more. A whole page pasted by mistake would be in the scene for good, and too much for a hosted link. */
const MOST_LETTERS = 300;

/** Takes a text once the field is left, by Enter, or with the dialog that closes around it. */
export function CommitField({ value, onCommit, className, ...rest }: CommitFieldProps) {
  const [draft, setDraft] = useState<string>();
  const typed = useRef<string>(undefined);
  const commit = () => {
    const last = typed.current;
    typed.current = undefined;
    if (last !== undefined && last !== value) onCommit(last);
  };
  const leave = useEffectEvent(commit);
  useEffect(() => () => leave(), []);
  return (
    <TextInput
      maxLength={MOST_LETTERS}
      value={draft ?? value}
      onChange={({ target }) => {
        typed.current = target.value;
        setDraft(target.value);
      }}
      onBlur={() => {
        commit();
        setDraft(undefined);
      }}
      onKeyDown={({ key, currentTarget, nativeEvent }) => {
        // Enter also ends a word that the keyboard is composing.
        if (key === 'Enter' && !nativeEvent.isComposing) currentTarget.blur();
      }}
      // A number would follow the wheel while the dialog is scrolled.
      onWheel={({ currentTarget }) => currentTarget.type === 'number' && currentTarget.blur()}
      className={classes('out-of-range:border-pending/70', className)}
      {...rest}
    />
  );
}
