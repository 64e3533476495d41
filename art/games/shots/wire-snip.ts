import { figure, type FigureTraits } from '../../figure/figure.ts';
import { wireCutters } from '../../props/wireCutters.ts';
import { hand } from '../../props/hand.ts';
import { roundCorners, starOutline } from '../../props/shapes.ts';
import { flame } from '../../props/things.ts';
import { glass, gloss, glow } from '../../studio/paint.ts';
import { ball, box, group, type Point, post, slab } from '../../studio/solids.ts';
import { cellar, wiredBomb, light, tiedRabbit } from '../covers/wire-snip.ts';
import { heroes } from '../heroes.ts';
import { createGameCamera, type GameScreenshotScenes } from '../GameScreenshotScenes.ts';

const FLOOR = -1.1;
const BOMB: Point = [1.2, 0.5, 0.6];
/** The position of the flame on the bomb's fuse. */
const FLAME: Point = [3.5, 2.6, 0.6];
const moss = (traits: FigureTraits, at: Point = [-2.7, FLOOR, 1], turn: Point = [0, 34, 0]) =>
  figure({ ...heroes.moss, ...traits }, { at, turn, size: 1.2 });
const atWork: FigureTraits = {
  pose: 'push',
  stance: { leftHand: [0.1, 1.4, 1.1], rightHand: [0.8, 1.3, 0.9], bodyTurn: [8, 0, 0] },
};
const tool = (at: Point = [-0.3, 2, 2.2], turn: Point = [0, -6, 46]) =>
  wireCutters(gloss('#ff5a2f'), 17, { at, turn, size: 0.8 });
const burst = (at: Point, size: number) =>
  group(
    [
      slab(glow('#ff8a1f', 0.7), roundCorners(starOutline(10, 0.55), 0.06), 0.3),
      slab(glow('#fff3a8', 1), roundCorners(starOutline(9, 0.55), 0.06), 0.3, { at: [0, 0, 0.2], size: 0.6 }),
    ],
    { at, size },
  );

export const shots: GameScreenshotScenes = {
  view: createGameCamera([0.15, 0.26, 1], 22)(12, [0.3, 1.9, 0]),
  drawPlace: () => ({
    light,
    things: [...cellar([-4.6, 5.6, -1.6]), tiedRabbit([5.4, FLOOR + 0.1, -1.4], 0.95)],
  }),
  drawCounterIcon: () => group([flame({ at: [0, -1.2, 0], size: 2.3 })], { turn: [0, -10, 8] }),
  helps: {
    counterValue: 74,
    counterChange: 10,
    sticker: 'ice',
    drawHero: () => [
      wiredBomb({ at: BOMB, size: 1.2 }),
      moss({ ...atWork, face: { mood: 'glad', lookDirection: [0.8, 0.4] } }),
      tool(),
    ],
    drawAction: () => [
      box(glass('#8fdcff', 0.5), 1.9, 1.9, 1.5, { at: FLAME, turn: [0, 14, 8], edgeRadius: 0.3 }),
      ...[-0.6, 0.1, 0.7].map((x, i) =>
        ball('#ffffff', [0.5, 0.24, 0.6], { at: [FLAME[0] + x, FLAME[1] + 1 - (i % 2) * 0.06, FLAME[2]] }),
      ),
      ...[-0.5, 0.2, 0.6].map((x, i) =>
        post('#d8f4ff', 0.16, 0.03, 0.6 + (i % 2) * 0.3, {
          at: [FLAME[0] + x, FLAME[1] - 0.8, FLAME[2] + 0.4],
          turn: [180, 0, 0],
          edgeRadius: 0.03,
        }),
      ),
    ],
    bubbleTarget: FLAME,
  },
  hurts: {
    counterValue: 58,
    counterChange: -5,
    sticker: 'slap',
    drawHero: () => [
      wiredBomb({ at: BOMB, size: 1.2 }),
      moss({ pose: 'fall', face: { mood: 'dizzy' } }, [-1.7, FLOOR, 1.4], [0, 20, -14]),
      burst([-2.7, 2, 1.6], 1.1),
      tool([0.4, -0.8, 3.4], [-70, 0, 16]),
    ],
    drawAction: () => hand('#ff8fb8', '#7a3ff2', { at: [-3.8, 1.5, 2.2], turn: [0, 40, -24], size: 1.15 }),
  },
  strongest: {
    counterValue: 3,
    counterChange: -55,
    sticker: 'detonator',
    bubbleSide: 'right',
    drawHero: () => [
      wiredBomb({ at: BOMB, size: 1.2 }),
      burst([FLAME[0], FLAME[1], FLAME[2] + 0.3], 1.1),
      moss({ pose: 'cheer', face: { mood: 'scared' } }, [-2.4, FLOOR, 0], [0, 16, 0]),
    ],
    drawAction: { at: [-0.7, -0.1, 3], size: 0.85 },
  },
};
