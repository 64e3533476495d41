import { chance } from '../studio/chance.ts';
import { felt, matte } from '../studio/paint.ts';
import { ball, group, pill, type Point } from '../studio/solids.ts';

/** A heap of hay: felt mounds with straws that stand out of them. */
export const hay = (seed: string, places: readonly (readonly [Point, Point])[], straws: number) => {
  const any = chance(seed);
  return group([
    ...places.map(([at, size], i) => ball(felt(i % 2 ? '#f2c84a' : '#e8b838'), size, { at })),
    ...Array.from({ length: straws }, () => {
      const [at, size] = any.pick(places);
      const angle = any(0, Math.PI);
      const up = any(0.05, 1.4);
      const spot: Point = [
        at[0] + Math.cos(angle) * Math.cos(up) * size[0],
        at[1] + Math.sin(up) * size[1],
        at[2] + Math.sin(angle) * Math.cos(up) * size[2],
      ];
      return pill(matte(any.pick(['#ffe07a', '#d9a42a', '#fff0a8'])), 0.055, any(0.6, 1.3), {
        at: spot,
        turn: [any(-60, 60), any(0, 180), any(-80, 80)],
      });
    }),
  ]);
};
