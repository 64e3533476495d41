import { useEffect, useEffectEvent, type RefObject } from 'react';
import { createStore } from '../data/createStore.ts';
import { keepTabInside } from './keepTabInside.ts';
import { useFocusReturn } from './useFocusReturn.ts';

/** How many there are now. */
export const openDialogs = createStore(0);

/** Escape closes the dialog, Tab stays in it, and the focus returns from it. */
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
    window.addEventListener('keydown', listener);
    return () => window.removeEventListener('keydown', listener);
  }, []);
}
