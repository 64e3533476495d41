import { type CountedGift, countOf, groupOf, isStreak, lineOf, streakOf } from './combo.ts';

/**
 * Names the run that a gift event belongs to: one viewer's streak of one gift, or an event that stands alone. It
 * remembers what it saw, so a page asks exactly once for every event, before it drops any.
 */
export const giftRuns = ({ single = false }: { single?: boolean } = {}): ((gift: CountedGift) => string) => {
  const lastCount = new Map<string, number>();
  const instance = new Map<string, number>();

  return (gift) => {
    const base = lineOf(gift);
    if (single || !isStreak(gift)) return `${base}\n${gift.msgId || Math.random().toString(36)}`;
    if (groupOf(gift) !== '') return streakOf(gift);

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
