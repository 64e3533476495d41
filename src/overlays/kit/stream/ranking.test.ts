import { expect, test } from 'vitest';
import { createRanking, type RankingOptions } from './ranking.ts';

const names = ({ top }: { top(): readonly { who: string }[] }) => top().map(({ who }) => who);

test.each<[RankingOptions['tieWinner'], string[]]>([
  ['joined first', ['mia', 'kayla', 'lou']],
  ['reached this score first', ['kayla', 'mia', 'lou']],
])('of two equal scores, `%s` decides which ranks higher', (ties, order) => {
  const board = createRanking({ topCount: 3, tieWinner: ties });
  board.add('mia', 1);
  board.add('kayla', 5);
  board.add('mia', 4);
  board.add('lou', 2);
  expect(names(board)).toEqual(order);
  expect([board.scoreOf('mia'), board.scoreOf('nobody')]).toEqual([5, 0]);
});

test('the leaders are the same as if all entries were sorted', () => {
  let seed = 7;
  const randomBelow = (n: number) => (seed = (seed * 16807) % 2147483647) % n;
  const board = createRanking<number>({ topCount: 10 });
  const scores = new Map<number, number>();
  for (let i = 0; i < 20_000; i++) {
    const who = randomBelow(500);
    const points = randomBelow(4);
    board.add(who, points);
    if (points > 0) scores.set(who, (scores.get(who) ?? 0) + points);
  }
  const sorted = [...scores].sort(([, a], [, b]) => b - a).slice(0, 10);
  expect(board.top().map(({ who, score }) => [who, score])).toEqual(sorted);
  expect(board.count()).toBe(scores.size);
});

test('a backup has the best 300 entries in order', () => {
  const old = createRanking<number>({ topCount: 3 });
  for (let who = 1; who <= 5000; who++) old.add(who, (who * 7919) % 5000);
  const sorted = old.save().toSorted((a, b) => b.score - a.score);
  expect(old.save(true)).toEqual(sorted.slice(0, 300));
});

test('a restored ranking has all scores, even with more places than before', () => {
  const old = createRanking({ topCount: 1 });
  for (const [who, points] of [
    ['mia', 5],
    ['lou', 3],
    ['kim', 5],
  ] as const)
    old.add(who, points);
  const board = createRanking({ topCount: 3 });
  board.restore(old.save());
  expect(names(board)).toEqual(['mia', 'kim', 'lou']);
  board.add('lou', 3);
  board.add('zoe', 6);
  expect(names(board)).toEqual(['lou', 'zoe', 'mia']);
  expect(old.scoreOf('lou')).toBe(3);
});
