import { blast, flungThings } from '../../props/blast.ts';
import { dynamite } from '../../props/dynamite.ts';
import { jellyCube } from '../../props/jellyCube.ts';
import type { Face } from '../../studio/face.ts';
import { paint } from '../../studio/paint.ts';
import { ball, group, type Point } from '../../studio/solids.ts';
import { smallCubes, table, glassTank } from '../covers/cube-meld.ts';
import { createGameCamera, type GameScreenshotScenes } from '../GameScreenshotScenes.ts';

const [GREEN, PURPLE, BLUE, RED] = ['#7ddb2b', '#9b4dff', '#2f9bff', '#ff4d6d'];
const wobb = (faceTraits: Face, at: Point, size: Point, tilt = 0) =>
  jellyCube(GREEN, faceTraits, { at, size, turn: [0, 6, tilt] });
/** Jelly that has hit the glass and sticks to it. */
const splat = (colour: string, at: Point, size: number) => {
  const jelly = paint(colour, { roughness: 0.12, lacquer: 1, glow: 0.12 });
  return group(
    [
      ball(jelly, [1, 0.85, 0.24]),
      ...[0.4, 1.5, 2.6, 3.5, 4.6, 5.6].map((turn, i) =>
        ball(jelly, 0.3 + (i % 3) * 0.08, {
          at: [Math.cos(turn) * 1.05, Math.sin(turn) * 0.95, 0],
          size: [1, 1, 0.5],
        }),
      ),
      ball(jelly, [0.2, 0.8, 0.16], { at: [0.3, -1.2, 0] }),
    ],
    { at, size },
  );
};

export const shots: GameScreenshotScenes = {
  view: createGameCamera([0, 0.2, 1], 20)(13, [0, 2.7, 0]),
  drawPlace: () => [
    ...table(),
    glassTank(9.6, 6.8),
    ...smallCubes([
      [RED, [-8.6, 0.1, -4], 2.8],
      [BLUE, [-8.2, 2.5, -4], 2],
      [PURPLE, [8.8, 0.4, -4], 3.4],
      [GREEN, [10.4, -0.4, 0], 1.8],
    ]),
  ],
  drawCounterIcon: () => jellyCube(GREEN, { mood: 'happy' }, { turn: [14, -24, 0] }),
  helps: {
    counterValue: 84,
    counterChange: 20,
    sticker: 'blockbig',
    drawHero: () => [
      wobb({ mood: 'laugh' }, [-2, 0.9, 0], [4.2, 3.6, 3.2], 1),
      ...smallCubes([
        [RED, [-3.6, 3.3, 0.2], 1.1],
        [BLUE, [-1.4, 3.5, 0.1], 1.5],
      ]),
    ],
    drawAction: () =>
      group(
        smallCubes([
          [PURPLE, [1.1, -0.15, 0.8], 1.4],
          [PURPLE, [2.6, -0.15, 0.4], 1.5],
          [PURPLE, [3.9, -0.2, 0.9], 1.3],
          [PURPLE, [1.7, 1.25, 0.4], 1.4],
          [PURPLE, [3.3, 1.3, 0.4], 1.4],
          [PURPLE, [2.4, 3, 0.6], 1.3],
          [PURPLE, [3.8, 3.9, 0.2], 1.2],
          [PURPLE, [1.6, 4.7, 0.4], 1.25],
          [PURPLE, [3.1, 5.7, 0.6], 1.2],
        ]),
      ),
  },
  hurts: {
    counterValue: 59,
    counterChange: -5,
    sticker: 'tntmed',
    drawHero: () => [
      wobb({ mood: 'scared', lookDirection: [1, 0.2] }, [-2.2, 0.9, 0], [4, 3.6, 3.2], 5),
      ...smallCubes([[BLUE, [3.9, -0.2, 0.2], 1.4]]),
      jellyCube(RED, { mood: 'scared' }, { at: [-2.8, 3.5, 0.2], turn: [0, 0, 12], size: 1.3 }),
      flungThings(
        'j',
        6,
        2.6,
        (i) => jellyCube([PURPLE, BLUE, RED][i % 3] ?? '', { mood: 'wow' }, { size: 0.85 }),
        {
          at: [2.2, 1.8, -1],
        },
      ),
    ],
    drawAction: () => [
      blast('#fff1dc', { at: [2, 1.3, 1.4], size: 0.95 }),
      dynamite(1, { at: [0.9, 4.9, 1], turn: [0, 0, 24], size: 0.8 }),
      dynamite(1, { at: [3.4, 5.2, 1], turn: [0, 0, -30], size: 0.8 }),
    ],
    bubbleTarget: [2, 1.8, 1.4],
  },
  strongest: {
    counterValue: 1,
    counterChange: -100,
    sticker: 'tntbig',
    drawHero: () => [
      wobb({ mood: 'dizzy' }, [0.1, -0.15, 3], [1.6, 1.4, 1.4], 6),
      splat(PURPLE ?? '', [-3.4, 1, 2.1], 1.1),
      splat(BLUE ?? '', [3.5, 3.7, 2.1], 0.9),
      splat(GREEN ?? '', [3.4, 0.4, 2.1], 1),
      splat(RED ?? '', [-3.7, 4, -1.6], 0.9),
      flungThings('k', 9, 4.2, (i) => jellyCube([GREEN, PURPLE, BLUE][i % 3] ?? '', false, { size: 0.6 }), {
        at: [0, 2.8, 0.6],
      }),
    ],
    drawAction: () => blast('#ffe0b8', { at: [0, 2.7, 0.6], size: 1.55 }),
  },
};
