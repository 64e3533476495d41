import { type ReactNode, useId } from 'react';
import { classes } from './classes.ts';

interface SidebarNavItemProps {
  label: string;
  icon: ReactNode;
  badge?: ReactNode;
  /** The page of this entry is open. */
  active?: boolean;
  onClick?: () => void;
}

/** An entry of the launcher's rail. If the rail is narrow, only the icon is visible. */
export function SidebarNavItem({ label, icon, badge, active = false, onClick }: SidebarNavItemProps) {
  const id = useId();
  return (
    <button
      type="button"
      title={label}
      // Names the button even while the label is hidden.
      aria-labelledby={`${id}label ${id}badge`}
      aria-current={active ? 'page' : undefined}
      onClick={onClick}
      className={classes(
        'focus-ring flex w-full items-center gap-3 rounded-lg px-4 py-2.5 text-left transition-colors @max-[8rem]:justify-center @max-[8rem]:px-0',
        active ? 'bg-white/9 text-white' : 'text-gray-400 hover:bg-white/5 hover:text-white',
      )}
    >
      <span className="flex shrink-0">{icon}</span>
      <span
        id={`${id}label`}
        className="min-w-0 flex-1 text-sm leading-tight font-semibold wrap-anywhere @max-[8rem]:hidden"
      >
        {label}
      </span>
      <span id={`${id}badge`} className="contents">
        {badge}
      </span>
    </button>
  );
}
