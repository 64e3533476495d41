/*
 * Shows a cottage being built on a giant meatball inside a stomach, finished in the wide picture
 * and half built in the tall one. The stomach is the backdrop and a pond of soup, the meatball
 * rises from it as an island, and the cottage stands on the meatball's top. The cottage takes a
 * share of completion that decides its rows of bricks and whether it has a roof. The stomach,
 * meatball and cottage each use a fixed seed of their own for their scattered details.
 */
import { figure } from '../../figure/figure.ts';
import { splash } from '../../props/puffs.ts';
import { createRandom } from '../../studio/random.ts';
import { gloss, glow, lighter, matte, paint } from '../../studio/paint.ts';
import { ball, box, group, type Point, tube } from '../../studio/solids.ts';
import { heroes } from '../heroes.ts';
import { type Cover, TALL, WIDE } from '../Cover.ts';
import { dinnerFork } from '../../props/dinnerFork.ts';
import { pickle } from '../../props/pickle.ts';

/**
 * Both covers use this object, so a change here recolours both. The cast keeps the sun direction a
 * Point; without it TypeScript would infer a plain array of numbers.
 */
export const light = {
  sun: [0.3, 1, 0.8] as Point,
  sunColour: '#fff0d8',
  sky: '#ffd0d0',
  ground: '#ff8a9a',
  rim: '#ffb04a',
};
/**
 * Glossy paint for the odd folds. The even ones use a lighter shade of the same pink, so
 * neighbouring folds stay distinct.
 */
const PINK = paint('#ff8a9c', { roughness: 0.3, lacquer: 0.8 });
/** The inside of a round stomach: soft folds on all sides, and a pond of soup. */
export const stomach = (width: number) => {
  // Used for the x and z of the lumps in the soup; the folds are placed by formula.
  const random = createRandom('belly');
  // The folds curve from the near sides to the back wall at z = -9.4, and width moves their bends:
  // 6 gives x = -10, -3, 3, 10. The pond is a flattened ball whose highest point is -1. Lumps
  // centred at -0.98 and 0.3 tall each way stay partly under the surface, even towards the edges
  // where it curves down to about -1.1.
  return [
    box(matte('#e0607a'), 60, 40, 0.5, { at: [0, 6, -11] }),
    ...Array.from({ length: 9 }, (_, i) =>
      tube(
        i % 2 ? PINK : lighter('#ff8a9c', 0.14),
        [
          [-width - 4, i * 1.7 - 2, -4],
          [-width * 0.5, i * 1.7 - 1.4 + (i % 2) * 0.4, -9.4],
          [width * 0.5, i * 1.7 - 1.6, -9.4],
          [width + 4, i * 1.7 - 2, -4],
        ],
        1.05,
      ),
    ),
    ball(paint('#ffb52e', { roughness: 0.12, lacquer: 1 }), [width * 2.6, 0.5, 9], { at: [0, -1.5, -1] }),
    ...Array.from({ length: 7 }, (_, i) =>
      ball(['#ff7a2f', '#6fcf4a', '#fff0b0'][i % 3] ?? '#ff7a2f', [0.5, 0.3, 0.5], {
        at: [random(-width, width), -0.98, random(-3, 3.4)],
      }),
    ),
  ];
};
/**
 * A ball of radius 1 with 18 smaller lumps set into its surface; size scales both.
 */
export const meatball = (at: Point, size: number) => {
  const random = createRandom('meat');
  return group(
    [
      ball(matte('#a8613a'), 1),
      ...Array.from({ length: 18 }, () => {
        // 6.28 is about one full turn in radians, so lumps can land all the way round.
        const angle = random(0, 6.28);
        // The range leaves the underside bare and stops short of 1, so the root below never gets a
        // negative number.
        const y = random(-0.2, 0.95);
        // Radius of the unit ball's horizontal circle at this height, by Pythagoras: y = 0.6 gives
        // 0.8, and y = 0.95 gives about 0.31.
        const ringRadius = Math.sqrt(1 - y * y);
        // The factor 0.92 applies to all three axes, so lump centres lie just under the surface
        // and the lumps bulge out of it. Colour is drawn before radius; swapping the draws would
        // change the look.
        return ball(matte(random() > 0.5 ? '#8f4f2c' : '#bd7248'), random(0.14, 0.28), {
          at: [Math.cos(angle) * ringRadius * 0.92, y * 0.92, Math.sin(angle) * ringRadius * 0.92],
        });
      }),
    ],
    { at, size },
  );
};
/**
 * The door is always there and its top is at about 1.45, so the wall needs at least four rows
 * (1.68) to reach above it.
 */
export const unfinishedCottage = (builtShare: number, where: { at: Point; turn?: Point; size: number }) => {
  const random = createRandom('bricks');
  // A full wall has seven rows: a share of 1 gives 7, and 0.62 gives 4.34, rounded to 4.
  const rows = Math.round(7 * builtShare);
  // The plain wall grows by 0.42 a row and has five bricks per row on its front. Odd rows shift
  // right by 0.12 and even rows left, so the joints don't line up. Above a share of 0.8 the
  // window, roof and chimney appear. Their heights are fixed to suit the full wall of 7 * 0.42 =
  // 2.94. The roof slabs tilt 34 degrees in opposite directions and meet over the middle.
  return group(
    [
      box(matte('#e0b89a'), 3, 0.42 * rows, 2.3, { at: [0, 0.21 * rows, 0], edgeRadius: 0.05 }),
      ...Array.from({ length: rows * 5 }, (_, i) =>
        box(matte(lighter('#d9704b', random(0, 0.2))), 0.56, 0.34, 0.2, {
          at: [
            ((i % 5) - 2) * 0.6 + (Math.floor(i / 5) % 2 ? 0.12 : -0.12),
            0.22 + Math.floor(i / 5) * 0.42,
            1.12,
          ],
          edgeRadius: 0.07,
        }),
      ),
      box('#5aa0e0', 0.8, 1.45, 0.2, { at: [-0.7, 0.72, 1.2], edgeRadius: 0.1 }),
      ball('#ffd23f', 0.07, { at: [-0.45, 0.7, 1.34] }),
      ...(builtShare > 0.8
        ? [
            box('#ffffff', 0.95, 0.95, 0.2, { at: [0.7, 1.5, 1.2], edgeRadius: 0.08 }),
            box(glow('#fff0a0', 0.5), 0.7, 0.7, 0.24, { at: [0.7, 1.5, 1.2], edgeRadius: 0.06 }),
            ...[-1, 1].map((side) =>
              box(gloss('#6fcf4a'), 2.35, 0.32, 3, {
                at: [side * 0.9, 3.45, 0],
                turn: [0, 0, side * -34],
                edgeRadius: 0.12,
              }),
            ),
            box('#c9603c', 0.6, 1.4, 0.6, { at: [0.95, 4, -0.4], edgeRadius: 0.1 }),
          ]
        : []),
    ],
    where,
  );
};

export const cover: Cover = {
  // The meatball's top is at -2.6 + 2.9 = 0.3. The cottage stands at 0.05, a little lower, so its
  // flat base sinks into the curve instead of floating over it.
  landscape: () => ({
    view: { ...WIDE, at: [-0.2, 2, 0], lens: 23 },
    light,
    things: [
      ...stomach(6),
      meatball([0.6, -2.6, -0.4], 2.9),
      unfinishedCottage(1, { at: [0.9, 0.05, -0.6], turn: [0, -14, 7], size: 0.92 }),
      figure(
        {
          ...heroes.tom,
          pose: 'cheer',
          stance: { leftHand: [-1.25, 1.4, 0.4] },
          face: { mood: 'scared', lookDirection: [-0.8, 0.4], eyesCentre: [0, -0.1] },
        },
        { at: [-1.9, -0.35, 1.5], turn: [0, 8, -4], size: 1.08 },
      ),
      dinnerFork({ at: [-4.2, 3, 0.6], turn: [0, 10, 26], size: 1 }),
      splash('soup', '#ffc85a', 0.9, { at: [4.6, -1.1, 1.6] }),
      pickle({ at: [4.6, 3.1, -0.4], turn: [0, -14, -34], size: 0.74 }),
    ],
  }),
  // The narrower stomach brings the folds' bends closer together. The meatball's top is at 0.2 and
  // the cottage at -0.05, so it is sunk by the same 0.25 as in the landscape. The share of 0.62
  // leaves out the roof, which keeps the space under the falling pickle open.
  portrait: () => ({
    view: TALL,
    light,
    halo: { at: [0.5, 0.95], colour: '#fff0d0', size: 0.4 },
    things: [
      ...stomach(3.4),
      meatball([0.5, -2.7, -0.2], 2.9),
      unfinishedCottage(0.62, { at: [0.7, -0.05, -0.4], turn: [0, -12, -3], size: 1.05 }),
      pickle({ at: [-0.3, 5.6, 0.2], turn: [10, 10, 24], size: 1.15 }),
      figure(
        { ...heroes.tom, pose: 'cheer', face: { mood: 'wow', lookDirection: [0.2, 1] } },
        { at: [-1.5, -0.5, 1.9], turn: [-6, 10, 0], size: 1.02 },
      ),
    ],
  }),
};
