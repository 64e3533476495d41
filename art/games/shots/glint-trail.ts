/*
 * Fills a parking lot with muddy cars and stages what happens to them in three shots. `muddyCars`
 * lays out a fixed grid and skips the places a shot names, which makes room for the hero or for a
 * large object from `drawAction`. The counter stands for muddy cars, so here a falling number is
 * the good news.
 */
import { figure, type FigureTraits } from '../../figure/figure.ts';
import { muddyCar } from '../../props/muddyCar.ts';
import { puffs } from '../../props/puffs.ts';
import { star } from '../../props/shapes.ts';
import { sponge } from '../../props/sponge.ts';
import { car } from '../../props/things.ts';
import { cloudWithFace } from '../../props/weather.ts';
import { gloss, glow, matte, metal } from '../../studio/paint.ts';
import { ball, box, group, pill, type Point, post } from '../../studio/solids.ts';
import { foam } from '../covers/glint-trail.ts';
import { heroes } from '../heroes.ts';
import { fromCorner, type GameScreenshotScenes } from '../GameScreenshotScenes.ts';

/**
 * One colour for each of the five columns, because a car takes its colour from `i % 5`. Places
 * count from the back left: number 7 is the third car of the middle row, at x -0.8 and z -0.6. A
 * skipped place doesn't renumber the others, so a car keeps its colour and its `q` seed in each
 * shot.
 */
const PAINTS = ['#ffc21f', '#ff4b5c', '#37d0ff', '#3fc96a', '#ff8ac8'];
/** Muddy cars in a parking lot, except at `emptyPlaces`. */
const muddyCars = (emptyPlaces: readonly number[], cleanFromX = 0.05) =>
  Array.from({ length: 15 }, (_, i) => i)
    .filter((i) => !emptyPlaces.includes(i))
    .map((i) =>
      muddyCar(PAINTS[i % 5] ?? '', cleanFromX, `q${i}`, {
        at: [(i % 5) * 4.6 - 10, 0, Math.floor(i / 5) * 4.4 - 5],
        turn: [0, 90, 0],
        size: 0.86,
      }),
    );
const suds = (at: Point, turn: number, traits: FigureTraits) =>
  figure({ ...heroes.suds, ...traits }, { at, turn: [0, turn, 0], size: 1.05 });
/**
 * The turn of 38 degrees is also that of the drones and the storm cloud, so they face the same
 * way. It adds to the turn of a surrounding group, and the carrier's group has none.
 */
const sparkle = (at: Point) => star(glow('#ffffff', 0.7), { at, turn: [0, 38, 0], size: 0.5 });

/**
 * Counter values include the change: 56 in `hurts` and 34 more give the 90 of `strongest`.
 */
export const shots: GameScreenshotScenes = {
  view: fromCorner(16, [0, 2, 0]),
  // The white lines share the 4.6 spacing of the cars but start 2.3 further left, half a place, so
  // each car stands between two lines. Change both spacings together.
  drawPlace: () => [
    box(matte('#4a5fd0'), 80, 1, 80, { at: [0, -0.5, 0] }),
    ...Array.from({ length: 7 }, (_, i) =>
      box('#ffffff', 0.22, 0.06, 16, { at: [i * 4.6 - 12.3, 0.03, 0], edgeRadius: 0.02 }),
    ),
    ...Array.from({ length: 14 }, (_, i) =>
      box(matte(i % 2 ? '#ff8ac8' : '#ffffff'), 3, 3, 0.6, { at: [i * 3 - 22, 1.5, -9.4], edgeRadius: 0.2 }),
    ),
  ],
  drawCounterIcon: () => muddyCar('#ffc21f', 0.2, 'c', { turn: [10, 30, 0] }),
  helps: {
    counterValue: 31,
    counterChange: -5,
    sticker: 'carrier',
    bubbleSide: 'right',
    // The five skipped places clear the floor for Suds and for the carrier, whose deck reaches
    // from about x -1.2 to 4.8.
    drawHero: () => [
      ...muddyCars([7, 8, 11, 12, 13]),
      suds([-2, 0, 2], 40, { pose: 'cheer', face: { mood: 'laugh' } }),
      sponge({ at: [-3.4, 0.5, 3.4], turn: [0, 40, 0], size: 0.9 }),
    ],
    // Sizes and positions are in the group's space and shrink by 0.85. The deck is 0.4 thick
    // around y 1, so the cars at 1.2 stand on its top. Each wheel post starts at z -1.25 and is
    // 2.5 long, so it shows on both sides.
    drawAction: () =>
      group(
        [
          box(gloss('#2f6dff'), 2.2, 2.4, 2.2, { at: [4.4, 1.7, 0], edgeRadius: 0.4 }),
          box(gloss('#8fdcff'), 0.3, 0.9, 1.8, { at: [5.4, 2.1, 0], edgeRadius: 0.1 }),
          box(metal('#c2cadd'), 7, 0.4, 2.4, { at: [0, 1, 0], edgeRadius: 0.1 }),
          ...[-2.6, -0.9, 2.2, 4.6].map((x) =>
            post('#2b2638', 0.6, 0.6, 2.5, { at: [x, 0.6, -1.25], turn: [90, 0, 0] }),
          ),
          car('#ffc21f', 'car', { at: [-1.9, 1.2, 0], size: 0.78 }),
          car('#ff4b5c', 'car', { at: [1.5, 1.2, 0], size: 0.78 }),
          sparkle([-1.2, 3.6, 1]),
          sparkle([2.4, 3.4, 1]),
        ],
        { at: [1.8, 0, 1.2], size: 0.85 },
      ),
    bubbleTarget: [2.4, 2.8, 1],
  },
  hurts: {
    counterValue: 56,
    counterChange: 20,
    sticker: 'drones',
    drawHero: () => [
      ...muddyCars([7, 8, 12]),
      suds([2.8, 0, 3.8], 36, { pose: 'shrug', face: { mood: 'wow', lookDirection: [-0.6, 1] } }),
    ],
    // Car, cables and drone body form one group, so the lift of 1 and the turn apply to all of
    // them and the cables stay attached. The factor `x * -10` leans the two cables in opposite
    // directions, 12 degrees each.
    drawAction: () =>
      group(
        [
          muddyCar('#ff4b5c', 0, 'd', { at: [0, 0, 0], size: 0.95 }),
          ...[-1.2, 1.2].map((x) =>
            pill(matte('#e0e6f2'), 0.06, 2, { at: [x * 0.7, 2.6, 0], turn: [0, 0, x * -10] }),
          ),
          box(gloss('#ffffff'), 1.7, 0.6, 1.3, { at: [0, 3.8, 0], edgeRadius: 0.26 }),
          ...[-1.5, 1.5].flatMap((x) => [
            pill(gloss('#2f6dff'), 0.12, 1.4, { at: [x * 0.7, 3.9, 0], turn: [0, 0, 90] }),
            ball(gloss('#ff8ac8'), [1, 0.09, 1], { at: [x, 4.2, 0] }),
          ]),
        ],
        { at: [0, 1, 1.8], turn: [0, 38, 0] },
      ),
    bubbleTarget: [-0.6, 3.4, 1.8],
  },
  strongest: {
    counterValue: 90,
    counterChange: 34,
    sticker: 'storm',
    drawHero: () => [
      ...muddyCars([12], 0),
      suds([0.2, 0, 4.4], 38, { pose: 'cheer', face: { mood: 'scared' } }),
      ...[0, 1, 2, 3].map((i) =>
        ball(gloss('#8a5a34'), [1.6, 0.2, 1.2], { at: [i * 2.2 - 3, 0.06, 6 - i * 0.6] }),
      ),
      foam('s', [3.6, 0, 5.6]),
    ],
    // The drops are spread by remainders instead of a random source, so they fall in the same
    // places at each call. Drop 1 gets x 37 / 10 - 3 = 0.7, y 2.5 and z 2.7. As 37 shares no
    // factor with 60, no two of the 16 drops have the same x.
    drawAction: () => [
      cloudWithFace(
        '#8a5f3c',
        { mood: 'angry', eyes: 'white' },
        { at: [-0.6, 4, 1], turn: [0, 38, 0], size: 2 },
      ),
      puffs('m', '#a8703f', [-2.6, 3.2, 2], [2.6, 3, 0.6], 10, { size: 0.7 }),
      ...Array.from({ length: 16 }, (_, i) =>
        ball(gloss('#7a4a28'), [0.16, 0.34, 0.16], {
          at: [((i * 37) % 60) / 10 - 3, 1.2 + ((i * 13) % 20) / 10, 2 + ((i * 7) % 20) / 10],
        }),
      ),
    ],
    bubbleTarget: [-1.6, 4.4, 1.6],
  },
};
