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
 * Splits a quad into two triangles. Returns the corners of each, as indexes from 0 to 3.
 */
export const splitQuad = ({ corners }: Quad): (readonly number[])[] =>
  HALVES.filter((triangle) => new Set(triangle.map((corner) => corners[corner])).size === 3);
export const toTriangles = (quads: readonly Quad[]): Triangle[] =>
  quads.flatMap((quad) =>
    splitQuad(quad).map(([a, b, c]) => [quad.corners[a], quad.corners[b], quad.corners[c]] as const),
  );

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
      const offset = 3 * triangle[k];
      normals[offset] += x;
      normals[offset + 1] += y;
      normals[offset + 2] += z;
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
export const getFrontAndTopTriangles = ({ normals, triangles }: Surface): Triangle[] =>
  triangles.filter((triangle) => triangle.every((i) => normals[3 * i + 2] > 0.1 || normals[3 * i + 1] > 0.6));

/** A corner of a cell in a grid of points. Column and row are 0 or 1. */
type GridCellCorner = readonly [pointIndex: number, columnOffset: number, rowOffset: number];

/** Returns the four corners of a grid cell. The grid's points are numbered column by column. */
export const getGridCellCorners = (firstPointIndex: number, rowCount: number): readonly GridCellCorner[] => [
  [firstPointIndex, 0, 0],
  [firstPointIndex + rowCount + 1, 1, 0],
  [firstPointIndex + rowCount + 2, 1, 1],
  [firstPointIndex + 1, 0, 1],
];

export function findNeighbours(quads: readonly Quad[], pointCount: number): number[][] {
  const neighbourSets = Array.from({ length: pointCount }, () => new Set<number>());
  for (const { corners } of quads)
    corners.forEach((a, k) => {
      const b = corners[(k + 1) % 4];
      if (a === b) return;
      neighbourSets[a].add(b);
      neighbourSets[b].add(a);
    });
  return neighbourSets.map((set) => [...set]);
}

/**
 * Smooths a mesh: moves each point towards the average of its neighbours. `getStrength` returns how far, from
 * 0 to 1.
 */
export function smoothPoints(
  points: Points,
  neighbours: readonly number[][],
  passCount: number,
  getStrength: (at: number) => number,
) {
  let current = points;
  for (let round = 0; round < passCount; round++) {
    const next = current.slice();
    neighbours.forEach((neighbourIndexes, i) => {
      const strength = neighbourIndexes.length > 0 ? getStrength(i) : 0;
      if (strength <= 0) return;
      for (let k = 0; k < 3; k++) {
        let sum = 0;
        for (const j of neighbourIndexes) sum += current[3 * j + k];
        next[3 * i + k] += strength * (sum / neighbourIndexes.length - current[3 * i + k]);
      }
    });
    current = next;
  }
  return current;
}

/**
 * Cuts a mesh along the line where `getDistanceFromCut` returns 0, and keeps the part where the distance is
 * negative. `cutEdges` lists the new edges along the line.
 */
export function clipMesh(
  points: Points,
  triangles: readonly Triangle[],
  getDistanceFromCut: (x: number, y: number, z: number) => number,
) {
  const newPoints = Array.from(points);
  const knownDistances: number[] = [];
  const getPointDistance = (i: number) =>
    (knownDistances[i] ??= getDistanceFromCut(newPoints[3 * i], newPoints[3 * i + 1], newPoints[3 * i + 2]));
  const cutPointByEdge = new Map<string, number>();
  const getCutPoint = (a: number, b: number): number => {
    const edgeKey = a < b ? `${a} ${b}` : `${b} ${a}`;
    const knownPoint = cutPointByEdge.get(edgeKey);
    if (knownPoint !== undefined) return knownPoint;
    const cutPosition = getPointDistance(a) / (getPointDistance(a) - getPointDistance(b));
    const index = newPoints.length / 3;
    for (let k = 0; k < 3; k++)
      newPoints.push(newPoints[3 * a + k] + cutPosition * (newPoints[3 * b + k] - newPoints[3 * a + k]));
    cutPointByEdge.set(edgeKey, index);
    return index;
  };
  const keptTriangles: Triangle[] = [];
  const cutEdges: [number, number][] = [];
  for (const triangle of triangles) {
    const isInside = triangle.map((i) => getPointDistance(i) < 0);
    const insideCount = isInside.filter(Boolean).length;
    if (insideCount === 3) keptTriangles.push(triangle);
    if (insideCount === 0 || insideCount === 3) continue;
    const loneCorner = isInside.indexOf(insideCount === 1);
    const [a, b, c] = [0, 1, 2].map((k) => triangle[(loneCorner + k) % 3]);
    const [ab, ac] = [getCutPoint(a, b), getCutPoint(a, c)];
    if (insideCount === 1) keptTriangles.push([a, ab, ac]);
    else keptTriangles.push([ab, b, c], [ab, c, ac]);
    cutEdges.push([ab, ac]);
  }
  return { points: Float64Array.from(newPoints), triangles: keptTriangles, cutEdges };
}
