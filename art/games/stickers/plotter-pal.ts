import { headOf } from '../../figure/figure.ts';
import { crayon } from '../../props/crayon.ts';
import { outlines, shield, star } from '../../props/shapes.ts';
import type { Mood } from '../../studio/face.ts';
import { type Colour, gloss, gold, matte, metal } from '../../studio/paint.ts';
import { ball, box, group, pill, post, ring, slab, tube, type Placement } from '../../studio/solids.ts';
import type { Stickers } from '../Stickers.ts';
import { heroes } from '../heroes.ts';

const INK = '#3f55c4';
const dotty = (mood: Mood, where: Placement = {}) =>
  group(
    [
      headOf({ ...heroes.dotty, face: { mood } }),
      ball(matte('#ff5f5f'), [1.05, 0.4, 0.95], { at: [0.1, 0.98, 0], turn: [0, 0, -10] }),
      pill(matte('#ff5f5f'), 0.11, 0.45, { at: [0.18, 1.4, 0] }),
    ],
    where,
  );
/** A portrait of thick lines, which is recognisable even at the size of a stamp. */
const sketch = (colour: Colour, where: Placement = {}) =>
  group(
    [
      ring(matte(colour), 0.78, 0.13),
      ...[-0.28, 0.28].map((x) => ball(colour, [0.12, 0.16, 0.08], { at: [x, 0.12, 0.05] })),
      tube(
        matte(colour),
        [
          [-0.34, -0.22, 0.05],
          [0, -0.45, 0.05],
          [0.34, -0.22, 0.05],
        ],
        0.1,
      ),
      tube(
        matte(colour),
        [
          [-0.72, 0.3, 0.05],
          [-0.3, 0.62, 0.05],
          [0.3, 0.5, 0.05],
          [0.62, 0.85, 0.05],
          [0.3, 1.15, 0.05],
          [-0.1, 0.95, 0.05],
        ],
        0.13,
      ),
    ],
    where,
  );
const pen = (colour: string, where: Placement) =>
  group(
    [
      post(gloss(colour), 0.32, 0.32, 2.2, { edgeRadius: 0.12 }),
      post(matte('#ffe2b8'), 0.31, 0.05, 0.7, { turn: [180, 0, 0], edgeRadius: 0.05 }),
      post('#ffffff', 0.335, 0.335, 0.3, { at: [0, 1.75, 0], edgeRadius: 0.06 }),
    ],
    where,
  );

export const stickers: Stickers = {
  mini: () => {
    const teeth = [-1, -0.5, 0, 0.5, 1];
    return group(
      [
        box(matte('#ffffff'), 2.5, 2.8, 0.3, { edgeRadius: 0.1 }),
        ...teeth.flatMap((x) =>
          [-1, 1].map((side) => ball(matte('#ffffff'), [0.2, 0.2, 0.15], { at: [x, side * 1.4, 0] })),
        ),
        ...[-1.1, -0.55, 0, 0.55, 1.1].flatMap((y) =>
          [-1, 1].map((side) => ball(matte('#ffffff'), [0.2, 0.2, 0.15], { at: [side * 1.25, y, 0] })),
        ),
        box(gloss('#2fbfa0'), 1.9, 2.2, 0.2, { at: [0, 0, 0.1], edgeRadius: 0.08 }),
        sketch('#ffffff', { at: [0, -0.15, 0.26], size: 0.92 }),
      ],
      { turn: [6, -18, 12] },
    );
  },
  portrait: () =>
    group(
      [
        box(matte('#fffaf0'), 2.7, 3.1, 0.26, { edgeRadius: 0.1, turn: [0, 0, -6] }),
        sketch(INK, { at: [0, -0.1, 0.2], size: 1.25 }),
        pen('#ff5f5f', { at: [1.05, -0.55, 0.6], turn: [0, 0, -34], size: 0.85 }),
      ],
      { turn: [0, -10, 4] },
    ),
  colour: () =>
    group(
      (['#ff5f5f', '#ffc21f', '#2fbfa0', '#3f6fe0'] as const).map((colour, i) =>
        crayon(colour, {
          at: [(i - 1.5) * 0.55, -1.6, i % 2 ? 0.2 : 0],
          turn: [0, 0, (1.5 - i) * 15],
          size: 1.1,
        }),
      ),
    ),
  vip: () =>
    group(
      [
        box(gold('#ffc926'), 3, 3.3, 0.5, { edgeRadius: 0.2 }),
        ...[-1, 1].flatMap((x) =>
          [-1, 1].map((y) => ball(gold('#ffdc5a'), 0.36, { at: [x * 1.35, y * 1.5, 0.2] })),
        ),
        box(matte('#fffaf0'), 2.1, 2.4, 0.3, { at: [0, 0, 0.2], edgeRadius: 0.1 }),
        group([headOf({ hair: 'quiff', hairColour: '#8a5cf0', face: { mood: 'proud' } })], {
          at: [0, -0.1, 0.6],
          size: [0.78, 0.78, 0.4],
        }),
      ],
      { turn: [4, -16, -8] },
    ),
  refill: () =>
    group(
      [
        post(gloss(INK), 1.05, 1.05, 1.5, { at: [0, 0, 0], edgeRadius: 0.3 }),
        post(gloss(INK), 0.5, 0.46, 0.5, { at: [0, 1.4, 0] }),
        post(matte('#fffaf0'), 1.07, 1.07, 0.75, { at: [0, 0.35, 0], edgeRadius: 0.06 }),
        slab(gloss(INK), outlines.drop, 0.3, { at: [0, 0.7, 1.08], size: 0.3 }),
        slab(gloss(INK), outlines.drop, 0.7, { at: [-0.05, 2.7, 0], size: 0.62, edgeRadius: 0.3 }),
      ],
      { at: [0, -1.2, 0], turn: [0, 0, 142] },
    ),
  crest: () =>
    group(
      [
        shield('#ffc926', { size: 1.8 }),
        shield(gloss('#8a5cf0'), { at: [0, 0, 0.16], size: 1.52 }),
        group(
          [
            headOf({
              colour: '#fff0d8',
              ears: 'cat',
              snout: 'cat',
              hat: 'crown',
              hatColour: gold(),
              face: { mood: 'proud' },
            }),
          ],
          { at: [0, -0.05, 0.6], size: [0.72, 0.72, 0.45] },
        ),
      ],
      { turn: [0, -16, 6] },
    ),
  turbo: () =>
    group([
      pen('#ff5f5f', { at: [0.75, -0.2, 0.3], turn: [0, 0, -38] }),
      tube(
        gloss(INK),
        [
          [0.55, -0.9, 0],
          [-0.4, -1.2, 0],
          [-1.2, -0.6, 0],
          [-0.5, -0.1, 0],
          [-1.4, 0.5, 0],
          [-0.7, 1, 0],
          [-1.5, 1.55, 0],
        ],
        [0.26, 0.24, 0.15],
      ),
    ]),
  gantry: () =>
    group(
      [
        ...[-1.6, 1.6].map((x) =>
          post(metal('#c3cee4'), 0.3, 0.26, 3.2, { at: [x, -1.7, 0], edgeRadius: 0.1 }),
        ),
        box(gloss('#ffc21f'), 3.9, 0.62, 0.7, { at: [0, 1.35, 0], edgeRadius: 0.2 }),
        box(gloss('#3f6fe0'), 1.1, 0.95, 1, { at: [0.35, 1.2, 0.15], edgeRadius: 0.24 }),
        pen('#ff5f5f', { at: [0.35, -0.35, 0.3], size: 0.62 }),
        sketch(INK, { at: [-0.15, -1.05, 0.1], size: 0.85 }),
      ],
      { turn: [6, -18, -5] },
    ),
  masterpiece: () =>
    group([
      dotty('proud', { turn: [0, -10, 8], size: 1.1 }),
      slab(gloss('#3a3454'), outlines.drop, 0.5, { at: [-0.62, -0.55, 1.2], size: 0.3, edgeRadius: 0.2 }),
      star(gold(), { at: [1.3, 1.15, 0.6], size: 0.72, turn: [0, 0, 14] }),
    ]),
  hall: () =>
    group(
      [
        box(matte('#fff3df'), 3.3, 1.9, 1, { at: [0, -0.3, -0.3], edgeRadius: 0.12 }),
        ...[-1.35, -0.85, 0.85, 1.35].map((x) =>
          post(gloss('#ffffff'), 0.22, 0.2, 1.9, { at: [x, -1.25, 0.4], edgeRadius: 0.08 }),
        ),
        slab(
          gold('#ffc926'),
          [
            [-2.1, 0],
            [2.1, 0],
            [0, 1.15],
          ],
          1.3,
          { at: [0, 0.75, 0], edgeRadius: 0.16 },
        ),
        box(gold('#ffc926'), 3.9, 0.36, 1.6, { at: [0, -1.4, 0.1], edgeRadius: 0.12 }),
        box(gloss('#8a5cf0'), 1.15, 1.5, 0.3, { at: [0, -0.45, 0.35], edgeRadius: 0.1 }),
        sketch('#ffffff', { at: [0, -0.5, 0.56], size: 0.5 }),
        ball(gloss('#ff5f5f'), 0.26, { at: [0, 1.15, 0.7] }),
      ],
      { turn: [6, -16, 4] },
    ),
};
