import { type Body, createHeadWeights, mix } from './body.ts';
import type { Vector } from './human.ts';
import { createSurface, type Triangle } from './mesh.ts';
import type { PresenterModel } from './model.ts';
import { toLinear } from './paint.ts';
import { cross, add, normalize } from './vectors.ts';

/** Half the width and height of a lens, and the radius of the wire, in decimetres. */
const RIM = { wide: 0.25, high: 0.178, thick: 0.0145 };
/** How many points a cross section of the wire has. */
const ROUND = 8;
const FULL = 2 * Math.PI;

/** Adds glasses: two rims in front of the eyes, a bridge over the nose, and temples to the ears. */
export async function addGlasses(model: PresenterModel, { points, joints }: Body, colour: readonly number[]) {
  const [aside, eyes] = joints['eye.L'];
  const [middle, out] = [eyes - 0.05, aside + 0.015];
  /** Returns the highest z of the skin near a place. */
  const getSkinFront = (x: number, y: number, reach: number) => {
    let front = -Infinity;
    for (let i = 0; i < points.length; i += 3)
      if (Math.abs(points[i] - x) < reach && Math.abs(points[i + 1] - y) < reach)
        front = Math.max(front, points[i + 2]);
    return front;
  };
  const front = getSkinFront(aside, eyes, 0.2) + 0.06;
  const frame = createFrame();
  for (const side of [-1, 1]) {
    const getRimPoint = (angle: number): Vector => {
      const [c, s] = [Math.cos(angle), Math.sin(angle)];
      // The lenses are rounder at the bottom than at the top.
      const power = s > 0 ? 0.72 : 0.86;
      const x = Math.sign(c) * Math.abs(c) ** power * RIM.wide;
      const y = Math.sign(s) * Math.abs(s) ** power * RIM.high;
      return [side * (out + x), middle + y, front - 0.22 * x - 0.25 * Math.max(0, x) ** 2 - 0.08 * y];
    };
    frame.wire(
      Array.from({ length: 40 }, (_, i) => getRimPoint((i / 40) * FULL)),
      true,
    );
    const [hinge, ear] = [getRimPoint(0.45), [side * 0.74, eyes + 0.03, 0.3]];
    frame.wire(
      [0, 0.08, 0.4, 1].map((part) => [
        mix(hinge[0], ear[0], part ** 0.6),
        mix(hinge[1], ear[1], part),
        mix(hinge[2], ear[2], part),
      ]),
    );
  }
  const nose = Math.max(getSkinFront(0, middle + 0.08, 0.05) + 0.02, front + 0.05);
  frame.wire(
    [-1, -0.5, 0, 0.5, 1].map((part) => [
      part * (out - RIM.wide + 0.01),
      middle + 0.06 + 0.03 * (1 - part * part),
      nose - 0.02 * part * part,
    ]),
  );
  const piece = frame.finish();
  model.addMesh('glasses', {
    ...piece,
    shares: createHeadWeights(piece.points.length / 3),
    isLit: true,
    materials: [await model.addPlainMaterial('glasses', toLinear(colour))],
  });
}

function createFrame() {
  const points: number[] = [];
  const triangles: Triangle[] = [];
  return {
    wire(places: readonly Vector[], isClosed = false) {
      const first = points.length / 3;
      const { length } = places;
      const next = (i: number) => (isClosed ? (i + length) % length : Math.min(length - 1, Math.max(0, i)));
      for (const [i, place] of places.entries()) {
        const [before, after] = [places[next(i - 1)], places[next(i + 1)]];
        const along = normalize(add(after, before, -1));
        const up = normalize(cross(along, Math.abs(along[2]) > 0.9 ? [1, 0, 0] : [0, 0, 1]));
        const across = cross(up, along);
        for (let k = 0; k < ROUND; k++) {
          const [c, s] = [Math.cos((k / ROUND) * FULL), Math.sin((k / ROUND) * FULL)];
          points.push(...add(add(place, up, RIM.thick * c), across, RIM.thick * s));
          if (next(i + 1) === i) continue;
          const at = (ring: number, by: number) => first + ring * ROUND + ((k + by) % ROUND);
          triangles.push([at(i, 0), at(next(i + 1), 0), at(i, 1)]);
          triangles.push([at(i, 1), at(next(i + 1), 0), at(next(i + 1), 1)]);
        }
      }
    },
    finish: () => createSurface(Float64Array.from(points), triangles),
  };
}
