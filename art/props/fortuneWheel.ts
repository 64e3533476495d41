import type { Group } from 'three';
import { type Colour, gloss, gold } from '../studio/paint.ts';
import { ball, type Flat, group, post, ring, slab, type Where } from '../studio/solids.ts';

/** A wheel of fortune, two units in radius, its pointer on top. */
export function fortuneWheel(colours: readonly string[], rim: Colour = gold(), where: Where = {}): Group {
  const wide = (Math.PI * 2) / colours.length;
  const field = (i: number): Flat[] => [
    [0, 0],
    ...Array.from({ length: 9 }, (_, step): Flat => {
      const angle = (i + step / 8) * wide;
      return [Math.cos(angle) * 1.75, Math.sin(angle) * 1.75];
    }),
  ];
  return group(
    [
      ...colours.map((colour, i) => slab(gloss(colour), field(i), 0.4, { round: 0.06 })),
      ring(rim, 1.82, 0.24),
      ...colours.map((_, i) =>
        ball('#ffffff', 0.15, { at: [Math.cos(i * wide) * 1.82, Math.sin(i * wide) * 1.82, 0.2] }),
      ),
      ball(rim, [0.42, 0.42, 0.3], { at: [0, 0, 0.2] }),
      post(gloss('#ffffff'), 0.36, 0.05, 0.8, { at: [0, 2.35, 0.25], turn: [180, 0, 0], round: 0.1 }),
    ],
    where,
  );
}
