import { classes } from '../ui/classes.ts';

interface StreakFlameProps {
  /** There is a streak. */
  isLit: boolean;
  isCalm?: boolean;
  className?: string;
}

export const StreakFlame = ({ isLit, isCalm = false, className }: StreakFlameProps) => (
  <img
    src="topbar/flame.webp"
    alt=""
    draggable={false}
    className={classes(
      'shrink-0',
      isLit ? !isCalm && 'animate-flame-flicker' : 'opacity-50 grayscale',
      className,
    )}
  />
);
