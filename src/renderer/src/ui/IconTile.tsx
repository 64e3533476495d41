import type { ReactNode } from 'react';
import { Icon, type IconName } from '../icons/Icon.tsx';
import { classes } from './classes.ts';

const SIZES = {
  md: { tile: 'size-8 rounded-lg', icon: 'size-4' },
  sm: { tile: 'size-6 rounded-md', icon: 'size-3.5' },
};

interface IconTileProps {
  icon?: IconName;
  /** The color of the icon and its background, as "#rrggbb". */
  accent?: string;
  size?: keyof typeof SIZES;
  className?: string;
  /** Shown if there is no icon. */
  children?: ReactNode;
}

export function IconTile({ icon, accent, size = 'md', className, children }: IconTileProps) {
  return (
    <span
      className={classes(
        'inline-flex shrink-0 items-center justify-center border',
        !accent && 'border-white/10 bg-white/5 text-gray-300',
        SIZES[size].tile,
        className,
      )}
      style={accent ? { background: `${accent}1a`, borderColor: `${accent}2e`, color: accent } : undefined}
    >
      {icon ? <Icon name={icon} className={SIZES[size].icon} /> : children}
    </span>
  );
}
