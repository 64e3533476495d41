import { resolveBinding } from '../../../../shared/actions/actionTrigger.ts';
import { dynamicDefaultBinding, dynamicDefaultGiftId } from '../../../../shared/actions/playgroundActions.ts';
import { BINDING_OFF } from '../../../../shared/bindingValue.ts';
import type { DynamicAction } from '../../../../shared/records/actions.ts';
import type { BindingValue } from '../../../../shared/records/bindings.ts';
import type { IconName } from '../../icons/Icon.tsx';
import type { Translator } from '../../i18n/index.ts';

const UP_AND_DOWN = { help: 'Up', hurt: 'Down', special: '' } as const;

/** What the rule does to the game. */
export function describeDynamicAction(
  t: Translator,
  { does, kind, more = 0, mystery }: DynamicAction,
): string {
  if (more > 0 && mystery) return t('actions.playground.does.mystery', { n: more + 1 });
  const verb = does === 'score' || does === 'move' ? `${does}${UP_AND_DOWN[kind]}` : does;
  const key = `actions.playground.does.${verb || 'other'}`;
  const what = t(t.has(key) ? key : 'actions.playground.does.other');
  return more > 0 ? t('actions.playground.does.more', { what, n: more }) : what;
}

export const dynamicActionLabel = (t: Translator, action: DynamicAction): string =>
  action.label || describeDynamicAction(t, action);

const ICONS: Partial<Record<DynamicAction['does'], IconName | Record<DynamicAction['kind'], IconName>>> = {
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

export function dynamicActionIcon({ does, kind, mystery }: DynamicAction): IconName {
  const icon = mystery ? 'wheel' : (ICONS[does] ?? 'bolt');
  return typeof icon === 'string' ? icon : icon[kind];
}

/** What the game's file fires the action by. `giftName` is the catalogue's. */
export function dynamicTriggerText(t: Translator, { trigger }: DynamicAction, giftName?: string): string {
  const { type, giftId = '?', count = 1 } = trigger;
  if (type === 'gift')
    return giftName || trigger.giftName || t('actions.playground.trigger.giftId', { id: giftId });
  return t(`actions.playground.trigger.${type}`, { n: count.toLocaleString(t.locale) });
}

/** The gift that fires the action now; null where something else does, or nothing. */
export function dynamicBoundGiftId(action: DynamicAction, stored: BindingValue | undefined): number | null {
  const { type, giftId } = resolveBinding(
    stored,
    dynamicDefaultGiftId(action),
    dynamicDefaultBinding(action),
  );
  return type === 'gift' && stored !== BINDING_OFF ? giftId : null;
}
