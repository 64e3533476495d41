import type { Quad, Points } from './human.ts';

export type Triangle = readonly [number, number, number];
export interface Surface {
  points: Points;
  normals: Points;
  triangles: Triangle[];
}

const HALVES = [
  [0, 1, 2],
  [0, 2, 3],
] as const;
/**
 * Splits a face with four corners into two triangles. Returns the corners of each, as indexes from 0 to 3.
 */
export const getHalves = ({ at }: Quad): (readonly number[])[] =>
  HALVES.filter((half) => new Set(half.map((corner) => at[corner])).size === 3);
export const toTriangles = (faces: readonly Quad[]): Triangle[] =>
  faces.flatMap((face) => getHalves(face).map(([a, b, c]) => [face.at[a], face.at[b], face.at[c]] as const));

export function computeNormals(points: Points, triangles: readonly Triangle[]): Points {
  const normals = new Float64Array(points.length);
  for (const triangle of triangles) {
    // Avoid arrays here: this loop runs a million times for each person.
    const [a, b, c] = [3 * triangle[0], 3 * triangle[1], 3 * triangle[2]];
    const ux = points[b] - points[a];
    const uy = points[b + 1] - points[a + 1];
    const uz = points[b + 2] - points[a + 2];
    const vx = points[c] - points[a];
    const vy = points[c + 1] - points[a + 1];
    const vz = points[c + 2] - points[a + 2];
    const x = uy * vz - uz * vy;
    const y = uz * vx - ux * vz;
    const z = ux * vy - uy * vx;
    for (let k = 0; k < 3; k++) {
      const at = 3 * triangle[k];
      normals[at] += x;
      normals[at + 1] += y;
      normals[at + 2] += z;
    }
  }
  for (let i = 0; i < normals.length; i += 3) {
    const length = Math.hypot(normals[i], normals[i + 1], normals[i + 2]) || 1;
    for (let k = 0; k < 3; k++) normals[i + k] /= length;
  }
  return normals;
}

export const createSurface = (points: Points, triangles: Triangle[]): Surface => ({
  points,
  triangles,
  normals: computeNormals(points, triangles),
});

/**
 * Returns only the triangles that face the camera or point upwards. Triangles seen edge-on would be drawn at
 * a wrong depth, and things behind the skin would be visible as dots on it.
 */
export const getVisibleTriangles = ({ normals, triangles }: Surface): Triangle[] =>
  triangles.filter((triangle) => triangle.every((i) => normals[3 * i + 2] > 0.1 || normals[3 * i + 1] > 0.6));

/**
 * Returns the four corners of a cell in a grid of points. Each corner has its point's index, and its column
 * and row within the cell. `at` is the index of the cell's first point. Points are numbered column by column.
 */
export const getCellCorners = (at: number, rows: number) =>
  [
    [at, 0, 0],
    [at + rows + 1, 1, 0],
    [at + rows + 2, 1, 1],
    [at + 1, 0, 1],
  ] as const;

export function findNeighbours(faces: readonly Quad[], count: number): number[][] {
  const sets = Array.from({ length: count }, () => new Set<number>());
  for (const { at } of faces)
    at.forEach((a, k) => {
      const b = at[(k + 1) % 4];
      if (a === b) return;
      sets[a].add(b);
      sets[b].add(a);
    });
  return sets.map((set) => [...set]);
}

/** Moves each point towards the average of its neighbours. `share` decides how far, from 0 to 1. */
export function smoothPoints(
  values: Points,
  neighbours: readonly number[][],
  rounds: number,
  share: (at: number) => number,
) {
  let now = values;
  for (let round = 0; round < rounds; round++) {
    const next = now.slice();
    neighbours.forEach((near, i) => {
      const part = near.length > 0 ? share(i) : 0;
      if (part <= 0) return;
      for (let k = 0; k < 3; k++) {
        let sum = 0;
        for (const j of near) sum += now[3 * j + k];
        next[3 * i + k] += part * (sum / near.length - now[3 * i + k]);
      }
    });
    now = next;
  }
  return now;
}

/**
 * Cuts a mesh along the line where `side` returns 0, and keeps the part where it is negative. `cut` lists the
 * new edges along the line.
 */
export function clipMesh(
  points: Points,
  triangles: readonly Triangle[],
  side: (x: number, y: number, z: number) => number,
) {
  const all = Array.from(points);
  const sides: number[] = [];
  const sideAt = (i: number) => (sides[i] ??= side(all[3 * i], all[3 * i + 1], all[3 * i + 2]));
  const made = new Map<string, number>();
  const between = (a: number, b: number): number => {
    const id = a < b ? `${a} ${b}` : `${b} ${a}`;
    const known = made.get(id);
    if (known !== undefined) return known;
    const share = sideAt(a) / (sideAt(a) - sideAt(b));
    const at = all.length / 3;
    for (let k = 0; k < 3; k++) all.push(all[3 * a + k] + share * (all[3 * b + k] - all[3 * a + k]));
    made.set(id, at);
    return at;
  };
  const kept: Triangle[] = [];
  const cut: [number, number][] = [];
  for (const triangle of triangles) {
    const inside = triangle.map((i) => sideAt(i) < 0);
    const count = inside.filter(Boolean).length;
    if (count === 3) kept.push(triangle);
    if (count === 0 || count === 3) continue;
    const lone = inside.indexOf(count === 1);
    const [a, b, c] = [0, 1, 2].map((k) => triangle[(lone + k) % 3]);
    const [ab, ac] = [between(a, b), between(a, c)];
    if (count === 1) kept.push([a, ab, ac]);
    else kept.push([ab, b, c], [ab, c, ac]);
    cut.push([ab, ac]);
  }
  return { points: Float64Array.from(all), triangles: kept, cut };
}
