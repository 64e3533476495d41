import { expect, test } from 'vitest';
import { findFreePosition } from './findFreePosition.ts';

const CANVAS = { width: 1080, height: 1920 };
const createBox = (x: number, y: number, width: number, height: number) => ({ x, y, width, height });
const CENTERED_BOX = createBox(340, 900, 400, 120);

test.each([
  ['in the middle of an empty scene', [], { x: 340, y: 900 }],
  ['above an element in the middle', [createBox(240, 860, 600, 200)], { x: 340, y: 718 }],
  [
    'below an element in the middle, if the space above is taken',
    [createBox(240, 860, 600, 200), createBox(240, 660, 600, 178)],
    { x: 340, y: 1082 },
  ],
  ['beside an element that fills the middle column', [createBox(440, 0, 200, 1920)], { x: 22, y: 900 }],
  [
    'where it covers the least, if there is no free space',
    [createBox(0, 0, 1080, 1920), CENTERED_BOX],
    { x: 340, y: 758 },
  ],
])('a new element is placed %s', (_, otherElements, expected) => {
  expect(findFreePosition({ width: 400, height: 120 }, CANVAS, otherElements)).toEqual(expected);
});

test('a new element that would cover another one exactly is shifted', () => {
  expect(findFreePosition(CANVAS, CANVAS, [createBox(0, 0, 1080, 1920)])).toEqual({ x: 43, y: 43 });
});

test('a large new element stays on the canvas, even if a small element has the same top left corner', () => {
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
