/*
 * Builds cutters from two mirrored halves that turn in opposite directions about the origin, with
 * a pin through the joint.
 */
import type { Group } from 'three';
import { type Colour, gloss, metal } from '../studio/paint.ts';
import { ball, group, type Point, post, slab, tube, type Placement } from '../studio/solids.ts';

/** Wire cutters that open towards +x, about four units long, the joint in the middle. */
export function wireCutters(
  colour: Colour = gloss('#ff2f3f'),
  openDegrees = 16,
  where: Placement = {},
): Group {
  const half = (side: 1 | -1) => {
    const grip: Point[] = [
      [0, 0, 0],
      [-0.7, side * 0.32, 0],
      [-1.6, side * 0.42, 0],
      [-2.5, side * 0.3, 0],
    ];
    // Each half turns by `openDegrees`, so 16 leaves 32 degrees between them. Grip and blade turn
    // as one: where the blade rises, the handle's end drops, to about y = -0.40. Scaling y by
    // `side` mirrors the blade.
    return group(
      [
        tube(colour, grip, [0.2, 0.26, 0.24]),
        slab(
          metal('#dfe6f2'),
          [
            [-0.1, -0.2],
            [0.5, -0.3],
            [1.5, -0.02],
            [1.5, 0.12],
            [0.4, 0.34],
            [-0.1, 0.22],
          ],
          0.34,
          { smooth: true, size: [1, side, 1], edgeRadius: 0.1 },
        ),
      ],
      { turn: [0, 0, side * openDegrees] },
    );
  };
  return group(
    [
      half(1),
      half(-1),
      post(metal('#8f9ab8'), 0.24, 0.24, 0.5, { at: [0, 0, -0.25], turn: [90, 0, 0] }),
      ball('#ffd23f', [0.14, 0.14, 0.08], { at: [0, 0, 0.27] }),
    ],
    where,
  );
}
