import { type EveningKind, playEvening } from './playEvening.ts';

/** `EVENINGS=1000 npm run unit -- src/main/gifts/reports` plays as many after a change of what is saved or sent. */
const EVENINGS = Number(process.env.EVENINGS ?? 100);
export const EVENINGS_PATIENCE_MS = 600_000;

/** Plays so large a part of them, and answers those after which something was wrong. */
export async function playEvenings(kind: EveningKind, part = 1) {
  const wrong = [];
  for (let seed = 1; seed <= EVENINGS * part; seed++) wrong.push(await playEvening(seed, kind));
  return wrong.filter(Boolean);
}
