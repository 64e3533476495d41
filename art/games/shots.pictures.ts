import { Box3, type Object3D, Vector3 } from 'three';
import type { FigureTraits } from '../figure/figure.ts';
import type { Picture, Pictures, Shot } from '../studio/shot.ts';
import { group } from '../studio/solids.ts';
import type { GameSheet } from './GameSheet.ts';
import { getDisplayViewer, getViewerFigure, type Moment, createGameShot, type Shots } from './Shots.ts';
import type { Stickers } from './Stickers.ts';

const games = import.meta.glob<{ shots?: Shots }>('./shots/*.ts', { eager: true });
const sheets = import.meta.glob<{ sheet: GameSheet }>('./sheets/*.ts', { eager: true });

const MOMENTS = ['helps', 'hurts', 'strongest'] as const;
const stickers = import.meta.glob<{ stickers?: Stickers }>('./stickers/*.ts', { eager: true });

function createActionToys(
  id: string,
  { action, sticker }: Moment,
  caller: FigureTraits,
): readonly Object3D[] {
  if (typeof action === 'function') return [action(caller)].flat();
  const toy = stickers[`./stickers/${id}.ts`]?.stickers?.[sticker];
  if (!toy) throw new Error(`${id} has no sticker ${sticker} to put into the scene: draw the action`);
  return [group([toy()], action)];
}

function drawShot(id: string, { sky }: GameSheet, shots: Shots, name: (typeof MOMENTS)[number]): Shot {
  const moment: Moment = shots[name];
  const momentIndex = MOMENTS.indexOf(name);
  const caller = getViewerFigure(id, momentIndex);
  const scene = createGameShot(shots.view, (moment.place ?? shots.place)(), sky);
  const action = createActionToys(id, moment, caller);
  const actionBounds = new Box3();
  for (const thing of action) actionBounds.expandByObject(thing);
  return {
    ...scene,
    things: [...scene.things, ...[moment.hero(caller)].flat(), ...action],
    display: {
      count: moment.count,
      change: moment.change,
      toy: shots.countedToy,
      ...getDisplayViewer(id, momentIndex, moment.sticker),
      isGood: moment.isGood ?? name === 'helps',
      side: moment.bubbleSide ?? 'left',
      strikes: moment.bubbleTarget ?? actionBounds.getCenter(new Vector3()).toArray(),
    },
  };
}

function createPictures(path: string, shots: Shots): [string, Picture][] {
  const id = path.slice('./shots/'.length, -'.ts'.length);
  const sheet = sheets[`./sheets/${id}.ts`]?.sheet;
  if (!sheet) throw new Error(`${id} has shots, but no sheet`);
  return MOMENTS.map((name, i) => [
    `${id}/${name}`,
    {
      file: `src/renderer/src/assets/screenshots/${id}-${i + 1}.jpg`,
      size: [1200, 720],
      quality: 0.8,
      atMost: 100_000,
      draw: () => drawShot(id, sheet, shots, name),
    },
  ]);
}

export const pictures: Pictures = Object.fromEntries(
  Object.entries(games).flatMap(([path, { shots }]) => (shots ? createPictures(path, shots) : [])),
);
