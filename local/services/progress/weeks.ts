import { addDays, getMondayOfWeek, weekdayIndex } from '../../../src/shared/days.ts';

/**
 * After this many successful weeks in a row, the streamer receives a saver. A saver keeps the streak alive
 * when a week fails.
 */
const WEEKS_PER_SAVER = 4;
const MAX_SAVERS = 2;

/** A week from Monday to Sunday. */
export interface WeeklyGoalResult {
  start: string;
  /** How many live days the week had. */
  days: number;
  goal: number;
  met: boolean;
  /** Whether the week missed its goal, but a saver kept the streak alive. */
  saved: boolean;
}

export interface WeeklyProgress {
  /** Successful weeks in a row. This week is included as soon as it reaches its goal. */
  streak: number;
  bestStreak: number;
  streakSavers: number;
  /** All weeks, the oldest first. The last one is this week. */
  weeks: WeeklyGoalResult[];
}

/** Calculates all weeks since the first live day. */
export function calculateProgress(
  liveDays: readonly string[],
  getGoal: (monday: string) => number,
  today: string,
): WeeklyProgress {
  const thisWeek = getMondayOfWeek(today);
  const progress: WeeklyProgress = { streak: 0, bestStreak: 0, streakSavers: 0, weeks: [] };
  /** Successful weeks since the last saver was earned or the last week failed. */
  let weeksTowardsSaver = 0;
  const firstDay = liveDays.reduce((earliest, day) => (day < earliest ? day : earliest), today);
  for (let start = getMondayOfWeek(firstDay); start <= thisWeek; start = addDays(start, 7)) {
    const days = liveDays.filter((day) => day >= start && day < addDays(start, 7)).length;
    const goal = getGoal(start);
    const met = days >= goal;
    const saved = !met && start < thisWeek && progress.streak > 0 && progress.streakSavers > 0;
    if (met) {
      progress.streak += 1;
      weeksTowardsSaver += 1;
      if (weeksTowardsSaver % WEEKS_PER_SAVER === 0)
        progress.streakSavers = Math.min(MAX_SAVERS, progress.streakSavers + 1);
    } else if (start < thisWeek) {
      weeksTowardsSaver = 0;
      if (saved) progress.streakSavers -= 1;
      else progress.streak = 0;
    }
    progress.bestStreak = Math.max(progress.bestStreak, progress.streak);
    progress.weeks.push({ start, days, goal, met, saved });
  }
  return progress;
}

/** Returns how many days of this week can still become live days. */
export const countPossibleLiveDays = (today: string, isTodayLiveDay: boolean): number =>
  7 - weekdayIndex(today) - (isTodayLiveDay ? 1 : 0);
