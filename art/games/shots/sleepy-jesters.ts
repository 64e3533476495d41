import { figure, type FigureTraits } from '../../figure/figure.ts';
import { jester } from '../../props/jester.ts';
import { drum } from '../../props/tools.ts';
import { balloon } from '../../props/treasures.ts';
import { glass, gloss, glow, gold, matte } from '../../studio/paint.ts';
import { ball, box, group, pill, type Point, ring, tube } from '../../studio/solids.ts';
import { lantern, light, snoreRings, circusTent } from '../covers/sleepy-jesters.ts';
import { heroes } from '../heroes.ts';
import { fromSide, type GameScreenshotScenes } from '../GameScreenshotScenes.ts';

/** The jesters' colours. None is that of Nico's cap. */
const SUIT_COLOURS = [
  ['#7a4bd8', '#ffb52e'],
  ['#ff4b6a', '#ffd23f'],
  ['#3f7fe8', '#ffc0d0'],
] as const;
/** The positions of the sleeping jesters. They form a hill with the drum on top. */
const SLEEPER_POSITIONS: readonly (readonly [x: number, y: number, z: number])[] = [
  [0.3, 1.05, 0.6],
  [5, 1.05, 0.4],
  [-4.5, 1.05, 0.2],
  [9.6, 1.05, 0],
  [-9.2, 1.05, 0],
  [4.6, 3.2, -0.6],
  [9.4, 3.2, -0.8],
];
const sleepers = (isAwake: (i: number) => boolean) =>
  SLEEPER_POSITIONS.flatMap(([x, y, z], i) => {
    const [left, right] = SUIT_COLOURS[i % 3] ?? SUIT_COLOURS[0];
    return [
      group([jester(left, right, { at: [0, -1.7, 0] }, isAwake(i) ? 'wow' : 'sleepy')], {
        at: [x, y, z],
        turn: [-8, 0, 78],
        size: 1.25,
      }),
      ...(isAwake(i)
        ? []
        : [
            ball(glass('#eaf8ff', 0.6), 0.45, { at: [x - 0.3, y + 0.3, z + 1.9] }),
            snoreRings([x - 0.9, y + 1.5, z + 1], 0.8),
          ]),
    ];
  });
const nico = (at: Point, turn: Point, traits: FigureTraits) =>
  figure({ ...heroes.nico, holds: { rightHand: lantern }, ...traits }, { at, turn, size: 1.1 });
const goal = () => drum('#ff4b6a', { at: [4.1, 5.2, -0.4], turn: [14, 0, -4], size: 1.2 });

export const shots: GameScreenshotScenes = {
  view: fromSide(12.5, [0, 3.9, 0]),
  drawPlace: () => ({
    light,
    sky: ['#2a1650', '#5a1f5c', '#a52f55'],
    haze: { colour: '#a52f55', from: 60, to: 200, most: 0.3 },
    things: [
      group([circusTent()], { at: [0, 2, -2], size: 1.3 }),
      box(matte('#b8864a'), 70, 3, 14, { at: [0, -1.6, 0], edgeRadius: 0.3 }),
    ],
  }),
  drawCounterIcon: () => group([drum('#ff4b6a')], { turn: [16, -20, 0] }),
  helps: {
    counterValue: 7,
    sticker: 'balloon',
    drawHero: () => [
      ...sleepers(() => false),
      goal(),
      nico([0.9, 2.9, 1.4], [0, 24, -8], {
        pose: 'cheer',
        holds: { leftHand: lantern },
        face: { mood: 'laugh' },
      }),
    ],
    drawAction: () => [
      balloon('#ff4b6a', { at: [2.8, 7, 0.9], size: 1.05 }),
      tube(
        '#ffffff',
        [
          [2.7, 5.9, 0.9],
          [2.5, 5.3, 1],
        ],
        0.06,
      ),
    ],
    bubbleTarget: [1, 5.4, 1.4],
  },
  hurts: {
    counterValue: 6,
    counterChange: -1,
    sticker: 'push',
    drawHero: () => [
      ...sleepers((i) => i === 0),
      goal(),
      nico([1.5, 3, 1.6], [0, -6, -48], { pose: 'fall', face: { mood: 'scared' } }),
    ],
    drawAction: () =>
      group(
        [
          box(gloss('#ffffff'), 1.2, 1.5, 0.8, { edgeRadius: 0.34 }),
          ...[-0.5, -0.16, 0.18, 0.52].map((y) =>
            pill(gloss('#ffffff'), 0.2, 1.2, { at: [0.9, y, 0], turn: [0, 0, 90] }),
          ),
          pill(gloss('#ffffff'), 0.22, 1, { at: [0.2, 0.95, 0.1], turn: [0, 0, -30] }),
          ball(gold(), [0.5, 0.9, 0.6], { at: [-0.9, 0, 0] }),
          pill(matte('#7a4bd8'), 0.5, 9, { at: [-5.2, 0, 0], turn: [0, 0, 90] }),
        ],
        { at: [-1.3, 3.9, 1.6], turn: [0, 0, -4], size: 1.1 },
      ),
    bubbleTarget: [-1.6, 4.4, 1.6],
  },
  strongest: {
    counterValue: 0,
    counterChange: -7,
    sticker: 'reset',
    drawHero: () => [
      ...sleepers(() => true),
      nico([0.4, 2.9, 1.6], [0, -8, 12], { pose: 'fall', face: { mood: 'scared' } }),
    ],
    drawAction: () => [
      goal(),
      ...[1.9, 2.6, 3.3].map((size) =>
        ring(glow('#ffe27a', 0.5), size, 0.11, { at: [4.1, 5.2, -0.8], arc: 110, turn: [0, 0, 75] }),
      ),
    ],
    bubbleTarget: [3.2, 5.4, 0],
  },
};
