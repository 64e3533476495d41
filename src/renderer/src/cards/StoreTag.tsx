import type { ReactNode } from 'react';
import { classes } from '../ui/classes.ts';

const TONES = { neutral: 'text-white', hot: 'text-[#fcd34d]', money: 'text-[#6ee7b7]' };

/** A small label in the corner of a card. */
export const StoreTag = ({
  tone = 'neutral',
  lang,
  className,
  children,
}: {
  tone?: keyof typeof TONES;
  /** "en" for a game's category, which isn't translated. */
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
