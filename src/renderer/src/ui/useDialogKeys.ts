import { useEffect, useEffectEvent, type RefObject } from 'react';
import { createStore } from '../data/createStore.ts';
import { isOnTop, keepTabInside } from './keepTabInside.ts';
import { useFocusReturn } from './useFocusReturn.ts';

/** How many there are now. */
export const openDialogs = createStore(0);

/** What opened the dialog keeps the focus: it must not be pressed again from behind it. */
function spareWhatLiesBehind(dialog: HTMLElement, event: KeyboardEvent) {
  const { key, target } = event;
  const isPress = key === 'Enter' || key === ' ';
  if (!isPress || !(target instanceof Element) || target === document.body || !isOnTop(dialog)) return;
  if (dialog.contains(target) || target.matches('input, textarea')) return;
  event.preventDefault();
  event.stopPropagation();
}

/** Escape closes the dialog, Tab stays in it, Enter and Space press nothing behind it, and the focus returns from it. */
export function useDialogKeys(dialog: RefObject<HTMLElement | null>, onClose: () => void) {
  useFocusReturn(dialog);

  const press = useEffectEvent((event: KeyboardEvent) => {
    if (event.key === 'Escape') onClose();
    if (event.key === 'Tab' && dialog.current) keepTabInside(dialog.current, event);
  });
  useEffect(() => {
    openDialogs.set(openDialogs.get() + 1);
    return () => openDialogs.set(openDialogs.get() - 1);
  }, []);
  // One listener for the dialog's life: renewed by another dialog's closing, it would miss the key that closed it.
  useEffect(() => {
    const listener = (event: KeyboardEvent) => press(event);
    const guard = (event: KeyboardEvent) => dialog.current && spareWhatLiesBehind(dialog.current, event);
    window.addEventListener('keydown', listener);
    window.addEventListener('keydown', guard, true);
    return () => {
      window.removeEventListener('keydown', listener);
      window.removeEventListener('keydown', guard, true);
    };
  }, [dialog]);
}
