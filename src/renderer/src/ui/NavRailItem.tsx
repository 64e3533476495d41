import type { ButtonHTMLAttributes, ReactNode } from 'react';
import { Icon, type IconName } from '../icons/Icon.tsx';
import { classes } from './classes.ts';

interface NavRailItemProps extends ButtonHTMLAttributes<HTMLButtonElement> {
  icon?: IconName;
  /** The URL of a picture. It replaces the icon and makes the entry larger. */
  art?: string;
  /** The color of the icon and of the selected entry, as "#rrggbb". */
  accent?: string;
  isActive?: boolean;
  badge?: ReactNode;
  /** A second line below the label. */
  description?: string;
}

const INACTIVE_CLASSES = 'text-gray-400 enabled:hover:bg-white/4 enabled:hover:text-white';

/** An entry of a `RailNav`. */
export function NavRailItem({
  icon,
  art: pictureUrl,
  accent,
  isActive = false,
  badge,
  description,
  className,
  style,
  children,
  ...rest
}: NavRailItemProps) {
  const tint =
    pictureUrl && accent && isActive ? { background: `${accent}17`, borderColor: `${accent}38` } : undefined;
  return (
    <li>
      <button
        aria-current={isActive ? 'page' : undefined}
        className={classes(
          'group press-98 focus-ring flex w-full gap-2.5 px-2.5 py-2 text-left disabled:cursor-not-allowed disabled:opacity-40',
          pictureUrl ? 'rounded-[14px] border border-transparent' : 'rounded-lg',
          pictureUrl || accent ? 'items-center' : 'items-start',
          isActive ? classes('text-white', !pictureUrl && 'bg-white/10') : INACTIVE_CLASSES,
          className,
        )}
        style={{ ...tint, ...style }}
        {...rest}
      >
        {pictureUrl ? (
          <ArtImage url={pictureUrl} isActive={isActive} />
        ) : (
          icon && <AccentIcon {...{ icon, accent, isActive }} />
        )}
        <span className="min-w-0 flex-1">
          <span
            className={classes(
              'block leading-tight wrap-anywhere',
              pictureUrl ? 'font-display text-[12.5px] font-semibold' : 'text-xs font-bold',
            )}
          >
            {children}
          </span>
          {description && (
            <span className="mt-0.5 block text-[10px] leading-snug wrap-anywhere font-medium text-gray-400">
              {description}
            </span>
          )}
        </span>
        {badge !== undefined && badge !== null && (
          <span className="shrink-0 text-[11px] font-bold tabular-nums">{badge}</span>
        )}
      </button>
    </li>
  );
}

const ArtImage = ({ url, isActive }: { url: string; isActive: boolean }) => (
  <img
    src={url}
    alt=""
    aria-hidden
    draggable={false}
    className={classes(
      'size-[38px] shrink-0 rounded-[10px] object-cover transition-[translate,scale] duration-180 ease-pop group-hover:-translate-y-0.5',
      isActive ? 'scale-105' : 'group-hover:scale-104',
    )}
  />
);

function AccentIcon({ icon, accent, isActive }: { icon: IconName; accent?: string; isActive: boolean }) {
  if (!accent) return <Icon name={icon} className="mt-px size-4 shrink-0" />;
  return (
    <span
      className="flex size-7 shrink-0 items-center justify-center rounded-lg border transition-colors"
      style={{
        background: `${accent}${isActive ? '2e' : '1a'}`,
        borderColor: `${accent}${isActive ? '52' : '2e'}`,
        color: accent,
      }}
    >
      <Icon name={icon} strokeWidth={2} className="size-4" />
    </span>
  );
}
