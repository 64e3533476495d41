/*
 * Builds two arrangements of one seaside scene, a wide one and a tall one, with a figure perched
 * on a tower of blocks. Both take their backdrop from the same helper, then add a group holding
 * the tower and the figure. The figure's place is computed from the tower's own settings, so the
 * two stay together when the tower changes.
 */
import { figure } from '../../figure/figure.ts';
import { blockTower, getTowerTop } from '../../props/blockTower.ts';
import { cloud, hill, tree, waves } from '../../props/outdoors.ts';
import { hammer, toyBall } from '../../props/things.ts';
import { flyingGift } from '../../props/flyingGift.ts';
import { withoutShadow } from '../../studio/mergeScene.ts';
import { matte } from '../../studio/paint.ts';
import { ball, group } from '../../studio/solids.ts';
import { type Cover, WIDE } from '../Cover.ts';
import { heroes } from '../heroes.ts';

const colours = ['#ff4d5a', '#ffc928', '#2f7df6', '#36c98f', '#ff8a3d'];
/**
 * A function rather than a constant, so the two layouts get separate objects. It returns a list,
 * which callers spread into their things.
 */
const bay = () => [
  waves('#1fc4d6', 60, 26, { at: [0, -2.2, -16] }),
  withoutShadow(hill('#57c98a', 7, 2.4, { at: [-13, -2.6, -26] })),
  withoutShadow(hill('#7bdca0', 9, 1.7, { at: [10, -2.6, -27] })),
  withoutShadow(cloud('a', '#ffffff', { at: [-8, 4.2, -20], size: 1.7 })),
  withoutShadow(cloud('b', '#ffffff', { at: [9, 6, -22], size: 1.4 })),
  ball(matte('#ffdf9a'), [14, 1.6, 5], { at: [-2, -3, -0.5] }),
];

export const cover: Cover = {
  landscape: () => {
    // One settings object feeds both blockTower and getTowerTop. Giving them different values
    // would leave the figure off the top block. Both results sit in the same group, so the
    // computed top needs no correction for the group's offset.
    const tower = { colours, blockCount: 3, lean: 0.12, width: 2.5 };
    return {
      view: WIDE,
      things: [
        ...bay(),
        group(
          [
            blockTower(tower),
            figure(
              { ...heroes.ollie, pose: 'fall', face: { mood: 'scared', lookDirection: [-1, 0] } },
              { ...getTowerTop(tower), size: 1.3 },
            ),
          ],
          { at: [1.2, -1.9, 0.4] },
        ),
        hammer('#ff2f55', { at: [-3.3, 2.2, 0.8], turn: [0, 16, -58], size: 2.1 }),
        tree('palm', '#38b56a', { at: [-5.6, -1.5, -3], size: 1.5 }),
        toyBall('beach', '#ff4d5a', { at: [5, -0.9, 1], size: 0.6, turn: [20, 0, 30] }),
      ],
    };
  },
  portrait: () => {
    // Twice the blocks of the wide layout and a slight lean the other way. In the figure's
    // placement, turn and size come after the spread, so they win over anything getTowerTop
    // returns under those names.
    const tower = { colours, blockCount: 6, lean: -0.05, width: 2.7, seed: 'tall' };
    return {
      view: { from: [0.5, 0.4, 16], at: [0, 3.3, 0], lens: 32 },
      things: [
        flyingGift('#ff3d5e', '#ffe27a', { at: [2.2, 6.4, 0.3], size: 1 }),
        ...bay(),
        group(
          [
            blockTower(tower),
            figure(
              { ...heroes.ollie, pose: 'cheer', face: { mood: 'glad', lookDirection: [0.4, -0.4] } },
              { ...getTowerTop(tower), turn: [24, 0, 2], size: 1.15 },
            ),
          ],
          { at: [0.6, -2.6, 0] },
        ),
        hammer('#ff2f55', { at: [-2.9, 2.2, 1.2], turn: [0, 0, -40], size: 1.2 }),
        toyBall('beach', '#2f7df6', { at: [2.7, -0.8, 2], size: 0.7, turn: [20, 0, 30] }),
      ],
    };
  },
};
