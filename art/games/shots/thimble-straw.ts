/*
 * Draws the search for a thimble in a hill of hay. `hill` stacks bales and leaves out a shaft, so
 * one number decides how far the digging has come: 4 in helps, 3 in hurts and 0 in strongest,
 * where the hill is whole again. The figure's height is set by hand to suit that shaft. Loose
 * straws come from a seeded random source.
 */
import { figure, type FigureTraits } from '../../figure/figure.ts';
import { helicopter } from '../../props/aircraft.ts';
import { excavator } from '../../props/armour.ts';
import { pitchfork } from '../../props/pitchfork.ts';
import { thimble } from '../../props/thimble.ts';
import { createRandom } from '../../studio/random.ts';
import { felt, matte } from '../../studio/paint.ts';
import { box, group, pill, type Point, post, ring } from '../../studio/solids.ts';
import { barn, light } from '../covers/thimble-straw.ts';
import { heroes } from '../heroes.ts';
import { fromSide, type GameScreenshotScenes } from '../GameScreenshotScenes.ts';

const bale = (at: Point, turn = 0, size = 1) =>
  group(
    [
      box(felt('#f0c445'), 2.3, 1.3, 1.9, { edgeRadius: 0.22 }),
      ...[-0.6, 0.6].map((x) => box(matte('#c9553a'), 0.13, 1.36, 1.96, { at: [x, 0, 0], edgeRadius: 0.05 })),
    ],
    { at, turn: [0, 0, turn], size },
  );
/** The hill of hay, cut open: layers of bales, with a shaft that is `shaftDepth` bales deep. */
const hill = (shaftDepth: number) =>
  Array.from({ length: 5 }, (_, row) =>
    Array.from({ length: 9 - row }, (__, i) => {
      // Centres the row: row 0 has nine bales from x -9.68 to 9.68, and row 4 has five from -4.84
      // to 4.84. One bale fewer per row shifts it by half a bale, as in brickwork.
      const x = (i - (8 - row) / 2) * 2.42;
      // Rows count from the ground, so a depth of 4 opens rows 1 to 4 and leaves row 0 as the
      // bottom. The width test removes the bale at x 0 in even rows and the two at -1.21 and 1.21
      // in odd rows.
      const isShaft = Math.abs(x - 0.2) < 1.5 && row >= 5 - shaftDepth;
      // An empty group takes the place of a removed bale, so the list holds only solids. The tilt
      // is between -3 and 3 degrees and depends only on i and row: i 2 in row 1 gives 85 % 7 - 3 =
      // -2. The hill thus looks the same on each call.
      return isShaft ? group([]) : bale([x, -0.4 + row * 1.34, -0.6], ((i * 37 + row * 11) % 7) - 3);
    }),
  ).flat();
/**
 * Passing `holds: {}` replaces the default and leaves the hands empty, because the traits are
 * spread last.
 */
const midge = (at: Point, turn: Point, traits: FigureTraits) =>
  figure(
    {
      ...heroes.midge,
      pose: 'throw',
      holds: { rightHand: group([pitchfork], { turn: [0, 0, 30], at: [0.2, 0.5, 0] }) },
      ...traits,
    },
    { at, turn, size: 0.85 },
  );
const straws = (seed: string, [x, y, z]: Point, spread: number, count = 30) => {
  // One random source serves all straws in turn. An added or reordered draw inside the loop
  // therefore changes the straws that follow.
  const random = createRandom(seed);
  return Array.from({ length: count }, () =>
    pill(matte(random.pick(['#ffe07a', '#e8b838'])), 0.07, random(0.5, 1), {
      at: [x + random(-spread, spread), y + random(-spread, spread) * 0.7, z + random(-0.6, 0.6)],
      turn: [random(0, 180), random(0, 180), random(0, 180)],
    }),
  );
};

export const shots: GameScreenshotScenes = {
  view: fromSide(15, [0, 3.6, 0]),
  drawPlace: () => ({
    light,
    sky: ['#8a2f24', '#c4553a', '#ffb36a'],
    haze: { colour: '#c4553a', from: 80, to: 200, most: 0.2 },
    things: [group(barn(), { size: 1.25 }), thimble({ at: [0.1, -0.5, 1.2], turn: [0, 0, 14], size: 0.55 })],
  }),
  drawCounterIcon: () => group([bale([0, 0, 0])], { turn: [18, -32, 0] }),
  helps: {
    counterValue: 120,
    counterChange: -100,
    sticker: 'megadig',
    bubbleSide: 'right',
    drawHero: () => [
      ...hill(4),
      midge([-0.2, 0.7, 1], [0, 20, 0], { pose: 'cheer', holds: {}, face: { mood: 'laugh' } }),
    ],
    drawAction: () => [
      excavator('#ffc21f', undefined, { at: [4.6, 4.2, 0.6], turn: [0, -60, 0], size: 0.75 }),
      ...straws('d', [2.2, 4.4, 1], 1.2),
    ],
    bubbleTarget: [3.8, 5, 0.6],
  },
  hurts: {
    counterValue: 220,
    counterChange: 100,
    sticker: 'airlift',
    // With a shaft one bale shallower than in helps, the figure stands 1.4 higher, at 2.1 instead
    // of 0.7. This roughly matches the row height of 1.34.
    drawHero: () => [
      ...hill(3),
      midge([0.2, 2.1, 1], [0, 10, 0], {
        pose: 'shrug',
        holds: {},
        face: { mood: 'wow', lookDirection: [0, 1] },
      }),
    ],
    // The rope at 5.8 joins the helicopter at 7.2 to the bale at 4.5, and the straws fall from
    // below it.
    drawAction: () => [
      helicopter('#ff5a3c', { at: [3, 7.2, 0.6], turn: [0, -40, 6], size: 0.9 }),
      pill(matte('#5b4a3a'), 0.06, 2, { at: [2.4, 5.8, 0.8] }),
      bale([2.3, 4.5, 0.9], 10, 1.25),
      ...straws('a', [1.6, 3.6, 1.2], 1),
    ],
    bubbleTarget: [1.6, 4.8, 1],
  },
  strongest: {
    counterValue: 500,
    counterChange: 280,
    sticker: 'haypocalypse',
    drawHero: () => [
      ...hill(0),
      midge([3.6, 3.2, 2], [0, -20, 30], { pose: 'fall', holds: {}, face: { mood: 'scared' } }),
    ],
    // The turn of 90 degrees lays the roll on its side with its round end towards the viewer. It
    // reaches from z -1.7 to 1.7, so the rings at 1.8 lie just in front of that end and look like
    // wound layers.
    drawAction: () => [
      group(
        [
          post(felt('#f0c445'), 3, 3, 3.4, { at: [0, 0, -1.7], turn: [90, 0, 0], edgeRadius: 0.4 }),
          ...[1, 1.7, 2.4].map((size) => ring(matte('#d9a52a'), size, 0.12, { at: [0, 0, 1.8] })),
        ],
        { at: [-0.9, 3.4, 1.4], turn: [0, 10, 0] },
      ),
      ...straws('h', [2, 2, 3], 2, 40),
    ],
    bubbleTarget: [-1.6, 4.6, 2],
  },
};
