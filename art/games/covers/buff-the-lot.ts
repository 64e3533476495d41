/*
 * Builds two scenes of a hero driving a machine with a roller brush over an ice rink, leaving a
 * polished lane, while a seal and a penguin look on. The rink, with its boards and stands, is the
 * same in both layouts. The lane is laid along a list of points: a broad dark strip first, then
 * two thin light streaks, each shifted sideways by a share of the width and raised by 0.02 so that
 * they do not coincide with it.
 */
import { figure } from '../../figure/figure.ts';
import { rollerBrush, rideOnMachine } from '../../props/machines.ts';
import { puffs } from '../../props/puffs.ts';
import { penguinTraits, seal } from '../../props/seaAnimals.ts';
import { groundStrip } from '../../props/groundStrip.ts';
import { star } from '../../props/shapes.ts';
import { createRandom } from '../../studio/random.ts';
import { withoutShadow } from '../../studio/mergeScene.ts';
import { felt, glow, gloss, matte } from '../../studio/paint.ts';
import { ball, box, group, type Point } from '../../studio/solids.ts';
import { type Cover } from '../Cover.ts';
import { heroes } from '../heroes.ts';

/** Rows of crimson seats with a few round heads in them. */
const stands = () => {
  // All rows draw from this one generator, a colour and then a place for each head. Changing the
  // number of heads in a row therefore changes every row behind it.
  const random = createRandom('hall');
  // Each row is 1.5 higher and 1.8 further back than the one before. The seats are 1.7 high, so
  // neighbouring rows overlap by 0.2 and leave no slit. In the front row the seats end at 1.95 and
  // the heads, with radius 0.42, are centred at 2.3, which sinks them slightly into the block.
  return withoutShadow(
    group(
      [0, 1, 2, 3, 4].flatMap((row) => [
        box(matte(row % 2 ? '#c8324f' : '#a82442'), 44, 1.7, 2, {
          at: [0, 1.1 + row * 1.5, -11 - row * 1.8],
          edgeRadius: 0.2,
        }),
        ...Array.from({ length: 15 }, () =>
          ball(random.pick(['#ffcf9f', '#a8653f', '#ffd21f', '#8fd0ff', '#ffffff']), 0.42, {
            at: [random(-17, 17), 2.3 + row * 1.5, -10.9 - row * 1.8],
          }),
        ),
      ]),
    ),
  );
};
/**
 * The ice is 1 thick around y -0.5, so its surface is at 0 and whatever stands on it gets y 0. The
 * stands begin at z -10, behind the boards at -8.6.
 */
export const iceRink = () => [
  box(matte('#d3ecf8'), 46, 1, 40, { at: [0, -0.5, -6] }),
  box('#ffffff', 46, 1.5, 0.6, { at: [0, 0.6, -8.6], edgeRadius: 0.2 }),
  box('#ff5a4a', 46, 0.35, 0.7, { at: [0, 1.4, -8.6], edgeRadius: 0.14 }),
  stands(),
];
/** The clear lane: dark blue ice with streaks of light. */
export const polishedLane = (line: readonly Point[], width: number) => [
  groundStrip(gloss('#3f9be0'), line, width * 2),
  ...[-0.5, 0.35].map((offset) =>
    groundStrip(
      glow('#e8fbff', 0.35),
      line.map(([x, y, z]): Point => [x + offset * width, y + 0.02, z]),
      0.2,
    ),
  ),
];
/**
 * The index is added to the seed, so the patches of one layout get different names, such as f0, f1
 * and f2.
 */
const frost = (seed: string, positions: readonly Point[]) =>
  positions.map((at, i) =>
    puffs(`${seed}${i}`, '#ffffff', [-0.6, 0, 0], [0.7, 0.1, 0], 6, { at, size: 0.8 }),
  );

export const cover: Cover = {
  // The camera is nearly level, 2.8 high and aimed at 1.9. The lane's points lie at y 0.02, just
  // above the ice, because two surfaces at the same height would flicker. The brush and the driver
  // are built first and handed to the machine; the figure gets no position of its own.
  landscape: () => ({
    view: { from: [1.2, 2.8, 14], at: [0.2, 1.9, 0], lens: 24 },
    light: { sky: '#eaf6ff', ground: '#bfe6ff', rim: '#ff8fa0' },
    things: [
      ...iceRink(),
      ...polishedLane(
        [
          [5.4, 0.02, -7],
          [3, 0.02, -4.5],
          [-0.5, 0.02, -2],
          [-1, 0.02, 3],
          [0.5, 0.02, 7],
        ],
        1.9,
      ),
      rideOnMachine(
        '#2f6dff',
        rollerBrush('#ff9a2f', '#ffffff', 2.6, 0.52, { at: [0, 0.5, 2] }),
        figure({ ...heroes.yuki, pose: 'hold', face: { mood: 'laugh' } }),
        { at: [-0.8, 0, 0.6], turn: [0, 26, 0], size: 1.16 },
      ),
      seal(undefined, { mood: 'glad' }, { at: [3.6, 0, 1.6], turn: [0, -28, 0], size: 1.1 }),
      figure(
        { ...penguinTraits, pose: 'wave', face: { mood: 'happy' } },
        { at: [-4.7, 0, -1.2], turn: [0, 26, 0], size: 0.72 },
      ),
      ...frost('f', [
        [-3.4, 0.1, 2.6],
        [1.7, 0.1, 3.4],
        [4.6, 0.1, -2.2],
      ]),
      star(glow('#ffffff', 0.8), { at: [1.1, 0.6, 4], size: 0.24 }),
    ],
  }),
  // Here the camera stands at height 9 and looks down by about 25 degrees, so the bends of the
  // lane can be seen behind the machine. The penguin's colour comes after the spread of its
  // traits, as otherwise the spread would overwrite it.
  portrait: () => ({
    view: { from: [0, 9, 14.5], at: [0, 1.9, -1], lens: 32 },
    light: { sky: '#eaf6ff', ground: '#bfe6ff', rim: '#ff8fa0' },
    things: [
      ...iceRink(),
      ...polishedLane(
        [
          [-2, 0.02, -8],
          [2.4, 0.02, -6],
          [2, 0.02, -3.4],
          [-1.6, 0.02, -1.6],
          [-0.6, 0.02, 2.4],
          [0.4, 0.02, 7],
        ],
        1.35,
      ),
      rideOnMachine(
        '#2f6dff',
        rollerBrush('#ff9a2f', '#ffffff', 2.4, 0.52, { at: [0, 0.5, 2] }),
        figure({ ...heroes.yuki, pose: 'cheer', face: { mood: 'glad' } }),
        { at: [-0.2, 0, 1.8], turn: [-4, -10, 0], size: 1.24 },
      ),
      seal(undefined, { mood: 'laugh' }, { at: [2, 0, -3.4], turn: [0, -50, 0], size: 0.95 }),
      figure(
        { ...penguinTraits, colour: felt('#2f3a5f'), pose: 'run', face: { mood: 'wow' } },
        { at: [-2.2, 0, -3.2], turn: [0, 24, 0], size: 0.72 },
      ),
      ...frost('g', [
        [-2.4, 0.1, 4],
        [2.4, 0.1, 3.4],
        [2.6, 0.1, -0.4],
      ]),
    ],
  }),
};
