import { expect, test } from 'vitest';
import { findFreePosition } from './findFreePosition.ts';

const CANVAS = { width: 1080, height: 1920 };
const createBox = (x: number, y: number, width: number, height: number) => ({ x, y, width, height });
const CENTERED_BOX = createBox(340, 900, 400, 120);

test.each([
  ['an empty scene: the middle', [], { x: 340, y: 900 }],
  ['one in the middle: over it', [createBox(240, 860, 600, 200)], { x: 340, y: 718 }],
  ['another over that: under it', [createBox(240, 860, 600, 200), createBox(240, 660, 600, 178)], { x: 340, y: 1082 }],
  ['the middle is full from top to bottom: beside it', [createBox(440, 0, 200, 1920)], { x: 22, y: 900 }],
  ['all is covered: where the least lies below', [createBox(0, 0, 1080, 1920), CENTERED_BOX], { x: 340, y: 758 }],
])('%s', (_, otherElements, expected) => {
  expect(findFreePosition({ width: 400, height: 120 }, CANVAS, otherElements)).toEqual(expected);
});

test('one that is as large as the canvas lies a step aside from another', () => {
  expect(findFreePosition(CANVAS, CANVAS, [createBox(0, 0, 1080, 1920)])).toEqual({ x: 43, y: 43 });
});

test('a large one stays on the canvas, though a small one has the same corner', () => {
  const canvas = { width: 800, height: 600 };
  const otherElements = [
    createBox(15, 36, 176, 43),
    createBox(609, 36, 176, 88),
    createBox(112, 425, 500, 97),
    createBox(120, 230, 560, 140),
  ];
  const { x, y } = findFreePosition({ width: 465, height: 540 }, canvas, otherElements);
  expect([x >= 0, y >= 0, x + 465 <= 800, y + 540 <= 600]).toEqual([true, true, true, true]);
});
