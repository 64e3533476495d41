import type { Group, Object3D } from 'three';
import { type Colour, gloss, matte } from '../studio/paint.ts';
import { box, group, pill, post, type Placement } from '../studio/solids.ts';
import { wheel } from './machines.ts';

/** A wheelbarrow, 4 long, with its wheel towards +x. `load` lies at the origin. */
export const wheelbarrow = (colour: Colour = '#2f9bff', load?: Object3D, where: Placement = {}): Group =>
  group(
    [
      post(gloss(colour), 0.85, 1.35, 1, {
        at: [0, -1.05, 0],
        sides: 4,
        turn: [0, 45, 0],
        size: [1.15, 1, 0.95],
        edgeRadius: 0.14,
      }),
      box(gloss(colour), 2.5, 0.24, 1.9, { at: [0, -0.12, 0], edgeRadius: 0.1 }),
      ...[-0.75, 0.75].map((z) =>
        pill(matte('#c98a4a'), 0.15, 3.2, { at: [-1, -0.75, z], turn: [0, 0, 78] }),
      ),
      group([wheel(0.6, 0.4, '#ffd23f')], { at: [1.35, -1.3, 0], turn: [0, 90, 0] }),
      pill(matte('#c98a4a'), 0.14, 1, { at: [-0.7, -1.45, 0.6] }),
      load,
    ],
    where,
  );
