/*
 * Describes one wide picture as data: a file, a size and a draw function that returns the visible
 * area, the camera, the light and the things to show. Four figures on the left share one turn, and
 * the larger one on the right is turned the opposite way. A row of pink balls fills the lower
 * edge.
 */
import { audience } from '../figure/audience.ts';
import { figure, type FigureTraits } from '../figure/figure.ts';
import { crown } from '../props/treasures.ts';
import { createRandom } from '../studio/random.ts';
import { gloss, gold, matte } from '../studio/paint.ts';
import type { Pictures } from '../studio/shot.ts';
import { ball, type Point } from '../studio/solids.ts';

/**
 * The turn is fixed here so that these figures all face the same way. The streamer needs another
 * turn and calls `figure` directly.
 */
const viewer = (traits: FigureTraits, at: Point, size = 1) => figure(traits, { at, turn: [0, 13, 0], size });

/**
 * The figures on the poster: the viewers and the streamer. One viewer holds a crown towards the picture of
 * the stream.
 */
export const pictures: Pictures = {
  viewers: {
    file: 'art/poster/crowd.webp',
    size: [1800, 700],
    draw: () => {
      // Created inside `draw`, so each call starts with a new generator. Each ball takes its
      // radius, height and depth from it, in this order.
      const random = createRandom('crowd');
      // The frame is 18 by 7 units, the same shape as 1800 by 700. The balls run from x = -10 to
      // 10, past both edges.
      return {
        frame: { from: [-9, -1], to: [9, 6] },
        view: { from: [0, 2.5, 34], at: [0, 2.5, 0] },
        light: {
          sun: [0.2, 0.45, 1],
          sunColour: '#ffe6cc',
          sky: '#d8c4ff',
          ground: '#ff9ab0',
          rim: '#ffb25e',
          rimPower: 2,
        },
        things: [
          viewer({ ...audience.frog, pose: 'cheer' }, [-7.1, -0.9, -0.6]),
          viewer({ ...audience.bear, pose: 'wave' }, [-5, -1.6, 0.4]),
          viewer({ ...audience.kai, topColour: '#3d7bff', pose: 'cheer' }, [-3, -1.5, -0.3]),
          viewer(
            {
              ...audience.fox,
              face: { mood: 'laugh' },
              stance: { rightHand: [1.5, 2.3, 0.4] },
              holds: {
                rightHand: crown(gold('#ffd34d'), gloss('#ff3d6e'), {
                  at: [0.05, 0.4, 0.1],
                  turn: [14, 0, -20],
                  size: 0.85,
                }),
              },
            },
            [-0.6, -1.6, 0.4],
            1.2,
          ),
          figure(
            {
              ...audience.mia,
              topColour: '#ff6fa8',
              pose: 'cheer',
              wears: 'headset',
              wearsColour: '#2ee6a6',
            },
            { at: [6, -1.7, 1], turn: [0, -14, 0], size: 1.15 },
          ),
          ...Array.from({ length: 26 }, (_, i) =>
            ball(matte(i % 3 ? '#ffd9ec' : '#ffc4de'), random(1, 1.7), {
              at: [(i - 12.5) * 0.8, random(-1.7, -1.3), random(0, 2)],
            }),
          ),
        ],
      };
    },
  },
};
