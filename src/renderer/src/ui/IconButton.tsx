import type { ButtonHTMLAttributes } from 'react';
import { Icon, type IconName } from '../icons/Icon.tsx';
import { classes } from './classes.ts';

interface IconButtonProps extends ButtonHTMLAttributes<HTMLButtonElement> {
  icon: IconName;
  /** Tooltip and accessible name. */
  label: string;
  /** Takes away what it stands on. The next one moves there: the second click of a double click spares it. */
  danger?: boolean;
  /** The pressed-in or selected look; wins over `danger`. */
  active?: boolean;
}

const REST = 'text-[#6b7280] enabled:hover:bg-white/5 enabled:hover:text-white';
const DANGER = 'text-[#6b7280] enabled:hover:bg-[#ef4444]/10 enabled:hover:text-[#f87171]';
const ACTIVE = 'bg-white/10 text-white enabled:hover:bg-white/15';

export function IconButton({ icon, label, danger, active, className, onClick, ...rest }: IconButtonProps) {
  return (
    <button
      title={label}
      aria-label={label}
      className={classes(
        'press-90 focus-ring inline-flex shrink-0 items-center justify-center rounded-md p-1.5 disabled:cursor-not-allowed disabled:opacity-30',
        active ? ACTIVE : danger ? DANGER : REST,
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
