import { expect, test } from 'vitest';
import { type PrizeEntry, seedFrom } from '../../kit/kit.ts';
import { boardOf } from './board.ts';
import { type Stop, SETTLE_MS, planStop, positionAt, timingOf } from './stops.ts';
import { type Strip, fillStrip, rebase, restingStrip } from './strip.ts';

const boardWith = (weights: readonly number[], symbols: readonly string[] = []) =>
  boardOf(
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
  expect(boardWith(weights)).toMatchObject({ jackpot, emblem });
});

test('a symbol is one of the eight, else that of its place', () => {
  const symbols = boardWith([1, 1, 1], ['heart', '', '__proto__']).prizes.map((prize) => prize.symbol);
  expect(symbols).toEqual(['heart', 'bell', 'seven']);
});

/** Every ms of a reel's way. */
const wayOf = (stop: Stop): number[] =>
  Array.from({ length: Math.ceil(stop.ms) + SETTLE_MS + 2 }, (_, ms) => positionAt(stop, ms));

test('every reel runs forward without a jump and lands exactly on its symbol, left to right', () => {
  for (const spin of [1200, 2600, 12_000]) {
    for (const [step, isJackpot, isCalm] of [
      [0, false, false],
      [3, false, false],
      [5, true, false],
      [5, true, true],
    ] as const) {
      const { stops, wait, pace } = timingOf(spin, { step, isJackpot }, seedFrom(`${spin}`), isCalm);
      expect(stops).toEqual(stops.toSorted((a, b) => a - b));
      for (const [i, ms] of stops.entries()) {
        const stop = planStop({ from: 0, ms: ms - 70 * i, wait: i === 2 ? wait : 0, pace, isCalm });
        const way = wayOf(stop);
        const steps = way.slice(1).map((place, at) => place - (way[at] ?? 0));
        expect(positionAt(stop, stop.ms - 0.001)).toBeCloseTo(stop.on, 3);
        expect(way.at(-1)).toBe(stop.on);
        expect(Math.max(...steps)).toBeLessThan(0.03);
        expect(Math.min(...steps.slice(150, Math.floor(stop.ms) - 1))).toBeGreaterThan(0);
      }
    }
  }
});

test('the last reel of a jackpot is waited for the longest', () => {
  const lastStop = (step: number, isJackpot = false): number =>
    timingOf(2600, { step, isJackpot }, () => 0, false).stops[2];
  expect([lastStop(0), lastStop(1), lastStop(2), lastStop(5), lastStop(5, true)]).toEqual([
    3120, 3260, 3420, 3580, 3950,
  ]);
});

test('only the payline ever shows three alike, pull after pull', () => {
  const chance = seedFrom('strips');
  for (const count of [3, 8]) {
    let strips: Strip[] = [0, 1, 2].map(() => restingStrip(count, 1, chance));
    for (let pull = 0; pull < 50; pull++) {
      const winner = pull % count;
      for (const [i, strip] of strips.entries()) fillStrip(strip, 0, 14 + 9 * i, winner, count, chance);
      strips = strips.map((strip, i) => rebase(strip, 14 + 9 * i));
      expect(strips.map((strip) => [strip.size, strip.get(0)])).toEqual(strips.map(() => [7, winner]));
      for (const strip of strips) {
        expect([strip.get(-1), strip.get(1)]).not.toContain(winner);
      }
    }
  }
});
