/*
 * Draws simple line faces whose features follow from a single `style` number, and sets them in
 * frames. Remainders of that number pick the parts independently: by 3 for hair and glasses, by 2
 * for the eyes, by 5 for the frame's colour. The same style therefore gives the same picture each
 * time.
 */
import { gloss, gold, lighter, matte } from '../studio/paint.ts';
import { ball, box, group, type Point, ring, tube, type Placement } from '../studio/solids.ts';

export const INK = '#2b3a8a';
/**
 * Each entry is one stroke in the portrait's own coordinates, drawn over a ring of radius 0.95.
 * `portrait` wraps its index at 3, so a further entry is used only if that divisor changes too.
 */
export const HAIR_LINES: readonly (readonly Point[])[] = [
  [
    [-1, 0.1, 0],
    [-0.95, 0.85, 0],
    [-0.3, 1.2, 0],
    [0.4, 1.15, 0],
    [1, 0.7, 0],
    [1, 0.1, 0],
  ],
  [
    [-1, 0, 0],
    [-1.2, 0.8, 0],
    [-0.7, 0.7, 0],
    [-0.6, 1.35, 0],
    [-0.1, 0.9, 0],
    [0.3, 1.45, 0],
    [0.6, 0.85, 0],
    [1.15, 0.95, 0],
    [1, 0, 0],
  ],
  [
    [-0.9, 0.5, 0],
    [-1.4, 0.9, 0],
    [-1, 1.3, 0],
    [-0.5, 0.85, 0],
    [0.5, 0.85, 0],
    [1, 1.3, 0],
    [1.4, 0.9, 0],
    [0.9, 0.5, 0],
  ],
];
/** A line drawing of somebody's smiling face, about one unit in radius. */
export const portrait = (style: number, colour: string, where: Placement = {}) => {
  const line = (points: readonly Point[], thickness = 0.07) =>
    tube(matte(colour), points, thickness, { flat: 0.5 });
  // Style 4 gives the second hair line and glasses, as 4 % 3 is 1, and round eyes, as 4 % 2 is 0.
  return group(
    [
      ring(matte(colour), 0.95, 0.06, { size: [1, 1, 0.5] }),
      line(HAIR_LINES[style % 3] ?? []),
      ...[-1, 1].map((side) =>
        style % 2
          ? line([
              [side * 0.36 - 0.14, 0.05, 0],
              [side * 0.36, 0.2, 0],
              [side * 0.36 + 0.14, 0.05, 0],
            ])
          : ball(colour, [0.09, 0.13, 0.04], { at: [side * 0.36, 0.1, 0] }),
      ),
      line([
        [-0.36, -0.3, 0],
        [0, -0.55, 0],
        [0.36, -0.3, 0],
      ]),
      style % 3 === 1 ? ring(matte(colour), 0.24, 0.04, { at: [0.36, 0.1, 0.02] }) : undefined,
      style % 3 === 1 ? ring(matte(colour), 0.24, 0.04, { at: [-0.36, 0.1, 0.02] }) : undefined,
    ],
    where,
  );
};
export const framedPortrait = (style: number, where: Placement = {}) => {
  const colour = ['#ff5f5f', '#2fbfa0', '#ffc21f', '#8a5cf0', '#3f6fe0'][style % 5] ?? '#ff5f5f';
  // The paper is thicker than the frame, so its front at z 0.17 stands out from the frame's 0.15;
  // the drawing sits in front of both at 0.22.
  return group(
    [
      box(style % 3 ? gloss(colour) : gold(), 2.9, 3.2, 0.3, { edgeRadius: 0.12 }),
      box(matte('#fffaf0'), 2.3, 2.6, 0.34, { edgeRadius: 0.08 }),
      portrait(style, lighter(INK, 0.1), { at: [0, -0.1, 0.22], size: 0.82 }),
    ],
    where,
  );
};
