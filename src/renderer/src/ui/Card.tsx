import type { HTMLAttributes } from 'react';
import { classes } from './classes.ts';

export function Card({ className, ...rest }: HTMLAttributes<HTMLDivElement>) {
  return (
    <div
      className={classes(
        'rounded-2xl border border-white/8 bg-zl-panel shadow-[0_18px_44px_rgb(0_0_0/0.3)]',
        className,
      )}
      {...rest}
    />
  );
}
