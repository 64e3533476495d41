/*
 * Fills a play room with coloured balls, from a few on the floor to a flood. Momo appears in each
 * scene, while drawAction adds a sweeping machine, a tipped bucket or a rain of balls. Loose balls
 * get their positions from a generator created with a fixed name, and circles keep them out of the
 * tub and the characters. Both helps and hurts count from 1260, giving 260 and 2260, and strongest
 * adds 6740 to the latter to reach 9000.
 */
import { figure, type FigureTraits } from '../../figure/figure.ts';
import { rideOnMachine } from '../../props/machines.ts';
import { createRandom } from '../../studio/random.ts';
import { gloss, matte, metal, striped } from '../../studio/paint.ts';
import { box, group, type Point, post } from '../../studio/solids.ts';
import { colouredBall, tubOfBalls } from '../covers/bubble-tub.ts';
import { heroes } from '../heroes.ts';
import { fromCorner, type GameScreenshotScenes } from '../GameScreenshotScenes.ts';

/** Balls on the floor, except at `emptyPlaces`. */
const ballsOnFloor = (
  seed: string,
  count: number,
  emptyPlaces: readonly (readonly [number, number, number])[] = [],
) => {
  const random = createRandom(seed);
  // Positions are drawn for the full count before any are filtered out, and each keeps its index
  // i. Changing the circles therefore leaves the colours of the remaining balls alone. The count
  // is an upper limit, since filtered balls are not replaced.
  return Array.from({ length: count }, (_, i) => [random(-11, 11), random(-6, 10), i] as const)
    .filter(([x, z]) => emptyPlaces.every(([a, b, radius]) => Math.hypot(x - a, z - b) > radius))
    .map(([x, z, i]) => colouredBall([x, 0.42, z], i, 0.44));
};
const momo = (at: Point, turn: number, traits: FigureTraits) =>
  figure({ ...heroes.momo, ...traits }, { at, turn: [0, turn, 0], size: 1.05 });

export const shots: GameScreenshotScenes = {
  view: fromCorner(15, [0, 2, 0]),
  // The tub's centre at x = z = -4.6 is repeated as a circle of radius 4.4 in helps and hurts,
  // which keeps floor balls from poking through it.
  drawPlace: () => [
    box(striped(matte('#fff0c9'), '#ffe2a8', 'checks', 2), 60, 1, 60, { at: [0, -0.5, 0] }),
    box(matte('#ff8fc8'), 60, 14, 0.6, { at: [0, 7, -9] }),
    box(matte('#ff9fd0'), 0.6, 14, 60, { at: [-13, 7, 0] }),
    box('#ffffff', 60, 0.8, 0.4, { at: [0, 0.4, -8.6], edgeRadius: 0.1 }),
    tubOfBalls({ at: [-4.6, 0, -4.6], turn: [0, 34, 0], size: 1.35 }),
  ],
  drawCounterIcon: () =>
    group([
      colouredBall([-0.5, 0, 0], 0, 0.6),
      colouredBall([0.55, -0.1, 0.2], 1, 0.55),
      colouredBall([0.1, 0.6, -0.2], 2, 0.55),
    ]),
  helps: {
    counterValue: 260,
    counterChange: -1000,
    sticker: 'sweeper',
    bubbleSide: 'right',
    // The circles are in scene x and z. The first makes room for the machine at x = 2.6 and the
    // second for Momo. A ball at (4, 2) is about 1.98 from the first centre, within 3.2, so it is
    // left out.
    drawHero: () => [
      momo([-1.7, 0, 2.4], 20, { pose: 'cheer', face: { mood: 'laugh' } }),
      colouredBall([-1.7, 4, 2.6], 2, 0.62),
      ...ballsOnFloor('a', 90, [
        [2.6, 0.6, 3.2],
        [-1.7, 2.4, 1.4],
        [5, -3, 3],
        [-4.6, -4.6, 4.4],
      ]),
    ],
    drawAction: () => [
      rideOnMachine(
        '#14b3a8',
        group([
          post(striped(gloss('#ffd21f'), '#ff4b5c', 'rays', 8), 1.7, 1.5, 0.7, {
            at: [0, 0.1, 2.2],
            edgeRadius: 0.2,
          }),
          ...[-0.9, 0, 0.9].map((x, i) => colouredBall([x, 1.2, 2.4], i, 0.44)),
        ]),
        figure({
          hat: 'party',
          hatColour: '#ff8ac4',
          topColour: '#a35cff',
          pose: 'hold',
          face: { mood: 'glad' },
        }),
        { at: [2.6, 0, 0], turn: [0, 36, 0], size: 1.05 },
      ),
    ],
    bubbleTarget: [2.4, 3, 0],
  },
  hurts: {
    counterValue: 2260,
    counterChange: 1000,
    sticker: 'drop',
    drawHero: () => [
      momo([1.4, 0, 2.2], 36, { pose: 'shrug', face: { mood: 'scared', lookDirection: [0, 1] } }),
      ...ballsOnFloor('b', 230, [
        [1.4, 2.2, 1],
        [-4.6, -4.6, 4.4],
      ]),
    ],
    drawAction: () => {
      const random = createRandom('drop');
      // The bucket is tipped by 24, and its 30 balls are scattered through a box beneath and
      // beside its mouth, between heights 1.2 and 4.8.
      return [
        group(
          [
            post(metal('#c2cadd'), 1.3, 1.7, 0.4, { at: [0, 0.9, 0], edgeRadius: 0.1 }),
            post(striped(metal('#dfe6f2'), '#8f9ab8', 'columns', 0.3), 1.25, 1.6, 1.2, { at: [0, -0.2, 0] }),
          ],
          { at: [0.6, 4.8, 1.4], turn: [0, 0, 24] },
        ),
        ...Array.from({ length: 30 }, (_, i) =>
          colouredBall([random(-0.4, 2.8), random(1.2, 4.8), random(0.8, 3)], i, 0.42),
        ),
      ];
    },
    bubbleTarget: [0.4, 4, 1.6],
  },
  strongest: {
    counterValue: 9000,
    counterChange: 6740,
    sticker: 'flood',
    // No circles are passed, so balls may lie anywhere, even around the tub. Momo is raised by 1.2
    // to stay visible above the layer that drawAction adds.
    drawHero: () => [
      momo([0.8, 1.2, 2.6], 36, { pose: 'cheer', face: { mood: 'wow' } }),
      ...ballsOnFloor('c', 420),
    ],
    drawAction: () => {
      const random = createRandom('rain');
      return Array.from({ length: 190 }, (_, i) => {
        const [x, z] = [random(-8, 8), random(-4, 8)];
        // Balls whose index divides by 3, 64 of the 190, get a height up to 7 and seem to be
        // falling; the others stay between 0.9 and 1.7 as a deep layer. The x and z draws come
        // before the height, and changing that order would rearrange the picture.
        return group([colouredBall([x, random(0.9, i % 3 ? 1.7 : 7), z], i, 0.46)]);
      });
    },
    bubbleTarget: [-2, 3.4, 2],
  },
};
