import { amountCapFor } from '../../../../../shared/actions/amountCaps.ts';
import { effectSignFor } from '../../../../../shared/actions/effects.ts';
import type { EffectKind } from '../../../../../shared/actions/gameActions.ts';
import { useTranslator } from '../../../i18n/index.ts';
import { type ActionPower, MAX_STRENGTH } from './actionOverrides.ts';
import { AmountStepper } from './AmountStepper.tsx';
import { DynamicToggle } from './DynamicToggle.tsx';

interface PowerFieldProps {
  gameId: string;
  effect: EffectKind;
  /** The sign before the amount, if the effect has none of its own. */
  defaultSign?: string;
  power: ActionPower;
  onChange: (change: Partial<ActionPower>) => void;
  canBeDynamic: boolean;
  hasAmount: boolean;
  /**
   * The highest amount is already shown beside the field. So there is no extra note when the streamer enters
   * more.
   */
  isCapShown?: boolean;
}

/** Sets how much an action does: a fixed amount or, for a dynamic action, its strength. */
export function PowerField({
  gameId,
  effect,
  defaultSign = '',
  power: { amount, isDynamic, strength },
  onChange,
  canBeDynamic,
  hasAmount,
  isCapShown = false,
}: PowerFieldProps) {
  const t = useTranslator();
  const cap = amountCapFor(gameId);
  return (
    <>
      {canBeDynamic && <DynamicToggle isOn={isDynamic} onChange={(isOn) => onChange({ isDynamic: isOn })} />}
      {hasAmount &&
        (canBeDynamic && isDynamic ? (
          <AmountStepper
            key="strength"
            prefix="×"
            max={MAX_STRENGTH}
            value={strength}
            onChange={(value) => onChange({ strength: value })}
            label={t('actions.panel.modal.hint.dynamic')}
          />
        ) : (
          <AmountStepper
            key="amount"
            prefix={effectSignFor(effect, gameId) || defaultSign}
            max={cap}
            value={Math.min(amount, cap)}
            onChange={(value) => onChange({ amount: value })}
            capNote={
              isCapShown
                ? undefined
                : t('actions.panel.modal.hint.cap', { max: cap.toLocaleString(t.locale) })
            }
            label={t('actions.panel.modal.amount.generic')}
          />
        ))}
    </>
  );
}
