import type { ReactNode } from 'react';
import { classes } from '../ui/classes.ts';

const TONES = { neutral: 'text-white', hot: 'text-[#fcd34d]', money: 'text-[#6ee7b7]' };

/** The pill in a card's corner. */
export const StoreTag = ({
  tone = 'neutral',
  lang,
  className,
  children,
}: {
  tone?: keyof typeof TONES;
  /** Of a category, which is English in every language. */
  lang?: 'en';
  className?: string;
  children: ReactNode;
}) => (
  <span
    lang={lang}
    className={classes(
      'rounded-full bg-black/75 px-2 py-0.5 font-display text-[10px] leading-4 font-semibold tracking-wide uppercase',
      TONES[tone],
      className,
    )}
  >
    {children}
  </span>
);
