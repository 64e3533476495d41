import { expect, test } from 'vitest';
import { type PrizeEntry, seedFrom } from '../../kit/kit.ts';
import { createBoard } from './board.ts';
import { type ReelPlan, SETTLE_MS, planReel, getReelPosition, drawSpinTiming } from './reelPlan.ts';
import { type Strip, fillStrip, rebase, createIdleStrip } from './strip.ts';

const createTestBoard = (weights: readonly number[], symbols: readonly string[] = []) =>
  createBoard(
    weights.map((weight, index): PrizeEntry => ({ text: '', weight, action: '', color: '', img: '', index })),
    symbols,
  );

test.each([
  ['almost as common as the rest', [10, 10, 10, 7], 3, 3],
  ['two prizes that are nearly alike', [10, 8], -1, 0],
  ['two that are equally rare', [5, 1, 1], -1, 2],
  ['a flat board', [1, 1, 1, 1], -1, 2],
  ['no weight at all', [0, 0, 0], -1, 2],
  ['a prize that nobody can win', [0, 4, 0, 1], 3, 3],
  ['nor may it be advertised', [2, 2, 0], -1, 0],
])('%s: the jackpot, and what the machine advertises', (_, weights, jackpot, emblem) => {
  expect(createTestBoard(weights)).toMatchObject({ jackpot, emblem });
});

test('a symbol is one of the eight, else that of its place', () => {
  const symbols = createTestBoard([1, 1, 1], ['heart', '', '__proto__']).prizes.map((prize) => prize.symbol);
  expect(symbols).toEqual(['heart', 'bell', 'seven']);
});

/** Every ms of a reel's way. */
const getPositions = (plan: ReelPlan): number[] =>
  Array.from({ length: Math.ceil(plan.stopsAt) + SETTLE_MS + 2 }, (_, ms) => getReelPosition(plan, ms));

test('every reel runs forward without a jump and lands exactly on its symbol, left to right', () => {
  for (const spin of [1200, 2600, 12_000]) {
    for (const [step, isJackpot, isCalm] of [
      [0, false, false],
      [3, false, false],
      [5, true, false],
      [5, true, true],
    ] as const) {
      const { stopTimes, crawlMs, pace } = drawSpinTiming(spin, { step, isJackpot }, seedFrom(`${spin}`), isCalm);
      expect(stopTimes).toEqual(stopTimes.toSorted((a, b) => a - b));
      for (const [i, ms] of stopTimes.entries()) {
        const plan = planReel({ startPosition: 0, stopsAt: ms - 70 * i, maxCrawlMs: i === 2 ? crawlMs : 0, pace, isMotionReduced: isCalm });
        const positions = getPositions(plan);
        const steps = positions.slice(1).map((place, at) => place - (positions[at] ?? 0));
        expect(getReelPosition(plan, plan.stopsAt - 0.001)).toBeCloseTo(plan.stopPosition, 3);
        expect(positions.at(-1)).toBe(plan.stopPosition);
        expect(Math.max(...steps)).toBeLessThan(0.03);
        expect(Math.min(...steps.slice(150, Math.floor(plan.stopsAt) - 1))).toBeGreaterThan(0);
      }
    }
  }
});

test('the last reel of a jackpot is waited for the longest', () => {
  const lastStop = (step: number, isJackpot = false): number =>
    drawSpinTiming(2600, { step, isJackpot }, () => 0, false).stopTimes[2];
  expect([lastStop(0), lastStop(1), lastStop(2), lastStop(5), lastStop(5, true)]).toEqual([
    3120, 3260, 3420, 3580, 3950,
  ]);
});

test('only the payline ever shows three alike, pull after pull', () => {
  const random = seedFrom('strips');
  for (const count of [3, 8]) {
    let strips: Strip[] = [0, 1, 2].map(() => createIdleStrip(count, 1, random));
    for (let pull = 0; pull < 50; pull++) {
      const winner = pull % count;
      for (const [i, strip] of strips.entries()) fillStrip(strip, 0, 14 + 9 * i, winner, count, random);
      strips = strips.map((strip, i) => rebase(strip, 14 + 9 * i));
      expect(strips.map((strip) => [strip.size, strip.get(0)])).toEqual(strips.map(() => [7, winner]));
      for (const strip of strips) {
        expect([strip.get(-1), strip.get(1)]).not.toContain(winner);
      }
    }
  }
});
