/*
 * Builds a closed cushion mesh from a flat outline. The outline is first split into short pieces,
 * then checked and turned counter-clockwise around its centroid. Shrunken copies of it form rings
 * from the centre to the edge, once for the front and once for the back, and a wall joins the two
 * outer rings. All rings have the same number of vertices in the same order, and the triangle
 * indices rely on that.
 */
import { BufferGeometry, Float32BufferAttribute } from 'three';
import type { Point2D } from './solids.ts';

/**
 * Inflates a flat outline like a cushion: the farther a point is from the edge, the higher it rises. This
 * gives hearts and stars clean creases. Returns undefined if a straight line from the centre to the outline
 * leaves the shape.
 */
export function createPillowGeometry(
  outline: readonly Point2D[],
  thickness: number,
  edgeRadius: number,
): BufferGeometry | undefined {
  const outlinePoints = splitEvenly(outline, 0.045);
  const centre = getCentroid(outlinePoints);
  const crossProducts = outlinePoints.map((point, i) => {
    const next = outlinePoints[(i + 1) % outlinePoints.length] ?? point;
    return (point[0] - centre[0]) * (next[1] - centre[1]) - (point[1] - centre[1]) * (next[0] - centre[0]);
  });
  // The sum is twice the signed area, so it's positive for a counter-clockwise outline. A single
  // product with the opposite sign means that the outline doubles back as seen from the centre.
  // The small tolerance allows for rounding.
  const orientation = Math.sign(crossProducts.reduce((sum, crossProduct) => sum + crossProduct, 0));
  if (crossProducts.some((turn) => turn * orientation < -0.0005)) return undefined;
  if (orientation < 0) outlinePoints.reverse();

  const halfWallHeight = thickness / 2 - edgeRadius;
  const rings = 16;
  const outlineLength = outlinePoints.length;
  const positions: number[] = [];
  const triangleIndices: number[] = [];
  for (const side of [1, -1]) {
    const firstVertex = positions.length / 3;
    for (let ring = 0; ring <= rings; ring++) {
      // The sine crowds the rings towards the edge, where the surface curves most: ring 8 of 16 is
      // already at 0.71 of the way.
      const ringScale = Math.sin(((ring / rings) * Math.PI) / 2);
      for (const [x, y] of outlinePoints) {
        const point: Point2D = [
          centre[0] + (x - centre[0]) * ringScale,
          centre[1] + (y - centre[1]) * ringScale,
        ];
        // The outer ring is set to exactly 0, so it meets the wall without rounding errors.
        // Farther in than `edgeRadius`, the surface is flat.
        const depth = ring === rings ? 0 : Math.min(1, getDistance(point, outlinePoints) / edgeRadius);
        positions.push(
          point[0],
          point[1],
          side * (halfWallHeight + edgeRadius * Math.sqrt(1 - (1 - depth) ** 2)),
        );
        if (ring === 0) continue;
        const vertex = positions.length / 3 - 1;
        const nextVertex =
          (vertex - firstVertex) % outlineLength === outlineLength - 1
            ? vertex - outlineLength + 1
            : vertex + 1;
        // The back uses the opposite vertex order, so that its triangles face outwards too.
        if (side > 0)
          triangleIndices.push(
            vertex - outlineLength,
            vertex,
            nextVertex,
            vertex - outlineLength,
            nextVertex,
            nextVertex - outlineLength,
          );
        else
          triangleIndices.push(
            vertex - outlineLength,
            nextVertex,
            vertex,
            vertex - outlineLength,
            nextVertex - outlineLength,
            nextVertex,
          );
      }
    }
  }
  // Join the edges of front and back by a side wall. If the cushion is completely round, the wall has no
  // height.
  const front = rings * outlineLength;
  // Both are the first vertex of an outer ring. With 100 outline points, `front` is 1600 and
  // `back` is 3300.
  const back = front + (rings + 1) * outlineLength;
  for (let i = 0; i < outlineLength; i++) {
    const next = (i + 1) % outlineLength;
    triangleIndices.push(front + i, back + i, back + next, front + i, back + next, front + next);
  }
  const geometry = new BufferGeometry();
  geometry.setAttribute('position', new Float32BufferAttribute(positions, 3));
  geometry.setIndex(triangleIndices);
  // The wall shares its vertices with both sides, so the shading runs smoothly across the seam.
  geometry.computeVertexNormals();
  return geometry;
}

function splitEvenly(outline: readonly Point2D[], maxLength: number): Point2D[] {
  return outline.flatMap((from, i) => {
    const to = outline[(i + 1) % outline.length] ?? from;
    // Rounding can make parts slightly longer than `maxLength`: a side of 0.1 gets two parts of
    // 0.05. The end point is left to the next side, so no corner appears twice.
    const partCount = Math.max(1, Math.round(Math.hypot(to[0] - from[0], to[1] - from[1]) / maxLength));
    return Array.from({ length: partCount }, (_, part): Point2D => [
      from[0] + ((to[0] - from[0]) * part) / partCount,
      from[1] + ((to[1] - from[1]) * part) / partCount,
    ]);
  });
}

function getCentroid(outline: readonly Point2D[]): Point2D {
  let [area, x, y] = [0, 0, 0];
  outline.forEach((a, i) => {
    const b = outline[(i + 1) % outline.length] ?? a;
    const cross = a[0] * b[1] - b[0] * a[1];
    area += cross;
    x += (a[0] + b[0]) * cross;
    y += (a[1] + b[1]) * cross;
  });
  // `area` is twice the real area, hence 3 instead of the usual 6. Its sign cancels out, so the
  // outline may run either way round.
  return [x / (3 * area), y / (3 * area)];
}

/**
 * Measures to the outline's points, not to the lines between them, so it's only accurate for a
 * finely split outline.
 */
function getDistance([x, y]: Point2D, outline: readonly Point2D[]): number {
  let leastSquare = Infinity;
  for (const [a, b] of outline) leastSquare = Math.min(leastSquare, (x - a) ** 2 + (y - b) ** 2);
  return Math.sqrt(leastSquare);
}
