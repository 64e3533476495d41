import { Icon } from '../../../icons/Icon.tsx';
import { classes } from '../../../ui/classes.ts';
import { SectionLabel } from '../../../ui/SectionLabel.tsx';

interface SectionHeaderProps {
  label: string;
  count: number;
  isCollapsed: boolean;
  onToggle: () => void;
}

export const SectionHeader = ({ label, count, isCollapsed, onToggle }: SectionHeaderProps) => (
  <button
    type="button"
    aria-expanded={!isCollapsed}
    onClick={onToggle}
    className="focus-ring flex w-full scroll-mt-24 items-center gap-2 rounded-md py-1 text-left"
  >
    <Icon
      name="chevronDown"
      strokeWidth={2.5}
      className={classes('size-3 shrink-0 text-gray-500 transition-transform', isCollapsed && '-rotate-90')}
    />
    <SectionLabel>{label}</SectionLabel>
    <span className="text-[11px] font-semibold text-gray-400">{count}</span>
    <span aria-hidden className="h-px min-w-4 flex-1 bg-white/8" />
  </button>
);
