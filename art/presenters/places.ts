/*
 * Vector arithmetic on triples of coordinates; each result is new and the arguments stay
 * unchanged.
 */
import type { Place } from './human.ts';

export const plus = (a: Place, b: Place, share = 1): Place => [
  a[0] + share * b[0],
  a[1] + share * b[1],
  a[2] + share * b[2],
];
export const unit = (a: Place): Place => {
  // A zero vector stays zero instead of becoming NaN.
  const length = Math.hypot(...a) || 1;
  return [a[0] / length, a[1] / length, a[2] / length];
};
export const dot = (a: Place, b: Place) => a[0] * b[0] + a[1] * b[1] + a[2] * b[2];
export const cross = (a: Place, b: Place): Place => [
  a[1] * b[2] - a[2] * b[1],
  a[2] * b[0] - a[0] * b[2],
  a[0] * b[1] - a[1] * b[0],
];
