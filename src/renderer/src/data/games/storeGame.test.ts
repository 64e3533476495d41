import { expect, test } from 'vitest';
import {
  browseCategoriesOf,
  isWithinDays,
  matchesBrowseFilter,
  releaseDateOf,
  sortByRelease,
  sortQuietLast,
  type StoreGame,
} from './storeGame.ts';

const game = (id: string, facts: Partial<StoreGame> = {}): StoreGame => ({
  id,
  title: id,
  description: '',
  category: 'Action',
  featured: false,
  image: null,
  verticalImage: null,
  releasedAt: null,
  isNew: false,
  status: 'active',
  statusMessage: null,
  ...facts,
});
const idsOf = (games: readonly StoreGame[]) => games.map(({ id }) => id);

test('quiet games come last and are never new; without quiet games, the same list is returned', () => {
  const loud = [game('a'), game('b')];
  expect(sortQuietLast(loud)).toBe(loud);
  const sorted = sortQuietLast([game('pony-derby', { isNew: true, featured: true }), ...loud]);
  expect(idsOf(sorted)).toEqual(['a', 'b', 'pony-derby']);
  expect(sorted[2]).toMatchObject({ quiet: true, isNew: false, featured: false });
  expect(sortQuietLast(sorted)).toBe(sorted);
});

test('games are sorted by release date; those without a date follow, then quiet games', () => {
  const games = [
    game('quiet', { quiet: true, releasedAt: '2026-12-01' }),
    game('undated'),
    game('september', { releasedAt: '2026-09-01' }),
    game('october', { releasedAt: '2026-10-01' }),
  ];
  expect(idsOf(sortByRelease(games))).toEqual(['october', 'september', 'undated', 'quiet']);
});

test.for([
  ['vault-grab', '2026-11-20', '2026-11-20'],
  ['vault-grab', '2026-13-01', '2026-11-16'],
  ['vault-grab', undefined, '2026-11-16'],
  ['pony-derby', '2026-1-5', null],
] as const)('the release date of %s, sent as %s, is %s', ([id, served, date]) => {
  expect(releaseDateOf(id, served)).toBe(date);
});

test.for([
  ['2026-12-25', true],
  ['2026-12-19', true],
  ['2026-12-18', false],
  ['2026-12-26', true],
  ['2026-12-27', false],
  ['soon', false],
  [null, false],
] as const)('at noon on December 25, %s is within 7 days: %s', ([date, isWithin]) => {
  expect(isWithinDays(date, 7, Date.parse('2026-12-25T12:00:00Z'))).toBe(isWithin);
});

test.for([
  ['all', true],
  ['', true],
  ['genre:Action', true],
  ['genre:action', false],
  ['tag:help-or-sabotage', true],
  ['tag:team-battle', false],
  ['tag:nothing', false],
  ['anything', true],
] as const)('the filter "%s" finds the game: %s', ([filter, isShown]) => {
  expect(matchesBrowseFilter(game('kite-loop'), filter)).toBe(isShown);
});

test('only filters that find a game are offered: first the groups, then the genres', () => {
  const games = [
    game('kite-loop', { category: 'Zen' }),
    game('halo-stairs'),
    game('plain', { category: '' }),
  ];
  expect(browseCategoriesOf(games).map(({ id, count }) => `${id} ${count}`)).toEqual([
    'tag:help-or-sabotage 1',
    'tag:all-out-chaos 1',
    'tag:hands-free 1',
    'genre:Action 1',
    'genre:Zen 1',
  ]);
});
