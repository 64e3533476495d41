import { useTranslator } from '../../../i18n/index.ts';
import { classes } from '../../../ui/classes.ts';
import { Toggle } from '../../../ui/Toggle.tsx';

interface DynamicToggleProps {
  isAmountChosenByGame: boolean;
  onChange: (isAmountChosenByGame: boolean) => void;
}

/**
 * The switch that makes an action dynamic. A dynamic action has no fixed amount: the game calculates the
 * amount. It is larger, the further the game is from its goal.
 */
export function DynamicToggle({ isAmountChosenByGame, onChange }: DynamicToggleProps) {
  const t = useTranslator();
  return (
    <span
      title={t('actions.panel.dynamic.tooltip')}
      className="inline-flex min-h-7 items-center gap-1.5 rounded-full border border-white/10 py-1 pr-2.5 pl-1.5"
    >
      <Toggle
        size="sm"
        checked={isAmountChosenByGame}
        onChange={onChange}
        label={t('actions.panel.dynamic.toggleLabel')}
      />
      <span
        className={classes(
          'text-[11px] font-bold',
          isAmountChosenByGame ? 'text-emerald-300' : 'text-gray-400',
        )}
      >
        {t('actions.panel.dynamic.badge')}
      </span>
    </span>
  );
}
