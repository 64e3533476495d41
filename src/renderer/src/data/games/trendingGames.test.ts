// @vitest-environment happy-dom
import { expect, test } from 'vitest';
import { buildGameList } from './gameList.ts';
import { buildTrendingList, readTrendingGames } from './trendingGames.ts';

test('entries are read once each, in the order of their ranks', () => {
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
  { games: played('halo-stairs', 'gone'), lit: ['cube-meld'], source: 'live', first: ['halo-stairs'] },
  {
    games: played('gone'),
    lit: ['cube-meld', 'cube-meld', 1],
    source: 'spotlight',
    first: ['cube-meld', 'kite-loop'],
  },
  { games: [], lit: ['gone'], source: 'catalog', first: ['kite-loop', 'cube-meld'] },
])(
  'without this week the spotlight counts, and then the order of the store: $source',
  ({ games, lit: spotlight, source, first: firstIds }) => {
    const trending = buildTrendingList(store, games, spotlight);
    expect(trending.source).toBe(source);
    expect(trending.list.slice(0, firstIds.length).map(({ id }) => id)).toEqual(firstIds);
    expect([...trending.streamers]).toEqual(source === 'live' ? [['halo-stairs', 3]] : []);
    expect(trending.list.length).toBeLessThanOrEqual(10);
  },
);
