import { figure, type FigureTraits } from '../../figure/figure.ts';
import { wheelbarrow } from '../../props/wheelbarrow.ts';
import { fence, tree } from '../../props/outdoors.ts';
import { pickupTruck } from '../../props/pickupTruck.ts';
import { puffs } from '../../props/puffs.ts';
import { createRandom } from '../../studio/random.ts';
import { felt, gloss, matte, metal } from '../../studio/paint.ts';
import { ball, box, group, type Point, ring } from '../../studio/solids.ts';
import { tiltedEgg, angryHen, henhouse, nestWithEggs } from '../covers/wild-gander.ts';
import { heroes } from '../heroes.ts';
import {
  convertCornerViewToScenePoint,
  fromCorner,
  type GameScreenshotScenes,
} from '../GameScreenshotScenes.ts';

const eggs = (seed: string, count: number, [x, , z]: Point, width: number, height = 0) => {
  const random = createRandom(seed);
  return Array.from({ length: count }, (_, i) =>
    tiltedEgg(
      [x + random(-width, width), 0.5 + random(0, height), z + random(-width, width)],
      random(-90, 90),
      0.95,
      i % 4 ? '#fff4e0' : '#ffd9b8',
    ),
  );
};
/**
 * Goggles with a flat strap. From above, the strap of the usual ones would look like a hoop around the head.
 */
const goggles = () =>
  group(
    [
      ring(matte('#8a5a34'), 0.86, 0.1, { at: [0, 0.48, 0], turn: [90, 0, 0], size: [1, 0.94, 1] }),
      ...[-0.3, 0.3].map((x) =>
        group([ring(metal(), 0.24, 0.08), ball(gloss('#7fe0ff'), [0.22, 0.22, 0.1])], {
          at: [x, 0.62, 0.72],
          turn: [-38, x * 50, 0],
        }),
      ),
    ],
    { at: [0, 2.22, 0.04] },
  );
const baron = (at: Point, turn: number, traits: FigureTraits) =>
  figure(
    {
      ...heroes.baron,
      wears: undefined,
      extraObjects: [goggles()],
      ...traits,
      stance: { headTurn: [0, 0, 0] },
      face: { eyes: 'dots', mouth: 'none', eyeSize: 1.15, eyesCentre: [0, 0.22], ...traits.face },
    },
    { at, turn: [0, turn, 0], size: 1.15 },
  );

export const shots: GameScreenshotScenes = {
  view: fromCorner(13.4, [0, 1.9, 0]),
  drawPlace: () => [
    box(matte('#6fc04a'), 80, 1, 80, { at: [0, -0.5, 0] }),
    box(matte('#d9b878'), 17, 0.1, 13, { at: [0.6, 0.02, 1], edgeRadius: 0.05 }),
    henhouse([-5.4, 0, -5], 1.4, 34),
    henhouse([4.4, 0, -7], 1.2, 20),
    fence(16, '#ffffff', { at: [0, 0, -8.4], size: 1.2 }),
    tree('apple', '#4fae4a', { at: [9, 0, -3.4], size: 1.4 }),
    tree('round', '#3f9e4a', { at: [-9.6, 0, 2.6], size: 1.3 }),
    nestWithEggs([7, 0, 3.4], 1.1, 10),
  ],
  drawCounterIcon: () => group([tiltedEgg([0, 0, 0], -14, 1.4)]),
  helps: {
    counterValue: 1400,
    counterChange: -100,
    sticker: 'chick',
    bubbleSide: 'right',
    drawHero: () => [
      baron([-1.8, 0, 2.4], 40, { pose: 'cheer', face: { mood: 'glad' } }),
      ...eggs('a', 12, [-4.6, 0, 2], 1.7),
      angryHen({ at: [-4.6, 0, -1.2], turn: [0, 60, 0], size: 0.8 }),
    ],
    drawAction: () => [
      wheelbarrow('#d9443f', group(eggs('b', 9, [0, 0.4, 0], 0.55, 0.9)), {
        at: convertCornerViewToScenePoint(3.3, 2.3, 1.2),
        turn: [0, 34, 0],
        size: 1.2,
      }),
      figure(
        {
          colour: felt('#ffd23f'),
          snout: 'beak',
          snoutColour: '#ff9a1f',
          body: 'round',
          hair: 'tuft',
          hairColour: '#ffb52e',
          pose: 'push',
          face: { mood: 'happy', mouth: 'none' },
        },
        { at: convertCornerViewToScenePoint(0.1, 0, 1.2), turn: [0, 100, 0], size: 0.95 },
      ),
    ],
    bubbleTarget: convertCornerViewToScenePoint(2.8, 3.4, 1.2),
  },
  hurts: {
    counterValue: 3500,
    counterChange: 2000,
    sticker: 'truck',
    drawHero: () => [
      baron([3, 0, 2.4], 20, { pose: 'shrug', face: { mood: 'wow', eyes: 'wide' } }),
      ...eggs('c', 46, [0.4, 0, 3], 2.4, 0.5),
    ],
    drawAction: () => [
      pickupTruck('#14b3a8', { mood: 'laugh' }, group(eggs('d', 12, [0, 0.1, 0], 0.7, 0.9)), {
        at: [-2, 0, 0],
        turn: [0, 74, 8],
        size: 1.05,
      }),
      ...eggs('e', 8, [-3.4, 1.6, 1], 0.9, 1.4),
    ],
    bubbleTarget: [-2, 2.6, 0.4],
  },
  strongest: {
    counterValue: 9000,
    counterChange: 5500,
    sticker: 'biglay',
    drawHero: () => [
      baron([1, 1, 2.4], 36, { pose: 'cheer', face: { mood: 'scared', eyes: 'wide' } }),
      ...eggs('f', 190, [0, 0, 2], 6.4, 0.5),
    ],
    drawAction: () => [
      angryHen({ at: [-2.2, 0.6, 1.4], turn: [0, 40, 0], size: 1.15 }),
      angryHen({ at: [3.8, 0.6, 0.4], turn: [0, 10, 0], size: 1.05 }),
      angryHen({ at: [-3.6, 0.6, 4.6], turn: [0, 50, 0], size: 1.05 }),
      puffs('l', '#ffffff', [-2.6, 0.8, 2.6], [-1, 1, 3], 5, { size: 0.6 }),
    ],
    bubbleTarget: [-2, 3, 1.4],
  },
};
