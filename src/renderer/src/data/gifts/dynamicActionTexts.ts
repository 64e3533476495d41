// Texts and icons for the actions of Playground games. Each game defines its own actions, so there are no
// fixed texts for them.

import { resolveBinding } from '../../../../shared/actions/actionTrigger.ts';
import { dynamicDefaultBinding, dynamicDefaultGiftId } from '../../../../shared/actions/playgroundActions.ts';
import { BINDING_OFF } from '../../../../shared/bindingValues.ts';
import type { DynamicAction } from '../../../../shared/records/actions.ts';
import type { BindingValue } from '../../../../shared/records/bindings.ts';
import type { IconName } from '../../icons/Icon.tsx';
import type { Translator } from '../../i18n/index.ts';

const DIRECTIONS_BY_KIND = { help: 'Up', hurt: 'Down', special: '' } as const;

/** Describes what an action does in the game, e.g. "Adds points · +2 more". */
export function describeDynamicAction(
  t: Translator,
  { does: effectId, kind, more: furtherEffectCount = 0, mystery: isMystery }: DynamicAction,
): string {
  if (furtherEffectCount > 0 && isMystery)
    return t('actions.playground.does.mystery', { n: furtherEffectCount + 1 });
  const effectKey =
    effectId === 'score' || effectId === 'move' ? `${effectId}${DIRECTIONS_BY_KIND[kind]}` : effectId;
  const key = `actions.playground.does.${effectKey || 'other'}`;
  const effectText = t(t.has(key) ? key : 'actions.playground.does.other');
  return furtherEffectCount > 0
    ? t('actions.playground.does.more', { what: effectText, n: furtherEffectCount })
    : effectText;
}

/** The action's name, or a description if the game gives it none. */
export const dynamicActionLabel = (t: Translator, playgroundAction: DynamicAction): string =>
  playgroundAction.label || describeDynamicAction(t, playgroundAction);

const PLAYGROUND_ICONS_BY_EFFECT: Partial<
  Record<DynamicAction['does'], IconName | Record<DynamicAction['kind'], IconName>>
> = {
  score: { help: 'plus', hurt: 'minus', special: 'sparkles' },
  move: { help: 'chevronUp', hurt: 'chevronDown', special: 'bolt' },
  reset: 'refresh',
  respawn: 'arrowLeft',
  freeze: 'clock',
  spawn: 'layers',
  message: 'megaphone',
  sound: 'speaker',
  win: 'check',
  shake: 'vibrate',
  grow: 'expand',
  emote: 'faceSmile',
  gravity: 'chevronUp',
  weather: 'sparkles',
  sky: 'globe',
  rescue: 'lifebuoy',
  meter: 'chart',
  show: 'eye',
  toggle: 'eye',
  hide: 'eyeOff',
};

export function dynamicActionIcon({ does: effectId, kind, mystery: isMystery }: DynamicAction): IconName {
  const iconOrIconsByKind = isMystery ? 'wheel' : (PLAYGROUND_ICONS_BY_EFFECT[effectId] ?? 'bolt');
  return typeof iconOrIconsByKind === 'string' ? iconOrIconsByKind : iconOrIconsByKind[kind];
}

/**
 * Describes what fires the action by default: a gift, a follow or a number of likes. `giftName` is the gift's
 * name in the catalog.
 */
export function dynamicTriggerText(t: Translator, { trigger }: DynamicAction, giftName?: string): string {
  const { type, giftId = '?', count = 1 } = trigger;
  if (type === 'gift')
    return giftName || trigger.giftName || t('actions.playground.trigger.giftId', { id: giftId });
  return t(`actions.playground.trigger.${type}`, { n: count.toLocaleString(t.locale) });
}

/**
 * Returns the gift that the streamer has bound to the action, or else its default gift. Null if no gift fires
 * the action.
 */
export function dynamicBoundGiftId(
  playgroundAction: DynamicAction,
  storedTrigger: BindingValue | undefined,
): number | null {
  const { type, giftId } = resolveBinding(
    storedTrigger,
    dynamicDefaultGiftId(playgroundAction),
    dynamicDefaultBinding(playgroundAction),
  );
  return type === 'gift' && storedTrigger !== BINDING_OFF ? giftId : null;
}
