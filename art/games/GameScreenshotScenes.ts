import type { Object3D } from 'three';
import { audience } from '../figure/audience.ts';
import type { FigureTraits } from '../figure/figure.ts';
import type { Place } from '../places/places.ts';
import { createRandom } from '../studio/random.ts';
import type { Shot, View } from '../studio/shot.ts';
import type { Point, Placement } from '../studio/solids.ts';

/** What a drawing function returns. */
export type DrawnThings = Object3D | readonly Object3D[];

/** One screenshot: the moment just after a viewer's action. */
export interface ActionScreenshotScene {
  /** The number in the game's counter after the action, and by how much the action has changed it. */
  counterValue: number;
  counterChange?: number;
  /**
   * The action's sticker, such as `hammer`. Stickers of other games have their folder before the name:
   * `kite-loop/fist`.
   */
  sticker: string;
  /**
   * Draws the player, and everything that looks different in this moment. `viewer` is the figure in the
   * bubble.
   */
  drawHero: (viewer: FigureTraits) => DrawnThings;
  /**
   * Draws what hits the player. Or only a placement: then the thing on the action's sticker is shown there.
   */
  drawAction: Placement | ((viewer: FigureTraits) => DrawnThings);
  bubbleTarget?: Point;
  /**
   * Whether the action has helped the player. The default is true for `helps`, and false for `hurts` and
   * `strongest`.
   */
  isGood?: boolean;
  /**
   * The side on which the viewer's bubble is shown, by default left. Use the other side if the action comes
   * from the left.
   */
  bubbleSide?: 'left' | 'right';
  /**
   * Draws another place for this screenshot, because the action changes the whole place: from day to night,
   * for example.
   */
  drawPlace?: GameScreenshotScenes['drawPlace'];
}

/** What the place of a game consists of. Sky, haze and light are optional. */
export type GamePlace = Partial<Omit<Place, 'things'>> & { things: readonly Object3D[] };

/**
 * Three drawn screenshots that show how a game plays: after an action that helps the player, after one that
 * harms the player, and after the strongest one. They have the same camera and the same place.
 */
export interface GameScreenshotScenes {
  view: GameCameraView;
  /** Draws the place. If it has no `sky`, the pictures get the sky colours of the game's fact sheet. */
  drawPlace: () => GamePlace | readonly Object3D[];
  /** Draws one of the things that the game counts. It is shown beside the number in the counter. */
  drawCounterIcon: () => Object3D;
  helps: ActionScreenshotScene;
  hurts: ActionScreenshotScene;
  /** The strongest action, usually a reset. */
  strongest: ActionScreenshotScene;
}

export interface GameCameraView extends View {
  /** The camera is close to the ground, and the horizon is in the upper part of the picture. */
  isLow?: boolean;
}

/**
 * Places a game's camera in two steps. The first call sets its `direction`, which leads from the player to
 * the camera, and its `fieldOfView` in degrees. The second call sets what the picture shows: `visibleHeight`
 * is the number of units from top to bottom, `centre` the point in the middle. The player stands at the
 * origin and moves towards +x in the view from the side, and towards -z in all other views.
 */
export const createGameCamera =
  (direction: Point, fieldOfView: number) =>
  (visibleHeight: number, centre: Point = [0, 0, 0]): View => {
    const distance = visibleHeight / 2 / Math.tan((fieldOfView * Math.PI) / 360) / Math.hypot(...direction);
    return {
      from: [
        centre[0] + direction[0] * distance,
        centre[1] + direction[1] * distance,
        centre[2] + direction[2] * distance,
      ],
      at: centre,
      lens: fieldOfView,
    };
  };
export const fromSide = createGameCamera([0, 0.14, 1], 20);
export const fromBehind = (visibleHeight: number, centre: Point): GameCameraView => ({
  ...createGameCamera([0, 0.3, 1], 46)(visibleHeight, centre),
  isLow: true,
});
export const fromTop = createGameCamera([0, 1, 0.5], 20);
export const fromCorner = createGameCamera([0.8, 0.85, 1], 16);
/**
 * The view `fromCorner` looks diagonally into the scene. This function converts a position as seen there into
 * a position in the scene: the distance to the right in the picture, the height, and the distance towards the
 * camera.
 */
export const convertCornerViewToScenePoint = (
  distanceRight: number,
  height: number,
  distanceTowardsCamera = 0,
): Point => [
  distanceRight * 0.78 + distanceTowardsCamera * 0.62,
  height,
  distanceTowardsCamera * 0.78 - distanceRight * 0.62,
];

/**
 * Combines a camera and a place. `sky`: the colours from the game's fact sheet, for places without a sky of
 * their own.
 */
export function createScreenshotScene(
  view: GameCameraView,
  place: GamePlace | readonly Object3D[],
  sky: readonly string[],
): Shot & { view: GameCameraView } {
  const placeWithSky: GamePlace = 'things' in place ? place : { things: place };
  const colours = placeWithSky.sky ?? sky;
  const [top = '', horizon = ''] = [colours[0], colours.at(-1)];
  const distance = Math.hypot(...view.from.map((value, axis) => value - (view.at[axis] ?? 0)));
  return {
    ...placeWithSky,
    sky: view.isLow ? [top, horizon, horizon, horizon] : colours,
    // Don't use the place's own haze: it is made for covers, whose camera is much closer.
    haze: { colour: horizon, from: distance * 1.15, to: distance * 3, most: 0.5 },
    view,
  };
}

/** Only people: an animal could be mistaken for a part of the game. */
const VIEWERS = ['mia', 'lou', 'kai', 'zoe', 'sam'] as const;
const getViewerName = (gameId: string, viewerIndex: number) =>
  VIEWERS[Math.floor((createRandom(gameId)(0, VIEWERS.length) + viewerIndex) % VIEWERS.length)] ?? 'mia';
export const getViewerFigureTraits = (gameId: string, viewerIndex: number): FigureTraits =>
  audience[getViewerName(gameId, viewerIndex)];

/**
 * Returns the profile picture and the sticker for a viewer's bubble. Each `viewerIndex` stands for another
 * viewer.
 */
export const getViewerBubbleFiles = (gameId: string, viewerIndex: number, sticker: string) => ({
  viewer: `tests/overlays/viewers/${getViewerName(gameId, viewerIndex)}.webp`,
  sticker: `src/overlays/stickers/${sticker.includes('/') ? '' : `${gameId}/`}${sticker}.png`,
});
