import { figure, type FigureTraits, headOf } from '../../figure/figure.ts';
import { framedPortrait, INK, portrait } from '../../props/portrait.ts';
import { glow, gold, matte, metal } from '../../studio/paint.ts';
import { ball, box, group, pill, type Point } from '../../studio/solids.ts';
import { pen, artStudio } from '../covers/plotter-pal.ts';
import { heroes } from '../heroes.ts';
import { fromSide, type GameScreenshotScenes } from '../GameScreenshotScenes.ts';

const dotty = (at: Point, turn: number, traits: FigureTraits) =>
  figure(
    {
      ...heroes.dotty,
      stance: { rightHand: [1.9, 1.9, 0.35], leftHand: [-0.95, 0.9, 0.4], headTurn: [0, 10, 6] },
      holds: { rightHand: group([pen], { turn: [-30, 0, -62], at: [0.4, 0, 0.1] }) },
      ...traits,
    },
    { at, turn: [0, turn, 0] },
  );
const sheet = (style: number, ink: string, at: Point, size = 1) =>
  group(
    [
      box(matte('#fffdf6'), 4, 4.4, 0.24, { edgeRadius: 0.08 }),
      portrait(style, ink, { at: [0, 0, 0.2], size: 1.35 }),
    ],
    { at, size },
  );

export const shots: GameScreenshotScenes = {
  view: fromSide(15, [0, 4.2, 0]),
  drawPlace: () => [
    group(artStudio(), { size: 1.2 }),
    ...[-9.6, -6.6, 6.6, 9.6].flatMap((x, i) => [
      framedPortrait(i, { at: [x, 6.6 - (i % 2) * 0.4, -5.4], size: 0.85 }),
      framedPortrait((i + 2) % 5, { at: [x, 3.4 - (i % 2) * 0.4, -5.4], size: 0.75 }),
    ]),
  ],
  drawCounterIcon: () => framedPortrait(1),
  helps: {
    counterValue: 42,
    counterChange: 1,
    sticker: 'portrait',
    drawHero: () => [dotty([-2.8, -1.1, 1], 14, { face: { mood: 'glad', lookDirection: [1, 0.2] } })],
    drawAction: () => [
      ...[-1, 1].map((side) =>
        pill(matte('#a8744a'), 0.16, 7, { at: [2.2 + side * 1.6, 1.6, -0.6], turn: [6, 0, side * 7] }),
      ),
      sheet(1, INK, [2.2, 2.7, 0]),
    ],
    bubbleTarget: [1.4, 4, 0.3],
  },
  hurts: {
    counterValue: 43,
    counterChange: 1,
    isGood: true,
    sticker: 'gantry',
    drawHero: () =>
      dotty([3.6, -1.1, 1.6], -16, { pose: 'cheer', holds: {}, stance: {}, face: { mood: 'wow' } }),
    drawAction: () => [
      sheet(3, '#ff5f5f', [-1, 2.7, -1.4], 1.35),
      ...[5.9, -0.7].map((y) =>
        box(metal('#8f9ab8'), 10, 0.34, 0.5, { at: [-0.6, y, -0.8], edgeRadius: 0.1 }),
      ),
      box(metal('#c2cadd'), 0.5, 6.8, 0.5, { at: [2.2, 2.6, -0.4], edgeRadius: 0.1 }),
      box(metal('#c2cadd'), 1.6, 0.34, 0.34, { at: [1.4, 2.4, 0], edgeRadius: 0.1 }),
      group([pen], { at: [0.6, 2.5, 0.4], turn: [60, 0, 30], size: 1.9 }),
    ],
    bubbleTarget: [-1.4, 4.4, -0.8],
  },
  strongest: {
    counterValue: 60,
    counterChange: 1,
    isGood: true,
    sticker: 'masterpiece',
    drawHero: () => [
      dotty([-3, -1.1, 1.4], 20, {
        pose: 'hug',
        holds: {},
        stance: {},
        face: { mood: 'sad', mouth: 'smile' },
      }),
      ball('#3a3f5a', 0.16, { at: [-2.3, 1.2, 2.6] }),
    ],
    // The finished portrait in colour: the viewer's own head, flattened.
    drawAction: (viewer) =>
      group(
        [
          box(gold(), 5.4, 5.9, 0.5, { edgeRadius: 0.24 }),
          box(matte('#2f9fd8'), 4.5, 5, 0.2, { at: [0, 0, 0.24], edgeRadius: 0.05 }),
          ball(glow('#ffd23f', 0.2), [2, 2, 0.06], { at: [0, 0.3, 0.34] }),
          pill(matte('#2fbfa0'), 0.75, 3.6, { at: [0, -1.75, 0.36], turn: [0, 0, 90], size: [1, 1, 0.12] }),
          group([headOf(viewer)], { at: [0, 0.1, 0.42], size: [1.5, 1.5, 0.16] }),
        ],
        { at: [1.9, 3, -0.8], size: 1.12 },
      ),
    bubbleTarget: [0, 4.8, -0.4],
  },
};
