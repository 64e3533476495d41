import { type ReactNode, useRef } from 'react';
import { classes } from '../ui/classes.ts';
import { TONE_CLASSES } from '../ui/toneClasses.ts';
import { useAutoDismiss } from '../ui/useAutoDismiss.ts';

const DISPLAY_MS = 5_000;

interface ResultMessageProps {
  isSuccess: boolean;
  /** Called after some seconds. The caller must remove the message. */
  onAutoDismiss?: () => void;
  children: ReactNode;
}

/**
 * Tells whether the streamer's last action on the page has succeeded. The message stays visible while the page
 * scrolls. It lies over the gap below the page's title: it arrives late, and must not move the page then.
 */
export function ResultMessage({ isSuccess, onAutoDismiss, children }: ResultMessageProps) {
  const message = useRef<HTMLParagraphElement>(null);
  useAutoDismiss(message, onAutoDismiss && DISPLAY_MS, onAutoDismiss);
  return (
    <div className="sticky top-0 z-10 -mt-3 -mb-1 h-0">
      <p
        ref={message}
        role="status"
        className={classes(
          'rounded-xl border px-4 py-2 text-xs',
          TONE_CLASSES[isSuccess ? 'success' : 'error'],
        )}
      >
        {children}
      </p>
    </div>
  );
}
