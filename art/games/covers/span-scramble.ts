/*
 * Builds the two cover pictures, one wide and one tall, of two beavers with mallets on coloured
 * plank bridges between cliffs. Each picture is a function returning a camera view and a flat list
 * of things, so a helper that returns several things has to be spread into that list. The wide
 * picture takes its backdrop from canyon, while the tall one lays its own water and cliffs. Colour
 * ties the parts together: a beaver's mallet has the same hex value as one of the bridges.
 */
import { figure } from '../../figure/figure.ts';
import { cloud, rock, waves } from '../../props/outdoors.ts';
import { plankBridge } from '../../props/plank.ts';
import { flag, hammer } from '../../props/things.ts';
import { withoutShadow } from '../../studio/mergeScene.ts';
import { lighter, matte } from '../../studio/paint.ts';
import { box, group, type Point } from '../../studio/solids.ts';
import { type Cover, WIDE } from '../Cover.ts';
import { heroes } from '../heroes.ts';

/** A cliff in layers, its top at height 0. */
export const layeredCliff = (width: number, depth: number, at: Point) =>
  group(
    [0, 1, 2, 3, 4].map((i) =>
      box(
        matte(lighter('#d9532c', i % 2 ? 0.2 : 0.04)),
        width + (i % 2 ? 0.3 : 0) + i * 0.15,
        1.5,
        depth + (i % 2) * 0.3,
        { at: [0, -0.75 - i * 1.42, 0], edgeRadius: 0.34 },
      ),
    ),
    { at },
  );
/**
 * Offset, tilt and size are fixed here, so a change to them alters the mallets of both beavers in
 * both pictures.
 */
export const mallet = (colour: string) => hammer(colour, { at: [0, 0.6, 0], turn: [0, 0, -20], size: 0.75 });
/**
 * The far cliffs and the cloud, at z -18 to -21, are wrapped in withoutShadow; the water is not. A
 * cliff is five boxes 1.5 high set 1.42 apart, so neighbours overlap by 0.08 and the stack ends
 * about 7.18 below the point it is given.
 */
export const canyon = () => [
  waves('#2fb8d0', 30, 12, { at: [0, -4, -6] }),
  withoutShadow(layeredCliff(7, 3, [-10, 3, -18])),
  withoutShadow(layeredCliff(6, 3, [9, 4.4, -20])),
  withoutShadow(layeredCliff(3, 3, [2, 1, -21])),
  withoutShadow(cloud('s1', '#ffffff', { at: [-3, 5, -19], size: 1.5 })),
];

export const cover: Cover = {
  // Keys written after a spread replace the earlier ones whole. A face given here is therefore the
  // beaver's entire face setting, not a change merged into the hero's own.
  landscape: () => ({
    view: { ...WIDE, from: [0.8, 2.2, 14], at: [0, 1.9, 0], lens: 23 },
    things: [
      ...canyon(),
      layeredCliff(4, 5, [-7.2, 0, 0]),
      layeredCliff(4, 5, [7.2, 0, 0]),
      plankBridge(4.4, '#d09050', '#ff3b47', { at: [-4.5, 0, 0], turn: [0, 0, -3] }),
      plankBridge(4.4, '#d09050', '#2d6cff', { at: [4.5, 0, 0], turn: [0, 180, 3] }),
      figure(
        {
          ...heroes.redBeaver,
          pose: 'throw',
          holds: { rightHand: mallet('#ff3b47') },
          face: { mood: 'strain' },
        },
        { at: [-1.9, -0.05, 0.2], turn: [0, 24, 0], size: 1.35 },
      ),
      figure(
        {
          ...heroes.blueBeaver,
          pose: 'throw',
          stance: { leftHand: [-1.3, 2.1, -0.35], rightHand: [0.95, 1.3, 0.7] },
          holds: { leftHand: mallet('#2d6cff') },
          face: { mood: 'angry', lookDirection: [-1, 0] },
        },
        { at: [1.9, -0.05, 0.2], turn: [0, -24, 0], size: 1.35 },
      ),
      box(matte('#e0a868'), 1.8, 0.24, 0.6, { at: [0, -0.6, 0.6], turn: [20, 20, 30], edgeRadius: 0.08 }),
    ],
  }),
  // The camera looks down from height 10.5, and the water lies at -7 instead of canyon's -4. The
  // near cliff, ending at about -7.18, still reaches below that level. Both bridges are turned by
  // 90 degrees and placed at z 5.
  portrait: () => ({
    view: { from: [0, 10.5, 15], at: [0, 1.2, -1.4], lens: 33 },
    things: [
      waves('#2fb8d0', 30, 40, { at: [0, -7, -10] }),
      layeredCliff(14, 5, [0, 0, 7.2]),
      layeredCliff(14, 6, [0, 0.2, -12]),
      plankBridge(9, '#d09050', '#ff3b47', { at: [-1.75, 0, 5], turn: [0, 90, 0] }),
      plankBridge(6.6, '#d09050', '#2d6cff', { at: [1.75, 0, 5], turn: [0, 90, 0] }),
      figure(
        {
          ...heroes.redBeaver,
          pose: 'cheer',
          holds: { rightHand: mallet('#ff3b47') },
          face: { mood: 'laugh' },
        },
        { at: [-1.75, 0, -2.4], turn: [-14, 16, 0], size: 1.35 },
      ),
      figure(
        {
          ...heroes.blueBeaver,
          pose: 'throw',
          holds: { rightHand: mallet('#2d6cff') },
          face: { mood: 'angry', lookDirection: [-1, 0.6] },
        },
        { at: [1.8, 0, 0.9], turn: [-14, -16, 0], size: 1.45 },
      ),
      flag('#ffd23f', { at: [-0.4, 0.2, -8.9], size: 1.1 }),
      rock('r', '#c9663f', { at: [-3.2, 0.2, -9.4] }),
    ],
  }),
};
