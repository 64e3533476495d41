import { setTimeout as wait } from 'node:timers/promises';
import { expect } from 'vitest';
import { seededRandom } from '../../local/room/random.ts';
import { frameOf } from './frameOf.ts';
import type { OnBadLines, Scene } from './openOnBadLines.ts';
import { SPIN_PATIENCE } from './playBadEvening.ts';

const SPUN = 5269;
/** A spin takes about 5 s, with its entrance. */
const PACE_MS = 7000;
export const WHEEL: Scene = { wheel: `gift=${SPUN}&spin=1500&hold=1500&n=2&a1=prize&a2=prize` };

/**
 * Two browser sources and nothing else, each over a line that is cut so often, for so many seconds. In the end every
 * spin that was paid has run, once.
 */
export async function playLongCuts(
  { journey, lines, openSource, connect, ran }: OnBadLines,
  { cuts, shortest, longest, seed }: { cuts: number; shortest: number; longest: number; seed: number },
): Promise<number> {
  const random = seededRandom(seed);
  const sources = [await openSource('local'), await openSource('local')];
  for (const source of sources) await frameOf(source, 'wheel.html');
  await connect();

  const [, ...theirs] = lines;
  let open = theirs.length;
  const cutAll = async (line: (typeof lines)[number]) => {
    for (let n = 0; n < cuts; n++) {
      await wait(random.whole(1000, 8000));
      line.cut();
      await wait(random.whole(1000 * shortest, 1000 * longest));
      line.mend();
    }
    open--;
  };
  let spins = 0;
  const giveAll = async () => {
    for (; open > 0; spins++) {
      journey.services.control.actInRoom({
        do: 'gift',
        gift: SPUN,
        from: random.pick(['rui.pt', 'wei.wei']),
      });
      await wait(PACE_MS);
    }
  };
  await Promise.all([giveAll(), ...theirs.map(cutAll)]);
  await expect.poll(() => ran(['prize']), SPIN_PATIENCE).toEqual({ prize: spins });
  // Nothing comes late.
  await wait(5000);
  expect(await ran(['prize'])).toEqual({ prize: spins });
  return spins;
}
