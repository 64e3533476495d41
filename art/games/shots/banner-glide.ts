import { biplane } from '../../props/biplane.ts';
import { globe } from '../../props/globe.ts';
import { cloud } from '../../props/outdoors.ts';
import { puffs } from '../../props/puffs.ts';
import { cloudWithFace, stormCloud } from '../../props/weather.ts';
import { far } from '../../studio/bake.ts';
import { gold, matte, paint } from '../../studio/paint.ts';
import { box, group, pill, type Point, ring } from '../../studio/solids.ts';
import { FLAG_DESIGNS, pennants } from '../covers/banner-glide.ts';
import { fromSide, type Shots } from '../Shots.ts';

/** One of the flags that stand on the globe, with its pole. */
const flagOnPole = (i: number, at: Point, size = 1) => {
  const [colour, second, pattern] = FLAG_DESIGNS[i] ?? ['#e8333f', '#ffffff', 'rows'];
  return group(
    [
      pill('#ffffff', 0.16, 4.6, { at: [-1.5, -1.2, 0] }),
      box('#ffffff', 3.3, 2.4, 0.16, { at: [0, 0, 0], edgeRadius: 0.12 }),
      box(paint(matte(colour), { pattern, patternColour: second, patternSize: 0.72 }), 3, 2.1, 0.24, {
        edgeRadius: 0.08,
      }),
    ],
    { at, size },
  );
};
const flagBehind = (x: number, y: number) =>
  pennants(
    [0, 1, 2, 3, 4, 5, 6].map((i): Point => [x - i * 1.3, y + Math.sin(i * 0.9) * 0.4, -0.4]),
    0.95,
  );

export const shots: Shots = {
  view: fromSide(14, [0, 4, 0]),
  place: () => [
    globe(20, { at: [0, -9.2, -4], size: 11 }),
    far(cloud('g1', '#ffffff', { at: [-12, 6.4, -18], size: 1.9 })),
    far(cloud('g2', '#fff6d8', { at: [13, 7.4, -18], size: 1.9 })),
  ],
  countedToy: () => flagOnPole(0, [0.2, 0.5, 0]),
  helps: {
    count: 24,
    change: 1,
    sticker: 'tailwind',
    hero: () => [
      biplane(0, { at: [1.4, 3.4, 1], turn: [-6, 62, -6], size: 0.95 }),
      flagOnPole(1, [6.6, 3, -1]),
    ],
    action: () => [
      cloudWithFace(
        '#ffffff',
        { mood: 'happy', mouth: 'round' },
        { at: [-3.4, 3, 1.4], turn: [0, 30, 0], size: 1.25 },
      ),
      ...[0, 1, 2].map((i) =>
        pill('#ffffff', 0.13, 1.5 - i * 0.2, { at: [-1.2 + i * 0.1, 3.8 - i * 0.6, 1.8], turn: [0, 0, 90] }),
      ),
    ],
    bubbleTarget: [-3.4, 3.8, 1.4],
  },
  hurts: {
    count: 21,
    change: -3,
    sticker: 'storm',
    bubbleSide: 'right',
    hero: () => [
      biplane(0, { at: [-1.7, 3, 1.4], turn: [10, 50, 150], size: 0.95 }),
      puffs('s', '#6a628f', [-0.6, 3.4, 0.6], [1, 3.6, 0.6], 6),
      flagOnPole(4, [-7, 3, -1]),
    ],
    action: () => stormCloud('#5b5488', { at: [3, 2.7, 0.8], size: 1.5 }),
    bubbleTarget: [3, 3.6, 0.8],
  },
  strongest: {
    count: 54,
    change: 30,
    isGood: true,
    sticker: 'worldtour',
    hero: () => [biplane(10, { at: [2.2, 3.8, 2], turn: [-10, 50, -12], size: 1 }), flagBehind(0.2, 3.2)],
    action: () => [
      ring(gold(), 8, 0.34, { at: [0, -2.6, -1], turn: [14, 0, -6] }),
      ring(gold('#ffe27a'), 7, 0.2, { at: [0, -2.8, -1], turn: [14, 0, -6] }),
    ],
    bubbleTarget: [-1.2, 4, 0],
  },
};
