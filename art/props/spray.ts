import type { Group, Object3D } from 'three';
import { createRandom } from '../studio/random.ts';
import { type Colour, felt } from '../studio/paint.ts';
import { ball, group, type Placement } from '../studio/solids.ts';

interface SprayOptions {
  /** The speed outwards and upwards, in units per second. */
  outwardSpeed?: number;
  upwardSpeed?: number;
  duration?: number;
}

/**
 * Things that were thrown up from the origin `age` seconds ago. They fly, fall and shrink until they
 * disappear.
 */
export function spray(
  seed: string,
  count: number,
  age: number,
  drawPart: (i: number) => Object3D,
  { outwardSpeed = 4, upwardSpeed = 8, duration = 0.8 }: SprayOptions = {},
  where: Placement = {},
): Group {
  const random = createRandom(`spray${seed}`);
  if (age < 0 || age >= duration) return group([]);
  return group(
    Array.from({ length: count }, (_, i) => {
      const angle = ((i + random(-0.3, 0.3)) / count) * Math.PI * 2;
      const [distance, riseSpeed, spin] = [
        random(0.4, 1) * outwardSpeed * age,
        random(0.5, 1) * upwardSpeed,
        random(200, 700) * age,
      ];
      return group([drawPart(i)], {
        at: [Math.cos(angle) * distance, riseSpeed * age - 14 * age * age, Math.sin(angle) * distance],
        turn: [spin, spin * 0.6, i * 40],
        size: Math.min(1, (1 - age / duration) * 2.5),
      });
    }),
    where,
  );
}

/** Dust that spreads along the ground, `age` seconds after something has landed. */
export const dust = (colour: Colour, age: number, size = 1, where: Placement = {}): Group =>
  age < 0 || age > 0.6
    ? group([])
    : group(
        Array.from({ length: 9 }, (_, i) => {
          const angle = (i / 9) * Math.PI * 2 + 0.3;
          const distance = (1.1 + 2.2 * (1 - (1 - age / 0.6) ** 3)) * size;
          return ball(felt(colour), (0.3 + (i % 3) * 0.1) * size * Math.sin(Math.PI * (0.25 + age * 1.24)), {
            at: [Math.cos(angle) * distance, 0.2 + age * 0.8, Math.sin(angle) * distance * 0.8],
          });
        }),
        where,
      );
