import { expect, test } from 'vitest';
import { gift } from '../../../../tests/overlays/gifts.ts';
import { type Shell, enqueue, volley } from './shells.ts';

const shell = (who: string, worth: number, given: Partial<Shell> = {}): Shell => ({
  key: `${who}|1`,
  who,
  gift: 'Rose',
  picture: '',
  worth,
  count: 1,
  hasLabel: true,
  ...given,
});
const queueOf = (...shells: Shell[]) => shells.reduce<readonly Shell[]>(enqueue, []);
const look = (queue: readonly Shell[]) =>
  queue.map(({ who, worth, isMixed }) => `${who} ${worth}${isMixed ? ' mixed' : ''}`);
const roses = (count: number, worth = 1) => Array.from({ length: count }, () => shell('mia', worth));

test.each([
  [1, [5]],
  [3, [5, 5, 5]],
  [9, [5, 5, 5, 30]],
])('%i new gifts at once', (fresh, worths) => {
  const shells = volley(gift({ coins: 5, count: 12 }), fresh);
  expect(shells.map(({ worth }) => worth)).toEqual(worths);
  expect(shells.map(({ hasLabel }) => hasLabel)).toEqual(worths.map((_, i) => i === worths.length - 1));
  expect(shells.at(-1)?.count).toBe(12);
});

test.each([
  ['as they come', [shell('mia', 1), shell('lou', 99)], ['mia 1', 'lou 99']],
  ['a dear one first', [shell('mia', 1), shell('lou', 100)], ['lou 100', 'mia 1']],
  ['a streak makes one burst larger', [...roses(8), shell('mia', 3)], [...Array(7).fill('mia 1'), 'mia 4']],
  [
    'the two cheapest make room for a dear one',
    [...roses(8), shell('lou', 500)],
    ['lou 500', 'mia 2', ...Array(6).fill('mia 1')],
  ],
  [
    'what two viewers gave has no name',
    [shell('kim', 2), ...roses(7, 3), shell('lou', 5)],
    ['mia 5 mixed', ...Array(6).fill('mia 3'), 'lou 5'],
  ],
])('%s', (_, shells, expected) => {
  expect(look(queueOf(...shells))).toEqual(expected);
});

test('a rush loses no diamond', () => {
  const rush = Array.from({ length: 500 }, (_, i) => shell(`viewer${i % 30}`, 1 + ((i * 7) % 300)));
  const queue = queueOf(...rush);
  const sum = (shells: readonly Shell[]) => shells.reduce((total, { worth }) => total + worth, 0);
  expect(queue).toHaveLength(8);
  expect(sum(queue)).toBe(sum(rush));
});
