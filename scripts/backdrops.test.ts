import { expect, test } from 'vitest';
import { findOutdatedBackdrops } from './backdrops.mjs';

test('every game’s backdrop was made from its current cover (otherwise run `npm run art -- covers`)', () => {
  expect(findOutdatedBackdrops()).toEqual([]);
});
