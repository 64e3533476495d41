import { headOf } from '../../figure/figure.ts';
import { levelArrows } from '../../props/signs.ts';
import { fortuneWheel } from '../../props/fortuneWheel.ts';
import { hand } from '../../props/hand.ts';
import { arrow, drop, plus, starOutline } from '../../props/shapes.ts';
import { flame } from '../../props/things.ts';
import { trophy } from '../../props/treasures.ts';
import { face, type Face, type Mood } from '../../studio/face.ts';
import { felt, glass, gloss, glow, gold, matte, striped } from '../../studio/paint.ts';
import {
  ball,
  box,
  group,
  lathe,
  pill,
  post,
  ring,
  slab,
  tube,
  type Placement,
} from '../../studio/solids.ts';
import type { Stickers } from '../Stickers.ts';
import { heroes } from '../heroes.ts';

const zip = (mood: Mood, where: Placement = {}) => group([headOf({ ...heroes.zip, face: { mood } })], where);
const lantern = (colour: string, faceTraits: Face | false = {}, where: Placement = {}) => {
  const paper = group([
    lathe(striped(gloss(colour), '#ffb08a', 'rays', 8), [
      [0, -0.95],
      [0.55, -0.9],
      [1.15, 0],
      [0.55, 0.9],
      [0, 0.95],
    ]),
  ]);
  return group(
    [
      paper,
      ...[-0.98, 0.98].map((y) => post(gold(), 0.48, 0.48, 0.24, { at: [0, y - 0.12, 0], edgeRadius: 0.08 })),
      pill(gold(), 0.12, 0.9, { at: [0, -1.5, 0] }),
      faceTraits ? face(paper, { size: 0.95, ...faceTraits }) : undefined,
    ],
    where,
  );
};
const spark = (where: Placement, faceTraits: Face | false = false) => {
  const core = group([ball(glow('#fff0a0', 0.4), 0.62)]);
  return group(
    [
      slab(glow('#ff9a1f', 0.35), starOutline(9, 0.6), 0.3, { size: 1.25, at: [0, 0, -0.3] }),
      core,
      faceTraits ? face(core, { size: 0.62, cheeks: false, ...faceTraits }) : undefined,
    ],
    where,
  );
};
const FUSE = matte('#ffe0b0');

export const stickers: Stickers = {
  slap: () =>
    group([
      lantern('#ff5a3c', { mood: 'dizzy' }, { at: [-0.75, -0.1, 0], turn: [0, 8, 20] }),
      hand('#ffcfa8', gloss('#7a3ff2'), { at: [1.1, 0.15, 0.8], turn: [0, -44, -14], size: 0.88 }),
    ]),
  addtime: () =>
    group(
      [
        ...[0, 1, 2].map((i) => ring(FUSE, 1.35 - i * 0.36, 0.2, { at: [0, 0, i * 0.12] })),
        tube(
          FUSE,
          [
            [1.2, 0.5, 0.1],
            [1.75, 1.1, 0.1],
            [1.5, 1.85, 0.1],
          ],
          0.2,
        ),
        spark({ at: [1.4, 1.95, 0.2], size: 0.62 }),
        plus(gloss('#35c96a'), { at: [-0.95, -1.05, 0.7], size: 0.85, turn: [0, 0, 8] }),
      ],
      { turn: [0, -10, -6] },
    ),
  burn: () =>
    group([
      tube(
        FUSE,
        [
          [-2, -1.4, 0],
          [-1, -1.1, 0],
          [-0.3, -0.4, 0],
          [0.3, 0.1, 0],
        ],
        0.24,
      ),
      flame({ at: [0.25, 0.1, -0.2], turn: [0, 0, -52], size: [1.9, 2.4, 1.1] }),
      spark({ at: [0.35, 0.15, 0.6], size: 0.95 }, { mood: 'laugh' }),
    ]),
  down1: () =>
    group([
      lantern('#ff8a1f', { mood: 'sad' }, { at: [-0.65, 0.1, 0], turn: [0, 0, -10], size: 1.05 }),
      arrow(gloss('#ff2f4a'), { at: [1.05, -0.5, 0.6], turn: [0, 0, 180], size: 1.05 }),
    ]),
  up1: () =>
    group(
      [
        post(gloss('#3f5fc4'), 0.95, 1.3, 1.1, { at: [-0.25, -1.4, 0], edgeRadius: 0.26 }),
        ball(gloss('#ffb04a'), [1.15, 0.3, 1.15], { at: [-0.25, -0.35, 0] }),
        pill(matte('#c98a4b'), 0.14, 2.3, { at: [-1.1, 0.3, 0], turn: [0, 0, 24] }),
        arrow(gloss('#ff8a1f'), { at: [0.45, 0.85, 0.4], size: 1.1, turn: [0, 0, -6] }),
      ],
      { turn: [10, 0, -4] },
    ),
  freeze: () =>
    group(
      [
        spark({ at: [0.1, 0, -0.1] }, { mood: 'scared' }),
        box(glass('#8fdcff', 0.45), 2.4, 2.4, 1.4, { edgeRadius: 0.34 }),
        tube(
          FUSE,
          [
            [-2, -1.2, 0],
            [-1.3, -0.7, 0],
            [-0.9, -0.2, 0],
          ],
          0.22,
        ),
        box('#ffffff', 0.9, 0.2, 0.1, { at: [-0.45, 0.8, 0.74], turn: [0, 0, 8], edgeRadius: 0.05 }),
      ],
      { turn: [0, -14, 10] },
    ),
  save: () =>
    group(
      [
        post(striped('#ff5a1f', '#ffffff', 'rows', 0.4), 0.85, 0.85, 3, {
          at: [0, -2.9, 0],
          edgeRadius: 0.12,
        }),
        lathe(striped(felt('#3fa8f0'), '#8fd0ff', 'rows', 0.4), [
          [1.35, -0.95],
          [1.2, -0.7],
          [1, 0.2],
          [0.75, 1],
          [0.3, 1.6],
          [0, 1.7],
        ]),
        drop(gloss('#9be4ff'), { at: [1.35, -1.25, 0.5], size: 0.4 }),
        drop(gloss('#9be4ff'), { at: [-1.35, -1.05, 0.5], size: 0.34 }),
      ],
      { turn: [0, -8, 12] },
    ),
  wheel: () =>
    group([
      slab(glow('#ff9a1f', 0.35), starOutline(12, 0.78), 0.3, { at: [0, 0, -0.6], size: 2.15 }),
      fortuneWheel(
        ['#ff4f8a', '#ffd21f', '#3fd0ff', '#8fe04a', '#ff4f8a', '#ffd21f', '#3fd0ff', '#8fe04a'],
        gloss('#e8333f'),
        { turn: [0, -8, 8], size: 0.86 },
      ),
    ]),
  up5: () =>
    group([
      lantern('#ff3d5e', false, { at: [0, 1, -0.2], size: 1.15 }),
      zip('laugh', { at: [0.05, -1.55, 0.3], size: 0.8, turn: [0, 0, 10] }),
      levelArrows('up', ['#ffd21f', '#ffd21f'], { at: [1.6, 0.3, 0.3], size: 0.52 }),
    ]),
  down5: () =>
    group(
      [
        post(striped(matte('#9a93b8'), '#7f789c', 'rays', 7), 1.45, 1.45, 1.3, {
          at: [0, -1.5, 0],
          edgeRadius: 0.2,
        }),
        post(matte('#1d1430'), 1.15, 1.15, 0.2, { at: [0, -0.32, 0] }),
        ...[-1.2, 1.2].map((x) => pill(matte('#a8683a'), 0.15, 2.4, { at: [x, 0.55, 0] })),
        slab(
          gloss('#e8433a'),
          [
            [-2, 0],
            [2, 0],
            [0, 1],
          ],
          1.7,
          { at: [0, 1.55, 0], edgeRadius: 0.14 },
        ),
        levelArrows('down', ['#ffd21f', '#ffd21f'], { at: [0, 0.5, 0.5], size: 0.62 }),
      ],
      { turn: [14, -10, 5] },
    ),
  reset: () =>
    group(
      [
        post(striped('#ff5a1f', '#ffffff', 'rows', 0.4), 0.6, 0.6, 1.9, {
          at: [0, 0, 0],
          edgeRadius: 0.12,
        }),
        post(gloss('#7a3ff2'), 0.8, 0.08, 1, { at: [0, 1.8, 0], edgeRadius: 0.14 }),
        flame({ at: [0, 0.1, -0.1], turn: [0, 0, 180], size: [1.7, 2, 1.2] }),
        zip('scared', { at: [-0.95, 0.55, 0.5], size: 0.72, turn: [0, 0, 20] }),
      ],
      { turn: [0, 0, -26] },
    ),
  winminus: () =>
    group([
      trophy(gold('#d9b04a'), { at: [-0.2, -0.75, 0], turn: [0, 0, -14], size: 1.4 }),
      tube(
        felt('#7fd89a'),
        [
          [0.05, 0.85, 0.1],
          [0.55, 1.35, 0.1],
          [0.05, 1.95, 0.1],
          [0.75, 2.5, 0.1],
        ],
        [0.28, 0.4, 0.5, 0.3],
      ),
    ]),
  winplus: () =>
    group(
      [
        ...Array.from({ length: 10 }, (_, i) =>
          group([pill(glow(i % 2 ? '#ff4f8a' : '#ffd21f', 0.3), 0.24, 1, { at: [0, 1.85, 0] })], {
            at: [0, 0.2, -0.3],
            turn: [0, 0, i * 36],
          }),
        ),
        trophy(gold(), { at: [0, -0.3, 0.4], size: 1.25 }),
      ],
      { turn: [0, -8, 6] },
    ),
  cheer: () => {
    const water = group([drop(gloss('#3cb4ff'), { size: 1.5 })]);
    return group(
      [
        water,
        face(water, { mood: 'laugh', eyesCentre: [0, -0.5], size: 0.95 }),
        spark({ at: [0.95, -1.15, 0.4], size: 0.5 }),
      ],
      { turn: [0, -12, 12] },
    );
  },
  heckle: () =>
    group(
      [
        post(matte('#fff2df'), 1.35, 1.35, 0.9, { at: [0, -1.7, 0], edgeRadius: 0.2 }),
        post(gloss('#ff8fb8'), 1.4, 1.38, 0.36, { at: [0, -0.95, 0], edgeRadius: 0.16 }),
        post(striped('#3fa8f0', '#ffffff', 'rows', 0.3), 0.24, 0.24, 1.2, { at: [0, -0.7, 0] }),
        flame({ at: [0, 0.45, 0], size: [1.1, 1.35, 1], turn: [0, 0, 30] }),
        ...[0.35, -0.2].map((y, i) =>
          tube(
            gloss('#dfe6f4'),
            [
              [2 - i * 0.2, 0.9 + y, 0.2],
              [1.4, 1 + y, 0.2],
              [0.8, 0.85 + y, 0.2],
            ],
            0.13,
          ),
        ),
      ],
      { turn: [8, 0, -6] },
    ),
};
