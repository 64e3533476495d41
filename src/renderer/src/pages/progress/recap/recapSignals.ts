import { addDays } from '../../../../../shared/days.ts';
import type { StreakRecord } from '../../../data/progress/streak.ts';
import type { PuddleMood } from '../../../people/PuddleMascot.tsx';
import type { StreakRecap } from './streamRecap.ts';

/** From this number of weeks on, the mascot Puddle is on fire. */
const HOT_STREAK = 4;

const isLiveDay = ({ today, week, calendar, qualifyMinutes }: StreakRecord, day: string) =>
  day === today ? week.liveToday : (calendar.get(day) ?? 0) >= qualifyMinutes;

/** Whether the stream reached the goal of a week that has ended since. */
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
   * The streak before the stream, if the stream began yesterday. Then the stream may count for yesterday, for
   * today or for both.
   */
  const yesterday = before?.today === addDays(today, -1) ? before : null;
  const isNewLiveDay = (day: string) => isLiveDay(after, day) && !(before && isLiveDay(before, day));
  const newDay = isNewLiveDay(today) || (yesterday !== null && isNewLiveDay(yesterday.today));
  const wasMet = before?.week.start === week.start && before.week.met;
  const goalMet = (week.met && !wasMet) || (yesterday !== null && hasReachedLastWeeksGoal(yesterday, after));
  const hasNewOrCurrentLiveDay = week.liveToday || newDay;
  const hasEndedYesterday = yesterday !== null && week.todayMinutes === 0;
  const happyMood: PuddleMood = streak >= HOT_STREAK ? 'fire' : 'cheer';
  const mood: PuddleMood = goalMet ? 'trophy' : hasNewOrCurrentLiveDay ? happyMood : 'idle';
  return {
    newDay,
    goalMet,
    isNewWeek: before !== null && before.week.start < week.start,
    streakUp: before !== null && streak > before.streak,
    short: hasNewOrCurrentLiveDay || hasEndedYesterday ? 0 : Math.max(1, qualifyMinutes - week.todayMinutes),
    mood,
  };
}
