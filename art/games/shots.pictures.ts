import { Box3, type Object3D, Vector3 } from 'three';
import { chance } from '../studio/chance.ts';
import type { Picture, Pictures, Shot } from '../studio/shot.ts';
import { group } from '../studio/solids.ts';
import type { GameSheet } from './GameSheet.ts';
import type { Moment, Shots } from './Shots.ts';
import type { Stickers } from './Stickers.ts';

const games = import.meta.glob<{ shots?: Shots }>('./shots/*.ts', { eager: true });
const sheets = import.meta.glob<{ sheet: GameSheet }>('./sheets/*.ts', { eager: true });

const MOMENTS = ['helps', 'hurts', 'strongest'] as const;
const stickers = import.meta.glob<{ stickers?: Stickers }>('./stickers/*.ts', { eager: true });

/** The people among the workshop's viewers: an animal could be somebody out of the game. */
const VIEWERS = ['mia', 'lou', 'kai', 'zoe', 'sam'];

function strike(id: string, { action, sticker }: Moment): readonly Object3D[] {
  if (typeof action === 'function') return [action()].flat();
  const toy = stickers[`./stickers/${id}.ts`]?.stickers?.[sticker];
  if (!toy) throw new Error(`${id} has no sticker ${sticker} to put into the scene: draw the action`);
  return [group([toy()], action)];
}

function draw(id: string, { sky }: GameSheet, shots: Shots, name: (typeof MOMENTS)[number]): Shot {
  const moment: Moment = shots[name];
  const { view } = shots;
  const place = shots.place();
  const surroundings: Omit<Shot, 'view'> = 'things' in place ? place : { things: place };
  const action = strike(id, moment);
  const box = new Box3();
  for (const thing of action) box.expandByObject(thing);
  const away = Math.hypot(...view.from.map((value, axis) => value - (view.at[axis] ?? 0)));
  const viewer = (chance(id)(0, VIEWERS.length) + MOMENTS.indexOf(name)) % VIEWERS.length;
  const colours = surroundings.sky ?? sky;
  const [top = '', horizon = ''] = [colours[0], colours.at(-1)];
  return {
    ...surroundings,
    sky: view.isLow ? [top, horizon, horizon, horizon] : colours,
    // A place's own haze is made for covers, whose camera stands close by.
    haze: { colour: horizon, from: away * 1.15, to: away * 3, most: 0.5 },
    view,
    things: [...surroundings.things, ...[moment.hero()].flat(), ...action],
    display: {
      count: moment.count,
      change: moment.change,
      toy: shots.counts,
      viewer: `tests/overlays/viewers/${VIEWERS[Math.floor(viewer)]}.webp`,
      sticker: `src/overlays/stickers/${moment.sticker.includes('/') ? '' : `${id}/`}${moment.sticker}.png`,
      isGood: name === 'helps' || (name === 'strongest' && shots.strongest.helps === true),
      side: moment.bubble ?? 'left',
      strikes: moment.strikes ?? box.getCenter(new Vector3()).toArray(),
    },
  };
}

function picturesOf(path: string, shots: Shots): [string, Picture][] {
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
      draw: () => draw(id, sheet, shots, name),
    },
  ]);
}

export const pictures: Pictures = Object.fromEntries(
  Object.entries(games).flatMap(([path, { shots }]) => (shots ? picturesOf(path, shots) : [])),
);
