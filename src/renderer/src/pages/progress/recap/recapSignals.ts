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
export function recapSignals({
  before: streakBefore,
  after: streakAfter,
}: Pick<StreakRecap, 'before' | 'after'>) {
  if (!streakAfter)
    return {
      newDay: false,
      goalMet: false,
      isNewWeek: false,
      streakUp: false,
      short: 0,
      mood: 'idle',
    } as const;
  const { week, today, qualifyMinutes, streak } = streakAfter;
  /**
   * The record from the start of the stream, if that was yesterday. Such a stream may count for yesterday,
   * for today or for both.
   */
  const recordFromYesterday = streakBefore?.today === addDays(today, -1) ? streakBefore : null;
  const isNewLiveDay = (day: string) =>
    isLiveDay(streakAfter, day) && !(streakBefore && isLiveDay(streakBefore, day));
  const hasNewLiveDay =
    isNewLiveDay(today) || (recordFromYesterday !== null && isNewLiveDay(recordFromYesterday.today));
  const wasGoalMet = streakBefore?.week.start === week.start && streakBefore.week.met;
  const hasMetGoal =
    (week.met && !wasGoalMet) ||
    (recordFromYesterday !== null && hasReachedLastWeeksGoal(recordFromYesterday, streakAfter));
  const hasLiveDay = week.liveToday || hasNewLiveDay;
  const hasEndedYesterday = recordFromYesterday !== null && week.todayMinutes === 0;
  const happyMood: PuddleMood = streak >= HOT_STREAK ? 'fire' : 'cheer';
  const mood: PuddleMood = hasMetGoal ? 'trophy' : hasLiveDay ? happyMood : 'idle';
  return {
    newDay: hasNewLiveDay,
    goalMet: hasMetGoal,
    isNewWeek: streakBefore !== null && streakBefore.week.start < week.start,
    streakUp: streakBefore !== null && streak > streakBefore.streak,
    short: hasLiveDay || hasEndedYesterday ? 0 : Math.max(1, qualifyMinutes - week.todayMinutes),
    mood,
  };
}
