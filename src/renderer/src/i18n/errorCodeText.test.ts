import { beforeAll, expect, test } from 'vitest';
import { errorCodeText, pluralText, createTranslator, loadAllTexts } from './index.ts';

beforeAll(() => loadAllTexts('en'));

test.for([
  ['too-long', 'community.failed.tooLong'],
  ['rate', 'community.failed.rate'],
  ['brand-new', 'community.failed.unavailable'],
  ['constructor', 'community.failed.unavailable'],
  ['', 'community.failed.unavailable'],
  ['../rate', 'community.failed.unavailable'],
] as const)('the error code "%s" is shown with the text %s', ([code, key]) => {
  const t = createTranslator('en');
  expect(errorCodeText(t, code, 'community.failed.unavailable')).toBe(t(key));
});

test('the singular text is used for 1 and the plural text for all other numbers, with all patterns of keys', () => {
  const t = createTranslator('en');
  expect([1, 0, 3].map((days) => pluralText(t, 'league.day', days))).toEqual([
    '1 live day',
    '0 live days',
    '3 live days',
  ]);
  expect([1, 0, 21].map((size) => pluralText(t, 'league.groupSize', size))).toEqual([
    '1 streamer',
    '0 streamers',
    '21 streamers',
  ]);
  expect(pluralText(t, 'actions.panel.giftPicker.coins', 1000, { coins: '1,000' })).toBe('1,000 coins');
});
