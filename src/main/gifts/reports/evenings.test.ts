import { expect, test } from 'vitest';
import {
  EVENINGS_TIMEOUT_MS,
  findEveningsWithWrongTotals,
} from '../../../../tests/eveningSimulation/findEveningsWithWrongTotals.ts';

test(
  'after an evening with random failures, the account has each gift once, with its game and stream',
  async () => expect(await findEveningsWithWrongTotals('any')).toEqual([]),
  EVENINGS_TIMEOUT_MS,
);
