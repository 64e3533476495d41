/*
 * Builds a hoop from a ring, a net of sixteen crossing strings and a board behind it at negative
 * z.
 */
import type { Group } from 'three';
import { gloss, matte, paint } from '../studio/paint.ts';
import { box, group, pill, type Point, ring, tube, type Placement } from '../studio/solids.ts';

/** A basketball hoop with its board. The centre of the ring is the origin; the ring is two units wide. */
export function basketHoop(colour = '#ff5a2f', where: Placement = {}): Group {
  // Returns one string of the net from top to bottom; `direction` is 1 or -1 and sets which way it
  // winds.
  const getNetLine = (i: number, direction: number): Point[] =>
    [0, 1, 2, 3].map((row) => {
      // 0.785 is an eighth of a turn, so eight strings go once around.
      const angle = i * 0.785 + row * direction * 0.3;
      // The net narrows from 0.98, just inside the ring, to 0.59 in the last row.
      const radius = 0.98 - row * 0.13;
      return [Math.cos(angle) * radius, -0.1 - row * 0.38, Math.sin(angle) * radius];
    });
  return group(
    [
      ring(gloss(colour), 1, 0.12, { turn: [90, 0, 0] }),
      ...Array.from({ length: 8 }, (_, i) => [
        tube(matte('#ffffff'), getNetLine(i, 1), 0.045),
        tube(matte('#ffffff'), getNetLine(i, -1), 0.045),
      ]).flat(),
      box(paint('#ffffff'), 3.4, 2.3, 0.24, { at: [0, 0.95, -1.3], edgeRadius: 0.1 }),
      box(gloss(colour), 1.3, 0.95, 0.1, { at: [0, 0.65, -1.2], edgeRadius: 0.04 }),
      box(paint('#ffffff'), 1.05, 0.7, 0.12, { at: [0, 0.65, -1.18], edgeRadius: 0.04 }),
      pill(gloss(colour), 0.12, 0.6, { at: [0, 0, -1.15], turn: [90, 0, 0] }),
    ],
    where,
  );
}
