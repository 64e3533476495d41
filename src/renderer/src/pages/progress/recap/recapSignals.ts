import { addDays } from '../../../../../shared/days.ts';
import type { StreakRecord } from '../../../data/progress/streak.ts';
import type { PuddleMood } from '../../../people/PuddleMascot.tsx';
import type { StreakRecap } from './streamRecap.ts';

/** From this number of weeks on, the mascot Puddle celebrates a streak with flames. */
const HOT_STREAK = 4;

const isLiveDay = ({ today, week, calendar, qualifyMinutes }: StreakRecord, day: string) =>
  day === today ? week.liveToday : (calendar.get(day) ?? 0) >= qualifyMinutes;

/** Whether the stream reached the goal of its week, and that week has ended since. */
const hasReachedLastWeeksGoal = (before: StreakRecord, after: StreakRecord) =>
  before.week.start < after.week.start && !before.week.met && after.streak > before.streak;

/**
 * Returns what a stream has changed for the streak. `short` is how many more minutes the streamer must be
 * live for today to count. It is 0 if today already counts, or if the stream ended before midnight.
 */
export function recapSignals({ before, after }: Pick<StreakRecap, 'before' | 'after'>) {
  if (!after)
    return {
      newDay: false,
      goalMet: false,
      isNewWeek: false,
      streakUp: false,
      short: 0,
      mood: 'idle',
    } as const;
  const { week, today, qualifyMinutes, streak } = after;
  /**
   * The record from the start of the stream, if that was yesterday. Such a stream may count for yesterday,
   * for today or for both.
   */
  const recordFromYesterday = before?.today === addDays(today, -1) ? before : null;
  const isNewLiveDay = (day: string) => isLiveDay(after, day) && !(before && isLiveDay(before, day));
  const newDay =
    isNewLiveDay(today) || (recordFromYesterday !== null && isNewLiveDay(recordFromYesterday.today));
  const wasMet = before?.week.start === week.start && before.week.met;
  const goalMet =
    (week.met && !wasMet) ||
    (recordFromYesterday !== null && hasReachedLastWeeksGoal(recordFromYesterday, after));
  const hasLiveDay = week.liveToday || newDay;
  const hasEndedYesterday = recordFromYesterday !== null && week.todayMinutes === 0;
  const happyMood: PuddleMood = streak >= HOT_STREAK ? 'fire' : 'cheer';
  const mood: PuddleMood = goalMet ? 'trophy' : hasLiveDay ? happyMood : 'idle';
  return {
    newDay,
    goalMet,
    isNewWeek: before !== null && before.week.start < week.start,
    streakUp: before !== null && streak > before.streak,
    short: hasLiveDay || hasEndedYesterday ? 0 : Math.max(1, qualifyMinutes - week.todayMinutes),
    mood,
  };
}
