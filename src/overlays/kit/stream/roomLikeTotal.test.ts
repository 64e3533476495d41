import { expect, test } from 'vitest';
import { createRoomLikeTotal } from './roomLikeTotal.ts';

test('likes go on in the next stream, and one late message is not taken for it', () => {
  const likesOf = createRoomLikeTotal();
  const totals = [900, 0, 100, 940, 905, 500, 520, 540, 560, 600, 610].map(likesOf);
  expect(totals).toEqual([900, 0, 900, 940, 940, 940, 940, 940, 940, 1540, 1550]);
});
