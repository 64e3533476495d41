/*
 * Builds two potted plants, a monstera and a cactus, from the same pot with a face on it. The
 * helpers inside each function describe one leaf or one ribbed stem at the origin, and the group's
 * placement then moves or turns it. Heights depend on each other: the earth in the pot is at
 * height 1 before any scaling, and the stems start there.
 */
import type { Group } from 'three';
import { flower } from '../props/outdoors.ts';
import { roundCorners } from '../props/shapes.ts';
import { face } from '../studio/face.ts';
import { type Colour, gloss, matte } from '../studio/paint.ts';
import {
  ball,
  box,
  type Point2D,
  group,
  lathe,
  pill,
  post,
  slab,
  tube,
  type Placement,
} from '../studio/solids.ts';

/** A flowerpot with earth, 1.5 wide and 1.2 high, standing at height 0. */
const pot = (colour: Colour, where: Placement = {}): Group =>
  group(
    [
      lathe(colour, [
        [0, 0],
        [0.5, 0],
        [0.58, 0.1],
        [0.74, 1],
        [0.8, 1.1],
        [0.76, 1.2],
        [0.62, 1.18],
        [0.6, 1.02],
        [0, 1],
      ]),
      ball(matte('#7a4a35'), [0.62, 0.14, 0.62], { at: [0, 1, 0] }),
    ],
    where,
  );

/** The outline of one half of a monstera leaf, from the stalk to the tip. */
const HALF: readonly Point2D[] = [
  [0.2, -0.2],
  [0.55, -0.16],
  [0.82, 0.12],
  [0.86, 0.36],
  [0.42, 0.38],
  [0.86, 0.54],
  [0.78, 0.8],
  [0.36, 0.7],
  [0.62, 1],
  [0.36, 1.26],
];
/**
 * The closed outline of 22 points runs up the right half, over the tip at 1.46 and down the left
 * half. The mirrored points must be reversed, because the line goes on from the tip: the next
 * point is [-0.36, 1.26]. In the old order it would jump to the stalk and cross itself.
 */
const LEAF: readonly Point2D[] = [
  [0, 0.04],
  ...HALF,
  [0, 1.46],
  ...HALF.toReversed().map(([x, y]): Point2D => [-x, y]),
];

/**
 * Every leaf is built along the z axis and then turned around the pot. The stalk ends at the same
 * point at which the blade is placed, so both move together when `height` or `reach` changes. For
 * the first leaf, with height 1.95 and reach 0.5, the stalk bends through height 1.62 at z 0.175.
 */
export const monstera = (): Group => {
  // The last argument of `leaf` picks one of these with `i % 3`. The fallback colour there is for
  // the type check, as 0 to 2 always find an entry.
  const greens = ['#2fa565', '#45c47d', '#38b56f'];
  /** `turn` is the direction in which the leaf hangs, `lean` its angle from upright. */
  const leaf = (turn: number, lean: number, height: number, reach: number, size: number, i: number) =>
    group(
      [
        tube(
          '#5cc47a',
          [
            [0, 1, 0],
            [0, 1 + (height - 1) * 0.65, reach * 0.35],
            [0, height, reach],
          ],
          0.055,
        ),
        group(
          [
            slab(gloss(greens[i % 3] ?? '#2fa565'), roundCorners(LEAF, 0.09), 0.12, { edgeRadius: 0.055 }),
            pill('#8fe5a2', 0.04, 1.2, { at: [0, 0.66, 0.045] }),
          ],
          { at: [0, height, reach], turn: [lean, 0, 0], size },
        ),
      ],
      { turn: [0, turn, 0] },
    );
  const body = pot('#fff3df');
  return group([
    body,
    face(body, { mood: 'happy', eyesCentre: [0, 0.55], size: 0.56 }),
    leaf(5, 74, 1.95, 0.5, 0.74, 0),
    leaf(72, 66, 2.1, 0.42, 0.78, 1),
    leaf(-68, 66, 2.2, 0.42, 0.8, 2),
    leaf(140, 62, 2.15, 0.4, 0.76, 0),
    leaf(-140, 62, 2.05, 0.4, 0.76, 1),
    leaf(28, 40, 2.75, 0.32, 0.84, 2),
    leaf(-32, 30, 3.05, 0.2, 0.86, 1),
    leaf(175, 24, 3, 0.2, 0.8, 0),
  ]);
};

export const cactus = (): Group => {
  const green = '#4dbb78';
  // Nine tall balls in a ring overlap and form the ribs. Each is centred at `height`, so the stem
  // reaches from 0 to twice that height. The stem below starts at 2.72 and ends at 2.72 + 2 * 0.8
  // = 4.32, which is where the blossom sits.
  const ribbed = (radius: number, height: number, where: Placement) =>
    group(
      Array.from({ length: 9 }, (_, i) => {
        const angle = (i * Math.PI * 2) / 9;
        return ball(i % 2 ? green : '#5fcb88', [radius * 0.52, height, radius * 0.52], {
          at: [Math.sin(angle) * radius * 0.55, height, Math.cos(angle) * radius * 0.55],
        });
      }),
      where,
    );
  const body = pot('#ffb44f', { size: 0.92 });
  // The pot carries the scale 0.92 itself. This outer group has no placement, so the pot's final
  // size and the face beside it are measured in the same coordinates.
  const whole = group([body]);
  return group([
    // The cactus stands on a stool, so that it is as high as the large plant, the monstera.
    box(matte('#e9a866'), 1.9, 0.2, 1.9, { at: [0, 1.75, 0], edgeRadius: 0.09 }),
    ...[-1, 1].flatMap((x) =>
      [-1, 1].map((z) =>
        post(matte('#d9934f'), 0.1, 0.13, 1.72, {
          at: [x * 0.72, 0, z * 0.72],
          turn: [z * -4, 0, x * 4],
          edgeRadius: 0.06,
        }),
      ),
    ),
    box(matte('#d9934f'), 1.5, 0.12, 1.5, { at: [0, 0.62, 0], edgeRadius: 0.05 }),
    group([whole, face(whole, { mood: 'glad', eyesCentre: [0, 0.5], size: 0.56 })], { at: [0, 1.84, 0] }),
    ribbed(0.56, 0.8, { at: [0, 2.72, 0] }),
    ...[-1, 1].map((side) =>
      tube(
        '#5fcb88',
        [
          [side * 0.4, 3.3 + side * 0.12, 0],
          [side * 0.82, 3.35 + side * 0.12, 0],
          [side * 0.86, 3.8 + side * 0.12, 0],
        ],
        [0.16, 0.17, 0.16],
      ),
    ),
    group(
      [0, 72, 144, 216, 288].map((turn) =>
        ball('#ff6fa8', [0.1, 0.06, 0.2], {
          turn: [0, turn, 0],
          at: [Math.sin((turn * Math.PI) / 180) * 0.17, 0, Math.cos((turn * Math.PI) / 180) * 0.17],
        }),
      ),
      {
        at: [0, 4.32, 0],
      },
    ),
    ball('#ffd34d', 0.1, { at: [0, 4.38, 0] }),
    // A smaller plant beside it.
    group(
      [
        pot('#7fa8ff'),
        ball('#8fdc8f', [0.6, 0.5, 0.6], { at: [0, 1.2, 0] }),
        flower('#ffffff', { at: [0, 1.3, 0], size: 0.8 }),
      ],
      {
        at: [0, 0.68, 0.2],
        size: 0.42,
      },
    ),
  ]);
};
