/*
 * Turns the shots of the games into screenshot pictures, three for each game that has them.
 * createPictures pairs a shots file with the sheet of the same name and gives each moment a file
 * and a draw callback. That callback runs drawShot, which joins the place, the hero and the action
 * and adds the counter and the viewer's bubble.
 */
import { Box3, type Object3D, Vector3 } from 'three';
import type { FigureTraits } from '../figure/figure.ts';
import type { Picture, Pictures, Shot } from '../studio/shot.ts';
import { group } from '../studio/solids.ts';
import type { GameFactSheet } from './GameFactSheet.ts';
import {
  getViewerBubbleFiles,
  getViewerFigureTraits,
  type ActionScreenshotScene,
  createScreenshotScene,
  type GameScreenshotScenes,
} from './GameScreenshotScenes.ts';
import type { Stickers } from './Stickers.ts';

const games = import.meta.glob<{ shots?: GameScreenshotScenes }>('./shots/*.ts', { eager: true });
const sheets = import.meta.glob<{ sheet: GameFactSheet }>('./sheets/*.ts', { eager: true });

/**
 * The order sets the viewer index and the file number: hurts has index 1 and is saved as -2.jpg.
 */
const MOMENTS = ['helps', 'hurts', 'strongest'] as const;
const stickers = import.meta.glob<{ stickers?: Stickers }>('./stickers/*.ts', { eager: true });

function drawActionThings(
  gameId: string,
  { drawAction, sticker }: ActionScreenshotScene,
  viewer: FigureTraits,
): readonly Object3D[] {
  // A function draws the action itself, and flat() lets it return one object or several. Otherwise
  // drawAction holds the placement for the game's sticker.
  if (typeof drawAction === 'function') return [drawAction(viewer)].flat();
  const drawStickerThing = stickers[`./stickers/${gameId}.ts`]?.stickers?.[sticker];
  if (!drawStickerThing)
    throw new Error(`${gameId} has no sticker ${sticker} to put into the scene: draw the action`);
  return [group([drawStickerThing()], drawAction)];
}

function drawShot(
  gameId: string,
  { skyColours: sky }: GameFactSheet,
  shots: GameScreenshotScenes,
  momentName: (typeof MOMENTS)[number],
): Shot {
  const moment: ActionScreenshotScene = shots[momentName];
  const momentIndex = MOMENTS.indexOf(momentName);
  const viewer = getViewerFigureTraits(gameId, momentIndex);
  const scene = createScreenshotScene(shots.view, (moment.drawPlace ?? shots.drawPlace)(), sky);
  const action = drawActionThings(gameId, moment, viewer);
  // Without a bubbleTarget the bubble aims at the middle of this box: x from -1 to 3 gives 1.
  const actionBounds = new Box3();
  for (const thing of action) actionBounds.expandByObject(thing);
  return {
    ...scene,
    things: [...scene.things, ...[moment.drawHero(viewer)].flat(), ...action],
    display: {
      count: moment.counterValue,
      change: moment.counterChange,
      toy: shots.drawCounterIcon,
      ...getViewerBubbleFiles(gameId, momentIndex, moment.sticker),
      isGood: moment.isGood ?? momentName === 'helps',
      side: moment.bubbleSide ?? 'left',
      strikes: moment.bubbleTarget ?? actionBounds.getCenter(new Vector3()).toArray(),
    },
  };
}

function createPictures(path: string, shots: GameScreenshotScenes): [string, Picture][] {
  // The path ./shots/banner-glide.ts becomes banner-glide, which must also name the sheet.
  const gameId = path.slice('./shots/'.length, -'.ts'.length);
  const sheet = sheets[`./sheets/${gameId}.ts`]?.sheet;
  if (!sheet) throw new Error(`${gameId} has shots, but no sheet`);
  return MOMENTS.map((momentName, i) => [
    `${gameId}/${momentName}`,
    {
      file: `src/renderer/src/assets/screenshots/${gameId}-${i + 1}.jpg`,
      size: [1200, 720],
      quality: 0.8,
      atMost: 100_000,
      draw: () => drawShot(gameId, sheet, shots, momentName),
    },
  ]);
}

/**
 * A module without a shots export adds an empty list, so it needs no sheet.
 */
export const pictures: Pictures = Object.fromEntries(
  Object.entries(games).flatMap(([path, { shots }]) => (shots ? createPictures(path, shots) : [])),
);
