import { pluralText, localeInfo, type Translator } from '../../i18n/index.ts';
import type { PuddleMood } from '../../people/PuddleMascot.tsx';
import type { StreakRecord } from './streak.ts';

/** From so many weeks on, Puddle is on fire. */
const HOT_STREAK = 4;

/** How many days this week still needs: `tight` with a single one to spare at most, `lost` when they are too many. */
export function streakNeed({ week: { goal, days, daysLeft } }: StreakRecord) {
  const need = Math.max(0, goal - days);
  const lost = need > daysLeft;
  return { need, lost, tight: need > 0 && !lost && need >= daysLeft - 1 };
}

export function streakMood(data: StreakRecord | null): PuddleMood {
  if (!data) return 'wave';
  const { streak, week } = data;
  const isHot = streak >= HOT_STREAK;
  const { tight, lost } = streakNeed(data);
  if (week.met) return isHot ? 'fire' : 'trophy';
  if (week.liveToday) return isHot ? 'fire' : 'cheer';
  if (streak > 0 && (tight || lost)) return 'worried';
  if (week.days === 0 && streak === 0) return 'sleepy';
  return isHot ? 'fire' : 'idle';
}

/** How this week stands, in one sentence. */
export function streakStatusLine(t: Translator, data: StreakRecord): string {
  const { streak, savers, atRisk, week } = data;
  const { need, lost } = streakNeed(data);
  if (week.met) return t('streak.line.met');
  if (lost && streak === 0) return t('streak.line.startNext');
  if (lost) return t(savers > 0 ? 'streak.line.missedSaver' : 'streak.line.missedReset');
  if (atRisk) return pluralText(t, 'streak.line.risk', need, { need, count: streak });
  return pluralText(t, 'streak.line.need', need);
}

/** "3 weeks" */
export const streakWeeksLabel = (t: Translator, weeks: number) => pluralText(t, 'streak.week', weeks);

export function streakRankName(t: Translator, id: string): string {
  const key = `streak.ranks.${id}`;
  return t(/^\w+$/.test(id) && t.has(key) ? key : 'streak.ranks.rookie');
}

export const streakTileNote = (t: Translator, { week }: StreakRecord) =>
  t('streak.tileNote', { days: week.days, goal: week.goal });

/** Making one takes longer than a hundred labels. */
const dayFormats = new Map<string, Intl.DateTimeFormat>();

/** A day of the calendar, in the reader's own writing. */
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

/** How long somebody was live on a day. */
export const liveMinutesText = (t: Translator, minutes: number) =>
  minutes > 0 ? t('streak.minutes', { count: minutes }) : t('streak.offline');
