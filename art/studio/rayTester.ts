import { Vector3 } from 'three';

/**
 * A mesh of triangles. `positions` has x, y and z of each vertex, `faces` the indexes of three vertices for
 * each triangle.
 */
export interface TriangleMesh {
  positions: Float32Array;
  faces: Uint32Array;
}

export interface RayTester {
  /** Whether a ray hits a triangle that is farther than `minDistance` and nearer than `maxDistance`. */
  isBlocked(origin: Vector3, direction: Vector3, minDistance: number, maxDistance: number): boolean;
}

const MAX_LEAF_TRIANGLES = 4;

/**
 * Creates a fast test whether a ray hits a mesh. It sorts the triangles into a tree of nested boxes: if a ray
 * misses a box, nothing inside it needs to be tested.
 */
export function createRayTester({ positions, faces }: TriangleMesh): RayTester {
  const count = faces.length / 3;
  const triangleOrder = Uint32Array.from({ length: count }, (_, i) => i);
  const centres = new Float32Array(count * 3);
  const getCoordinate = (corner: number, axis: number) => positions[(faces[corner] ?? 0) * 3 + axis] ?? 0;
  for (let i = 0; i < count; i++) {
    for (let axis = 0; axis < 3; axis++) {
      centres[i * 3 + axis] =
        (getCoordinate(i * 3, axis) + getCoordinate(i * 3 + 1, axis) + getCoordinate(i * 3 + 2, axis)) / 3;
    }
  }
  // Each box has eight numbers. The first six are its lower and upper corner. The last two are the first
  // triangle and the number of triangles. If that number is 0, the box contains two smaller ones: the next
  // box, and the one whose index is the seventh number.
  const boxes: number[] = [];
  const build = (start: number, end: number) => {
    const box = boxes.length;
    const low = [Infinity, Infinity, Infinity];
    const high = [-Infinity, -Infinity, -Infinity];
    for (let i = start; i < end; i++) {
      for (let corner = 0; corner < 3; corner++) {
        for (let axis = 0; axis < 3; axis++) {
          const coordinate = getCoordinate((triangleOrder[i] ?? 0) * 3 + corner, axis);
          low[axis] = Math.min(low[axis] ?? 0, coordinate);
          high[axis] = Math.max(high[axis] ?? 0, coordinate);
        }
      }
    }
    boxes.push(...low, ...high, start, end - start);
    if (end - start <= MAX_LEAF_TRIANGLES) return;
    const sizes = high.map((top, axis) => top - (low[axis] ?? 0));
    const axis = sizes.indexOf(Math.max(...sizes));
    triangleOrder
      .subarray(start, end)
      .sort((a, b) => (centres[a * 3 + axis] ?? 0) - (centres[b * 3 + axis] ?? 0));
    const half = (start + end) >> 1;
    build(start, half);
    boxes[box + 6] = boxes.length;
    boxes[box + 7] = 0;
    build(half, end);
  };
  if (count > 0) build(0, count);
  const tree = Float64Array.from(boxes);
  const [a, b, c, side, other, cross] = Array.from({ length: 6 }, () => new Vector3()) as [
    Vector3,
    Vector3,
    Vector3,
    Vector3,
    Vector3,
    Vector3,
  ];

  const hitsTriangle = (
    face: number,
    origin: Vector3,
    direction: Vector3,
    minDistance: number,
    maxDistance: number,
  ) => {
    a.fromArray(positions, (faces[face * 3] ?? 0) * 3);
    b.fromArray(positions, (faces[face * 3 + 1] ?? 0) * 3).sub(a);
    c.fromArray(positions, (faces[face * 3 + 2] ?? 0) * 3).sub(a);
    cross.crossVectors(direction, c);
    const slant = b.dot(cross);
    if (Math.abs(slant) < 1e-12) return false;
    side.subVectors(origin, a);
    const u = side.dot(cross) / slant;
    if (u < 0 || u > 1) return false;
    other.crossVectors(side, b);
    const v = direction.dot(other) / slant;
    if (v < 0 || u + v > 1) return false;
    const distance = c.dot(other) / slant;
    return distance > minDistance && distance < maxDistance;
  };

  const stack = new Uint32Array(64);
  return {
    isBlocked(origin, direction, minDistance, maxDistance) {
      const start = [origin.x, origin.y, origin.z];
      const step = [1 / direction.x, 1 / direction.y, 1 / direction.z];
      let top = 0;
      if (count > 0) stack[top++] = 0;
      while (top > 0) {
        const box = stack[--top] ?? 0;
        let [enter, exit] = [minDistance, maxDistance];
        for (let axis = 0; axis < 3; axis++) {
          const distanceToLow = ((tree[box + axis] ?? 0) - (start[axis] ?? 0)) * (step[axis] ?? 0);
          const distanceToHigh = ((tree[box + 3 + axis] ?? 0) - (start[axis] ?? 0)) * (step[axis] ?? 0);
          enter = Math.max(enter, Math.min(distanceToLow, distanceToHigh));
          exit = Math.min(exit, Math.max(distanceToLow, distanceToHigh));
        }
        if (enter > exit) continue;
        const [next = 0, triangleCount = 0] = [tree[box + 6], tree[box + 7]];
        if (triangleCount === 0) {
          stack[top++] = box + 8;
          stack[top++] = next;
          continue;
        }
        for (let i = next; i < next + triangleCount; i++) {
          if (hitsTriangle(triangleOrder[i] ?? 0, origin, direction, minDistance, maxDistance)) return true;
        }
      }
      return false;
    },
  };
}

/**
 * Returns directions in the half sphere above a surface. More of them are close to the normal, because matt
 * surfaces receive most light from there.
 */
export function getHemisphereDirections(normal: Vector3, count: number): Vector3[] {
  const tangent = new Vector3(Math.abs(normal.x) < 0.9 ? 1 : 0, Math.abs(normal.x) < 0.9 ? 0 : 1, 0)
    .cross(normal)
    .normalize();
  const bitangent = new Vector3().crossVectors(normal, tangent);
  return Array.from({ length: count }, (_, i) => {
    const share = (i + 0.5) / count;
    const angle = i * 2.39996323;
    return new Vector3()
      .addScaledVector(tangent, Math.cos(angle) * Math.sqrt(share))
      .addScaledVector(bitangent, Math.sin(angle) * Math.sqrt(share))
      .addScaledVector(normal, Math.sqrt(1 - share));
  });
}
