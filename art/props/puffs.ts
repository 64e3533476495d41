import type { Group } from 'three';
import { chance } from '../studio/chance.ts';
import { type Colour, felt, gloss, paint } from '../studio/paint.ts';
import { ball, group, type Point, type Where } from '../studio/solids.ts';

/** Dust, steam or foam: soft balls that grow along a line from `from` to `to`. */
export function puffs(
  seed: string,
  colour: Colour,
  from: Point,
  to: Point,
  count = 8,
  where: Where = {},
): Group {
  const any = chance(`puffs${seed}`);
  return group(
    Array.from({ length: count }, (_, i) => {
      const share = i / Math.max(1, count - 1);
      const spread = 0.25 + share * 0.4;
      return ball(felt(colour), 0.22 + share * 0.42 + any(-0.06, 0.1), {
        at: [0, 1, 2].map(
          (axis) => (from[axis] ?? 0) + ((to[axis] ?? 0) - (from[axis] ?? 0)) * share + any(-spread, spread),
        ) as unknown as Point,
      });
    }),
    where,
  );
}

/** Drops thrown up from the origin in a crown. */
export function splash(seed: string, colour: string, size = 1, where: Where = {}): Group {
  const any = chance(`splash${seed}`);
  const water = gloss(paint(colour, { glow: 0.1 }));
  return group(
    Array.from({ length: 22 }, (_, i) => {
      const angle = (i / 22) * Math.PI * 2 + any(-0.1, 0.1);
      const out = any(0.6, 1.5);
      const up = any(0.1, 1.7) * (1.7 - out * 0.6);
      return ball(water, any(0.08, 0.24), {
        at: [Math.cos(angle) * out, up, Math.sin(angle) * out * 0.6],
        size: [1, 1.35, 1],
      });
    }),
    { ...where, size: size },
  );
}

/** Loose balls, ducks, coins: `make` is called for each place of a heap that is `wide` and `high` units. */
export function heap(
  seed: string,
  count: number,
  wide: number,
  high: number,
  make: (at: Point, i: number, turn: number) => Group | ReturnType<typeof ball>,
  where: Where = {},
): Group {
  const any = chance(`heap${seed}`);
  return group(
    Array.from({ length: count }, (_, i) => {
      const up = (i / count) ** 1.4;
      const out = (1 - up) * wide;
      const angle = i * 2.39996;
      const far = Math.sqrt(any(0.15, 1)) * out;
      return make([Math.cos(angle) * far, up * high, Math.sin(angle) * far * 0.7], i, any(0, 360));
    }),
    where,
  );
}
