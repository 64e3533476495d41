import type { ReactNode } from 'react';
import { classes } from '../ui/classes.ts';
import { TONE_CLASSES } from '../ui/toneClasses.ts';

/**
 * Tells whether the streamer's last action on the page has succeeded. The message stays visible while the
 * page scrolls.
 */
export const ResultMessage = ({ isSuccess, children }: { isSuccess: boolean; children: ReactNode }) => (
  <p
    role="status"
    className={classes(
      'sticky top-0 z-10 rounded-xl border px-4 py-2 text-xs',
      TONE_CLASSES[isSuccess ? 'success' : 'error'],
    )}
  >
    {children}
  </p>
);
