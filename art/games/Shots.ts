import type { Object3D } from 'three';
import { audience } from '../figure/audience.ts';
import type { Figure } from '../figure/figure.ts';
import type { Place } from '../places/places.ts';
import { chance } from '../studio/chance.ts';
import type { Shot, View } from '../studio/shot.ts';
import type { Point, Where } from '../studio/solids.ts';

export type Toys = Object3D | readonly Object3D[];

/** What a viewer has just done to the player. */
export interface Moment {
  /** What the game counts, once the action has struck, and what the action did to it. */
  count: number;
  change?: number;
  /** The action's sticker: `hammer`, or `kite-loop/fist` where a game uses another's. */
  sticker: string;
  /** Whoever plays, and whatever looks different in this moment. `caller` is the viewer in the bubble. */
  hero: (caller: Figure) => Toys;
  /**
   * What strikes; only a place puts the sticker's own toy there. The viewer's bubble points to its middle, or to
   * `strikes`.
   */
  action: Where | ((caller: Figure) => Toys);
  strikes?: Point;
  /** Some games know nothing that hurts, or nothing that helps. */
  isGood?: boolean;
  /** Where the bubble hangs: left, unless the action comes from there. */
  bubble?: 'left' | 'right';
  /** The place, where the action changes it from the ground up: day to night. */
  place?: Shots['place'];
}

/** A place, or parts of one. */
export type Surroundings = Partial<Omit<Place, 'things'>> & { things: readonly Object3D[] };

/** How a game plays: one camera and one place, and three moments in them. */
export interface Shots {
  view: GameView;
  /** Where a place brings no sky, the shot gets the one of the game's sheet. */
  place: () => Surroundings | readonly Object3D[];
  /** One of the things that the game counts, small beside the number. */
  counts: () => Object3D;
  helps: Moment;
  hurts: Moment;
  /** The reset, or whatever is the strongest. */
  strongest: Moment;
}

export interface GameView extends View {
  /** Looks along the ground: the sky ends high up in the picture. */
  isLow?: boolean;
}

/**
 * The cameras of games. `high` is how many units the picture shows from top to bottom, `at` what lies in its middle.
 * The player stands at the origin: the way ahead leads to +x from the side, and to -z from everywhere else.
 */
export const createGameCamera =
  (from: Point, lens: number) =>
  (high: number, at: Point = [0, 0, 0]): View => {
    const distance = high / 2 / Math.tan((lens * Math.PI) / 360) / Math.hypot(...from);
    return {
      from: [at[0] + from[0] * distance, at[1] + from[1] * distance, at[2] + from[2] * distance],
      at,
      lens,
    };
  };
export const fromSide = createGameCamera([0, 0.14, 1], 20);
export const fromBehind = (high: number, at: Point): GameView => ({
  ...createGameCamera([0, 0.3, 1], 46)(high, at),
  isLow: true,
});
export const fromTop = createGameCamera([0, 1, 0.5], 20);
export const fromCorner = createGameCamera([0.8, 0.85, 1], 16);
/** A place in the view from the corner, by how far it lies to the right and towards the camera. */
export const cornerAt = (right: number, y: number, near = 0): Point => [
  right * 0.78 + near * 0.62,
  y,
  near * 0.78 - right * 0.62,
];

/** What a game's camera sees of a place. `sky` is the one of the game's sheet. */
export function createGameShot(
  view: GameView,
  place: Surroundings | readonly Object3D[],
  sky: readonly string[],
): Shot & { view: GameView } {
  const surroundings: Surroundings = 'things' in place ? place : { things: place };
  const colours = surroundings.sky ?? sky;
  const [top = '', horizon = ''] = [colours[0], colours.at(-1)];
  const distance = Math.hypot(...view.from.map((value, axis) => value - (view.at[axis] ?? 0)));
  return {
    ...surroundings,
    sky: view.isLow ? [top, horizon, horizon, horizon] : colours,
    // A place's own haze is made for covers, whose camera stands close by.
    haze: { colour: horizon, from: distance * 1.15, to: distance * 3, most: 0.5 },
    view,
  };
}

/** The people among the workshop's viewers: an animal could be somebody out of the game. */
const VIEWERS = ['mia', 'lou', 'kai', 'zoe', 'sam'] as const;
const getViewerName = (id: string, turn: number) =>
  VIEWERS[Math.floor((chance(id)(0, VIEWERS.length) + turn) % VIEWERS.length)] ?? 'mia';
export const getViewerFigure = (id: string, turn: number): Figure => audience[getViewerName(id, turn)];

/** What the display shows of a viewer's action: a face, another one for each `turn`, and the sticker. */
export const getDisplayViewer = (id: string, turn: number, sticker: string) => ({
  viewer: `tests/overlays/viewers/${getViewerName(id, turn)}.webp`,
  sticker: `src/overlays/stickers/${sticker.includes('/') ? '' : `${id}/`}${sticker}.png`,
});
