/** Random numbers that are the same for the same seed, so that simulations can be repeated. */
export interface Random {
  /** Returns a number from 0 to 1, but never 1. */
  next(): number;
  /** Returns a whole number. Both limits are included. */
  integer(from: number, to: number): number;
  pick<T>(list: readonly T[]): T;
}

export function createSeededRandom(seed: number): Random {
  let state = seed >>> 0;
  const next = () => {
    state = (state + 0x6d2b79f5) >>> 0;
    let mixed = Math.imul(state ^ (state >>> 15), state | 1);
    mixed ^= mixed + Math.imul(mixed ^ (mixed >>> 7), mixed | 61);
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 4_294_967_296;
  };
  return {
    next,
    integer: (from, to) => from + Math.floor(next() * (to - from + 1)),
    pick<T>(list: readonly T[]) {
      if (list.length === 0) throw new Error('Nothing to pick from');
      return list[Math.floor(next() * list.length)] as T;
    },
  };
}
