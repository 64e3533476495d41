import { expect, test } from 'vitest';
import { findCommands, scorePaletteTitle, type PaletteCommand } from './findCommands.ts';

test.for([
  ['Settings', 'set', 1000],
  ['Reset all', 'set', 44.4],
  ['Downloads', 'dl', 36.4],
  ['Open install folder', 'oif', 70.4],
  ['Store', 'store ', null],
  ['Kite-Loop', 'l', 20.4],
  ['Games', 'sg', null],
  ['İndirilenler', 'indirilenler', 1000],
  ['Işık', 'IŞIK', 1000],
] as const)('the title "%s" gets for the query "%s" the score %s', ([title, query, score]) => {
  if (score === null) expect(scorePaletteTitle(title, query)).toBeNull();
  else expect(scorePaletteTitle(title, query)).toBeCloseTo(score, 9);
});

const command = (title: string, keywords = '', subtitle = ''): PaletteCommand => ({
  id: title,
  title,
  subtitle,
  keywords,
  group: title.startsWith('Open') ? 'Actions' : 'Go to',
  icon: 'home',
  run() {},
});

const COMMANDS = [
  command('Home', 'start front page'),
  command('Games', 'discover browse store', 'Find your next game'),
  command('Downloads', 'installing progress'),
  command('Settings', 'preferences language'),
  command('Reset all'),
  command('Open install folder', 'disk files'),
  command('Open language menu', 'tongue'),
];

test.for<[query: string, titles: string]>([
  ['set', 'Settings, Reset all'],
  ['ns', 'Settings, Downloads, Open install folder'],
  // Matches in titles rank before matches in keywords. Spaces around the query are ignored in keywords, but
  // not in titles.
  ['lang', 'Open language menu, Settings'],
  [' disk ', 'Open install folder'],
  ['next game', 'Games'],
  // A single letter is only searched in titles, not in keywords.
  ['k', ''],
  ['e', 'Home, Games, Settings, Reset all, Open language menu, Open install folder'],
])('"%s" finds %s', ([query, titles]) => {
  expect(
    findCommands(COMMANDS, query, [])
      .map(({ title }) => title)
      .join(', '),
  ).toBe(titles);
});

test('a game whose name is exactly the query comes before games whose name starts with it', () => {
  const games = [command('Kite Loop Versus'), { ...command('Play Kite Loop'), nameInTitle: 'Kite Loop' }];
  const first = (query: string) => findCommands(games, query, [])[0]?.title;
  expect(first('kite loop')).toBe('Play Kite Loop');
  expect(first('kite loop v')).toBe('Kite Loop Versus');
});

test('without a query, all commands are listed, the latest ones first, without those that no longer exist', () => {
  const found = findCommands(COMMANDS, '  ', ['Settings', 'game-gone', 'Home']);
  expect(found.map(({ title }) => title).slice(0, 4)).toEqual(['Settings', 'Home', 'Games', 'Downloads']);
  expect(found.map(({ group }) => group).slice(0, 3)).toEqual(['Recent', 'Recent', 'Go to']);
  expect(found.length).toBe(COMMANDS.length);
});

test('of more than 30 equally good matches, the first 30 are listed in their original order', () => {
  const many = Array.from({ length: 40 }, (_, index) => ({ ...command('Play'), id: `${index}` }));
  expect(findCommands(many, 'play', []).map(({ id }) => Number(id))).toEqual(
    Array.from({ length: 30 }, (_, index) => index),
  );
});
