import { figure, type FigureTraits } from '../../figure/figure.ts';
import { blimp } from '../../props/aircraft.ts';
import { bird } from '../../props/bird.ts';
import { girder } from '../../props/girder.ts';
import { tornado } from '../../props/weather.ts';
import { withoutShadow } from '../../studio/mergeScene.ts';
import { createRandom } from '../../studio/random.ts';
import { felt, matte, paint } from '../../studio/paint.ts';
import { ball, box, group, type Point, tube } from '../../studio/solids.ts';
import { steelTower } from '../covers/cloud-spire.ts';
import { heroes } from '../heroes.ts';
import { createGameCamera, type GameScreenshotScenes } from '../GameScreenshotScenes.ts';
import { towerStorey } from '../stickers/cloud-spire.ts';

/** Clouds to the horizon, far below the roof. */
const clouds = () => {
  const random = createRandom('spire');
  return withoutShadow(
    group(
      Array.from({ length: 130 }, (_, i) => {
        const back = (i / 130) * 46;
        return ball(felt(random.pick(['#ffffff', '#ffffff', '#f4e2dc'])), 0.24, {
          at: [random(-1, 1) * (16 + back * 0.4), -9.5 + random(-1, 0.6), 6 - back],
          size: [random(10, 17), random(6, 10), random(8, 12)],
        });
      }),
    ),
  );
};
const rope = (from: Point, to: Point) => tube(matte('#3a4a6b'), [from, to], 0.07);
const rita = (at: Point, traits: FigureTraits, turn: Point = [0, 20, 0]) =>
  figure({ ...heroes.rita, ...traits }, { at, turn, size: 1.12 });
/**
 * The heroine stands on the storey that will be placed next. It hangs from the crane and swings until the
 * streamer presses Space.
 */
const swinging = (at: Point, tilt: number, traits: FigureTraits) =>
  group(
    [
      towerStorey({ at: [0, -0.8, 0] }),
      rope([-1.2, 0.1, 0], [0, 3.8, 0]),
      rope([1.2, 0.1, 0], [0, 3.8, 0]),
      rope([0, 3.8, 0], [0, 14, 0]),
      rita([0, 0.1, 0.2], traits, [0, 6, 0]),
    ],
    { at, turn: [0, 0, tilt], size: 0.9 },
  );
/** The tower. Its roof is at height 0. */
const spire = (top = 0) =>
  group([
    steelTower(6, { at: [0.6, top - 13.7, 0], size: 1.2 }),
    box(matte('#8a9ab8'), 4.1, 0.2, 2.7, { at: [0.6, top + 0.06, 0] }),
  ]);

export const shots: GameScreenshotScenes = {
  view: createGameCamera([0.3, 0.42, 1], 22)(15.5, [0.2, 1.9, 0]),
  drawPlace: () => [
    clouds(),
    withoutShadow(steelTower(5, { at: [-12, -13, -22], turn: [0, 30, 0], size: 1.3 })),
    withoutShadow(steelTower(5, { at: [10, -15, -30], turn: [0, 10, 0], size: 1.3 })),
  ],
  drawCounterIcon: () => towerStorey({ turn: [16, -28, 0] }),
  helps: {
    counterValue: 164,
    counterChange: 100,
    sticker: 'skyhook',
    drawHero: () => [spire(), rita([-0.9, 0.15, 0.7], { pose: 'cheer', face: { mood: 'laugh' } })],
    drawAction: () => [
      blimp('#ff8a1f', '#ffffff', { at: [2.2, 4.9, 0], turn: [0, -14, 6], size: 1.2 }),
      rope([1.6, 3.6, 0.2], [0.9, 2, 0.2]),
      rope([2.6, 3.7, 0.2], [3.3, 2, 0.2]),
      box(paint('#2f7bff', { pattern: 'columns', patternColour: '#5a9aff', patternSize: 0.4 }), 3, 1.7, 1.7, {
        at: [2.1, 1.15, 0],
        turn: [0, 0, 3],
        edgeRadius: 0.16,
      }),
    ],
    bubbleTarget: [2, 3.8, 0],
  },
  hurts: {
    counterValue: 63,
    counterChange: -1,
    sticker: 'seagull',
    drawHero: () => [
      spire(-3),
      swinging([4.5, -1.9, 0.8], -6, {
        stance: { leftHand: [-1.2, 2.3, 0.5], rightHand: [1, 1.2, 0.4], headTurn: [-16, 0, 0] },
        face: { mood: 'angry', lookDirection: [-1, 0.8] },
      }),
    ],
    drawAction: () => [
      bird(
        '#7f9cc4',
        {
          headColour: '#ffffff',
          bellyColour: '#ffffff',
          wingDegrees: 40,
          hasClaws: true,
          face: { mood: 'sly' },
        },
        { at: [1.5, 4.1, 0.8], turn: [0, -6, 6], size: 1.2 },
      ),
      ...(
        [
          [-0.3, 1.1, 1.6],
          [3, 0.5, 1.5],
          [3, 0.6, 0],
        ] as Point[]
      ).map((end) => tube(matte('#ffd23f'), [[1.6, 2.3, 1.1], end], 0.1)),
      box(matte('#6a7fae'), 3.9, 0.6, 2.2, { at: [1.4, 0.5, 0.8], turn: [0, 10, -9], edgeRadius: 0.18 }),
    ],
    bubbleTarget: [1, 4.2, 1],
  },
  strongest: {
    counterValue: 14,
    counterChange: -50,
    sticker: 'tornado',
    drawHero: () => [
      spire(-2.4),
      swinging([4.3, 1.8, 1.4], 30, { pose: 'cheer', face: { mood: 'scared' } }),
      towerStorey({ at: [-2.4, -0.2, 1.8], turn: [10, 20, 28], size: 1 }),
    ],
    drawAction: () => [
      tornado(
        '#7fa8c4',
        { mood: 'laugh', cheeks: false },
        { at: [0.5, 1.2, 0.2], turn: [0, 14, 0], size: 1.8 },
      ),
      girder(3, { at: [-1.2, -1.6, 2.4], turn: [0, 20, -24] }),
      girder(2.6, { at: [-2.6, 2.2, 0.6], turn: [0, 20, 38] }),
    ],
    bubbleTarget: [0.6, 2.6, 1],
  },
};
