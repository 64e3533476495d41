// @vitest-environment happy-dom
import { beforeAll, expect, test, vi } from 'vitest';
import { createTranslator, loadAllTexts } from '../../i18n/index.ts';
import {
  coachTipText,
  readCoachReport,
  formatUtcHourInLocalTime,
  formatComparedToAverage,
} from './coachReport.ts';

// The tests compare English wording, so the texts must be loaded before a translator is used.
beforeAll(() => loadAllTexts('en'));

// 7 January 2026 is a Wednesday, so the next Sunday is four days ahead: 11 January, 21:00 UTC.
// Tokyo is nine hours ahead, which makes it Monday 6 AM.
test.for([
  ['UTC', 'Sunday 9 PM'],
  ['America/New_York', 'Sunday 4 PM'],
  ['Asia/Tokyo', 'Monday 6 AM'],
  ['Asia/Kolkata', 'Monday 2:30 AM'],
] as const)('in the time zone %s, the best hour is %s', ([zone, expectedText]) => {
  vi.stubEnv('TZ', zone);
  const t = createTranslator('en');
  const { day, hour } = formatUtcHourInLocalTime(t, { weekday: 0, hour: 21 }, Date.UTC(2026, 0, 7));
  // Intl may put a narrow no-break space before AM or PM, which would not equal the plain space
  // expected here.
  expect(`${day} ${hour}`.replaceAll('\u202F', ' ')).toBe(expectedText);
  // coachTipText uses the current date, and daylight saving time can shift the hour. Only the day
  // is compared.
  const tip = coachTipText(t, { kind: 'best-hour', vars: { weekday: 0, hour: 21 } });
  expect(tip).toContain(day);
});

// 1.004 is 0.4% above the average and rounds to 0, so it counts as no difference.
test.for([
  [1.004, 'As always'],
  [0.5, '50% less'],
  [2.25, '125% more'],
  [null, null],
] as const)('the ratio %s to the average is shown as: %s', ([ratio, text]) => {
  expect(formatComparedToAverage(createTranslator('en'), ratio)).toBe(text);
});

test('a response contains a report, says that there is none, or is invalid', () => {
  const stream = { game: 'kite-loop', minutes: 61, startedAt: '2026-03-02T20:00:00Z' };
  expect(readCoachReport({ ok: false })).toBeNull();
  expect(readCoachReport({ ok: true, stream })).toBeNull();
  expect(readCoachReport({ ok: true, allowed: false, stream })).toBe('missing');
  expect(readCoachReport({ ok: true, allowed: true })).toBe('missing');
  // Unusable fields don't invalidate the report: 'many' becomes 0, the null moment is dropped, and
  // the unknown note 'alert' becomes null.
  expect(
    readCoachReport({
      ok: true,
      allowed: true,
      stream,
      headline: { coins: 'many' },
      moments: [null, { minute: 3, coins: 50, note: 'win' }, { minute: 4, coins: 5, note: 'alert' }],
      vsUsual: {},
    }),
  ).toMatchObject({
    headline: { coins: 0, peakViewers: 0 },
    moments: [
      { minute: 3, note: 'win' },
      { minute: 4, note: null },
    ],
    drop: null,
    vsUsual: { coinsPerHour: null, avgViewers: null },
    slots: [],
  });
  expect(coachTipText(createTranslator('en'), { kind: 'dance', vars: {} })).toBeNull();
});
