/*
 * Arranges a water obstacle course in which a boxing glove goes for a contestant. The wide layout
 * catches him in mid-fall, the tall one as he hangs from a bar above a zigzag of pads. `pool`
 * supplies water and clouds to both, while `pad` and `roller` keep the course pieces alike. Pieces
 * that touch, such as a post on a pad, match only through their numbers.
 */
import { figure } from '../../figure/figure.ts';
import { boxingGlove } from '../../props/boxingGlove.ts';
import { swimRing } from '../../props/hoop.ts';
import { cloud, waves } from '../../props/outdoors.ts';
import { splash } from '../../props/puffs.ts';
import { flag } from '../../props/things.ts';
import { withoutShadow } from '../../studio/mergeScene.ts';
import { gloss, paint, striped } from '../../studio/paint.ts';
import { box, group, pill, type Point, post } from '../../studio/solids.ts';
import { type Cover, TALL, WIDE } from '../Cover.ts';
import { heroes } from '../heroes.ts';

/**
 * The rounding of 0.28 has to stay below half of a pad's thinnest side. The thinnest here is 0.8,
 * which leaves a flat band of 0.24.
 */
const pad = (colour: string, at: Point, size: Point) =>
  box(gloss(colour), size[0], size[1], size[2], { at, edgeRadius: 0.28 });
/**
 * The rod is laid flat inside the group and the heading is applied to the group. Keeping the two
 * turns apart means that `turn` swings the roller on the level and never tips it.
 */
const roller = (at: Point, turn = 0) =>
  group([pill(striped(gloss('#ff4b3a'), '#ffffff', 'rows', 0.6), 0.62, 4, { turn: [90, 0, 0] })], {
    at,
    turn: [0, turn, 0],
  });
const pool = () => [
  waves('#12b3e6', 60, 30, { at: [0, -1.3, -10] }),
  withoutShadow(cloud('w1', '#fff4f0', { at: [-7, 4.6, -20], size: 1.8 })),
  withoutShadow(cloud('w2', '#ffe8f0', { at: [6, 6.4, -22], size: 1.8 })),
];

export const cover: Cover = {
  // The purple pad is 1.2 thick around -0.7, so its top is at -0.1, where the striped post begins.
  // The figure leans 24 degrees away from the glove and looks back at it.
  landscape: () => ({
    view: WIDE,
    things: [
      ...pool(),
      pad('#ffd21f', [-5, -0.9, -1], [3.4, 0.8, 3]),
      pad('#7a3ff2', [5.4, -0.7, -2], [3, 1.2, 3]),
      roller([2.5, -0.7, -4.4], 20),
      roller([-1.2, -0.9, -5], -10),
      post(striped('#ffffff', '#ff4b3a', 'rows', 0.5), 0.3, 0.3, 3.6, { at: [5.4, -0.1, -2] }),
      flag('#3fd07a', { at: [5.4, 2.4, -2] }),
      box(paint('#7a3ff2'), 1, 6, 4, { at: [-6.4, 2, -0.2], edgeRadius: 0.3 }),
      boxingGlove('#ff2f3f', 3.4, { at: [-2.4, 2.5, 0.3], size: 1.42 }),
      figure(
        { ...heroes.bo, pose: 'fall', face: { mood: 'wow', lookDirection: [-1, 0] } },
        { at: [1.2, 1, 0.8], turn: [-14, -10, -24], size: 1.32 },
      ),
      splash('s', '#9fe8ff', 1.1, { at: [2.8, -1.2, 1.6] }),
      swimRing('#ffd21f', { at: [4.6, -1, 2.2], turn: [8, 0, -8], size: 1 }),
    ],
  }),
  // Odd and even indexes put the pads right and left, each 2.3 above the last: -0.6, 1.7, 4 and
  // 6.3. The bar is 6.6 long, so it passes both posts at x -3 and 3. Before the tilt, the raised
  // hand comes to 2.2 + 2.95 × 1.48, about 6.57, level with the bar at 6.55; a new size or height
  // for the figure would break that grip.
  portrait: () => ({
    view: TALL,
    things: [
      ...pool(),
      ...[0, 1, 2, 3].map((i) =>
        pad(
          ['#ffd21f', '#ffffff', '#7a3ff2', '#3fd07a'][i] ?? '#ffd21f',
          [i % 2 ? 2.4 : -2.3, -0.6 + i * 2.3, -2.6],
          [3.2, 0.8, 2.6],
        ),
      ),
      ...[-1, 1].map((side) =>
        post(striped('#ffffff', '#ff4b3a', 'rows', 0.6), 0.24, 0.24, 9.6, { at: [side * 3, -1.5, -1] }),
      ),
      pill(gloss('#ffd21f'), 0.17, 6.6, { at: [0, 6.55, 0.3], turn: [0, 0, 90] }),
      figure(
        {
          ...heroes.bo,
          pose: 'fly',
          stance: {
            rightHand: [0.55, 2.95, 0.3],
            leftHand: [-1.3, 1.5, 0.5],
            leftFoot: [-0.6, 0, 0.4],
            rightFoot: [0.3, -0.2, -0.2],
          },
          face: { mood: 'scared', lookDirection: [0, -1] },
        },
        { at: [-0.1, 2.2, 0.3], turn: [0, -6, 10], size: 1.48 },
      ),
      boxingGlove('#ff2f3f', 2.6, { at: [2.15, 1.5, 1.9], turn: [0, 200, 14], size: 0.95 }),
      splash('t', '#9fe8ff', 1.2, { at: [-0.4, -1.2, 1.6] }),
      swimRing('#ffd21f', { at: [-1.9, -0.9, 2.4], turn: [8, 0, 8] }),
    ],
  }),
};
