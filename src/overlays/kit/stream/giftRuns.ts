import { type CountedGift, countOf, groupOf, isStreak, lineOf, streakOf } from './combo.ts';
import { remembered } from './memories.ts';

/**
 * Names the run that a gift event belongs to: one viewer's streak of one gift, or an event that stands alone. No name
 * comes twice. It remembers open streaks, so a page asks exactly once for every event, before it drops any.
 */
export const giftRuns = ({ single = false }: { single?: boolean } = {}): ((gift: CountedGift) => string) => {
  const memory = remembered({ open: new Map<string, { count: number; run: number }>(), runs: 0 });

  return (gift) => {
    const line = lineOf(gift);
    if (single || !isStreak(gift)) return `${line}\nmessage ${gift.msgId || ++memory.runs}`;
    if (groupOf(gift) !== '') return streakOf(gift);

    const count = countOf(gift);
    const last = memory.open.get(line);
    // Counts only rise within a streak: a lower one is the next streak, whose predecessor never closed.
    const run = last && count >= last.count ? last.run : ++memory.runs;
    if (gift.repeatEnd) memory.open.delete(line);
    else memory.open.set(line, { count, run });
    return `${line}\nrun ${run}`;
  };
};
