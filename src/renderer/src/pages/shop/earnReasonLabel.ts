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

/** What tokens came for, or went for. A reason that we don't know yet shows as it is. */
export function earnReasonLabel(t: Translator, reason: string): string {
  const key = REASONS.get(reason);
  return key ? t(key) : reason;
}
