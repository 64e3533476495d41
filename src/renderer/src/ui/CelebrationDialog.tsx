import { type ReactNode, useRef } from 'react';
import { createPortal } from 'react-dom';
import { letPressThrough } from './letPressThrough.ts';
import { useDialogKeys } from './useDialogKeys.ts';

interface CelebrationDialogProps {
  /** Its accessible name; the dialog shows it where it likes. */
  title: string;
  onClose: () => void;
  children: ReactNode;
  /** Buttons, the main one last. */
  footer: ReactNode;
}

/** Tells what the streamer has just achieved. A press beside it closes nothing: it was meant for the page. */
export function CelebrationDialog({ title, onClose, children, footer }: CelebrationDialogProps) {
  const dialog = useRef<HTMLDivElement>(null);
  useDialogKeys(dialog, onClose);
  return createPortal(
    <div
      ref={letPressThrough}
      className="fixed inset-0 z-9000 flex animate-fade-in items-center justify-center bg-black/65 p-6 backdrop-blur-xs"
    >
      <div
        ref={dialog}
        role="dialog"
        aria-modal="true"
        aria-label={title}
        className="relative flex max-h-full w-full max-w-md animate-celebrate-pop flex-col items-center gap-4 overflow-x-clip overflow-y-auto rounded-3xl border border-white/10 bg-popup p-6 text-center shadow-2xl shadow-black/60"
      >
        {children}
        <div className="mt-1 flex w-full flex-wrap justify-center gap-2">{footer}</div>
      </div>
    </div>,
    document.body,
  );
}
