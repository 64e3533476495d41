/**
 * A random generator with a seed: the same seed always gives the same numbers. So a picture looks the same
 * each time it is drawn.
 */
export interface Random {
  /** Returns a random number between `min` and `max`, by default between 0 and 1. */
  (min?: number, max?: number): number;
  /** Returns a random item of the list. */
  pick<T>(list: readonly T[]): T;
}

export function createRandom(seed: string | number): Random {
  let state = 2166136261;
  for (const letter of String(seed)) state = Math.imul(state ^ letter.charCodeAt(0), 16777619);
  const nextNumber = () => {
    state = (state + 0x6d2b79f5) | 0;
    let t = Math.imul(state ^ (state >>> 15), 1 | state);
    t = (t + Math.imul(t ^ (t >>> 7), 61 | t)) ^ t;
    return ((t ^ (t >>> 14)) >>> 0) / 4294967296;
  };
  const draw = (min = 0, max = 1) => min + nextNumber() * (max - min);
  return Object.assign(draw, {
    pick<T>(list: readonly T[]): T {
      const item = list[Math.floor(nextNumber() * list.length)];
      if (item === undefined) throw new Error('pick needs a list with something in it');
      return item;
    },
  });
}
