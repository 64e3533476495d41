/*
 * Draws a running game on a striped field that leads away from the camera to a clockwork owl. The
 * place holds the ground, the lines, the owl, the flag and the other runners, while each moment
 * adds the main runner in a new position. Effects such as the jetpack and the searchlight are
 * placed separately but repeat the runner's coordinates.
 */
import { figure, type FigureTraits } from '../../figure/figure.ts';
import { bananaSkin } from '../../props/bananaSkin.ts';
import { jetpack } from '../../props/jetpack.ts';
import { clockworkOwl } from '../../props/owl.ts';
import { puffs } from '../../props/puffs.ts';
import { flag } from '../../props/things.ts';
import { glass, matte } from '../../studio/paint.ts';
import { ball, box, group, type Point, post } from '../../studio/solids.ts';
import { otherRunners } from '../covers/stop-go-sprint.ts';
import { heroes } from '../heroes.ts';
import { fromBehind, type GameScreenshotScenes } from '../GameScreenshotScenes.ts';

const jules = (at: Point, turn: Point, traits: FigureTraits) =>
  figure({ ...heroes.jules, ...traits }, { at, turn });

export const shots: GameScreenshotScenes = {
  view: fromBehind(13, [0, 2.8, -2]),
  // The ground is 1 thick and centred at -0.5, so its surface is at height 0 and things can stand
  // at y 0. The lines are 6 apart and centred at 0.03, half their thickness, so they rest on it.
  drawPlace: () => [
    box(matte('#ecc98e'), 120, 1, 90, { at: [0, -0.5, -30] }),
    ...[3, -3, -9, -15].map((z) => box('#ffffff', 80, 0.06, 0.36, { at: [0, 0.03, z], edgeRadius: 0.02 })),
    clockworkOwl({ at: [2.8, 0, -14], size: 1.1 }),
    flag('#ff3b3b', { at: [4.6, 0, -15], size: 1.5 }),
    group(
      otherRunners(
        [
          [-7, 0, -6],
          [7, 0, -4],
          [-4.6, 0, -11],
        ],
        0.95,
      ),
    ),
  ],
  drawCounterIcon: () => flag('#ff3b3b', { at: [0, -1, 0] }),
  helps: {
    counterValue: 71,
    counterChange: 30,
    sticker: 'jetpack',
    drawHero: () => jules([0.6, 1.5, -0.6], [10, 180, -6], { pose: 'run' }),
    // The jetpack has the runner's x and the same sideways tilt of -6. It is 0.9 nearer to the
    // camera, which puts it on the back of a runner turned by 180 degrees.
    drawAction: () => [
      jetpack('#ffb01f', undefined, { at: [0.6, 2.6, 0.3], turn: [8, 0, -6], size: 0.8 }),
      puffs('j', '#ffffff', [0.5, 0.8, 0.4], [0, 0, 3.4], 8),
    ],
    bubbleTarget: [0.2, 2.8, 0.3],
  },
  hurts: {
    counterValue: 33,
    counterChange: -8,
    sticker: 'banana',
    drawHero: () => [
      jules([1, 1.2, 0], [-40, 160, 10], { pose: 'fall' }),
      puffs('b', '#f6dcae', [1, 0.2, 1], [3, 0.4, 1.8], 6),
    ],
    drawAction: () => bananaSkin({ at: [0.3, 0.6, 2], turn: [0, 20, 10], size: 1.3 }),
  },
  strongest: {
    counterValue: 0,
    counterChange: -33,
    sticker: 'searchlight',
    drawHero: () => jules([0, 0, 0.6], [0, 30, 0], { pose: 'cheer', face: { mood: 'scared' } }),
    // The flat ellipse is the pool of light around the runner's feet at [0, 0, 0.6]. The beams
    // start there with their wide end, 2.6, and narrow to 0.5. Tilted by 70.5 degrees, a beam of
    // 20.5 rises by about 6.8 and goes about 19.3 into the distance.
    drawAction: () => [
      ball(glass('#fff2a0', 0.75), [3.2, 0.08, 2.2], { at: [0, 0.06, 0.6] }),
      ...[-1, 1].map((side) =>
        group([post(glass('#fff2a0', 0.4), 2.6, 0.5, 20.5)], {
          at: [0, 0.3, 0.6],
          turn: [-70.5, side * 4, 0],
        }),
      ),
    ],
    bubbleTarget: [-1.6, 1.6, 0.6],
  },
};
