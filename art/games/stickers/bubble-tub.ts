/*
 * Builds sticker models about coloured balls, from containers, machines and characters placed
 * around them. Each entry of the exported table makes its own group when called, and the loose
 * balls come from one prop that takes a list of centres and a shared radius. Those centres are
 * fixed by hand to the objects beside them, with no physics or collision test, so moving a
 * container means moving its balls too. The helpers for the head, the tub and the door take a
 * placement, which lets entries reuse them at other positions.
 */
import { headOf } from '../../figure/figure.ts';
import { colouredBalls } from '../../props/colouredBalls.ts';
import { arrow } from '../../props/shapes.ts';
import { bucket, cannon } from '../../props/tools.ts';
import { face, type Mood } from '../../studio/face.ts';
import { felt, gloss, gold, matte, metal, striped } from '../../studio/paint.ts';
import { ball, box, group, lathe, pill, post, ring, type Placement } from '../../studio/solids.ts';
import type { Stickers } from '../Stickers.ts';
import { heroes } from '../heroes.ts';

/**
 * The hero's own face is replaced by one that holds just the mood, so other face traits of the
 * hero are dropped. The wrapping group exists to take the placement.
 */
const momo = (mood: Mood, where: Placement = {}) =>
  group([headOf({ ...heroes.momo, face: { mood } })], where);
/**
 * The profile is a list of radius and height pairs, traced from the axis under the tub, up the
 * outside, over the rim and down the inside back to the axis. The order matters, and radius 0 at
 * both ends closes the shape. The uneven size turns the round tub into an oval: the rim of 1.65
 * becomes about 1.9 across and 1.4 deep.
 */
const tub = (where: Placement = {}) =>
  group(
    [
      lathe(
        gloss('#ffffff'),
        [
          [0, -1],
          [1, -0.95],
          [1.45, 0.1],
          [1.65, 0.35],
          [1.55, 0.45],
          [1.2, 0.2],
          [0, 0],
        ],
        { size: [1.15, 1, 0.85] },
      ),
      ...[-1, 1].map((x) => ball(gold(), 0.32, { at: [x, -1.1, 0.6] })),
    ],
    where,
  );
/**
 * The frame ends at z 0 and the coloured leaf at z 0.2, so the leaf stands out from it. The knob
 * spans z 0.1 to 0.5 and is thus rooted in the leaf.
 */
const door = (colour: string, where: Placement = {}) =>
  group(
    [
      box(gloss('#ffffff'), 2.5, 3.5, 0.4, { at: [0, 0, -0.2], edgeRadius: 0.2 }),
      box(gloss(colour), 1.9, 2.9, 0.4, { at: [0, -0.1, 0], edgeRadius: 0.16 }),
      ball(gold(), 0.2, { at: [0.65, -0.2, 0.3] }),
    ],
    where,
  );

export const stickers: Stickers = {
  // Passing undefined skips the bucket's second argument to reach the placement. The balls start
  // by the tipped opening and drop from y 0.6 to -1.35 as they move right.
  toss: () =>
    group([
      bucket('#ff8a1f', undefined, { at: [-0.85, 0.5, 0], turn: [10, 0, -68], size: 1.2 }),
      colouredBalls(
        [
          [0.5, 0.6, 0.3],
          [1.1, 0.1, 0.2],
          [0.75, -0.6, 0.3],
          [1.55, -0.75, 0.2],
          [1.2, -1.35, 0.4],
        ],
        0.45,
      ),
    ]),
  cannon: () =>
    group(
      [
        cannon('#ff5fb0', { at: [-0.5, -0.45, 0], size: 1.25 }),
        colouredBalls(
          [
            [1.2, 0.95, 0],
            [1.85, 1.35, 0.2],
            [1.7, 0.55, 0.2],
          ],
          0.45,
        ),
      ],
      { turn: [0, -14, 4] },
    ),
  // The funnel is three flat rings that widen upwards, with radii of 1.2, 1.365 and 1.53 at y 0.6,
  // 1.15 and 1.7. The rods curve back at the sides: z is 0.68 for the inner two and 0.24 for the
  // outer two. The balls are listed from the funnel down to y -1.45.
  drop: () =>
    group(
      [
        ...[0, 0.55, 1.1].map((y) =>
          ring(metal('#c9d2e4'), 1.2 + y * 0.3, 0.12, { at: [0, 0.6 + y, 0], turn: [90, 0, 0] }),
        ),
        ...[-1.2, -0.4, 0.4, 1.2].map((x) =>
          pill(metal('#c9d2e4'), 0.11, 1.3, {
            at: [x * 1.05, 1.15, 0.9 - Math.abs(x) * 0.55],
            turn: [0, 0, x * -12],
          }),
        ),
        colouredBalls(
          [
            [-0.5, 0.9, 0],
            [0.5, 0.95, 0.1],
            [0, -0.1, 0.2],
            [-0.75, -0.7, 0.2],
            [0.6, -0.8, 0.2],
            [0, -1.45, 0.2],
          ],
          0.48,
        ),
      ],
      { turn: [10, 0, 6] },
    ),
  // The hoop is tilted by -40 so that its opening shows, and the pale ball below it acts as the
  // bag. The caught balls are at or near z 0.4, in front of the bag's centre, so they are not
  // swallowed by it.
  net: () =>
    group([
      ring(gloss('#2fb8a0'), 1.25, 0.2, { at: [-0.45, 0.6, 0], turn: [-40, 0, 0], size: [1, 1, 1] }),
      ball(gloss('#d8f4ee'), [1.15, 0.95, 1], { at: [-0.45, 0.15, -0.2] }),
      colouredBalls(
        [
          [-0.95, 0.85, 0.4],
          [-0.1, 0.9, 0.45],
          [-0.5, 1.35, 0.1],
        ],
        0.45,
      ),
      pill(matte('#e8a25c'), 0.18, 2.6, { at: [1.3, -0.95, 0.2], turn: [0, 0, 48] }),
    ]),
  helper: () =>
    group([
      group(
        [
          headOf({
            hair: 'bob',
            hairColour: '#6b3b2a',
            hat: 'party',
            hatColour: '#ff5fb0',
            hatTrim: '#ffd21f',
            face: { mood: 'laugh' },
          }),
        ],
        { at: [-0.3, 0.5, -0.2] },
      ),
      post(gloss('#ffffff'), 0.9, 1.4, 0.26, { at: [0.35, -1.35, 0.7], edgeRadius: 0.1 }),
      colouredBalls(
        [
          [-0.35, -0.8, 0.8],
          [0.4, -0.8, 1],
          [1.1, -0.8, 0.8],
        ],
        0.4,
      ),
    ]),
  // The heap is stacked by hand: the two upper balls are at x -0.85 and -0.05, midway between the
  // three below. The roller lies along z and reaches x 1.95, and the loose ball begins at 1.93, so
  // it just touches the roller.
  sweeper: () =>
    group(
      [
        box(gloss('#14b3a8'), 2.9, 1.2, 1.7, { at: [-0.35, -0.1, 0], edgeRadius: 0.4 }),
        ...[-1.1, 0.4].map((x) => ring('#2b2638', 0.42, 0.2, { at: [x, -0.75, 0.8] })),
        pill(striped(gloss('#ffd21f'), '#ff5fb0', 'rays', 9), 0.55, 2, {
          at: [1.4, -0.55, 0],
          turn: [90, 0, 0],
        }),
        colouredBalls(
          [
            [-1.25, 0.75, 0.3],
            [-0.45, 0.75, 0.3],
            [0.35, 0.75, 0.3],
            [-0.85, 1.4, 0.2],
            [-0.05, 1.4, 0.2],
            [2.35, -0.75, 0.3],
          ],
          0.42,
        ),
      ],
      { turn: [8, -22, 4] },
    ),
  flood: () =>
    group(
      [
        post(gloss('#ff5fb0'), 1.2, 1.2, 0.5, { at: [0, 1.55, 0], edgeRadius: 0.18 }),
        ball(gloss('#bfe8ff'), [1.25, 0.85, 1], { at: [0, 1, 0] }),
        colouredBalls(
          [
            [-0.5, 1.05, 0.7],
            [0.5, 1.05, 0.7],
            [0, 0.3, 0.7],
            [-0.85, -0.25, 0.4],
            [0.8, -0.3, 0.4],
            [0, -0.65, 0.5],
            [-0.6, -1.25, 0.4],
            [0.6, -1.35, 0.4],
          ],
          0.46,
        ),
      ],
      { turn: [0, 0, -8] },
    ),
  // The foam is slightly wider than the tub, 1.95 against a rim of about 1.9, so it swells over
  // the edge. Its lowest point, y -0.6, is level with the tub's inner floor. A single loose ball
  // still needs a list of centres.
  save: () =>
    group(
      [
        tub({ at: [0, -0.6, 0] }),
        ball(gloss('#ff8fc8'), [1.95, 0.75, 1.3], { at: [0.1, 0.15, 0], turn: [0, 0, -7] }),
        ball(gold(), 0.34, { at: [0.2, 0.95, 0] }),
        colouredBalls([[-1.5, 0.15, 0.9]], 0.4),
      ],
      { turn: [12, -12, 0] },
    ),
  // The beast is kept in a variable because face needs the solid it belongs to. The horns lean
  // apart by x * -30, that is 18 and -18, and the row of balls comes forward in the middle, from z
  // 0.5 to 1, to wrap round the body.
  monster: () => {
    const beast = group([ball(felt('#7a5af0'), [1.3, 1.35, 1.1])]);
    return group(
      [
        beast,
        face(beast, { eyes: 'one', mouth: 'laugh', size: 1.3, eyesCentre: [0, 0.2], cheeks: false }),
        ...[-0.6, 0.6].map((x) =>
          post('#ffe27a', 0.24, 0.04, 0.7, { at: [x, 1.1, 0], turn: [0, 0, x * -30] }),
        ),
        colouredBalls(
          [
            [-1.5, -1.1, 0.5],
            [-0.8, -1.25, 0.9],
            [0, -1.3, 1],
            [0.8, -1.25, 0.9],
            [1.5, -1.1, 0.5],
          ],
          0.5,
        ),
      ],
      { turn: [0, -10, 5] },
    );
  },
  // This and the next entry use the same arrow; the turn of 180 here makes it point the opposite
  // way. Both doors are turned by 18, so the two stickers read as a pair.
  roomdown: () =>
    group([
      door('#a35cff', { at: [-0.3, 0.1, 0], turn: [0, 18, 0] }),
      arrow(gloss('#ff2f4a'), { at: [1.1, -0.75, 0.9], turn: [0, 0, 180], size: 0.95 }),
    ]),
  roomup: () =>
    group([
      door('#2fb8e8', { at: [-0.3, 0, 0], turn: [0, 18, 0] }),
      arrow(gloss('#35c96a'), { at: [1.1, 0.75, 0.9], size: 0.95 }),
      momo('laugh', { at: [0.2, -1.15, 0.9], size: 0.62 }),
    ]),
};
