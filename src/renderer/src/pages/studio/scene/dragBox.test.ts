import { expect, test } from 'vitest';
import { moveBox, resizeBox } from './dragBox.ts';

const WINDOW = { width: 1080, height: 1920 };
const startBox = { x: 0, y: 0, width: 300, height: 172 };

test('a dragged element snaps to the middle of the canvas, and may leave the canvas', () => {
  const moveBy = (dx: number, dy: number) => {
    const { box, centerLines } = moveBox(startBox, dx, dy, WINDOW);
    return [box.x, box.y, centerLines.isVerticalShown, centerLines.isHorizontalShown];
  };
  expect(moveBy(377, 0)).toEqual([390, 0, true, false]);
  expect(moveBy(376, 0)).toEqual([376, 0, false, false]);
  expect(moveBy(0, 870)).toEqual([0, 874, false, true]);
  expect(moveBy(-900, 4000)).toEqual([-900, 4000, false, false]);
});

test.each([
  [60, 10, 360, 206],
  [-400, 0, 40, 23],
  [10, 172, 600, 344],
  [0, -400, 70, 40],
])('dragging the corner by %i, %i resizes the element to %i × %i', (dx, dy, width, height) => {
  expect(resizeBox(startBox, dx, dy)).toEqual({ ...startBox, width, height });
});
