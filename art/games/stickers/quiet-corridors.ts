import { headOf } from '../../figure/figure.ts';
import { hat } from '../../figure/hats.ts';
import { levelArrows } from '../../props/signs.ts';
import { fortuneWheel } from '../../props/fortuneWheel.ts';
import { hand } from '../../props/hand.ts';
import { arrow, heart, plus } from '../../props/shapes.ts';
import { bell } from '../../props/tools.ts';
import { key } from '../../props/treasures.ts';
import { face, type Face, type Mood } from '../../studio/face.ts';
import { type Colour, felt, gloss, glow, gold, matte, metal, paint } from '../../studio/paint.ts';
import { ball, box, group, lathe, pill, post, ring, tube, type Placement } from '../../studio/solids.ts';
import type { Stickers } from '../Stickers.ts';
import { heroes } from '../heroes.ts';

const tilly = (mood: Mood, where: Placement = {}) =>
  group([headOf({ ...heroes.tilly, face: { mood } })], where);
/** The head of the creature with the huge ears. */
const listener = (faceTraits: Face) =>
  headOf({
    colour: felt('#54459a'),
    head: 'wide',
    ears: 'elephant',
    innerEarColour: '#d98fe0',
    face: faceTraits,
  });
const door = (colour: string, open: number, where: Placement = {}) =>
  group(
    [
      box(gloss('#5d3b86'), 2.6, 3.7, 0.5, { at: [0, 0, -0.3], edgeRadius: 0.2 }),
      box(glow('#ffd98a', 0.35), 2, 3.1, 0.3, { at: [0, -0.1, -0.1], edgeRadius: 0.1 }),
      group(
        [
          box(matte(colour), 2, 3.1, 0.3, { at: [1, 0, 0], edgeRadius: 0.12 }),
          ball(gold(), 0.2, { at: [1.7, -0.1, 0.26] }),
        ],
        { at: [-1, -0.1, 0.2], turn: [0, -open, 0] },
      ),
    ],
    where,
  );
export const suitcase = (colour: string, where: Placement = {}) =>
  group(
    [
      box(gloss(colour), 2.1, 1.35, 0.9, { edgeRadius: 0.24 }),
      ...[-0.6, 0.6].map((x) => box(matte('#fff0d0'), 0.24, 1.4, 0.95, { at: [x, 0, 0], edgeRadius: 0.08 })),
      ring(matte('#4a2d3a'), 0.36, 0.12, { at: [0, 0.7, 0], arc: 180 }),
    ],
    where,
  );
const stairs = (count: number, colour: Colour, where: Placement = {}) =>
  group(
    Array.from({ length: count }, (_, i) =>
      box(colour, 0.95, 0.62 * (i + 1), 1.4, { at: [i * 0.85, 0.31 * (i + 1), 0], edgeRadius: 0.12 }),
    ),
    where,
  );

export const stickers: Stickers = {
  burn: () =>
    group([
      group(
        [
          listener({
            eyes: 'wide',
            mouth: 'round',
            eyeSize: 1.4,
            cheeks: false,
            lookDirection: [-0.8, -0.9],
          }),
        ],
        {
          at: [0.35, 0.5, 0],
          turn: [0, -8, 10],
        },
      ),
      bell(gold(), { at: [-1.05, -1.5, 0.7], turn: [0, 0, 18], size: 0.62 }),
    ]),
  addtime: () =>
    group([
      tilly('calm', { turn: [0, -8, 0], size: 1.1 }),
      pill('#f0ad82', 0.17, 1.15, { at: [0.12, -0.5, 1.4], turn: [0, 0, -10] }),
      ball('#f0ad82', [0.42, 0.36, 0.36], { at: [0.28, -1.15, 1.35] }),
      tube(
        felt('#6fd0ff'),
        [
          [0.35, -1.35, 1.3],
          [0.85, -1.7, 1.1],
          [1.6, -1.75, 0.9],
        ],
        [0.36, 0.46],
      ),
    ]),
  slap: () =>
    group([
      tube(
        matte('#d93a5a'),
        [
          [-2, -1.1, 0],
          [-1, -1.05, 0],
          [-0.45, -0.2, 0],
          [0.1, -1, 0],
          [1, -1.1, 0],
          [2, -1.1, 0],
        ],
        0.85,
        { flat: 0.28 },
      ),
      tilly('wow', { at: [0.75, 0.75, 0.4], turn: [0, 0, -34], size: 0.95 }),
    ]),
  down2: () =>
    group([
      stairs(3, matte('#8a4a9a'), { at: [-1.3, -1.6, 0], turn: [0, -16, 0] }),
      levelArrows('down', ['#ff4d5e', '#ff4d5e'], { at: [-0.75, 0.75, 0.6], size: 0.85 }),
    ]),
  up2: () =>
    group(
      [
        door('#3f8a8a', 0, {}),
        group(
          [
            ball('#ffffff', 0.27, { at: [0, 0.42, 0] }),
            post('#ffffff', 0.36, 0.26, 0.6, { at: [0, -0.42, 0], edgeRadius: 0.14 }),
          ],
          { at: [0, 0.7, 0.42], size: [1, 1, 0.4] },
        ),
        levelArrows('up', ['#ffb52e', '#ffb52e'], { at: [1.15, -1, 0.9], size: 0.72 }),
      ],
      { turn: [0, -14, 5] },
    ),
  freeze: () =>
    group([
      group(
        [
          post(matte('#5a5078'), 1.35, 0.72, 1.3, { at: [0, 0.2, 0], edgeRadius: 0.16 }),
          pill(gold(), 0.16, 2, { at: [0, -0.6, 0] }),
          post(gold(), 0.85, 0.75, 0.32, { at: [0, -1.75, 0], edgeRadius: 0.12 }),
        ],
        { at: [-1.05, 0.55, -0.3], turn: [0, 0, 12], size: 0.95 },
      ),
      group([listener({ mood: 'dizzy', cheeks: false, ink: '#ffffff' })], {
        at: [0.85, -0.85, 0.6],
        turn: [0, -8, -12],
        size: 0.85,
      }),
    ]),
  save: () =>
    group([door('#8a4a3a', 72), tilly('laugh', { at: [0.2, -0.7, 0.3], size: 0.8 })], { turn: [0, -6, -6] }),
  wheel: () =>
    group(
      [
        fortuneWheel(
          ['#5d3b86', '#ffb648', '#b5304f', '#fff0d0', '#5d3b86', '#ffb648', '#b5304f', '#fff0d0'],
          gloss('#ff8fb8'),
        ),
      ],
      { turn: [0, 18, -8] },
    ),
  mega: () =>
    group([
      lathe(
        gloss('#ff4d4d'),
        [
          [0.35, -1.2],
          [0.5, -0.6],
          [0.95, 0.4],
          [1.5, 1],
          [1.35, 1.05],
          [0, 0.3],
        ],
        { turn: [0, 0, -62], at: [-0.3, 0, 0] },
      ),
      post(gloss('#ffffff'), 0.55, 0.42, 0.6, {
        at: [-1.6, -0.75, 0],
        turn: [0, 0, -62],
        edgeRadius: 0.14,
      }),
      ...[0.75, 1.3].map((reach) =>
        ring(gloss('#ffd21f'), reach, 0.18, { arc: 90, at: [0.95, 0.5, 0], turn: [0, 0, -17] }),
      ),
      pill(gloss('#3a3454'), 0.22, 1, { at: [-0.75, -1.1, 0.3], turn: [0, 0, 28] }),
    ]),
  hush: () => {
    const wool = group([ball(felt('#b8a4f0'), 1.4)]);
    return group(
      [
        wool,
        ...[0.5, 0.82, 1.1].map((y, i) =>
          ring(felt('#d4c6ff'), Math.sqrt(1.4 ** 2 - y ** 2) - 0.04, 0.15, {
            at: [0, y, 0],
            turn: [90, i % 2 ? 10 : -8, 0],
          }),
        ),
        tube(
          felt('#b8a4f0'),
          [
            [0.9, -1.15, 0.4],
            [1.5, -1.55, 0.4],
            [2.1, -1.3, 0.4],
          ],
          0.18,
        ),
        face(wool, { eyes: 'shut', mouth: 'smile', eyesCentre: [-0.1, -0.15], size: 0.95 }),
      ],
      { turn: [0, -8, -8] },
    );
  },
  reset: () =>
    group(
      [
        headOf({
          colour: '#ffcfa8',
          head: 'tall',
          hair: 'beard',
          hairColour: '#6a5a6a',
          hat: 'police',
          hatColour: '#b5304f',
          hatTrim: gold(),
          face: { mood: 'angry', eyeSize: 1.15 },
        }),
      ],
      { turn: [0, -14, 8] },
    ),
  winminus: () =>
    group([
      key(gold(), { at: [-0.35, 0.5, 0], turn: [0, -10, 34], size: 1.75 }),
      arrow(gloss('#ff2f4a'), { at: [1.2, -0.95, 0.4], turn: [0, 0, 180], size: 0.95 }),
    ]),
  winplus: () =>
    group(
      [
        box(matte('#8a4a3a'), 3, 2.6, 0.4, { at: [0, 0, -0.3], edgeRadius: 0.18 }),
        ...[-0.95, 0].map((x) => key(gold(), { at: [x, 0, 0.2], size: 0.95 })),
        plus(gloss('#35c96a'), { at: [1, 0, 0.3], size: 0.62 }),
        ...[-0.95, 0].map((x) => ball(metal(), 0.14, { at: [x, 1, 0.1] })),
      ],
      { turn: [0, -16, -6] },
    ),
  up1: () =>
    group(
      [
        box(metal('#ffcf6a'), 3, 3.4, 0.5, { at: [0, 0, -0.3], edgeRadius: 0.18 }),
        ...[-1, 1].map((side) =>
          box(metal('#c9b8d8'), 1, 2.7, 0.3, { at: [side * 0.72, -0.15, 0.05], edgeRadius: 0.08 }),
        ),
        arrow(gloss('#ff8a1f'), { at: [0, -0.1, 0.6], size: 1.15 }),
      ],
      { turn: [0, -18, 4] },
    ),
  down1: () =>
    group([
      stairs(3, matte('#c98a4b'), { at: [-0.6, -1.6, 0], turn: [0, -16, 0] }),
      arrow(gloss('#ff2f4a'), { at: [-0.75, 0.6, 0.5], turn: [0, 0, 180], size: 1 }),
    ]),
  up5: () =>
    group(
      [
        ...[-1.35, 1.35].map((x) => pill(gold(), 0.15, 3.4, { at: [x, 0.35, 0] })),
        ring(gold(), 1.35, 0.15, { arc: 180, at: [0, 1.9, 0] }),
        box(felt('#b5304f'), 3, 0.4, 1.4, { at: [0, -1.35, 0], edgeRadius: 0.14 }),
        suitcase('#3f8fc4', { at: [-0.1, -0.45, 0], size: 0.95 }),
        suitcase('#ff8a3d', { at: [0.1, 0.75, 0], turn: [0, 0, 4], size: 0.78 }),
        levelArrows('up', ['#ff4d5e', '#ff4d5e'], { at: [1.55, -0.3, 0.9], size: 0.58 }),
      ],
      { turn: [6, -18, -4] },
    ),
  down5: () =>
    group(
      [
        post(
          paint(matte('#e0a45a'), { pattern: 'checks', patternColour: '#c98a45', patternSize: 0.3 }),
          1.15,
          1.45,
          1.4,
          {
            at: [0, -1.75, 0],
            edgeRadius: 0.16,
          },
        ),
        ring(matte('#b8783a'), 1.42, 0.2, { at: [0, -0.35, 0], turn: [90, 0, 0] }),
        ...(
          [
            ['#ffffff', -0.55, -0.15],
            ['#8fd8ff', 0.6, -0.1],
            ['#ffc4d8', 0, 0.3],
          ] as const
        ).map(([colour, x, y]) =>
          ball(felt(colour), [0.85, 0.42, 0.75], { at: [x, y, 0.1], turn: [0, 0, x * 14] }),
        ),
        levelArrows('down', ['#ffb52e', '#ffb52e'], { at: [0, 1.6, 0.3], size: 0.85 }),
      ],
      { turn: [10, 0, 6] },
    ),
  cheer: () => {
    const love = group([heart(gloss('#ff6fa8'), { size: 1.2 })]);
    return group(
      [
        love,
        face(love, { eyes: 'smile', mouth: 'round', eyesCentre: [0, -0.05], size: 0.85 }),
        group([hat('santa', '#4fa8e8', '#ffffff')], { at: [0.1, 0.5, 0], turn: [0, 0, -6], size: 0.82 }),
      ],
      { turn: [0, -14, -6] },
    );
  },
  heckle: () =>
    group([
      group(
        [
          headOf({
            colour: '#e8a888',
            hair: 'curly',
            hairColour: '#3b2a22',
            face: { eyes: 'smile', mouth: 'laugh', size: 1.1 },
          }),
        ],
        { at: [-0.35, 0.55, 0], turn: [0, 14, -10], size: 0.95 },
      ),
      hand('#e8a888', '#ffb648', { at: [-0.2, -0.75, 1.05], turn: [0, 0, -18], size: 0.5 }),
      box(matte('#2f8a7a'), 1.5, 3.9, 0.4, { at: [1.25, 0, 0.9], edgeRadius: 0.14 }),
      ball(gold(), 0.2, { at: [0.85, -0.2, 1.2] }),
    ]),
};
