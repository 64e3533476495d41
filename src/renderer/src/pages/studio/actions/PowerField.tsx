import { amountCapFor } from '../../../../../shared/actions/amountCaps.ts';
import { effectSignFor } from '../../../../../shared/actions/effects.ts';
import type { EffectKind } from '../../../../../shared/actions/gameActions.ts';
import { useTranslator } from '../../../i18n/index.ts';
import { type ActionPower, MAX_DYNAMIC_STRENGTH } from './actionOverrides.ts';
import { AmountStepper } from './AmountStepper.tsx';
import { DynamicToggle } from './DynamicToggle.tsx';

interface PowerFieldProps {
  gameId: string;
  effect: EffectKind;
  /** The sign before the amount, if the effect has none of its own. */
  defaultSign?: string;
  power: ActionPower;
  onChange: (change: Partial<ActionPower>) => void;
  canHaveDynamicStrength: boolean;
  hasAmount: boolean;
  /**
   * The highest amount is already shown beside the field. So there is no extra note when the streamer enters
   * more.
   */
  isMaxAmountShown?: boolean;
}

/** Sets how much an action does: a fixed amount or, for a dynamic action, its strength. */
export function PowerField({
  gameId,
  effect,
  defaultSign = '',
  power: { amount, isDynamic, dynamicStrength },
  onChange,
  canHaveDynamicStrength,
  hasAmount,
  isMaxAmountShown = false,
}: PowerFieldProps) {
  const t = useTranslator();
  const maxAmount = amountCapFor(gameId);
  return (
    <>
      {canHaveDynamicStrength && (
        <DynamicToggle isPowerDynamic={isDynamic} onChange={(isOn) => onChange({ isDynamic: isOn })} />
      )}
      {hasAmount &&
        (canHaveDynamicStrength && isDynamic ? (
          <AmountStepper
            key="strength"
            sign="×"
            max={MAX_DYNAMIC_STRENGTH}
            value={dynamicStrength}
            onChange={(value) => onChange({ dynamicStrength: value })}
            label={t('actions.panel.modal.hint.dynamic')}
          />
        ) : (
          <AmountStepper
            key="amount"
            sign={effectSignFor(effect, gameId) || defaultSign}
            max={maxAmount}
            value={Math.min(amount, maxAmount)}
            onChange={(value) => onChange({ amount: value })}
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
