/*
 * Turns each trailer into a numbered series of still pictures, from which a video can be made. The
 * globs collect the modules, `createFrames` gives each frame a name and a function that draws it,
 * and `drawFrame` combines the trailer's scene with the sky from the game's sheet and the counter
 * and bubble from `createGameHud`. A frame is calculated from its second alone, so the frames can
 * be drawn in any order.
 */
import type { GameHud } from '../studio/gameHud.ts';
import { steps, getSwingAfterHit, track } from '../studio/motion.ts';
import type { Picture, Pictures, Shot } from '../studio/shot.ts';
import { withReducedDetail } from '../studio/solids.ts';
import type { GameFactSheet } from './GameFactSheet.ts';
import { getViewerBubbleFiles, createScreenshotScene } from './GameScreenshotScenes.ts';
import { FRAME_RATE, TRAILER_SECONDS, type Trailer } from './Trailer.ts';

const games = import.meta.glob<{ trailer?: Trailer }>('./trailers/*.ts', { eager: true });
const sheets = import.meta.glob<{ sheet: GameFactSheet }>('./sheets/*.ts', { eager: true });

function createGameHud(
  gameId: string,
  { viewerActions, counterValues, drawCounterIcon }: Trailer,
  second: number,
): GameHud | undefined {
  // Before the first bubble `findLastIndex` returns -1, so `Math.max` picks the first action,
  // whose bubble still has size 0 then.
  const actionIndex = Math.max(
    0,
    viewerActions.findLastIndex(({ bubbleStartSecond }) => bubbleStartSecond <= second),
  );
  const currentAction = viewerActions[actionIndex];
  // An entry at second 0 is only the initial value. The count therefore swings only if
  // `lastChangeAt` is above 0.
  const lastChangeAt = counterValues.findLast(([at]) => at <= second)?.[0] ?? 0;
  if (!currentAction) return;
  const getBubbleSize = (start: number) =>
    track(
      [start, 0],
      [start + 0.25, 1, 'over'],
      [currentAction.bubbleEndSecond - 0.15, 1],
      [currentAction.bubbleEndSecond, 0, 'back'],
    )(second);
  return {
    count: steps(...counterValues)(second),
    change: currentAction.counterChange,
    toy: drawCounterIcon,
    ...getViewerBubbleFiles(gameId, actionIndex, currentAction.sticker),
    isGood: currentAction.isGood,
    side: 'left',
    strikes: currentAction.getBubbleTarget(second),
    sizes: {
      count: 1 + (lastChangeAt > 0 ? 0.14 * getSwingAfterHit(second - lastChangeAt, 2, 9) : 0),
      change: Math.max(0, getBubbleSize(currentAction.counterChangeSecond)),
      viewer: Math.max(0, getBubbleSize(currentAction.bubbleStartSecond)),
    },
  };
}

function drawFrame(
  gameId: string,
  { skyColours: sky }: GameFactSheet,
  trailer: Trailer,
  second: number,
): Shot {
  const { from, at } = trailer.view;
  const shake = trailer.getCameraShake?.(second) ?? 0;
  // The shake moves the camera and its target by the same amount, so the picture shifts up or down
  // without tilting.
  const view = {
    ...trailer.view,
    from: [from[0], from[1] + shake, from[2]] as const,
    at: [at[0], at[1] + shake, at[2]] as const,
  };
  const display = createGameHud(gameId, trailer, second);
  return {
    ...createScreenshotScene(
      view,
      withReducedDetail(0.5, () => trailer.drawScene(second)),
      sky,
    ),
    ...(display && { display }),
  };
}

/**
 * The frames are saved in `.cache` and never committed. `scripts/createTrailers.mjs` makes a video of them.
 */
function createFrames(path: string, trailer: Trailer): [string, Picture][] {
  // The sheet must have the same file name as the trailer: `./trailers/giant-kicker.ts` gives
  // `giant-kicker`, which needs `./sheets/giant-kicker.ts`.
  const gameId = path.slice('./trailers/'.length, -'.ts'.length);
  const sheet = sheets[`./sheets/${gameId}.ts`]?.sheet;
  if (!sheet) throw new Error(`${gameId} has a trailer, but no sheet`);
  return Array.from({ length: TRAILER_SECONDS * FRAME_RATE }, (_, i) => {
    const name = String(i).padStart(3, '0');
    return [
      `${gameId}/${name}`,
      {
        file: `.cache/trailers/${gameId}/${name}.jpg`,
        size: [800, 480],
        // The number of renders that are averaged. With only six, the shadows would be grainy.
        turns: 12,
        quality: 0.96,
        draw: () => drawFrame(gameId, sheet, trailer, i / FRAME_RATE),
      },
    ];
  });
}

/**
 * `times.ts` also matches the pattern, but it exports no `trailer` and so yields no frames.
 */
export const pictures: Pictures = Object.fromEntries(
  Object.entries(games).flatMap(([path, { trailer }]) => (trailer ? createFrames(path, trailer) : [])),
);
