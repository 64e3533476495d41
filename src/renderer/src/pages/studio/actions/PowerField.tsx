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
  /** In place of the sign of an effect that has none. */
  plainSign?: string;
  power: ActionPower;
  onChange: (change: Partial<ActionPower>) => void;
  canScale: boolean;
  hasAmount: boolean;
  /** The cap is written beside it anyway. */
  isCapTold?: boolean;
}

/** How much an action does: a fixed amount, or a strength by which it grows. */
export function PowerField({
  gameId,
  effect,
  plainSign = '',
  power: { amount, isDynamic, strength },
  onChange,
  canScale,
  hasAmount,
  isCapTold = false,
}: PowerFieldProps) {
  const t = useTranslator();
  const cap = amountCapFor(gameId);
  return (
    <>
      {canScale && <DynamicToggle isOn={isDynamic} onChange={(isOn) => onChange({ isDynamic: isOn })} />}
      {hasAmount &&
        (canScale && isDynamic ? (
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
            prefix={effectSignFor(effect, gameId) || plainSign}
            max={cap}
            value={Math.min(amount, cap)}
            onChange={(value) => onChange({ amount: value })}
            capNote={
              isCapTold ? undefined : t('actions.panel.modal.hint.cap', { max: cap.toLocaleString(t.locale) })
            }
            label={t('actions.panel.modal.amount.generic')}
          />
        ))}
    </>
  );
}
