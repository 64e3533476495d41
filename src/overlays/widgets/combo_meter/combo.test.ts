import { expect, test } from 'vitest';
import { gift, streak } from '../../../../tests/overlays/gifts.ts';
import type { GiftEvent } from '../../../shared/records/live.ts';
import { type Combo, comboTally } from './comboTally.ts';
import { heatOf, levelOf, meterAt, readTiers } from './heat.ts';

test.each([
  ['500, 10;50  50,abc 0 2000000', [10, 50, 500]],
  ['20，40、60', [20, 40, 60]],
  ['8 7 6 5 4 3 2 1', [1, 2, 3, 4, 5, 6]],
  ['ten', [10, 50, 100, 500]],
])('tiers typed as %s', (typed, tiers) => {
  expect(readTiers(typed)).toEqual(tiers);
});

test('the top tier is the hottest, and each tier takes as much of the meter', () => {
  const tiers = readTiers('');
  const at = (count: number) => [
    levelOf(tiers, count),
    heatOf(tiers, levelOf(tiers, count)),
    meterAt(tiers, count),
  ];
  expect([5, 10, 30, 75, 500, 9000].map(at)).toEqual([
    [0, 0, 0.125],
    [1, 1, 0.25],
    [1, 1, 0.375],
    [2, 2, 0.625],
    [4, 4, 1],
    [4, 4, 1],
  ]);
  expect([1, 2, 3, 4, 5, 6].map((level) => heatOf([1, 2, 3, 4, 5, 6], level))).toEqual([1, 1, 2, 3, 3, 4]);
  expect(heatOf([7], 1)).toBe(4);
});

const play = (events: readonly (GiftEvent | number)[]) => {
  const seen = new Set<Combo>();
  const fired: Combo[] = [];
  const tally = comboTally({
    min: 5,
    top: 20,
    changed: (combo) => seen.add(combo),
    crossed: (combo) => fired.push(combo),
  });
  let now = 0;
  for (const event of events) {
    // A number is a pause, ms.
    if (typeof event === 'number') tally.sweep((now += event));
    else tally.take(event, (now += 100));
  }
  return {
    combos: [...seen].map(({ count, state }) => `${count} ${state}`),
    fired: fired.map(({ first }) => first.count),
    best: tally.best()?.count,
  };
};

const rose = (count: number, given: Partial<GiftEvent> = {}) => gift({ giftType: 1, count, ...given });

test.each<[string, (GiftEvent | number)[], object]>([
  ['a streak and its close are one', streak(10), { combos: ['10 ended'], fired: [], best: 10 }],
  [
    'a lower count begins the next',
    [...streak(8).slice(0, -1), rose(1), rose(2)],
    { combos: ['8 ended', '2 running'], fired: [], best: 8 },
  ],
  [
    'within a named streak no count takes anything back',
    [rose(8, { groupId: 'a' }), rose(3, { groupId: 'a' }), rose(2, { groupId: 'b' })],
    { combos: ['8 running', '2 running'], fired: [], best: 8 },
  ],
  [
    'one that falls silent and goes on fires once',
    [...streak(21).slice(0, -1), 4000, rose(22), rose(23)],
    { combos: ['23 running'], fired: [1], best: 23 },
  ],
  [
    'one that falls silent while the page sleeps is over when it wakes',
    [...streak(8).slice(0, -1), 600_000],
    { combos: ['8 quiet'], fired: [], best: 8 },
  ],
  [
    'one that was past the top before the page fires never',
    [rose(25), rose(26)],
    { combos: ['26 running'], fired: [], best: 26 },
  ],
  [
    'several at once are a combo of their own',
    [gift(), gift({ count: 30 })],
    { combos: ['30 ended'], fired: [30], best: 30 },
  ],
  [
    'a test takes no record',
    [gift({ count: 12, giftType: 1, test: true })],
    { combos: ['12 ended'], fired: [], best: undefined },
  ],
])('%s', (_, events, expected) => {
  expect(play(events)).toEqual(expected);
});
