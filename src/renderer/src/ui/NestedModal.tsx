import { type ComponentProps, useEffect, useEffectEvent } from 'react';
import { Modal } from './Modal.tsx';

/** A dialog on top of another dialog. Escape closes only this one. Render it to open it. */
export function NestedModal(props: Omit<ComponentProps<typeof Modal>, 'open'>) {
  const handleKeyDown = useEffectEvent((event: KeyboardEvent) => {
    if (event.key !== 'Escape') return;
    event.stopPropagation();
    props.onClose();
  });
  useEffect(() => {
    // Listen in the capture phase, to get the key before the dialog below does.
    const listener = (event: KeyboardEvent) => handleKeyDown(event);
    window.addEventListener('keydown', listener, true);
    return () => window.removeEventListener('keydown', listener, true);
  }, []);
  return <Modal open {...props} />;
}
