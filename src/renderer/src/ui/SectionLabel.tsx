import type { ReactNode } from 'react';
import { classes } from './classes.ts';
import { markEnglishNames } from './markEnglishNames.tsx';

interface SectionLabelProps {
  /** "en" for a name that isn't translated. */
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
      {markEnglishNames(children)}
    </p>
  );
}
