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
  expect(tint).toMatchObject({ figure, isMirrored });
  expect(tint.filter).toMatch(
    /^(saturate\(1\)|hue-rotate\(-?[\d.]+deg\) saturate\([\d.]+\) brightness\([\d.]+\))$/,
  );
});

test.each([
  ['#808080', '1.31'],
  ['#000', '0.45'],
  ['#ffffff', '2.60'],
])('%s has no hue to turn to', (color, light) => {
  expect(tintFor(color, 'right').filter).toBe(`grayscale(1) brightness(${light})`);
});

test('a figure in its own color stays as drawn, and turned around its rope hand is on the other side', () => {
  expect(tintFor('#de1c18', 'right')).toEqual({ figure: 'red', isMirrored: false, filter: 'saturate(1)' });
  expect(getFigure('red', true).fist[0]).toBeCloseTo(1 - FIGURES.red.fist[0]);
});
