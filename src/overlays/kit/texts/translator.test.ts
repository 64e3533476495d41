import { describe, expect, test } from 'vitest';
import type { LanguageCode } from '../../../shared/languages.ts';
import type { Texts } from './catalogue.ts';
import { createTranslatorFrom } from './translator.ts';

const files = import.meta.glob<Texts>('./*.json', { eager: true, import: 'default' });
const catalogs: Partial<Record<LanguageCode, Texts>> = Object.fromEntries(
  Object.entries(files).map(([path, texts]) => [path.slice('./'.length, -'.json'.length), texts]),
);
const createTexts = (code: LanguageCode, query = '') =>
  createTranslatorFrom(code, catalogs, new URLSearchParams(query));

test.each<[LanguageCode, number, string]>([
  ['en', 1, '1 VOTE'],
  ['en', 0, '0 VOTES'],
  ['ru', 1, '1 ГОЛОС'],
  ['ru', 2, '2 ГОЛОСА'],
  ['ru', 5, '5 ГОЛОСОВ'],
  ['ru', 11, '11 ГОЛОСОВ'],
  ['ru', 21, '21 ГОЛОС'],
  ['fr', 0, '0 VOTE'],
  ['fr', 1, '1 VOTE'],
  ['fr', 2, '2 VOTES'],
  ['fr', 1_000_000, '1000000 VOTES'],
  ['pt', 0, '0 VOTO'],
  ['tr', 5, '5 OY'],
  ['ja', 1, '1票'],
])('in %s, the plural form for %i is right: %s', (code, count, text) => {
  expect(createTexts(code).tn('gift_vote.votes', count)).toBe(text);
});

test.each<[LanguageCode, readonly string[]]>([
  ['en', ['COIN', 'COINS', 'COINS', 'COINS']],
  ['de', ['MÜNZE', 'MÜNZEN', 'MÜNZEN', 'MÜNZEN']],
  ['ru', ['МОН.', 'МОН.', 'МОН.', 'МОН.']],
])('in %s, the plain text is used for every count but 1', (code, texts) => {
  const { getPluralKey, t, tn } = createTexts(code);
  expect([1, 2, 5, 21].map((count) => tn('common.coins', count))).toEqual(texts);
  expect(t(getPluralKey('auction.soldTo', 1), { who: '@mia', n: 1 })).toMatch(
    new RegExp(`@mia — 1 ${texts[0]}$`),
  );
});

test('if a language lacks a plural form, its own plain text is used, and not the English one', () => {
  expect(createTexts('ru').tn('combo_meter.more', 1)).toBe('ЕЩЁ 1 КОМБО');
  const withoutJapanese = createTranslatorFrom('ja', { en: catalogs.en }, new URLSearchParams());
  expect(withoutJapanese.tn('combo_meter.more', 1)).toBe('+1 MORE COMBO');
  expect(createTexts('en').tn('sub_timer.likes', 1000, { count: '1,000' })).toBe('1,000 likes');
});

test('placeholders without a value stay visible', () => {
  const { t } = createTexts('en');
  expect(t('common.level')).toBe('LEVEL {n}');
  expect(t('auction.soldTo', { who: '$& {n}' })).toBe('TO $& {n} — {n} COINS');
});

describe('on a German page', () => {
  test.each([
    ['', 'TOP-GESCHENK'],
    ['label=', 'TOP-GESCHENK'],
    ['label=BEST GIFT', 'TOP-GESCHENK'],
    ['label=ベストギフト', 'TOP-GESCHENK'],
    ['label=Best gift', 'Best gift'],
  ])('the query "%s" gives the label %s', (query, label) => {
    expect(createTexts('de', query).text('label', 'best_gift.label')).toBe(label);
  });

  test('a title is only empty if the streamer has cleared it', () => {
    expect(createTexts('de', 'title=').title('title', 'gift_board.title')).toBe('');
    expect(createTexts('de').title('title', 'gift_board.title')).toBe('GESCHENKE-BINGO');
  });

  test.each([
    ['Nothing', 'Niete'],
    ['Rien', 'Niete'],
    ['HEADS', 'KOPF'],
    ['Prize 007', 'Preis 7'],
    ['景品7', 'Preis 7'],
    ['Prize 1234', 'Prize 1234'],
    ['Prize 7x', 'Prize 7x'],
    ['nothing', 'nothing'],
    ['20 push-ups', '20 push-ups'],
    ['constructor', 'constructor'],
  ])('the prize "%s" is shown as "%s"', (name, translated) => {
    expect(createTexts('de').stock(name)).toBe(translated);
  });
});
