import type { Group } from 'three';
import { type Colour, matte } from '../studio/paint.ts';
import { box, type Point2D, group, pill, slab, type Placement } from '../studio/solids.ts';
import { roundCorners } from './shapes.ts';

const CHEVRON_OUTLINE: Point2D[] = [
  [-0.55, 0.85],
  [-0.02, 0.85],
  [0.6, 0],
  [-0.02, -0.85],
  [-0.55, -0.85],
  [0.06, 0],
];
/** Two arrowheads that point to the right. They stand for "next". */
export const chevrons = (colour: Colour = '#ffb52e', where: Placement = {}): Group =>
  group(
    [-0.5, 0.4].map((x) =>
      slab(colour, roundCorners(CHEVRON_OUTLINE, 0.07), 0.34, { at: [x, 0, 0], edgeRadius: 0.1 }),
    ),
    where,
  );

const STROKES = {
  A: [
    [-0.3, 0, 1.5, -20],
    [0.3, 0, 1.5, 20],
    [0, -0.2, 0.75, 90],
  ],
  B: [
    [-0.35, 0, 1.45, 0],
    [0, 0.6, 0.75, 90],
    [0, 0, 0.75, 90],
    [0, -0.6, 0.75, 90],
    [0.33, 0.31, 0.62, 0],
    [0.38, -0.31, 0.66, 0],
  ],
} as const;
/** A toy letter on a thick tile, two units wide. */
export const letterTile = (
  letter: keyof typeof STROKES,
  colour: Colour,
  inkColour: Colour = '#ffffff',
  where: Placement = {},
): Group =>
  group(
    [
      box(colour, 2.2, 2.2, 0.8, { edgeRadius: 0.3 }),
      ...STROKES[letter].map(([x, y, length, turn]) =>
        pill(matte(inkColour), 0.16, length, { at: [x, y, 0.42], turn: [0, 0, turn] }),
      ),
    ],
    where,
  );

/**
 * Arrowheads above each other, one for each level up or down. Together they are about two and a half units
 * high.
 */
export const levelArrows = (
  direction: 'up' | 'down',
  colours: readonly Colour[],
  where: Placement = {},
): Group =>
  group(
    [
      group(
        colours.map((colour, i) =>
          slab(colour, roundCorners(CHEVRON_OUTLINE, 0.07), 0.5, {
            at: [0, (i - (colours.length - 1) / 2) * 0.85, 0],
            turn: [0, 0, 90],
            size: [1.05, 1.35, 1],
            edgeRadius: 0.16,
          }),
        ),
        { turn: [0, 0, direction === 'up' ? 0 : 180] },
      ),
    ],
    where,
  );
