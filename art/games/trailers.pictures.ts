import type { Display } from '../studio/display.ts';
import { steps, swing, track } from '../studio/motion.ts';
import type { Picture, Pictures, Shot } from '../studio/shot.ts';
import { coarsely } from '../studio/solids.ts';
import type { GameSheet } from './GameSheet.ts';
import { callerOf, seen } from './Shots.ts';
import { RATE, SECONDS, type Trailer } from './Trailer.ts';

const games = import.meta.glob<{ trailer?: Trailer }>('./trailers/*.ts', { eager: true });
const sheets = import.meta.glob<{ sheet: GameSheet }>('./sheets/*.ts', { eager: true });

function displayAt(id: string, { acts, count, counts }: Trailer, second: number): Display | undefined {
  const turn = Math.max(
    0,
    acts.findLastIndex(({ from }) => from <= second),
  );
  const act = acts[turn];
  const ticked = count.findLast(([at]) => at <= second)?.[0] ?? 0;
  if (!act) return;
  const shows = (from: number) =>
    track([from, 0], [from + 0.25, 1, 'over'], [act.to - 0.15, 1], [act.to, 0, 'back'])(second);
  return {
    count: steps(...count)(second),
    change: act.change,
    toy: counts,
    ...callerOf(id, turn, act.sticker),
    isGood: act.isGood,
    side: 'left',
    strikes: act.strikes(second),
    sizes: {
      count: 1 + (ticked > 0 ? 0.14 * swing(second - ticked, 2, 9) : 0),
      change: Math.max(0, shows(act.changesAt)),
      viewer: Math.max(0, shows(act.from)),
    },
  };
}

function draw(id: string, { sky }: GameSheet, trailer: Trailer, second: number): Shot {
  const { from, at } = trailer.view;
  const shake = trailer.shake?.(second) ?? 0;
  const view = {
    ...trailer.view,
    from: [from[0], from[1] + shake, from[2]] as const,
    at: [at[0], at[1] + shake, at[2]] as const,
  };
  const display = displayAt(id, trailer, second);
  return {
    ...seen(
      view,
      coarsely(0.5, () => trailer.scene(second)),
      sky,
    ),
    ...(display && { display }),
  };
}

/** The frames lie below `.cache`: only the film made of them is kept. */
function framesOf(path: string, trailer: Trailer): [string, Picture][] {
  const id = path.slice('./trailers/'.length, -'.ts'.length);
  const sheet = sheets[`./sheets/${id}.ts`]?.sheet;
  if (!sheet) throw new Error(`${id} has a trailer, but no sheet`);
  return Array.from({ length: SECONDS * RATE }, (_, i) => {
    const name = String(i).padStart(3, '0');
    return [
      `${id}/${name}`,
      {
        file: `.cache/trailers/${id}/${name}.jpg`,
        size: [800, 480],
        // Six leave grainy shadows.
        turns: 12,
        quality: 0.96,
        draw: () => draw(id, sheet, trailer, i / RATE),
      },
    ];
  });
}

export const pictures: Pictures = Object.fromEntries(
  Object.entries(games).flatMap(([path, { trailer }]) => (trailer ? framesOf(path, trailer) : [])),
);
