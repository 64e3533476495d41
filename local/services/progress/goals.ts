import { getMonday, toLocalDay } from '../../../src/shared/days.ts';
import type { Store } from '../store.ts';
import type { Streams } from '../streams/streams.ts';
import { calculateProgress, type WeeklyProgress } from './weeks.ts';

/** The weekly goal in days, until the streamer chooses one. */
const DEFAULT_GOAL = 3;

export type Goals = ReturnType<typeof createGoals>;

/** How many days a week each streamer wants to be live, and whether each week reached that goal. */
export function createGoals(store: Store, streams: Streams, now: () => number) {
  /** By account: the goals, each by the Monday from which it applies. */
  const goals = store.map<Record<string, number>>('weekly-goals');
  const today = () => toLocalDay(now());

  return {
    today,
    isSet: (accountId: string) => goals.has(accountId),
    set(accountId: string, days: number): void {
      goals.set(accountId, { ...goals.get(accountId), [getMonday(today())]: days });
      store.save();
    },
    getProgress(accountId: string): WeeklyProgress {
      const goalsByMonday = Object.entries(goals.get(accountId) ?? {}).toSorted(([a], [b]) =>
        a.localeCompare(b),
      );
      const getGoal = (monday: string) =>
        goalsByMonday.findLast(([from]) => from <= monday)?.[1] ?? DEFAULT_GOAL;
      return calculateProgress(streams.listLiveDays(accountId), getGoal, today());
    },
  };
}
