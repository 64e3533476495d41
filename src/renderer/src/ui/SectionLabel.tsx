import type { ReactNode } from 'react';
import { classes } from './classes.ts';

export function SectionLabel({ className, children }: { className?: string; children?: ReactNode }) {
  return (
    <p
      className={classes(
        'font-display text-[10px] font-bold tracking-[0.14em] text-gray-500 uppercase',
        className,
      )}
    >
      {children}
    </p>
  );
}
