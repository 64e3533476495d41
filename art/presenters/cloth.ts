import { mix } from './curves.ts';
import type { Place, Points } from './human.ts';
import { type Surface, surface, type Triangle } from './mesh.ts';

/** From the front, about a place in the neck, and from below: 0 to half a turn each */
const [AROUND, ALONG] = [120, 120];

/** What lies round the neck, told by angles: both sides of it are the same. */
export interface Ground {
  at(around: number, along: number): Place;
}

export function groundOf({ points, triangles }: Surface, centre: Place): Ground {
  const far = new Float64Array((AROUND + 1) * (ALONG + 1));
  for (const triangle of triangles) {
    const corners = triangle.map((i): Place => [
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
        if (distance < 6) far[i * (ALONG + 1) + j] = Math.max(far[i * (ALONG + 1) + j], distance);
      }
  }
  // The neck goes on under the chin.
  for (let i = 0; i < far.length; i++) if (!far[i] && i % (ALONG + 1)) far[i] = far[i - 1];
  return {
    at(around, along) {
      const turn = Math.abs(Math.atan2(Math.sin(around), Math.cos(around)));
      const [i, j] = [(turn / Math.PI) * AROUND, (along / Math.PI) * ALONG];
      const [left, low] = [Math.min(AROUND - 1, Math.floor(i)), Math.min(ALONG - 1, Math.floor(j))];
      const of = (p: number, q: number) => far[p * (ALONG + 1) + q];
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

const direction = (around: number, along: number): Place => [
  Math.sin(along) * Math.sin(around),
  -Math.cos(along),
  Math.sin(along) * Math.cos(around),
];

/** How far from the neckline, towards the neck, and how far above the ground; in decimetres */
export type Profile = readonly (readonly [along: number, lift: number])[];

/** A strip of cloth round the neck, along the line where `over` is 0. */
export function sweep(
  ground: Ground,
  over: (x: number, y: number, z: number) => number,
  columns: number,
  profileAt: (around: number) => Profile,
): Surface & { marks: [number, number][] } {
  const points: number[] = [];
  const marks: [number, number][] = [];
  const triangles: Triangle[] = [];
  let rows = 0;
  let length = 0;
  let before: Place | undefined;
  for (let column = 0; column <= columns; column++) {
    const around = ((2 * column) / columns - 1) * Math.PI;
    const edge = edgeAt(ground, over, around);
    const start = ground.at(around, edge);
    if (before) length += Math.hypot(...start.map((value, k) => value - before![k]));
    before = start;
    const profile = profileAt(around);
    rows = profile.length;
    for (const [along, lift] of profile) {
      const at = walk(ground, around, edge, along);
      const place = ground.at(around, at);
      const normal = normalAt(ground, around, at);
      points.push(...place.map((value, k) => value + lift * normal[k]));
      marks.push([length, along]);
    }
    if (column === columns) continue;
    for (let row = 0; row < rows - 1; row++) {
      const i = column * rows + row;
      triangles.push([i, i + rows, i + rows + 1], [i, i + rows + 1, i + 1]);
    }
  }
  const made = surface(Float64Array.from(points), triangles);
  // Its ends meet.
  for (let i = 0; i < 3 * rows; i++) {
    const last = 3 * rows * columns + i;
    made.normals[i] = made.normals[last] = (made.normals[i] + made.normals[last]) / 2;
  }
  return { ...made, marks };
}

/** A place that far from the neckline */
export function placeAt(
  ground: Ground,
  over: (x: number, y: number, z: number) => number,
  around: number,
  along: number,
) {
  return ground.at(around, walk(ground, around, edgeAt(ground, over, around), along));
}

/** How far in front the chest is */
export function depthAt(ground: Ground, x: number, y: number): number {
  let [near, z] = [Infinity, 0];
  for (let around = -1.2; around <= 1.2; around += 0.05)
    for (let along = 0.1; along < 2; along += 0.05) {
      const place = ground.at(around, along);
      const apart = Math.hypot(place[0] - x, place[1] - y);
      if (apart >= near) continue;
      [near, z] = [apart, place[2]];
    }
  return z;
}

/** From the neck down to where cloth begins */
function edgeAt(ground: Ground, over: (x: number, y: number, z: number) => number, around: number) {
  let [bare, covered] = [0.9 * Math.PI, 0.05 * Math.PI];
  for (let along = bare; along > covered; along -= 0.02) {
    if (over(...ground.at(around, along)) > 0) bare = along;
    else {
      covered = along;
      break;
    }
  }
  for (let round = 0; round < 12; round++) {
    const middle = (bare + covered) / 2;
    if (over(...ground.at(around, middle)) > 0) bare = middle;
    else covered = middle;
  }
  return bare;
}

function walk(ground: Ground, around: number, from: number, distance: number) {
  const turn = 0.01 * Math.sign(distance);
  let [at, left] = [from, Math.abs(distance)];
  let place = ground.at(around, at);
  while (left > 0 && at > 0.02 && at < Math.PI - 0.02) {
    const next = ground.at(around, at + turn);
    const by = Math.max(1e-4, Math.hypot(...next.map((value, k) => value - place[k])));
    at += turn * Math.min(1, left / by);
    left -= by;
    place = next;
  }
  return at;
}

function normalAt(ground: Ground, around: number, along: number): Place {
  const by = 0.08;
  const [a, b, c, d] = [
    ground.at(around - by, along),
    ground.at(around + by, along),
    ground.at(around, along - by),
    ground.at(around, along + by),
  ];
  const u = b.map((value, k) => value - a[k]);
  const v = d.map((value, k) => value - c[k]);
  const normal = [u[1] * v[2] - u[2] * v[1], u[2] * v[0] - u[0] * v[2], u[0] * v[1] - u[1] * v[0]];
  const size = Math.hypot(...normal) || 1;
  return [normal[0] / size, normal[1] / size, normal[2] / size];
}

export const pointAt = (points: Points, i: number): Place => [
  points[3 * i],
  points[3 * i + 1],
  points[3 * i + 2],
];
