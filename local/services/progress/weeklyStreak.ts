/*
 * Builds the weekly streak report and accepts a new weekly goal. The report joins the live minutes
 * per day, the progress calculated from the goals, and the account's rank. Nothing is cached here,
 * so the reply to a new goal is calculated after the goal is stored and shows its effect on the
 * current week.
 */
import { addDays } from '../../../src/shared/days.ts';
import { asRecord } from '../../../src/shared/fields.ts';
import type { LocalServicesContext, ServiceFeature } from '../serviceContext.ts';
import { EARNINGS, STREAK_REWARDS } from '../rewards/earnings.ts';
import { RANKS } from '../rewards/ranks.ts';
import { MIN_MINUTES_OF_LIVE_DAY } from '../streams/streamHistory.ts';
import { countPossibleLiveDays } from './weeks.ts';

/** How many days the launcher's calendar shows. */
const CALENDAR_DAYS = 12 * 7;

/** The weekly streak. Its days are those of this computer's time zone. */
export function createWeeklyStreakService({ requireAccount, streams, goals, wallets }: LocalServicesContext) {
  function createStreakReport(accountId: string) {
    const today = goals.getToday();
    const minutesByDay = streams.countMinutesByDay(accountId);
    const liveDays = streams.listLiveDays(accountId);
    const {
      streak: weeksInARow,
      bestStreak: best,
      streakSavers: savers,
      weeks,
    } = goals.getProgress(accountId);
    // The current week comes last in `weeks`, and the earlier ones are returned separately below.
    // The fallback has a goal of 0, which keeps `atRisk` false.
    const week = weeks.at(-1) ?? { start: today, days: 0, goal: 0, met: false };
    const liveToday = liveDays.includes(today);
    // Depends on whether today already counts as a live day, so `liveToday` has to be known first.
    const daysLeft = countPossibleLiveDays(today, liveToday);
    // With a goal of 3 and 1 live day, 2 are missing. `atRisk` is then true with 2 or 3 days left.
    // It also needs a streak above 0, as there is nothing to lose otherwise.
    const missingDays = week.goal - week.days;
    const rank = wallets.getRank(accountId);
    const index = RANKS.indexOf(rank);
    // The calendar keeps days strictly later than 84 days ago, so it covers 84 days including
    // today. Days without an entry in `minutesByDay` are left out, not filled with zeros.
    return {
      ok: true,
      streak: weeksInARow,
      best,
      savers,
      goal: week.goal,
      goalSet: goals.hasChosenGoal(accountId),
      atRisk: weeksInARow > 0 && missingDays > 0 && missingDays <= daysLeft && missingDays >= daysLeft - 1,
      today,
      qualifyMinutes: MIN_MINUTES_OF_LIVE_DAY,
      totalDays: liveDays.length,
      calendar: [...minutesByDay]
        .filter(([day]) => day > addDays(today, -CALENDAR_DAYS))
        .map(([d, count]) => ({ d, minutes: count })),
      week: { ...week, daysLeft, liveToday, todayMinutes: minutesByDay.get(today) ?? 0 },
      weeks: weeks.slice(0, -1),
      rank: { id: rank.id, index, days: liveDays.length, next: RANKS[index + 1] ?? null },
      rewards: {
        enabled: true,
        items: STREAK_REWARDS.map((milestone) => ({ ...milestone, reached: best >= milestone.weeks })),
      },
    };
  }

  return {
    siteRoutes: {
      'GET /api/streak': requireAccount((_, { id }) => ({ json: createStreakReport(id) })),
      'POST /api/streak': requireAccount((request, { id }) => {
        const { action, days } = asRecord(request.json);
        // Goals from 2 to 7 days are accepted. Anything else, including a numeric string, is
        // answered with 400 before anything is stored or paid.
        if (action !== 'goal' || !Number.isInteger(days) || Number(days) < 2 || Number(days) > 7) {
          return { status: 400, json: { ok: false, code: 'goal' } };
        }
        // Stored under this week's Monday: it applies to the current week at once and replaces an
        // earlier choice made this week, while past weeks keep their goals.
        goals.setGoal(id, Number(days));
        // The last argument is the same for each change of goal, whereas the league's contains the
        // week.
        wallets.payRewardOnce(id, 'goal-set', { tokens: EARNINGS.goalSet }, 'goal-set');
        return { json: createStreakReport(id) };
      }),
    },
  } satisfies ServiceFeature;
}
