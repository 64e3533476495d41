import type { ReactNode } from 'react';
import { Icon, type IconName } from '../icons/Icon.tsx';
import { classes } from './classes.ts';

interface EmptyStateProps {
  icon?: IconName;
  /** The color of the icon and its background, as "#rrggbb". */
  accent?: string;
  title: string;
  subtitle?: string;
  className?: string;
  /** What the streamer can do next, such as a button. */
  children?: ReactNode;
}

/** Says that a list or page has nothing to show, and why. */
export function EmptyState({
  icon = 'sparkles',
  accent,
  title,
  subtitle,
  className,
  children,
}: EmptyStateProps) {
  return (
    <div className={classes('flex flex-col items-center justify-center px-6 py-12 text-center', className)}>
      <span
        className={classes(
          'mb-3 flex size-10 items-center justify-center rounded-full border',
          !accent && 'border-transparent bg-white/5 text-[#6b7280]',
        )}
        style={accent ? { background: `${accent}14`, borderColor: `${accent}26`, color: accent } : undefined}
      >
        <Icon name={icon} className="size-5" />
      </span>
      <p className="max-w-full text-sm font-semibold wrap-anywhere text-gray-200">{title}</p>
      {subtitle && (
        <p className="mt-1 max-w-[min(100%,20rem)] wrap-anywhere text-xs leading-relaxed text-balance text-gray-400">
          {subtitle}
        </p>
      )}
      {children && <div className="mt-5">{children}</div>}
    </div>
  );
}
