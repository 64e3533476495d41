import { figure } from '../../figure/figure.ts';
import { basketHoop } from '../../props/basketHoop.ts';
import { type KiteBirdTraits, kiteBird } from '../../props/kiteBird.ts';
import { cloud } from '../../props/outdoors.ts';
import { puffs } from '../../props/puffs.ts';
import { roundCorners, starOutline } from '../../props/shapes.ts';
import { sweatband } from '../../props/sweatband.ts';
import { toyBall } from '../../props/things.ts';
import { withoutShadow } from '../../studio/mergeScene.ts';
import { felt, glow, matte } from '../../studio/paint.ts';
import { box, group, pill, type Point, slab, tube } from '../../studio/solids.ts';
import { flungThings } from '../../props/blast.ts';
import { houseFront, washingLine } from '../covers/kite-tally.ts';
import { fromSide, type GameScreenshotScenes } from '../GameScreenshotScenes.ts';

const kite = (at: Point, bird: KiteBirdTraits, turn: Point, size = 1.4) => {
  const where = { at, turn, size: [-size, size, size] as Point };
  return group([kiteBird('#9a3fd0', bird, where), sweatband(where)]);
};
const basketball = (at: Point, size = 0.85) => toyBall('basket', undefined, { at, turn: [10, 20, 20], size });
/** The hoop hangs from the right house and faces the thrower. */
const hoop = (at: Point = [3, 4.9, 0], turn: Point = [6, -50, 0]) =>
  basketHoop('#ff5a2f', { at, turn, size: 1.2 });

export const shots: GameScreenshotScenes = {
  view: fromSide(14, [0, 4.6, 0]),
  drawPlace: () => [
    box(matte('#9a8a96'), 80, 2, 30, { at: [0, -2, -6], edgeRadius: 0.1 }),
    box(matte('#c9b8b4'), 80, 0.6, 3, { at: [0, -1, -3.6], edgeRadius: 0.15 }),
    group([houseFront('a', 8, 10, { at: [0, 0, 0] })], { at: [-9.4, -1, -4.4], size: 1.5 }),
    group([houseFront('b', 8, 10, { at: [0, 0, 0] })], { at: [9.9, -1, -4.4], size: 1.5 }),
    withoutShadow(group([houseFront('c', 8, 5, { at: [0, 0, 0] })], { at: [0, -1, -18], size: 1.9 })),
    withoutShadow(cloud('t1', '#ffffff', { at: [1, 11, -22], size: 1.6 })),
    washingLine([-3.6, 7.8, -4.6], [4.2, 8.2, -4.6]),
  ],
  drawCounterIcon: () => basketball([0, 0, 0], 1),
  helps: {
    counterValue: 23,
    counterChange: 8,
    sticker: 'alleyoop',
    drawHero: () => [
      hoop(),
      kite([-2.5, 2.2, 1], { wingDegrees: 46, face: { mood: 'laugh', lookDirection: [-1, 1] } }, [-8, 40, 8]),
    ],
    drawAction: { at: [2.7, 6.3, 0.4], turn: [0, 0, -10], size: 0.95 },
  },
  hurts: {
    counterValue: 10,
    counterChange: -5,
    sticker: 'mascot',
    drawHero: () => [
      hoop([3.6, 5.2, -0.8]),
      kite(
        [-3, 1.7, 1],
        { wingDegrees: 20, face: { mood: 'wow', lookDirection: [-1, 0.6] } },
        [-6, 44, -6],
        1.3,
      ),
      basketball([-0.5, 5, 1.4], 0.85),
      slab(glow('#ffe27a', 0.5), roundCorners(starOutline(9, 0.6), 0.06), 0.2, {
        at: [0.1, 4.9, 0.8],
        size: [1.4, 1.4, 1],
      }),
    ],
    drawAction: () =>
      figure(
        {
          colour: felt('#9a5f38'),
          head: 'wide',
          ears: 'bear',
          innerEarColour: '#e8b88a',
          snout: 'bear',
          snoutColour: '#f6dfc2',
          hat: 'cap',
          hatColour: '#2f7bff',
          hatTrim: '#ffffff',
          body: 'round',
          topColour: '#ffd23f',
          legColour: '#2f7bff',
          stance: { leftHand: [-1.1, 2.7, 0.6], rightHand: [1.35, 2.2, 0.2] },
          face: { mood: 'sly' },
        },
        { at: [2, -0.9, 0.9], turn: [0, -22, 0], size: 1.75 },
      ),
  },
  strongest: {
    counterValue: 0,
    counterChange: -15,
    sticker: 'piano',
    drawHero: () => [
      hoop([2.6, 1.4, 0.4], [40, -50, 30]),
      kite(
        [-2.8, 1.5, 1.6],
        { wingDegrees: 50, face: { mood: 'scared', lookDirection: [-1, 0.8] } },
        [-8, 30, 16],
        1.3,
      ),
      tube(
        matte('#f4e6cc'),
        [
          [1.6, 5.8, 0.6],
          [1.2, 7, 0.6],
          [1.9, 8, 0.6],
        ],
        0.14,
      ),
      pill(matte('#f4e6cc'), 0.14, 4, { at: [2, 12, 0.6] }),
      flungThings(
        'keys',
        7,
        3.2,
        (i) => box(i % 3 ? '#ffffff' : '#1d1630', 0.3, 1.1, 0.2, { edgeRadius: 0.08 }),
        {
          at: [2, 2.8, 1.4],
        },
      ),
      puffs('p', '#e8d8d0', [0.4, -0.6, 1.6], [-0.8, -0.4, 2], 5),
      puffs('q', '#e8d8d0', [4, -0.6, 1.6], [5.4, -0.4, 2], 5),
    ],
    drawAction: { at: [2, 3.9, 1], size: 1.3 },
  },
};
