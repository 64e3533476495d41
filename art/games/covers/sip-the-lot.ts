/*
 * Draws a hippo by the sea who drinks it through a long striped straw. The wide layout seats him
 * on the beach, the tall one on a high platform. Straw, hippo and water are separate solids that
 * share scene coordinates, with nothing to attach one to another. If the hippo moves, the straw's
 * first points must follow, and its last point must stay below the water.
 */
import { figure } from '../../figure/figure.ts';
import { swimRing } from '../../props/hoop.ts';
import { tree, waves } from '../../props/outdoors.ts';
import { fish } from '../../props/seaAnimals.ts';
import { glass, gloss, matte, striped } from '../../studio/paint.ts';
import { ball, box, group, pill, type Point, post, tube } from '../../studio/solids.ts';
import { type Cover, TALL, WIDE } from '../Cover.ts';
import { heroes } from '../heroes.ts';

/**
 * The line runs from the mouth to the water. Both layouts pass their own thickness in place of the
 * default.
 */
export const drinkingStraw = (line: readonly Point[], thickness = 0.24) =>
  tube(striped(gloss('#ff4f6d'), '#ffffff', 'rows', 0.42), line, thickness);
/**
 * `extraObjects` comes after the spread, so it replaces any such list of the hero's. The pale ball
 * reaches z 1.32 and the blue one 1.2, so just the front of the pale one shows, as a belly. Both
 * balls are built once and shared by the layouts.
 */
export const gulpTheHippo = {
  ...heroes.gulp,
  extraObjects: [
    ball('#6a9cf5', [1.3, 1.12, 1.1], { at: [0, 1, 0.1] }),
    ball('#bcd4ff', [0.98, 0.86, 0.5], { at: [0, 0.95, 0.82] }),
  ],
};
/**
 * The tilt is on the outer group, so pole, canopy and knob lean together around the foot. The knob
 * at 4.9 sits on the canopy, whose top is at 4.85.
 */
const parasol = (at: Point, size: number) =>
  group(
    [
      pill('#ffffff', 0.1, 4.4, { at: [0, 2, 0] }),
      ball(striped('#ffcf33', '#ffffff', 'rays', 6), [2.3, 0.85, 2.3], { at: [0, 4, 0] }),
      ball('#ff4f6d', 0.18, { at: [0, 4.9, 0] }),
    ],
    { at, turn: [0, 0, -10], size },
  );

export const cover: Cover = {
  // Nine white rods mark the edge between sand and water. They are 1.7 long but only 1.1 apart, so
  // they overlap into one unbroken line. The straw rises to 2.5, then drops to -1.2, below the
  // water at -0.85, which hides its open end.
  landscape: () => ({
    view: { ...WIDE, at: [-0.2, 2, 0], lens: 25 },
    things: [
      box(matte('#ffb9a2'), 50, 1, 30, { at: [0, -1.6, -8] }),
      waves('#13c4c4', 13, 9, { at: [5, -0.85, 1.2] }),
      ...Array.from({ length: 9 }, (_, i) =>
        pill('#ffffff', 0.3, 1.7, { at: [-1.7, -0.85, 5.2 - i * 1.1], turn: [90, 0, 0] }),
      ),
      tree('palm', '#2fae6b', { at: [5.2, -1.1, -6], size: 1.9 }),
      parasol([-5.4, -1.1, -2.6], 1.2),
      figure(
        {
          ...gulpTheHippo,
          pose: 'sit',
          stance: { rightHand: [1.4, 1.75, 1], leftHand: [-1.5, 1.15, 0.6], bodyTurn: [-8, 0, -4] },
          face: { eyes: 'wide', brows: 'up', mouth: 'none', lookDirection: [1, -0.2] },
        },
        { at: [-2.5, -0.6, 0.6], turn: [0, 14, 0], size: 1.62 },
      ),
      drinkingStraw(
        [
          [-2, 1.55, 2.75],
          [-0.6, 1.75, 2.7],
          [1.2, 2.5, 2.2],
          [3, -1.2, 1.6],
        ],
        0.27,
      ),
      swimRing('#ff4f6d', { at: [5.2, -0.45, 2.8], turn: [10, 0, 12], size: 1 }),
      fish('#ff9a2f', '#ffcf33', { mood: 'scared' }, { at: [2.5, 0.55, 3], turn: [0, 180, -24], size: 0.8 }),
    ],
  }),
  // The posts start at -1.6 and are 5 long, so they end at 3.4, just under the platform's upper
  // face at 3.41; longer ones would poke through. The glass tube follows the lower part of the
  // straw and is thicker, 0.36 against 0.3, so it surrounds the stripes. If those straw points
  // change, the tube's two points must change as well.
  portrait: () => ({
    view: { ...TALL, from: [0, 5, 17] },
    things: [
      box(matte('#ffb9a2'), 50, 1, 16, { at: [0, -1.7, -14] }),
      waves('#13c4c4', 30, 13, { at: [0, -0.9, 0] }),
      tree('palm', '#2fae6b', { at: [-3.1, -1.1, -7], size: 1.7 }),
      ...[-1, 1].map((side) => post('#ffffff', 0.17, 0.17, 5, { at: [1.3 + side * 1.4, -1.6, -0.6] })),
      box('#ffcf33', 4.4, 0.42, 2.6, { at: [1.4, 3.2, 0], edgeRadius: 0.16 }),
      figure(
        {
          ...gulpTheHippo,
          pose: 'sit',
          stance: { leftHand: [-1.5, 1.6, 0.9], rightHand: [1.35, 1, 0.6] },
          face: { mood: 'wow', mouth: 'none', lookDirection: [-0.5, -1] },
        },
        { at: [1.1, 3.6, 0.4], turn: [6, -10, 0], size: 1.3 },
      ),
      drinkingStraw(
        [
          [0.75, 5.35, 2.3],
          [-0.7, 6, 2.1],
          [-1.7, 5, 1.8],
          [-1.55, 2, 1.7],
          [-1.6, -1.4, 1.7],
        ],
        0.3,
      ),
      tube(
        glass('#13c4c4', 0.5),
        [
          [-1.55, 2.4, 1.75],
          [-1.6, -1.2, 1.75],
        ],
        0.36,
      ),
      swimRing('#ff4f6d', { at: [1.6, -0.4, 2.9], turn: [10, 0, 8], size: 1 }),
      fish(
        '#ff9a2f',
        '#ffcf33',
        { mood: 'scared' },
        { at: [-0.3, 0.5, 2.8], turn: [0, 180, -18], size: 0.62 },
      ),
    ],
  }),
};
