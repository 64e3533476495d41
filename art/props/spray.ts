import type { Group, Object3D } from 'three';
import { chance } from '../studio/chance.ts';
import { type Colour, felt } from '../studio/paint.ts';
import { ball, group, type Where } from '../studio/solids.ts';

interface Spray {
  /** The speed outwards and upwards, in units per second. */
  out?: number;
  up?: number;
  seconds?: number;
}

/**
 * Things that have been thrown up from the origin `since` seconds ago. They fly, fall and shrink until they
 * disappear.
 */
export function spray(
  seed: string,
  count: number,
  since: number,
  make: (i: number) => Object3D,
  { out = 4, up = 8, seconds = 0.8 }: Spray = {},
  where: Where = {},
): Group {
  const any = chance(`spray${seed}`);
  if (since < 0 || since >= seconds) return group([]);
  return group(
    Array.from({ length: count }, (_, i) => {
      const angle = ((i + any(-0.3, 0.3)) / count) * Math.PI * 2;
      const [away, rise, spin] = [any(0.4, 1) * out * since, any(0.5, 1) * up, any(200, 700) * since];
      return group([make(i)], {
        at: [Math.cos(angle) * away, rise * since - 14 * since * since, Math.sin(angle) * away],
        turn: [spin, spin * 0.6, i * 40],
        size: Math.min(1, (1 - since / seconds) * 2.5),
      });
    }),
    where,
  );
}

/** Dust that spreads along the ground when something lands. */
export const dust = (colour: Colour, since: number, size = 1, where: Where = {}): Group =>
  since < 0 || since > 0.6
    ? group([])
    : group(
        Array.from({ length: 9 }, (_, i) => {
          const angle = (i / 9) * Math.PI * 2 + 0.3;
          const away = (1.1 + 2.2 * (1 - (1 - since / 0.6) ** 3)) * size;
          return ball(
            felt(colour),
            (0.3 + (i % 3) * 0.1) * size * Math.sin(Math.PI * (0.25 + since * 1.24)),
            {
              at: [Math.cos(angle) * away, 0.2 + since * 0.8, Math.sin(angle) * away * 0.8],
            },
          );
        }),
        where,
      );
