import type { ReactNode } from 'react';
import { classes } from '../../ui/classes.ts';

/** Fades numbers while newer ones are loading. They stay in place until then. */
export const FadeWhileLoading = ({ isLoading, children }: { isLoading: boolean; children: ReactNode }) => (
  <div
    aria-busy={isLoading}
    className={classes(
      'flex flex-col gap-4 transition-opacity delay-100 duration-200',
      isLoading && 'opacity-40',
    )}
  >
    {children}
  </div>
);
