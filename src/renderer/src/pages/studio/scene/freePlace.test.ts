import { expect, test } from 'vitest';
import { freePlace } from './freePlace.ts';

const CANVAS = { width: 1080, height: 1920 };
const box = (x: number, y: number, width: number, height: number) => ({ x, y, width, height });

test.each([
  ['an empty scene: the middle', [], { x: 340, y: 900 }],
  ['one in the middle: over it', [box(240, 860, 600, 200)], { x: 340, y: 718 }],
  ['another over that: under it', [box(240, 860, 600, 200), box(240, 660, 600, 178)], { x: 340, y: 1082 }],
  [
    'all is covered: a step aside from each',
    [box(0, 0, 1080, 1920), box(340, 900, 1, 1)],
    { x: 383, y: 943 },
  ],
])('%s', (_, others, place) => {
  expect(freePlace({ width: 400, height: 120 }, CANVAS, others)).toEqual(place);
});
