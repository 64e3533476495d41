import { mix } from './curves.ts';
import type { Vector, Points } from './human.ts';
import { type Surface, createSurface, type Triangle } from './mesh.ts';

/** The resolution of `NeckSurface`: steps around the neck, and steps from below to above. */
const [AROUND, ALONG] = [120, 120];

/**
 * The surface of neck, shoulders and chest, as seen from a point inside the neck. Two angles in radians
 * choose a point: `around` is 0 at the front and π at the back, `along` is 0 at the bottom and π at the top.
 * Both sides of the body are the same.
 */
export interface NeckSurface {
  getPoint(around: number, along: number): Vector;
}

export function createNeckSurface({ points, triangles }: Surface, centre: Vector): NeckSurface {
  const distances = new Float64Array((AROUND + 1) * (ALONG + 1));
  for (const triangle of triangles) {
    const corners = triangle.map((i): Vector => [
      points[3 * i] - centre[0],
      points[3 * i + 1] - centre[1],
      points[3 * i + 2] - centre[2],
    ]);
    if (corners.every(([x]) => x < -0.01)) continue;
    const marks = corners.map(([x, y, z]): [number, number] => {
      const turn = Math.atan2(x, z);
      return [
        ((turn < -Math.PI / 2 ? turn + 2 * Math.PI : turn) / Math.PI) * AROUND,
        (Math.atan2(y, Math.hypot(x, z)) / Math.PI + 0.5) * ALONG,
      ];
    });
    const [a, b, c] = corners;
    const u = b.map((value, k) => value - a[k]);
    const v = c.map((value, k) => value - a[k]);
    const normal = [u[1] * v[2] - u[2] * v[1], u[2] * v[0] - u[0] * v[2], u[0] * v[1] - u[1] * v[0]];
    const height = normal[0] * a[0] + normal[1] * a[1] + normal[2] * a[2];
    const [[ax, ay], [bx, by], [cx, cy]] = marks;
    const area = (bx - ax) * (cy - ay) - (by - ay) * (cx - ax);
    if (!area) continue;
    const span = (k: 0 | 1, most: number) => [
      Math.max(0, Math.ceil(Math.min(ax, bx, cx) * (1 - k) + Math.min(ay, by, cy) * k)),
      Math.min(most, Math.floor(Math.max(ax, bx, cx) * (1 - k) + Math.max(ay, by, cy) * k)),
    ];
    const [[left, right], [low, high]] = [span(0, AROUND), span(1, ALONG)];
    for (let i = left; i <= right; i++)
      for (let j = low; j <= high; j++) {
        const second = ((i - ax) * (cy - ay) - (j - ay) * (cx - ax)) / area;
        const third = ((bx - ax) * (j - ay) - (by - ay) * (i - ax)) / area;
        if (second < -0.02 || third < -0.02 || second + third > 1.02) continue;
        const [x, y, z] = direction((i / AROUND) * Math.PI, (j / ALONG) * Math.PI);
        const distance = height / (normal[0] * x + normal[1] * y + normal[2] * z);
        if (distance < 6) distances[i * (ALONG + 1) + j] = Math.max(distances[i * (ALONG + 1) + j], distance);
      }
  }
  // Fill the gap under the chin: the neck continues there.
  for (let i = 0; i < distances.length; i++)
    if (!distances[i] && i % (ALONG + 1)) distances[i] = distances[i - 1];
  return {
    getPoint(around, along) {
      const turn = Math.abs(Math.atan2(Math.sin(around), Math.cos(around)));
      const [i, j] = [(turn / Math.PI) * AROUND, (along / Math.PI) * ALONG];
      const [left, low] = [Math.min(AROUND - 1, Math.floor(i)), Math.min(ALONG - 1, Math.floor(j))];
      const of = (p: number, q: number) => distances[p * (ALONG + 1) + q];
      const distance = mix(
        mix(of(left, low), of(left + 1, low), i - left),
        mix(of(left, low + 1), of(left + 1, low + 1), i - left),
        j - low,
      );
      const [x, y, z] = direction(around, along);
      return [centre[0] + x * distance, centre[1] + y * distance, centre[2] + z * distance];
    },
  };
}

const direction = (around: number, along: number): Vector => [
  Math.sin(along) * Math.sin(around),
  -Math.cos(along),
  Math.sin(along) * Math.cos(around),
];

/**
 * The cross section of a strip of cloth: a list of points. `along` is a point's distance from the neckline
 * towards the neck, `lift` its height above the body. In decimetres.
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
  profileAt: (around: number) => Profile,
): Surface & { marks: [number, number][] } {
  const points: number[] = [];
  const marks: [number, number][] = [];
  const triangles: Triangle[] = [];
  let rows = 0;
  let length = 0;
  let before: Vector | undefined;
  for (let column = 0; column <= columns; column++) {
    const around = ((2 * column) / columns - 1) * Math.PI;
    const edge = findEdge(neckSurface, neckline, around);
    const start = neckSurface.getPoint(around, edge);
    if (before) length += Math.hypot(...start.map((value, k) => value - before![k]));
    before = start;
    const profile = profileAt(around);
    rows = profile.length;
    for (const [along, lift] of profile) {
      const at = moveAlong(neckSurface, around, edge, along);
      const place = neckSurface.getPoint(around, at);
      const normal = getNormal(neckSurface, around, at);
      points.push(...place.map((value, k) => value + lift * normal[k]));
      marks.push([length, along]);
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
  return { ...strip, marks };
}

/** Returns the point of the surface at a distance from the neckline. */
export function getPointNearEdge(
  neckSurface: NeckSurface,
  neckline: (x: number, y: number, z: number) => number,
  around: number,
  along: number,
) {
  return neckSurface.getPoint(
    around,
    moveAlong(neckSurface, around, findEdge(neckSurface, neckline, around), along),
  );
}

/** Returns the z of the chest at this x and y. */
export function getChestDepth(neckSurface: NeckSurface, x: number, y: number): number {
  let [near, z] = [Infinity, 0];
  for (let around = -1.2; around <= 1.2; around += 0.05)
    for (let along = 0.1; along < 2; along += 0.05) {
      const place = neckSurface.getPoint(around, along);
      const apart = Math.hypot(place[0] - x, place[1] - y);
      if (apart >= near) continue;
      [near, z] = [apart, place[2]];
    }
  return z;
}

/** Finds the neckline: starts at the neck and moves down until cloth begins. */
function findEdge(
  neckSurface: NeckSurface,
  neckline: (x: number, y: number, z: number) => number,
  around: number,
) {
  let [bare, covered] = [0.9 * Math.PI, 0.05 * Math.PI];
  for (let along = bare; along > covered; along -= 0.02) {
    if (neckline(...neckSurface.getPoint(around, along)) > 0) bare = along;
    else {
      covered = along;
      break;
    }
  }
  for (let round = 0; round < 12; round++) {
    const middle = (bare + covered) / 2;
    if (neckline(...neckSurface.getPoint(around, middle)) > 0) bare = middle;
    else covered = middle;
  }
  return bare;
}

function moveAlong(neckSurface: NeckSurface, around: number, from: number, distance: number) {
  const turn = 0.01 * Math.sign(distance);
  let [at, remainingDistance] = [from, Math.abs(distance)];
  let place = neckSurface.getPoint(around, at);
  while (remainingDistance > 0 && at > 0.02 && at < Math.PI - 0.02) {
    const next = neckSurface.getPoint(around, at + turn);
    const by = Math.max(1e-4, Math.hypot(...next.map((value, k) => value - place[k])));
    at += turn * Math.min(1, remainingDistance / by);
    remainingDistance -= by;
    place = next;
  }
  return at;
}

function getNormal(neckSurface: NeckSurface, around: number, along: number): Vector {
  const by = 0.08;
  const [a, b, c, d] = [
    neckSurface.getPoint(around - by, along),
    neckSurface.getPoint(around + by, along),
    neckSurface.getPoint(around, along - by),
    neckSurface.getPoint(around, along + by),
  ];
  const u = b.map((value, k) => value - a[k]);
  const v = d.map((value, k) => value - c[k]);
  const normal = [u[1] * v[2] - u[2] * v[1], u[2] * v[0] - u[0] * v[2], u[0] * v[1] - u[1] * v[0]];
  const size = Math.hypot(...normal) || 1;
  return [normal[0] / size, normal[1] / size, normal[2] / size];
}

export const readPoint = (points: Points, i: number): Vector => [
  points[3 * i],
  points[3 * i + 1],
  points[3 * i + 2],
];
