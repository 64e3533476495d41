import type { ReactNode } from 'react';
import type { IconName } from '../icons/Icon.tsx';
import { classes } from './classes.ts';
import { IconTile } from './IconTile.tsx';

interface PageHeaderProps {
  title: ReactNode;
  subtitle?: ReactNode;
  /** The URL of a picture. It replaces the icon. */
  art?: string;
  icon?: IconName;
  /** The icon's color, as "#rrggbb". */
  accent?: string;
  actions?: ReactNode;
  className?: string;
}

/** The bar at the top of a `MainPane`: title on the left, buttons on the right. */
export function PageHeader({
  title,
  subtitle,
  art: pictureUrl,
  icon,
  accent,
  actions,
  className,
}: PageHeaderProps) {
  return (
    <header
      className={classes(
        'flex shrink-0 flex-wrap items-center justify-between gap-x-4 gap-y-2 border-b border-white/5 bg-zl-win px-6 py-3',
        className,
      )}
    >
      <div className="flex min-w-0 flex-1 basis-56 items-center gap-3">
        {pictureUrl ? (
          <img
            src={pictureUrl}
            alt=""
            aria-hidden
            draggable={false}
            className="size-[42px] shrink-0 rounded-[11px] object-cover"
          />
        ) : (
          icon && <IconTile icon={icon} accent={accent} />
        )}
        <div className="min-w-0">
          <h2 className="font-display text-[19px] leading-tight font-bold tracking-[-0.01em] wrap-anywhere text-white">
            {title}
          </h2>
          {subtitle && <p className="text-[11px] wrap-anywhere text-gray-400">{subtitle}</p>}
        </div>
      </div>
      {actions && <div className="flex max-w-full flex-wrap items-center gap-2">{actions}</div>}
    </header>
  );
}
