import type { Group } from 'three';
import { createRandom } from '../studio/random.ts';
import { type Colour, felt, gloss, paint } from '../studio/paint.ts';
import { ball, group, type Point, type Placement } from '../studio/solids.ts';

/** Dust, steam or foam: soft balls that grow along a line from `from` to `to`. */
export function puffs(
  seed: string,
  colour: Colour,
  from: Point,
  to: Point,
  count = 8,
  where: Placement = {},
): Group {
  const random = createRandom(`puffs${seed}`);
  return group(
    Array.from({ length: count }, (_, i) => {
      const share = i / Math.max(1, count - 1);
      const spread = 0.25 + share * 0.4;
      return ball(felt(colour), 0.22 + share * 0.42 + random(-0.06, 0.1), {
        at: [0, 1, 2].map(
          (axis) =>
            (from[axis] ?? 0) + ((to[axis] ?? 0) - (from[axis] ?? 0)) * share + random(-spread, spread),
        ) as unknown as Point,
      });
    }),
    where,
  );
}

/** Drops of water that splash up from the origin, in the shape of a crown. */
export function splash(seed: string, colour: string, size = 1, where: Placement = {}): Group {
  const random = createRandom(`splash${seed}`);
  const water = gloss(paint(colour, { glow: 0.1 }));
  return group(
    Array.from({ length: 22 }, (_, i) => {
      const angle = (i / 22) * Math.PI * 2 + random(-0.1, 0.1);
      const distance = random(0.6, 1.5);
      const height = random(0.1, 1.7) * (1.7 - distance * 0.6);
      return ball(water, random(0.08, 0.24), {
        at: [Math.cos(angle) * distance, height, Math.sin(angle) * distance * 0.6],
        size: [1, 1.35, 1],
      });
    }),
    { ...where, size },
  );
}

/** A heap of small things, such as balls or coins. `drawThing` is called for each position in the heap. */
export function heap(
  seed: string,
  count: number,
  radius: number,
  height: number,
  drawThing: (at: Point, i: number, turn: number) => Group | ReturnType<typeof ball>,
  where: Placement = {},
): Group {
  const random = createRandom(`heap${seed}`);
  return group(
    Array.from({ length: count }, (_, i) => {
      const heightShare = (i / count) ** 1.4;
      const heapRadius = (1 - heightShare) * radius;
      const angle = i * 2.39996;
      const distance = Math.sqrt(random(0.15, 1)) * heapRadius;
      return drawThing(
        [Math.cos(angle) * distance, heightShare * height, Math.sin(angle) * distance * 0.7],
        i,
        random(0, 360),
      );
    }),
    where,
  );
}
