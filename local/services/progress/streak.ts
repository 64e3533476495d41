/*
 * Reports an account's weekly streak and lets it choose a weekly goal. Both routes answer with the
 * same report, which is calculated anew from the streams, goals and purses on each request. After
 * a change of goal, the reply is built last, so it already contains the new goal.
 */
import { addDays } from '../../../src/shared/days.ts';
import { fieldsOf } from '../../../src/shared/fields.ts';
import type { Ground, Subject } from '../ground.ts';
import { EARN, MILESTONES } from '../rewards/earnings.ts';
import { RANKS } from '../rewards/ranks.ts';
import { QUALIFY_MINUTES } from '../streams/streams.ts';
import { openDays } from './weeks.ts';

/** So many days the launcher's calendar reaches back. */
const CALENDAR_DAYS = 12 * 7;

/** The weekly streak. Days are those of this computer, on which the launcher runs, too. */
export function streak({ signedIn, streams, goals, purses }: Ground) {
  function record(accountId: string) {
    const today = goals.today();
    const minutes = streams.days(accountId);
    const liveDays = streams.liveDays(accountId);
    const { streak: weeksInARow, best, savers, all } = goals.weeksOf(accountId);
    // The last week in `all` is treated as the current one. Without any weeks, the goal of 0 makes
    // `need` 0, so nothing is reported as at risk.
    const week = all.at(-1) ?? { start: today, days: 0, goal: 0, met: false };
    const liveToday = liveDays.includes(today);
    const daysLeft = openDays(today, liveToday);
    // Zero or negative once the goal is reached. The streak is at risk when the goal is still
    // possible with at most one day to spare: if 2 days are needed, that is with 2 or 3 days left,
    // but not with 4, nor with 1, when it is out of reach.
    const need = week.goal - week.days;
    const rank = purses.rankOf(accountId);
    // `indexOf` compares by identity, so the rank must be one of the objects in `RANKS`. At the
    // highest rank there is no following entry, and `next` becomes null.
    const index = RANKS.indexOf(rank);
    return {
      ok: true,
      streak: weeksInARow,
      best,
      savers,
      goal: week.goal,
      goalSet: goals.isSet(accountId),
      atRisk: weeksInARow > 0 && need > 0 && need <= daysLeft && need >= daysLeft - 1,
      today,
      qualifyMinutes: QUALIFY_MINUTES,
      totalDays: liveDays.length,
      calendar: [...minutes]
        .filter(([day]) => day > addDays(today, -CALENDAR_DAYS))
        .map(([d, count]) => ({ d, minutes: count })),
      week: { ...week, daysLeft, liveToday, todayMinutes: minutes.get(today) ?? 0 },
      weeks: all.slice(0, -1),
      rank: { id: rank.id, index, days: liveDays.length, next: RANKS[index + 1] ?? null },
      rewards: {
        enabled: true,
        items: MILESTONES.map((milestone) => ({ ...milestone, reached: best >= milestone.weeks })),
      },
    };
  }

  return {
    site: {
      'GET /api/streak': signedIn((_, { id }) => ({ json: record(id) })),
      'POST /api/streak': signedIn((call, { id }) => {
        const { action, days } = fieldsOf(call.json);
        // `Number.isInteger` is false for strings, so "3" is rejected. `Number(days)` is there for
        // the type checker, as the check doesn't narrow the type.
        if (action !== 'goal' || !Number.isInteger(days) || Number(days) < 2 || Number(days) > 7) {
          return { status: 400, json: { ok: false, code: 'goal' } };
        }
        goals.set(id, Number(days));
        purses.pay(id, 'goal-set', { tokens: EARN.goalSet }, 'goal-set');
        return { json: record(id) };
      }),
    },
  } satisfies Subject;
}
