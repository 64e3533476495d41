import { expect, test } from 'vitest';
import {
  EVENINGS_TIMEOUT_MS,
  simulateEvenings,
} from '../../../../tests/eveningSimulation/simulateEvenings.ts';

test(
  'after an evening with random failures, the account has each gift once, with its game and stream',
  async () => expect(await simulateEvenings('any')).toEqual([]),
  EVENINGS_TIMEOUT_MS,
);
