import { creature } from '../../figure/creature.ts';
import { cloud } from '../../props/outdoors.ts';
import { scissors } from '../../props/scissors.ts';
import { far } from '../../studio/bake.ts';
import type { Face } from '../../studio/face.ts';
import { felt, glow, gloss, gold, metal } from '../../studio/paint.ts';
import { ball, group, type Point, post, ring, tube } from '../../studio/solids.ts';
import { type Cover, TALL, WIDE } from '../Cover.ts';

/** Links along a line, every other one on edge. */
const chain = (line: readonly Point[], size = 1) =>
  group(
    line.slice(1).map((to, i) => {
      const from = line[i] ?? to;
      const angle = (Math.atan2(to[1] - from[1], to[0] - from[0]) * 180) / Math.PI;
      return group(
        [
          ring(gold(i % 5 === 4 ? '#3fd0c0' : '#ffc83d'), 0.42, 0.14, {
            size: [1.5, 1, 1],
            turn: [i % 2 ? 78 : 0, 0, 0],
          }),
        ],
        {
          at: [(from[0] + to[0]) / 2, (from[1] + to[1]) / 2, (from[2] + to[2]) / 2],
          turn: [0, 0, angle],
          size,
        },
      );
    }),
  );
/** Brainard: a brain with round glasses, 2.4 wide. */
const brain = (
  mood: Face,
  hands: readonly [Point, Point],
  feet: readonly [Point, Point],
  where: { at: Point; turn: Point; size: number },
) => {
  const pink = gloss('#ff8fb8');
  const body = group([
    ball(pink, [1.2, 1, 1]),
    ...[-1, 1].flatMap((side) =>
      [0, 1, 2, 3].map((i) =>
        tube(
          gloss(i % 2 ? '#ff7aab' : '#ffa3c6'),
          [
            [side * 0.12, 0.95 - i * 0.1, 0.3 - i * 0.42],
            [side * 0.55, 1.05 - i * 0.08, 0.42 - i * 0.42],
            [side * 0.95, 0.7 - i * 0.04, 0.32 - i * 0.38],
            [side * 1.2, 0.15, 0.2 - i * 0.3],
          ],
          0.26,
        ),
      ),
    ),
  ]);
  return group(
    [
      creature(body, {
        limb: '#e8609a',
        thick: 0.14,
        gloves: '#ffffff',
        shoes: '#3b3f8a',
        shoulder: [1, -0.3, 0],
        hip: [0.4, -0.85, 0],
        hands,
        feet,
        face: { at: [0, -0.1], size: 1, ...mood },
      }),
      ...[-1, 1].map((side) =>
        ring(gold(), 0.3, 0.055, { at: [side * 0.37, -0.08, 1.04], turn: [0, side * 16, 0] }),
      ),
      ring(gold(), 0.09, 0.04, { at: [0, -0.04, 1.1] }),
    ],
    where,
  );
};
const bulb = (at: Point, size: number) =>
  group(
    [
      ball(glow('#fff0a0', 0.8), 0.5),
      post(metal('#c9d0e0'), 0.22, 0.28, 0.36, { at: [0, -0.72, 0] }),
      ring(metal('#9aa4bc'), 0.26, 0.05, { at: [0, -0.55, 0], turn: [90, 0, 0] }),
    ],
    { at, size },
  );
const thoughts = () => [
  far(cloud('m1', '#ffffff', { at: [-7.4, 1.4, -8], size: 2 })),
  far(cloud('m2', '#fff2fb', { at: [7.2, 4.2, -9], size: 2 })),
  far(cloud('m3', '#ffffff', { at: [3.4, -1.7, -6], size: 2 })),
  far(cloud('m4', '#fff2fb', { at: [-4, 7, -12], size: 2 })),
  ...[
    [-5.6, 0.2],
    [-5, -0.5],
  ].map(([x = 0, y = 0], i) => far(ball(felt('#ffffff'), 0.42 - i * 0.16, { at: [x, y, -6] }))),
];

export const cover: Cover = {
  landscape: () => ({
    view: WIDE,
    things: [
      ...thoughts(),
      chain(
        Array.from({ length: 16 }, (_, i): Point => [
          -6.6 + i * 0.87,
          4.9 - Math.sin((i / 15) * Math.PI) * 1.7,
          0.2,
        ]),
        0.86,
      ),
      brain(
        { mood: 'laugh' },
        [
          [-1.5, 0.9, 0.4],
          [0.75, 1.55, -0.2],
        ],
        [
          [-1, -1.6, 0.4],
          [0.5, -1.85, -0.3],
        ],
        { at: [-0.1, 1.2, 1], turn: [0, 10, -14], size: 1.36 },
      ),
      scissors('#ff4b5c', 22, { at: [-4.6, 2.2, 1], turn: [0, 0, 12], size: 0.95 }),
      bulb([3.5, 1.8, 0.6], 0.85),
      bulb([4.9, 2.8, 0], 0.7),
      bulb([4.5, 0.6, 0.8], 0.6),
    ],
  }),
  portrait: () => ({
    view: TALL,
    things: [
      ...thoughts(),
      chain(
        Array.from({ length: 15 }, (_, i): Point => [0.9 + Math.sin(i * 0.4) * 0.3, 9 - i * 0.84, -0.2]),
        1,
      ),
      brain(
        { mood: 'glad', look: [0.6, 1] },
        [
          [-1.7, 0.4, 0.6],
          [0.75, 1.9, -0.3],
        ],
        [
          [-0.7, -1.7, 0.3],
          [0.6, -1.6, -0.3],
        ],
        { at: [-0.2, 2.8, 1], turn: [0, 6, -8], size: 1.46 },
      ),
      group([ring(gold('#3fd0c0'), 0.46, 0.16, { size: [1.5, 1, 1] })], {
        at: [-2.7, 3.6, 2],
        turn: [0, 0, 40],
        size: 0.95,
      }),
      scissors('#ff4b5c', 22, { at: [1.7, -0.3, 1.2], turn: [0, 0, 42], size: 0.75 }),
      bulb([-2.3, 6.4, 0], 0.85),
      bulb([2.7, 5, -0.4], 0.7),
    ],
  }),
};
