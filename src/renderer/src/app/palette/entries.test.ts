// @vitest-environment happy-dom
import { expect, test } from 'vitest';
import { GAMES } from '../../../../shared/games/games.ts';
import { LANGUAGE_CODES } from '../../../../shared/languages.ts';
import { createTranslator, loadAllTexts, type TextKey } from '../../i18n/index.ts';
import { PAGES } from '../navigation.ts';
import { ACTIONS, GO_TO } from './entries.ts';
import { findCommands } from './findCommands.ts';

const NAMES: readonly (readonly [TextKey, ...ids: string[]])[] = [
  // The progress page is known by its tabs, and the one for ideas and bugs by its commands.
  ['streak.tab', 'nav-streak'],
  ['league.tab', 'nav-league'],
  ['common.nav.earnings', 'nav-earnings'],
  ...[...PAGES.values()]
    .filter(({ id }) => !['progress', 'feedback', 'earnings'].includes(id))
    .map(
      ({ id, title }) =>
        [title, ...GO_TO.filter(({ page }) => page === id).map((entry) => entry.id)] as const,
    ),
];

test.each(LANGUAGE_CODES)(
  'in %s, a page comes first for its own name, and “bug” finds the report',
  async (locale) => {
    await Promise.all([loadAllTexts('en'), loadAllTexts(locale)]);
    const t = createTranslator(locale);
    const commands = [
      ...[...GO_TO, ...ACTIONS].map(({ title, subtitle, keywords, ...entry }) => ({
        ...entry,
        title: t(title),
        ...(subtitle && { subtitle: t(subtitle) }),
        keywords: t(keywords),
        group: '',
      })),
      ...GAMES.map(({ id, title }) => ({ id, title, group: '', icon: 'play' as const, run() {} })),
    ];
    const find = (typed: string) => findCommands(commands, typed, []).map(({ id }) => id);
    const lost = NAMES.map(([name, ...ids]) => ({ typed: t(name).toLocaleLowerCase(locale), ids }))
      .map(({ typed, ids }) => ({ typed, ids, first: find(typed)[0] ?? '' }))
      .filter(({ ids, first }) => !ids.includes(first));
    expect(lost).toEqual([]);
    // Scattered letters of another title may come before a search word.
    expect(find('bug').slice(0, 2)).toContain('act-bug');
  },
);
