import { getMondayOfWeek, toLocalDay } from '../../../src/shared/days.ts';
import type { JsonFileStore } from '../store.ts';
import type { StreamHistory } from '../streams/streamHistory.ts';
import { calculateProgress, type WeeklyProgress } from './weeks.ts';

/** The weekly goal in days, until the streamer chooses one. */
const DEFAULT_GOAL = 3;

export type WeeklyGoals = ReturnType<typeof createWeeklyGoals>;

/** How many days a week each streamer wants to be live, and whether each week reached that goal. */
export function createWeeklyGoals(store: JsonFileStore, streams: StreamHistory, now: () => number) {
  /** By account: the weekly goals in days. Each goal is stored under the Monday from which it applies. */
  const goalsByAccount = store.getMap<Record<string, number>>('weekly-goals');
  const getToday = () => toLocalDay(now());

  return {
    getToday,
    hasChosenGoal: (accountId: string) => goalsByAccount.has(accountId),
    setGoal(accountId: string, days: number): void {
      goalsByAccount.set(accountId, {
        ...goalsByAccount.get(accountId),
        [getMondayOfWeek(getToday())]: days,
      });
      store.save();
    },
    getProgress(accountId: string): WeeklyProgress {
      const goalsByMonday = Object.entries(goalsByAccount.get(accountId) ?? {}).toSorted(([a], [b]) =>
        a.localeCompare(b),
      );
      const getGoal = (monday: string) =>
        goalsByMonday.findLast(([from]) => from <= monday)?.[1] ?? DEFAULT_GOAL;
      return calculateProgress(streams.listLiveDays(accountId), getGoal, getToday());
    },
  };
}
