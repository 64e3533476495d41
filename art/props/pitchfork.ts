/*
 * Joins a handle, three prongs and a crossbar into one group, built once when the module loads.
 */
import { matte, metal } from '../studio/paint.ts';
import { group, pill } from '../studio/solids.ts';

export const pitchfork = group([
  pill(matte('#a8703f'), 0.1, 2.6),
  ...[-0.3, 0, 0.3].map((x) => pill(metal(), 0.07, 0.9, { at: [x, 1.75, 0] })),
  pill(metal(), 0.08, 0.8, { at: [0, 1.35, 0], turn: [0, 0, 90] }),
]);
