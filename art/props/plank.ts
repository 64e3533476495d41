import type { Group } from 'three';
import { createRandom } from '../studio/random.ts';
import { darker, lighter, matte } from '../studio/paint.ts';
import { box, group, pill, type Placement } from '../studio/solids.ts';

/**
 * A bridge of planks with ropes as rails. It starts at the origin and is `length` units long, towards +x. Its
 * upper side is at height 0.
 */
export function plankBridge(
  length: number,
  colour: string,
  ropeColour: string,
  where: Placement = {},
): Group {
  const random = createRandom(`bridge${length}${colour}`);
  const count = Math.round(length / 0.62);
  return group(
    [
      ...Array.from({ length: count }, (_, i) =>
        box(
          matte(random() > 0.5 ? lighter(colour, random(0, 0.18)) : darker(colour, random(0, 0.12))),
          0.54,
          0.24,
          2,
          {
            at: [0.3 + i * 0.62, -0.12, random(-0.06, 0.06)],
            turn: [0, random(-3, 3), random(-2, 2)],
            edgeRadius: 0.08,
          },
        ),
      ),
      ...[-0.9, 0.9].flatMap((z) => [
        pill(matte(ropeColour), 0.07, length, { at: [length / 2, 0.75, z], turn: [0, 0, 90] }),
        ...Array.from({ length: Math.ceil(count / 3) }, (_, i) =>
          pill(matte(darker(colour, 0.2)), 0.09, 1, { at: [0.4 + i * 1.86, 0.35, z] }),
        ),
      ]),
    ],
    where,
  );
}
