import { type EveningKind, findWrongTotalsInSimulatedEvening } from './findWrongTotalsInSimulatedEvening.ts';

/**
 * After a change in what is saved or sent, simulate more: `EVENINGS=1000 npm run unit --
 * src/main/gifts/reports`.
 */
const EVENING_COUNT = Number(process.env.EVENINGS ?? 100);
export const EVENINGS_TIMEOUT_MS = 600_000;

/**
 * Simulates `EVENING_COUNT` evenings, or only a part of them: half of them if `share` is 0.5. Returns the
 * evenings after which an account has wrong totals.
 */
export async function findEveningsWithWrongTotals(kind: EveningKind, shareOfEvenings = 1) {
  const failures = [];
  for (let seed = 1; seed <= EVENING_COUNT * shareOfEvenings; seed++)
    failures.push(await findWrongTotalsInSimulatedEvening(seed, kind));
  return failures.filter(Boolean);
}
