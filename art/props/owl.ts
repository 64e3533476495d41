import { glow, gold, matte, metal } from '../studio/paint.ts';
import { ball, group, lathe, post, ring, type Placement } from '../studio/solids.ts';

/** A clockwork owl as high as a house, with red lamps for eyes. */
export const clockworkOwl = (where: Placement = {}) =>
  group(
    [
      lathe(matte('#9a6238'), [
        [0, 0],
        [1.5, 0.1],
        [1.9, 1.2],
        [1.75, 2.8],
        [1.2, 3.5],
        [0, 3.6],
      ]),
      ball(matte('#c98a55'), [1.35, 1.5, 0.6], { at: [0, 1.55, 1.35] }),
      ...[0, 1, 2].flatMap((row) =>
        [-1, 0, 1].map((x) =>
          ball(matte('#a8703f'), [0.28, 0.2, 0.1], {
            at: [x * 0.62 + (row % 2 ? 0.3 : 0), 2.2 - row * 0.5, 1.9 - Math.abs(x) * 0.14],
          }),
        ),
      ),
      ball(matte('#a8693c'), [1.9, 1.35, 1.5], { at: [0, 4.3, 0.1] }),
      ...[-1, 1].flatMap((side) => [
        ring(gold(), 0.72, 0.17, { at: [side * 0.8, 4.4, 1.42] }),
        ball(glow('#ff2f2f', 1.1), [0.62, 0.62, 0.25], { at: [side * 0.8, 4.4, 1.36] }),
        ball('#5a0a14', [0.2, 0.3, 0.1], { at: [side * 0.78, 4.4, 1.62] }),
        post(matte('#8a5530'), 0.5, 0.08, 1.2, {
          at: [side * 1.25, 5.1, 0.1],
          turn: [0, 0, side * -26],
          edgeRadius: 0.14,
        }),
        ball(matte('#84522f'), [0.42, 1.5, 0.9], { at: [side * 1.95, 1.9, 0.2], turn: [0, 0, side * 12] }),
        ...[-0.24, 0, 0.24].map((x) =>
          ball('#ffb52e', [0.16, 0.16, 0.34], { at: [side * 0.7 + x, 0.1, 1.7] }),
        ),
      ]),
      post(gold(), 0.26, 0.04, 0.6, { at: [0, 4.05, 1.5], turn: [118, 0, 0], edgeRadius: 0.08 }),
      group(
        [
          ring(metal('#ffd77a'), 0.42, 0.15, { at: [0, 0.8, 0] }),
          ring(metal('#ffd77a'), 0.42, 0.15, { at: [0, -0.0, 0] }),
          post(metal('#ffd77a'), 0.13, 0.13, 0.9, { at: [0, 0.4, -0.1], turn: [0, 0, 90] }),
        ],
        { at: [2.5, 2.6, -0.4], turn: [0, 90, 0] },
      ),
    ],
    where,
  );
