import { expect, test } from 'vitest';
import type { GiftEvent } from '../../../shared/records/live.ts';
import { gift } from '../../../../tests/overlays/gifts.ts';
import { type ThroneRules, createThroneGame, createThroneAnimationQueue } from './throneGame.ts';

const RULES: ThroneRules = { start: 100, raise: 10, decay: 0, floor: 1, reign: 0 };
const MINUTE = 60_000;
const HOUR = 60 * MINUTE;

const createTestGame = (rules: Partial<ThroneRules> = {}) => {
  const testGame = createThroneGame({ ...RULES, ...rules }, 0);
  return {
    ...testGame,
    give: (sender: string, coins: number, t = 0, given: Partial<GiftEvent> = {}) =>
      testGame.addGift(gift({ sender, coins, ...given }), 1, t),
  };
};

test.each<[string, Partial<ThroneRules>, number, number]>([
  ['what the king has paid, and a tenth more', {}, 150, 165],
  ['a tenth more if the king has paid exactly the price', {}, 100, 110],
  ['higher by at least one coin', { raise: 0 }, 150, 151],
  ['based on a payment at the lowest price', { floor: 500 }, 500, 550],
  ['above the lowest price even if the throne started cheaper', { floor: 500, raise: 0, start: 1 }, 500, 501],
])('the next price is %s', (_, rules, paid, price) => {
  const testGame = createTestGame(rules);
  expect(testGame.give('mia', Math.max(rules.floor ?? 0, RULES.start) - 1)).toMatchObject({
    type: 'challenge',
  });
  expect(testGame.give('lou', paid)).toMatchObject({ type: 'takeover', king: { who: 'lou' }, price });
  expect([testGame.priceAt(0), testGame.getClosestChallenger()]).toEqual([price, undefined]);
});

test.each([
  [20, [500, 400, 250, 1, 1]],
  [0, [500, 500, 500, 500, 500]],
  [100, [500, 1, 1, 1, 1]],
])('with a decay of %i %% a minute, the price falls evenly', (decay, expected) => {
  const testGame = createTestGame({ start: 500, decay });
  expect([0, 1, 2.5, 5, 60].map((minutes) => testGame.priceAt(minutes * MINUTE))).toEqual(expected);
  expect(testGame.getPriceDrop(0)).toBe(5 * decay);
  expect(testGame.getPriceDrop(60 * MINUTE)).toBe(0);
});

test('the king’s own gifts don’t change the price, and a takeover resets what others have given', () => {
  const testGame = createTestGame();
  testGame.give('mia', 60);
  testGame.give('__proto__', 60);
  expect(testGame.getClosestChallenger()).toMatchObject({ who: 'mia', coins: 60 });
  expect(testGame.give('mia', 40)).toMatchObject({ type: 'takeover', price: 110 });
  expect(testGame.give('mia', 5000)).toMatchObject({ type: 'tribute', coins: 5000 });
  expect([testGame.getChallengerTotals(), testGame.priceAt(0)]).toEqual([{}, 110]);
  expect(testGame.give('', 500, 0, { nickname: '' })).toBeUndefined();
  expect(testGame.give('', 110, 0, { nickname: 'Lou' })).toMatchObject({
    type: 'takeover',
    king: { who: 'Lou' },
  });
});

test('a king who has reigned long enough wins, and the throne is empty again', () => {
  const testGame = createTestGame({ reign: 60, floor: 30, start: 10 });
  expect(testGame.endCompletedReign(90_000)).toBeUndefined();
  testGame.give('mia', 200, 100_000, { test: true });
  testGame.give('lou', 90, 120_000);
  expect(testGame.endCompletedReign(159_999)).toBeUndefined();
  expect(testGame.getLongestReign(159_000)).toMatchObject({ who: 'mia', ms: 59_000 });
  expect(testGame.endCompletedReign(160_000)).toMatchObject({
    type: 'win',
    king: { who: 'mia', isTest: true },
    reignMs: 60_000,
    price: 30,
  });
  expect([testGame.king(), testGame.getClosestChallenger(), testGame.endCompletedReign(400_000)]).toEqual([
    undefined,
    undefined,
    undefined,
  ]);
  testGame.give('lou', 30, 400_000);
  expect(testGame.getLongestReign(450_000)).toMatchObject({ who: 'mia' });
  // The end of Lou's reign is noticed late. It still counts as 60 s, so it isn't longer than Mia's.
  expect(testGame.endCompletedReign(460_900)).toMatchObject({
    king: { who: 'lou' },
    reignMs: 60_000,
    happenedAt: 460_900,
  });
  expect(testGame.best()).toMatchObject({ who: 'mia' });
});

test('if the price falls below what a challenger has given, only their next gift makes them king', () => {
  const testGame = createTestGame({ decay: 10, raise: 0 });
  testGame.give('mia', 199);
  // After Mia's 199 coins, the throne costs 200. This price falls by 10 %, i.e. 20 coins, each minute.
  testGame.give('lou', 120, MINUTE);
  expect([testGame.endCompletedReign(HOUR), testGame.king()?.who]).toEqual([undefined, 'mia']);
  expect(testGame.give('lou', 1, 5 * MINUTE)).toMatchObject({
    type: 'takeover',
    king: { who: 'lou' },
    price: 122,
  });
});

test('the more animations wait, the shorter they are, and only fifty can wait', () => {
  const testGame = createTestGame({ start: 1, raise: 0 });
  const animations = createThroneAnimationQueue();
  for (let i = 1; i <= 60; i++) {
    const result = testGame.give(`viewer ${i}`, 2 * i);
    if (result?.type === 'takeover') animations.add(result);
  }
  expect(animations.count()).toBe(50);
  expect(animations.takeNext()).toMatchObject({
    event: { king: { who: 'viewer 11' } },
    durationFactor: 0.45,
  });
  while (animations.count() > 2) animations.takeNext();
  expect([
    animations.takeNext()?.durationFactor,
    animations.takeNext()?.durationFactor,
    animations.takeNext(),
  ]).toEqual([0.625, 1, undefined]);
});

test('a new page keeps the king, who doesn’t win at once if the streamer has shortened the reign', () => {
  const previousGame = createTestGame({ reign: 600 });
  previousGame.give('mia', 200);
  previousGame.give('lou', 50, MINUTE);
  const sameReign = createTestGame({ reign: 600, start: 5 });
  sameReign.restore(previousGame.save(), 2 * MINUTE);
  expect([
    sameReign.priceAt(2 * MINUTE),
    sameReign.getClosestChallenger()?.coins,
    sameReign.getReignStart(),
  ]).toEqual([220, 50, 0]);
  expect(sameReign.endCompletedReign(10 * MINUTE)).toMatchObject({ type: 'win', king: { who: 'mia' } });

  const shorterReign = createTestGame({ reign: 60 });
  shorterReign.restore(previousGame.save(), 2 * MINUTE);
  expect([shorterReign.endCompletedReign(2 * MINUTE), shorterReign.king()?.who]).toEqual([undefined, 'mia']);
  expect(shorterReign.endCompletedReign(3 * MINUTE)).toMatchObject({ type: 'win' });
});
