/*
 * Builds a slate from a flat board and four overlapping frame bars, then adds a crack and a
 * picture if they are asked for. Everything on the board is layered by its z value.
 */
import type { Group, Object3D } from 'three';
import { matte } from '../studio/paint.ts';
import { box, group, tube, type Placement } from '../studio/solids.ts';

/** A school slate in its wooden frame, facing +z, 3 wide and 2.3 high. With `isCracked`, it has a crack. */
export function schoolSlate(picture?: Object3D, isCracked = false, where: Placement = {}): Group {
  // The board's front is at z 0.12, half its depth. The crack runs at 0.14 and the picture sits at
  // 0.18, so neither is buried in the board and the picture's origin lies before the crack. The
  // four branches share the start [0, 0.2], which makes them read as one crack.
  return group(
    [
      box(matte('#23795a'), 2.7, 2, 0.24, { edgeRadius: 0.08 }),
      ...[-1, 1].flatMap((side) => [
        box(matte('#dd9148'), 3.1, 0.34, 0.42, { at: [0, side * 1.02, 0], edgeRadius: 0.14 }),
        box(matte('#dd9148'), 0.34, 2.3, 0.42, { at: [side * 1.38, 0, 0], edgeRadius: 0.14 }),
      ]),
      ...(isCracked
        ? [-1, 1].flatMap((side) => [
            tube(
              '#0d3a2c',
              [
                [0, 0.2, 0.14],
                [side * 0.45, 0.45, 0.14],
                [side * 0.7, 0.2, 0.14],
                [side * 1.15, 0.6, 0.14],
              ],
              [0.11, 0.03],
            ),
            tube(
              '#0d3a2c',
              [
                [0, 0.2, 0.14],
                [side * 0.3, -0.2, 0.14],
                [side * 0.75, -0.35, 0.14],
                [side * 0.95, -0.75, 0.14],
              ],
              [0.11, 0.03],
            ),
          ])
        : []),
      picture ? group([picture], { at: [0, 0, 0.18] }) : undefined,
    ],
    where,
  );
}
