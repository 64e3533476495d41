/*
 * Fits a face to a plain ball and adds a small pale highlight at the upper left.
 */
import type { Group } from 'three';
import { type Face, face } from '../studio/face.ts';
import { gloss, lighter } from '../studio/paint.ts';
import { ball, group, type Placement } from '../studio/solids.ts';

/** A shiny ball with a face, one unit in radius. */
export function rubberBall(colour: string, faceTraits: Face = {}, where: Placement = {}): Group {
  const body = group([ball(gloss(colour), 1)]);
  // The highlight stays out of `body`, so `face` is given the bare ball.
  return group(
    [
      body,
      face(body, { size: 1.05, ...faceTraits }),
      ball(lighter(colour, 0.7), [0.2, 0.12, 0.06], { at: [-0.42, 0.72, 0.5], turn: [-40, -20, 24] }),
    ],
    where,
  );
}
