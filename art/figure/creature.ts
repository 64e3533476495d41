import type { Group, Object3D } from 'three';
import { type Face, face } from '../studio/face.ts';
import type { Colour } from '../studio/paint.ts';
import { ball, group, type Point, tube, type Where } from '../studio/solids.ts';

export interface Limbs {
  face?: Face;
  /** Arms and legs; thin ones by default. */
  limb?: Colour;
  thick?: number;
  gloves?: Colour;
  shoes?: Colour;
  /** Where the arms and legs leave the body on the viewer's right. */
  shoulder?: Point;
  hip?: Point;
  /** Hands and feet, viewer's left and right; without them there are no arms or legs. */
  hands?: readonly [Point, Point];
  feet?: readonly [Point, Point];
}

/** Gives any solid a face, arms and legs: an egg, a chalk, a gourd. The body keeps its own middle. */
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
