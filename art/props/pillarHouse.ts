import { gloss, glow, gold, lighter, matte } from '../studio/paint.ts';
import { box, group, post, type Placement } from '../studio/solids.ts';

/** A house of slabs and pillars with `floorCount` floors, standing at height 0. */
export const pillarHouse = (colour: string, floorCount: number, where: Placement = {}) =>
  group(
    Array.from({ length: floorCount }, (_, i) =>
      group(
        [
          box(i === floorCount - 2 ? gold() : matte('#e4dcd2'), 3.5, 0.42, 2.8, {
            at: [0, 0.21, 0],
            edgeRadius: 0.13,
          }),
          ...[-1, 1].flatMap((x) =>
            [-1, 1].map((z) => post(gloss(colour), 0.24, 0.24, 1.4, { at: [x * 1.35, 0.38, z * 1.05] })),
          ),
          box(gloss(lighter(colour, 0.34)), 2.4, 1.3, 1.9, { at: [0, 1.05, 0], edgeRadius: 0.1 }),
          ...[-0.6, 0.6].map((x) =>
            box(glow('#fff0b0', 0.4), 0.62, 0.7, 0.12, { at: [x, 1.1, 0.96], edgeRadius: 0.05 }),
          ),
        ],
        { at: [Math.sin(i * 1.7) * 0.07, i * 1.74, 0] },
      ),
    ).concat([
      group([box(matte('#e4dcd2'), 3.5, 0.42, 2.8, { at: [0, 0.21, 0], edgeRadius: 0.13 })], {
        at: [0, floorCount * 1.74, 0],
      }),
    ]),
    where,
  );
