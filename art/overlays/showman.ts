/**
 * The showman of the wheel widget is drawn as three pictures: body, arm and hat. The page puts them together
 * and moves them. All three use the same coordinates: x from 0 to 10 is the figure's width, and y goes from 0
 * at its upper edge down to negative numbers.
 */
import type { Object3D } from 'three';
import { headOf } from '../figure/figure.ts';
import { gloss, gold, matte, paint, skin, striped } from '../studio/paint.ts';
import { ball, box, group, lathe, type Point, post, ring, tube } from '../studio/solids.ts';

const SKIN = skin('#ffcfa8');
/**
 * The body and the arm are separate pictures, but both use this paint and the one below. That
 * keeps the sleeve and glove of the moving arm in the colours of the coat and the other hand.
 */
const COAT = paint('#e8324f');
const CLOTH = paint('#ffffff');

/** The shoulder. The page rotates the arm about this point. */
const SHOULDER: Point = [1.02, -8.07, 1.7];

/**
 * Includes the cane and the arm that holds it, but not the hat or the arm that points. Those come
 * from `showmanHat` and `showmanArm` and would be seen twice if they were added here.
 */
export function showmanBody(): Object3D {
  const moustache = [-1, 1].map((side) =>
    tube(
      matte('#5a2b1c'),
      [
        [side * 0.02, -0.26, 1.0],
        [side * 0.34, -0.36, 0.95],
        [side * 0.66, -0.24, 0.82],
        [side * 0.7, -0.02, 0.78],
      ],
      [0.08, 0.14, 0.1, 0.03],
    ),
  );
  // Coordinates in here are relative to the head's centre and are scaled by 1.92. The middle of
  // the moustache at y -0.26 thus ends up near -4.75 - 0.26 * 1.92 = -5.25, apart from the small
  // turn. The hat doesn't follow a change of `at`, so move it in `showmanHat` too.
  const head = group(
    [
      headOf({ colour: SKIN, ears: 'human', face: { mood: 'laugh', mouthDistance: 1.35, size: 0.92 } }),
      ball(skin('#ffb592'), [0.17, 0.15, 0.16], { at: [0, -0.12, 0.98] }),
      ...moustache,
      ...[-1, 1].map((side) => ball(matte('#5a2b1c'), [0.15, 0.3, 0.3], { at: [side * 0.92, 0.16, -0.05] })),
      tube(
        matte('#5a2b1c'),
        [
          [-0.05, 0.86, 0.1],
          [0.02, 1.12, 0.15],
          [0.25, 1.2, 0.2],
          [0.28, 1.03, 0.2],
        ],
        [0.1, 0.08, 0.03],
      ),
    ],
    { at: [3.35, -4.75, 0.5], size: 1.92, turn: [0, -10, 4] },
  );
  // The layers depend on small steps in z. The coat reaches 2.62 * 0.82 = 2.15 to the front, the
  // shirt 1.35 + 1.2 * 0.75 = 2.25, and the buttons sit at 2.28. A deeper coat would swallow the
  // shirt.
  return group([
    lathe(
      COAT,
      [
        [0, -2.2],
        [2.1, -2.05],
        [2.62, -0.8],
        [2.5, 0.7],
        [1.7, 2.1],
        [0, 2.4],
      ],
      { at: [3.75, -8.9, 0], size: [1, 1, 0.82] },
    ),
    lathe(
      CLOTH,
      [
        [0, -1.9],
        [1.0, -1.7],
        [1.2, -0.6],
        [1.1, 0.8],
        [0.6, 1.8],
        [0, 1.95],
      ],
      { at: [3.75, -8.9, 1.35], size: [1, 1, 0.75] },
    ),
    ...[-9.1, -10.1].map((y) => ball(gold(), 0.2, { at: [3.75, y, 2.28] })),
    ...[-1, 1].map((side) =>
      ball(gloss('#ffc21f'), [0.62, 0.42, 0.32], {
        at: [3.75 + side * 0.55, -7.2, 2.1],
        turn: [0, 0, side * 14],
      }),
    ),
    ball(gloss('#ff9a1f'), 0.28, { at: [3.75, -7.2, 2.35] }),
    ball(COAT, 0.78, { at: [1.5, -8.0, 0.75] }),
    ...[-1, 1].map((side) =>
      ball(gloss('#2a2140'), [0.95, 0.5, 1.1], { at: [3.75 + side * 1.05, -11.42, 0.6] }),
    ),
    tube(
      COAT,
      [
        [5.8, -8.0, 0.3],
        [7.3, -8.9, 0.8],
        [8.55, -7.9, 1.2],
      ],
      [0.72, 0.62, 0.5],
    ),
    ring(gold(), 0.5, 0.14, { at: [8.3, -8.1, 1.12], turn: [0, 62, 52] }),
    ball(CLOTH, 0.68, { at: [8.85, -7.6, 1.3] }),
    cane(),
    head,
  ]);
}

/**
 * The shaft runs through the centre of the glove at [8.85, -7.6, 1.3] in `showmanBody`. Move both
 * together, or the hand no longer holds it.
 */
function cane(): Object3D {
  const candy = striped(gloss('#ff3d5e'), '#ffffff', 'rows', 0.62);
  return tube(
    candy,
    [
      [8.9, -11.6, 1.3],
      [8.9, -8, 1.3],
      [8.9, -5.2, 1.3],
      [8.55, -4.5, 1.3],
      [7.95, -4.55, 1.3],
      [7.75, -5.1, 1.3],
    ],
    0.26,
  );
}

export function showmanArm(): Object3D {
  // Only the palm uses this point. The thumb, the stick and its blue knob have their own
  // coordinates and must be moved by the same amount.
  const hand: Point = [5.05, -9.55, 2.9];
  return group([
    tube(COAT, [SHOULDER, [2.5, -9.75, 2.3], [4.3, -9.7, 2.75]], [0.78, 0.72, 0.6]),
    ring(gold(), 0.56, 0.15, { at: [4.25, -9.7, 2.72], turn: [0, 78, 0] }),
    ball(CLOTH, [0.74, 0.68, 0.7], { at: hand }),
    ball(CLOTH, [0.26, 0.42, 0.28], { at: [4.75, -9.05, 3.1], turn: [0, 0, 20] }),
    post(gold(), 0.2, 0.2, 1.7, { at: [5.35, -10.3, 2.9], edgeRadius: 0.1 }),
    ball(gloss('#2fb9ff'), 0.5, { at: [5.35, -8.35, 2.9] }),
  ]);
}

/**
 * The band is 0.1 wider than the tall part of the hat at its lower and upper edge, so it stays
 * visible all the way round.
 */
export function showmanHat(): Object3D {
  return group(
    [
      lathe(
        matte('#3a2a7d'),
        [
          [0, -0.06],
          [2.5, -0.02],
          [2.68, 0.2],
          [2.5, 0.42],
          [1.9, 0.4],
        ],
        { at: [3.3, -3.3, 0] },
      ),
      post(matte('#4a35a0'), 1.72, 2.0, 4.05, { at: [3.3, -3.1, 0], edgeRadius: 0.3 }),
      post(gloss('#ff4d6d'), 1.84, 1.9, 0.95, { at: [3.3, -2.9, 0], edgeRadius: 0.1 }),
      group(
        [
          ball(gold(), [0.62, 0.62, 0.25]),
          box(gloss('#ffffff'), 0.34, 0.34, 0.2, { at: [0, 0, 0.2], turn: [0, 0, 45], edgeRadius: 0.08 }),
        ],
        { at: [3.3, -2.4, 1.9] },
      ),
    ],
    { turn: [0, 0, 0] },
  );
}
