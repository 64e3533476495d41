import { amountCapFor } from '../../../../../shared/actions/amountCaps.ts';
import { effectSignFor } from '../../../../../shared/actions/effects.ts';
import type { EffectKind } from '../../../../../shared/actions/gameActions.ts';
import { useTranslator } from '../../../i18n/index.ts';
import { type AmountSettings, MAX_GROWTH_FACTOR } from './actionOverrides.ts';
import { AmountStepper } from './AmountStepper.tsx';
import { DynamicToggle } from './DynamicToggle.tsx';

interface AmountFieldProps {
  gameId: string;
  effect: EffectKind;
  /** The sign before the amount, if the effect has none of its own. */
  defaultSign?: string;
  amountSettings: AmountSettings;
  onChange: (change: Partial<AmountSettings>) => void;
  canGrowWithGoalDistance: boolean;
  hasAmount: boolean;
  /**
   * The highest amount is already shown beside the field. So there is no extra note when the streamer enters
   * more.
   */
  isMaxAmountShown?: boolean;
}

/** Sets how much an action does: a fixed amount, or the factor with which the amount grows. */
export function AmountField({
  gameId,
  effect,
  defaultSign = '',
  amountSettings: { fixedAmount, growsWithGoalDistance, growthFactor },
  onChange,
  canGrowWithGoalDistance,
  hasAmount,
  isMaxAmountShown = false,
}: AmountFieldProps) {
  const t = useTranslator();
  const maxAmount = amountCapFor(gameId);
  return (
    <>
      {canGrowWithGoalDistance && (
        <DynamicToggle
          growsWithGoalDistance={growsWithGoalDistance}
          onChange={(isOn) => onChange({ growsWithGoalDistance: isOn })}
        />
      )}
      {hasAmount &&
        (canGrowWithGoalDistance && growsWithGoalDistance ? (
          <AmountStepper
            key="strength"
            sign="×"
            max={MAX_GROWTH_FACTOR}
            value={growthFactor}
            onChange={(value) => onChange({ growthFactor: value })}
            label={t('actions.panel.modal.hint.dynamic')}
          />
        ) : (
          <AmountStepper
            key="amount"
            sign={effectSignFor(effect, gameId) || defaultSign}
            max={maxAmount}
            value={Math.min(fixedAmount, maxAmount)}
            onChange={(value) => onChange({ fixedAmount: value })}
            maxAmountNote={
              isMaxAmountShown
                ? undefined
                : t('actions.panel.modal.hint.cap', { max: maxAmount.toLocaleString(t.locale) })
            }
            label={t('actions.panel.modal.amount.generic')}
          />
        ))}
    </>
  );
}
