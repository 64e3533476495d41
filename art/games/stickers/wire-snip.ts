import { headOf } from '../../figure/figure.ts';
import { hand } from '../../props/hand.ts';
import { hoop } from '../../props/hoop.ts';
import { scissors } from '../../props/scissors.ts';
import { starOutline } from '../../props/shapes.ts';
import { flame } from '../../props/things.ts';
import { bucket } from '../../props/tools.ts';
import { bomb } from '../../props/treasures.ts';
import { felt, glass, gloss, glow, matte, metal, paint, striped } from '../../studio/paint.ts';
import { ball, box, group, pill, type Point, post, slab, tube, lathe } from '../../studio/solids.ts';
import { face } from '../../studio/face.ts';
import type { Stickers } from '../Stickers.ts';
import { heroes } from '../heroes.ts';

const fuse = (points: readonly Point[]) => tube(matte('#f3d9a0'), points, 0.2);
const spark = (at: Point, size = 1) =>
  group(
    [
      slab(glow('#ffd21f', 0.8), starOutline(8, 0.55), 0.3, { size: 0.75 }),
      ball(glow('#fff6c8', 1), 0.3, { at: [0, 0, 0.1] }),
    ],
    { at, size },
  );
const slime = paint('#7be02f', { roughness: 0.1, lacquer: 1, glow: 0.1 });

export const stickers: Stickers = {
  ice: () =>
    group(
      [
        fuse([
          [-1.9, -1.1, 0],
          [-0.9, -0.9, 0],
          [0, 0, 0],
          [0.9, 0.95, 0],
          [1.6, 1.2, 0],
        ]),
        box(glass('#8fdcff', 0.8), 2, 2, 1.6, { edgeRadius: 0.3 }),
        box('#f2fcff', 0.85, 0.2, 0.1, { at: [-0.4, 0.65, 0.8], turn: [0, 0, 8], edgeRadius: 0.05 }),
        spark([1.65, 1.25, 0.1], 0.8),
      ],
      { turn: [6, -18, -8] },
    ),
  slime: () => {
    const toy = group([
      lathe(slime, [
        [0, -1],
        [1.15, -0.95],
        [1.3, -0.5],
        [0.95, 0.35],
        [0.4, 0.95],
        [0.2, 1.45],
        [0, 1.6],
      ]),
      ball(slime, [1.75, 0.36, 1.2], { at: [0, -0.9, 0] }),
    ]);
    return group(
      [
        toy,
        face(toy, { mood: 'sly', eyesCentre: [0, -0.25], size: 1.15, cheeks: false }),
        tube(
          gloss('#ff3d4f'),
          [
            [-2.1, 0.1, -0.5],
            [-1.1, 0.75, -0.4],
            [0, 0.55, -0.4],
            [1.1, 0.95, -0.4],
            [2, 0.5, -0.5],
          ],
          0.2,
        ),
      ],
      { turn: [0, -10, -8] },
    );
  },
  bucket: () =>
    group([
      bucket('#ff8a1f', gloss('#3cb4ff'), { at: [0.55, 0.75, 0], turn: [16, 0, 68], size: 1.25 }),
      tube(
        gloss('#3cb4ff'),
        [
          [-0.1, 0.95, 0.1],
          [-0.9, 0.7, 0.2],
          [-1.25, -0.2, 0.2],
          [-1.2, -1.25, 0.2],
        ],
        [0.6, 0.62, 0.5, 0.55],
      ),
      ball(gloss('#8fe0ff'), [0.85, 0.36, 0.6], { at: [-1.2, -1.6, 0.2] }),
    ]),
  slap: () =>
    group([
      group([headOf({ ...heroes.moss, face: { mood: 'dizzy' } })], {
        at: [-0.75, -0.3, 0],
        turn: [0, 8, 14],
        size: 1.1,
      }),
      hand('#ff8fb8', '#3a3f5a', { at: [1.1, 0.1, 0.9], turn: [0, -46, -16], size: 0.92 }),
    ]),
  scissors: () =>
    group([
      scissors('#2f8bff', 24, { at: [0, -0.3, 0.2], turn: [0, 0, -22], size: 0.95 }),
      ...[-1, 1].map((side) =>
        tube(
          gloss('#ffd23f'),
          [
            [side * 0.3 + 0.6, 1.3 + side * 0.1, -0.1],
            [side * 1.1 + 0.6, 1.1, -0.1],
            [side * 1.7 + 0.5, 1.6, -0.1],
          ],
          0.22,
        ),
      ),
    ]),
  torch: () =>
    group(
      [
        post(gloss('#2f8bff'), 0.72, 0.72, 1.9, { at: [0, -1.9, 0], edgeRadius: 0.3 }),
        post(metal(), 0.3, 0.26, 0.45, { at: [0, -0.05, 0] }),
        pill(metal('#ffc24a'), 0.28, 1.2, { at: [0.35, 0.5, 0], turn: [0, 0, -74] }),
        flame({ at: [0.85, 0.64, 0], turn: [0, 0, -74], size: [1.25, 2.1, 1.1] }),
      ],
      { turn: [0, -8, 14] },
    ),
  detonator: () =>
    group(
      [
        box(gloss('#ff3d4f'), 2.3, 1.5, 1.6, { at: [0, -0.75, 0], edgeRadius: 0.25 }),
        box(matte('#3a3f5a'), 2.45, 0.3, 1.75, { at: [0, -0.1, 0], edgeRadius: 0.12 }),
        pill(metal('#e4eaf6'), 0.2, 1.4, { at: [0, 0.6, 0] }),
        pill(gloss('#ffd23f'), 0.3, 2.2, { at: [0, 1.3, 0], turn: [0, 0, 90] }),
        slab(
          gloss('#ffd23f'),
          [
            [0.2, 0.55],
            [-0.4, -0.06],
            [-0.06, -0.06],
            [-0.2, -0.55],
            [0.4, 0.12],
            [0.06, 0.12],
          ],
          0.2,
          { at: [0, -0.85, 0.82], size: 0.9 },
        ),
      ],
      { turn: [16, -24, -8] },
    ),
  chain: () =>
    group(
      [
        fuse([
          [-1.6, -0.6, -0.4],
          [-0.8, 0.8, -0.4],
          [0.3, -0.4, -0.4],
          [1.2, 1, -0.4],
          [1.9, 1.3, -0.2],
        ]),
        bomb('#3a3f5a', { at: [-1.35, -0.75, 0], size: 0.85, turn: [0, 0, 12] }),
        bomb('#ff3d4f', { at: [0.2, 0, 0.4], size: 0.95 }),
        spark([1.75, 1.15, 0], 1.15),
      ],
      { turn: [0, 0, 4] },
    ),
  save: () =>
    group([
      group([headOf({ colour: felt('#ffc4d4'), ears: 'bunny', snout: 'cat', face: { mood: 'laugh' } })], {
        at: [0, 0.5, 0],
        turn: [0, -8, 10],
      }),
      hoop(striped(gloss('#ff5a2f'), '#ffffff', 'rays', 4), 1.15, 0.42, {
        at: [0.1, -0.62, 0],
        turn: [14, 20, -6],
      }),
    ]),
};
