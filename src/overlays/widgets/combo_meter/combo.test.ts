import { expect, test } from 'vitest';
import { gift, streak } from '../../../../tests/overlays/gifts.ts';
import type { GiftEvent } from '../../../shared/records/live.ts';
import { type Combo, createComboDetector } from './comboDetector.ts';
import { heatOf, levelOf, getMeterFillShare, readTierThresholds } from './tiers.ts';

test.each([
  ['500, 10;50  50,abc 0 2000000', [10, 50, 500]],
  ['20，40、60', [20, 40, 60]],
  ['8 7 6 5 4 3 2 1', [1, 2, 3, 4, 5, 6]],
  ['ten', [10, 50, 100, 500]],
])('tiers typed as %s', (typed, tiers) => {
  expect(readTierThresholds(typed)).toEqual(tiers);
});

test('the highest tier has the last color, and each tier takes the same part of the meter', () => {
  const tiers = readTierThresholds('');
  const readingsAt = (count: number) => [
    levelOf(tiers, count),
    heatOf(tiers, levelOf(tiers, count)),
    getMeterFillShare(tiers, count),
  ];
  expect([5, 10, 30, 75, 500, 9000].map(readingsAt)).toEqual([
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

const playEvents = (events: readonly (GiftEvent | number)[]) => {
  const seenCombos = new Set<Combo>();
  const firedCombos: Combo[] = [];
  const comboDetector = createComboDetector({
    minCount: 5,
    topTierCount: 20,
    onChange: (combo) => seenCombos.add(combo),
    onTopTierReached: (combo) => firedCombos.push(combo),
  });
  let now = 0;
  for (const event of events) {
    // A number is a pause in ms.
    if (typeof event === 'number') comboDetector.markQuietCombos((now += event));
    else comboDetector.addGift(event, (now += 100));
  }
  return {
    combos: [...seenCombos].map(({ count, state }) => `${count} ${state}`),
    fired: firedCombos.map(({ first }) => first.count),
    best: comboDetector.bestCombo()?.count,
  };
};

const rose = (count: number, given: Partial<GiftEvent> = {}) => gift({ giftType: 1, count, ...given });

test.each<[string, (GiftEvent | number)[], object]>([
  ['a streak and its closing event are one combo', streak(10), { combos: ['10 ended'], fired: [], best: 10 }],
  [
    'a lower count begins the next combo',
    [...streak(8).slice(0, -1), rose(1), rose(2)],
    { combos: ['8 ended', '2 running'], fired: [], best: 8 },
  ],
  [
    'in a streak with an id, a lower count is ignored',
    [rose(8, { groupId: 'a' }), rose(3, { groupId: 'a' }), rose(2, { groupId: 'b' })],
    { combos: ['8 running', '2 running'], fired: [], best: 8 },
  ],
  [
    'a combo that becomes quiet and then continues fires once',
    [...streak(21).slice(0, -1), 4000, rose(22), rose(23)],
    { combos: ['23 running'], fired: [1], best: 23 },
  ],
  [
    'a combo becomes quiet even if the page was hidden for minutes',
    [...streak(8).slice(0, -1), 600_000],
    { combos: ['8 quiet'], fired: [], best: 8 },
  ],
  [
    'a combo that was past the highest tier before the page opened never fires',
    [rose(25), rose(26)],
    { combos: ['26 running'], fired: [], best: 26 },
  ],
  [
    'several gifts at once are a combo',
    [gift(), gift({ count: 30 })],
    { combos: ['30 ended'], fired: [30], best: 30 },
  ],
  [
    'a test gift can’t become the highest combo',
    [gift({ count: 12, giftType: 1, test: true })],
    { combos: ['12 ended'], fired: [], best: undefined },
  ],
])('%s', (_, events, expected) => {
  expect(playEvents(events)).toEqual(expected);
});
