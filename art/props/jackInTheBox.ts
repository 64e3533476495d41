/*
 * Puts together a box with its lid tilted back, a spring, and two glowing eyes in front of a dark,
 * flattened ball at the opening.
 */
import { gloss, glow, matte, metal } from '../studio/paint.ts';
import { ball, box, group, type Placement } from '../studio/solids.ts';
import { spring } from './things.ts';

/**
 * Both pupils are shifted 0.03 towards +x from their eyes, which makes the gaze go sideways. At z
 * 0.76 they reach 0.84, past the eyes' front at 0.78.
 */
export const jackInTheBox = (where: Placement = {}) =>
  group(
    [
      box(gloss('#7a4bd8'), 1.7, 1.5, 1.7, { at: [0, 0.75, 0], edgeRadius: 0.14 }),
      ball('#ffd23f', [0.4, 0.4, 0.1], { at: [0, 0.75, 0.85] }),
      box(gloss('#ff4b6a'), 1.75, 0.2, 1.75, { at: [0, 1.75, -0.55], turn: [-44, 0, 0], edgeRadius: 0.08 }),
      spring(metal('#d5dbe8'), 0.7, { at: [0, 1.3, 0], size: [1.2, 1, 1.2] }),
      ball(glow('#ffffff', 0.2), 0.16, { at: [-0.3, 1.75, 0.62] }),
      ball(glow('#ffffff', 0.2), 0.16, { at: [0.3, 1.75, 0.62] }),
      ball('#1c1426', 0.08, { at: [-0.27, 1.74, 0.76] }),
      ball('#1c1426', 0.08, { at: [0.33, 1.74, 0.76] }),
      ball(matte('#2a1740'), [0.72, 0.4, 0.5], { at: [0, 1.62, 0.1] }),
    ],
    where,
  );
