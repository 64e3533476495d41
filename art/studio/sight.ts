/*
 * Tests whether a triangle blocks a stretch of a ray, and spreads ray directions over half a ball.
 * `sightOf` sorts the triangles into nested boxes once and flattens these into one array; the
 * `isBlocked` it returns walks that array and tests triangles only in boxes that the ray crosses.
 * Its calls share scratch vectors and a stack, so nothing in them may be kept between calls.
 * `skyAbove` works independently of this.
 */
import { Vector3 } from 'three';

/** Corners of triangles: three numbers a place, three places a triangle. */
export interface Shape {
  places: Float32Array;
  faces: Uint32Array;
}

export interface Sight {
  /** Whether something is hit on the way from there, between the two distances. */
  isBlocked(from: Vector3, towards: Vector3, near: number, far: number): boolean;
}

const LEAF = 4;

/** Answers many rays quickly: triangles in boxes in boxes. */
export function sightOf({ places, faces }: Shape): Sight {
  const count = faces.length / 3;
  const order = Uint32Array.from({ length: count }, (_, i) => i);
  const middle = new Float32Array(count * 3);
  const at = (corner: number, axis: number) => places[(faces[corner] ?? 0) * 3 + axis] ?? 0;
  for (let i = 0; i < count; i++) {
    for (let axis = 0; axis < 3; axis++) {
      middle[i * 3 + axis] = (at(i * 3, axis) + at(i * 3 + 1, axis) + at(i * 3 + 2, axis)) / 3;
    }
  }
  // A box is six numbers; then the first triangle and how many, or the second of two boxes (the first comes next).
  const boxes: number[] = [];
  // Appends a box and then everything inside it, so the first half begins 8 numbers after its
  // parent. With 10 triangles, the root splits them into 5 and 5; the first half takes offsets 8
  // to 31, so the root's seventh number becomes 32.
  const build = (start: number, end: number) => {
    const box = boxes.length;
    const low = [Infinity, Infinity, Infinity];
    const high = [-Infinity, -Infinity, -Infinity];
    for (let i = start; i < end; i++) {
      for (let corner = 0; corner < 3; corner++) {
        for (let axis = 0; axis < 3; axis++) {
          const place = at((order[i] ?? 0) * 3 + corner, axis);
          low[axis] = Math.min(low[axis] ?? 0, place);
          high[axis] = Math.max(high[axis] ?? 0, place);
        }
      }
    }
    boxes.push(...low, ...high, start, end - start);
    if (end - start <= LEAF) return;
    const sizes = high.map((top, axis) => top - (low[axis] ?? 0));
    const axis = sizes.indexOf(Math.max(...sizes));
    // `subarray` shares memory with `order`, so this sorts the list itself, but only within this
    // box.
    order.subarray(start, end).sort((a, b) => (middle[a * 3 + axis] ?? 0) - (middle[b * 3 + axis] ?? 0));
    // Halving by count, not by position, ends the recursion even if all middles coincide.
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

  const hits = (face: number, from: Vector3, towards: Vector3, near: number, far: number) => {
    a.fromArray(places, (faces[face * 3] ?? 0) * 3);
    b.fromArray(places, (faces[face * 3 + 1] ?? 0) * 3).sub(a);
    c.fromArray(places, (faces[face * 3 + 2] ?? 0) * 3).sub(a);
    cross.crossVectors(towards, c);
    const slant = b.dot(cross);
    // The ray runs parallel to the triangle, or the triangle has no area. The sign is ignored, so
    // both sides block.
    if (Math.abs(slant) < 1e-12) return false;
    side.subVectors(from, a);
    const u = side.dot(cross) / slant;
    if (u < 0 || u > 1) return false;
    other.crossVectors(side, b);
    const v = towards.dot(other) / slant;
    if (v < 0 || u + v > 1) return false;
    // Measured in lengths of `towards`, so `near` and `far` are plain distances only if that has
    // length 1.
    const distance = c.dot(other) / slant;
    return distance > near && distance < far;
  };

  const stack = new Uint32Array(64);
  return {
    isBlocked(from, towards, near, far) {
      const start = [from.x, from.y, from.z];
      const step = [1 / towards.x, 1 / towards.y, 1 / towards.z];
      let top = 0;
      if (count > 0) stack[top++] = 0;
      while (top > 0) {
        const box = stack[--top] ?? 0;
        let [enter, leave] = [near, far];
        for (let axis = 0; axis < 3; axis++) {
          const one = ((tree[box + axis] ?? 0) - (start[axis] ?? 0)) * (step[axis] ?? 0);
          const two = ((tree[box + 3 + axis] ?? 0) - (start[axis] ?? 0)) * (step[axis] ?? 0);
          enter = Math.max(enter, Math.min(one, two));
          leave = Math.min(leave, Math.max(one, two));
        }
        // A ray parallel to a box's side that starts exactly on it gives 0 * Infinity, which is
        // NaN. This comparison is then false, so the box is still searched and no hit is lost.
        if (enter > leave) continue;
        const [next = 0, many = 0] = [tree[box + 6], tree[box + 7]];
        if (many === 0) {
          stack[top++] = box + 8;
          stack[top++] = next;
          continue;
        }
        for (let i = next; i < next + many; i++) {
          if (hits(order[i] ?? 0, from, towards, near, far)) return true;
        }
      }
      return false;
    },
  };
}

/** Directions spread evenly over half a ball, more of them upright: as matt paint gathers light. */
export function skyAbove(normal: Vector3, count: number): Vector3[] {
  // Crossing the normal with an axis almost parallel to it would leave hardly any length, so y
  // replaces x there.
  const across = new Vector3(Math.abs(normal.x) < 0.9 ? 1 : 0, Math.abs(normal.x) < 0.9 ? 0 : 1, 0)
    .cross(normal)
    .normalize();
  const along = new Vector3().crossVectors(normal, across);
  return Array.from({ length: count }, (_, i) => {
    // With a count of 4, shares run from 0.125 to 0.875 and heights along the normal from 0.94
    // down to 0.35. A `normal` of length 1 gives directions of length 1.
    const share = (i + 0.5) / count;
    const angle = i * 2.39996323;
    return new Vector3()
      .addScaledVector(across, Math.cos(angle) * Math.sqrt(share))
      .addScaledVector(along, Math.sin(angle) * Math.sqrt(share))
      .addScaledVector(normal, Math.sqrt(1 - share));
  });
}
