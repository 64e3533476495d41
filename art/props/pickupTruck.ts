/*
 * Bonnet and cab are grouped first so that `face` can take that shape as its base; the bed,
 * wheels, lamps and optional load are then assembled around it under one placement. Parts that
 * come in pairs are drawn once per `side`, -1 and 1, which mirrors them across x.
 */
import type { Group, Object3D } from 'three';
import { type Face, face } from '../studio/face.ts';
import { gloss, glow, metal } from '../studio/paint.ts';
import { ball, box, group, type Placement } from '../studio/solids.ts';
import { wheel } from './machines.ts';

/** A round pickup truck with a face, 4.6 long, driving towards +z; `load` stands on its bed. */
export function pickupTruck(
  colour: string,
  faceTraits: Face = {},
  load?: Object3D,
  where: Placement = {},
): Group {
  const front = group([
    box(gloss(colour), 2.3, 1.2, 1.6, { at: [0, 1.25, 1.55], edgeRadius: 0.48 }),
    box(gloss(colour), 2.2, 1.7, 1.4, { at: [0, 2, 0.35], edgeRadius: 0.46 }),
  ]);
  // `faceTraits` is spread last, so a caller's `eyesCentre` or `size` replaces the default. The
  // load's height is the top of the bed: 0.95 + 0.4 / 2 = 1.15.
  return group(
    [
      front,
      box(gloss('#8fdcff'), 1.65, 0.72, 0.2, { at: [0, 2.32, 1], turn: [-10, 0, 0], edgeRadius: 0.09 }),
      face(front, { eyesCentre: [0, 1.42], size: 0.95, ...faceTraits }),
      box(gloss(colour), 2.2, 0.4, 2.4, { at: [0, 0.95, -1.3], edgeRadius: 0.16 }),
      ...[-1, 1].flatMap((side) => [
        box(gloss(colour), 0.26, 0.95, 2.4, { at: [side * 1, 1.4, -1.35], edgeRadius: 0.12 }),
        box(gloss('#8fdcff'), 0.14, 0.7, 0.75, { at: [side * 1.08, 2.25, 0.3], edgeRadius: 0.06 }),
        wheel(0.58, 0.5, '#ffffff', { at: [side * 1.08, 0.58, 1.5] }),
        wheel(0.58, 0.5, '#ffffff', { at: [side * 1.08, 0.58, -1.5] }),
        ball(glow('#fff3b0', 0.7), [0.2, 0.2, 0.1], { at: [side * 0.85, 1.05, 2.36] }),
      ]),
      box(metal(), 2.3, 0.26, 0.24, { at: [0, 0.68, 2.36], edgeRadius: 0.1 }),
      load ? group([load], { at: [0, 1.15, -1.35] }) : undefined,
    ],
    where,
  );
}
