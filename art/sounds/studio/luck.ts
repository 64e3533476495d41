import { type Chance, chance } from '../../studio/chance.ts';

let current = chance('sound');

/** Every sound starts from its own seed, so that it can be made again. */
export const seed = (name: string): void => {
  current = chance(name);
};

export const luck: Chance = Object.assign((low?: number, high?: number) => current(low, high), {
  pick: <T>(list: readonly T[]): T => current.pick(list),
});
