import type { Object3D } from 'three';
import { figure, type FigureTraits } from '../figure/figure.ts';
import { ears } from '../figure/heads.ts';
import { type Face, face } from '../studio/face.ts';
import { gloss, glow, metal } from '../studio/paint.ts';
import { ball, group, pill, type Placement } from '../studio/solids.ts';
import { hoop } from './hoop.ts';

/** A bumper car with a ram's horns and its driver, its nose to +z. */
export const ramCar = (colour: string, faceTraits: Face, driverTraits: FigureTraits, where: Placement = {}) =>
  bumperCar(
    colour,
    faceTraits,
    driverTraits,
    group([ears('ram', colour)], { at: [0, 1.1, 0.75], size: 1.05 }),
    where,
  );

/** A bumper car with a face, its driver, and any horns. Its nose points to +z. */
export const bumperCar = (
  colour: string,
  faceTraits: Face,
  driverTraits: FigureTraits,
  horns: Object3D,
  where: Placement = {},
) => {
  const hull = group([ball(gloss(colour), [1.35, 0.85, 1.75], { at: [0, 0.95, 0] })]);
  return group(
    [
      hull,
      hoop('#2b2638', 1.35, 0.32, { at: [0, 0.5, 0], size: [1, 1, 1.25] }),
      face(hull, { eyesCentre: [0, 1.02], size: 1.05, cheeks: false, ...faceTraits }),
      horns,
      pill(metal(), 0.06, 3.4, { at: [0, 2.8, -1.5] }),
      ball(glow('#ffe27a', 1), 0.14, { at: [0, 4.5, -1.5] }),
      figure({ pose: 'ride', ...driverTraits }, { at: [0, 0.85, -0.45], size: 0.78 }),
    ],
    where,
  );
};
