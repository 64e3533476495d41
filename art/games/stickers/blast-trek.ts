import { headOf } from '../../figure/figure.ts';
import { bird } from '../../props/bird.ts';
import { levelArrows } from '../../props/signs.ts';
import { fortuneWheel } from '../../props/fortuneWheel.ts';
import { hand } from '../../props/hand.ts';
import { scissors } from '../../props/scissors.ts';
import { arrow, plus, starOutline } from '../../props/shapes.ts';
import { stopwatch } from '../../props/stopwatch.ts';
import { bomb, trophy } from '../../props/treasures.ts';
import { face, type Face, type Mood } from '../../studio/face.ts';
import { felt, gloss, glow, gold, matte, metal } from '../../studio/paint.ts';
import { ball, box, group, pill, post, ring, slab, tube, type Placement } from '../../studio/solids.ts';
import type { Stickers } from '../Stickers.ts';
import { heroes } from '../heroes.ts';

const fern = (mood: Mood, where: Placement = {}) =>
  group([headOf({ ...heroes.fern, face: { mood } })], where);
/** The bomb that the heroine carries, with its clock. */
const ticking = (faceTraits: Face, where: Placement = {}) => {
  const body = group([ball('#2b2d52', 0.9)]);
  return group(
    [
      bomb('#2b2d52'),
      face(body, { eyes: 'white', cheeks: '#ff5a6a', eyesCentre: [0, 0.15], size: 0.8, ...faceTraits }),
    ],
    where,
  );
};
const boot = (where: Placement) =>
  group(
    [
      post(matte('#a8683a'), 0.62, 0.58, 1.5, { at: [-0.4, -0.3, 0], edgeRadius: 0.16 }),
      ball(matte('#a8683a'), [0.95, 0.55, 0.6], { at: [0.3, -0.35, 0] }),
      box(matte('#4a2f22'), 2.1, 0.36, 1.2, { at: [0.1, -0.8, 0], edgeRadius: 0.14 }),
      ring(felt('#ff5a5a'), 0.56, 0.18, { at: [-0.4, 1.2, 0], turn: [90, 0, 0] }),
      ...[0.1, 0.5].map((y) => pill('#ffd23f', 0.1, 0.7, { at: [-0.15, y, 0.5], turn: [0, 0, 90] })),
    ],
    where,
  );

export const stickers: Stickers = {
  slap: () =>
    group([
      fern('dizzy', { at: [-0.7, -0.3, 0], turn: [0, 10, 16], size: 1.05 }),
      slab(gloss('#ffd21f'), starOutline(9, 0.6), 0.3, { at: [0.55, -0.2, 0.5], size: 0.8 }),
      hand('#ffcfa8', '#ff8a3d', { at: [1.35, 0.1, 1], turn: [0, -46, -18], size: 0.85 }),
    ]),
  addtime: () =>
    group(
      [
        stopwatch(gloss('#ff8a3d'), '#2f8a5a', { size: 1.05 }),
        plus(gloss('#35c96a'), { at: [1.25, -1.05, 0.8], size: 0.95, turn: [0, 0, 8] }),
      ],
      { turn: [0, -8, 10] },
    ),
  burn: () =>
    group([
      stopwatch(gloss('#a070e0'), '#ff4d5e', { at: [0.4, 0.6, -0.3], size: 1.05, turn: [0, 0, -10] }),
      scissors('#ff8a3d', 26, { at: [-0.55, -0.85, 0.6], turn: [0, 0, -34], size: 0.8 }),
    ]),
  freeze: () =>
    group(
      [
        ticking({ eyes: 'shut', mouth: 'smile' }, { size: 1.5 }),
        ...[-0.32, 0.32].map((x) =>
          box(gloss('#6fd8ff'), 0.42, 1.35, 0.4, { at: [x + 1.15, -1, 1.35], edgeRadius: 0.16 }),
        ),
      ],
      { turn: [0, -8, -8] },
    ),
  down1: () => {
    const cactus = group([
      pill(felt('#3fae6a'), 0.72, 3.2),
      ...[-1, 1].map((side) =>
        tube(
          felt('#3fae6a'),
          [
            [side * 0.5, 0.1 + side * 0.25, 0],
            [side * 1.25, 0.1 + side * 0.25, 0],
            [side * 1.3, 0.95 + side * 0.25, 0],
          ],
          0.36,
        ),
      ),
    ]);
    return group(
      [
        cactus,
        face(cactus, { mood: 'laugh', eyesCentre: [0, 0.55], size: 0.72 }),
        ball(gloss('#ff5f9a'), [0.36, 0.24, 0.3], { at: [0.1, 1.7, 0.1] }),
        arrow(gloss('#ff2f4a'), { at: [1.25, -1.05, 0.7], turn: [0, 0, 180], size: 0.85 }),
      ],
      { turn: [0, -8, -6] },
    );
  },
  up1: () =>
    group(
      [
        ...[-0.95, 0, 0.95].map((x, i) =>
          box(matte(i % 2 ? '#ffe9b8' : '#ffdc9a'), 1, 2.5, 0.2, {
            at: [x, 0, i % 2 ? 0.14 : 0],
            turn: [0, i % 2 ? 0 : x > 0 ? 24 : -24, 0],
            edgeRadius: 0.07,
          }),
        ),
        tube(
          gloss('#ff4d5e'),
          [
            [-1, -0.75, 0.28],
            [-0.4, -0.1, 0.32],
            [0.15, -0.5, 0.32],
          ],
          0.13,
        ),
        arrow(gloss('#ff8a1f'), { at: [0.45, 0.45, 0.6], size: 1.05 }),
      ],
      { turn: [0, -10, 10] },
    ),
  save: () =>
    group(
      [
        box(metal('#aab8d0'), 2.9, 1.9, 1.9, { at: [0, -0.85, 0], edgeRadius: 0.2 }),
        box(metal('#c4d0e4'), 3.05, 0.42, 2.05, {
          at: [0, 1.05, -0.75],
          turn: [-48, 0, 0],
          edgeRadius: 0.14,
        }),
        ...[-1.1, 1.1].map((x) =>
          box(gloss('#ff8a3d'), 0.34, 1.96, 1.96, { at: [x, -0.85, 0], edgeRadius: 0.1 }),
        ),
        ticking({ mood: 'happy' }, { at: [0, 0.35, 0.1], size: 0.95 }),
      ],
      { turn: [10, -18, -5] },
    ),
  wheel: () =>
    group(
      [
        fortuneWheel([
          '#a070e0',
          '#3fd0a0',
          '#ff8a3d',
          '#ffe27a',
          '#a070e0',
          '#3fd0a0',
          '#ff8a3d',
          '#ffe27a',
        ]),
      ],
      { turn: [0, -18, 8] },
    ),
  up5: () =>
    group([
      group(
        [
          headOf({
            colour: felt('#9a94a8'),
            head: 'tall',
            ears: 'bunny',
            innerEarColour: '#ffc4c8',
            snout: 'cow',
            snoutColour: '#f0e8e4',
            hair: 'mohawk',
            hairColour: '#4a4458',
            face: { mood: 'glad' },
          }),
        ],
        { at: [-0.25, 0, 0], turn: [0, -16, 6], size: 1.05 },
      ),
      levelArrows('up', ['#ff4d5e', '#ff4d5e'], { at: [1.5, 0.5, 0.5], size: 0.72 }),
    ]),
  down5: () =>
    group([
      ball(matte('#a070e0'), [2.5, 0.95, 1.1], { at: [-0.1, -1.25, -0.2], turn: [0, 0, -24] }),
      ball(matte('#b88cf0'), [1.3, 0.6, 0.9], { at: [-1.4, -0.75, 0.2], turn: [0, 0, -24] }),
      fern('scared', { at: [-0.7, 0.65, 0.2], turn: [0, 8, -34], size: 0.85 }),
      levelArrows('down', [gloss('#ff3b4d'), gloss('#ff3b4d'), gloss('#ff3b4d')], {
        at: [1.45, 0, 0.9],
        size: 0.72,
      }),
    ]),
  reset: () =>
    group(
      [
        slab(glow('#ff8a1f', 0.3), starOutline(11, 0.68), 0.4, { size: 2.1, at: [0, 0, -0.6] }),
        slab(glow('#ffe27a', 0.4), starOutline(11, 0.72), 0.3, {
          size: 1.5,
          at: [0, 0, -0.25],
          turn: [0, 0, 12],
        }),
        group(
          [
            headOf({
              ...heroes.fern,
              colour: '#5a4a58',
              face: { eyes: 'white', mouth: 'flat', cheeks: false },
            }),
          ],
          { size: 0.85, at: [0, -0.1, 0.3] },
        ),
      ],
      { turn: [0, -6, 6] },
    ),
  winminus: () =>
    group([
      bird(
        '#4a4060',
        {
          headColour: '#ffb8b0',
          beakColour: '#ffd23f',
          wingDegrees: 36,
          hasClaws: true,
          bellyColour: '#6a5f84',
          face: { mood: 'sly', eyes: 'sleepy' },
        },
        { at: [0, 0.8, 0], size: 0.95 },
      ),
      trophy(gold(), { at: [0, -1.85, 0.4], turn: [0, 0, 14], size: 0.85 }),
    ]),
  winplus: () =>
    group(
      [
        box(felt('#ff8a3d'), 2.3, 2.3, 1.3, { at: [0, -0.6, 0], edgeRadius: 0.5 }),
        box(felt('#e0702a'), 1.6, 1, 0.5, { at: [0, -1, 0.7], edgeRadius: 0.24 }),
        ...[-1.35, 1.35].map((x) =>
          box(felt('#3fae6a'), 0.6, 1.2, 0.9, { at: [x, -0.85, 0.1], edgeRadius: 0.24 }),
        ),
        trophy(gold(), { at: [0, 0.45, 0], size: 1.05 }),
        pill(felt('#3fae6a'), 0.3, 2.3, { at: [0, 0.5, 0.55], turn: [0, 0, 90] }),
      ],
      { turn: [8, -14, -6] },
    ),
  cheer: () =>
    group([
      boot({ at: [-0.55, -0.55, 0], turn: [0, -10, 14], size: 1.15 }),
      ...(
        [
          [0.95, 0.95],
          [1.75, 1.25],
        ] as const
      ).map(([x, y]) =>
        group([
          ball(gloss('#a05cf0'), [0.34, 0.27, 0.24], { at: [x - 0.2, y - 0.55, 0.3] }),
          pill(gloss('#a05cf0'), 0.12, 1.3, { at: [x + 0.05, y, 0.3] }),
        ]),
      ),
      pill(gloss('#a05cf0'), 0.16, 1.1, { at: [1.4, 1.7, 0.3], turn: [0, 0, -70] }),
    ]),
  heckle: () => {
    const bubble = group([box(gloss('#ffffff'), 3, 2.1, 0.6, { edgeRadius: 0.28 })]);
    return group(
      [
        bubble,
        post('#ffffff', 0.5, 0.06, 1, {
          at: [-0.75, -0.9, 0],
          turn: [0, 0, 155],
          edgeRadius: 0.08,
          size: [1, 1, 0.5],
        }),
        stopwatch(gloss('#ff8a3d'), '#ff4d5e', { at: [0, -0.1, 0.5], size: 0.58 }),
      ],
      { turn: [0, -12, 8] },
    );
  },
};
