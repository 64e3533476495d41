import { figure } from '../../figure/figure.ts';
import { spring } from '../../props/things.ts';
import { far } from '../../studio/bake.ts';
import { glow, gloss, gold, matte, metal, skin } from '../../studio/paint.ts';
import { ball, box, group, pill, type Point, ring, tube } from '../../studio/solids.ts';
import { type Cover, TALL, WIDE } from '../Cover.ts';
import { heroes } from '../heroes.ts';

const light = {
  sun: [0.2, 0.8, 1] as Point,
  sunColour: '#ffd9a0',
  sunPower: 1.9,
  sky: '#b08ae0',
  ground: '#7a2f6a',
  skyPower: 0.75,
  rim: '#ff9a4a',
};
const cap = (left: string, right: string) =>
  group(
    [
      ball(matte(left), [1.06, 0.8, 1.04], { at: [0, 0.38, -0.06] }),
      ...(
        [
          [-1, left],
          [1, right],
        ] as const
      ).flatMap(([side, colour]) => [
        tube(
          matte(colour),
          [
            [side * 0.35, 0.85, 0],
            [side * 1.05, 1.35, 0],
            [side * 1.65, 0.85, 0.1],
          ],
          [0.5, 0.36, 0.12],
        ),
        ball(gold(), 0.24, { at: [side * 1.72, 0.66, 0.1] }),
      ]),
    ],
    { at: [0, 2.22, 0.04] },
  );
/** A jester fast asleep on his back or side. */
const jester = (
  left: string,
  right: string,
  where: { at: Point; turn: Point; size: number },
  mood: 'sleepy' | 'wow' = 'sleepy',
) =>
  figure(
    {
      colour: skin('#ffdcc4'),
      body: 'round',
      top: left,
      belly: right,
      sleeves: 'long',
      legs: right,
      shoes: gold(),
      pose: 'sit',
      stance: { nod: [14, 0, 10] },
      snout: 'button',
      muzzle: '#ff3b4d',
      face: { mood, eyeSize: 1.1 },
      with: [cap(left, right), ring('#ffffff', 0.62, 0.2, { at: [0, 1.45, 0], turn: [90, 0, 0] })],
    },
    where,
  );
const lantern = group([
  pill(matte('#a8703f'), 0.07, 2, { at: [0, 0.2, 0] }),
  ring(gold(), 0.2, 0.06, { at: [0.2, 1.2, 0] }),
  ball(glow('#ffd56b', 1.3), [0.32, 0.4, 0.32], { at: [0.42, 0.78, 0] }),
  ...[0.42, 1.12].map((y) => ball(gold(), [0.28, 0.09, 0.28], { at: [0.42, y, 0] })),
]);
const tent = () =>
  far(
    group(
      Array.from({ length: 16 }, (_, i) =>
        tube(
          matte(i % 2 ? '#7a2450' : '#c89a8a'),
          [
            [0, 13, -9],
            [(i - 7.5) * 1.6, 7, -10],
            [(i - 7.5) * 2.1, -2, -10],
          ],
          [0.4, 1.05, 1.15],
          { flat: 0.2 },
        ),
      ),
    ),
  );
const sand = () => box(matte('#b8864a'), 40, 1, 20, { at: [0, -1.6, 0] });
const jackBox = (at: Point, size: number) =>
  group(
    [
      box(gloss('#7a4bd8'), 1.7, 1.5, 1.7, { at: [0, 0.75, 0], round: 0.14 }),
      ball('#ffd23f', [0.4, 0.4, 0.1], { at: [0, 0.75, 0.85] }),
      box(gloss('#ff4b6a'), 1.75, 0.2, 1.75, { at: [0, 1.75, -0.55], turn: [-44, 0, 0], round: 0.08 }),
      spring(metal('#d5dbe8'), 0.7, { at: [0, 1.3, 0], size: [1.2, 1, 1.2] }),
      ball(glow('#ffffff', 0.2), 0.16, { at: [-0.3, 1.75, 0.62] }),
      ball(glow('#ffffff', 0.2), 0.16, { at: [0.3, 1.75, 0.62] }),
      ball('#1c1426', 0.08, { at: [-0.27, 1.74, 0.76] }),
      ball('#1c1426', 0.08, { at: [0.33, 1.74, 0.76] }),
      ball(matte('#2a1740'), [0.72, 0.4, 0.5], { at: [0, 1.62, 0.1] }),
    ],
    { at, size },
  );
/** Three soft rings that rise from a snorer's mouth. */
const snore = (at: Point, size: number) =>
  group(
    [0, 1, 2].map((i) => ring(glow('#ffe9c4', 0.3), 0.18 + i * 0.1, 0.06, { at: [i * 0.45, i * 0.52, 0] })),
    { at, size },
  );

export const cover: Cover = {
  landscape: () => ({
    view: WIDE,
    light,
    halo: { at: [0.45, 0.7], colour: '#ffb04a', size: 0.4 },
    things: [
      tent(),
      sand(),
      jester('#7a4bd8', '#ffb52e', { at: [-4.1, -1.7, 0.4], turn: [10, 14, -8], size: 1.25 }),
      jester('#ff4b6a', '#ffd23f', { at: [-0.1, -1.9, 1], turn: [10, 0, 7], size: 1.32 }),
      jester('#2fb6a8', '#f6ead2', { at: [3.5, -1.7, -0.6], turn: [10, -12, 10], size: 1.2 }),
      snore([-3.2, 0.7, 2], 0.7),
      snore([0.9, 0.5, 2.4], 0.7),
      figure(
        {
          ...heroes.nico,
          pose: 'stand',
          stance: {
            leftFoot: [-0.35, 0, 0],
            rightFoot: [1, 0.75, 0.3],
            right: [1.35, 1.8, 0.5],
            left: [-1.3, 1.5, 0.3],
            lean: [0, 0, 6],
          },
          holds: { right: lantern },
          face: { mood: 'scared', look: [0.7, -1] },
        },
        { at: [-0.5, 2.05, 0.4], turn: [0, 14, 0], size: 0.98 },
      ),
      jackBox([5.2, -1.1, 2], 1.1),
    ],
  }),
  portrait: () => ({
    view: TALL,
    light,
    halo: { at: [0.5, 0.74], colour: '#ffb04a', size: 0.45 },
    things: [
      tent(),
      sand(),
      jester('#2fb6a8', '#f6ead2', { at: [-1.65, -1.6, 0.9], turn: [10, 12, -8], size: 1.15 }),
      jester('#7a4bd8', '#ffb52e', { at: [1.7, -1.6, 0.9], turn: [10, -12, 9], size: 1.15 }),
      jester('#ff4b6a', '#ffd23f', { at: [0.1, 1.3, -0.4], turn: [8, 0, 8], size: 1.08 }),
      snore([-0.7, 0.6, 2.6], 0.6),
      snore([1, 3.4, 1], 0.6),
      figure(
        {
          ...heroes.nico,
          pose: 'stand',
          stance: {
            leftFoot: [-0.2, 0, 0],
            rightFoot: [0.75, 0.65, 0.3],
            right: [1.25, 2, 0.5],
            left: [-1.35, 1.6, 0.3],
            lean: [0, 0, -6],
          },
          holds: { right: lantern },
          face: { mood: 'scared', look: [0.4, -1] },
        },
        { at: [-0.2, 4.35, -0.4], turn: [0, 6, 4], size: 0.92 },
      ),
    ],
  }),
};
