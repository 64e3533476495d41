import type { HTMLAttributes } from 'react';
import { classes } from './classes.ts';

/** The right column of a page with a `Rail`. */
export const MainPane = ({ className, ...rest }: HTMLAttributes<HTMLDivElement>) => (
  <div className={classes('flex min-w-0 flex-1 flex-col overflow-hidden', className)} {...rest} />
);
