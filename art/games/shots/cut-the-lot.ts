/*
 * Supplies the camera view, the lawn, a counter icon and three staged moments of a mowing scene.
 * The place and the shot scenery are functions, so solids are built when they are called. Each
 * shot hands `grass` its own height rule, made from `isMown` and `isNear`, and the blades leave
 * bare ground where that rule gives 0. A figure moved in a shot therefore needs its clearing moved
 * as well.
 */
import { figure, type FigureTraits } from '../../figure/figure.ts';
import { rideOnMachine } from '../../props/machines.ts';
import { flower } from '../../props/outdoors.ts';
import { createRandom } from '../../studio/random.ts';
import { gloss, matte } from '../../studio/paint.ts';
import { box, group, type Point, post } from '../../studio/solids.ts';
import { mowerDeck, goat } from '../covers/cut-the-lot.ts';
import { heroes } from '../heroes.ts';
import { fromTop, type GameScreenshotScenes } from '../GameScreenshotScenes.ts';

const GREENS = ['#2f9a2a', '#3fae2f', '#57c23a', '#248a34'].map(matte);
/** Grass. `grows` returns its height at each place. */
const grass = (seed: string, grows: (x: number, z: number) => number) => {
  // Every cell makes the same random calls in the same order, whatever `grows` returns, because
  // the height test comes after them. A change to the mown area therefore doesn't shift the draws
  // of later cells.
  const random = createRandom(seed);
  const blades = [];
  for (let z = -12; z < 9; z += 0.74)
    for (let x = -14; x < 14; x += 0.74) {
      const [left, near] = [x + random(-0.3, 0.3), z + random(-0.3, 0.3)];
      const height = grows(left, near) * random(0.75, 1.25);
      const colour = random.pick(GREENS);
      const turn: Point = [random(-16, 16), 0, random(-16, 16)];
      // A height of 0 stays 0 after the random factor, so mown cells get no blade. A rule value of
      // 1.9 gives blades from about 1.4 to 2.4 high.
      if (height > 0.2)
        blades.push(
          post(colour, 0.36, 0.05, height, { at: [left, 0, near], turn, sides: 5, edgeRadius: 0.02 }),
        );
    }
  return group(blades);
};
/**
 * Height above the ground is ignored: the distance is measured in x and z alone, and a place
 * exactly on the radius is outside.
 */
const isNear = (x: number, z: number, [a, , b]: Point, radius: number) => Math.hypot(x - a, z - b) < radius;
/** The part of the lawn that is already mown: everything on the left, and the lane behind the mower. */
const isMown = (x: number, z: number) => x < -3.4 || (Math.abs(x) < 1.7 && z > -1.6) || (x < 0 && z > 5.6);
const gus = (at: Point, turn: number, traits: FigureTraits) =>
  rideOnMachine('#ff3f3f', mowerDeck, figure({ ...heroes.gus, ...traits }), {
    at,
    turn: [0, turn, 0],
    size: 1.05,
  });
/**
 * `helps` uses this point twice, for the goat and for the middle of its clearing, so both move
 * together.
 */
const GOAT: Point = [3.9, 0, 1.4];

export const shots: GameScreenshotScenes = {
  view: fromTop(15, [0, 0, -1]),
  // The stripes are 1.72 wide but 1.7 apart, so neighbours overlap by 0.02 and show no slit.
  drawPlace: () => [
    ...Array.from({ length: 16 }, (_, i) =>
      box(matte(i % 2 ? '#a4ec62' : '#8fe04f'), 1.72, 1, 40, {
        at: [i * 1.7 - 12.8, -0.5, -4],
        edgeRadius: 0.01,
      }),
    ),
    ...(
      [
        [-8.5, 0.1, -4],
        [-6.2, 0.1, 2],
        [-10.5, 0.1, 4],
      ] as Point[]
    ).map((at, i) => flower(['#ffe23f', '#ff6fa8', '#ffffff'][i], { at, size: 1.3 })),
  ],
  drawCounterIcon: () =>
    group(
      [-0.9, -0.3, 0.3, 0.9].map((x, i) =>
        post(gloss(['#2f9a2a', '#6fd640'][i % 2] ?? ''), 0.42, 0.06, 2 + (i % 2) * 0.8, {
          at: [x, -1.2, 0],
          turn: [0, 0, x * -16],
          edgeRadius: 0.04,
        }),
      ),
    ),
  helps: {
    counterValue: 32_000,
    counterChange: -10_000,
    sticker: 'goat',
    bubbleSide: 'right',
    drawHero: () => [
      gus([0, 0, 0.6], 180, { pose: 'cheer' }),
      grass('a', (x, z) => (isMown(x, z) || isNear(x, z, GOAT, 2.6) ? 0 : 1.9)),
    ],
    drawAction: () => goat({ at: GOAT, turn: [-24, -24, 0], size: 1.25 }),
  },
  hurts: {
    counterValue: 92_000,
    counterChange: 50_000,
    sticker: 'fertilizer',
    bubbleSide: 'right',
    // The two clearings come first, then the mown part counts only up to z 2.4. At x 0, z 4 the
    // lane is bare in `helps`, but here it carries grass of 2.3.
    drawHero: () => [
      gus([-1.5, 0, 0], 214, { pose: 'hold', stance: { headTurn: [0, 50, 0] } }),
      grass('b', (x, z) =>
        isNear(x, z, [3, 0, 1.4], 2.7) || isNear(x, z, [-1.5, 0, 0], 2)
          ? 0
          : isMown(x, z) && z < 2.4
            ? 0
            : 2.3,
      ),
    ],
    drawAction: { at: [3, 1.5, 1.4], turn: [-30, 0, 0], size: 1.05 },
  },
  strongest: {
    counterValue: 240_000,
    counterChange: 148_000,
    sticker: 'overgrowth',
    drawHero: () =>
      figure(
        { ...heroes.gus, pose: 'cheer', face: { mood: 'scared' } },
        { at: [0.4, -1, 0.8], turn: [-34, 0, 0], size: 1.4 },
      ),
    // `isMown` is left out, so the grass covers the lane too. Blades are 3 to 5 high, except for a
    // patch of about 1.2 to 2 just in front of the hero, which keeps him in sight.
    drawAction: () => [
      grass('c', (x, z) => (isNear(x, z, [0.4, 0, 1.6], 1.1) ? 1.6 : 4)),
      ...(
        [
          [-3.4, 3, 0],
          [3.6, 3, 2.6],
          [4.4, 3, -2],
          [-2.2, 3, 4],
        ] as Point[]
      ).map((at, i) =>
        flower(['#ff6fa8', '#ffe23f', '#ffffff', '#8a5cff'][i], { at, turn: [40, 0, 0], size: 1.7 }),
      ),
    ],
    bubbleTarget: [-2.2, 3, 1],
  },
};
