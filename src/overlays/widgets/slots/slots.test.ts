/*
 * Checks the slot machine's logic without a canvas, from prize weights and symbols to reel motion
 * and strips. The motion test feeds the timing of a whole spin into one plan per reel, then
 * samples each plan millisecond by millisecond. The strip test carries its strips from one pull to
 * the next, so an error in renumbering would build up.
 */
import { expect, test } from 'vitest';
import { type PrizeEntry, seedFrom } from '../../kit/kit.ts';
import { createSlotPrizeTable } from './prizeTable.ts';
import { type ReelPlan, SETTLE_MS, planReel, getReelPosition, pickSpinTiming } from './reelPlan.ts';
import { type ReelStrip, fillStripForSpin, rebase, createInitialStrip } from './strip.ts';

const createTestPrizeTable = (weights: readonly number[], symbols: readonly string[] = []) =>
  createSlotPrizeTable(
    weights.map((weight, index): PrizeEntry => ({ text: '', weight, action: '', color: '', img: '', index })),
    symbols,
  );

// Columns: weights, jackpot index, featured index. Without a jackpot, the winnable seven at index
// 2 is featured, or else the first winnable prize: [2, 2, 0] gives 0 because its seven has no
// weight.
test.each([
  ['one prize that is a little rarer than the others', [10, 10, 10, 7], 3, 3],
  ['two prizes that are almost equally rare', [10, 8], -1, 0],
  ['two equally rare prizes', [5, 1, 1], -1, 2],
  ['equal weights', [1, 1, 1, 1], -1, 2],
  ['no prize with a weight', [0, 0, 0], -1, 2],
  ['a jackpot beside prizes that nobody can win', [0, 4, 0, 1], 3, 3],
  ['a last prize that nobody can win', [2, 2, 0], -1, 0],
])('%s: the jackpot and the featured prize', (_, weights, jackpotIndex, featuredPrizeIndex) => {
  expect(createTestPrizeTable(weights)).toMatchObject({ jackpotIndex, featuredPrizeIndex });
});

test('an unknown symbol is replaced by the default one of its position', () => {
  const symbols = createTestPrizeTable([1, 1, 1], ['heart', '', '__proto__']).prizes.map(
    (prize) => prize.symbol,
  );
  expect(symbols).toEqual(['heart', 'bell', 'seven']);
});

/** Returns the reel's position for each ms. */
const getPositions = (plan: ReelPlan): number[] =>
  Array.from({ length: Math.ceil(plan.stopsAt) + SETTLE_MS + 2 }, (_, ms) => getReelPosition(plan, ms));

test('the reels turn forwards without a jump, and stop exactly on their symbols, from left to right', () => {
  // These lengths cover both limits of the duration factor: 1200 / 2600 is raised to 0.5, 2600
  // gives 1, and 12,000 is cut to 1.6.
  for (const spin of [1200, 2600, 12_000]) {
    for (const [rarityLevel, isJackpot, isMotionReduced] of [
      [0, false, false],
      [3, false, false],
      [5, true, false],
      [5, true, true],
    ] as const) {
      const { reelStopTimes, lastReelSlowTurnMs, durationFactor } = pickSpinTiming(
        spin,
        { step: rarityLevel, isJackpot },
        seedFrom(`${spin}`),
        isMotionReduced,
      );
      expect(reelStopTimes).toEqual(reelStopTimes.toSorted((a, b) => a - b));
      for (const [i, ms] of reelStopTimes.entries()) {
        // Plans count from the reel's own start, so 70 ms per reel are taken off the spin's times.
        const plan = planReel({
          startPosition: 0,
          stopsAt: ms - 70 * i,
          maxSlowTurnMs: i === 2 ? lastReelSlowTurnMs : 0,
          durationFactor,
          isMotionReduced,
        });
        const positions = getPositions(plan);
        const steps = positions.slice(1).map((position, i) => position - (positions[i] ?? 0));
        // Sampled just before the stop, because from `stopsAt` on the settle segment starts at
        // `stopPosition` whatever the speeds added up to.
        expect(getReelPosition(plan, plan.stopsAt - 0.001)).toBeCloseTo(plan.stopPosition, 3);
        expect(positions.at(-1)).toBe(plan.stopPosition);
        expect(Math.max(...steps)).toBeLessThan(0.03);
        // Leaves out the first 150 ms, the longest possible swing back, and the settling, which
        // also runs backwards.
        expect(Math.min(...steps.slice(150, Math.floor(plan.stopsAt) - 1))).toBeGreaterThan(0);
      }
    }
  }
});

test('the rarer the prize, the later the last reel stops', () => {
  const getLastStop = (rarityLevel: number, isJackpot = false): number =>
    pickSpinTiming(2600, { step: rarityLevel, isJackpot }, () => 0, false).reelStopTimes[2];
  // The factor is 1 here, so 2600 + 520 = 3120. Level 5 is beyond the table and takes its last
  // entry, 980.
  expect([getLastStop(0), getLastStop(1), getLastStop(2), getLastStop(5), getLastStop(5, true)]).toEqual([
    3120, 3260, 3420, 3580, 3950,
  ]);
});

test('three equal symbols only appear on the payline, spin after spin', () => {
  const random = seedFrom('strips');
  // Three is the smallest count that always works: next to the winner, both the previous prize and
  // the winner may be excluded, which leaves one.
  for (const count of [3, 8]) {
    let strips: ReelStrip[] = [0, 1, 2].map(() => createInitialStrip(count, 1, random));
    for (let pull = 0; pull < 50; pull++) {
      const winner = pull % count;
      for (const [i, strip] of strips.entries())
        fillStripForSpin(strip, 0, 14 + 9 * i, winner, count, random);
      strips = strips.map((strip, i) => rebase(strip, 14 + 9 * i));
      expect(strips.map((strip) => [strip.size, strip.get(0)])).toEqual(strips.map(() => [7, winner]));
      for (const strip of strips) {
        expect([strip.get(-1), strip.get(1)]).not.toContain(winner);
      }
    }
  }
});
