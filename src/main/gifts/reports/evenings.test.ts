import { expect, test } from 'vitest';
import { EVENINGS_PATIENCE_MS, playEvenings } from '../../../../tests/evening/playEvenings.ts';

test(
  'after an evening with random failures, the account has each gift once, with its game and stream',
  async () => expect(await playEvenings('any')).toEqual([]),
  EVENINGS_PATIENCE_MS,
);
