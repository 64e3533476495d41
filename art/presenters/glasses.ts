/*
 * Builds a pair of glasses out of round wire and adds it to the model as one mesh. `addGlasses`
 * places everything relative to the left eye's joint and the skin around it, then bends each path
 * from simple formulas. `createFrame` turns each path into a tube and gathers all tubes in shared
 * lists, so `finish` has to come after the last `addWire`. The finished surface gets head bone
 * weights, one for each of its points, and a plain material.
 */
import { type Body, createHeadBoneWeights, mix } from './body.ts';
import type { Vector } from './human.ts';
import { createSurface, type Triangle } from './mesh.ts';
import type { PresenterModel } from './model.ts';
import { convertSrgbToLinear } from './paint.ts';
import { cross, add, normalize } from './vectors.ts';

/** Half the width and height of a lens, and the radius of the wire, in decimetres. */
const RIM = { wide: 0.25, high: 0.178, thick: 0.0145 };
/** How many points a cross section of the wire has. */
const ROUND = 8;
const FULL = 2 * Math.PI;

/** Adds glasses: two rims in front of the eyes, a bridge over the nose, and temples to the ears. */
export async function addGlasses(
  presenterModel: PresenterModel,
  { points, joints }: Body,
  colour: readonly number[],
) {
  const [eyeX, eyeY] = joints['eye.L'];
  const [lensY, lensX] = [eyeY - 0.05, eyeX + 0.015];
  /** Returns the highest z of the skin near a place. */
  const getSkinFront = (x: number, y: number, radius: number) => {
    // With no point in the square the result stays `-Infinity`. At the nose, `Math.max` then falls
    // back to the lens depth, but `lensZ` needs at least one point near the eye.
    let highestZ = -Infinity;
    for (let i = 0; i < points.length; i += 3)
      if (Math.abs(points[i] - x) < radius && Math.abs(points[i + 1] - y) < radius)
        highestZ = Math.max(highestZ, points[i + 2]);
    return highestZ;
  };
  const lensZ = getSkinFront(eyeX, eyeY, 0.2) + 0.06;
  const frame = createFrame();
  for (const side of [-1, 1]) {
    const getRimPoint = (angle: number): Vector => {
      const [c, s] = [Math.cos(angle), Math.sin(angle)];
      // The lenses are rounder at the bottom than at the top.
      const power = s > 0 ? 0.72 : 0.86;
      // Powers below 1 push the ellipse out towards a rectangle: at 45 degrees, 0.707 becomes 0.78
      // with 0.72, but 0.74 with 0.86. The sign is taken off first, because a negative number to
      // such a power is NaN.
      const x = Math.sign(c) * Math.abs(c) ** power * RIM.wide;
      const y = Math.sign(s) * Math.abs(s) ** power * RIM.high;
      // Positive `x` points away from the nose on both sides, since `side` mirrors only the
      // result. The outer edge (x = 0.25) lies about 0.07 further back than the lens centre, so
      // the rim follows the face.
      return [side * (lensX + x), lensY + y, lensZ - 0.22 * x - 0.25 * Math.max(0, x) ** 2 - 0.08 * y];
    };
    frame.addWire(
      Array.from({ length: 40 }, (_, i) => getRimPoint((i / 40) * FULL)),
      true,
    );
    const [hinge, ear] = [getRimPoint(0.45), [side * 0.74, eyeY + 0.03, 0.3]];
    // The power 0.6 moves the temple outwards sooner than backwards: at a share of 0.08 it has
    // covered 22% of the width but 8% of the depth.
    frame.addWire(
      [0, 0.08, 0.4, 1].map((share) => [
        mix(hinge[0], ear[0], share ** 0.6),
        mix(hinge[1], ear[1], share),
        mix(hinge[2], ear[2], share),
      ]),
    );
  }
  const noseZ = Math.max(getSkinFront(0, lensY + 0.08, 0.05) + 0.02, lensZ + 0.05);
  frame.addWire(
    [-1, -0.5, 0, 0.5, 1].map((share) => [
      share * (lensX - RIM.wide + 0.01),
      lensY + 0.06 + 0.03 * (1 - share * share),
      noseZ - 0.02 * share * share,
    ]),
  );
  const frameSurface = frame.finish();
  presenterModel.addMesh('glasses', {
    ...frameSurface,
    boneWeights: createHeadBoneWeights(frameSurface.points.length / 3),
    hasBakedLight: true,
    materials: [await presenterModel.addPlainMaterial('glasses', convertSrgbToLinear(colour))],
  });
}

function createFrame() {
  const points: number[] = [];
  const triangles: Triangle[] = [];
  return {
    addWire(path: readonly Vector[], isClosed = false) {
      const firstPoint = points.length / 3;
      const { length } = path;
      // A closed wire wraps around to its other end. An open one repeats its end point, so the
      // direction there comes from a single neighbour.
      const limitIndex = (i: number) =>
        isClosed ? (i + length) % length : Math.min(length - 1, Math.max(0, i));
      for (const [i, point] of path.entries()) {
        const [previousPoint, nextPoint] = [path[limitIndex(i - 1)], path[limitIndex(i + 1)]];
        const along = normalize(add(nextPoint, previousPoint, -1));
        // The cross product shrinks to nothing if both vectors are parallel, so a wire that runs
        // nearly along z is measured against x instead.
        const up = normalize(cross(along, Math.abs(along[2]) > 0.9 ? [1, 0, 0] : [0, 0, 1]));
        const across = cross(up, along);
        for (let k = 0; k < ROUND; k++) {
          const [c, s] = [Math.cos((k / ROUND) * FULL), Math.sin((k / ROUND) * FULL)];
          points.push(...add(add(point, up, RIM.thick * c), across, RIM.thick * s));
          // The last ring of an open wire has no successor, so it adds points but no triangles,
          // and the tube's ends stay open.
          if (limitIndex(i + 1) === i) continue;
          const getWirePoint = (ring: number, step: number) =>
            firstPoint + ring * ROUND + ((k + step) % ROUND);
          triangles.push([getWirePoint(i, 0), getWirePoint(limitIndex(i + 1), 0), getWirePoint(i, 1)]);
          triangles.push([
            getWirePoint(i, 1),
            getWirePoint(limitIndex(i + 1), 0),
            getWirePoint(limitIndex(i + 1), 1),
          ]);
        }
      }
    },
    finish: () => createSurface(Float64Array.from(points), triangles),
  };
}
