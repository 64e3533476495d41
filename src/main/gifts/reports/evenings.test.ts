import { expect, test } from 'vitest';
import {
  EVENINGS_TIMEOUT_MS,
  simulateEveningsWithIncidents,
} from '../../../../tests/eveningSimulation/simulateEveningsWithIncidents.ts';

test(
  'after an evening with random failures, the account has each gift once, with its game and stream',
  async () => expect(await simulateEveningsWithIncidents('any')).toEqual([]),
  EVENINGS_TIMEOUT_MS,
);
