import { classes } from '../ui/classes.ts';

interface StreakFlameProps {
  /** The streamer has a streak. Otherwise the flame is gray. */
  isLit: boolean;
  /** Turns off the flickering. */
  isStatic?: boolean;
  className?: string;
}

export const StreakFlame = ({ isLit, isStatic = false, className }: StreakFlameProps) => (
  <img
    src="topbar/flame.webp"
    alt=""
    draggable={false}
    className={classes(
      'shrink-0',
      isLit ? !isStatic && 'animate-flame-flicker' : 'opacity-50 grayscale',
      className,
    )}
  />
);
