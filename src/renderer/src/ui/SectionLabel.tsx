import type { ReactNode } from 'react';
import { classes } from './classes.ts';
import { englishNames } from './englishNames.tsx';

interface SectionLabelProps {
  /** Of a name that is English in every language. */
  lang?: 'en';
  className?: string;
  children?: ReactNode;
}

export function SectionLabel({ lang, className, children }: SectionLabelProps) {
  return (
    <p
      lang={lang}
      className={classes(
        'font-display text-[10px] font-bold tracking-[0.14em] text-gray-500 uppercase',
        className,
      )}
    >
      {englishNames(children)}
    </p>
  );
}
