/*
 * Draws a floor full of nails that a figure has to hammer down. `nails` turns triples of x, z and
 * height into nails, with an optional face for the ones near the camera. The far nails share
 * `NAIL_POSITIONS`, and each moment gives them other heights to show progress or trouble. Counter
 * values and nails aren't linked in code.
 */
import { figure, type FigureTraits } from '../../figure/figure.ts';
import { clawHammer } from '../../props/clawHammer.ts';
import { nail } from '../../props/nail.ts';
import { cloud } from '../../props/outdoors.ts';
import { puffs } from '../../props/puffs.ts';
import type { Face } from '../../studio/face.ts';
import { withoutShadow } from '../../studio/mergeScene.ts';
import { lighter, matte, metal } from '../../studio/paint.ts';
import { box, group, type Point, post } from '../../studio/solids.ts';
import { houseFrame, WOOD } from '../covers/tack-the-lot.ts';
import { heroes } from '../heroes.ts';
import { fromBehind, type GameScreenshotScenes } from '../GameScreenshotScenes.ts';

const hank = (at: Point, turn: number, traits: FigureTraits) =>
  figure({ ...heroes.hank, pose: 'throw', ...traits }, { at, turn: [0, turn, 0], size: 1.1 });
/** Nails in rows to the far end of the floor. Some of them stick out. */
const nails = (positions: readonly (readonly [number, number, number])[], faceTraits?: Face) =>
  positions.map(([x, z, height], i) =>
    nail(height, { at: [x, 0, z], turn: [0, 0, (i % 5) * 5 - 10] }, faceTraits),
  );
/**
 * Draws a nail that is already driven in, as a disc at floor level. It ignores the height of the
 * point.
 */
const flatNailHead = ([x, , z]: Point) =>
  post(metal('#b3bfd2'), 0.62, 0.62, 0.12, { at: [x, 0, z], edgeRadius: 0.05 });
/**
 * The grid has 7 * 4 = 28 places, listed by x and then from far to near. `as const` keeps each
 * pair a tuple, so that later steps can destructure x and z as numbers.
 */
const NAIL_POSITIONS = [-9, -6, -3, 0, 3, 6, 9].flatMap((x) =>
  [-16, -13, -10, -7].map((z) => [x, z] as const),
);

export const shots: GameScreenshotScenes = {
  view: fromBehind(13, [0, 2.8, -2]),
  // The boards are 2.3 wide and 2.34 apart, which leaves a thin gap between them. Their centres
  // run from x -20 to 19.78, and their upper side is at height 0, where the nails start.
  drawPlace: () => [
    ...Array.from({ length: 18 }, (_, i) =>
      box(matte(i % 2 ? WOOD : lighter(WOOD, 0.16)), 2.3, 0.6, 36, {
        at: [i * 2.34 - 20, -0.3, -9],
        edgeRadius: 0.1,
      }),
    ),
    group(houseFrame(-23, 11, 11), { at: [0, 1.1, 0] }),
    withoutShadow(cloud('s1', '#ffffff', { at: [-18, 12, -60], size: 4 })),
    withoutShadow(cloud('s2', '#ffffff', { at: [20, 15, -60], size: 4 })),
  ],
  drawCounterIcon: () => nail(2, { at: [0, -1, 0], turn: [10, 0, -24] }),
  helps: {
    counterValue: 1500,
    counterChange: -2000,
    sticker: 'crew',
    bubbleSide: 'right',
    // The filter keeps the columns from -9 to 0, so 16 nails still stand on the left while flat
    // heads lie on the right. The heights repeat as 1, 1.4 and 1.8. `nails` also tilts by index,
    // from -10 to 10 degrees in steps of 5, so the order of a list affects its look.
    drawHero: () => [
      ...nails(NAIL_POSITIONS.filter(([x]) => x < 2).map(([x, z], i) => [x, z, 1 + (i % 3) * 0.4])),
      ...nails(
        [
          [-4.6, -2.4, 1.4],
          [-0.4, -3.4, 1.6],
        ],
        { mood: 'scared' },
      ),
      hank([-2.2, 0, 0], 160, { pose: 'cheer' }),
      clawHammer('#2f8bff', { at: [-0.9, 3.7, -0.4], turn: [0, 0, -30], size: 0.9 }),
      ...(
        [
          [2.6, 0, -6],
          [4.2, 0, -8],
          [2.8, 0, -10],
          [4, 0, -12],
        ] as Point[]
      ).map(flatNailHead),
    ],
    drawAction: { at: [3.3, 2, -1], turn: [0, 20, 0], size: 1.1 },
  },
  hurts: {
    counterValue: 3900,
    counterChange: 400,
    sticker: 'nailgun',
    // Uses the whole grid with the same height pattern as in helps. The three nails with faces are
    // a separate list because `nails` gives one face to its whole list.
    drawHero: () => [
      ...nails(NAIL_POSITIONS.map(([x, z], i) => [x, z, 1 + (i % 3) * 0.4])),
      ...nails(
        [
          [0.6, 0.6, 1.9],
          [1.4, -1.8, 2.2],
          [0.2, 2.6, 1.5],
        ],
        { mood: 'laugh' },
      ),
      hank([3.2, 0, 0], 30, { pose: 'shrug', face: { mood: 'wow', lookDirection: [-1, -0.4] } }),
      puffs('g', '#fff1dc', [-1.2, 2, 0.6], [0, 1.2, 0.8], 5, { size: 0.7 }),
    ],
    drawAction: { at: [-2.8, 2.1, 0.6], turn: [0, 0, -24], size: 1.1 },
  },
  strongest: {
    counterValue: 9000,
    counterChange: 5100,
    sticker: 'bigpop',
    // All nails spring up: the heights are now 2.4, 3.1 and 3.8, and x * 1.1 spreads the outer
    // columns from 9 to 9.9. The figure is thrown up to 2.4.
    drawHero: () => [
      hank([1, 2.4, 0], 10, { pose: 'fall', face: { mood: 'scared' } }),
      ...nails(NAIL_POSITIONS.map(([x, z], i) => [x * 1.1, z, 2.4 + (i % 3) * 0.7])),
    ],
    drawAction: () =>
      group(
        nails(
          [
            [-4.6, 0.6, 2.6],
            [-2.5, 1.6, 2.2],
            [-0.3, 0.2, 2.9],
            [1.8, 1.4, 2.3],
            [4.2, 0.4, 2.7],
            [-3.6, -2.6, 3.2],
            [2.9, -2.4, 3.3],
          ],
          { mood: 'laugh' },
        ),
      ),
  },
};
