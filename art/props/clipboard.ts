import type { Group } from 'three';
import { type Colour, gloss, matte, metal } from '../studio/paint.ts';
import { box, group, pill, type Placement } from '../studio/solids.ts';

/** An inspector's clipboard. The red cross on its list stands for a failed inspection. */
export const clipboard = (colour: Colour = '#c98a4a', where: Placement = {}): Group =>
  group(
    [
      box(gloss(colour), 2.6, 3.4, 0.32, { edgeRadius: 0.15 }),
      box(matte('#fffaf0'), 2.15, 2.8, 0.2, { at: [0, -0.1, 0.14], edgeRadius: 0.08 }),
      box(metal('#dbe3f2'), 1.25, 0.5, 0.4, { at: [0, 1.5, 0.2], edgeRadius: 0.14 }),
      ...[45, -45].map((turn) =>
        pill(gloss('#ff2f3f'), 0.24, 1.9, { at: [0, -0.15, 0.36], turn: [0, 0, turn] }),
      ),
    ],
    where,
  );
