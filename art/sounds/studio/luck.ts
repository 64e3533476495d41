import { type Chance, chance } from '../../studio/chance.ts';

let current = chance('sound');

/** Restarts the random numbers. Each sound has its own seed, so that it is the same each time it is made. */
export const seedLuck = (name: string): void => {
  current = chance(name);
};

/** Random numbers for the sounds, such as `luck(0.5, 1)`. */
export const luck: Chance = Object.assign((low?: number, high?: number) => current(low, high), {
  pick: <T>(list: readonly T[]): T => current.pick(list),
});
