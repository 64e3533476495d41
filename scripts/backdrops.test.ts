import { expect, test } from 'vitest';
import { findOutdatedBackdrops } from './backdrops.mjs';

test('every cover has a backdrop made from it; `npm run art -- covers` makes the others', () => {
  expect(findOutdatedBackdrops()).toEqual([]);
});
