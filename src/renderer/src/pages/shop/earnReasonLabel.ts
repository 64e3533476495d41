import { type TextKey, type Translator } from '../../i18n/index.ts';

const REASONS = new Map<string, TextKey>([
  ['welcome', 'shop.reasons.welcome'],
  ['day', 'shop.reasons.day'],
  ['week', 'shop.reasons.week'],
  ['first-stream', 'shop.reasons.firstStream'],
  ['goal-set', 'shop.reasons.goalSet'],
  ['streak', 'shop.reasons.streak'],
  ['buy', 'shop.reasons.buy'],
  ['league', 'shop.reasons.league'],
  ['gift', 'shop.reasons.gift'],
  ['room-like', 'shop.reasons.roomLike'],
]);

/** Describes what tokens were earned or spent for. An unknown reason is shown as its code. */
export function earnReasonLabel(t: Translator, reason: string): string {
  const key = REASONS.get(reason);
  return key ? t(key) : reason;
}
