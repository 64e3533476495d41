import { type ComponentProps, useEffect, useEffectEvent } from 'react';
import { Modal } from './Modal.tsx';

/** A dialog that was opened from another one: Escape closes it alone. Show it to open it. */
export function InnerModal(props: Omit<ComponentProps<typeof Modal>, 'open'>) {
  const press = useEffectEvent((event: KeyboardEvent) => {
    if (event.key !== 'Escape') return;
    event.stopPropagation();
    props.onClose();
  });
  useEffect(() => {
    // Before the dialog around it hears of the key, whatever has the focus.
    const listener = (event: KeyboardEvent) => press(event);
    window.addEventListener('keydown', listener, true);
    return () => window.removeEventListener('keydown', listener, true);
  }, []);
  return <Modal open {...props} />;
}
