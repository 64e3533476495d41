/*
 * Sets up a red against blue contest with a figure caught in the middle, as a rope pull in the
 * wide layout and as a tipping plank in the tall one. The voters, wall and floor are exported
 * helpers that both layouts share. The halves are mirrored about x = 0, with red on negative x and
 * blue on positive x, and most positions on one side are the other side's with x negated.
 */
import { figure, headOf } from '../../figure/figure.ts';
import { arrow } from '../../props/shapes.ts';
import { withoutShadow } from '../../studio/mergeScene.ts';
import { createRandom } from '../../studio/random.ts';
import type { Mood } from '../../studio/face.ts';
import { gloss, glow, gold, matte, skin, striped } from '../../studio/paint.ts';
import { ball, box, group, type Point, post, tube } from '../../studio/solids.ts';
import { type Cover, TALL, WIDE } from '../Cover.ts';
import { heroes } from '../heroes.ts';

const RED = '#ff3b4d';
const BLUE = '#2f6dff';
export const voter = (
  seed: string,
  colour: string,
  lookX: number,
  where: { at: Point; size: number; turn?: Point },
) => {
  // The picks come from one generator in the order skin, hair, hair colour, mood. Adding or moving
  // a pick changes what the later ones receive, and so the look of existing voters. The seed is
  // what tells voters of one team apart, since colour only sets the bandana and the body.
  const random = createRandom(seed);
  const moods: Mood[] = ['laugh', 'glad', 'angry', 'wow', 'happy'];
  return group(
    [
      headOf({
        colour: skin(random.pick(['#ffd0aa', '#d99a6c', '#8f5a3c', '#ffe0c4'])),
        hair: random.pick(['short', 'spiky', 'curly', 'bob', 'buns']),
        hairColour: random.pick(['#3b2a22', '#b5502f', '#ffd56b', '#2a1a2e']),
        wears: 'bandana',
        wearsColour: colour,
        face: { mood: random.pick(moods), lookDirection: [lookX, 0.3] },
      }),
      ball(colour, [0.8, 0.9, 0.6], { at: [0, -1.45, 0] }),
    ],
    where,
  );
};
/**
 * The two 40-wide panels are centred at x = -20 and 20, so they meet exactly at 0. Depth keeps the
 * layers apart: panel fronts lie at -8.8, stripes are centred at -8.75 and the white divider at
 * -8.6. Stripes step outwards by 2.6, from 2.4 to 23.2 on either side. The slant turns the whole
 * wall about the point [0, 3, 0], and both covers here leave it at 0.
 */
export const redAndBlueWall = (slantDegrees = 0) =>
  withoutShadow(
    group(
      [
        box(glow(matte('#e0263c'), 0.12), 40, 60, 0.4, { at: [-20, 0, -9] }),
        box(glow(matte('#1f56e0'), 0.12), 40, 60, 0.4, { at: [20, 0, -9] }),
        ...Array.from({ length: 9 }, (_, i) =>
          box(glow(i % 2 ? '#f04a5c' : '#ff8a94', 0.1), 1.1, 60, 0.2, {
            at: [-2.4 - i * 2.6, 0, -8.75],
            turn: [0, 0, 12],
          }),
        ),
        ...Array.from({ length: 9 }, (_, i) =>
          box(glow(i % 2 ? '#4a7aff' : '#8fb0ff', 0.1), 1.1, 60, 0.2, {
            at: [2.4 + i * 2.6, 0, -8.75],
            turn: [0, 0, -12],
          }),
        ),
        box(glow('#ffffff', 0.5), 0.5, 60, 0.2, { at: [0, 0, -8.6] }),
      ],
      { turn: [0, 0, slantDegrees], at: [0, 3, 0] },
    ),
  );
/**
 * The slabs are 1 thick and centred at y = -1.6, which puts the surface at -1.1. The wide layout's
 * figure and the tall layout's gold post use that same height.
 */
export const redAndBlueFloor = () => [
  box(gloss('#ff6a78'), 30, 1, 20, { at: [-15, -1.6, 0] }),
  box(gloss('#5a8aff'), 30, 1, 20, { at: [15, -1.6, 0] }),
];

export const cover: Cover = {
  // The rope ends are placed by hand to meet the figure's hands. A hand at x 1.85 scaled by 1.46
  // lands at about 2.7, and its height is 1.35 × 1.46 - 1.1, about 0.87, close to the rope end at
  // [2.6, 0.95, 1.5]. Moving or resizing the figure means moving both ropes too.
  landscape: () => ({
    view: WIDE,
    things: [
      redAndBlueWall(),
      ...redAndBlueFloor(),
      ...(
        [
          [-5.7, 1.5, -1],
          [-4.7, -0.5, 1.4],
          [-3.7, 2.1, -2],
          [-5.9, 3.4, -3],
        ] as Point[]
      ).map((at, i) => voter(`r${i}`, RED, 1, { at, size: 0.95, turn: [0, 30, 0] })),
      ...(
        [
          [5.7, 1.5, -1],
          [4.7, -0.5, 1.4],
          [3.7, 2.1, -2],
          [5.9, 3.4, -3],
        ] as Point[]
      ).map((at, i) => voter(`b${i}`, BLUE, -1, { at, size: 0.95, turn: [0, -30, 0] })),
      figure(
        {
          ...heroes.quinn,
          pose: 'fall',
          stance: { leftHand: [-1.85, 1.35, 0.4], rightHand: [1.85, 1.35, 0.4] },
          face: { mood: 'scared', lookDirection: [0, 0] },
        },
        { at: [0, -1.1, 0.9], size: 1.46 },
      ),
      tube(
        striped('#ffd23f', '#ffffff', 'columns', 0.4),
        [
          [-6.6, 1.3, 1.2],
          [-4.6, 1.05, 1.3],
          [-2.6, 0.95, 1.5],
        ],
        0.15,
      ),
      tube(
        striped('#ffd23f', '#ffffff', 'columns', 0.4),
        [
          [6.6, 1.3, 1.2],
          [4.6, 1.05, 1.3],
          [2.6, 0.95, 1.5],
        ],
        0.15,
      ),
    ],
  }),
  // The plank halves, voters and figure share one group, so its 9 degree turn tips them together.
  // The figure's own -8 cancels nearly all of that and leaves it almost upright. The post rises 2
  // from -1.1 to 0.9, just where the underside of the plank lies: 1.1 less half of 0.42.
  portrait: () => ({
    view: TALL,
    things: [
      redAndBlueWall(),
      ...redAndBlueFloor(),
      post(gold(), 1.5, 0.25, 2, { at: [0, -1.1, 0.6] }),
      group(
        [
          box(gloss(RED), 3.3, 0.42, 1.7, { at: [-1.65, 0, 0], edgeRadius: 0.16 }),
          box(gloss(BLUE), 3.3, 0.42, 1.7, { at: [1.65, 0, 0], edgeRadius: 0.16 }),
          voter('s1', RED, 1, { at: [-2.45, 1.75, 0], size: 0.78, turn: [0, 22, 0] }),
          voter('s2', RED, 1, { at: [-2.3, 3.45, -0.1], size: 0.7, turn: [0, 22, 10] }),
          voter('s3', BLUE, -1, { at: [2.45, 1.75, 0], size: 0.78, turn: [0, -22, 0] }),
          figure(
            { ...heroes.quinn, pose: 'fall', face: { mood: 'wow', lookDirection: [-0.8, -0.6] } },
            { at: [0, 0.2, 0.2], turn: [0, 0, -8], size: 1.12 },
          ),
        ],
        { at: [0, 1.1, 0.6], turn: [0, 0, 9] },
      ),
      arrow(gloss('#ffffff'), { at: [-1.6, 6.6, 0], turn: [0, 0, 90], size: 0.62 }),
      arrow(gloss('#ffffff'), { at: [1.6, 6.6, 0], turn: [0, 0, -90], size: 0.62 }),
    ],
  }),
};
