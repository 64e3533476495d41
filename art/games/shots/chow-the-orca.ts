/*
 * Shows Nibbs the shark in an underwater bay, first feasting, then struck, then caught by a
 * kraken. The bay comes from the cover's own builder and is extended with a distant orca, bubbles
 * and more fish. The shoal and shark helpers serve the scenes, while the kraken is assembled on
 * the spot from a head and four tentacles. Both hurts and strongest subtract from the 86 of helps,
 * leaving 52 and 0.
 */
import { tentacle } from '../../props/tentacle.ts';
import { nibbsTheShark, orca } from '../../props/orcaAndShark.ts';
import { fish } from '../../props/seaAnimals.ts';
import { puffs } from '../../props/puffs.ts';
import { face, type Mood } from '../../studio/face.ts';
import { gloss } from '../../studio/paint.ts';
import { ball, group, type Point } from '../../studio/solids.ts';
import { underwaterBay, bubbles } from '../covers/chow-the-orca.ts';
import { fromSide, type GameScreenshotScenes } from '../GameScreenshotScenes.ts';

const COLOURS = ['#ff7a4a', '#ff8ac4', '#5fe0b0', '#ffb52e'];
/**
 * Despite its name, seed is the list of fish as x, y and size, with nothing random. Depth and tilt
 * repeat every three fish and colour every four: the fifth has i = 4, so z = 1, tilt 0 and the
 * first colour again.
 */
const shoal = (seed: readonly (readonly [number, number, number])[], mood: Mood, turn = 0) =>
  seed.map(([x, y, size], i) =>
    fish(
      COLOURS[i % 4] ?? '',
      '#fff0d8',
      { mood },
      { at: [x, y, 0.6 + (i % 3) * 0.4], turn: [0, turn, (i % 3) * 6 - 6], size },
    ),
  );
const shark = (at: Point, turn: Point, mood: Mood, size = 0.95) =>
  nibbsTheShark({ mood, eyes: 'white' }, { at, turn, size });

export const shots: GameScreenshotScenes = {
  view: fromSide(15, [0, 4, 0]),
  drawPlace: () => {
    const place = underwaterBay();
    // The spreads keep the bay's other settings and its haze colour, and replace just the haze
    // distances and strength. The bay's own things have to be spread in as well, because the new
    // list would otherwise replace them.
    return {
      ...place,
      haze: { ...place.haze, from: 46, to: 110, most: 0.6 },
      things: [
        ...place.things,
        group([
          ...bubbles('b', 11, 10),
          orca({ eyes: 'white', lookDirection: [1, -0.4] }, 0.5, {
            at: [-9.4, 6.6, -7],
            turn: [0, 60, 0],
            size: 1.5,
          }),
          ...shoal(
            [
              [8.2, 7, 0.5],
              [9.6, 5.8, 0.42],
              [7.4, 1.4, 0.6],
            ],
            'calm',
          ),
        ]),
      ],
    };
  },
  drawCounterIcon: () => nibbsTheShark({ mood: 'glad', eyes: 'white' }, { turn: [6, 44, 0] }),
  helps: {
    counterValue: 86,
    counterChange: 25,
    sticker: 'feast',
    drawHero: () => shark([-1.9, 2.9, 1], [-2, 62, -6], 'laugh', 1.1),
    // The prey are turned by 180, opposite to the shoals in the background and in hurts, which use
    // the default of 0.
    drawAction: () => [
      fish('#ffc926', '#fff3a8', { mood: 'happy' }, { at: [4.6, 3.6, 1.4], turn: [0, 180, 4], size: 1 }),
      ...shoal(
        [
          [1.6, 3.4, 0.62],
          [2.7, 2.5, 0.56],
          [2.9, 4.3, 0.5],
          [1.7, 1.7, 0.5],
        ],
        'wow',
        180,
      ),
    ],
    bubbleTarget: [1.4, 4, 1],
  },
  hurts: {
    counterValue: 52,
    counterChange: -34,
    sticker: 'torpedo',
    bubbleSide: 'left',
    // The puffs sit between the spot given for drawAction at x = -2.6 and the shark at x = 2.8,
    // close to the shark's side, to mark the hit.
    drawHero: () => [
      shark([2.8, 2.8, 1], [0, 20, 34], 'wow'),
      puffs('t', '#d8f4ff', [0.9, 2.3, 1.4], [1.6, 2.8, 1.4], 6, { size: 0.9 }),
      ...shoal(
        [
          [4.4, 5, 0.5],
          [5, 3.4, 0.44],
          [4.6, 1.2, 0.5],
        ],
        'happy',
      ),
    ],
    drawAction: { at: [-2.6, 2.8, 1], turn: [0, 10, 4], size: 1.25 },
  },
  strongest: {
    counterValue: 0,
    counterChange: -86,
    sticker: 'kraken',
    bubbleSide: 'right',
    // At z = 2.2 the shark is wrapped by the kraken's arms: the first tentacle passes in front at
    // about z = 3.5, and the second arches above it at up to y = 4.9. Moving the shark means
    // moving those points too.
    drawHero: () => shark([1.6, 2.7, 2.2], [0, -10, 12], 'scared', 0.95),
    drawAction: () => {
      const RED = '#e0483f';
      // Built before the face, which takes this object as an argument. Both then go into one
      // group, so the face stays on the head.
      const head = group([ball(gloss(RED), [2.4, 2.6, 1.9])]);
      // The tentacles are outside the head's group, so their points are scene coordinates.
      // Shifting the head alone would detach them.
      return [
        group(
          [
            head,
            face(head, {
              mood: 'angry',
              eyes: 'white',
              mouth: 'none',
              size: 2.1,
              eyesCentre: [0, 0],
              cheeks: false,
            }),
          ],
          {
            at: [-2, 2.6, -0.6],
          },
        ),
        tentacle(
          RED,
          [
            [-0.6, 1.4, 0.6],
            [1, 0.9, 2],
            [3.6, 1.8, 3.2],
            [2.6, 3.1, 3.5],
            [0.6, 2.7, 3.4],
          ],
          0.5,
        ),
        tentacle(
          RED,
          [
            [-0.4, 3.4, 0],
            [1.6, 4.9, 0.6],
            [4, 4.7, 1.4],
            [4.4, 3.6, 1.8],
          ],
          0.46,
        ),
        tentacle(
          RED,
          [
            [-3.6, 1.2, 0],
            [-5.6, 0.4, 0.6],
            [-6, 2, 1],
          ],
          0.46,
        ),
        tentacle(
          RED,
          [
            [-2, 0.4, 0],
            [-2.4, -1.2, 1],
            [-0.8, -1.4, 1.6],
          ],
          0.46,
        ),
      ];
    },
    bubbleTarget: [-0.6, 4, 0.8],
  },
};
