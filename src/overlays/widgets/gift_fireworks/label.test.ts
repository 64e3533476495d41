import { expect, test } from 'vitest';
import { freeHeight } from './label.ts';

const line = (x: number, y: number, width = 200) => ({ x, y, width, height: 30 });

test.each([
  ['alone', line(300, 200), [], 200],
  ['beside another', line(300, 200), [line(600, 200)], 200],
  ['over another', line(300, 190), [line(350, 200)], 150.2],
  ['under another', line(300, 210), [line(350, 200)], 249.8],
  ['in a frame that is full', line(300, 40), [line(300, 45)], undefined],
])('a name %s', (_, wanted, others, height) => {
  const found = freeHeight(wanted, others, height === undefined ? 90 : 400);
  expect(found && Math.round(found * 10) / 10).toBe(height);
});
