// @vitest-environment happy-dom
import { beforeAll, expect, test } from 'vitest';
import { createTranslator, loadAllTexts } from '../../i18n/index.ts';
import { readStreak, type StreakRecord } from './weeklyStreak.ts';
import { streakMood, streakNeed, streakStatusLine } from './weeklyStreakTexts.ts';

// Checks the status line, mood and remaining need of a week. The records pass through the real
// `readStreak`, so the texts are tested with the defaults that the parser fills in.
beforeAll(() => loadAllTexts('en'));

/** Creates a streak for a Wednesday. */
function createRecord(week: object, fields: object = {}): StreakRecord {
  // `week` is merged over a fresh Wednesday, while `fields` replaces whole top-level fields. The
  // empty `weeks` must be there, or the parser returns null.
  const read = readStreak({
    ok: true,
    streak: 0,
    today: '2026-03-04',
    week: { start: '2026-03-02', goal: 3, days: 0, daysLeft: 5, ...week },
    weeks: [],
    ...fields,
  });
  if (!read) throw new Error('That is a record');
  return read;
}

// Several rows depend on the order of checks in `streakMood`. "live today" needs 2 days with 2
// left, which is tight, yet it cheers because `liveToday` is tested before the worry. "lost
// without a streak" is idle rather than sleepy because one day already counts.
test.for([
  ['met', { days: 3, met: true }, {}, /^You've met this week's goal/, 'trophy'],
  ['met again and again', { days: 3, met: true }, { streak: 4 }, /^You've met/, 'fire'],
  ['lost without a streak', { days: 1, daysLeft: 1 }, {}, /^Your first streak week starts/, 'idle'],
  ['lost with a saver', { daysLeft: 2 }, { streak: 3, savers: 1 }, /a saver covers it/, 'worried'],
  ['lost', { daysLeft: 2 }, { streak: 3 }, /A new streak starts next week/, 'worried'],
  ['at risk', { daysLeft: 4 }, { streak: 5, atRisk: true }, /^Stream 3 more days .* 5-week/, 'worried'],
  [
    'at risk by a day',
    { days: 2, daysLeft: 1 },
    { streak: 5, atRisk: true },
    /^Stream 1 more day /,
    'worried',
  ],
  ['live today', { days: 1, daysLeft: 2, liveToday: true }, { streak: 1 }, /^2 more/, 'cheer'],
  ['early in the week', { days: 2, daysLeft: 5 }, { streak: 6 }, /^1 more streaming day/, 'fire'],
  ['nothing yet', {}, {}, /^3 more streaming days/, 'sleepy'],
] as const)('%s', ([, week, fields, expectedText, mood]) => {
  const data = createRecord(week, fields);
  expect(streakStatusLine(createTranslator('en'), data)).toMatch(expectedText);
  expect(streakMood(data)).toBe(mood);
});

test('a week is tight if one day can be skipped, and lost if there are too few days left', () => {
  // The goal is 3, so one live day leaves a need of 2 in each case.
  const need = (daysLeft: number) => streakNeed(createRecord({ days: 1, daysLeft }));
  expect(need(4)).toEqual({ need: 2, tight: false, lost: false });
  expect(need(3)).toEqual({ need: 2, tight: true, lost: false });
  expect(need(1)).toEqual({ need: 2, tight: false, lost: true });
});

test('missing or invalid fields of a streak get default values, and an invalid reply is ignored', () => {
  // The text '3' isn't converted but becomes 0, and a month 13 drops the calendar entry. As
  // `today` is invalid too, the week's start derives from the real date, so only its form can be
  // checked.
  const data = createRecord(
    { start: 'Monday', goal: '3' },
    { today: 7, calendar: [null, { d: '2026-13-40' }] },
  );
  expect(data).toMatchObject({ week: { goal: 0, met: false }, calendar: new Map(), rewards: [] });
  expect(data.week.start).toMatch(/^\d{4}-/);
  // Unlike the goal, a streak that isn't a number rejects the whole reply.
  expect(readStreak({ ok: true, streak: '4', week: {}, weeks: [] })).toBeNull();
});
