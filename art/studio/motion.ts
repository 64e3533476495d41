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
/** When a value is reached, the value, and how it changes on the way there. */
export type Keyframe<T> = readonly [second: number, value: T, way?: Easing];

/**
 * Interpolates between two numbers, or between two arrays or objects of numbers, such as points and stances.
 */
export function blend<T>(from: T, to: T, share: number): T {
  if (typeof from === 'number') return (from + (Number(to) - from) * share) as T;
  if (Array.isArray(from)) return from.map((part, i) => blend(part, (to as unknown[])[i], share)) as T;
  const parts = Object.entries(from as Record<string, unknown>);
  return Object.fromEntries(
    parts.map(([name, part]) => [name, blend(part, (to as Record<string, unknown>)[name], share)]),
  ) as T;
}

/**
 * Returns a function that gives the value at a time, interpolated between keyframes. Example: `track([0, 10],
 * [2, 20])(1)` is 15.
 */
export const track =
  <T>(...keys: readonly Keyframe<T>[]) =>
  (second: number): T => {
    const next = keys.findIndex(([at]) => at > second);
    const [to, from] = [keys.at(next), keys.at(next - 1)];
    if (!to || !from) throw new Error('A track needs keys');
    if (next <= 0) return to[1];
    const share = (second - from[0]) / (to[0] - from[0]);
    return blend(from[1], to[1], EASINGS[to[2] ?? 'soft'](share));
  };

/**
 * Returns a function that gives the value at a time. It changes at once, without interpolation: for moods and
 * gazes.
 */
export const steps =
  <T>(...keys: readonly (readonly [second: number, value: T])[]) =>
  (second: number): T => {
    const key = keys.findLast(([at]) => at <= second) ?? keys[0];
    if (!key) throw new Error('Steps need keys');
    return key[1];
  };

/**
 * The swinging after a hit: 1 at the moment of the hit, then a damped oscillation around 0. `since` is the
 * time since the hit in seconds, `rate` the number of swings a second, `calm` how fast they fade.
 */
export const swing = (since: number, rate = 3, calm = 7) =>
  since < 0 ? 0 : Math.exp(-calm * since) * Math.cos(2 * Math.PI * rate * since);

/**
 * Returns a `size` that flattens a thing by this share and widens it, so that its volume stays the same.
 * Negative shares stretch it.
 */
export const squash = (by: number): Point => {
  const wide = 1 / Math.sqrt(1 - by);
  return [wide, 1 - by, wide];
};

/**
 * Returns the height of a hop. It began `since` seconds ago, takes `seconds`, and is `high` at its highest
 * point.
 */
export const hop = (since: number, seconds: number, high: number) =>
  since <= 0 || since >= seconds ? 0 : 4 * high * (since / seconds) * (1 - since / seconds);

/**
 * Returns the position of a thrown thing after this share of its flight. At half of it, the thing is `high`
 * above the straight line.
 */
export const thrown = (from: Point, to: Point, high: number, share: number): Point => {
  const [x, y, z] = blend(from, to, share);
  return [x, y + 4 * high * share * (1 - share), z];
};
