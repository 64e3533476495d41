import { headOf } from '../../figure/figure.ts';
import { hat } from '../../figure/hats.ts';
import { blimp } from '../../props/aircraft.ts';
import { bird } from '../../props/bird.ts';
import { dynamite } from '../../props/dynamite.ts';
import { girder } from '../../props/girder.ts';
import { bolt, heart } from '../../props/shapes.ts';
import { brickWall } from '../../props/things.ts';
import { cloudWithFace, tornado } from '../../props/weather.ts';
import { gloss, gold, matte, metal, paint } from '../../studio/paint.ts';
import { ball, box, group, pill, post, ring, slab, tube, type Placement } from '../../studio/solids.ts';
import type { Stickers } from '../Stickers.ts';
import { heroes } from '../heroes.ts';

const RED = '#e8433a';
/** One storey: floor, posts and ceiling, with curtains. */
export const towerStorey = (where: Placement = {}) =>
  group(
    [
      ...[-0.75, 0.75].map((y) => box(gloss(RED), 2.8, 0.36, 1.5, { at: [0, y, 0], edgeRadius: 0.12 })),
      ...[-1.15, 0, 1.15].map((x) =>
        box(gloss('#ff7a5a'), 0.3, 1.4, 0.3, { at: [x, 0, 0.5], edgeRadius: 0.1 }),
      ),
      box(gloss('#9fe0ff'), 2.3, 1.2, 0.7, { edgeRadius: 0.1 }),
    ],
    where,
  );

export const stickers: Stickers = {
  seagull: () =>
    group([
      bird(
        '#ffffff',
        { wingDegrees: 40, hasClaws: true, face: { mood: 'sly' } },
        { at: [0, 0.75, 0], turn: [0, -8, 0] },
      ),
      box(matte('#9aa8c4'), 2.9, 0.55, 1.3, { at: [0, -1.25, 0.2], turn: [0, -14, -10], edgeRadius: 0.16 }),
    ]),
  crane: () =>
    group(
      [
        pill(metal('#3a4a6b'), 0.13, 1, { at: [0, 2.1, 0] }),
        ring(gold('#ffb52e'), 0.36, 0.17, { at: [0, 1.45, 0], arc: 290, turn: [0, 0, 130] }),
        ...[-1, 1].map((side) =>
          tube(
            matte('#3a4a6b'),
            [
              [0, 1.15, 0],
              [side * 1.1, 0.3, 0],
            ],
            0.1,
          ),
        ),
        towerStorey({ at: [0, -0.65, 0], turn: [4, -18, 0] }),
      ],
      { turn: [0, 0, -8] },
    ),
  wrecking: () =>
    group([
      box(gloss('#9fe0ff'), 2.4, 2.9, 0.4, { at: [0.45, -0.1, -0.5], turn: [0, 0, 4], edgeRadius: 0.12 }),
      ...[-1, 1].map((side) =>
        box(gloss(RED), 0.4, 3.3, 0.7, {
          at: [0.45 + side * 1.3, -0.1, -0.5],
          turn: [0, 0, 4],
          edgeRadius: 0.14,
        }),
      ),
      ...[-1, 1].map((side) =>
        box(gloss(RED), 3, 0.4, 0.7, {
          at: [0.45, -0.1 + side * 1.5, -0.5],
          turn: [0, 0, 4],
          edgeRadius: 0.14,
        }),
      ),
      ball(gloss('#3a4a6b'), 1.05, { at: [-0.35, -0.35, 0.6] }),
      tube(
        metal('#c9d2e4'),
        [
          [-0.6, 0.55, 0.6],
          [-1.15, 1.5, 0.5],
          [-1.5, 2.1, 0.4],
        ],
        0.18,
      ),
    ]),
  tnt: () =>
    group(
      [
        dynamite(3, { at: [0, -0.35, 0], size: 1.1 }),
        group([hat('hard', '#ffd21f', '#ffffff')], { at: [0, 0.35, 0.1], turn: [-8, 0, 14], size: 0.92 }),
      ],
      { turn: [0, -10, -10] },
    ),
  lightning: () =>
    group([
      cloudWithFace('#5d6a9e', { mood: 'angry', eyes: 'white' }, { at: [-0.1, 1.25, -0.2], size: 0.9 }),
      bolt(gloss('#ffe02e'), { at: [0.1, -0.35, 0.5], turn: [0, 0, -6], size: 1.05 }),
      girder(3.4, { at: [0, -1.7, 0], turn: [0, -16, -10] }),
    ]),
  tornado: () =>
    group(
      [
        tornado('#7fa8c4', { mood: 'laugh', cheeks: false }),
        girder(2.1, { at: [-0.9, -0.55, 0.75], turn: [0, 20, 38] }),
        group([hat('hard', '#ffd21f', '#ffffff')], { at: [1.15, -1, 0.5], turn: [0, 0, -34], size: 0.62 }),
      ],
      { turn: [0, 0, 6] },
    ),
  demolition: () =>
    group(
      [
        box(
          paint('#ffd21f', { pattern: 'columns', patternColour: '#2b2440', patternSize: 0.5 }),
          3,
          1.25,
          2,
          {
            at: [0, -0.85, 0],
            edgeRadius: 0.22,
          },
        ),
        post(metal('#c9d2e4'), 1.1, 1.05, 0.42, { at: [0, -0.25, 0], edgeRadius: 0.14 }),
        post(gloss('#ff2f3f'), 0.9, 0.82, 0.8, { at: [0, 0.05, 0], edgeRadius: 0.34 }),
      ],
      { turn: [30, -26, -6] },
    ),
  brace: () =>
    group(
      [
        girder(3.9, { turn: [0, 0, 45] }),
        girder(3.9, { at: [0, 0, 0.4], turn: [0, 0, -45] }),
        post(gold('#ffc21f'), 0.62, 0.56, 0.5, { at: [0, 0, 0.75], turn: [90, 0, 0], edgeRadius: 0.16 }),
        ball(metal('#fff0c8'), 0.3, { at: [0, 0, 1.25] }),
      ],
      { turn: [0, -14, 0] },
    ),
  skyhook: () =>
    group([
      blimp('#ff8a1f', '#ffffff', { at: [0, 1, 0], turn: [0, -20, 6], size: 1.05 }),
      ...[-0.7, 0.7].map((x) =>
        tube(
          matte('#3a4a6b'),
          [
            [x * 0.4, -0.1, 0.1],
            [x, -0.85, 0.2],
          ],
          0.09,
        ),
      ),
      box(
        paint('#2f7bff', { pattern: 'columns', patternColour: '#5a9aff', patternSize: 0.34 }),
        2.2,
        1.15,
        1,
        {
          at: [0, -1.4, 0.2],
          turn: [0, -16, 0],
          edgeRadius: 0.14,
        },
      ),
    ]),
  rivet: () =>
    group([
      girder(3.5, { at: [0, -1.2, 0], turn: [0, -18, 8] }),
      post(metal('#dbe3f2'), 0.46, 0.46, 1.5, { at: [-0.5, -1, 0.3] }),
      ball(metal('#c4cfe2'), [1, 0.72, 0.9], { at: [-0.5, 0.55, 0.3] }),
      heart(undefined, { at: [1.15, 0.75, 0.5], turn: [0, 0, -10], size: 0.85 }),
    ]),
  bricklayer: () =>
    group([
      brickWall(3, 3, '#e8694a', { at: [0, -1.75, 0], turn: [0, -12, 0], size: 1.1 }),
      slab(
        metal('#d5deee'),
        [
          [-0.75, 0.5],
          [0.75, 0.5],
          [0.35, -0.7],
          [0, -0.95],
          [-0.35, -0.7],
        ],
        0.26,
        { at: [-0.15, 0.4, 0.6], turn: [0, 0, -40], edgeRadius: 0.12 },
      ),
      tube(
        metal('#8f9bb8'),
        [
          [0.2, 0.8, 0.6],
          [0.5, 1.15, 0.8],
          [0.75, 1.25, 0.7],
        ],
        0.13,
      ),
      pill(gloss('#2f8bff'), 0.26, 1.2, { at: [1.15, 1.65, 0.7], turn: [0, 0, -44] }),
    ]),
  cloudspire: () =>
    group(
      [
        towerStorey({ at: [0, 1.55, 0], size: 0.72 }),
        towerStorey({ at: [0, 0.45, 0], size: 0.82 }),
        towerStorey({ at: [0, -0.75, 0], size: 0.9 }),
        cloudWithFace('#ffffff', { mood: 'wow', lookDirection: [0, 1] }, { at: [0, -1.55, 1], size: 0.95 }),
        group([headOf({ ...heroes.rita, face: { mood: 'laugh' } })], { at: [0.1, 2.6, 0.2], size: 0.62 }),
      ],
      { turn: [6, -12, 5] },
    ),
};
