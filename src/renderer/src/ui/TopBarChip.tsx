import type { ReactNode } from 'react';
import { classes } from './classes.ts';

interface TopBarChipProps {
  /** Tells the pointer what the figure means. */
  tip: string;
  /** The button's accessible name, where the figure alone doesn't say enough. */
  name?: string;
  /** A picture's address. */
  picture: string;
  pictureClass?: string;
  /** A short figure, such as `12` or `#3`. */
  children: ReactNode;
  /** Without it, the chip only tells. */
  onClick?: (() => void) | undefined;
}

/** A figure that the streamer keeps an eye on, in the top bar. */
export function TopBarChip({ tip, name, picture, pictureClass, children, onClick }: TopBarChipProps) {
  const Chip = onClick ? 'button' : 'p';
  return (
    <Chip
      {...(onClick && { type: 'button', onClick })}
      title={tip}
      aria-label={onClick && name}
      className={classes(
        'flex h-9 shrink-0 items-center gap-1 rounded-full px-1.5 @max-[60rem]:px-1 text-[13px] font-bold whitespace-nowrap text-gray-100 tabular-nums outline-hidden',
        onClick && 'transition-colors hover:bg-white/8 focus-visible:ring-2 focus-visible:ring-white/30',
      )}
    >
      <img src={picture} alt="" draggable={false} className={classes('size-5.5', pictureClass)} />
      {children}
    </Chip>
  );
}
