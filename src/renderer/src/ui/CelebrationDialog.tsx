import { type ReactNode, useRef } from 'react';
import { createPortal } from 'react-dom';
import { ignoreClicksBriefly } from './ignoreClicksBriefly.ts';
import { useDialogKeysAndFocus } from './useDialogKeysAndFocus.ts';

interface CelebrationDialogProps {
  /** Accessible name. It isn't visible, because the dialog has no header. */
  title: string;
  onClose: () => void;
  children: ReactNode;
  /** Buttons, the most important one last. */
  footer: ReactNode;
}

/**
 * Congratulates the streamer on an achievement. The dialog opens by itself, so a click beside it doesn't
 * close it: the click may have been meant for the page.
 */
export function CelebrationDialog({ title, onClose, children, footer }: CelebrationDialogProps) {
  const dialog = useRef<HTMLDivElement>(null);
  useDialogKeysAndFocus(dialog, onClose);
  return createPortal(
    <div
      ref={ignoreClicksBriefly}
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
