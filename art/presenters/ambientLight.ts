/*
 * Bakes soft shadows into one value per point. For each direction of light, all blockers are first
 * drawn into a shared depth map, and only then are the receivers tested against it, while two sums
 * per point grow over the directions. The result is the ratio of these sums, so a receiver shades
 * itself only if it is also among the blockers.
 */
import type { PointValues, Vector } from './human.ts';
import type { Surface } from './mesh.ts';

/**
 * Directions with a height below -0.75 are skipped, so 79 of the 90 count.
 */
const VIEW_COUNT = 90;
const DEPTH_MAP_SIZE = 360;
/** Things closer than this don't throw shadows: otherwise a surface would shade itself. In decimetres. */
const MIN_BLOCKER_DISTANCE = 0.035;

/**
 * Computes how much of the surrounding light reaches each point of the receivers, from 0 to 1. For many
 * directions, it draws the blockers into a depth map and tests which points are hidden.
 */
export function computeAmbientLight(
  receivers: readonly Surface[],
  blockers: readonly Surface[],
  { centre, radius }: { centre: Vector; radius: number },
): PointValues[] {
  const sums = receivers.map(({ points }) => ({
    receivedLight: new Float64Array(points.length / 3),
    possibleLight: new Float64Array(points.length / 3),
  }));
  // One map serves all directions, so it must be cleared before each.
  const depth = new Float32Array(DEPTH_MAP_SIZE * DEPTH_MAP_SIZE);
  const scale = DEPTH_MAP_SIZE / (2 * radius);
  for (let directionIndex = 0; directionIndex < VIEW_COUNT; directionIndex++) {
    // Heights run evenly from 0.989 down to -0.989. They never reach 1 or -1, so
    // `horizontalLength` is never 0 in the divisions below.
    const height = 1 - (2 * (directionIndex + 0.5)) / VIEW_COUNT;
    if (height < -0.75) continue;
    const horizontalLength = Math.sqrt(1 - height * height);
    const angle = directionIndex * 2.399963;
    const [dx, dy, dz] = [horizontalLength * Math.cos(angle), height, horizontalLength * Math.sin(angle)];
    // Most light comes from the front and from above.
    const strength = 0.45 + 0.35 * height + 1.6 * Math.max(0, dz);
    // Two unit vectors at right angles to the direction and to each other: they span the map.
    const [sx, sz] = [dz / horizontalLength, -dx / horizontalLength];
    const [tx, ty, tz] = [dy * sz, dz * sx - dx * sz, -dy * sx];
    // Returns the column, the row and the distance towards the light, where larger is nearer.
    // `centre` lands on cell 180, and `radius` must enclose the points for them to fit the map.
    const project = (points: ArrayLike<number>, i: number): Vector => {
      const [x, y, z] = [
        points[3 * i] - centre[0],
        points[3 * i + 1] - centre[1],
        points[3 * i + 2] - centre[2],
      ];
      return [
        (x * sx + z * sz) * scale + DEPTH_MAP_SIZE / 2,
        (x * tx + y * ty + z * tz) * scale + DEPTH_MAP_SIZE / 2,
        x * dx + y * dy + z * dz,
      ];
    };
    depth.fill(-Infinity);
    for (const { points, triangles } of blockers) {
      const flattened = new Float32Array(points.length);
      for (let i = 0; i < points.length / 3; i++) flattened.set(project(points, i), 3 * i);
      for (const [a, b, c] of triangles) drawDepth(flattened, 3 * a, 3 * b, 3 * c, depth);
    }
    receivers.forEach(({ points, normals }, receiverIndex) => {
      const { receivedLight, possibleLight } = sums[receiverIndex];
      for (let i = 0; i < receivedLight.length; i++) {
        const facing = normals[3 * i] * dx + normals[3 * i + 1] * dy + normals[3 * i + 2] * dz;
        // Points that face away count in neither sum, so they don't darken the result.
        if (facing <= 0.02) continue;
        const [x, y, z] = project(points, i);
        possibleLight[i] += facing * strength;
        // An empty cell holds -Infinity and an index outside the array gives undefined. Both make
        // the comparison false, so the point counts as lit.
        if (!(depth[Math.round(y) * DEPTH_MAP_SIZE + Math.round(x)] > z + MIN_BLOCKER_DISTANCE))
          receivedLight[i] += facing * strength;
      }
    });
  }
  // A point that faced none of the directions has no possible light and gets 0 instead of NaN.
  return sums.map(({ receivedLight, possibleLight }) =>
    receivedLight.map((light, i) => (possibleLight[i] ? light / possibleLight[i] : 0)),
  );
}

function drawDepth(points: Float32Array, a: number, b: number, c: number, depth: Float32Array) {
  const [ax, ay, az] = [points[a], points[a + 1], points[a + 2]];
  const [bx, by, bz] = [points[b], points[b + 1], points[b + 2]];
  const [cx, cy, cz] = [points[c], points[c + 1], points[c + 2]];
  const area = (bx - ax) * (cy - ay) - (by - ay) * (cx - ax);
  // A triangle seen edge-on covers no cells, and its area would be a zero divisor.
  if (!area) return;
  const [left, right] = [
    Math.max(0, Math.ceil(Math.min(ax, bx, cx))),
    Math.min(DEPTH_MAP_SIZE - 1, Math.max(ax, bx, cx)),
  ];
  const [low, high] = [
    Math.max(0, Math.ceil(Math.min(ay, by, cy))),
    Math.min(DEPTH_MAP_SIZE - 1, Math.max(ay, by, cy)),
  ];
  for (let y = low; y <= high; y++)
    for (let x = left; x <= right; x++) {
      // The shares of corners b and c. With corners (0, 0), (4, 0) and (0, 4), cell (1, 1) gets 4
      // / 16 = 0.25 for both, which leaves 0.5 for a. The signed area cancels out, so both
      // windings work.
      const u = ((x - ax) * (cy - ay) - (y - ay) * (cx - ax)) / area;
      const v = ((bx - ax) * (y - ay) - (by - ay) * (x - ax)) / area;
      if (u < 0 || v < 0 || u + v > 1) continue;
      const z = az + u * (bz - az) + v * (cz - az);
      if (z > depth[y * DEPTH_MAP_SIZE + x]) depth[y * DEPTH_MAP_SIZE + x] = z;
    }
}
