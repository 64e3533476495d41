import type { Group } from 'three';
import { chance } from '../studio/chance.ts';
import { darker, lighter, matte } from '../studio/paint.ts';
import { box, group, pill, type Where } from '../studio/solids.ts';

/** A bridge of planks along +x from 0, its walk at height 0, `length` units long, with rope rails. */
export function plankBridge(length: number, colour: string, rope: string, where: Where = {}): Group {
  const any = chance(`bridge${length}${colour}`);
  const count = Math.round(length / 0.62);
  return group(
    [
      ...Array.from({ length: count }, (_, i) =>
        box(
          matte(any() > 0.5 ? lighter(colour, any(0, 0.18)) : darker(colour, any(0, 0.12))),
          0.54,
          0.24,
          2,
          { at: [0.3 + i * 0.62, -0.12, any(-0.06, 0.06)], turn: [0, any(-3, 3), any(-2, 2)], round: 0.08 },
        ),
      ),
      ...[-0.9, 0.9].flatMap((z) => [
        pill(matte(rope), 0.07, length, { at: [length / 2, 0.75, z], turn: [0, 0, 90] }),
        ...Array.from({ length: Math.ceil(count / 3) }, (_, i) =>
          pill(matte(darker(colour, 0.2)), 0.09, 1, { at: [0.4 + i * 1.86, 0.35, z] }),
        ),
      ]),
    ],
    where,
  );
}
