import { mondayOf, localDay } from '../../../src/shared/days.ts';
import type { Store } from '../store.ts';
import type { Streams } from '../streams/streams.ts';
import { countWeeks, type Weeks } from './weeks.ts';

/** Days a week, until the streamer chooses. */
const USUAL_GOAL = 3;

export type Goals = ReturnType<typeof createGoals>;

/** How many days a week each streamer wants to be live, and how their weeks went. */
export function createGoals(store: Store, streams: Streams, now: () => number) {
  /** By the Monday from which on it holds. */
  const goals = store.map<Record<string, number>>('weekly-goals');
  const today = () => localDay(now());

  return {
    today,
    isSet: (accountId: string) => goals.has(accountId),
    set(accountId: string, days: number): void {
      goals.set(accountId, { ...goals.get(accountId), [mondayOf(today())]: days });
      store.save();
    },
    weeksOf(accountId: string): Weeks {
      const set = Object.entries(goals.get(accountId) ?? {}).toSorted(([a], [b]) => a.localeCompare(b));
      const goalOf = (monday: string) => set.findLast(([from]) => from <= monday)?.[1] ?? USUAL_GOAL;
      return countWeeks(streams.liveDays(accountId), goalOf, today());
    },
  };
}
