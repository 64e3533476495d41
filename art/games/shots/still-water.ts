/*
 * Draws a pond that a figure crosses on lily pads among crocodiles. The place supplies the water
 * and a few outer pads, and each moment adds its own pads, figure and crocodiles. `leaves` lays
 * pads flat on the water, `reed` places the figure and `snapping` builds the open-mouthed
 * crocodile. The figure isn't tied to a pad in code, so its coordinates must be kept in line with
 * them by hand.
 */
import { figure, type FigureTraits } from '../../figure/figure.ts';
import { crocodile, GREEN } from '../../props/crocodile.ts';
import { duck } from '../../props/duck.ts';
import { lilyPad } from '../../props/lilyPad.ts';
import { splash } from '../../props/puffs.ts';
import { whirlpool } from '../../props/weather.ts';
import { gloss, matte } from '../../studio/paint.ts';
import { box, group, type Point, post } from '../../studio/solids.ts';
import { pond, ripples, tiptoeStance } from '../covers/still-water.ts';
import { heroes } from '../heroes.ts';
import { createGameCamera, type GameScreenshotScenes } from '../GameScreenshotScenes.ts';

const reed = (at: Point, traits: FigureTraits, turn: Point = [0, 24, 0]) =>
  figure({ ...heroes.reed, ...traits }, { at, turn, size: 1.12 });
/**
 * Takes pairs of x and z, as the height is always 0. Turn and kind depend on the index: pads 1, 4,
 * 7 and so on get `true`, and each pad is turned 50 degrees further than the one before. Inserting
 * a pair therefore changes the look of the pads after it.
 */
const leaves = (positions: readonly (readonly [number, number])[]) =>
  positions.map(([x, z], i) => lilyPad(i % 3 === 1, { at: [x, 0, z], turn: [0, i * 50, 0], size: 1.35 }));
/** A crocodile that opens its mouth. The lower jaw stays under water. */
const snapping = (at: Point, turn: number) =>
  group(
    [
      crocodile(2, { turn: [-30, 0, 0] }),
      box(gloss(GREEN), 1.7, 0.5, 3.2, { at: [0, -0.1, 1.9], edgeRadius: 0.24 }),
      box(matte('#ff7a8f'), 1.3, 0.24, 2.7, { at: [0, 0.16, 1.8], edgeRadius: 0.1 }),
      ...[-1, 1].flatMap((side) =>
        [0.9, 1.6, 2.3, 3].map((z) =>
          post('#ffffff', 0.15, 0.02, 0.4, { at: [side * 0.68, 0.1, z], edgeRadius: 0.03 }),
        ),
      ),
    ],
    { at, turn: [0, turn, 0], size: 1.4 },
  );

export const shots: GameScreenshotScenes = {
  view: createGameCamera([0.3, 0.6, 1], 22)(13.5, [0, 1.7, 0]),
  drawPlace: () => [
    ...pond(),
    ...leaves([
      [-7.4, 0],
      [-6.4, 5.8],
      [0.6, 6.6],
      [8.6, 6],
    ]),
  ],
  drawCounterIcon: () => lilyPad(true, { turn: [40, 0, 0] }),
  helps: {
    counterValue: 6,
    sticker: 'decoy',
    // The figure stands at [-2, 2.5], almost the centre of the first pad at [-2, 2.6]. The ripples
    // at [3, 2.6] belong under the duck from `drawAction`, so these two move together.
    drawHero: () => [
      ...leaves([
        [-2, 2.6],
        [-2.4, -1],
        [-0.6, -4.4],
        [2, -7.4],
        [5.6, -9],
      ]),
      ripples([3, 0.04, 2.6], 1.2),
      reed(
        [-2, 0.15, 2.5],
        { stance: tiptoeStance, face: { mood: 'laugh', lookDirection: [1, 0] } },
        [0, 12, 0],
      ),
      crocodile(2, { at: [4.6, 0, -2.6], turn: [0, -18, 0], size: 1.1 }),
      crocodile(2, { at: [7.6, 0, 2.4], turn: [0, -84, 0], size: 1.05 }),
    ],
    drawAction: () =>
      duck('#ffd91f', { mood: 'happy' }, { at: [2.9, 0.1, 2.7], turn: [0, -20, 0], size: 1.5 }),
  },
  hurts: {
    counterValue: 5,
    counterChange: -1,
    sticker: 'hunt',
    bubbleSide: 'right',
    // The figure is 1.7 above the water with no pad below it, which makes the jump look desperate.
    // The splash lies just behind the crocodile that `drawAction` adds.
    drawHero: () => [
      ...leaves([
        [-4.6, 4],
        [2.6, -4.6],
        [0.4, -7.4],
      ]),
      reed(
        [-1.4, 1.7, 2.2],
        { pose: 'jump', face: { mood: 'scared', lookDirection: [1, -0.6] } },
        [0, 14, 10],
      ),
      crocodile(2, { at: [-5.4, 0, -3.6], turn: [0, 44, 0], size: 1.05 }),
      splash('c', '#c4f4e4', 1.5, { at: [3.6, 0, -1.4] }),
    ],
    // The head is tilted up by 30 degrees, while the separate lower jaw with its eight teeth stays
    // level. The turn of -52 points the open mouth towards the figure on the left.
    drawAction: () => snapping([2.9, 0, -0.2], -52),
    bubbleTarget: [2.2, 1.8, 0.2],
  },
  strongest: {
    counterValue: 0,
    counterChange: -6,
    sticker: 'reset',
    // These pads are built directly because `leaves` can't lift or tilt them. Their tilts of -24,
    // 24 and again -24 about another axis make them lean in towards the whirlpool, and the figure
    // at height -0.5 is partly sunk in it.
    drawHero: () => [
      lilyPad(true, { at: [-3.4, 0.3, 1], turn: [0, 0, -24], size: 1.3 }),
      lilyPad(false, { at: [3.4, 0.3, 0.4], turn: [0, 0, 24], size: 1.3 }),
      lilyPad(true, { at: [1.8, 0.3, 4.6], turn: [-24, 0, 10], size: 1.2 }),
      crocodile(0, { at: [-5.6, -0.1, -4.6], turn: [0, 50, 0], size: 1 }),
      crocodile(1, { at: [4.6, -0.1, -5.6], turn: [0, -30, 0], size: 1 }),
      reed([0, -0.5, 1.9], { pose: 'cheer', face: { mood: 'dizzy' } }, [0, 16, -10]),
    ],
    // The turn of -90 degrees lays the whirlpool flat, and the height of 0.05 keeps it just above
    // the water level.
    drawAction: () => whirlpool('#0f7f70', '#9ff0dc', { at: [0, 0.05, 1.6], turn: [-90, 0, 0], size: 2.1 }),
  },
};
