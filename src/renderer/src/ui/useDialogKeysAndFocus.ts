import { useEffect, useEffectEvent, type RefObject } from 'react';
import { createStore } from '../data/createStore.ts';
import { isTopDialog, trapFocus } from './trapFocus.ts';
import { useRestoreFocus } from './useRestoreFocus.ts';

/** How many dialogs are open. */
export const openDialogCount = createStore(0);

/**
 * The button that has opened the dialog may still have the focus. Enter and Space must not press it again
 * behind the dialog.
 */
function blockKeysBehindDialog(dialog: HTMLElement, event: KeyboardEvent) {
  const { key, target } = event;
  const pressesButton = key === 'Enter' || key === ' ';
  if (!pressesButton || !(target instanceof Element) || target === document.body || !isTopDialog(dialog))
    return;
  if (dialog.contains(target) || target.matches('input, textarea')) return;
  event.preventDefault();
  event.stopPropagation();
}

/**
 * Handles the keys in a dialog:
 * - Escape closes it.
 * - Tab moves the focus only within it.
 * - Enter and Space don't press buttons behind it.
 * When the dialog closes, the focus returns to where it was.
 */
export function useDialogKeysAndFocus(dialog: RefObject<HTMLElement | null>, onClose: () => void) {
  useRestoreFocus(dialog);

  const handleKeyDown = useEffectEvent((event: KeyboardEvent) => {
    if (event.key === 'Escape') onClose();
    if (event.key === 'Tab' && dialog.current) trapFocus(dialog.current, event);
  });
  useEffect(() => {
    openDialogCount.set(openDialogCount.get() + 1);
    return () => openDialogCount.set(openDialogCount.get() - 1);
  }, []);
  // Add the listeners only once, and not with each render. When a key closes another dialog, this one may
  // render at the same moment, and a listener that is replaced just then would miss the key.
  useEffect(() => {
    const listener = (event: KeyboardEvent) => handleKeyDown(event);
    const blockKeys = (event: KeyboardEvent) =>
      dialog.current && blockKeysBehindDialog(dialog.current, event);
    window.addEventListener('keydown', listener);
    window.addEventListener('keydown', blockKeys, true);
    return () => {
      window.removeEventListener('keydown', listener);
      window.removeEventListener('keydown', blockKeys, true);
    };
  }, [dialog]);
}
