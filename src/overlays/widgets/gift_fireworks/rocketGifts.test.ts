import { expect, test } from 'vitest';
import { gift } from '../../../../tests/overlays/gifts.ts';
import { type RocketGift, enqueue, distributeGiftsAmongRockets } from './rocketGifts.ts';

const createRocketGift = (who: string, worth: number, fields: Partial<RocketGift> = {}): RocketGift => ({
  senderAndGiftKey: `${who}|1`,
  who,
  giftName: 'Rose',
  picture: '',
  worth,
  count: 1,
  hasLabel: true,
  ...fields,
});
const createQueue = (...gifts: RocketGift[]) => gifts.reduce<readonly RocketGift[]>(enqueue, []);
const describeQueue = (queue: readonly RocketGift[]) =>
  queue.map(
    ({ who, worth, combinesDifferentGifts }) => `${who} ${worth}${combinesDifferentGifts ? ' mixed' : ''}`,
  );
const createRoses = (count: number, worth = 1) =>
  Array.from({ length: count }, () => createRocketGift('mia', worth));

test.each([
  [1, [5]],
  [3, [5, 5, 5]],
  [9, [5, 5, 5, 30]],
])('an event with %i new gifts launches at most four rockets', (newGifts, worths) => {
  const rocketGifts = distributeGiftsAmongRockets(gift({ coins: 5, count: 12 }), newGifts);
  expect(rocketGifts.map(({ worth }) => worth)).toEqual(worths);
  expect(rocketGifts.map(({ hasLabel }) => hasLabel)).toEqual(worths.map((_, i) => i === worths.length - 1));
  expect(rocketGifts.at(-1)?.count).toBe(12);
});

test.each([
  [
    'gifts are launched in the order in which they come',
    [createRocketGift('mia', 1), createRocketGift('lou', 99)],
    ['mia 1', 'lou 99'],
  ],
  [
    'a valuable gift is launched before cheap ones',
    [createRocketGift('mia', 1), createRocketGift('lou', 100)],
    ['lou 100', 'mia 1'],
  ],
  [
    'in a full queue, gifts of one streak share a rocket',
    [...createRoses(8), createRocketGift('mia', 3)],
    [...Array(7).fill('mia 1'), 'mia 4'],
  ],
  [
    'in a full queue, the two cheapest rockets are combined for a valuable gift',
    [...createRoses(8), createRocketGift('lou', 500)],
    ['lou 500', 'mia 2', ...Array(6).fill('mia 1')],
  ],
  [
    'a rocket with gifts of two viewers is marked as mixed',
    [createRocketGift('kim', 2), ...createRoses(7, 3), createRocketGift('lou', 5)],
    ['mia 5 mixed', ...Array(6).fill('mia 3'), 'lou 5'],
  ],
])('%s', (_, gifts, expected) => {
  expect(describeQueue(createQueue(...gifts))).toEqual(expected);
});

test('in a rush of gifts, the queue keeps the worth of all gifts', () => {
  const rush = Array.from({ length: 500 }, (_, i) =>
    createRocketGift(`viewer${i % 30}`, 1 + ((i * 7) % 300)),
  );
  const queue = createQueue(...rush);
  const sumWorth = (gifts: readonly RocketGift[]) => gifts.reduce((total, { worth }) => total + worth, 0);
  expect(queue).toHaveLength(8);
  expect(sumWorth(queue)).toBe(sumWorth(rush));
});
