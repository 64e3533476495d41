/*
 * Checks which figure tintFor picks for a team's color, whether it is mirrored, and which filter
 * it gets. The tests use the real FIGURES, so changing a figure's colors can break them.
 */
import { expect, test } from 'vitest';
import { FIGURES, getFigure } from './figures.ts';
import { tintFor } from './tint.ts';

test.each([
  ['#ff4b4b', 'right', 'red', false],
  ['#1cb0f6', 'left', 'blue', false],
  ['#e0203a', 'left', 'red', true],
  ['#58cc02', 'right', 'red', false],
  ['#7a3ff2', 'right', 'blue', true],
] as const)('a team in %s that faces %s is the %s figure', (color, facing, figure, isMirrored) => {
  const tint = tintFor(color, facing);
  expect(tint).toMatchObject({ figureName: figure, isMirrored });
  expect(tint.filter).toMatch(
    /^(saturate\(1\)|hue-rotate\(-?[\d.]+deg\) saturate\([\d.]+\) brightness\([\d.]+\))$/,
  );
});

// The brightness is 2.6 times the color's value: 128 / 255 gives 1.31. Black would get 0 and is
// raised to the minimum of 0.45.
test.each([
  ['#808080', '1.31'],
  ['#000', '0.45'],
  ['#ffffff', '2.60'],
])('for %s, the figure becomes grey', (color, brightness) => {
  expect(tintFor(color, 'right').filter).toBe(`grayscale(1) brightness(${brightness})`);
});

test('a figure whose color fits isn’t tinted, and a mirrored one has its rope hand on the other side', () => {
  expect(tintFor('#de1c18', 'right')).toEqual({
    figureName: 'red',
    isMirrored: false,
    filter: 'saturate(1)',
  });
  expect(getFigure('red', true).fist[0]).toBeCloseTo(1 - FIGURES.red.fist[0]);
});
