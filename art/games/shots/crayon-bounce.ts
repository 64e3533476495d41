import { figure, type FigureTraits } from '../../figure/figure.ts';
import { jetpack } from '../../props/jetpack.ts';
import { puffs, splash } from '../../props/puffs.ts';
import { matte } from '../../studio/paint.ts';
import { group, type Point, tube } from '../../studio/solids.ts';
import { angrySun, lyingCrayon, squaredPage, scribble, shark } from '../covers/crayon-bounce.ts';
import { heroes } from '../heroes.ts';
import { fromSide, type GameScreenshotScenes } from '../GameScreenshotScenes.ts';

const scribb = (at: Point, turn: Point, traits: FigureTraits) =>
  figure({ ...heroes.scribb, pose: 'jump', ...traits }, { at, turn, size: 1.02 });
const sea = () =>
  [0, 1, 2].map((row) =>
    tube(
      matte(['#3d8bff', '#6fb0ff', '#2f6fe0'][row] ?? ''),
      Array.from({ length: 30 }, (_, i): Point => [
        i - 14.5,
        -3.6 + row * 0.5 + Math.sin(i * 1.6 + row) * 0.24,
        1 - row * 0.5,
      ]),
      0.34,
      { flat: 0.6 },
    ),
  );

export const shots: GameScreenshotScenes = {
  view: fromSide(15, [0, 3, 0]),
  drawPlace: () => [
    squaredPage(),
    angrySun([8.6, 8.4, -2.4], 1.3),
    lyingCrayon('#3d8bff', [-5.6, 4.9, -0.6], 6),
    lyingCrayon('#ff8ad1', [5.4, 4.6, -0.6], -6),
    lyingCrayon('#ffc21f', [-6.6, -0.8, -0.2], -4),
    lyingCrayon('#a35cff', [6.6, -0.6, -0.2], 4),
    lyingCrayon('#ff8a1f', [9, 1.9, -0.6], 8),
    scribble('#3fc25a', [-9.4, 7.6, -3.6], 0.9),
  ],
  drawCounterIcon: () => lyingCrayon('#ff4f4f', [0, 0, 0], 24),
  helps: {
    counterValue: 164,
    counterChange: 40,
    sticker: 'jetpack',
    drawHero: () => [
      scribb([0.9, 1.6, 0.8], [0, 16, -6], { pose: 'fly', face: { mood: 'laugh' } }),
      lyingCrayon('#ff4f4f', [0.4, -1.8, 0.4], -3),
    ],
    drawAction: () => [
      jetpack('#ff3b4a', undefined, { at: [0.5, 2.4, 0.1], turn: [0, 16, -6], size: 0.85 }),
      puffs('j', '#ffffff', [0, 0.4, 0.6], [-0.4, -1.4, 0.8], 7),
    ],
    bubbleTarget: [0, 2.8, 0.4],
  },
  hurts: {
    counterValue: 104,
    counterChange: -20,
    sticker: 'down_draft',
    drawHero: () => [
      ...sea(),
      scribb([1.8, 2.5, 0.8], [0, 0, 24], {
        pose: 'fall',
        face: { mood: 'scared', lookDirection: [-0.6, -1] },
      }),
      splash('s', '#8fc4ff', 1.5, { at: [0.4, -2, 1] }),
    ],
    drawAction: () => shark([0.3, 0.2, 1], 1.75),
    bubbleTarget: [-0.6, 1.4, 1.4],
  },
  strongest: {
    counterValue: 0,
    counterChange: -124,
    sticker: 'eraser',
    drawHero: () => [
      scribb([2.6, -0.6, 1.4], [0, -10, 20], {
        pose: 'fall',
        face: { mood: 'wow', lookDirection: [-1, 0.4] },
      }),
      puffs('e', '#8a7f78', [0.4, 0.4, 1], [4, -0.6, 1], 8, { size: 0.7 }),
    ],
    drawAction: () => group([angrySun([0, 0, 0], 2.5)], { at: [-0.9, 2.5, 0.4] }),
    bubbleTarget: [-1.6, 3.8, 0.8],
  },
};
