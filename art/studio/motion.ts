import type { Point } from './solids.ts';

/** How something gets from one value to the next, from 0 to 1. */
const WAYS = {
  line: (t: number) => t,
  soft: (t: number) => t * t * (3 - 2 * t),
  /** Gathers speed, like whatever falls. */
  fall: (t: number) => t * t,
  /** Loses speed, like whatever was thrown up. */
  rise: (t: number) => 1 - (1 - t) ** 2,
  /** Shoots past the end and comes back. */
  over: (t: number) => 1 + 2.9 * (t - 1) ** 3 + 1.9 * (t - 1) ** 2,
  /** Draws back before it starts. */
  back: (t: number) => 2.9 * t ** 3 - 1.9 * t ** 2,
};
export type Way = keyof typeof WAYS;
/** A value, when it is reached, and on which way. */
export type Key<T> = readonly [second: number, value: T, way?: Way];

/** Between two numbers, points, stances: whatever is made of numbers. */
export function blend<T>(from: T, to: T, share: number): T {
  if (typeof from === 'number') return (from + (Number(to) - from) * share) as T;
  if (Array.isArray(from)) return from.map((part, i) => blend(part, (to as unknown[])[i], share)) as T;
  const parts = Object.entries(from as Record<string, unknown>);
  return Object.fromEntries(
    parts.map(([name, part]) => [name, blend(part, (to as Record<string, unknown>)[name], share)]),
  ) as T;
}

/** A value that moves from key to key. */
export const track =
  <T>(...keys: readonly Key<T>[]) =>
  (second: number): T => {
    const next = keys.findIndex(([at]) => at > second);
    const [to, from] = [keys.at(next), keys.at(next - 1)];
    if (!to || !from) throw new Error('A track needs keys');
    if (next <= 0) return to[1];
    const share = (second - from[0]) / (to[0] - from[0]);
    return blend(from[1], to[1], WAYS[to[2] ?? 'soft'](share));
  };

/** A value that jumps: moods, looks. */
export const steps =
  <T>(...keys: readonly (readonly [second: number, value: T])[]) =>
  (second: number): T => {
    const key = keys.findLast(([at]) => at <= second) ?? keys[0];
    if (!key) throw new Error('Steps need keys');
    return key[1];
  };

/** What a blow leaves behind: full at once, then swinging out. */
export const swing = (since: number, rate = 3, calm = 7) =>
  since < 0 ? 0 : Math.exp(-calm * since) * Math.cos(2 * Math.PI * rate * since);

/** Pressed flat by that share, and so much wider; below 0 it is stretched. */
export const squash = (by: number): Point => {
  const wide = 1 / Math.sqrt(1 - by);
  return [wide, 1 - by, wide];
};

/** How high a hop has come that starts `since` seconds ago. */
export const hop = (since: number, seconds: number, high: number) =>
  since <= 0 || since >= seconds ? 0 : 4 * high * (since / seconds) * (1 - since / seconds);

/** On the way of something thrown, `high` above the straight line. */
export const thrown = (from: Point, to: Point, high: number, share: number): Point => {
  const [x, y, z] = blend(from, to, share);
  return [x, y + 4 * high * share * (1 - share), z];
};
