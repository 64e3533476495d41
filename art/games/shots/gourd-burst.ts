/*
 * Stages a gourd that is squeezed by rubber bands while a small crowd watches. `gordo` sets the
 * number of bands, the face and the width, `crowd` picks the mood of the onlookers, and `loose`
 * draws single bands that fly or lie about. The gourd stands at x 1.4 in each shot, and its
 * pedestal, the rays and the golden bands repeat that number, so they have to move together.
 */
import { BAND_COLOURS, gordoTheGourd } from '../../props/gourd.ts';
import { scissors } from '../../props/scissors.ts';
import type { Face } from '../../studio/face.ts';
import { gloss, gold, matte, metal } from '../../studio/paint.ts';
import { box, group, type Point, post, ring } from '../../studio/solids.ts';
import { labBench, rays, labHelper } from '../covers/gourd-burst.ts';
import { fromSide, type GameScreenshotScenes } from '../GameScreenshotScenes.ts';

const gordo = (bands: number, faceTraits: Face, width = 1.75) =>
  gordoTheGourd(
    4.8,
    width,
    bands,
    faceTraits,
    [
      [-2.4, 1.2, 0.5],
      [2.4, 1.3, 0.5],
    ],
    { at: [1.4, 2, 0] },
  );
/** The people who stand behind the barrier tape and bet. */
const crowd = (mood: 'glad' | 'scared' | 'laugh') =>
  [-7.4, 7.6].map((x, i) =>
    labHelper(
      i ? '#3fc96a' : '#8a5cf0',
      {
        hair: i ? 'pigtails' : 'short',
        hairColour: i ? '#ff8a5a' : '#2a1a2e',
        pose: mood === 'scared' ? 'hug' : 'cheer',
        face: { mood },
      },
      { at: [x, -1.1, 0.6], turn: [0, i ? -24 : 24, 0], size: 0.95 },
    ),
  );
/**
 * The remainder keeps the index within the first five band colours, so a larger `i` starts again
 * at the first.
 */
const loose = (at: Point, i: number, turn: Point = [20, 30, 0]) =>
  ring(gloss(BAND_COLOURS[i % 5] ?? ''), 0.62, 0.11, { at, turn });

/**
 * Counter values include the change: 1240 less 15 gives the 1225 of `hurts`. `strongest` is a gain
 * here and says so with `isGood`.
 */
export const shots: GameScreenshotScenes = {
  view: fromSide(14, [0, 3.8, 0]),
  drawPlace: () => [
    group(labBench(), { size: 1.15 }),
    post(metal('#8f9ab8'), 2.2, 2, 0.5, { at: [1.4, -1.3, 0] }),
    ...[-5.6, 6.6].map((x) => post('#ffcf33', 0.16, 0.16, 2, { at: [x, -1.2, 1.8] })),
    box(matte('#0f4657'), 3, 2.2, 0.3, { at: [-9, 5.4, -5], edgeRadius: 0.2 }),
  ],
  drawCounterIcon: () =>
    group([
      loose([0, 0, 0], 0, [0, 0, 0]),
      loose([0.35, 0.2, 0.2], 1, [0, 0, 0]),
      loose([-0.3, -0.25, 0.3], 4, [0, 0, 0]),
    ]),
  helps: {
    counterValue: 1240,
    counterChange: 10,
    sticker: 'fistful',
    // Of the three moods, `scared` alone makes the onlookers hug themselves. With `laugh` and
    // `glad` they cheer.
    drawHero: () => [gordo(7, { mood: 'strain', eyes: 'wide', cheeks: '#ff4a3a' }), ...crowd('laugh')],
    // Five bands fly from the thrower towards the gourd, 0.75 apart from x -4 to -1. The sine
    // takes `i` in radians and makes the path uneven: band 1 is at about y 3.1, band 4 at about
    // 2.15. The turn changes with `i` too, so the bands seem to tumble.
    drawAction: () => [
      ...[0, 1, 2, 3, 4].map((i) =>
        loose([-4 + i * 0.75, 2.6 + Math.sin(i) * 0.6, 1.6], i, [60 - i * 10, 20 * i, 0]),
      ),
      labHelper(
        '#ff8a3d',
        { colour: '#c98a63', pose: 'throw', face: { mood: 'laugh' } },
        { at: [-3.9, -1.1, 1.4], turn: [0, 50, 0], size: 0.95 },
      ),
    ],
    bubbleTarget: [-2.6, 3, 1.6],
  },
  hurts: {
    counterValue: 1225,
    counterChange: -15,
    sticker: 'snip',
    // The bands that came off lie in front of the bench at two alternating heights, turned by 80
    // degrees so that they are almost flat.
    drawHero: () => [
      gordo(3, { mood: 'glad' }, 2),
      ...[0, 1, 2, 3].map((i) => loose([-1 - i * 0.9, -0.8 + (i % 2) * 0.5, 2], i, [80, 0, i * 20])),
      ...crowd('glad'),
    ],
    drawAction: () => scissors('#ff4b5c', 22, { at: [-2.1, 2.3, 1.5], turn: [0, 0, -82], size: 1.2 }),
    bubbleTarget: [-2.4, 2.8, 1.5],
  },
  strongest: {
    counterValue: 2310,
    counterChange: 50,
    isGood: true,
    sticker: 'golden',
    drawHero: () => [
      rays([1.4, 2.4, -1.4], 1),
      gordo(13, { mood: 'scared', eyes: 'wide', cheeks: '#ff2a2a' }, 2.15),
      ...crowd('scared'),
    ],
    // A turn of 90 degrees about x lays a ring level around the upright gourd. The upper one is
    // tilted by 6 degrees less, so the two don't look like copies.
    drawAction: () => [
      ring(gold(), 1.75, 0.34, { at: [1.4, 1.8, 0], turn: [90, 0, 0] }),
      ring(gold(), 1.72, 0.26, { at: [1.4, 2.5, 0], turn: [84, 4, 0] }),
    ],
    bubbleTarget: [0, 2.4, 1.4],
  },
};
