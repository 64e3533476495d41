import type { Point } from '../studio/solids.ts';
import type { GameScreenshotScenes } from './GameScreenshotScenes.ts';

/**
 * A viewer's action in a trailer. The viewer's bubble appears at `bubbleStartSecond` and disappears at
 * `bubbleEndSecond`.
 */
export interface TrailerViewerAction {
  bubbleStartSecond: number;
  bubbleEndSecond: number;
  sticker: string;
  isGood: boolean;
  /** By how much the action changes the number. The change is shown from `counterChangeSecond` on. */
  counterChange: number;
  counterChangeSecond: number;
  /** Returns the point that the bubble points to. */
  getBubbleTarget: (second: number) => Point;
}

/**
 * A trailer of eight seconds. It shows the same place as the game's screenshots. The end fits the start, so
 * the trailer can be repeated without a visible jump.
 */
export interface Trailer extends Pick<GameScreenshotScenes, 'view' | 'drawCounterIcon'> {
  /** Draws everything at this second. */
  drawScene: (second: number) => ReturnType<GameScreenshotScenes['drawPlace']>;
  /** The game's counter: from which second on it shows which number. */
  counterValues: readonly (readonly [second: number, count: number])[];
  viewerActions: readonly TrailerViewerAction[];
  /** Returns how far a hit moves the camera up or down. */
  getCameraShake?: (second: number) => number;
}

export const TRAILER_SECONDS = 8;
export const FRAME_RATE = 24;
