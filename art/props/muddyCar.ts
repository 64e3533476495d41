import { createRandom } from '../studio/random.ts';
import { gloss, matte } from '../studio/paint.ts';
import { ball, group, type Point, type Placement } from '../studio/solids.ts';
import { car } from './things.ts';

export const MUD = '#8a5a34';
/** A toy car that is muddy from its rear, at x = -1.6, up to `cleanFromX`. Its front is at x = 1.6. */
export const muddyCar = (colour: string, cleanFromX: number, seed: string, where: Placement = {}) => {
  const random = createRandom(seed);
  return group(
    [
      car(gloss(colour), 'car'),
      ...Array.from({ length: 46 }, () => {
        const x = random(-1.55, cleanFromX);
        const isBelowRoof = Math.abs(x + 0.15) < 0.8;
        const isOnTop = random() > 0.5;
        const z = random(-0.7, 0.78);
        const at: Point = isOnTop
          ? [x, isBelowRoof ? 1.78 : 1.2, z]
          : [x, random(0.55, isBelowRoof ? 1.6 : 1.15), isBelowRoof && random() > 0.5 ? 0.68 : 0.78];
        return ball(
          matte(random() > 0.5 ? MUD : '#a06a40'),
          isOnTop
            ? [random(0.18, 0.42), 0.1, random(0.15, 0.32)]
            : [random(0.16, 0.4), random(0.12, 0.3), 0.09],
          { at },
        );
      }),
    ],
    where,
  );
};
