/*
 * Small helpers for three-part vectors; each returns a new value and leaves its arguments as they
 * were.
 */
import type { Vector } from './human.ts';

export const add = (a: Vector, b: Vector, factor = 1): Vector => [
  a[0] + factor * b[0],
  a[1] + factor * b[1],
  a[2] + factor * b[2],
];
export const normalize = (a: Vector): Vector => {
  // A zero vector would divide by 0, so its length counts as 1 and the result stays [0, 0, 0]
  // instead of NaN.
  const length = Math.hypot(...a) || 1;
  return [a[0] / length, a[1] / length, a[2] / length];
};
export const dot = (a: Vector, b: Vector) => a[0] * b[0] + a[1] * b[1] + a[2] * b[2];
export const cross = (a: Vector, b: Vector): Vector => [
  a[1] * b[2] - a[2] * b[1],
  a[2] * b[0] - a[0] * b[2],
  a[0] * b[1] - a[1] * b[0],
];
