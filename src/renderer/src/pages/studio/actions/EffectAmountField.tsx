import { amountCapFor } from '../../../../../shared/actions/amountCaps.ts';
import { effectSignFor } from '../../../../../shared/actions/effects.ts';
import type { EffectKind } from '../../../../../shared/actions/gameActions.ts';
import { useTranslator } from '../../../i18n/index.ts';
import { type EffectAmountSettings, MAX_GAME_AMOUNT_FACTOR } from './actionOverrides.ts';
import { AmountStepper } from './AmountStepper.tsx';
import { DynamicToggle } from './DynamicToggle.tsx';

interface EffectAmountFieldProps {
  gameId: string;
  effect: EffectKind;
  /** The sign before the amount, if the effect has none of its own. */
  defaultSign?: string;
  amountSettings: EffectAmountSettings;
  onChange: (change: Partial<EffectAmountSettings>) => void;
  canGameChooseAmount: boolean;
  hasAmount: boolean;
  /**
   * The highest amount is already shown beside the field. So there is no extra note when the streamer enters
   * more.
   */
  isMaxAmountShown?: boolean;
}

/** Sets how much an action does: a fixed amount, or the factor for the amount that the game calculates. */
export function EffectAmountField({
  gameId,
  effect,
  defaultSign = '',
  amountSettings: { fixedAmount, isAmountChosenByGame, gameAmountFactor },
  onChange,
  canGameChooseAmount,
  hasAmount,
  isMaxAmountShown = false,
}: EffectAmountFieldProps) {
  const t = useTranslator();
  const maxAmount = amountCapFor(gameId);
  return (
    <>
      {canGameChooseAmount && (
        <DynamicToggle
          isAmountChosenByGame={isAmountChosenByGame}
          onChange={(isOn) => onChange({ isAmountChosenByGame: isOn })}
        />
      )}
      {hasAmount &&
        (canGameChooseAmount && isAmountChosenByGame ? (
          <AmountStepper
            key="strength"
            sign="×"
            max={MAX_GAME_AMOUNT_FACTOR}
            value={gameAmountFactor}
            onChange={(value) => onChange({ gameAmountFactor: value })}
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
