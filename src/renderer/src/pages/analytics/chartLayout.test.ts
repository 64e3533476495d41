/*
 * Checks the chart's geometry with plain numbers, without rendering anything. The box of 256 by
 * 136 px leaves a plot of 200 by 100 px inside the margins, which makes the expected coordinates
 * easy to work out.
 */
import { expect, test } from 'vitest';
import {
  getChartLayout,
  getLabelledPointIndexes,
  findNearestPointIndex,
  niceAxisMax,
} from './chartLayout.ts';

// 101 is 1.01 times 100, and the next step is 1.2, so the axis ends at 120.
test.for([
  [0, 1],
  [1, 1],
  [7, 8],
  [23, 25],
  [101, 120],
  [1000, 1000],
  [8100, 10_000],
] as const)('the axis for values up to %i ends at %i', ([value, end]) => {
  expect(niceAxisMax(value)).toBe(end);
});

test('a single point is in the middle, several fill the width, and a box without room shows none', () => {
  const getPoints = (values: number[], width: number) => getChartLayout(values, width, 136).points;
  // A single point sits at 44 + 200 / 2 = 144.
  expect(getPoints([5], 256)).toEqual([{ x: 144, y: 14 }]);
  expect(getPoints([0, 2, 1], 256)).toEqual([
    { x: 44, y: 114 },
    { x: 144, y: 14 },
    { x: 244, y: 64 },
  ]);
  // The margins need 56 px, so a width of 50 leaves no plot.
  expect(getPoints([1, 2], 50)).toEqual([]);
});

test('the pointer selects the nearest point, or the first of two that are equally near', () => {
  // The points are at 44, 144 and 244, so 94 is exactly between two.
  const layout = getChartLayout([1, 2, 3], 256, 136);
  expect([0, 44, 94, 95, 194, 195, 999].map((x) => findNearestPointIndex(layout, x))).toEqual([
    0, 0, 0, 1, 1, 2, 2,
  ]);
  expect(findNearestPointIndex(getChartLayout([1], 256, 136), 200)).toBe(0);
});

test('the chart labels its first, middle and last point, and none of them twice', () => {
  expect([1, 2, 3, 4, 365].map(getLabelledPointIndexes)).toEqual([
    [0],
    [0, 1],
    [0, 1, 2],
    [0, 1, 3],
    [0, 182, 364],
  ]);
});
