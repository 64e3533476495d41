import { face } from '../studio/face.ts';
import { darker, gloss } from '../studio/paint.ts';
import { ball, group, pill, type Placement } from '../studio/solids.ts';

/** A pickled cucumber with a face. It stands upright around the origin and is three units high. */
export const pickle = (where: Placement = {}) => {
  const body = group([pill(gloss('#6fbe3a'), 0.85, 3.2)]);
  return group(
    [
      body,
      face(body, { mood: 'wow', eyesCentre: [0, 0.5], size: 0.85 }),
      ...Array.from({ length: 9 }, (_, i) =>
        ball(gloss(darker('#6fbe3a', 0.14)), 0.13, {
          at: [Math.sin(i * 2.2) * 0.7, -1 + (i % 4) * 0.36, Math.abs(Math.cos(i * 2.2)) * 0.5 + 0.3],
        }),
      ),
    ],
    where,
  );
};
