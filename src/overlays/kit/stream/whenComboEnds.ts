import type { GiftEvent } from '../../../shared/records/live.ts';
import { getGiftCount, isGiftInStreak } from './combo.ts';

/**
 * Creates a listener that calls back once per streak, with the total: `on('gift', whenComboEnds(…))`. There
 * is no timeout for a missing closing event: the launcher sends it, so that all copies of a widget react at
 * the same moment.
 */
export const whenComboEnds =
  (callback: (gift: GiftEvent, count: number) => void): ((gift: GiftEvent | null | undefined) => void) =>
  (gift) => {
    if (gift && (gift.repeatEnd || !isGiftInStreak(gift))) callback(gift, getGiftCount(gift));
  };
