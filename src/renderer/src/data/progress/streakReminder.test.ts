// @vitest-environment happy-dom
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { loadAllTexts } from '../../i18n/index.ts';

/**
 * Runs `sendStreakReminder` against a stubbed web service and a captured `window.api`, moving only
 * the clock and the week's numbers. Each call goes through loading, the hour check and the
 * once-a-day check before a notice lands in `sentNotices`.
 */
const service = vi.hoisted(() => ({ requestCount: 0, week: {} }));
vi.mock('../account/callWebServiceAsStreamer.ts', () => ({
  callWebServiceAsStreamer: () => {
    service.requestCount += 1;
    const week = { start: '2026-03-02', goal: 3, days: 1, daysLeft: 3, ...service.week };
    const body = {
      ok: true,
      streak: 5,
      today: new Date().toISOString().slice(0, 10),
      qualifyMinutes: 20,
      week,
      weeks: [],
    };
    return Promise.resolve({ ok: true, status: 200, body });
  },
}));
const sentNotices: unknown[] = [];
Object.assign(window, { api: { streakNotify: (notice: unknown) => sentNotices.push(notice) } });
const { sendStreakReminder } = await import('./streakReminder.ts');

beforeAll(() => loadAllTexts('en'));
beforeEach(() => {
  // Only `Date` is faked, so the clock can be set while real timers keep working.
  vi.useFakeTimers({ toFake: ['Date'] });
  sentNotices.length = 0;
});

test('a streak at risk causes one reminder a day, in the afternoon, based on current data', async () => {
  const remindAt = async (time: string) => {
    vi.setSystemTime(new Date(`2026-03-${time}`));
    await sendStreakReminder();
    return sentNotices.length;
  };
  expect(await remindAt('04T14:59')).toBe(0);
  expect(await remindAt('04T15:00')).toBe(1);
  // With a goal of 3 and 1 day done, 2 are missing; 2 >= 3 - 1 makes the week tight.
  expect(sentNotices[0]).toEqual({
    title: 'Your 5-week streak is at risk',
    body: 'Stream on 2 of the 3 days left this week to keep it.',
  });
  const { requestCount } = service;
  expect(await remindAt('04T15:03')).toBe(1);
  // A fresh record isn't loaded again: that would trigger the next check.
  expect(service.requestCount).toBe(requestCount);
  // Two days later, the week's goal has been reached.
  service.week = { days: 3, met: true };
  expect(await remindAt('06T18:00')).toBe(1);
  // One day is missing and one is left, and the stored day is no longer today, so a second notice
  // is due.
  service.week = { days: 2, daysLeft: 1 };
  expect(await remindAt('07T18:00')).toBe(2);
});
