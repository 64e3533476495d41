import type { StreakRecord } from '../../../data/progress/streak.ts';
import type { PuddleMood } from '../../../people/PuddleMascot.tsx';
import type { StreakRecap } from './streamRecap.ts';

/** From so many weeks on, Puddle is on fire. */
const HOT_STREAK = 4;

function moodOf({ week, streak }: StreakRecord, goalMet: boolean): PuddleMood {
  if (goalMet) return 'trophy';
  if (!week.liveToday) return 'idle';
  return streak >= HOT_STREAK ? 'fire' : 'cheer';
}

/** What the stream has changed. `short`: how many more minutes today still needs to count. */
export function recapSignals({ before, after }: Pick<StreakRecap, 'before' | 'after'>) {
  if (!after) return { newDay: false, goalMet: false, streakUp: false, short: 0, mood: 'idle' } as const;
  const { week, today, qualifyMinutes } = after;
  const didCount = before?.today === today && before.week.liveToday;
  const wasMet = before?.week.start === week.start && before.week.met;
  const goalMet = week.met && !wasMet;
  return {
    newDay: week.liveToday && !didCount,
    goalMet,
    streakUp: before !== null && after.streak > before.streak,
    short: week.liveToday ? 0 : Math.max(1, qualifyMinutes - week.todayMinutes),
    mood: moodOf(after, goalMet),
  };
}
