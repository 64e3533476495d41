/**
 * A random generator with a seed: the same seed always gives the same numbers. So a picture looks the same
 * each time it is drawn.
 */
export interface Chance {
  /** Returns a random number between `low` and `high`, by default between 0 and 1. */
  (low?: number, high?: number): number;
  /** Returns a random item of the list. */
  pick<T>(list: readonly T[]): T;
}

export function chance(seed: string | number): Chance {
  let state = 2166136261;
  for (const letter of String(seed)) state = Math.imul(state ^ letter.charCodeAt(0), 16777619);
  const next = () => {
    state = (state + 0x6d2b79f5) | 0;
    let t = Math.imul(state ^ (state >>> 15), 1 | state);
    t = (t + Math.imul(t ^ (t >>> 7), 61 | t)) ^ t;
    return ((t ^ (t >>> 14)) >>> 0) / 4294967296;
  };
  const draw = (low = 0, high = 1) => low + next() * (high - low);
  return Object.assign(draw, {
    pick<T>(list: readonly T[]): T {
      const item = list[Math.floor(next() * list.length)];
      if (item === undefined) throw new Error('pick needs a list with something in it');
      return item;
    },
  });
}
