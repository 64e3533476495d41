import { type ChangeEvent, type FocusEvent, useRef, useState } from 'react';
import { clearUndoHistory } from './clearUndoHistory.ts';

// When the window is closed, the browser doesn't send `blur`. Trigger it, so that what the streamer has typed is
// saved.
window.addEventListener('beforeunload', () => (document.activeElement as HTMLElement | null)?.blur(), true);

/**
 * Manages the text of a field. While the field has the focus, only the streamer changes its text. A new `value` may
 * arrive meanwhile, for instance from another computer. The field shows it when the streamer has left: otherwise it
 * would be mixed with what they type.
 *
 * `onType` is called with each text that the streamer types, and returns whether it has applied the text. If not, it
 * is called again when they leave the field (`isFinal`).
 */
export function useTypedText(value: string, onType: (text: string, isFinal: boolean) => boolean) {
  /** What the field shows. Undefined while it doesn't have the focus. */
  const [text, setText] = useState<string>();
  const unappliedText = useRef<string>(undefined);

  /** Replaces the text in the field. What the streamer has typed before is no longer applied. */
  const replaceText = (newText: string | undefined) => {
    unappliedText.current = undefined;
    setText(newText);
  };

  const applyText = () => {
    if (unappliedText.current !== undefined) onType(unappliedText.current, true);
    unappliedText.current = undefined;
  };

  return {
    isFocused: text !== undefined,
    replaceText,
    /** Applies what the streamer has typed, as if they had left the field. */
    applyText,
    /** Pass these to the input element. */
    fieldProps: {
      value: text ?? value,
      onFocus: () => setText(value),
      onChange({ target }: ChangeEvent<HTMLInputElement>) {
        setText(target.value);
        unappliedText.current = onType(target.value, false) ? undefined : target.value;
      },
      onBlur({ currentTarget }: FocusEvent<HTMLInputElement>) {
        applyText();
        clearUndoHistory(currentTarget);
        replaceText(undefined);
      },
    },
  };
}
