import type { Point } from '../studio/solids.ts';
import type { Shots } from './Shots.ts';

/** What a viewer does in a trailer, from the second in which the bubble pops up until it is gone. */
export interface Act {
  from: number;
  to: number;
  sticker: string;
  isGood: boolean;
  /** What it does to the number, told from `changesAt` on. */
  change: number;
  changesAt: number;
  /** What the bubble points to. */
  strikes: (second: number) => Point;
}

/** The scene of a game's shots, moved by time. It runs in a circle: the last second leads to the first. */
export interface Trailer extends Pick<Shots, 'view' | 'counts'> {
  scene: (second: number) => ReturnType<Shots['place']>;
  /** Each number that the game shows, and from when on. */
  count: readonly (readonly [second: number, count: number])[];
  acts: readonly Act[];
  /** How far a blow moves the camera up and down. */
  shake?: (second: number) => number;
}

export const TRAILER_SECONDS = 8;
export const FRAME_RATE = 24;
