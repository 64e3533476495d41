// The streamer's weekly streak: how many weeks in a row they have reached their goal of live days.

import { isCalendarDay, toLocalDay, getMondayOfWeek } from '../../../../shared/days.ts';
import { asNonNegativeNumber, asRecord, isRecord, asRecords, asText } from '../../../../shared/fields.ts';
import { createAccountDataStore, useAccountData, type PostResult } from '../account/accountDataStore.ts';
import { loadWallet } from '../account/wallet.ts';

/** The current week, from Monday to Sunday in the streamer's time zone. */
export interface StreakWeek {
  start: string;
  /** On how many days of this week the streamer was live for long enough to count towards the goal. */
  days: number;
  goal: number;
  /** Whether the week's goal has been reached. */
  met: boolean;
  /**
   * On how many days the streamer can still go live this week to reach the goal. Includes today, unless today
   * already counts.
   */
  daysLeft: number;
  /** Whether today already counts as a live day. */
  liveToday: boolean;
  todayMinutes: number;
}

/** What the streamer gets for a streak of `weeks` weeks. */
export interface StreakReward {
  weeks: number;
  tokens: number;
  /** The id of a shop item. */
  item: string | null;
  reached: boolean;
}

type Weeks = number;
type LiveDays = number;
/** From each live day, such as "2026-10-17", to the minutes that the streamer was live. */
type LiveMinutesByDay = ReadonlyMap<string, number>;

/**
 * The streamer's rank, which depends on their live days so far. `next.at` is when they reach the next one.
 */
interface RankProgress {
  id: string;
  index: number;
  days: LiveDays;
  next: { id: string; at: LiveDays } | null;
}

/** The streamer's live days and weekly streak. */
export interface StreakRecord {
  /** The number of weeks in a row in which the goal was reached. */
  streak: Weeks;
  /** The longest streak so far. */
  best: Weeks;
  /** How many missed weeks the streak can survive. */
  savers: Weeks;
  /** How many live days a week the streamer wants to reach. */
  goal: LiveDays;
  /** Whether the streamer has chosen the goal. */
  goalSet: boolean;
  atRisk: boolean;
  /** A day such as "2026-10-17". */
  today: string;
  /** How many minutes the streamer must be live for a day to count. */
  qualifyMinutes: number;
  totalDays: LiveDays;
  calendar: LiveMinutesByDay;
  week: StreakWeek;
  rank: RankProgress;
  rewards: readonly StreakReward[];
}

/** Reads the streak in the web service's reply. Null if it contains none. */
export function readStreak(reply: unknown): StreakRecord | null {
  const raw = asRecord(reply);
  if (raw.ok !== true || typeof raw.streak !== 'number' || !isRecord(raw.week) || !Array.isArray(raw.weeks))
    return null;
  const { week } = raw;
  const today = isCalendarDay(raw.today) ? raw.today : toLocalDay(Date.now());
  const rank = asRecord(raw.rank);
  const { enabled, items } = asRecord(raw.rewards);
  return {
    streak: asNonNegativeNumber(raw.streak),
    best: asNonNegativeNumber(raw.best),
    savers: asNonNegativeNumber(raw.savers),
    goal: asNonNegativeNumber(raw.goal),
    goalSet: raw.goalSet === true,
    atRisk: raw.atRisk === true,
    today,
    qualifyMinutes: asNonNegativeNumber(raw.qualifyMinutes),
    totalDays: asNonNegativeNumber(raw.totalDays),
    calendar: new Map(
      asRecords(raw.calendar).flatMap(({ d, minutes }) =>
        isCalendarDay(d) ? [[d, asNonNegativeNumber(minutes)]] : [],
      ),
    ),
    week: {
      start: isCalendarDay(week.start) ? week.start : getMondayOfWeek(today),
      days: asNonNegativeNumber(week.days),
      goal: asNonNegativeNumber(week.goal),
      met: week.met === true,
      daysLeft: asNonNegativeNumber(week.daysLeft),
      liveToday: week.liveToday === true,
      todayMinutes: asNonNegativeNumber(week.todayMinutes),
    },
    rank: {
      id: asText(rank.id) ?? '',
      index: asNonNegativeNumber(rank.index),
      days: asNonNegativeNumber(rank.days),
      next: isRecord(rank.next)
        ? { id: asText(rank.next.id) ?? '', at: asNonNegativeNumber(rank.next.at) }
        : null,
    },
    rewards:
      enabled === true
        ? asRecords(items).map(({ weeks, tokens, item, reached }) => ({
            weeks: asNonNegativeNumber(weeks),
            tokens: asNonNegativeNumber(tokens),
            item: asText(item),
            reached: reached === true,
          }))
        : [],
  };
}

/** The time zone by which the streamer's days are counted, e.g. "Europe/Berlin". */
export function streakTimeZone(): string {
  try {
    return new Intl.DateTimeFormat().resolvedOptions().timeZone || 'UTC';
  } catch {
    return 'UTC';
  }
}

const streakStore = createAccountDataStore({
  path: () => `/api/streak?tz=${encodeURIComponent(streakTimeZone())}`,
  maxAgeMs: 300_000,
  parseReply: readStreak,
});

/** The streamer's streak. `data` is null until it has been loaded. */
export const useStreak = () => useAccountData(streakStore);
export const currentStreak = () => streakStore.get().data;

/** Loads the streak if it is too old, or in any case with `force`. Returns whether it is up to date. */
export const loadStreak = streakStore.load;

/**
 * Changes the weekly goal. The new goal is shown at once, and the old one again if saving fails. The streamer
 * gets tokens for setting the first goal, so the wallet is loaded again.
 */
export async function setStreakGoal(days: number): Promise<PostResult> {
  const result = await streakStore.post(
    { action: 'goal', days, tz: streakTimeZone() },
    {
      preview: (data) => ({
        ...data,
        goal: days,
        goalSet: true,
        week: { ...data.week, goal: days, met: data.week.days >= days },
      }),
      isApplied: ({ goal, goalSet }) => goalSet && goal === days,
    },
  );
  if (result.ok) void loadWallet(true);
  return result;
}
