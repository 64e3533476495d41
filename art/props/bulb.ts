/*
 * Builds a light bulb from a glowing ball, with a metal cap and a collar ring below it.
 */
import { glow, metal } from '../studio/paint.ts';
import { ball, group, post, ring, type Placement } from '../studio/solids.ts';

export const bulb = (where: Placement = {}) =>
  group(
    [
      ball(glow('#fff0a0', 0.8), 0.5),
      post(metal('#c9d0e0'), 0.22, 0.28, 0.36, { at: [0, -0.72, 0] }),
      ring(metal('#9aa4bc'), 0.26, 0.05, { at: [0, -0.55, 0], turn: [90, 0, 0] }),
    ],
    where,
  );
