/*
 * Builds the wide and tall covers of a runner caught in mid-step before a clockwork owl, with
 * other runners around. The ground's upper face lies at -1.1, and the other runners are placed at
 * exactly that height. Both pictures share the field, the frozen stance and the seeded helper that
 * dresses the other runners.
 */
import { figure } from '../../figure/figure.ts';
import { clockworkOwl } from '../../props/owl.ts';
import { flag } from '../../props/things.ts';
import { createRandom } from '../../studio/random.ts';
import type { Mood } from '../../studio/face.ts';
import { matte, paint } from '../../studio/paint.ts';
import { box, type Point } from '../../studio/solids.ts';
import { type Cover, TALL, WIDE } from '../Cover.ts';
import { heroes } from '../heroes.ts';

/**
 * The head's turn of 8 about z is equal and opposite to the body's -8, so a change to one lean
 * usually calls for the same change to the other.
 */
const frozen = {
  leftFoot: [-0.15, 0, 0],
  rightFoot: [0.55, 0.75, -0.5],
  leftHand: [-1.3, 1.7, 0.4],
  rightHand: [1.3, 1, 0.3],
  bodyTurn: [0, 0, -8],
  headTurn: [0, 0, 8],
} as const;
/**
 * Builds one figure per position, and none for an empty list. The seed is fixed and the generator
 * restarts on each call, so the two runners of the tall picture get the same draws as the first
 * two of the wide one. Shirt colour goes by index instead, so that neighbours in the list differ;
 * the fifth would repeat the first.
 */
export const otherRunners = (positions: readonly Point[], size: number) => {
  const random = createRandom('runners');
  return positions.map((at, i) =>
    figure(
      {
        hair: random.pick(['short', 'spiky', 'bun', 'buns']),
        hairColour: random.pick(['#3b2a22', '#ffd56b', '#b5502f']),
        topColour: ['#ffd23f', '#5aa9ff', '#ff8ac4', '#a35cff'][i % 4],
        legColour: '#3b3f55',
        pose: random.pick(['run', 'jump', 'throw', 'wave']),
        face: { mood: random.pick<Mood>(['scared', 'wow', 'strain']) },
      },
      { at, size, turn: [0, random(-24, 24), random(-8, 8)] },
    ),
  );
};
/**
 * The ground box is 1 high and centred at -1.6, so its upper face is at -1.1. The white lines are
 * 0.06 thick and centred at -1.07, which rests them exactly on it.
 */
const field = () => [
  box(matte('#ecc98e'), 60, 1, 50, { at: [0, -1.6, -14] }),
  ...[-3, -7, -12].map((z) => box(paint('#ffffff'), 40, 0.06, 0.4, { at: [0, -1.07, z], edgeRadius: 0.02 })),
];

export const cover: Cover = {
  landscape: () => ({
    view: { ...WIDE, at: [0.2, 2.3, 0], lens: 24.5 },
    things: [
      ...field(),
      clockworkOwl({ at: [2.3, -1.1, -6], turn: [0, -10, 0], size: 1.35 }),
      ...otherRunners(
        [
          [-5.2, -1.1, -2.4],
          [5.4, -1.1, -1.6],
          [-2.6, -1.1, -5.4],
        ],
        0.82,
      ),
      figure(
        {
          ...heroes.jules,
          stance: frozen,
          face: { mood: 'scared', eyes: 'wide', mouth: 'flat', cheeks: '#ff6a5a', lookDirection: [1, 0.3] },
        },
        { at: [-1.6, -0.75, 0.8], turn: [0, 14, 0], size: 1.3 },
      ),
    ],
  }),
  // The flag, at z -1.4, stands between the owl at -4 and the main runner at 1.2.
  portrait: () => ({
    view: TALL,
    things: [
      ...field(),
      clockworkOwl({ at: [0, -0.9, -4], size: 1.5 }),
      flag('#ffd23f', { at: [-0.5, -1.1, -1.4], size: 0.85 }),
      ...otherRunners(
        [
          [-2.5, -1.1, 0],
          [2.6, -1.1, -0.4],
        ],
        0.75,
      ),
      figure(
        {
          ...heroes.jules,
          stance: frozen,
          face: { mood: 'scared', eyes: 'wide', mouth: 'flat', cheeks: '#ff6a5a', lookDirection: [0, 1] },
        },
        { at: [0.3, -0.9, 1.2], turn: [0, -8, 0], size: 1.05 },
      ),
    ],
  }),
};
