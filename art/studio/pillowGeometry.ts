import { BufferGeometry, Float32BufferAttribute } from 'three';
import type { Flat } from './solids.ts';

/**
 * Inflates a flat outline like a cushion: the farther a point is from the edge, the higher it rises. This
 * gives hearts and stars clean creases. Returns undefined if a straight line from the centre to the outline
 * leaves the shape.
 */
export function createPillowGeometry(
  outline: readonly Flat[],
  thick: number,
  round: number,
): BufferGeometry | undefined {
  const line = splitEvenly(outline, 0.045);
  const middle = getCentroid(line);
  const crossProducts = line.map((point, i) => {
    const next = line[(i + 1) % line.length] ?? point;
    return (point[0] - middle[0]) * (next[1] - middle[1]) - (point[1] - middle[1]) * (next[0] - middle[0]);
  });
  const orientation = Math.sign(crossProducts.reduce((sum, turn) => sum + turn, 0));
  if (crossProducts.some((turn) => turn * orientation < -0.0005)) return undefined;
  if (orientation < 0) line.reverse();

  const halfWallHeight = thick / 2 - round;
  const rings = 16;
  const count = line.length;
  const places: number[] = [];
  const faces: number[] = [];
  for (const side of [1, -1]) {
    const start = places.length / 3;
    for (let ring = 0; ring <= rings; ring++) {
      const ringScale = Math.sin(((ring / rings) * Math.PI) / 2);
      for (const [x, y] of line) {
        const point: Flat = [
          middle[0] + (x - middle[0]) * ringScale,
          middle[1] + (y - middle[1]) * ringScale,
        ];
        const depth = ring === rings ? 0 : Math.min(1, getDistance(point, line) / round);
        places.push(point[0], point[1], side * (halfWallHeight + round * Math.sqrt(1 - (1 - depth) ** 2)));
        if (ring === 0) continue;
        const at = places.length / 3 - 1;
        const next = (at - start) % count === count - 1 ? at - count + 1 : at + 1;
        if (side > 0) faces.push(at - count, at, next, at - count, next, next - count);
        else faces.push(at - count, next, at, at - count, next - count, next);
      }
    }
  }
  // Join the edges of front and back by a side wall. If the cushion is completely round, the wall has no
  // height.
  const front = rings * count;
  const back = front + (rings + 1) * count;
  for (let i = 0; i < count; i++) {
    const next = (i + 1) % count;
    faces.push(front + i, back + i, back + next, front + i, back + next, front + next);
  }
  const geometry = new BufferGeometry();
  geometry.setAttribute('position', new Float32BufferAttribute(places, 3));
  geometry.setIndex(faces);
  geometry.computeVertexNormals();
  return geometry;
}

function splitEvenly(outline: readonly Flat[], step: number): Flat[] {
  return outline.flatMap((from, i) => {
    const to = outline[(i + 1) % outline.length] ?? from;
    const parts = Math.max(1, Math.round(Math.hypot(to[0] - from[0], to[1] - from[1]) / step));
    return Array.from({ length: parts }, (_, part): Flat => [
      from[0] + ((to[0] - from[0]) * part) / parts,
      from[1] + ((to[1] - from[1]) * part) / parts,
    ]);
  });
}

function getCentroid(line: readonly Flat[]): Flat {
  let [area, x, y] = [0, 0, 0];
  line.forEach((a, i) => {
    const b = line[(i + 1) % line.length] ?? a;
    const cross = a[0] * b[1] - b[0] * a[1];
    area += cross;
    x += (a[0] + b[0]) * cross;
    y += (a[1] + b[1]) * cross;
  });
  return [x / (3 * area), y / (3 * area)];
}

function getDistance([x, y]: Flat, line: readonly Flat[]): number {
  let least = Infinity;
  for (const [a, b] of line) least = Math.min(least, (x - a) ** 2 + (y - b) ** 2);
  return Math.sqrt(least);
}
