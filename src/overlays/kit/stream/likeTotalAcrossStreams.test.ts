import { expect, test } from 'vitest';
import { createLikeTotalAcrossStreams } from './likeTotalAcrossStreams.ts';

test('the total continues in the next stream, and a single late message doesn’t look like one', () => {
  const likesOf = createLikeTotalAcrossStreams();
  const totals = [900, 0, 100, 940, 905, 500, 520, 540, 560, 600, 610].map(likesOf);
  expect(totals).toEqual([900, 0, 900, 940, 940, 940, 940, 940, 940, 1540, 1550]);
});
