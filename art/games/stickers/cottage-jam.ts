import { headOf } from '../../figure/figure.ts';
import { dinnerFork } from '../../props/dinnerFork.ts';
import { hand } from '../../props/hand.ts';
import { nail } from '../../props/nail.ts';
import { house } from '../../props/outdoors.ts';
import { pickle } from '../../props/pickle.ts';
import { pickupTruck } from '../../props/pickupTruck.ts';
import { arrow, heart } from '../../props/shapes.ts';
import { brickWall, flame } from '../../props/things.ts';
import { bottle } from '../../props/treasures.ts';
import { face } from '../../studio/face.ts';
import { gloss, glow, matte, metal } from '../../studio/paint.ts';
import { ball, box, group, pill, post, ring, tube, type Placement } from '../../studio/solids.ts';
import type { Stickers } from '../Stickers.ts';

const BRICK = '#e0704a';
const cottage = (where: Placement = {}) => house('#ffdcae', BRICK, where);
const brick = (where: Placement) => group([box(matte(BRICK), 1.25, 0.62, 0.7, { edgeRadius: 0.14 })], where);

export const stickers: Stickers = {
  hiccup: () =>
    group([
      cottage({ at: [-0.2, -2, 0], turn: [0, -14, 8], size: 1.2 }),
      pickle({ at: [0.55, 1.15, 0.4], turn: [0, 0, -62], size: 0.85 }),
      brick({ at: [-1.35, 0.75, 0.2], turn: [0, 20, 40], size: 0.62 }),
    ]),
  delivery: () =>
    group(
      [
        ball(gloss('#ffffff'), [0.95, 0.45, 0.7], { at: [0, 1.2, 0] }),
        ball(gloss('#2b2440'), [0.3, 0.26, 0.2], { at: [0, 1.15, 0.6] }),
        ...[-1, 1].flatMap((side) => [
          pill(gloss('#5aa0e0'), 0.17, 1.5, { at: [side * 1.1, 1.4, 0], turn: [0, 0, side * -74] }),
          ball(gloss('#5aa0e0'), [0.95, 0.13, 0.6], { at: [side * 1.65, 1.8, 0] }),
        ]),
        ...[-0.55, 0.55].map((x) => pill('#2b2440', 0.09, 1, { at: [x, 0.5, 0] })),
        ...(
          [
            [-0.66, -0.1],
            [0.66, -0.1],
            [-0.66, -0.8],
            [0.66, -0.8],
          ] as const
        ).map(([x, y]) => brick({ at: [x, y, 0.1] })),
      ],
      { turn: [6, -16, -6] },
    ),
  fork: () =>
    group([
      cottage({ at: [-0.35, -2, -0.3], turn: [0, 16, 0], size: 1.3 }),
      dinnerFork({ at: [0.75, 0.35, 1.1], turn: [0, 0, -28], size: 0.74 }),
    ]),
  water: () =>
    group([
      cottage({ at: [-0.5, -2.1, 0], turn: [0, -14, -6], size: 1.1 }),
      group(
        [
          post(gloss('#dff4ff'), 0.95, 1.2, 2.3, { at: [0, -1.2, 0], edgeRadius: 0.2 }),
          post(gloss('#3fa8ff'), 1, 1, 0.2, { at: [0, 1, 0] }),
        ],
        { at: [1.15, 1.35, 0], turn: [24, 0, 62] },
      ),
      tube(
        gloss('#3fa8ff'),
        [
          [0.4, 1.75, 0.45],
          [-0.35, 1.5, 0.6],
          [-0.55, 0.4, 0.7],
          [-0.6, -0.4, 0.95],
        ],
        [0.4, 0.48, 0.4, 0.6],
      ),
      ...[-1.6, -0.95, -0.2, 0.5].map((x, i) =>
        ball(gloss('#3fa8ff'), [0.55, 0.36, 0.45], { at: [x, -1.95 + (i % 2) * 0.08, 0.95] }),
      ),
    ]),
  hotsauce: () =>
    group(
      [
        bottle('#f0283c', { at: [-0.25, 0, 0], size: [2.2, 1.95, 2.2] }),
        flame({ at: [-0.25, -1.75, 1], size: [0.95, 1.15, 0.5] }),
        flame({ at: [-0.2, 1.55, 0], size: 1.15 }),
      ],
      { turn: [0, 0, -14] },
    ),
  vacuum: () => {
    const body = group([ball(gloss('#8a5cf0'), [1.25, 1.05, 1])]);
    return group([
      group([body, face(body, { mood: 'glad', size: 1, eyesCentre: [0, 0.05] })], { at: [-1.1, -0.9, 0] }),
      ...[-1.8, -0.4].map((x) => ball('#2b2440', 0.36, { at: [x, -1.85, 0.4] })),
      tube(
        gloss('#ffd23f'),
        [
          [-1.1, 0, 0],
          [-0.9, 1.5, 0],
          [0.5, 1.9, 0],
          [1.3, 0.8, 0],
        ],
        0.3,
      ),
      post(gloss('#2b2440'), 0.95, 0.4, 0.8, { at: [1.45, 0, 0.1], turn: [0, 0, 10], edgeRadius: 0.14 }),
      brick({ at: [1.5, -0.5, 0.3], turn: [0, 10, -18], size: 0.85 }),
      brick({ at: [1.65, -1.35, 0.3], turn: [0, 10, 20], size: 0.85 }),
    ]);
  },
  doctor: () =>
    group([
      group(
        [
          headOf({
            colour: '#c98a63',
            hair: 'short',
            hairColour: '#4a2a1a',
            wears: 'glasses',
            wearsColour: '#ffffff',
            face: { mood: 'angry', mouth: 'flat' },
          }),
          ring('#ffffff', 1.03, 0.1, { at: [0, 0.62, 0], turn: [82, 0, 0] }),
          post(metal('#c9d4e6'), 0.46, 0.46, 0.2, { at: [0, 0.82, 0.85], turn: [72, 0, 0] }),
        ],
        { at: [-0.85, 0.85, -0.2], size: 0.95 },
      ),
      group(
        [
          box(gloss('#dfe8f5'), 2.7, 2.5, 0.3, { edgeRadius: 0.16 }),
          box(matte('#1d2f6b'), 2.35, 2.15, 0.36, { edgeRadius: 0.08 }),
          house(glow('#bff0ff', 0.5), glow('#5fd0ff', 0.5), { at: [0, -0.9, 0.2], size: [0.82, 0.72, 0.14] }),
        ],
        { at: [0.5, -0.85, 1], turn: [0, -10, -8] },
      ),
    ]),
  hide: () => {
    const window = group([box(matte('#120d2b'), 1.35, 0.95, 0.3, { edgeRadius: 0.14 })]);
    return group(
      [
        house('#4f4a8f', '#2f2b63', { at: [0, -2, 0], size: [1.65, 1.45, 1.2] }),
        group(
          [
            window,
            face(window, { mood: 'scared', eyes: 'white', mouth: 'none', cheeks: false, eyeSize: 1.5 }),
          ],
          {
            at: [0.05, -0.75, 1],
            size: 1.2,
          },
        ),
      ],
      { turn: [0, -12, 4] },
    );
  },
  surgery: () =>
    group([
      brickWall(2, 3, BRICK, { at: [-0.35, -2, 0], size: [0.85, 1.05, 1.2] }),
      ...[-1, 1].map((side) =>
        tube(
          metal('#e6edf8'),
          [
            [-0.35, 2.6, 0],
            [side * 0.55 - 0.35, 1.4, 0.1],
            [side * 1.25 - 0.35, 0, 0.2],
            [side * 1.02 - 0.35, -1, 0.3],
          ],
          [0.3, 0.27, 0.25, 0.2],
        ),
      ),
      arrow(gloss('#ff2f4a'), { at: [1.65, -0.95, 0.4], turn: [0, 0, 180], size: 0.95 }),
    ]),
  movingday: () =>
    pickupTruck('#2f9bff', { mood: 'glad' }, cottage({ turn: [0, 0, 0], size: 1.25, at: [0, 0.1, -0.2] }), {
      at: [0, -1.6, 0],
      turn: [10, 48, 0],
      size: 0.82,
    }),
  nail: () =>
    group([
      nail(2.6, { at: [-0.35, -1.5, 0], turn: [0, 0, 16], size: 1.05 }),
      heart(undefined, { at: [0.85, -0.55, 0.5], size: 0.95, turn: [0, 0, -10] }),
    ]),
  helper: () =>
    group([
      headOf({
        hair: 'pigtails',
        hairColour: '#7a3f22',
        hat: 'hard',
        hatColour: '#ff6fb0',
        face: { mood: 'laugh' },
      }),
      hand(undefined, gloss('#ff6fb0'), { at: [1.65, 0.1, 0.4], turn: [0, 0, -16], size: 0.62 }),
    ]),
  cottagejam: () =>
    group(
      [
        ball(metal('#e6edf8'), [1.9, 0.75, 1.35], { at: [-0.5, -0.95, 0] }),
        ball(gloss('#ff9a2f'), [1.65, 0.45, 1.15], { at: [-0.5, -0.62, 0.05] }),
        tube(
          metal('#e6edf8'),
          [
            [1.1, -0.95, 0],
            [2, -0.5, 0],
            [3, 0.3, 0],
          ],
          [0.3, 0.24, 0.36],
        ),
        cottage({ at: [-0.5, -0.55, 0], turn: [0, -12, -6], size: 1.15 }),
      ],
      { turn: [14, 0, 4] },
    ),
};
