import type { Group } from 'three';
import { gloss, lighter, paint } from '../studio/paint.ts';
import { roundCorners } from '../props/shapes.ts';
import {
  ball,
  group,
  createShapeFromOutline,
  type Point,
  slab,
  tube,
  type Placement,
} from '../studio/solids.ts';

export const LIME = '#b6f02c';
const LEAF = '#5fc21c';

/**
 * Zanderloop's brand mark: a zander that swims in a circle around the play button. `detail` 0 has only the
 * ring, the tail and the button, for icons of 16 pixels. 1 adds the eye, 2 the fins.
 */
export function brandMark(detail: 0 | 1 | 2 = 2, where: Placement = {}): Group {
  const scales = paint(LIME, { roughness: 0.35, lacquer: 0.8, fuzz: 0.3 });
  const radius = 1.5;
  const getPointOnCircle = (degrees: number, reach = radius, z = 0): Point => {
    const angle = (degrees * Math.PI) / 180;
    return [Math.cos(angle) * reach, Math.sin(angle) * reach, z];
  };
  // The fish's body, from its head at the upper right counter-clockwise to the tail.
  const body = Array.from({ length: 15 }, (_, i) => getPointOnCircle(52 + i * 20.5));
  const thickness = [
    0.42, 0.62, 0.66, 0.66, 0.64, 0.62, 0.59, 0.56, 0.52, 0.47, 0.42, 0.37, 0.31, 0.25, 0.19,
  ];
  const playOutline = roundCorners(
    [
      [-0.42, -0.6],
      [0.62, 0],
      [-0.42, 0.6],
    ],
    0.14,
  );
  return group(
    [
      tube(scales, body, thickness),
      ...[-1, 1].map((side) => tailFinHalf(getPointOnCircle(-22), 72 - side * 40, detail ? 0.54 : 0.64)),
      slab(gloss('#ffffff'), createShapeFromOutline(playOutline), 0.5, {
        at: [-0.06, 0, 0],
        edgeRadius: 0.2,
        size: detail ? 1.05 : 1.2,
      }),
      ...(detail ? fishEye(getPointOnCircle(72, 1.66, 0.56)) : []),
      ...(detail === 2 ? backFins(getPointOnCircle) : []),
    ],
    where,
  );
}

/** One half of the tail fin. It starts at the point and grows in the direction `degrees`. */
function tailFinHalf([x, y, z]: Point, degrees: number, length: number) {
  const angle = (degrees * Math.PI) / 180;
  const at: Point = [x + Math.cos(angle) * length * 0.8, y + Math.sin(angle) * length * 0.8, z];
  return ball(LEAF, [length, length * 0.45, 0.2], { at, turn: [0, 0, degrees] });
}

function fishEye([x, y, z]: Point) {
  return [
    ball(gloss('#ffffff'), [0.26, 0.26, 0.14], { at: [x, y, z] }),
    ball(paint('#17121f', { lacquer: 0, roughness: 0.7 }), [0.17, 0.17, 0.1], {
      at: [x + 0.05, y, z + 0.09],
    }),
    ball(paint('#ffffff', { glow: 0.5 }), 0.055, { at: [x + 0.11, y + 0.07, z + 0.18] }),
  ];
}

function backFins(getPointOnCircle: (degrees: number, reach?: number, z?: number) => Point) {
  return [
    ...[118, 138, 158].map((angle, i) =>
      ball(LEAF, [0.34 - i * 0.05, 0.2, 0.13], {
        at: getPointOnCircle(angle, 2.16 - i * 0.02),
        turn: [0, 0, angle + 20],
      }),
    ),
    ball(lighter(LEAF, 0.15), [0.34, 0.17, 0.1], { at: getPointOnCircle(112, 1.32, 0.6), turn: [0, 0, 160] }),
  ];
}
