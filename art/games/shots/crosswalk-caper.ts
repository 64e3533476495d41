import { figure, type FigureTraits } from '../../figure/figure.ts';
import { bird } from '../../props/bird.ts';
import { blast } from '../../props/blast.ts';
import { bush, pool, railTrack, tree } from '../../props/outdoors.ts';
import { puffs } from '../../props/puffs.ts';
import { car } from '../../props/things.ts';
import { gloss, matte } from '../../studio/paint.ts';
import { box, group, pill, type Point } from '../../studio/solids.ts';
import { bus, grassStrip } from '../covers/crosswalk-caper.ts';
import { heroes } from '../heroes.ts';
import { fromCorner, type GameScreenshotScenes } from '../GameScreenshotScenes.ts';

const hopper = (at: Point, turn: Point, traits: FigureTraits) =>
  figure({ ...heroes.hopper, ...traits }, { at, turn, size: 1.05 });
const road = (z: number) => [
  box(matte('#59627a'), 60, 0.8, 3.2, { at: [0, -0.42, z], edgeRadius: 0.06 }),
  ...Array.from({ length: 12 }, (_, i) =>
    box('#ffffff', 1.3, 0.06, 0.2, { at: [i * 3 - 17, 0.01, z], edgeRadius: 0.02 }),
  ),
];

export const shots: GameScreenshotScenes = {
  view: fromCorner(14, [0, 2.9, 0]),
  drawPlace: () => [
    grassStrip(6.4, 3.2),
    grassStrip(9.6, 3.2, '#7ccf3a'),
    grassStrip(14, 6),
    ...road(3.2),
    grassStrip(0, 3.2, '#7ccf3a'),
    ...road(-3.2),
    grassStrip(-6.4, 3.2),
    group([railTrack(60)], { at: [0, 0, -6.4], turn: [0, 90, 0], size: [1, 1, 1] }),
    pool('#2fa8e8', 60, 3.2, { at: [0, -0.2, -9.6] }),
    ...[-9, -3, 4].map((x) => pill(matte('#a8693a'), 0.6, 3.6, { at: [x, -0.1, -9.6], turn: [0, 0, 90] })),
    grassStrip(-12.8, 3.2, '#7ccf3a'),
    grassStrip(-19, 9),
    tree('round', '#3fae46', { at: [-6.4, 0, 0], size: 0.95 }),
    tree('apple', '#3fae46', { at: [6.4, 0, 0], size: 0.95 }),
    bush('#5fc24a', { at: [-3, 0, 6.6] }),
    tree('round', '#3fae46', { at: [-8, 0, -12.8], size: 1.1 }),
    tree('pine', '#2f9a4a', { at: [2, 0, -12.8], size: 1.1 }),
    car('#2f8bff', 'car', { at: [-8.4, 0, 3.2], size: 0.95 }),
    car('#ff8a1f', 'van', { at: [7.6, 0, -3.2], turn: [0, 180, 0], size: 0.95 }),
  ],
  drawCounterIcon: () =>
    group(
      [
        box(matte('#8bd53f'), 3, 0.7, 1, { at: [0, 0, -1] }),
        box(matte('#59627a'), 3, 0.7, 1),
        box(matte('#8bd53f'), 3, 0.7, 1, { at: [0, 0, 1] }),
      ],
      {
        turn: [34, -34, 0],
      },
    ),
  helps: {
    counterValue: 64,
    counterChange: 20,
    sticker: 'bird',
    drawHero: () => [
      hopper([0.6, 1.1, 0.6], [0, 30, 12], { pose: 'fall', face: { mood: 'laugh' } }),
      bus({ at: [1.4, 0, 3.2], turn: [0, 90, 0], size: 0.8 }),
    ],
    drawAction: () =>
      bird(
        '#8a5230',
        { headColour: '#fff6e8', hasClaws: true, wingDegrees: 40, face: { mood: 'happy', eyeSize: 1.2 } },
        { at: [0.5, 5.1, 0.4], turn: [0, 38, -8], size: 1 },
      ),
    bubbleTarget: [-0.4, 4.6, 0.6],
  },
  hurts: {
    counterValue: 38,
    counterChange: -6,
    sticker: 'train',
    drawHero: () => [
      hopper([1.9, 1.4, 3.2], [0, 30, -50], { pose: 'fall', face: { mood: 'wow' } }),
      puffs('t', '#ffffff', [1, 0.4, 1.4], [2.6, 0.8, 2.6], 6),
    ],
    drawAction: () =>
      group([
        group([railTrack(60)], { at: [0, 0.02, 0], turn: [0, 90, 0] }),
        ...[0, 1, 2].map((i) =>
          group(
            [
              box(gloss('#ff3d4f'), 4.6, 2.5, 2.4, { at: [0, 1.7, 0], edgeRadius: 0.5 }),
              box(gloss('#8fe0ff'), 3.4, 0.8, 2.46, { at: [0, 2.1, 0], edgeRadius: 0.1 }),
              box('#ffffff', 4.62, 0.3, 2.46, { at: [0, 1.1, 0], edgeRadius: 0.05 }),
            ],
            { at: [-1.4 - i * 4.8, 0, 0] },
          ),
        ),
      ]),
    bubbleTarget: [-1, 2.6, 1],
  },
  strongest: {
    counterValue: 0,
    counterChange: -38,
    sticker: 'meteor',
    drawHero: () =>
      hopper([4, 0, 3.4], [0, 30, 0], { pose: 'shrug', face: { mood: 'scared', lookDirection: [-1, 0.4] } }),
    drawAction: () => blast('#8a6a5a', { at: [-1, 1.8, 0.8], turn: [0, 38, 0], size: 1.5 }),
  },
};
