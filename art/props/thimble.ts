/*
 * Builds a metal thimble with rows of dents and a glowing sparkle of four crossed strokes.
 */
import { glow, metal } from '../studio/paint.ts';
import { ball, group, lathe, pill, type Placement } from '../studio/solids.ts';

/**
 * The 30 dents form three rows of ten. Ten steps of 0.63 make about one full turn, and each row is
 * shifted by 0.3, roughly half a step. Dent 10 starts row 1 at radius 0.565 and height 0.
 */
export const thimble = (where: Placement = {}) =>
  group(
    [
      lathe(metal('#e8eef8'), [
        [0.72, -0.8],
        [0.74, -0.66],
        [0.62, -0.6],
        [0.5, 0.5],
        [0.3, 0.78],
        [0, 0.84],
      ]),
      ...Array.from({ length: 30 }, (_, i) =>
        ball(metal('#9fb0c8'), 0.07, {
          at: [
            Math.cos(i * 0.63 + Math.floor(i / 10) * 0.3) * (0.6 - Math.floor(i / 10) * 0.035),
            -0.3 + Math.floor(i / 10) * 0.3,
            Math.sin(i * 0.63 + Math.floor(i / 10) * 0.3) * (0.6 - Math.floor(i / 10) * 0.035),
          ],
        }),
      ),
      ...[0, 1, 2, 3].map((i) =>
        pill(glow('#ffffff', 0.9), 0.05, i % 2 ? 0.5 : 0.8, { at: [0.75, 0.75, 0.3], turn: [0, 0, i * 45] }),
      ),
    ],
    where,
  );
