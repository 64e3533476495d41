import { type Face, face } from '../studio/face.ts';
import { metal } from '../studio/paint.ts';
import { group, post, type Where } from '../studio/solids.ts';

/** A fat nail standing out of the floor; the near ones have faces. */
export const nail = (high: number, where: Where = {}, mood?: Face) => {
  const shaft = group([post(metal('#cdd7e6'), 0.34, 0.34, high, { round: 0.05 })]);
  return group(
    [
      shaft,
      post(metal('#b3bfd2'), 0.72, 0.72, 0.3, { at: [0, high - 0.1, 0], round: 0.12 }),
      mood
        ? face(shaft, { at: [0, high * 0.62], size: 0.5, gap: 0.9, cheeks: '#ff9a8a', ...mood })
        : undefined,
    ],
    where,
  );
};
