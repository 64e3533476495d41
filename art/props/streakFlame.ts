import type { Group } from 'three';
import { type Colour, glow } from '../studio/paint.ts';
import { type Point2D, group, type Point, slab } from '../studio/solids.ts';
import { roundCorners } from './shapes.ts';

/** The outline of a single flame, with a smaller one beside its tip. */
const LICK: Point2D[] = [
  [0, -1.05],
  [0.6, -0.9],
  [0.9, -0.38],
  [0.86, 0.2],
  [0.62, 0.62],
  [0.42, 0.3],
  [0.24, 0.78],
  [-0.12, 1.22],
  [-0.24, 0.72],
  [-0.62, 0.3],
  [-0.9, -0.3],
  [-0.62, -0.88],
];
const lick = (colour: Colour, size: number, at: Point) =>
  slab(colour, roundCorners(LICK, 0.16), 0.62, { edgeRadius: 0.28, smooth: true, size: [size, size, 1], at });

/** The symbol for a streak. It is recognisable at any size. */
export const streakFlame = (): Group =>
  group([
    lick(glow('#ff5a1f', 0.25), 1, [0, 0, 0]),
    lick(glow('#ffa01f', 0.35), 0.66, [0.02, -0.3, 0.22]),
    lick(glow('#ffe25a', 0.55), 0.36, [0.02, -0.56, 0.44]),
  ]);
