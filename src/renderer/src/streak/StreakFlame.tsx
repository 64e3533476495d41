import { classes } from '../ui/classes.ts';

/** Burns for as long as there is a streak. */
export const StreakFlame = ({ isLit, className }: { isLit: boolean; className?: string }) => (
  <img
    src="topbar/flame.webp"
    alt=""
    draggable={false}
    className={classes('shrink-0', isLit ? 'animate-flame-flicker' : 'opacity-50 grayscale', className)}
  />
);
