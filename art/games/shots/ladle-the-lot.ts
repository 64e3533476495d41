import { figure, type FigureTraits } from '../../figure/figure.ts';
import { breakingWave } from '../../props/breakingWave.ts';
import { duck } from '../../props/duck.ts';
import { pool } from '../../props/outdoors.ts';
import { splash } from '../../props/puffs.ts';
import { rowingBoat } from '../../props/rowingBoat.ts';
import { withoutShadow } from '../../studio/mergeScene.ts';
import { createRandom } from '../../studio/random.ts';
import { group, type Point } from '../../studio/solids.ts';
import { buoy, COLOURS, ladle } from '../covers/ladle-the-lot.ts';
import { heroes } from '../heroes.ts';
import { fromCorner, type GameScreenshotScenes } from '../GameScreenshotScenes.ts';

/** Ducks all over the lake, except at `emptyPlaces`. */
const ducks = (seed: string, gap: number, emptyPlaces: readonly (readonly [Point, number])[]) => {
  const random = createRandom(seed);
  const all = [];
  for (let z = -17; z < 11; z += gap)
    for (let x = -17; x < 13; x += gap) {
      const at: Point = [x + random(-0.3, 0.3) * gap, random(-0.15, 0), z + random(-0.3, 0.3) * gap];
      const colour = random.pick(COLOURS);
      const turn: Point = [0, random(-70, 120), 0];
      if (emptyPlaces.every(([[a, , b], radius]) => Math.hypot(at[0] - a, at[2] - b) > radius))
        all.push(duck(colour, false, { at, turn, size: random(0.8, 1) }));
    }
  return group(all);
};
const dot = (at: Point, tilt: number, traits: FigureTraits) =>
  group(
    [
      rowingBoat({ at: [0, 0.4, 0], size: 1.1 }),
      figure({ ...heroes.dot, ...traits }, { at: [0, 0.5, 0], turn: [0, 40, 0] }),
    ],
    { at, turn: [0, 8, tilt] },
  );

export const shots: GameScreenshotScenes = {
  view: fromCorner(15, [0, 1.6, 0]),
  drawPlace: () => [withoutShadow(pool('#1d9fdc', 90, 90, { at: [0, 0, -10] })), buoy([-7, 0.1, -3])],
  drawCounterIcon: () => duck('#ffd91f', { mood: 'happy' }, { turn: [10, 40, 0] }),
  helps: {
    counterValue: 3500,
    counterChange: -2000,
    sticker: 'buffer',
    bubbleSide: 'right',
    drawHero: () => [
      dot([-1.8, 0, 1], 3, {
        stance: { rightHand: [1.1, 1.6, 0.5], leftHand: [0.1, 1.3, 0.9] },
        face: { mood: 'laugh' },
      }),
      ladle(4.4, { at: [-1.2, 1.1, 4.2], turn: [0, 100, 0], size: 0.8 }),
      ducks('a', 2, [
        [[-1.8, 0, 1], 3.2],
        [[-1, 0, 4], 1.8],
        [[3.4, 0, -1.2], 2.8],
      ]),
      splash('n', '#bfefff', 1.6, { at: [3.2, 0, -1.2] }),
    ],
    drawAction: { at: [3.4, 1.9, -1.2], turn: [0, 38, 0], size: 1.15 },
  },
  hurts: {
    counterValue: 15_000,
    counterChange: 10_000,
    sticker: 'forklift',
    drawHero: () => [
      dot([-1.2, 0, 4.4], -4, { pose: 'shrug', face: { mood: 'wow', lookDirection: [0.8, 0.6] } }),
      ducks('b', 1.55, [[[-1.2, 0, 4.4], 2.9]]),
      ...(
        [
          [2.4, 1.5, 0.9],
          [3.4, 0.6, 1.4],
          [4.4, 1.4, 0.4],
        ] as Point[]
      ).map((at, i) =>
        duck(COLOURS[i + 2], { mood: 'laugh' }, { at, turn: [i * 20 - 20, 40, i * 24 - 20], size: 1.05 }),
      ),
      splash('d', '#bfefff', 1.3, { at: [3.4, 0, 1.4] }),
    ],
    drawAction: { at: [3, 3.4, -0.6], turn: [0, 38, 0], size: 1.05 },
  },
  strongest: {
    counterValue: 40_000,
    counterChange: 25_000,
    sticker: 'flood',
    bubbleSide: 'right',
    drawHero: () => [
      dot([-1.9, 1, 2.4], 16, { pose: 'cheer', face: { mood: 'scared' } }),
      ducks('c', 1.5, [
        [[-1.9, 0, 2.4], 3],
        [[1.6, 0, -0.6], 3.4],
      ]),
    ],
    drawAction: () =>
      group(
        [
          breakingWave('#1583c9', '#ffffff', undefined, { size: 2 }),
          ...(
            [
              [-1.6, 3.2, 0.6],
              [0.2, 3.9, 0.4],
              [1.8, 3.4, 0.8],
            ] as Point[]
          ).map((at, i) =>
            duck(COLOURS[i + 2], { mood: 'laugh' }, { at, turn: [0, i * 20 - 20, i * -12], size: 1.1 }),
          ),
        ],
        { at: [2.2, 1.4, -0.6], turn: [0, 38, 0] },
      ),
  },
};
