import { addDays } from '../../../../../shared/days.ts';
import type { StreakRecord } from '../../../data/progress/weeklyStreak.ts';
import type { MascotMood } from '../../../people/PuddleMascot.tsx';
import type { StreakRecap } from './streamRecap.ts';

/** From this number of weeks on, the mascot Puddle celebrates a streak with flames. */
const HOT_STREAK = 4;

const isLiveDay = ({ today, week, calendar, qualifyMinutes }: StreakRecord, day: string) =>
  day === today ? week.liveToday : (calendar.get(day) ?? 0) >= qualifyMinutes;

/** Whether the stream reached the goal of its week, and that week has ended since. */
const hasReachedLastWeeksGoal = (before: StreakRecord, after: StreakRecord) =>
  before.week.start < after.week.start && !before.week.met && after.streak > before.streak;

/** What a stream has changed for the streak. */
interface StreakChanges {
  /** Whether another day now counts as a live day. */
  newDay: boolean;
  /** Whether the stream has reached the weekly goal. */
  goalMet: boolean;
  /** Whether a new week has begun during the stream. */
  isNewWeek: boolean;
  /** Whether the streak has become longer. */
  streakUp: boolean;
  /**
   * How many more minutes the streamer must be live for today to count. 0 if today already counts, or if the
   * stream ended before midnight.
   */
  short: number;
  mood: MascotMood;
}

/** Compares the streak before and after a stream. */
export function recapSignals({
  before: streakBeforeStream,
  after: streakAfterStream,
}: Pick<StreakRecap, 'before' | 'after'>): StreakChanges {
  if (!streakAfterStream)
    return {
      newDay: false,
      goalMet: false,
      isNewWeek: false,
      streakUp: false,
      short: 0,
      mood: 'idle',
    };
  const { week, today, qualifyMinutes, streak } = streakAfterStream;
  /**
   * The record from the start of the stream, if that was yesterday. Such a stream may count for yesterday,
   * for today or for both.
   */
  const recordFromYesterday = streakBeforeStream?.today === addDays(today, -1) ? streakBeforeStream : null;
  const isNewLiveDay = (day: string) =>
    isLiveDay(streakAfterStream, day) && !(streakBeforeStream && isLiveDay(streakBeforeStream, day));
  const newDay =
    isNewLiveDay(today) || (recordFromYesterday !== null && isNewLiveDay(recordFromYesterday.today));
  const wasGoalMet = streakBeforeStream?.week.start === week.start && streakBeforeStream.week.met;
  const goalMet =
    (week.met && !wasGoalMet) ||
    (recordFromYesterday !== null && hasReachedLastWeeksGoal(recordFromYesterday, streakAfterStream));
  const hasLiveDay = week.liveToday || newDay;
  const hasEndedYesterday = recordFromYesterday !== null && week.todayMinutes === 0;
  const happyMood: MascotMood = streak >= HOT_STREAK ? 'fire' : 'cheer';
  const mood: MascotMood = goalMet ? 'trophy' : hasLiveDay ? happyMood : 'idle';
  const missingMinutes =
    hasLiveDay || hasEndedYesterday ? 0 : Math.max(1, qualifyMinutes - week.todayMinutes);
  return {
    newDay,
    goalMet,
    isNewWeek: streakBeforeStream !== null && streakBeforeStream.week.start < week.start,
    streakUp: streakBeforeStream !== null && streak > streakBeforeStream.streak,
    short: missingMinutes,
    mood,
  };
}
