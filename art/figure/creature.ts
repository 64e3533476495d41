import type { Group, Object3D } from 'three';
import { type Face, face } from '../studio/face.ts';
import type { Colour } from '../studio/paint.ts';
import { ball, group, type Point, tube, type Where } from '../studio/solids.ts';

export interface Limbs {
  face?: Face;
  /** The colour of arms and legs. */
  limb?: Colour;
  thick?: number;
  gloves?: Colour;
  shoes?: Colour;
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
export function creature(body: Object3D, limbs: Limbs, where: Where = {}): Group {
  const { limb = '#2b2440', thick = 0.12, shoulder = [0.8, 0, 0], hip = [0.35, -0.9, 0] } = limbs;
  const join = (from: Point, to: Point, sag: number) => {
    const middle: Point = [(from[0] + to[0]) / 2, (from[1] + to[1]) / 2 + sag, (from[2] + to[2]) / 2];
    return tube(limb, [from, middle, to], thick);
  };
  return group(
    [
      body,
      limbs.face ? face(body, limbs.face) : undefined,
      ...(limbs.hands ?? []).flatMap((hand, i) => [
        join([shoulder[0] * (i ? 1 : -1), shoulder[1], shoulder[2]], hand, -0.12),
        ball(limbs.gloves ?? limb, thick * 1.9, { at: hand }),
      ]),
      ...(limbs.feet ?? []).flatMap((foot, i) => [
        join([hip[0] * (i ? 1 : -1), hip[1], hip[2]], [foot[0], foot[1] + 0.12, foot[2]], 0),
        ball(limbs.shoes ?? limb, [thick * 2, thick * 1.4, thick * 2.9], {
          at: [foot[0], foot[1] + 0.1, foot[2] + thick],
        }),
      ]),
    ],
    where,
  );
}
