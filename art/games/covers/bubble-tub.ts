/*
 * Builds two scenes of a hero among coloured balls, with a bathtub full of them in a decorated
 * room. One ball builder serves the heap in the tub, the balls on the floor and those placed by
 * hand, and a running number gives each its colour. The room and the strewn balls draw from
 * generators created with fixed names. The layouts differ in how the tub is raised, in the hero's
 * pose and in the number of balls.
 */
import { figure } from '../../figure/figure.ts';
import { heap } from '../../props/puffs.ts';
import { balloon } from '../../props/treasures.ts';
import { withoutShadow } from '../../studio/mergeScene.ts';
import { createRandom } from '../../studio/random.ts';
import { gloss, gold, lighter, matte, metal } from '../../studio/paint.ts';
import { ball, box, group, lathe, type Point, post, slab, tube } from '../../studio/solids.ts';
import { type Cover, TALL, WIDE } from '../Cover.ts';
import { heroes } from '../heroes.ts';

export const COLOURS = ['#ff4b5c', '#ffd21f', '#2f9bff', '#3fc96a', '#a35cff', '#ff8a3d'];
/**
 * The variant wraps around the six colours, so 7 gives the same yellow as 1. It should be a whole
 * number from 0 up; a negative one such as -1 finds no entry and falls back to red. The default
 * size is a radius, and the balls on the floor depend on it for their height.
 */
export const colouredBall = (at: Point, variant: number, size = 0.42) =>
  ball(gloss(COLOURS[variant % COLOURS.length] ?? '#ff4b5c'), size, { at });
/** A white tub on golden feet, 5 wide, heaped with balls. */
export const tubOfBalls = (where: { at: Point; turn?: Point; size: number }, ballCount = 70) =>
  group(
    [
      lathe(
        gloss('#ffffff'),
        [
          [0, 0.5],
          [1.5, 0.55],
          [2.05, 1.2],
          [2.3, 2.3],
          [2.55, 2.5],
          [2.5, 2.7],
          [2.25, 2.62],
          [1.95, 2.3],
          [0, 2],
        ],
        { size: [1.15, 1, 0.8] },
      ),
      ...[-1, 1].flatMap((x) =>
        [-1, 1].map((z) =>
          tube(
            gold(),
            [
              [x * 1.5, 0.85, z * 1],
              [x * 1.8, 0.4, z * 1.25],
              [x * 1.75, 0.12, z * 1.4],
            ],
            [0.3, 0.2, 0.3],
          ),
        ),
      ),
      heap('tub', ballCount, 2.5, 1.35, (at, i) => colouredBall([at[0], at[1] + 2.35, at[2]], i)),
      tube(
        metal('#ffd77a'),
        [
          [2.6, 1.8, -0.6],
          [2.9, 3, -0.6],
          [2.5, 3.9, -0.3],
          [1.9, 3.7, 0],
        ],
        0.16,
      ),
    ],
    where,
  );
/**
 * The wall's face lies at z -6.7, and the dots at -6.66 are 0.06 deep to each side, so they are
 * sunk slightly into it. Odd rows of dots move by 1.1, half a step: dot 13 is column 3 of row 1,
 * at x -2.2 and y 2.8. The bunting hangs in two arcs, because the squared sine is 0 at flags 0, 6
 * and 12, which stay at 6.1, and 1 at flags 3 and 9, which drop to 5.6.
 */
const room = () => {
  const random = createRandom('party');
  return [
    box(matte('#fff0c9'), 40, 1, 20, { at: [0, -1.6, 0] }),
    box(matte('#ff8fc8'), 40, 24, 0.6, { at: [0, 7, -7] }),
    ...Array.from({ length: 40 }, (_, i) =>
      withoutShadow(
        ball(matte(lighter('#ff8fc8', 0.28)), [0.28, 0.28, 0.06], {
          at: [
            ((i % 10) - 4.5) * 2.2 + (Math.floor(i / 10) % 2) * 1.1,
            0.6 + Math.floor(i / 10) * 2.2,
            -6.66,
          ],
        }),
      ),
    ),
    ...Array.from({ length: 13 }, (_, i) =>
      slab(
        COLOURS[i % 6] ?? '#ff4b5c',
        [
          [-0.55, 0.4],
          [0.55, 0.4],
          [0, -0.75],
        ],
        0.16,
        {
          at: [(i - 6) * 1.25, 6.1 - Math.sin((i / 12) * Math.PI * 2) ** 2 * 0.5, -5.4],
          turn: [0, 0, random(-6, 6)],
        },
      ),
    ),
  ];
};
/**
 * The width is measured from the middle to each side, so 6.4 spreads the balls over 12.8. Their y
 * is the floor's top at -1.1 plus the default radius of 0.42; another ball size needs another
 * height. Overlaps are not prevented.
 */
const strewn = (count: number, width: number, seed: string) => {
  const random = createRandom(seed);
  return Array.from({ length: count }, (_, i) =>
    colouredBall([random(-width, width), -0.68, random(-3, 3.6)], i),
  );
};

export const cover: Cover = {
  // The three balls in the air need the cast, since nested literals would otherwise be typed as
  // number[][]. Their index in the list also picks their colour.
  landscape: () => ({
    view: WIDE,
    things: [
      ...room(),
      tubOfBalls({ at: [3, -1.2, -1.4], turn: [0, -8, 0], size: 1.12 }),
      ...strewn(34, 6.4, 'w'),
      figure(
        {
          ...heroes.momo,
          pose: 'run',
          stance: { leftHand: [-0.6, 1.75, 1.15], rightHand: [0.6, 1.75, 1.15], bodyTurn: [20, 0, 0] },
          face: { mood: 'laugh' },
        },
        { at: [-1.7, -0.9, 1.3], turn: [0, -14, 0], size: 1.42 },
      ),
      colouredBall([-4.6, 1.5, 1.9], 0, 0.72),
      ...(
        [
          [0.2, 4.1, 0],
          [1.3, 4.9, 0.4],
          [5.4, 2.3, 1],
        ] as Point[]
      ).map((at, i) => colouredBall(at, i)),
    ],
  }),
  // The tub is raised to y 0.9, with two golden posts beneath it at x -1.3 and 2.5, centred on the
  // tub's own x of 0.6. The five balls near z 3.2 fill the hero's arms: the hands come out at
  // about y 0.93 and z 3.3. They are placed in the scene and not in the figure, so they must be
  // moved along with it.
  portrait: () => ({
    view: TALL,
    things: [
      ...room(),
      tubOfBalls({ at: [0.6, 0.9, -1.6], turn: [0, 8, 0], size: 1.06 }, 84),
      ...strewn(30, 3.6, 't'),
      ...[-1, 1].flatMap((x) => [post(gold(), 0.24, 0.24, 2.4, { at: [0.6 + x * 1.9, -1.2, -0.6] })]),
      figure(
        {
          ...heroes.momo,
          pose: 'hug',
          stance: { leftHand: [-0.75, 1.45, 1.05], rightHand: [0.75, 1.45, 1.05] },
          face: { mood: 'laugh' },
        },
        { at: [-0.5, -1.1, 1.8], turn: [0, 12, 0], size: 1.4 },
      ),
      ...(
        [
          [-1.15, 0.1, 3.2],
          [-0.35, -0.05, 3.5],
          [0.5, 0.05, 3.2],
          [-0.75, 0.6, 3.2],
          [0.1, 0.62, 3.2],
        ] as Point[]
      ).map((at, i) => colouredBall(at, i, 0.46)),
      balloon('#2f9bff', { at: [-2.6, 5.8, -2], size: 0.9 }),
      balloon('#ffd21f', { at: [2.9, 6.6, -3], size: 0.9 }),
    ],
  }),
};
