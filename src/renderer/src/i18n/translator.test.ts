/*
 * Runs translators against a small made-up catalogue. The mocked `virtual:catalogue` serves the
 * tables in `SCRIPTS` as JSON strings, the i18n module is imported after that, and `beforeAll`
 * loads all five languages. The tests share these loaded texts and only read them.
 */
import { beforeAll, describe, expect, test, vi } from 'vitest';
import type { TextValues } from './index.ts';

/**
 * `de` covers only part of the English tree and `fr` is empty, so that the fallback to English
 * shows. `ja` and `id` hold phrases for the line-break rules.
 */
const SCRIPTS = {
  en: {
    store: {
      card: { installed: ' · Installed', count: '{count} of {of}', money: '{n} for {price}' },
      steps: ['Open {game}', 'Press play'],
      mixed: ['one', 2],
      games: { chess: { features: [{ title: 'Fast' }, { title: 'Loud' }] } },
    },
  },
  de: { store: { card: { count: '{count} von {of}' }, steps: ['Los'], extra: 'nur hier' } },
  fr: {},
  ja: { store: { extra: 'LIVE では TikTok Studio を{game} で' } },
  id: { store: { extra: 'Game-ku, co-host-mu di live-nya' } },
};

// Vitest moves this call above the imports, but the factory runs only when the module is first
// imported. By then, `SCRIPTS` must have its value.
vi.mock('virtual:catalogue', () => ({
  CATALOGUE_SCRIPTS: Object.fromEntries(
    Object.entries(SCRIPTS).map(([code, table]) => [
      code,
      () =>
        Promise.resolve({
          default: Object.fromEntries(
            Object.entries(table).map(([name, document]) => [name, JSON.stringify(document)]),
          ),
        }),
    ]),
  ),
}));

/**
 * Has to stay a dynamic import below `SCRIPTS`: a static one would run the factory before that
 * constant is initialized.
 */
const i18n = await import('./index.ts');
beforeAll(async () => {
  for (const code of ['en', 'de', 'fr', 'ja', 'id'] as const) await i18n.loadAllTexts(code);
});

/** A translator that accepts any key, because the keys in this test aren't in the English texts. */
interface FreeTranslator {
  (key: string, values?: TextValues): string;
  list(key: string, values?: TextValues): string[];
  items(key: string): unknown[];
  has(key: string): boolean;
  locale: string;
}
const createTranslator = i18n.createTranslator as (locale: string) => FreeTranslator;

describe('a translator', () => {
  // Values are appended and not inserted by a replacement pattern, so `$&` inside a value has no
  // special meaning. A placeholder without a value stays visible.
  test.each([
    ['en', 'store.card.count', { count: 3 }, '3 of {of}'],
    ['en', 'store.card.count', undefined, '{count} of {of}'],
    ['en', 'store.card.money', { n: '{price}', price: '$&' }, '{price} for $&'],
    ['en', 'store.card.count', { count: 1, of: 'x', constructor: 'no' }, '1 of x'],
    ['en', 'store.card.installed', undefined, ' · Installed'],
    ['en', 'store.games.chess.features.1.title', undefined, 'Loud'],
    ['de', 'store.card.count', { count: 1, of: 2 }, '1 von 2'],
    ['de', 'store.card.installed', undefined, ' · Installed'],
    ['de', 'store.extra', undefined, 'nur hier'],
    ['fr', 'store.card.installed', undefined, ' · Installed'],
    ['ja', 'store.extra', { game: 'Go' }, 'LIVE\u00A0では TikTok Studio\u00A0をGo\u00A0で'],
    ['id', 'store.extra', undefined, 'Game-\u2060ku, co-\u2060host-\u2060mu di live-\u2060nya'],
    ['xx', 'store.card.installed', undefined, ' · Installed'],
  ])('in %s reads %s with %o', (locale, key, values, text) => {
    expect(createTranslator(locale)(key, values)).toBe(text);
  });

  // Groups and lists aren't texts, so their keys come back too. An array does have its own
  // `length`, but after a list only digits are accepted as a segment.
  test.each([
    'store.card',
    'store.card.',
    'store..card',
    'store.steps',
    'store.steps.length',
    'store.games.chess.features.first.title',
    'store.constructor.name',
    'store.card.count.length',
    '__proto__.toString',
    '_pending.total',
    '',
  ])('returns the key if there is no text: %s', (key) => {
    expect(createTranslator('de')(key, { count: 1 })).toBe(key);
  });

  test('returns a list in one language, and only if all its entries are texts', () => {
    const t = createTranslator('de');
    // The German list with one entry replaces the English one with two. They aren't merged by
    // position.
    expect(t.list('store.steps')).toEqual(['Los']);
    expect(createTranslator('en').list('store.steps', { game: 'Chess' })).toEqual([
      'Open Chess',
      'Press play',
    ]);
    expect(t.list('store.mixed')).toEqual([]);
    expect(t.items('store.mixed')).toEqual(['one', 2]);
    expect(t.items('store.card')).toEqual([]);
  });

  test('finds groups and texts, but no inherited properties', () => {
    const t = createTranslator('de');
    expect(['store.card', 'store.extra', 'store.steps.0'].map(t.has)).toEqual([true, true, true]);
    expect(['constructor', 'store.toString', 'store.none', '_pending'].map(t.has)).toEqual(
      Array.from({ length: 4 }, () => false),
    );
    // An unsupported locale keeps its own code, although its texts are English.
    expect([createTranslator('xx').locale, t.locale]).toEqual(['xx', 'de']);
  });
});
