/*
 * Combines a tilted gift with glowing stars, streaks and a dot at its upper right.
 */
import type { Group } from 'three';
import { gloss, glow, gold } from '../studio/paint.ts';
import { ball, group, pill, type Placement } from '../studio/solids.ts';
import { star } from './shapes.ts';
import { gift } from './treasures.ts';

/** A gift on its way from a viewer: it flies to the lower left and pulls sparks behind. */
export function flyingGift(colour = '#ff3d5e', ribbonColour = '#ffd34d', where: Placement = {}): Group {
  // The sparks have negative z, so they lie behind the gift's centre. The streaks get shorter,
  // 0.5, 0.4 and 0.3, as they step down to the right, and their turn of -45 degrees sets them
  // parallel to the flight.
  return group(
    [
      gift(gloss(colour), gold(ribbonColour), { turn: [14, 28, 14] }),
      star(glow('#ffe27a', 0.45), { at: [1.05, 0.62, -0.3], size: 0.2, turn: [0, 0, 12] }),
      star(glow('#ffffff', 0.5), { at: [0.75, 1.15, -0.3], size: 0.13, turn: [0, 0, -14] }),
      ...[0, 1, 2].map((i) =>
        pill(glow('#fff0b0', 0.5), 0.045, 0.5 - i * 0.1, {
          at: [0.95 + i * 0.16, 0.95 - i * 0.36, -0.5],
          turn: [0, 0, -45],
        }),
      ),
      ball(glow('#ffe27a', 0.5), 0.06, { at: [1.35, 1.05, -0.3] }),
    ],
    where,
  );
}
