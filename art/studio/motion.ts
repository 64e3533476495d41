import type { Point } from './solids.ts';

/**
 * How a value changes between two keyframes. Each function maps the elapsed share of time to the share of the
 * change, both from 0 to 1.
 */
const EASINGS = {
  line: (t: number) => t,
  soft: (t: number) => t * t * (3 - 2 * t),
  /** Starts slowly and gets faster, like a falling thing. */
  fall: (t: number) => t * t,
  /** Starts fast and slows down, like something thrown upwards. */
  rise: (t: number) => 1 - (1 - t) ** 2,
  /** Overshoots the end value and comes back. */
  over: (t: number) => 1 + 2.9 * (t - 1) ** 3 + 1.9 * (t - 1) ** 2,
  /** First moves a little in the opposite direction. */
  back: (t: number) => 2.9 * t ** 3 - 1.9 * t ** 2,
};
export type Easing = keyof typeof EASINGS;
/** A keyframe: the time in seconds, the value at this time, and how the value changes on the way there. */
export type Keyframe<T> = readonly [second: number, value: T, easing?: Easing];

/**
 * Interpolates between two numbers, or between two arrays or objects of numbers, such as points and stances.
 */
export function interpolate<T>(from: T, to: T, share: number): T {
  if (typeof from === 'number') return (from + (Number(to) - from) * share) as T;
  if (Array.isArray(from)) return from.map((part, i) => interpolate(part, (to as unknown[])[i], share)) as T;
  const entries = Object.entries(from as Record<string, unknown>);
  return Object.fromEntries(
    entries.map(([name, part]) => [name, interpolate(part, (to as Record<string, unknown>)[name], share)]),
  ) as T;
}

/**
 * Returns a function that gives the value at a time, interpolated between keyframes. Example: `track([0, 10],
 * [2, 20])(1)` is 15.
 */
export const track =
  <T>(...keyframes: readonly Keyframe<T>[]) =>
  (second: number): T => {
    const next = keyframes.findIndex(([keyframeSecond]) => keyframeSecond > second);
    const [to, from] = [keyframes.at(next), keyframes.at(next - 1)];
    if (!to || !from) throw new Error('A track needs keys');
    if (next <= 0) return to[1];
    const share = (second - from[0]) / (to[0] - from[0]);
    return interpolate(from[1], to[1], EASINGS[to[2] ?? 'soft'](share));
  };

/**
 * Returns a function that gives the value at a time. It changes at once, without interpolation: for moods and
 * gazes.
 */
export const steps =
  <T>(...keyframes: readonly (readonly [second: number, value: T])[]) =>
  (second: number): T => {
    const currentKeyframe =
      keyframes.findLast(([keyframeSecond]) => keyframeSecond <= second) ?? keyframes[0];
    if (!currentKeyframe) throw new Error('Steps need keys');
    return currentKeyframe[1];
  };

/**
 * The swinging after a hit: 1 at the moment of the hit, then a damped oscillation around 0. The higher the
 * `damping`, the sooner the swinging ends.
 */
export const getSwingAfterHit = (secondsSinceHit: number, swingsPerSecond = 3, damping = 7) =>
  secondsSinceHit < 0
    ? 0
    : Math.exp(-damping * secondsSinceHit) * Math.cos(2 * Math.PI * swingsPerSecond * secondsSinceHit);

/**
 * Returns a `size` that flattens a thing by this share and widens it, so that its volume stays the same.
 * Negative shares stretch it.
 */
export const getSquashedSize = (flattening: number): Point => {
  const widening = 1 / Math.sqrt(1 - flattening);
  return [widening, 1 - flattening, widening];
};

/** Returns the height above the ground during a hop that takes `totalSeconds`. */
export const getHopHeight = (elapsedSeconds: number, totalSeconds: number, maxHeight: number) =>
  elapsedSeconds <= 0 || elapsedSeconds >= totalSeconds
    ? 0
    : 4 * maxHeight * (elapsedSeconds / totalSeconds) * (1 - elapsedSeconds / totalSeconds);

/**
 * Returns the position of a thrown thing after this share of its flight. In the middle of the flight, the
 * thing is `arcHeight` above the straight line from start to end.
 */
export const getThrowPosition = (start: Point, end: Point, arcHeight: number, flightShare: number): Point => {
  const [x, y, z] = interpolate(start, end, flightShare);
  return [x, y + 4 * arcHeight * flightShare * (1 - flightShare), z];
};
