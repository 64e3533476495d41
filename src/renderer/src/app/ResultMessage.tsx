import type { ReactNode } from 'react';
import { classes } from '../ui/classes.ts';
import { NEWS_TONES } from '../ui/newsTones.ts';

/** Under a page's title: what came of the last press, in sight however far down that was. */
export const PageNote = ({ isGood, children }: { isGood: boolean; children: ReactNode }) => (
  <p
    role="status"
    className={classes(
      'sticky top-0 z-10 rounded-xl border px-4 py-2 text-xs',
      NEWS_TONES[isGood ? 'success' : 'error'],
    )}
  >
    {children}
  </p>
);
