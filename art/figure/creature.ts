import type { Group, Object3D } from 'three';
import { type Face, face } from '../studio/face.ts';
import type { Colour } from '../studio/paint.ts';
import { ball, group, type Point, tube, type Placement } from '../studio/solids.ts';

export interface Limbs {
  face?: Face;
  /** The colour of arms and legs. */
  limbColour?: Colour;
  limbThickness?: number;
  gloveColour?: Colour;
  shoeColour?: Colour;
  /** Where the right arm and leg start, as seen by the viewer. The left ones are mirrored. */
  shoulder?: Point;
  hip?: Point;
  /**
   * The positions of both hands and feet: first the left one, as seen by the viewer. Without `hands` there
   * are no arms, without `feet` no legs.
   */
  hands?: readonly [Point, Point];
  feet?: readonly [Point, Point];
}

/**
 * Turns any thing into a character with a face, arms and legs, such as an egg or a piece of chalk. The
 * positions are relative to the thing's own centre.
 */
export function creature(body: Object3D, limbs: Limbs, where: Placement = {}): Group {
  const {
    limbColour = '#2b2440',
    limbThickness = 0.12,
    shoulder = [0.8, 0, 0],
    hip = [0.35, -0.9, 0],
  } = limbs;
  const createLimb = (from: Point, to: Point, sag: number) => {
    const middle: Point = [(from[0] + to[0]) / 2, (from[1] + to[1]) / 2 + sag, (from[2] + to[2]) / 2];
    return tube(limbColour, [from, middle, to], limbThickness);
  };
  return group(
    [
      body,
      limbs.face ? face(body, limbs.face) : undefined,
      ...(limbs.hands ?? []).flatMap((hand, i) => [
        createLimb([shoulder[0] * (i ? 1 : -1), shoulder[1], shoulder[2]], hand, -0.12),
        ball(limbs.gloveColour ?? limbColour, limbThickness * 1.9, { at: hand }),
      ]),
      ...(limbs.feet ?? []).flatMap((foot, i) => [
        createLimb([hip[0] * (i ? 1 : -1), hip[1], hip[2]], [foot[0], foot[1] + 0.12, foot[2]], 0),
        ball(limbs.shoeColour ?? limbColour, [limbThickness * 2, limbThickness * 1.4, limbThickness * 2.9], {
          at: [foot[0], foot[1] + 0.1, foot[2] + limbThickness],
        }),
      ]),
    ],
    where,
  );
}
