import { addDays } from '../../../../../shared/days.ts';
import type { StreakRecord } from '../../../data/progress/streak.ts';
import type { PuddleMood } from '../../../people/PuddleMascot.tsx';
import type { StreakRecap } from './streamRecap.ts';

/** From so many weeks on, Puddle is on fire. */
const HOT_STREAK = 4;

const counts = ({ today, week, calendar, qualifyMinutes }: StreakRecord, day: string) =>
  day === today ? week.liveToday : (calendar.get(day) ?? 0) >= qualifyMinutes;

/** The stream has met the goal of a week that is over by now. */
const hasClosedWeek = (before: StreakRecord, after: StreakRecord) =>
  before.week.start < after.week.start && !before.week.met && after.streak > before.streak;

/** What the stream has changed. `short`: how many more minutes today needs to count; 0 when it does, or has just begun. */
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
  /** A stream over midnight belongs to both days, and one that ended right before it to yesterday alone. */
  const lastNight = before?.today === addDays(today, -1) ? before : null;
  const isNew = (day: string) => counts(after, day) && !(before && counts(before, day));
  const newDay = isNew(today) || (lastNight !== null && isNew(lastNight.today));
  const wasMet = before?.week.start === week.start && before.week.met;
  const goalMet = (week.met && !wasMet) || (lastNight !== null && hasClosedWeek(lastNight, after));
  const isDone = week.liveToday || newDay;
  const isOver = lastNight !== null && week.todayMinutes === 0;
  const joy: PuddleMood = streak >= HOT_STREAK ? 'fire' : 'cheer';
  const mood: PuddleMood = goalMet ? 'trophy' : isDone ? joy : 'idle';
  return {
    newDay,
    goalMet,
    isNewWeek: before !== null && before.week.start < week.start,
    streakUp: before !== null && streak > before.streak,
    short: isDone || isOver ? 0 : Math.max(1, qualifyMinutes - week.todayMinutes),
    mood,
  };
}
