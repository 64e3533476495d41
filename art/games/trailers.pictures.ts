import type { Display } from '../studio/display.ts';
import { steps, swing, track } from '../studio/motion.ts';
import type { Picture, Pictures, Shot } from '../studio/shot.ts';
import { withReducedDetail } from '../studio/solids.ts';
import type { GameSheet } from './GameSheet.ts';
import { getDisplayViewer, createGameShot } from './Shots.ts';
import { FRAME_RATE, TRAILER_SECONDS, type Trailer } from './Trailer.ts';

const games = import.meta.glob<{ trailer?: Trailer }>('./trailers/*.ts', { eager: true });
const sheets = import.meta.glob<{ sheet: GameSheet }>('./sheets/*.ts', { eager: true });

function createDisplay(
  id: string,
  { viewerActions, counterSteps, countedToy }: Trailer,
  second: number,
): Display | undefined {
  const actionIndex = Math.max(
    0,
    viewerActions.findLastIndex(({ bubbleStart }) => bubbleStart <= second),
  );
  const currentAction = viewerActions[actionIndex];
  const lastChangeAt = counterSteps.findLast(([at]) => at <= second)?.[0] ?? 0;
  if (!currentAction) return;
  const getBubbleSize = (start: number) =>
    track(
      [start, 0],
      [start + 0.25, 1, 'over'],
      [currentAction.bubbleEnd - 0.15, 1],
      [currentAction.bubbleEnd, 0, 'back'],
    )(second);
  return {
    count: steps(...counterSteps)(second),
    change: currentAction.change,
    toy: countedToy,
    ...getDisplayViewer(id, actionIndex, currentAction.sticker),
    isGood: currentAction.isGood,
    side: 'left',
    strikes: currentAction.getBubbleTarget(second),
    sizes: {
      count: 1 + (lastChangeAt > 0 ? 0.14 * swing(second - lastChangeAt, 2, 9) : 0),
      change: Math.max(0, getBubbleSize(currentAction.changeSecond)),
      viewer: Math.max(0, getBubbleSize(currentAction.bubbleStart)),
    },
  };
}

function drawFrame(id: string, { sky }: GameSheet, trailer: Trailer, second: number): Shot {
  const { from, at } = trailer.view;
  const shake = trailer.shake?.(second) ?? 0;
  const view = {
    ...trailer.view,
    from: [from[0], from[1] + shake, from[2]] as const,
    at: [at[0], at[1] + shake, at[2]] as const,
  };
  const display = createDisplay(id, trailer, second);
  return {
    ...createGameShot(
      view,
      withReducedDetail(0.5, () => trailer.scene(second)),
      sky,
    ),
    ...(display && { display }),
  };
}

/**
 * The frames are saved in `.cache` and never committed. `scripts/createTrailers.mjs` makes a video of them.
 */
function createFrames(path: string, trailer: Trailer): [string, Picture][] {
  const id = path.slice('./trailers/'.length, -'.ts'.length);
  const sheet = sheets[`./sheets/${id}.ts`]?.sheet;
  if (!sheet) throw new Error(`${id} has a trailer, but no sheet`);
  return Array.from({ length: TRAILER_SECONDS * FRAME_RATE }, (_, i) => {
    const name = String(i).padStart(3, '0');
    return [
      `${id}/${name}`,
      {
        file: `.cache/trailers/${id}/${name}.jpg`,
        size: [800, 480],
        // With only six renders, the shadows are grainy.
        turns: 12,
        quality: 0.96,
        draw: () => drawFrame(id, sheet, trailer, i / FRAME_RATE),
      },
    ];
  });
}

export const pictures: Pictures = Object.fromEntries(
  Object.entries(games).flatMap(([path, { trailer }]) => (trailer ? createFrames(path, trailer) : [])),
);
