/*
 * Builds a bundle of sticks with a yellow band, a fuse and a burst of sparks. A table sets where
 * the sticks stand for each count.
 */
import type { Group } from 'three';
import { glow, matte } from '../studio/paint.ts';
import { ball, box, group, pill, type Point, post, tube, type Placement } from '../studio/solids.ts';

/**
 * Just x and z are read from these points; the sticks' y is set to -0.9 when they are built.
 */
const STICK_POSITIONS: Record<1 | 2 | 3, readonly Point[]> = {
  1: [[0, 0, 0]],
  2: [
    [-0.32, 0, 0],
    [0.32, 0, 0],
  ],
  3: [
    [-0.6, 0, 0],
    [0.6, 0, 0],
    [0, 0, 0.3],
  ],
};

/** One to three sticks with a lit fuse, about two units high around the origin. */
export function dynamite(stickCount: 1 | 2 | 3 = 3, where: Placement = {}): Group {
  // The fuse's end, the glowing ball and the sparks around it all use this point, so they move
  // together.
  const spark: Point = [0.42, 1.62, 0.3];
  // Seven sparks at steps of 0.9 radians make about one full turn. The angle in degrees minus 90
  // points each pill outwards: at i = 0 it lies along x, to the right of the spark.
  return group(
    [
      ...STICK_POSITIONS[stickCount].map((at) =>
        post('#ff3b3b', 0.31, 0.31, 1.8, { at: [at[0], -0.9, at[2]], edgeRadius: 0.09 }),
      ),
      stickCount > 1
        ? box('#ffd23f', stickCount * 0.64, 0.42, 1.08, { at: [0, -0.05, 0.12], edgeRadius: 0.16 })
        : post('#ffd23f', 0.33, 0.33, 0.4, { at: [0, -0.25, 0] }),
      tube(matte('#f1d9a8'), [[0, 0.85, 0.2], [0.02, 1.25, 0.2], spark], 0.07),
      ball(glow('#ffe27a', 1.4), 0.17, { at: spark }),
      ...[0, 1, 2, 3, 4, 5, 6].map((i) =>
        pill(glow('#ff8a1f', 0.9), 0.05, 0.26, {
          at: [spark[0] + Math.cos(i * 0.9) * 0.32, spark[1] + Math.sin(i * 0.9) * 0.32, spark[2]],
          turn: [0, 0, (i * 0.9 * 180) / Math.PI - 90],
        }),
      ),
    ],
    where,
  );
}
