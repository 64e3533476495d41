import { addDays, mondayOf, weekdayIndex } from '../../../src/shared/days.ts';

/** So many weeks in a row bring a saver, and nobody holds more than `MOST_SAVERS`. */
const SAVER_AFTER = 4;
const MOST_SAVERS = 2;

/** From Monday to Sunday. */
export interface Week {
  start: string;
  /** That count. */
  days: number;
  goal: number;
  met: boolean;
  /** It was missed, and a saver went for it. */
  saved: boolean;
}

export interface Weeks {
  /** In a row, this one included once its goal is met. */
  streak: number;
  best: number;
  savers: number;
  /** The oldest first; the last is this week. */
  all: Week[];
}

/** How the weeks went since the first day that counts. */
export function countWeeks(
  liveDays: readonly string[],
  goalOf: (monday: string) => number,
  today: string,
): Weeks {
  const thisWeek = mondayOf(today);
  const weeks: Weeks = { streak: 0, best: 0, savers: 0, all: [] };
  /** Goals met since the last saver or the last miss. */
  let run = 0;
  const firstDay = liveDays.reduce((first, day) => (day < first ? day : first), today);
  for (let start = mondayOf(firstDay); start <= thisWeek; start = addDays(start, 7)) {
    const days = liveDays.filter((day) => day >= start && day < addDays(start, 7)).length;
    const goal = goalOf(start);
    const met = days >= goal;
    const saved = !met && start < thisWeek && weeks.streak > 0 && weeks.savers > 0;
    if (met) {
      weeks.streak += 1;
      run += 1;
      if (run % SAVER_AFTER === 0) weeks.savers = Math.min(MOST_SAVERS, weeks.savers + 1);
    } else if (start < thisWeek) {
      run = 0;
      if (saved) weeks.savers -= 1;
      else weeks.streak = 0;
    }
    weeks.best = Math.max(weeks.best, weeks.streak);
    weeks.all.push({ start, days, goal, met, saved });
  }
  return weeks;
}

/** Days of this week that can still be made to count. */
export const openDays = (today: string, isTodayDone: boolean): number =>
  7 - weekdayIndex(today) - (isTodayDone ? 1 : 0);
