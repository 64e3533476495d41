import type { ReactNode } from 'react';
import { classes } from '../../../ui/classes.ts';

const TONES = {
  plain: 'bg-white/8 text-gray-300',
  news: 'bg-emerald-400/15 text-emerald-300',
  edited: 'bg-amber-300/15 text-amber-200',
};

interface BadgeProps {
  tone?: keyof typeof TONES;
  title?: string;
  children: ReactNode;
}

export const Badge = ({ tone = 'plain', title, children }: BadgeProps) => (
  <span
    title={title}
    className={classes(
      'inline-flex items-center gap-1 rounded-md px-1.5 py-0.5 text-[10px] leading-tight font-bold',
      TONES[tone],
    )}
  >
    {children}
  </span>
);
