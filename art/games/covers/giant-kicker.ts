/*
 * Builds the cover scenes of a small open car that gets away from giant boots in a green valley.
 * The valley is shared, while each cover lays its own road and places its own boots, car and dust.
 * The road lies at y -1.08, just above the ground level of -1.1 on which houses and trees stand.
 * The driver is made once on loading and is put into the car group, so a single placement moves
 * both.
 */
import { figure } from '../../figure/figure.ts';
import { giantBoot } from '../../props/giantBoot.ts';
import { cloud, house, tree } from '../../props/outdoors.ts';
import { puffs } from '../../props/puffs.ts';
import { groundStrip } from '../../props/groundStrip.ts';
import { car } from '../../props/things.ts';
import { withoutShadow } from '../../studio/mergeScene.ts';
import { matte } from '../../studio/paint.ts';
import { ball, box, group, type Point } from '../../studio/solids.ts';
import { type Cover, TALL, WIDE } from '../Cover.ts';
import { heroes } from '../heroes.ts';

const driver = figure(
  { ...heroes.pippa, pose: 'ride', face: { mood: 'scared', mouth: 'open', lookDirection: [-0.6, 0.8] } },
  { size: 0.72, turn: [0, 90, 0], at: [-0.35, 0.55, 0] },
);
/**
 * The driver's place and size are relative to the car. A racer of size 1.3 therefore shows the
 * driver at 0.72 * 1.3, about 0.94.
 */
const racer = (where: { at: Point; turn: Point; size: number }) =>
  group([car('#ff3b3b', 'open'), driver], where);
/**
 * The index picks the wall colour, the roof colour and the turn, which is -20, 0 and 20 degrees
 * for the three houses. Another place in the list needs another entry in both colour lists, or its
 * colours are undefined.
 */
const valley = () => [
  box(matte('#6ac85a'), 60, 1, 50, { at: [0, -1.6, -14] }),
  withoutShadow(ball(matte('#8fdc6a'), [13, 5, 5], { at: [-9, -3, -26] })),
  withoutShadow(ball(matte('#a8e67a'), [15, 4, 5], { at: [8, -3, -28] })),
  ...(
    [
      [-5.6, -9],
      [4.2, -10],
      [7, -8.4],
    ] as const
  ).map(([x, z], i) =>
    house(['#fff0dc', '#ffd9c4', '#fff0dc'][i], ['#ff7a4a', '#3f8fe0', '#ff5a8a'][i], {
      at: [x, -1.1, z],
      turn: [0, i * 20 - 20, 0],
      size: 0.9,
    }),
  ),
  tree('round', '#3fa04a', { at: [-2.8, -1.1, -8], size: 0.9 }),
  tree('pine', '#3fa04a', { at: [1.6, -1.1, -9], size: 0.9 }),
  withoutShadow(cloud('v', '#ffffff', { at: [5, 5.4, -22], size: 1.7 })),
];

export const cover: Cover = {
  // The puffs sit at x 0.8, between the boot on the left and the car at x 2.5, so they read as
  // dust from the car. Move them when the car moves.
  landscape: () => ({
    view: { ...WIDE, from: [1.6, 1.4, 14], at: [0.5, 2, 0], lens: 23 },
    things: [
      ...valley(),
      groundStrip(
        matte('#d9c48a'),
        [
          [-9, -1.08, 1.4],
          [0, -1.08, 1.8],
          [9, -1.08, 0.4],
        ],
        3,
      ),
      giantBoot(
        [
          [-0.45, 2.8, 0],
          [-1, 4.6, 0],
          [-2.4, 7, 0],
        ],
        { at: [-3.4, 0.2, -0.2], turn: [0, -12, 22], size: 1.32 },
      ),
      racer({ at: [2.5, -0.75, 1.6], turn: [8, -50, 8], size: 1.3 }),
      puffs('k', '#f2e6c0', [0, 0, 0], [-2, 0.5, 0], 9, { at: [0.8, -0.9, 1.8], size: 0.75 }),
    ],
  }),
  // `from` follows the spread, so it replaces the camera position of `TALL` and keeps the rest.
  // The boots stand on either side of the road, behind the car at z 2.7. One is on the ground at y
  // -1.1 and the other is raised to -0.2 and tilted by 12 degrees, which makes it look in
  // mid-step.
  portrait: () => ({
    view: { ...TALL, from: [0, 4.4, 17] },
    things: [
      ...valley(),
      groundStrip(
        matte('#d9c48a'),
        [
          [0, -1.08, 7],
          [0.2, -1.08, 1],
          [0, -1.08, -6],
          [1, -1.08, -14],
        ],
        [3.2, 2.4],
      ),
      giantBoot(
        [
          [-0.45, 2.8, 0],
          [-0.2, 5, 0],
          [0.3, 9, 0],
        ],
        { at: [-2.15, -1.1, -1.4], turn: [0, -74, 0], size: 1.12 },
      ),
      giantBoot(
        [
          [-0.45, 2.8, 0],
          [-0.9, 5, 0],
          [-1, 9, 0],
        ],
        { at: [2.15, -0.2, -1.6], turn: [0, -100, 12], size: 1.12 },
      ),
      racer({ at: [0, -0.85, 2.7], turn: [0, -72, 0], size: 1.6 }),
      puffs('l', '#f2e6c0', [-0.9, 0, 0], [0.9, 0.5, -1], 9, { at: [0, -0.7, 0.2], size: 0.8 }),
    ],
  }),
};
