import { mix } from './curves.ts';
import type { Vector, Points } from './human.ts';
import { type Surface, createSurface, type Triangle } from './mesh.ts';

/** The resolution of `NeckSurface`: steps around the neck, and steps from below to above. */
const [AZIMUTH_STEPS, ELEVATION_STEPS] = [120, 120];

/**
 * The surface of neck, shoulders and chest, as seen from a point inside the neck. Two angles in radians
 * choose a point: `azimuth` is 0 at the front and π at the back, `elevation` is 0 at the bottom and π at the
 * top. Both sides of the body are the same.
 */
export interface NeckSurface {
  getPoint(azimuth: number, elevation: number): Vector;
}

export function createNeckSurface({ points, triangles }: Surface, centre: Vector): NeckSurface {
  const distances = new Float64Array((AZIMUTH_STEPS + 1) * (ELEVATION_STEPS + 1));
  for (const triangle of triangles) {
    const corners = triangle.map((i): Vector => [
      points[3 * i] - centre[0],
      points[3 * i + 1] - centre[1],
      points[3 * i + 2] - centre[2],
    ]);
    if (corners.every(([x]) => x < -0.01)) continue;
    const gridPositions = corners.map(([x, y, z]): [number, number] => {
      const angle = Math.atan2(x, z);
      return [
        ((angle < -Math.PI / 2 ? angle + 2 * Math.PI : angle) / Math.PI) * AZIMUTH_STEPS,
        (Math.atan2(y, Math.hypot(x, z)) / Math.PI + 0.5) * ELEVATION_STEPS,
      ];
    });
    const [a, b, c] = corners;
    const u = b.map((value, k) => value - a[k]);
    const v = c.map((value, k) => value - a[k]);
    const normal = [u[1] * v[2] - u[2] * v[1], u[2] * v[0] - u[0] * v[2], u[0] * v[1] - u[1] * v[0]];
    const height = normal[0] * a[0] + normal[1] * a[1] + normal[2] * a[2];
    const [[ax, ay], [bx, by], [cx, cy]] = gridPositions;
    const area = (bx - ax) * (cy - ay) - (by - ay) * (cx - ax);
    if (!area) continue;
    const getGridRange = (k: 0 | 1, most: number) => [
      Math.max(0, Math.ceil(Math.min(ax, bx, cx) * (1 - k) + Math.min(ay, by, cy) * k)),
      Math.min(most, Math.floor(Math.max(ax, bx, cx) * (1 - k) + Math.max(ay, by, cy) * k)),
    ];
    const [[left, right], [low, high]] = [getGridRange(0, AZIMUTH_STEPS), getGridRange(1, ELEVATION_STEPS)];
    for (let i = left; i <= right; i++)
      for (let j = low; j <= high; j++) {
        const second = ((i - ax) * (cy - ay) - (j - ay) * (cx - ax)) / area;
        const third = ((bx - ax) * (j - ay) - (by - ay) * (i - ax)) / area;
        if (second < -0.02 || third < -0.02 || second + third > 1.02) continue;
        const [x, y, z] = getDirection((i / AZIMUTH_STEPS) * Math.PI, (j / ELEVATION_STEPS) * Math.PI);
        const distance = height / (normal[0] * x + normal[1] * y + normal[2] * z);
        if (distance < 6)
          distances[i * (ELEVATION_STEPS + 1) + j] = Math.max(
            distances[i * (ELEVATION_STEPS + 1) + j],
            distance,
          );
      }
  }
  // Fill the gap under the chin: the neck continues there.
  for (let i = 0; i < distances.length; i++)
    if (!distances[i] && i % (ELEVATION_STEPS + 1)) distances[i] = distances[i - 1];
  return {
    getPoint(azimuth, elevation) {
      const mirroredAzimuth = Math.abs(Math.atan2(Math.sin(azimuth), Math.cos(azimuth)));
      const [i, j] = [(mirroredAzimuth / Math.PI) * AZIMUTH_STEPS, (elevation / Math.PI) * ELEVATION_STEPS];
      const [left, low] = [
        Math.min(AZIMUTH_STEPS - 1, Math.floor(i)),
        Math.min(ELEVATION_STEPS - 1, Math.floor(j)),
      ];
      const getDistance = (p: number, q: number) => distances[p * (ELEVATION_STEPS + 1) + q];
      const distance = mix(
        mix(getDistance(left, low), getDistance(left + 1, low), i - left),
        mix(getDistance(left, low + 1), getDistance(left + 1, low + 1), i - left),
        j - low,
      );
      const [x, y, z] = getDirection(azimuth, elevation);
      return [centre[0] + x * distance, centre[1] + y * distance, centre[2] + z * distance];
    },
  };
}

const getDirection = (azimuth: number, elevation: number): Vector => [
  Math.sin(elevation) * Math.sin(azimuth),
  -Math.cos(elevation),
  Math.sin(elevation) * Math.cos(azimuth),
];

/**
 * The cross section of a strip of cloth, such as a collar: a list of points. `along` is a point's distance
 * from the neckline towards the neck, `lift` its height above the body. In decimetres.
 */
export type Profile = readonly (readonly [along: number, lift: number])[];

/**
 * Creates a strip of cloth around the neck, such as a collar. It follows the neckline, where `neckline`
 * returns 0.
 */
export function createNeckStrip(
  neckSurface: NeckSurface,
  neckline: (x: number, y: number, z: number) => number,
  columns: number,
  getProfile: (azimuth: number) => Profile,
): Surface & { threadPositions: [number, number][] } {
  const points: number[] = [];
  const threadPositions: [number, number][] = [];
  const triangles: Triangle[] = [];
  let rows = 0;
  let neckLength = 0;
  let previousStart: Vector | undefined;
  for (let column = 0; column <= columns; column++) {
    const azimuth = ((2 * column) / columns - 1) * Math.PI;
    const edge = findNeckline(neckSurface, neckline, azimuth);
    const start = neckSurface.getPoint(azimuth, edge);
    if (previousStart) neckLength += Math.hypot(...start.map((value, k) => value - previousStart![k]));
    previousStart = start;
    const profile = getProfile(azimuth);
    rows = profile.length;
    for (const [distanceToNeckline, lift] of profile) {
      const elevation = moveUpSurface(neckSurface, azimuth, edge, distanceToNeckline);
      const position = neckSurface.getPoint(azimuth, elevation);
      const normal = getNormal(neckSurface, azimuth, elevation);
      points.push(...position.map((value, k) => value + lift * normal[k]));
      threadPositions.push([neckLength, distanceToNeckline]);
    }
    if (column === columns) continue;
    for (let row = 0; row < rows - 1; row++) {
      const i = column * rows + row;
      triangles.push([i, i + rows, i + rows + 1], [i, i + rows + 1, i + 1]);
    }
  }
  const strip = createSurface(Float64Array.from(points), triangles);
  // Both ends of the strip meet: give them the same normals, so that no seam is visible.
  for (let i = 0; i < 3 * rows; i++) {
    const last = 3 * rows * columns + i;
    strip.normals[i] = strip.normals[last] = (strip.normals[i] + strip.normals[last]) / 2;
  }
  return { ...strip, threadPositions };
}

/** Returns the point of the surface at a distance from the neckline. */
export function getPointNearNeckline(
  neckSurface: NeckSurface,
  neckline: (x: number, y: number, z: number) => number,
  azimuth: number,
  distance: number,
) {
  return neckSurface.getPoint(
    azimuth,
    moveUpSurface(neckSurface, azimuth, findNeckline(neckSurface, neckline, azimuth), distance),
  );
}

/** Returns the z of the chest at this x and y. */
export function getChestDepth(neckSurface: NeckSurface, x: number, y: number): number {
  let [nearestDistance, z] = [Infinity, 0];
  for (let azimuth = -1.2; azimuth <= 1.2; azimuth += 0.05)
    for (let elevation = 0.1; elevation < 2; elevation += 0.05) {
      const point = neckSurface.getPoint(azimuth, elevation);
      const distance = Math.hypot(point[0] - x, point[1] - y);
      if (distance >= nearestDistance) continue;
      [nearestDistance, z] = [distance, point[2]];
    }
  return z;
}

/** Finds the neckline: starts at the neck and moves down until cloth begins. */
function findNeckline(
  neckSurface: NeckSurface,
  neckline: (x: number, y: number, z: number) => number,
  azimuth: number,
) {
  let [bare, covered] = [0.9 * Math.PI, 0.05 * Math.PI];
  for (let elevation = bare; elevation > covered; elevation -= 0.02) {
    if (neckline(...neckSurface.getPoint(azimuth, elevation)) > 0) bare = elevation;
    else {
      covered = elevation;
      break;
    }
  }
  for (let round = 0; round < 12; round++) {
    const middle = (bare + covered) / 2;
    if (neckline(...neckSurface.getPoint(azimuth, middle)) > 0) bare = middle;
    else covered = middle;
  }
  return bare;
}

function moveUpSurface(neckSurface: NeckSurface, azimuth: number, startElevation: number, distance: number) {
  const step = 0.01 * Math.sign(distance);
  let [elevation, remainingDistance] = [startElevation, Math.abs(distance)];
  let point = neckSurface.getPoint(azimuth, elevation);
  while (remainingDistance > 0 && elevation > 0.02 && elevation < Math.PI - 0.02) {
    const nextPoint = neckSurface.getPoint(azimuth, elevation + step);
    const stepDistance = Math.max(1e-4, Math.hypot(...nextPoint.map((value, k) => value - point[k])));
    elevation += step * Math.min(1, remainingDistance / stepDistance);
    remainingDistance -= stepDistance;
    point = nextPoint;
  }
  return elevation;
}

function getNormal(neckSurface: NeckSurface, azimuth: number, elevation: number): Vector {
  const angleStep = 0.08;
  const [a, b, c, d] = [
    neckSurface.getPoint(azimuth - angleStep, elevation),
    neckSurface.getPoint(azimuth + angleStep, elevation),
    neckSurface.getPoint(azimuth, elevation - angleStep),
    neckSurface.getPoint(azimuth, elevation + angleStep),
  ];
  const u = b.map((value, k) => value - a[k]);
  const v = d.map((value, k) => value - c[k]);
  const normal = [u[1] * v[2] - u[2] * v[1], u[2] * v[0] - u[0] * v[2], u[0] * v[1] - u[1] * v[0]];
  const length = Math.hypot(...normal) || 1;
  return [normal[0] / length, normal[1] / length, normal[2] / length];
}

export const readPoint = (points: Points, i: number): Vector => [
  points[3 * i],
  points[3 * i + 1],
  points[3 * i + 2],
];
