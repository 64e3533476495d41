// The streamer's weekly streak: how many weeks in a row they have reached their goal of live days.

import { isDay, localDay, mondayOf } from '../../../../shared/days.ts';
import { amountOf, fieldsOf, isRecord, recordsOf, textOf } from '../../../../shared/fields.ts';
import { createAccountRecord, useAccountRecord, type PostResult } from '../account/accountRecord.ts';
import { loadWallet } from '../account/wallet.ts';

/** The current week, from Monday to Sunday in the streamer's time zone. */
export interface StreakWeek {
  start: string;
  /** How many live days of this week count. */
  days: number;
  goal: number;
  /** Whether the week's goal has been reached. */
  met: boolean;
  /** On how many days, including today, the streamer can still add a live day. */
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

/** The streamer's live days and streak. Days have the form "2026-10-17". */
export interface StreakRecord {
  /** The number of weeks in a row in which the goal was reached. */
  streak: number;
  /** The longest streak so far, in weeks. */
  best: number;
  /** How many missed weeks the streak can survive. */
  savers: number;
  /** The goal: how many live days a week. */
  goal: number;
  /** Whether the streamer has chosen the goal. */
  goalSet: boolean;
  atRisk: boolean;
  today: string;
  /** How many minutes the streamer must be live for a day to count. */
  qualifyMinutes: number;
  totalDays: number;
  /** From each live day to the minutes that the streamer was live. */
  calendar: ReadonlyMap<string, number>;
  week: StreakWeek;
  rank: { id: string; index: number; days: number; next: { id: string; at: number } | null };
  rewards: readonly StreakReward[];
}

/** Reads the streak in the web service's reply. Null if it contains none. */
export function readStreak(reply: unknown): StreakRecord | null {
  const raw = fieldsOf(reply);
  if (raw.ok !== true || typeof raw.streak !== 'number' || !isRecord(raw.week) || !Array.isArray(raw.weeks))
    return null;
  const { week } = raw;
  const today = isDay(raw.today) ? raw.today : localDay(Date.now());
  const rank = fieldsOf(raw.rank);
  const { enabled, items } = fieldsOf(raw.rewards);
  return {
    streak: amountOf(raw.streak),
    best: amountOf(raw.best),
    savers: amountOf(raw.savers),
    goal: amountOf(raw.goal),
    goalSet: raw.goalSet === true,
    atRisk: raw.atRisk === true,
    today,
    qualifyMinutes: amountOf(raw.qualifyMinutes),
    totalDays: amountOf(raw.totalDays),
    calendar: new Map(
      recordsOf(raw.calendar).flatMap(({ d, minutes }) => (isDay(d) ? [[d, amountOf(minutes)]] : [])),
    ),
    week: {
      start: isDay(week.start) ? week.start : mondayOf(today),
      days: amountOf(week.days),
      goal: amountOf(week.goal),
      met: week.met === true,
      daysLeft: amountOf(week.daysLeft),
      liveToday: week.liveToday === true,
      todayMinutes: amountOf(week.todayMinutes),
    },
    rank: {
      id: textOf(rank.id) ?? '',
      index: amountOf(rank.index),
      days: amountOf(rank.days),
      next: isRecord(rank.next) ? { id: textOf(rank.next.id) ?? '', at: amountOf(rank.next.at) } : null,
    },
    rewards:
      enabled === true
        ? recordsOf(items).map(({ weeks, tokens, item, reached }) => ({
            weeks: amountOf(weeks),
            tokens: amountOf(tokens),
            item: textOf(item),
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

const streakRecord = createAccountRecord({
  path: () => `/api/streak?tz=${encodeURIComponent(streakTimeZone())}`,
  freshMs: 300_000,
  read: readStreak,
});

/** The streamer's streak. `data` is null until it has been loaded. */
export const useStreak = () => useAccountRecord(streakRecord);
export const currentStreak = () => streakRecord.get().data;

/** Loads the streak if it is too old, or in any case with `force`. Returns whether it is up to date. */
export const loadStreak = streakRecord.load;

/**
 * Changes the weekly goal. The new goal is shown at once, and the old one again if saving fails. The streamer
 * gets tokens for setting the first goal, so the wallet is loaded again.
 */
export async function setStreakGoal(days: number): Promise<PostResult> {
  const result = await streakRecord.post(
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
