import type { Point } from '../studio/solids.ts';
import type { Shots } from './Shots.ts';

/**
 * A viewer's action in a trailer. `bubbleStart` and `bubbleEnd` are the seconds in which the viewer's bubble
 * appears and disappears.
 */
export interface ViewerAction {
  bubbleStart: number;
  bubbleEnd: number;
  sticker: string;
  isGood: boolean;
  /** By how much the action changes the number. The change is shown from `changeSecond` on. */
  change: number;
  changeSecond: number;
  /** Returns the point that the bubble points to. */
  getBubbleTarget: (second: number) => Point;
}

/**
 * A trailer of eight seconds, in the place of the game's other pictures. It is a loop: the end fits the
 * start.
 */
export interface Trailer extends Pick<Shots, 'view' | 'countedToy'> {
  /** Draws everything at this second. */
  scene: (second: number) => ReturnType<Shots['place']>;
  /** The game's counter: from which second on it shows which number. */
  counterSteps: readonly (readonly [second: number, count: number])[];
  viewerActions: readonly ViewerAction[];
  /** Returns how far a hit moves the camera up or down. */
  shake?: (second: number) => number;
}

export const TRAILER_SECONDS = 8;
export const FRAME_RATE = 24;
