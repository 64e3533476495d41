// @vitest-environment happy-dom
import { expect, test } from 'vitest';
import { buildGameList } from './gameList.ts';
import { buildTrendingList, readTrendingGames } from './trendingGames.ts';

test('games are sorted by rank, without duplicates or invalid entries', () => {
  const games = [
    { id: 'pixie-climb', rank: 0, streamers: '12' },
    { id: 'pixie-climb', rank: 1 },
    { id: 'Capital', rank: 2 },
    null,
    { id: 'cube-meld' },
    { id: 'kite-loop', rank: 1.9, streams: -4 },
  ];
  expect(readTrendingGames({ games })).toEqual([
    { id: 'pixie-climb', rank: 1, streams: 0, streamers: 12 },
    { id: 'kite-loop', rank: 1, streams: 0, streamers: 0 },
    { id: 'cube-meld', rank: 2, streams: 0, streamers: 0 },
  ]);
  for (const broken of [null, [], { games: 'many' }]) expect(readTrendingGames(broken)).toEqual([]);
});

const store = buildGameList({ games: ['kite-loop', 'cube-meld', 'halo-stairs'].map((id) => ({ id })) });
const played = (...ids: string[]) =>
  ids.map((id, index) => ({ id, rank: index + 1, streams: 9, streamers: 3 }));

test.for([
  {
    games: played('halo-stairs', 'gone'),
    spotlight: ['cube-meld'],
    source: 'live',
    firstIds: ['halo-stairs'],
  },
  {
    games: played('gone'),
    spotlight: ['cube-meld', 'cube-meld', 1],
    source: 'spotlight',
    firstIds: ['cube-meld', 'kite-loop'],
  },
  { games: [], spotlight: ['gone'], source: 'catalog', firstIds: ['kite-loop', 'cube-meld'] },
])(
  'the list is based on the first source that contains games of the store: $source',
  ({ games, spotlight, source, firstIds }) => {
    const trending = buildTrendingList(store, games, spotlight);
    expect(trending.source).toBe(source);
    expect(trending.list.slice(0, firstIds.length).map(({ id }) => id)).toEqual(firstIds);
    expect([...trending.streamers]).toEqual(source === 'live' ? [['halo-stairs', 3]] : []);
    expect(trending.list.length).toBeLessThanOrEqual(10);
  },
);
