import { describe, expect, test } from 'vitest';
import type { LanguageCode } from '../../shared/languages.ts';
import type { Texts } from './catalogue.ts';
import en from './texts/en.json';
import { wordsIn } from './words.ts';

const votes = (forms: Record<string, string>): Texts =>
  Object.fromEntries(
    Object.entries(forms).map(([form, word]) => [`gift_vote.votes.${form}`, `{count} ${word}`]),
  );

const catalogs: Partial<Record<LanguageCode, Texts>> = {
  en,
  de: {
    ...votes({ one: 'STIMME', other: 'STIMMEN' }),
    'best_gift.label': 'BESTES GESCHENK',
    'case_open.title': 'AUSPACKEN',
    'prize.nothing': 'Nichts',
    'prize.n': 'Preis {n}',
  },
  ru: {
    ...votes({ one: 'ГОЛОС', few: 'ГОЛОСА', many: 'ГОЛОСОВ', other: 'ГОЛОСА' }),
    'combo_meter.more.other': '+{count} КОМБО',
  },
  fr: votes({ one: 'VOTE', other: 'VOTES' }),
  tr: votes({ one: 'OY', other: 'OY' }),
  ja: votes({ other: '票' }),
};
const speak = (code: LanguageCode, query = '') => wordsIn(code, catalogs, new URLSearchParams(query));

test.each<[LanguageCode, number, string]>([
  ['en', 1, '1 VOTE'],
  ['en', 0, '0 VOTES'],
  ['ru', 1, '1 ГОЛОС'],
  ['ru', 3, '3 ГОЛОСА'],
  ['ru', 11, '11 ГОЛОСОВ'],
  ['ru', 21, '21 ГОЛОС'],
  ['fr', 0, '0 VOTE'],
  ['fr', 2, '2 VOTES'],
  ['tr', 5, '5 OY'],
  ['ja', 1, '1 票'],
])('%s counts %i as %s', (code, count, text) => {
  expect(speak(code).tn('gift_vote.votes', count)).toBe(text);
});

test('a form that a language lacks is never borrowed from English', () => {
  expect(speak('ru').tn('combo_meter.more', 1)).toBe('+1 КОМБО');
  expect(speak('ja').tn('combo_meter.more', 1)).toBe('+1 MORE COMBO');
  expect(speak('en').tn('sub_timer.likes', 1000, { count: '1,000' })).toBe('1,000 likes');
});

test('placeholders without a value stay visible', () => {
  const { t } = speak('en');
  expect(t('common.level')).toBe('LEVEL {n}');
  expect(t('auction.soldTo', { who: '$& {n}' })).toBe('TO $& {n} — {n} COINS');
});

describe('on a German page', () => {
  test.each([
    ['', 'BESTES GESCHENK'],
    ['label=', 'BESTES GESCHENK'],
    ['label=BEST GIFT', 'BESTES GESCHENK'],
    ['label=Best gift', 'Best gift'],
  ])('a label of "%s" shows %s', (query, shown) => {
    expect(speak('de', query).text('label', 'best_gift.label')).toBe(shown);
  });

  test('only a title that was cleared stays empty', () => {
    expect(speak('de', 'title=').title('title', 'case_open.title')).toBe('');
    expect(speak('de').title('title', 'case_open.title')).toBe('AUSPACKEN');
  });

  test.each([
    ['Nothing', 'Nichts'],
    ['Prize 007', 'Preis 7'],
    ['Prize 1234', 'Prize 1234'],
    ['Prize 7x', 'Prize 7x'],
    ['constructor', 'constructor'],
  ])('the prize %s shows as %s', (name, shown) => {
    expect(speak('de').stock(name)).toBe(shown);
  });
});
