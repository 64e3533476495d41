import type { GiftEvent } from '../../shared/records/live.ts';
import { countOf, isStreak } from './combo.ts';

type Gift = Pick<GiftEvent, 'count' | 'giftType' | 'repeatEnd'> & Partial<GiftEvent>;

/**
 * Names the run that a gift event belongs to: one viewer's streak of one gift, or an event that stands alone. It
 * remembers what it saw, so a page asks exactly once for every event, before it drops any.
 */
export const giftRuns = ({ single = false }: { single?: boolean } = {}): ((gift: Gift) => string) => {
  const lastCount = new Map<string, number>();
  const instance = new Map<string, number>();

  return (gift) => {
    const base = `${gift.sender ?? ''}\n${gift.giftId ?? 0}`;
    if (single || !isStreak(gift)) return `${base}\n${gift.msgId || Math.random().toString(36)}`;
    if (gift.groupId) return `${base}\n${gift.groupId}`;

    const count = countOf(gift);
    const before = lastCount.get(base);
    let run = instance.get(base) ?? 0;
    if (before === undefined || count < before) run++;
    if (gift.repeatEnd) lastCount.delete(base);
    else lastCount.set(base, count);
    // The closing event still belongs to the run that it closes.
    instance.set(base, gift.repeatEnd ? run + 1 : run);
    return `${base}\n${run}`;
  };
};
