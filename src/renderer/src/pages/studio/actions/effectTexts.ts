import { animationLabel } from '../../../../../shared/actions/actionTexts.ts';
import { isInvertedEffect } from '../../../../../shared/actions/effects.ts';
import type { CustomAction } from '../../../../../shared/records/actions.ts';
import type { TextKey, Translator } from '../../../i18n/index.ts';

type Effect = CustomAction['effect'];

/**
 * In some games, damage adds to the number on the screen and healing reduces it. The effect has another text
 * there.
 */
const getInvertedEffectTextId = (effect: Effect) => (effect === 'damage' ? 'adds' : 'removes');

/** The verb before the amount, such as "Subtracts". For an effect without a text, its id. */
export function getEffectVerb(t: Translator, effect: Effect, gameId: string): string {
  const isInverted = isInvertedEffect(gameId, effect);
  const key = `actions.effects.${isInverted ? getInvertedEffectTextId(effect) : effect}` as const;
  return t.has(key) ? t(key) : effect;
}

const AMOUNT_CAPTIONS: Partial<Record<Effect, TextKey>> = {
  damage: 'actions.panel.modal.damageAmount',
  heal: 'actions.panel.modal.healAmount',
  up: 'actions.panel.modal.amount.up',
  down: 'actions.panel.modal.amount.down',
  build: 'actions.panel.modal.amount.build',
  destroy: 'actions.panel.modal.amount.destroy',
  steal: 'actions.panel.modal.amount.steal',
  trigger: 'actions.panel.modal.amount.trigger',
};

/** The label above the field for the amount. */
export const getEffectAmountCaption = (t: Translator, effect: Effect, gameId: string): string =>
  t((!isInvertedEffect(gameId, effect) && AMOUNT_CAPTIONS[effect]) || 'actions.panel.modal.amount.generic');

/** Explains what the amount does. Empty if the effect has no such text. */
export function getEffectAmountHint(t: Translator, effect: Effect, gameId: string): string {
  const isInverted = isInvertedEffect(gameId, effect);
  const key = `actions.panel.modal.hint.${isInverted ? getInvertedEffectTextId(effect) : effect}` as const;
  return t.has(key) ? t(key) : '';
}

/** The longest name of an action, in characters. The main process cuts off longer names. */
export const MAX_LABEL_LENGTH = 60;

/** The name that an action gets if the streamer types none, such as "TNT (−10)". */
export function createDefaultActionLabel(
  t: Translator,
  gameId: string,
  {
    anim: animationId,
    effect,
    amount,
    dynamic: isAmountChosenByGame,
    side: teamIndex,
  }: Pick<CustomAction, 'anim' | 'effect' | 'amount' | 'dynamic' | 'side'>,
): string {
  const animationName = animationLabel(t, gameId, { id: animationId });
  const getLabelWithoutTeam = () => {
    if (effect === 'steal') return t('actions.panel.autoLabel.steal', { anim: animationName, n: amount });
    if (effect !== 'damage' && effect !== 'heal') return animationName;
    if (effect === 'heal' && isAmountChosenByGame)
      return t('actions.panel.autoLabel.dynamic', { anim: animationName });
    const isNumberReduced = (effect === 'damage') !== isInvertedEffect(gameId, effect);
    return t(isNumberReduced ? 'actions.panel.autoLabel.damage' : 'actions.panel.autoLabel.heal', {
      anim: animationName,
      n: amount,
    });
  };
  const label = getLabelWithoutTeam();
  if (teamIndex === undefined) return label.slice(0, MAX_LABEL_LENGTH);
  const team = t(teamIndex === 0 ? 'actions.panel.team.a' : 'actions.panel.team.b');
  return t('actions.panel.autoLabel.team', { name: label, team }).slice(0, MAX_LABEL_LENGTH);
}
