import { isDay, localDay, mondayOf } from '../../../../shared/days.ts';
import { amountOf, fieldsOf, isRecord, recordsOf, textOf } from '../../../../shared/fields.ts';
import { createAccountRecord, useAccountRecord, type PostResult } from '../account/accountRecord.ts';
import { loadWallet } from '../account/wallet.ts';

/** From Monday to Sunday, where the streamer is. */
export interface StreakWeek {
  start: string;
  /** That count so far. */
  days: number;
  goal: number;
  met: boolean;
  /** On which one more could still be made to count. */
  daysLeft: number;
  /** Today counts already. */
  liveToday: boolean;
  todayMinutes: number;
}

/** What a streak of so many weeks brings. */
export interface StreakReward {
  weeks: number;
  tokens: number;
  /** A cosmetic's id. */
  item: string | null;
  reached: boolean;
}

/** How regularly the streamer goes live. Days are written YYYY-MM-DD. */
export interface StreakRecord {
  /** Weeks in a row whose goal was met. */
  streak: number;
  best: number;
  /** Each covers a missed week. */
  savers: number;
  /** Live days a week. */
  goal: number;
  /** The streamer has chosen it. */
  goalSet: boolean;
  atRisk: boolean;
  today: string;
  /** So many make a day count. */
  qualifyMinutes: number;
  totalDays: number;
  /** Day → live minutes; none for a day without a stream. */
  calendar: ReadonlyMap<string, number>;
  week: StreakWeek;
  rank: { id: string; index: number; days: number; next: { id: string; at: number } | null };
  rewards: readonly StreakReward[];
}

/** Null for a reply that is no record. */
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

/** The name of the time zone in which the streamer's days begin. */
export function streakTimeZone(): string {
  try {
    return new Intl.DateTimeFormat().resolvedOptions().timeZone || 'UTC';
  } catch {
    return 'UTC';
  }
}

const record = createAccountRecord({
  path: () => `/api/streak?tz=${encodeURIComponent(streakTimeZone())}`,
  freshMs: 300_000,
  read: readStreak,
});

/** No record until it has come. */
export const useStreak = () => useAccountRecord(record);
export const currentStreak = () => record.get().data;

/** Forced when something has just changed it, such as the end of a stream. Answers whether it is up to date now. */
export const loadStreak = record.load;

/** Shown at once; a goal that can't be saved gives way to the former one. The first one pays tokens. */
export async function setStreakGoal(days: number): Promise<PostResult> {
  const result = await record.post(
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
