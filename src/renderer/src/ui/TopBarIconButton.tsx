import { Icon, type IconName } from '../icons/Icon.tsx';
import { classes } from './classes.ts';

interface TopBarIconButtonProps {
  label: string;
  icon: IconName;
  /** The page of this button is open. */
  active?: boolean;
  /** Shows a dot, because something is in progress on that page. */
  dot?: boolean;
  onClick?: () => void;
}

export function TopBarIconButton({
  label,
  icon,
  active = false,
  dot = false,
  onClick,
}: TopBarIconButtonProps) {
  return (
    <button
      type="button"
      title={label}
      aria-label={label}
      aria-current={active ? 'page' : undefined}
      onClick={onClick}
      className={getTopBarButtonClass(active)}
    >
      <TopBarIcon icon={icon} dot={dot} />
    </button>
  );
}

/** The CSS classes of a round button in the top bar. */
export const getTopBarButtonClass = (active: boolean) =>
  classes(
    'relative flex size-9 shrink-0 items-center justify-center rounded-full outline-hidden transition-colors focus-visible:ring-2 focus-visible:ring-white/30',
    active ? 'bg-white/12 text-white' : 'text-gray-200 hover:bg-white/8 hover:text-white',
  );

export const TopBarIcon = ({ icon, dot }: Pick<TopBarIconButtonProps, 'icon' | 'dot'>) => (
  <>
    <Icon name={icon} strokeWidth={2.3} className="glyph-glow size-5" />
    {dot && <span className="absolute top-1.5 right-1.5 size-2 animate-pulse rounded-full bg-[#3b82f6]" />}
  </>
);
