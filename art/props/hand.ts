import type { Group } from 'three';
import { type Colour, skin } from '../studio/paint.ts';
import { box, group, pill, post, type Placement } from '../studio/solids.ts';

/**
 * An open hand with a radius of about one and a half units. Its palm faces +z, its fingers point upwards.
 * With `sleeveColour`, it has a cuff.
 */
export function hand(colour: Colour = skin('#ffcfa8'), sleeveColour?: Colour, where: Placement = {}): Group {
  return group(
    [
      box(colour, 1.5, 1.4, 0.6, { at: [0, -0.1, 0], edgeRadius: 0.28 }),
      ...[1.05, 1.3, 1.22, 0.95].map((length, i) =>
        pill(colour, 0.22, length + 0.3, {
          at: [-0.57 + i * 0.38, 0.55 + length / 2, 0],
          turn: [0, 0, 9 - i * 6],
        }),
      ),
      pill(colour, 0.24, 1.25, { at: [0.98, 0.1, 0.1], turn: [0, 0, -42] }),
      pill(colour, 0.45, 1.4, { at: [0, -0.95, 0], size: [1, 1, 0.7] }),
      sleeveColour
        ? post(sleeveColour, 0.72, 0.62, 0.75, { at: [0, -1.85, 0], edgeRadius: 0.16 })
        : undefined,
    ],
    where,
  );
}
