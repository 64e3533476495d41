/*
 * Draws a cleaning game in a diner, where a figure on a ride-on machine fights grease. `clean` and
 * `dirt` lay the two kinds of floor, `greta` builds driver and machine as one thing, and the
 * moments mix them in different amounts. Most points are scene coordinates, but the flood scene
 * gives some of them as seen from the corner camera and converts them with
 * `convertCornerViewToScenePoint`.
 */
import { figure, type FigureTraits } from '../../figure/figure.ts';
import { breakingWave } from '../../props/breakingWave.ts';
import { rollerBrush, rideOnMachine } from '../../props/machines.ts';
import { puffs } from '../../props/puffs.ts';
import { groundStrip } from '../../props/groundStrip.ts';
import { star } from '../../props/shapes.ts';
import { gloss, glow } from '../../studio/paint.ts';
import { ball, group, type Point } from '../../studio/solids.ts';
import { dinerBar, greasePuddle } from '../covers/swab-the-lot.ts';
import { heroes } from '../heroes.ts';
import {
  convertCornerViewToScenePoint,
  fromCorner,
  type GameScreenshotScenes,
} from '../GameScreenshotScenes.ts';

/**
 * Roller and foam are passed to the machine as one group in front of it, so they follow its place,
 * turn and size. The traits come after `pose`, so a moment can replace the driving pose.
 */
const greta = (at: Point, turn: number, traits: FigureTraits) =>
  rideOnMachine(
    '#2fb85a',
    group([
      rollerBrush('#ffcf33', '#ffffff', 2.8, 0.5, { at: [0, 0.5, 2] }),
      puffs('foam', '#ffffff', [-1.3, 0.2, 2.8], [1.3, 0.2, 2.8], 9, { size: 0.9 }),
    ]),
    figure({ ...heroes.greta, pose: 'hold', ...traits }),
    { at, turn: [0, turn, 0], size: 1.05 },
  );
/** A lane of clean tiles, with a sparkle where they are already dry. */
const clean = (line: readonly Point[]) => [
  groundStrip(gloss('#eafffb'), line, 2.9),
  ...line
    .slice(1)
    .map(([x, , z], i) => star(glow('#ffffff', 0.7), { at: [x - 0.6 + i * 0.4, 0.5, z], size: 0.34 })),
];
/**
 * Each entry is x, z and size. The height is always 0.
 */
const dirt = (positions: readonly (readonly [number, number, number])[]) =>
  positions.map(([x, z, size], i) => greasePuddle(`p${i}`, [x, 0, z], size));

export const shots: GameScreenshotScenes = {
  view: fromCorner(14, [0, 1.4, 0]),
  drawPlace: () => [
    group(dinerBar(), { at: [-2, 0, -1.5] }),
    ...dirt([
      [-7, -2, 1.5],
      [-5.5, 5, 1.4],
      [7, 2, 1.3],
      [4.5, -5, 1.2],
    ]),
  ],
  // `rotateX` takes radians, unlike the `turn` options, which are in degrees: 0.9 is about 52
  // degrees.
  drawCounterIcon: () => greasePuddle('c', [0, 0, 0], 1).rotateX(0.9),
  helps: {
    counterValue: 3500,
    counterChange: -2000,
    sticker: 'buffer',
    bubbleSide: 'right',
    // The lane ends at x -1.6, just behind the machine at -1.2 on the same z, so that it seems to
    // have cleaned it. `clean` puts no star on the first point and shifts the others by -0.6 and
    // -0.2, here to x -5.6 and -1.8.
    drawHero: () => [
      ...clean([
        [-9, 0.05, 3],
        [-5, 0.05, 1.4],
        [-1.6, 0.05, 1.4],
      ]),
      greta([-1.2, 0, 1.4], 84, { face: { mood: 'laugh' } }),
      ...dirt([[1.6, 4.6, 1.3]]),
    ],
    // The round machine stands on the last point of `line`, [3.4, 0.6], so that the clean lane
    // ends under it. Change both together.
    drawAction: () => {
      const line: Point[] = [
        [8, 0.06, -6],
        [4.6, 0.06, -2.4],
        [3.4, 0.06, 0.6],
      ];
      return [
        ...clean(line),
        group(
          [
            ball('#ffffff', [1.9, 0.4, 1.9], { at: [0, 0.3, 0] }),
            ball(gloss('#2f9fd0'), [1.5, 1, 1.5], { at: [0, 0.8, 0] }),
            ball(gloss('#ffcf33'), [0.8, 0.7, 0.8], { at: [0, 1.9, 0] }),
          ],
          { at: [3.4, 0, 0.6] },
        ),
      ];
    },
    bubbleTarget: [3.4, 1.6, 0.6],
  },
  hurts: {
    counterValue: 7500,
    counterChange: 2000,
    sticker: 'pipe',
    // These puddles have sizes from 1.9 to 2.3, against at most 1.5 in the place, so the new dirt
    // stands out.
    drawHero: () => [
      greta([2.4, 0, 0.6], 30, { pose: 'cheer', face: { mood: 'wow' } }),
      ...dirt([
        [-1.6, 2.2, 2.3],
        [0.4, 3.6, 1.9],
        [-3.6, 3, 2],
      ]),
    ],
    drawAction: { at: [-1.8, 2.1, 1.2], turn: [0, 34, 0], size: 1.15 },
  },
  strongest: {
    counterValue: 30_000,
    counterChange: 22_500,
    sticker: 'flood',
    bubbleSide: 'right',
    // `rotateZ` tips the machine by -0.22 radians, about 13 degrees, about its own axis after the
    // turn of 74. Its nearness of 3.9 exceeds the 2.6 of the nearest wave, so it stays in front.
    // The waves are lifted by size * 1.55, so the tallest, with size 2.15, is placed at about 3.3.
    drawHero: () => [
      greta(convertCornerViewToScenePoint(2.7, 0.7, 3.9), 74, {
        pose: 'cheer',
        face: { mood: 'scared' },
      }).rotateZ(-0.22),
      ...dirt([
        [-1, 3, 2.6],
        [2.4, 2.4, 2.8],
        [-4, 1, 2.6],
        [4, -2, 2.6],
        [0, -2, 2.8],
        [6, 0, 2.6],
        [1, 5.6, 2.4],
        [-6, 5, 2.8],
      ]),
    ],
    // A wave of several crests without a face, because this water isn't a character.
    drawAction: () =>
      (
        [
          [-2.2, -2.6, 2.15, '#7a4a22'],
          [-4.6, 0.2, 1.7, '#8f5a2a'],
          [-2.6, 2.6, 1.15, '#a56c36'],
        ] as const
      ).map(([right, near, size, colour]) =>
        breakingWave(colour, '#f8e6c8', undefined, {
          at: convertCornerViewToScenePoint(right, size * 1.55, near),
          turn: [0, 36, 0],
          size,
        }),
      ),
    bubbleTarget: convertCornerViewToScenePoint(-0.4, 5, 1),
  },
};
