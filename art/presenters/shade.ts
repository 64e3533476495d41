/*
 * Computes soft shadows by looking at the scene from many directions. For each direction, the
 * blockers' triangles are drawn into one shared depth map, which has to be cleared first and
 * complete before the receivers are compared with it. Each receiver point adds up the light it
 * could get and the light that gets through, and the result is the ratio of both.
 */
import type { Field, Place } from './human.ts';
import type { Surface } from './mesh.ts';

const VIEWS = 90;
const SIZE = 360;
/** What lies so near doesn't stand in the way: the thing itself. In decimetres */
const BIAS = 0.035;

/** How much of the light around reaches each point, 0 to 1: what stands in its way is drawn from many sides. */
export function lightOn(
  receivers: readonly Surface[],
  blockers: readonly Surface[],
  { centre, reach }: { centre: Place; reach: number },
): Field[] {
  const sums = receivers.map(({ points }) => ({
    got: new Float64Array(points.length / 3),
    all: new Float64Array(points.length / 3),
  }));
  const depth = new Float32Array(SIZE * SIZE);
  const scale = SIZE / (2 * reach);
  for (let view = 0; view < VIEWS; view++) {
    // Equal steps in height spread the views evenly over the sphere. The half step keeps `up` off
    // 1 and -1, so `flat` is never 0 in the divisions below. Views 0 to 78 pass the next check;
    // the steepest ones from below are left out.
    const up = 1 - (2 * (view + 0.5)) / VIEWS;
    if (up < -0.75) continue;
    const flat = Math.sqrt(1 - up * up);
    const angle = view * 2.399963;
    const [dx, dy, dz] = [flat * Math.cos(angle), up, flat * Math.sin(angle)];
    // Most of it comes from the front, and from above.
    const strength = 0.45 + 0.35 * up + 1.6 * Math.max(0, dz);
    // Two axes at right angles to the view direction and to each other: the depth map's columns
    // and rows.
    const [sx, sz] = [dz / flat, -dx / flat];
    const [tx, ty, tz] = [dy * sz, dz * sx - dx * sz, -dy * sx];
    // Returns column, row and depth. A larger depth is nearer to where the light comes from.
    const seen = (points: ArrayLike<number>, i: number): Place => {
      const [x, y, z] = [
        points[3 * i] - centre[0],
        points[3 * i + 1] - centre[1],
        points[3 * i + 2] - centre[2],
      ];
      return [
        (x * sx + z * sz) * scale + SIZE / 2,
        (x * tx + y * ty + z * tz) * scale + SIZE / 2,
        x * dx + y * dy + z * dz,
      ];
    };
    depth.fill(-Infinity);
    for (const { points, triangles } of blockers) {
      const flattened = new Float32Array(points.length);
      for (let i = 0; i < points.length / 3; i++) flattened.set(seen(points, i), 3 * i);
      for (const [a, b, c] of triangles) draw(flattened, 3 * a, 3 * b, 3 * c, depth);
    }
    receivers.forEach(({ points, normals }, at) => {
      const { got, all } = sums[at];
      for (let i = 0; i < got.length; i++) {
        const facing = normals[3 * i] * dx + normals[3 * i + 1] * dy + normals[3 * i + 2] * dz;
        if (facing <= 0.02) continue;
        const [x, y, z] = seen(points, i);
        all[i] += facing * strength;
        // An index outside the map reads undefined. The negated comparison then counts the point
        // as lit.
        if (!(depth[Math.round(y) * SIZE + Math.round(x)] > z + BIAS)) got[i] += facing * strength;
      }
    });
  }
  // A point that faces none of the views gets 0 instead of NaN.
  return sums.map(({ got, all }) => got.map((light, i) => (all[i] ? light / all[i] : 0)));
}

function draw(p: Float32Array, a: number, b: number, c: number, depth: Float32Array) {
  const [ax, ay, az] = [p[a], p[a + 1], p[a + 2]];
  const [bx, by, bz] = [p[b], p[b + 1], p[b + 2]];
  const [cx, cy, cz] = [p[c], p[c + 1], p[c + 2]];
  // Twice the triangle's area, negative for one winding. Dividing by it below cancels the sign, so
  // both windings are drawn.
  const area = (bx - ax) * (cy - ay) - (by - ay) * (cx - ax);
  if (!area) return;
  const [left, right] = [
    Math.max(0, Math.ceil(Math.min(ax, bx, cx))),
    Math.min(SIZE - 1, Math.max(ax, bx, cx)),
  ];
  const [low, high] = [
    Math.max(0, Math.ceil(Math.min(ay, by, cy))),
    Math.min(SIZE - 1, Math.max(ay, by, cy)),
  ];
  for (let y = low; y <= high; y++)
    for (let x = left; x <= right; x++) {
      // `u` and `v` are the shares of corners b and c at this pixel; a has the rest. Outside the
      // triangle, one of the three is negative.
      const u = ((x - ax) * (cy - ay) - (y - ay) * (cx - ax)) / area;
      const v = ((bx - ax) * (y - ay) - (by - ay) * (x - ax)) / area;
      if (u < 0 || v < 0 || u + v > 1) continue;
      const z = az + u * (bz - az) + v * (cz - az);
      if (z > depth[y * SIZE + x]) depth[y * SIZE + x] = z;
    }
}
