// @vitest-environment happy-dom
import { expect, test } from 'vitest';
import { GAMES } from '../../../../shared/games/games.ts';
import { LANGUAGE_CODES } from '../../../../shared/languages.ts';
import { createTranslator, loadAllTexts, type TextKey } from '../../i18n/index.ts';
import { PAGES } from '../navigation.ts';
import { ACTION_ENTRIES, NAVIGATION_ENTRIES } from './entries.ts';
import { findCommands } from './findCommands.ts';

const PAGE_NAMES: readonly (readonly [TextKey, ...ids: string[]])[] = [
  // The titles of these pages differ from their entries in the palette, or the page has several entries.
  ['streak.tab', 'nav-streak'],
  ['league.tab', 'nav-league'],
  ['common.nav.earnings', 'nav-earnings'],
  ...[...PAGES.values()]
    .filter(({ id }) => !['progress', 'feedback', 'earnings'].includes(id))
    .map(
      ({ id, title }) =>
        [title, ...NAVIGATION_ENTRIES.filter(({ page }) => page === id).map((entry) => entry.id)] as const,
    ),
];

test.each(LANGUAGE_CODES)(
  'in %s, a page is the first result for its own name, and “bug” finds the form for problems',
  async (locale) => {
    await Promise.all([loadAllTexts('en'), loadAllTexts(locale)]);
    const t = createTranslator(locale);
    const commands = [
      ...[...NAVIGATION_ENTRIES, ...ACTION_ENTRIES].map(({ title, subtitle, keywords, ...entry }) => ({
        ...entry,
        title: t(title),
        ...(subtitle && { subtitle: t(subtitle) }),
        keywords: t(keywords),
        group: '',
      })),
      ...GAMES.map(({ id, title }) => ({ id, title, group: '', icon: 'play' as const, run() {} })),
    ];
    const findIds = (typed: string) => findCommands(commands, typed, []).map(({ id }) => id);
    const missedNames = PAGE_NAMES.map(([name, ...ids]) => ({
      typed: t(name).toLocaleLowerCase(locale),
      ids,
    }))
      .map(({ typed, ids }) => ({ typed, ids, first: findIds(typed)[0] ?? '' }))
      .filter(({ ids, first }) => !ids.includes(first));
    expect(missedNames).toEqual([]);
    // The second place is good enough: a title that contains the letters b, u and g with gaps may rank higher
    // than the keyword "bug".
    expect(findIds('bug').slice(0, 2)).toContain('act-bug');
  },
);
