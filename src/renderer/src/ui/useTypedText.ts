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
 * `onType` is called with each text that the streamer types, and again with the last one when they leave the field
 * (`isFinal`): a value that has arrived in between must not win.
 */
export function useTypedText(value: string, onType: (text: string, isFinal: boolean) => void) {
  /** What the field shows. Undefined while it doesn't have the focus. */
  const [text, setText] = useState<string>();
  const typedText = useRef<string>(undefined);

  /** Replaces the text in the field. What the streamer has typed before is no longer applied. */
  const replaceText = (newText: string | undefined) => {
    typedText.current = undefined;
    setText(newText);
  };

  return {
    isFocused: text !== undefined,
    replaceText,
    /** Pass these to the input element. */
    fieldProps: {
      value: text ?? value,
      onFocus: () => setText(value),
      onChange({ target }: ChangeEvent<HTMLInputElement>) {
        typedText.current = target.value;
        setText(target.value);
        onType(target.value, false);
      },
      onBlur({ currentTarget }: FocusEvent<HTMLInputElement>) {
        if (typedText.current !== undefined) onType(typedText.current, true);
        clearUndoHistory(currentTarget);
        replaceText(undefined);
      },
    },
  };
}
