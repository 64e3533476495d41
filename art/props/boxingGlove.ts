import type { Group } from 'three';
import { type Colour, gloss, metal } from '../studio/paint.ts';
import { ball, group, post, type Placement } from '../studio/solids.ts';
import { spring } from './things.ts';

/**
 * A boxing glove that punches towards +x, with a radius of one unit. Behind it are a spring and a plate,
 * unless `springLength` is 0.
 */
export function boxingGlove(colour: Colour = '#ff2f3f', springLength = 2.6, where: Placement = {}): Group {
  const leather = gloss(colour);
  return group(
    [
      ball(leather, [1.05, 0.86, 0.82], { at: [0.15, 0.12, 0] }),
      ball(leather, [0.52, 0.32, 0.34], { at: [0.1, -0.35, 0.62], turn: [0, 0, 12] }),
      post('#ffffff', 0.52, 0.62, 0.5, { at: [-0.75, 0, 0], turn: [0, 0, 90], edgeRadius: 0.12 }),
      springLength > 0
        ? spring(metal('#d5dbe8'), springLength - 1.1, {
            at: [-springLength, 0, 0],
            turn: [0, 0, -90],
            size: [1.25, 1, 1.25],
          })
        : undefined,
      springLength > 0
        ? post(metal('#8f9ab8'), 0.85, 0.85, 0.3, {
            at: [-springLength - 0.2, 0, 0],
            turn: [0, 0, -90],
            edgeRadius: 0.1,
          })
        : undefined,
    ],
    where,
  );
}
