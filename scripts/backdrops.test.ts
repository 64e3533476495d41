import { expect, test } from 'vitest';
import { staleBackdrops } from './backdrops.mjs';

test('every cover has a backdrop made from it; `npm run art -- covers` makes the others', () => {
  expect(staleBackdrops()).toEqual([]);
});
