/*
 * Sets eight flattened balls in a circle as ribs, then adds a stem and, only if traits are passed,
 * a face fitted to the ribs.
 */
import { type Face, face } from '../studio/face.ts';
import { gloss } from '../studio/paint.ts';
import { ball, group, post, type Placement } from '../studio/solids.ts';

/** A pumpkin at height 0, two units wide and one and a half high. */
export const pumpkin = (faceTraits: Face | undefined, where: Placement = {}) => {
  // The step of 0.785 radians is about 45 degrees, which keeps each rib's turn in line with its
  // position.
  const body = group(
    Array.from({ length: 8 }, (_, i) =>
      ball(gloss(i % 2 ? '#ff8a1f' : '#ff9d3a'), [0.42, 0.72, 0.55], {
        at: [Math.sin(i * 0.785) * 0.5, 0.7, Math.cos(i * 0.785) * 0.5],
        turn: [0, i * 45, 0],
      }),
    ),
  );
  return group(
    [
      body,
      post('#4f9d3a', 0.13, 0.1, 0.42, { at: [0, 1.3, 0], turn: [0, 0, -14] }),
      faceTraits ? face(body, { eyesCentre: [0, 0.78], size: 0.75, ...faceTraits }) : undefined,
    ],
    where,
  );
};
