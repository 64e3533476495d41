import { classes } from '../../../ui/classes.ts';

/** Marks a room whose owner is live now. */
export const LiveBadge = ({ className }: { className?: string }) => (
  <span
    translate="no"
    className={classes(
      'inline-flex items-center gap-1.5 rounded-full bg-black/75 px-2 py-0.5 font-display text-[11px] leading-4 font-semibold tracking-wide text-white',
      className,
    )}
  >
    <span aria-hidden className="size-2 animate-pulse rounded-full bg-error" />
    LIVE
  </span>
);
