/*
 * Builds a wrecking ball with a cap and a chain of stretched balls, as one group.
 */
import { gloss, metal } from '../studio/paint.ts';
import { ball, group, type Placement } from '../studio/solids.ts';

/**
 * The chain leans: its links run from [0, 1.35] to [0.96, 4.71].
 */
export const wreckingBall = (where: Placement = {}) =>
  group(
    [
      ball(gloss('#2f3650'), 1),
      ball(metal('#8f9ab8'), [0.3, 0.2, 0.3], { at: [0, 1, 0] }),
      ...Array.from({ length: 9 }, (_, i) =>
        ball(metal('#8f9ab8'), [0.13, 0.24, 0.13], { at: [0.12 * i, 1.35 + i * 0.42, 0] }),
      ),
    ],
    where,
  );
