/*
 * Builds two chairs from simple solids, facing +z, with y 0 as the floor. In both, mirrored parts
 * come from loops over -1 and 1, and the back is a nested group with its own origin near the seat,
 * so that one turn leans the back together with its decorations. Turns are in degrees.
 */
import type { Group } from 'three';
import { darker, felt, gloss, matte } from '../studio/paint.ts';
import { ball, box, group, pill, post, slab, tube } from '../studio/solids.ts';
import { heart } from '../props/shapes.ts';

/**
 * The signs in the legs' turn follow the corner, so that each leg leans towards the chair's centre
 * as it rises and the feet stand wider than the seat joints. The cushion's underside at 1.27 sinks
 * into the seat, whose top is 1.32, which leaves no gap.
 */
export const basicChair = (): Group => {
  const wood = matte('#e9a866');
  const cloth = felt('#ff8a73');
  return group([
    ...[-1, 1].flatMap((x) =>
      [-1, 1].map((z) =>
        post(wood, 0.1, 0.14, 1.2, {
          at: [x * 0.72, 0, z * 0.62],
          turn: [z * -6, 0, x * 6],
          edgeRadius: 0.06,
        }),
      ),
    ),
    box(wood, 1.6, 0.2, 1.5, { at: [0, 1.22, 0], edgeRadius: 0.09 }),
    box(cloth, 1.42, 0.3, 1.3, { at: [0, 1.42, 0.04], edgeRadius: 0.14 }),
    // The back leans a little. Its heart is visible from behind.
    group(
      [
        ...[-1, 1].map((side) => pill(wood, 0.11, 1.75, { at: [side * 0.66, 0.72, 0] })),
        box(wood, 1.5, 0.62, 0.2, { at: [0, 1.3, 0], edgeRadius: 0.09 }),
        pill(wood, 0.09, 1.3, { at: [0, 0.58, 0], turn: [0, 0, 90] }),
        heart(cloth, { at: [0, 1.3, 0], size: [0.2, 0.2, 0.42] }),
      ],
      { at: [0, 1.25, -0.66], turn: [-8, 0, 0] },
    ),
  ]);
};

export const gamingChair = (): Group => {
  // This stays a plain colour, because it is both darkened and given different finishes below. The
  // bright one is a finished paint.
  const dark = '#5b4bb0';
  const bright = felt('#ff5fa0');
  // The outline of the back runs counterclockwise from the lower left, with y 0 at the group's
  // pivot. Points on the right have a mirrored partner on the left, so change them in pairs.
  const back: readonly (readonly [number, number])[] = [
    [-0.55, 0],
    [0.55, 0],
    [0.72, 0.6],
    [0.66, 1.15],
    [0.82, 1.75],
    [0.5, 2.3],
    [-0.5, 2.3],
    [-0.82, 1.75],
    [-0.66, 1.15],
    [-0.72, 0.6],
  ];
  return group([
    ...[0, 1, 2, 3, 4].flatMap((i) => {
      // Five feet stand 72 degrees apart. Sine gives x and cosine gives z, so the first foot
      // points to the front.
      const angle = (i * Math.PI * 2) / 5;
      const [x, z] = [Math.sin(angle), Math.cos(angle)];
      // The wheel's centre is as high as its radius, 0.15, so that it just touches the floor.
      return [
        tube(
          darker(dark, 0.2),
          [
            [0, 0.42, 0],
            [x * 0.8, 0.28, z * 0.8],
          ],
          [0.15, 0.1],
        ),
        ball('#3ee6d6', 0.15, { at: [x * 0.85, 0.15, z * 0.85] }),
      ];
    }),
    pill(matte('#8f86c9'), 0.13, 1, { at: [0, 0.75, 0] }),
    box(felt(dark), 1.5, 0.42, 1.5, { at: [0, 1.32, 0.05], edgeRadius: 0.18 }),
    box(bright, 0.85, 0.16, 1.36, { at: [0, 1.5, 0.08], edgeRadius: 0.075 }),
    ...[-1, 1].flatMap((side) => [
      box(gloss(darker(dark, 0.1)), 0.26, 0.16, 0.95, { at: [side * 0.92, 1.98, 0.1], edgeRadius: 0.075 }),
      pill(gloss(darker(dark, 0.1)), 0.08, 0.7, { at: [side * 0.88, 1.66, 0.05], turn: [0, 0, side * -8] }),
    ]),
    group(
      [
        slab(felt(dark), back, 0.36, { smooth: true, edgeRadius: 0.16 }),
        // Bright bands on both sides of the back: viewers mostly see the chair from behind.
        ...[-1, 1].flatMap((z) => [
          box(bright, 0.24, 1.55, 0.12, { at: [-0.34, 1, z * 0.17], edgeRadius: 0.055 }),
          box(bright, 0.24, 1.55, 0.12, { at: [0.34, 1, z * 0.17], edgeRadius: 0.055 }),
          heart(gloss('#3ee6d6'), { at: [0, 1.98, z * 0.16], size: [0.17, 0.17, 0.2] }),
        ]),
        box(felt('#f4f0ff'), 0.8, 0.32, 0.2, { at: [0, 0.42, 0.24], edgeRadius: 0.095 }),
      ],
      { at: [0, 1.3, -0.72], turn: [-9, 0, 0] },
    ),
  ]);
};
