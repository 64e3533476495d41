/*
 * Shows a figure with a lantern who steps over sleeping jesters in a circus tent. Tent, sand,
 * light and lantern serve both layouts, which differ in how the sleepers are arranged: side by
 * side in the wide one, piled up in the tall one. The figure's height is set by hand to match the
 * jester beneath, so the two must be moved together. The lantern is built once on import, the tent
 * and sand on each call.
 */
import { figure } from '../../figure/figure.ts';
import { jackInTheBox } from '../../props/jackInTheBox.ts';
import { jester } from '../../props/jester.ts';
import { withoutShadow } from '../../studio/mergeScene.ts';
import { glow, gold, matte } from '../../studio/paint.ts';
import { ball, box, group, pill, type Point, ring, tube } from '../../studio/solids.ts';
import { type Cover, TALL, WIDE } from '../Cover.ts';
import { heroes } from '../heroes.ts';

export const light = {
  sun: [0.2, 0.8, 1] as Point,
  sunColour: '#ffd9a0',
  sunPower: 1.9,
  sky: '#b08ae0',
  ground: '#7a2f6a',
  skyPower: 0.75,
  rim: '#ff9a4a',
};
/**
 * The stick passes through the origin, and the lamp hangs to its right at x 0.42. The two flat
 * gold balls close the glowing one at its ends, which lie at 0.38 and 1.18.
 */
export const lantern = group([
  pill(matte('#a8703f'), 0.07, 2, { at: [0, 0.2, 0] }),
  ring(gold(), 0.2, 0.06, { at: [0.2, 1.2, 0] }),
  ball(glow('#ffd56b', 1.3), [0.32, 0.4, 0.32], { at: [0.42, 0.78, 0] }),
  ...[0.42, 1.12].map((y) => ball(gold(), [0.28, 0.09, 0.28], { at: [0.42, y, 0] })),
]);
/**
 * Sixteen strips start at one peak and fan out behind the scene. Subtracting 7.5 centres them, so
 * the outer ones end at x -15.75 and 15.75. Each strip has one width per point, because neighbours
 * are 1.6 apart halfway down and 2.1 at the bottom; a new point in the line needs a new width too.
 */
export const circusTent = () =>
  withoutShadow(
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
/**
 * The upper face is at -1.1. Jesters placed lower than that are partly sunk in the sand.
 */
const sand = () => box(matte('#b8864a'), 40, 1, 20, { at: [0, -1.6, 0] });
/** Three soft rings that rise from a snorer's mouth. */
export const snoreRings = (at: Point, size: number) =>
  group(
    [0, 1, 2].map((i) => ring(glow('#ffe9c4', 0.3), 0.18 + i * 0.1, 0.06, { at: [i * 0.45, i * 0.52, 0] })),
    { at, size },
  );

export const cover: Cover = {
  // The figure stands at 2.05 above the middle jester, with one foot lifted sideways and the eyes
  // turned down. The snore rings are separate solids at z 2 and 2.4, in front of the sleepers, so
  // they need moving when a jester moves.
  landscape: () => ({
    view: WIDE,
    light,
    halo: { at: [0.45, 0.7], colour: '#ffb04a', size: 0.4 },
    things: [
      circusTent(),
      sand(),
      jester('#7a4bd8', '#ffb52e', { at: [-4.1, -1.7, 0.4], turn: [10, 14, -8], size: 1.25 }),
      jester('#ff4b6a', '#ffd23f', { at: [-0.1, -1.9, 1], turn: [10, 0, 7], size: 1.32 }),
      jester('#2fb6a8', '#f6ead2', { at: [3.5, -1.7, -0.6], turn: [10, -12, 10], size: 1.2 }),
      snoreRings([-3.2, 0.7, 2], 0.7),
      snoreRings([0.9, 0.5, 2.4], 0.7),
      figure(
        {
          ...heroes.nico,
          pose: 'stand',
          stance: {
            leftFoot: [-0.35, 0, 0],
            rightFoot: [1, 0.75, 0.3],
            rightHand: [1.35, 1.8, 0.5],
            leftHand: [-1.3, 1.5, 0.3],
            bodyTurn: [0, 0, 6],
          },
          holds: { rightHand: lantern },
          face: { mood: 'scared', lookDirection: [0.7, -1] },
        },
        { at: [-0.5, 2.05, 0.4], turn: [0, 14, 0], size: 0.98 },
      ),
      jackInTheBox({ at: [5.2, -1.1, 2], size: 1.1 }),
    ],
  }),
  // Two jesters form the base at -1.6 and the third lies across them at 1.3, set back to z -0.4.
  // The figure shares that depth, so it stands over the upper jester and not in front of the pile.
  portrait: () => ({
    view: TALL,
    light,
    halo: { at: [0.5, 0.74], colour: '#ffb04a', size: 0.45 },
    things: [
      circusTent(),
      sand(),
      jester('#2fb6a8', '#f6ead2', { at: [-1.65, -1.6, 0.9], turn: [10, 12, -8], size: 1.15 }),
      jester('#7a4bd8', '#ffb52e', { at: [1.7, -1.6, 0.9], turn: [10, -12, 9], size: 1.15 }),
      jester('#ff4b6a', '#ffd23f', { at: [0.1, 1.3, -0.4], turn: [8, 0, 8], size: 1.08 }),
      snoreRings([-0.7, 0.6, 2.6], 0.6),
      snoreRings([1, 3.4, 1], 0.6),
      figure(
        {
          ...heroes.nico,
          pose: 'stand',
          stance: {
            leftFoot: [-0.2, 0, 0],
            rightFoot: [0.75, 0.65, 0.3],
            rightHand: [1.25, 2, 0.5],
            leftHand: [-1.35, 1.6, 0.3],
            bodyTurn: [0, 0, -6],
          },
          holds: { rightHand: lantern },
          face: { mood: 'scared', lookDirection: [0.4, -1] },
        },
        { at: [-0.2, 4.35, -0.4], turn: [0, 6, 4], size: 0.92 },
      ),
    ],
  }),
};
