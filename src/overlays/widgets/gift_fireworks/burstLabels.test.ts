/*
 * Checks that `findFreeY` keeps a free label in place, shifts an overlapping one and gives up in a
 * full frame.
 */
import { expect, test } from 'vitest';
import { findFreeY } from './burstLabels.ts';

const createLabel = (x: number, y: number, width = 200) => ({ x, y, width, height: 30 });

test.each([
  ['stays where it is if it is alone', createLabel(300, 200), [], 200],
  ['stays where it is beside another one', createLabel(300, 200), [createLabel(600, 200)], 200],
  ['moves up if it overlaps the one below', createLabel(300, 190), [createLabel(350, 200)], 150.2],
  ['moves down if it overlaps the one above', createLabel(300, 210), [createLabel(350, 200)], 249.8],
  ['gets no place in a full frame', createLabel(300, 40), [createLabel(300, 45)], undefined],
])('a label %s', (_, wantedLabel, otherLabels, expectedY) => {
  // At a height of 90, `y` may only lie between 30 and 67.5, all of it within 49.8 of the label at
  // 45.
  const y = findFreeY(wantedLabel, otherLabels, expectedY === undefined ? 90 : 400);
  expect(y && Math.round(y * 10) / 10).toBe(expectedY);
});
