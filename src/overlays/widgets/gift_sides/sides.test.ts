import { expect, test } from 'vitest';
import { gift } from '../../../../tests/overlays/gifts.ts';
import { type Push, giftSides } from './sides.ts';

const push = (side: number, points: number, who = '', test = false): Push => ({
  side,
  points,
  test,
  gift: gift({ sender: who }),
  viewer: who ? { who, name: who.toUpperCase(), avatar: '' } : undefined,
});

test.each([
  ['the highest score leads', [push(1, 5), push(2, 9)], [2, 1, 0]],
  ['of equals, the one that was there first', [push(2, 7), push(1, 12), push(2, 5)], [1, 2, 0]],
  ['nobody has given anything', [], [0, 1, 2]],
])('%s', (_, pushes, order) => {
  const sides = giftSides(3);
  for (const one of pushes) sides.push(one);
  expect(sides.order()).toEqual(order);
});

test('the largest supporter of a side, and of equals who began first', () => {
  const sides = giftSides(2);
  for (const [who, points] of [
    ['mia', 3],
    ['__proto__', 4],
    ['mia', 1],
  ] as const)
    sides.push(push(0, points, who));
  sides.push(push(1, 50, 'lou'));
  expect(sides.topOf(0)).toEqual({ who: 'mia', name: 'MIA', avatar: '', points: 4 });
});

test('gifts during a result open the next round, and its test gifts stay its own', () => {
  const sides = giftSides(2);
  sides.push(push(0, 5, 'mia', true));
  expect([sides.decide(), sides.decide(), sides.isTest()]).toEqual([true, false, true]);

  const late = push(0, 1);
  expect([sides.push(late), sides.push(push(1, 2, 'lou'))]).toEqual([false, false]);
  expect([sides.scores(), sides.waiting()]).toEqual([
    [5, 0],
    [1, 2],
  ]);
  expect(sides.clear()).toBe(true);
  expect([sides.phase(), sides.isTest(), sides.scores(), sides.gift()]).toEqual([
    'live',
    false,
    [1, 2],
    late.gift,
  ]);

  sides.decide();
  sides.push(push(0, 1, 'mia', true));
  sides.clear();
  expect([sides.count(), sides.isTest()]).toEqual([2, true]);
  sides.decide();
  expect([sides.clear(), sides.phase(), sides.scores()]).toEqual([false, 'idle', [0, 0]]);
});
