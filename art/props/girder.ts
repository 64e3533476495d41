/*
 * Builds a beam along x from two flanges, a web between them and a row of rivets on the web's +z
 * side.
 */
import { gloss, metal } from '../studio/paint.ts';
import { ball, box, group, type Placement } from '../studio/solids.ts';

export const RED = '#e8433a';
/**
 * Rivets are 0.9 apart from the -x end: a length of 4 gets four, at x -1.55 to 1.15.
 */
export const girder = (length: number, where: Placement = {}) =>
  group(
    [
      ...[-0.3, 0.3].map((y) => box(gloss(RED), length, 0.2, 0.95, { at: [0, y, 0], edgeRadius: 0.07 })),
      box(gloss('#c9342c'), length, 0.6, 0.26, { edgeRadius: 0.05 }),
      ...Array.from({ length: Math.floor(length / 0.9) }, (_, i) =>
        ball(metal('#ffd9a0'), 0.09, { at: [(i + 0.5) * 0.9 - length / 2, 0, 0.16] }),
      ),
    ],
    where,
  );
