/*
 * Piles up flattened balls in two alternating yellows and scatters thin pills over them as straws.
 * A single generator made from the seed supplies the straws' mound, place, colour, length and
 * turn.
 */
import { createRandom } from '../studio/random.ts';
import { felt, matte } from '../studio/paint.ts';
import { ball, group, pill, type Point } from '../studio/solids.ts';

/** A heap of hay. Each mound has a position and three radii. Straws stand out of the mounds. */
export const hayHeap = (seed: string, mounds: readonly (readonly [Point, Point])[], strawCount: number) => {
  const random = createRandom(seed);
  return group([
    ...mounds.map(([at, size], i) => ball(felt(i % 2 ? '#f2c84a' : '#e8b838'), size, { at })),
    ...Array.from({ length: strawCount }, () => {
      const [at, size] = random.pick(mounds);
      // Half a turn keeps the sine from going negative, so straws stand only on the +z half of a
      // mound.
      const angle = random(0, Math.PI);
      const elevation = random(0.05, 1.4);
      // A point on the mound's ellipsoid, always above its centre because the elevation starts at
      // 0.05.
      const position: Point = [
        at[0] + Math.cos(angle) * Math.cos(elevation) * size[0],
        at[1] + Math.sin(elevation) * size[1],
        at[2] + Math.sin(angle) * Math.cos(elevation) * size[2],
      ];
      return pill(matte(random.pick(['#ffe07a', '#d9a42a', '#fff0a8'])), 0.055, random(0.6, 1.3), {
        at: position,
        turn: [random(-60, 60), random(0, 180), random(-80, 80)],
      });
    }),
  ]);
};
