/*
 * Builds a ring light on a tripod as one group of solids. The legs, the pole and its joints are
 * placed in the lamp's own coordinates. The lit ring and the phone form an inner group around
 * their own centre, which is then tilted by 8 degrees and raised to 3.4 in one step.
 */
import type { Group } from 'three';
import { glow, gloss, matte } from '../studio/paint.ts';
import { ball, box, group, pill, ring, tube } from '../studio/solids.ts';

export const ringLight = (): Group => {
  const white = '#fff8ec';
  return group([
    ...[0, 1, 2].map((i) => {
      // The three legs are 120 degrees apart. The extra 0.5 radians turns the whole tripod, so the
      // first foot is at x 0.38, z 0.70.
      const angle = (i * Math.PI * 2) / 3 + 0.5;
      const [x, z] = [Math.sin(angle), Math.cos(angle)];
      return tube(
        white,
        [
          [0, 1.05, 0],
          [x * 0.8, 0.12, z * 0.8],
        ],
        0.12,
      );
    }),
    ball('#ff8a73', [0.26, 0.2, 0.26], { at: [0, 1.1, 0] }),
    pill(white, 0.12, 1.5, { at: [0, 1.72, 0] }),
    ball('#ff8a73', 0.2, { at: [0, 2.42, 0] }),
    group(
      [
        ring(gloss(white), 0.84, 0.21, { at: [0, 0, -0.07] }),
        ring(glow('#fff0b8', 1), 0.84, 0.17, { at: [0, 0, 0.08] }),
        // The phone in the middle of the ring light, with its holder.
        pill(white, 0.08, 0.8, { at: [0, -0.45, -0.02] }),
        box(gloss('#3a3164'), 0.54, 0.94, 0.12, { at: [0, 0.02, 0.04], edgeRadius: 0.055 }),
        box(glow('#ff7fb0', 0.6), 0.44, 0.8, 0.05, { at: [0, 0.02, 0.09], edgeRadius: 0.02 }),
        ball(matte('#ffffff'), [0.08, 0.08, 0.03], { at: [0, 0.08, 0.12] }),
      ],
      { at: [0, 3.4, 0.06], turn: [8, 0, 0] },
    ),
  ]);
};
