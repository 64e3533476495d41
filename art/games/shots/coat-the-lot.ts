import { figure, type FigureTraits } from '../../figure/figure.ts';
import { bush, tree } from '../../props/outdoors.ts';
import { CORAL, paintRoller } from '../../props/paintRoller.ts';
import { roundCorners, starOutline } from '../../props/shapes.ts';
import { bucket } from '../../props/tools.ts';
import { cloudWithFace } from '../../props/weather.ts';
import { drop } from '../../props/shapes.ts';
import { gloss, matte } from '../../studio/paint.ts';
import { ball, box, group, pill, type Point, ring, slab, tube } from '../../studio/solids.ts';
import { heroes } from '../heroes.ts';
import { fromSide, type GameScreenshotScenes } from '../GameScreenshotScenes.ts';

const PAINT = gloss(CORAL);
/** One stroke of the paint roller, from the ground up to the height `top`. */
const stroke = (x: number, top: number) =>
  pill(PAINT, 1.5, top + 0.6, { at: [x, top / 2 - 0.4, 0], size: [1, 1, 0.14] });
const painted = () => [stroke(-7, 8.6), stroke(-4.3, 8), stroke(-1.6, 8.4), stroke(1, 5)];
const nose = (x: number, y: number, length: number, colour = PAINT) =>
  pill(colour, 0.16, length, { at: [x, y - length / 2, 0.3] });
/** The platform on its ropes, with Pia on it. */
const pia = (x: number, traits: FigureTraits, turn: number) =>
  group(
    [
      ...[-1.9, 1.9].map((side) => pill(matte('#f4e6cc'), 0.09, 14, { at: [side, 7, 0] })),
      box(matte('#d99a55'), 4.4, 0.35, 1.4, { edgeRadius: 0.12 }),
      bucket('#2f8bff', CORAL, { at: [-1.5, 0.6, 0.1], size: 0.72 }),
      figure({ ...heroes.pia, ...traits }, { at: [0.3, 0.18, 0], turn: [0, turn, 0] }),
    ],
    { at: [x, 0.8, 2.2] },
  );
const painting: FigureTraits = {
  stance: { leftHand: [-0.5, 2.5, 0.5], rightHand: [0.3, 2.15, 0.7], headTurn: [-14, 0, 0] },
};

export const shots: GameScreenshotScenes = {
  view: fromSide(15, [0, 6, 0]),
  drawPlace: () => [
    box(matte('#7ccf6a'), 70, 1, 30, { at: [0, -1.5, 0] }),
    tree('round', '#4fae5a', { at: [-11.6, -1, -1], size: 2.2 }),
    bush('#5fc06a', { at: [10.6, -1, 1], size: 1.8 }),
    box(matte('#a9b0bd'), 18, 16, 2, { at: [0, 7, -1.05], edgeRadius: 0.14 }),
    ...[-6, 6].flatMap((x) => [
      box('#ffffff', 2.7, 3, 0.5, { at: [x, 9.6, 0.1], edgeRadius: 0.14 }),
      box(gloss('#8fdcff'), 2.1, 2.4, 0.6, { at: [x, 9.6, 0.1], edgeRadius: 0.1 }),
      box('#ffffff', 0.2, 2.4, 0.7, { at: [x, 9.6, 0.1], edgeRadius: 0.06 }),
    ]),
  ],
  drawCounterIcon: () =>
    group(
      [
        box(matte('#a9b0bd'), 2.4, 2.4, 0.7, { edgeRadius: 0.3 }),
        tube(
          PAINT,
          [
            [-0.9, -0.5, 0.4],
            [0.9, 0.5, 0.4],
          ],
          0.5,
          { flat: 0.3 },
        ),
      ],
      {
        turn: [10, -26, 0],
      },
    ),
  helps: {
    counterValue: 8000,
    counterChange: -2000,
    sticker: 'balloon',
    bubbleSide: 'right',
    drawHero: () => [
      ...painted(),
      paintRoller({ at: [-1.3, 6.2, 1.3], size: 0.95 }),
      pia(-1.6, { ...painting, face: { mood: 'happy' } }, 170),
    ],
    drawAction: () => [
      slab(PAINT, roundCorners(starOutline(11, 0.6), 0.12), 0.5, {
        at: [3.8, 4.2, 0.2],
        size: [2.9, 2.7, 1],
      }),
      ball(PAINT, [1.7, 1.6, 0.5], { at: [3.8, 4.2, 0.4] }),
      nose(3, 2.6, 1.6),
      nose(4.4, 2.4, 2.2),
      ...(
        [
          [1.6, 6.6, 0.36],
          [6.4, 6.2, 0.42],
          [6.7, 2.9, 0.3],
          [5.2, 7.2, 0.28],
        ] as const
      ).map(([x, y, size]) => ball(PAINT, size, { at: [x, y, 0.8] })),
    ],
  },
  hurts: {
    counterValue: 20_000,
    counterChange: 10_000,
    sticker: 'graffiti',
    drawHero: () => [
      ...painted(),
      paintRoller({ at: [4.9, 3.4, 2.6], turn: [0, 0, -24], size: 0.9 }),
      pia(3.2, { pose: 'shrug', face: { mood: 'wow', lookDirection: [-1, 0.3] } }, -24),
    ],
    drawAction: () => {
      const spray = gloss('#6a4bd8');
      return group(
        [
          ring(spray, 2.3, 0.24),
          ...[-0.8, 0.8].flatMap((x) => [
            ball('#ffffff', [0.62, 0.72, 0.2], { at: [x, 0.6, 0] }),
            ball('#2b2440', [0.26, 0.3, 0.16], { at: [x * 0.75, 0.5, 0.2] }),
          ]),
          tube(
            spray,
            [
              [-1.3, -0.5, 0.1],
              [0, -1.1, 0.1],
              [1.3, -0.4, 0.1],
            ],
            0.2,
          ),
          pill(gloss('#ffcf33'), 0.42, 1.5, { at: [0.35, -1.5, 0.2], size: [1, 1, 0.4] }),
          ...[-1, 0, 1].map((x) =>
            tube(
              spray,
              [
                [x * 0.7, 2.1, 0.1],
                [x * 1.1, 2.9, 0.1],
              ],
              0.2,
            ),
          ),
        ],
        { at: [-2.6, 4.1, 0.4], turn: [0, 0, 8] },
      );
    },
  },
  strongest: {
    counterValue: 50_000,
    counterChange: 30_000,
    sticker: 'washout',
    drawHero: () => [
      pia(-0.2, { pose: 'shrug', face: { mood: 'sad' } }, 10),
      ball(PAINT, [6, 0.3, 1.6], { at: [0, -0.95, 2.4] }),
      ...[-4.4, -3.1, 2.9, 4.2].map((x, i) => nose(x, 4 - (i % 2), 4)),
    ],
    drawAction: () => [
      cloudWithFace('#8f9ccc', { mood: 'angry' }, { at: [2.9, 5.6, 2.6], size: 1.5 }),
      ...Array.from({ length: 13 }, (_, i) =>
        drop(gloss('#2f9bff'), {
          at: [-4 + i * 0.75, 1 + ((i * 37) % 11) * 0.36, 3.4] as Point,
          turn: [0, 0, -12],
          size: 0.36,
        }),
      ),
    ],
    bubbleTarget: [2.4, 5.8, 2.6],
  },
};
