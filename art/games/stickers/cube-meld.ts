/*
 * Builds six models in two matching series: one, two or four cubes, and a cube with a growing load
 * of dynamite. The small, medium and big steps of both series take the same colour, so the two can
 * be recognised as belonging together. The biggest load comes from a local helper that fans three
 * dynamite props and puts a ring round them.
 */
import type { Object3D } from 'three';
import { dynamite } from '../../props/dynamite.ts';
import { jellyCube } from '../../props/jellyCube.ts';
import { gloss } from '../../studio/paint.ts';
import { group, ring } from '../../studio/solids.ts';
import type { Stickers } from '../Stickers.ts';

/**
 * Small, medium and big in that order. Changing one recolours both the block and the tnt model of
 * that size.
 */
const [green, blue, purple] = ['#7ddb2b', '#2f9bff', '#9b4dff'];
/** A bundle of many sticks, held together by a band. */
const bundle = (): Object3D =>
  group([
    ...[-1.1, 0, 1.1].map((x) =>
      dynamite(3, { at: [x, x ? 0 : 0.12, x ? -0.3 : 0.1], turn: [0, 0, x * -5] }),
    ),
    ring(gloss('#ffd23f'), 1.55, 0.2, { at: [0, -0.2, 0.1], turn: [90, 0, 0], size: [1, 0.62, 1.3] }),
  ]);

export const stickers: Stickers = {
  blocksmall: () => jellyCube(green, { mood: 'glad' }, { turn: [8, -16, -10] }),
  blockmed: () =>
    group(
      [
        jellyCube(blue, { mood: 'happy' }, { at: [-0.1, -0.62, 0], turn: [0, 6, 4], size: 1.3 }),
        jellyCube(blue, { mood: 'laugh' }, { at: [0.12, 0.6, 0.05], turn: [0, -10, -9], size: 1.08 }),
      ],
      { turn: [6, -12, -6] },
    ),
  // `as const` keeps the moods as literal types, which a plain string would lose. The index gives
  // the cubes slightly different tilts: -4, -1, 2 and 5 degrees.
  blockbig: () =>
    group(
      (
        [
          [-0.55, -0.5, 'laugh'],
          [0.55, -0.52, 'proud'],
          [-0.52, 0.56, 'wow'],
          [0.56, 0.55, 'glad'],
        ] as const
      ).map(([x, y, mood], i) =>
        jellyCube(purple, { mood }, { at: [x, y, 0], turn: [0, 0, i * 3 - 4], size: 1.16 }),
      ),
      { turn: [6, -16, 10] },
    ),
  // The three-number size scales the axes separately, so this cube is wider than it is tall, as if
  // squashed under the load.
  tntsmall: () =>
    group(
      [
        dynamite(1, { at: [0.25, 0.75, 0], turn: [0, 0, -16], size: 1.05 }),
        jellyCube(green, { mood: 'scared' }, { at: [0, -0.75, 0.1], turn: [0, 0, 4], size: [2.1, 1.6, 1.8] }),
      ],
      { turn: [6, -12, -6] },
    ),
  tntmed: () =>
    group(
      [
        dynamite(2, { at: [0, 0.75, -0.1], turn: [0, 0, 14], size: 1.35 }),
        jellyCube(
          blue,
          { mood: 'dizzy' },
          { at: [-0.2, -0.95, 0.3], turn: [0, 0, -9], size: [2.5, 1.5, 1.9] },
        ),
      ],
      { turn: [6, 12, 4] },
    ),
  // In bundle() the middle prop has x = 0, which counts as false, so it is raised and moved
  // forward, while the outer two sit back and lean by 5.5 degrees either way. The cube at z = 1
  // stands in front of them.
  tntbig: () =>
    group(
      [
        bundle(),
        jellyCube(
          purple,
          { mood: 'scared', eyeSize: 1.2 },
          { at: [0.1, -1, 1], turn: [0, 0, 8], size: [1.7, 1.25, 1.2] },
        ),
      ],
      { turn: [8, -10, -8] },
    ),
};
