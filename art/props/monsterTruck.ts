import type { Group } from 'three';
import { type Face, face } from '../studio/face.ts';
import { darker, glow, gloss, matte, metal } from '../studio/paint.ts';
import { ball, box, group, type Point, post, type Placement } from '../studio/solids.ts';

/** A monster truck with a face, about four wide and four high, standing at height 0. It faces +z. */
export function monsterTruck(colour = '#8a3fd0', faceTraits: Face = {}, where: Placement = {}): Group {
  const cab = group([
    box(gloss(colour), 2.5, 1.15, 2.8, { at: [0, 2, 0], edgeRadius: 0.34 }),
    box(gloss(colour), 2.1, 1, 1.5, { at: [0, 2.9, -0.35], edgeRadius: 0.32 }),
  ]);
  const wheel = (at: Point) =>
    group(
      [
        post(matte('#2b2638'), 1.05, 1.05, 0.95, {
          at: [-0.47, 0, 0],
          turn: [0, 0, -90],
          edgeRadius: 0.24,
        }),
        ...Array.from({ length: 12 }, (_, i) =>
          box(matte('#3b3550'), 0.9, 0.26, 0.3, {
            at: [0, Math.cos(i * 0.5236) * 1.05, Math.sin(i * 0.5236) * 1.05],
            turn: [i * 30, 0, 0],
            edgeRadius: 0.09,
          }),
        ),
        ball(metal('#ffd23f'), [0.56, 0.45, 0.45]),
      ],
      { at },
    );
  return group(
    [
      cab,
      box(gloss('#8fdcff'), 1.7, 0.62, 0.2, { at: [0, 2.98, 0.42], turn: [-8, 0, 0], edgeRadius: 0.09 }),
      face(cab, { mood: 'angry', eyesCentre: [0, 2.1], size: 0.95, cheeks: false, ...faceTraits }),
      box(metal(), 2.3, 0.28, 0.4, { at: [0, 1.38, 1.45], edgeRadius: 0.12 }),
      ...[-1, 1].flatMap((side) => [
        wheel([side * 1.7, 1.1, 1]),
        wheel([side * 1.7, 1.1, -1.3]),
        ball(glow('#fff3b0', 0.9), 0.17, { at: [side * 0.62, 3.55, 0.1] }),
        post(metal(darker('#c9cfdd', 0.1)), 0.13, 0.17, 1.6, { at: [side * 1.2, 2.5, -1] }),
      ]),
    ],
    where,
  );
}
