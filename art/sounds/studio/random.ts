import { type Random, createRandom } from '../../studio/random.ts';

let generator = createRandom('sound');

/** Restarts the random numbers. Each sound has its own seed, so that it is the same each time it is made. */
export const seedRandom = (name: string): void => {
  generator = createRandom(name);
};

/** Random numbers for the sounds, such as `random(0.5, 1)`. */
export const random: Random = Object.assign((min?: number, max?: number) => generator(min, max), {
  pick: <T>(list: readonly T[]): T => generator.pick(list),
});
