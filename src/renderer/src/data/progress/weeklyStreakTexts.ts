import { pluralText, localeInfo, type Translator } from '../../i18n/index.ts';
import type { MascotMood } from '../../people/PuddleMascot.tsx';
import type { StreakRecord } from './weeklyStreak.ts';

/** From this many weeks on, the mascot Puddle is shown on fire. */
const HOT_STREAK_WEEKS = 4;

/**
 * How many live days are still needed to reach this week's goal. `tight`: the streamer can skip one day at
 * most. `lost`: there aren't enough days left.
 */
export function streakNeed({ week: { goal, days, daysLeft } }: StreakRecord) {
  const missingDays = Math.max(0, goal - days);
  const isGoalOutOfReach = missingDays > daysLeft;
  return {
    need: missingDays,
    lost: isGoalOutOfReach,
    tight: missingDays > 0 && !isGoalOutOfReach && missingDays >= daysLeft - 1,
  };
}

/** The mood in which the mascot Puddle is shown. */
export function streakMood(weeklyStreak: StreakRecord | null): MascotMood {
  if (!weeklyStreak) return 'wave';
  const { streak, week } = weeklyStreak;
  const isHot = streak >= HOT_STREAK_WEEKS;
  const { tight: isGoalUrgent, lost: isGoalOutOfReach } = streakNeed(weeklyStreak);
  if (week.met) return isHot ? 'fire' : 'trophy';
  if (week.liveToday) return isHot ? 'fire' : 'cheer';
  if (streak > 0 && (isGoalUrgent || isGoalOutOfReach)) return 'worried';
  if (week.days === 0 && streak === 0) return 'sleepy';
  return isHot ? 'fire' : 'idle';
}

/** Describes the state of this week in a sentence. */
export function streakStatusLine(t: Translator, weeklyStreak: StreakRecord): string {
  const { streak, savers, atRisk, week } = weeklyStreak;
  const { need: missingDays, lost: isGoalOutOfReach } = streakNeed(weeklyStreak);
  if (week.met) return t('streak.line.met');
  if (isGoalOutOfReach && streak === 0) return t('streak.line.startNext');
  if (isGoalOutOfReach) return t(savers > 0 ? 'streak.line.missedSaver' : 'streak.line.missedReset');
  if (atRisk) return pluralText(t, 'streak.line.risk', missingDays, { need: missingDays, count: streak });
  return pluralText(t, 'streak.line.need', missingDays);
}

/** The length of a streak, e.g. "3 weeks". */
export const streakWeeksLabel = (t: Translator, weeks: number) => pluralText(t, 'streak.week', weeks);

export function streakRankName(t: Translator, rankId: string): string {
  const key = `streak.ranks.${rankId}`;
  return t(/^\w+$/.test(rankId) && t.has(key) ? key : 'streak.ranks.rookie');
}

export const streakTileNote = (t: Translator, { week }: StreakRecord) =>
  t('streak.tileNote', { days: week.days, goal: week.goal });

/** Creating a formatter is slow, so keep one for each language and format. */
const dayFormats = new Map<string, Intl.DateTimeFormat>();

/** Formats a day such as "2026-10-17" in the given language. */
export function formatDayLabel(locale: string, day: string, options: Intl.DateTimeFormatOptions): string {
  const key = locale + JSON.stringify(options);
  try {
    const format =
      dayFormats.get(key) ??
      new Intl.DateTimeFormat(localeInfo(locale).intl, { ...options, timeZone: 'UTC' });
    dayFormats.set(key, format);
    return format.format(new Date(`${day}T12:00:00Z`));
  } catch {
    return day;
  }
}

/** How long the streamer was live on a day, or a text that they weren't. */
export const liveMinutesText = (t: Translator, minutes: number) =>
  minutes > 0 ? t('streak.minutes', { count: minutes }) : t('streak.offline');
