import { expect, test } from 'vitest';
import { freePlace } from './freePlace.ts';

const CANVAS = { width: 1080, height: 1920 };
const box = (x: number, y: number, width: number, height: number) => ({ x, y, width, height });
const MIDDLE = box(340, 900, 400, 120);

test.each([
  ['an empty scene: the middle', [], { x: 340, y: 900 }],
  ['one in the middle: over it', [box(240, 860, 600, 200)], { x: 340, y: 718 }],
  ['another over that: under it', [box(240, 860, 600, 200), box(240, 660, 600, 178)], { x: 340, y: 1082 }],
  ['the middle is full from top to bottom: beside it', [box(440, 0, 200, 1920)], { x: 22, y: 900 }],
  ['all is covered: where the least lies below', [box(0, 0, 1080, 1920), MIDDLE], { x: 340, y: 758 }],
])('%s', (_, others, place) => {
  expect(freePlace({ width: 400, height: 120 }, CANVAS, others)).toEqual(place);
});

test('one that is as large as the canvas lies a step aside from another', () => {
  expect(freePlace(CANVAS, CANVAS, [box(0, 0, 1080, 1920)])).toEqual({ x: 43, y: 43 });
});

test('a large one stays on the canvas, though a small one has the same corner', () => {
  const canvas = { width: 800, height: 600 };
  const others = [
    box(15, 36, 176, 43),
    box(609, 36, 176, 88),
    box(112, 425, 500, 97),
    box(120, 230, 560, 140),
  ];
  const { x, y } = freePlace({ width: 465, height: 540 }, canvas, others);
  expect([x >= 0, y >= 0, x + 465 <= 800, y + 540 <= 600]).toEqual([true, true, true, true]);
});
