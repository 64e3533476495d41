import type { ButtonHTMLAttributes } from 'react';
import { Icon, type IconName } from '../icons/Icon.tsx';
import { classes } from './classes.ts';

interface IconButtonProps extends ButtonHTMLAttributes<HTMLButtonElement> {
  icon: IconName;
  /** Tooltip and accessible name. */
  label: string;
  /**
   * The button removes the item that contains it. The next item then moves under the pointer, so the second
   * click of a double click is ignored.
   */
  danger?: boolean;
  /** Highlights the button. Has priority over `danger`. */
  active?: boolean;
}

const IDLE_CLASSES = 'text-[#6b7280] enabled:hover:bg-white/5 enabled:hover:text-white';
const DANGER_CLASSES = 'text-[#6b7280] enabled:hover:bg-[#ef4444]/10 enabled:hover:text-[#f87171]';
const ACTIVE_CLASSES = 'bg-white/10 text-white enabled:hover:bg-white/15';

export function IconButton({ icon, label, danger, active, className, onClick, ...rest }: IconButtonProps) {
  return (
    <button
      title={label}
      aria-label={label}
      className={classes(
        'press-90 focus-ring inline-flex shrink-0 items-center justify-center rounded-md p-1.5 disabled:cursor-not-allowed disabled:opacity-30',
        active ? ACTIVE_CLASSES : danger ? DANGER_CLASSES : IDLE_CLASSES,
        className,
      )}
      onClick={(event) => {
        if (!danger || event.detail < 2) onClick?.(event);
      }}
      {...rest}
    >
      <Icon name={icon} className="size-4" />
    </button>
  );
}
