import { expect, test } from 'vitest';
import { EVENINGS_PATIENCE_MS, playEvenings } from '../../../../tests/evening/playEvenings.ts';

test(
  'whatever happens on an evening, each gift that was heard is in the account once, under its game and stream',
  async () => expect(await playEvenings('any')).toEqual([]),
  EVENINGS_PATIENCE_MS,
);
