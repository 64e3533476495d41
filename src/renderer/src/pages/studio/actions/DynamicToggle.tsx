import { useTranslator } from '../../../i18n/index.ts';
import { classes } from '../../../ui/classes.ts';
import { Toggle } from '../../../ui/Toggle.tsx';

interface DynamicToggleProps {
  growsWithGoalDistance: boolean;
  onChange: (growsWithGoalDistance: boolean) => void;
}

/**
 * The switch that makes an action dynamic. A dynamic action has no fixed amount: it does more, the further
 * the game is from its goal.
 */
export function DynamicToggle({ growsWithGoalDistance, onChange }: DynamicToggleProps) {
  const t = useTranslator();
  return (
    <span
      title={t('actions.panel.dynamic.tooltip')}
      className="inline-flex min-h-7 items-center gap-1.5 rounded-full border border-white/10 py-1 pr-2.5 pl-1.5"
    >
      <Toggle
        size="sm"
        checked={growsWithGoalDistance}
        onChange={onChange}
        label={t('actions.panel.dynamic.toggleLabel')}
      />
      <span
        className={classes(
          'text-[11px] font-bold',
          growsWithGoalDistance ? 'text-emerald-300' : 'text-gray-400',
        )}
      >
        {t('actions.panel.dynamic.badge')}
      </span>
    </span>
  );
}
