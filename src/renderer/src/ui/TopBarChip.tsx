import type { ReactNode } from 'react';
import { classes } from './classes.ts';

interface TopBarChipProps {
  /** A tooltip that explains the number. */
  tooltip: string;
  /** Accessible name of the button, if the number alone isn't clear. */
  accessibleName?: string;
  /** The URL of the picture before the number. */
  picture: string;
  pictureClass?: string;
  /** A short number, such as `12` or `#3`. */
  children: ReactNode;
  /** Without this, the number isn't a button. */
  onClick?: (() => void) | undefined;
}

/** A number in the top bar that the streamer wants to keep an eye on, such as their rank. */
export function TopBarChip({
  tooltip,
  accessibleName,
  picture,
  pictureClass,
  children,
  onClick,
}: TopBarChipProps) {
  const Chip = onClick ? 'button' : 'p';
  return (
    <Chip
      {...(onClick && { type: 'button', onClick })}
      title={tooltip}
      aria-label={onClick && accessibleName}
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
