/*
 * Builds three soft toys: a chicken, a shark and the puddle mascot. The first two are put together
 * from felt solids, with paired parts made from a list of sides, -1 and 1, that mirrors positions
 * and angles. The third only sets options of the shared mascot.
 */
import type { Group } from 'three';
import { puddleMascot } from '../brand/puddle.ts';
import { headOf } from '../figure/figure.ts';
import { heart } from '../props/shapes.ts';
import { face } from '../studio/face.ts';
import { felt } from '../studio/paint.ts';
import { ball, type Point2D, group, post, slab, tube } from '../studio/solids.ts';

export const chickenPlush = (): Group => {
  const cream = felt('#fff0d0');
  const red = felt('#ff4d55');
  // The feathers and the comb are spread by their x value. A tail feather at 0.3 leans outward by
  // 18 degrees, and the outer parts of the comb sit at 0.89 instead of 1.04, to follow the round
  // head. The comb is in the head's group, so it moves and scales with the head.
  return group([
    ball(cream, [1.3, 1.08, 1.12], { at: [0, 1.18, 0] }),
    ...[-1, 1].flatMap((side) => [
      ball(felt('#ffdfa6'), [0.26, 0.62, 0.72], {
        at: [side * 1.16, 1.3, 0.05],
        turn: [14, 0, side * 16],
      }),
      ball(felt('#ffb02e'), [0.34, 0.2, 0.5], { at: [side * 0.52, 0.2, 0.95] }),
    ]),
    ...[-0.3, 0, 0.3].map((x) =>
      ball(felt('#ffdfa6'), [0.2, 0.5, 0.24], { at: [x, 1.75, -1.08], turn: [-38, 0, x * -60] }),
    ),
    group(
      [
        headOf({
          colour: cream,
          snout: 'beak',
          snoutColour: '#ffb02e',
          face: { mood: 'happy', mouth: 'none' },
        }),
        ...[-0.3, 0, 0.3].map((x) => ball(red, [0.24, 0.38, 0.22], { at: [x, 1.04 - Math.abs(x) * 0.5, 0] })),
        ball(red, [0.16, 0.26, 0.14], { at: [0, -0.5, 0.95] }),
      ],
      { at: [0, 2.66, 0.22], size: 0.9 },
    ),
    heart(felt('#ff7a8f'), { at: [0, 1.05, 1.1], size: [0.3, 0.3, 0.3], turn: [6, 0, 0] }),
  ]);
};

/**
 * A plush shark that sits upright. If it lay down and was as high as the other toys, it would be far too long
 * for the room.
 */
export const sharkPlush = (): Group => {
  const blue = felt('#6a9cec');
  const white = felt('#ffffff');
  // The fin is drawn from the side and turned by -90 degrees when it is placed. Positive x then
  // points to the front, so the tip at negative x sweeps back.
  const fin: readonly Point2D[] = [
    [-0.62, -0.3],
    [0.62, -0.3],
    [0.4, 0.4],
    [-0.1, 0.95],
    [-0.36, 0.9],
    [-0.4, 0.3],
  ];
  // Only the back and the snout are in this group, because the face is given this shape. The
  // belly, the mouth and the teeth are added beside it.
  const body = group([
    tube(
      blue,
      [
        [0, 0.6, -0.1],
        [0, 1.3, 0],
        [0, 2.2, 0.1],
        [0, 2.75, 0.2],
      ],
      [0.85, 1.08, 1.2, 1],
    ),
    // The snout.
    ball(blue, [0.86, 0.62, 0.8], { at: [0, 2.7, 0.85] }),
  ]);
  // The squares of x bend the row of teeth around the mouth. The middle tooth is at height 2.2 and
  // depth 1.24, the outer ones at about 2.13 and 1.02. A post grows upward from its position, so
  // the half turn makes its thin end hang down.
  const tooth = (x: number) =>
    post(white, 0.13, 0.03, 0.3, {
      at: [x, 2.2 - x * x * 0.25, 1.24 - x * x * 0.75],
      turn: [180, 0, 0],
      edgeRadius: 0.03,
    });
  return group([
    body,
    ball('#b8324f', [0.8, 0.44, 0.5], { at: [0, 1.98, 0.8] }),
    ball(white, [0.84, 0.96, 0.6], { at: [0, 1.02, 0.58] }),
    ...[-0.54, -0.27, 0, 0.27, 0.54].map(tooth),
    face(body, { mouth: 'none', eyesCentre: [0, 2.95], size: 1.05, eyeGap: 1.5, cheeks: false }),
    ...[-1, 1].flatMap((side) => [
      ball(blue, [0.62, 0.18, 0.38], { at: [side * 1.3, 1.15, 0.25], turn: [0, side * -16, side * -38] }),
      // The tail bends around to the front.
      ball(blue, [0.34, 0.24, 0.62], { at: [side * 0.52, 0.24, 0.95], turn: [0, side * 32, 0] }),
    ]),
    slab(blue, fin, 0.5, { at: [0, 3.75, -0.35], turn: [0, -90, 0], edgeRadius: 0.23, smooth: true }),
  ]);
};

export const puddlePlush = (): Group =>
  group([
    puddleMascot({
      face: { mood: 'happy', eyes: 'smile' },
      hasHeadset: false,
      isPlush: true,
      waveBend: 0.8,
      leftHand: [-1.35, 0.45, 0.55],
      rightHand: [1.35, 0.45, 0.55],
      extraObjects: [
        heart(felt('#ff7a8f'), { at: [0, 0.52, 1.12], size: [0.34, 0.34, 0.3], turn: [18, 0, 0] }),
      ],
    }),
  ]);
