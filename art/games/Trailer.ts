import type { Point } from '../studio/solids.ts';
import type { Shots } from './Shots.ts';

/**
 * A viewer's action in a trailer. `from` and `to` are the seconds in which the viewer's bubble appears and
 * disappears.
 */
export interface Act {
  from: number;
  to: number;
  sticker: string;
  isGood: boolean;
  /** By how much the action changes the number. The change is shown from the second `changesAt` on. */
  change: number;
  changesAt: number;
  /** Returns the point that the bubble points to. */
  strikes: (second: number) => Point;
}

/**
 * A trailer of eight seconds, in the place of the game's other pictures. It is a loop: the end fits the
 * start.
 */
export interface Trailer extends Pick<Shots, 'view' | 'counts'> {
  /** Draws everything at this second. */
  scene: (second: number) => ReturnType<Shots['place']>;
  /** The game's counter: from which second on it shows which number. */
  count: readonly (readonly [second: number, count: number])[];
  acts: readonly Act[];
  /** Returns how far a hit moves the camera up or down. */
  shake?: (second: number) => number;
}

export const TRAILER_SECONDS = 8;
export const FRAME_RATE = 24;
