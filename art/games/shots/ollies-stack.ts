import { figure, type FigureTraits } from '../../figure/figure.ts';
import { blast, flungThings } from '../../props/blast.ts';
import { type BlockTowerTraits, blockTower } from '../../props/blockTower.ts';
import { cloud, hill, pool, tree } from '../../props/outdoors.ts';
import { hammer } from '../../props/things.ts';
import { withoutShadow } from '../../studio/mergeScene.ts';
import { gloss, matte } from '../../studio/paint.ts';
import { ball, box, group, pill, type Point } from '../../studio/solids.ts';
import { heroes } from '../heroes.ts';
import { fromSide, type GameScreenshotScenes } from '../GameScreenshotScenes.ts';

const COLOURS = ['#ff4d5a', '#ffc928', '#2f7df6', '#36c98f', '#ff8a3d'];
const towerOf = (count: number): BlockTowerTraits => ({
  colours: COLOURS,
  blockCount: count,
  lean: 0.035,
  width: 2.7,
});
const block = (colour: string, at: Point, turn = 0) =>
  box(gloss(colour), 2.7, 0.93, 1.7, { at, turn: [0, 0, turn], edgeRadius: 0.17 });

/** Ollie rides on the next block. It swings from a rope until the streamer presses Space. */
const ollie = (x: number, y: number, traits: FigureTraits, turn = 0) =>
  group(
    [
      block('#ff8a3d', [0, -0.48, 0]),
      pill(matte('#fff4e2'), 0.11, 9, { at: [0.95, 4.2, 0] }),
      figure({ ...heroes.ollie, ...traits }, { at: [-0.25, 0, 0.1], size: 0.86 }),
    ],
    { at: [x, y, 0], turn: [0, 0, turn] },
  );

export const shots: GameScreenshotScenes = {
  view: fromSide(17, [0, 6, 0]),
  drawPlace: () => [
    withoutShadow(pool('#1fc4d6', 90, 40, { at: [0, -1.2, -24] })),
    withoutShadow(hill('#57c98a', 8, 3, { at: [-15, -1.6, -36] })),
    withoutShadow(hill('#7bdca0', 10, 2.2, { at: [13, -1.6, -38] })),
    withoutShadow(cloud('a', '#ffffff', { at: [-11, 9, -26], size: 1.8 })),
    withoutShadow(cloud('b', '#ffffff', { at: [12, 10, -28], size: 1.6 })),
    ball(matte('#ffdf9a'), [17, 1.6, 6], { at: [0, -1.6, 0] }),
    tree('palm', '#38b56a', { at: [-9, -0.4, -2], size: 1.9 }),
  ],
  drawCounterIcon: () => group([block('#2f7df6', [0, 0, 0])], { turn: [24, -32, 0] }),
  helps: {
    counterValue: 5,
    counterChange: 2,
    sticker: 'heal',
    drawHero: () => [blockTower(towerOf(5)), ollie(3.6, 6.3, { pose: 'cheer', face: { mood: 'laugh' } }, 12)],
    drawAction: { at: [0, 6.1, 1], size: 1.25 },
  },
  hurts: {
    counterValue: 4,
    counterChange: -1,
    sticker: 'hammer',
    drawHero: () => [
      blockTower(towerOf(4)),
      block('#ff8a3d', [3.2, 3.9, 0.5], -34),
      ollie(3.6, 6.6, { pose: 'fall', face: { mood: 'scared' } }, 12),
    ],
    drawAction: () => hammer('#ff2f55', { at: [-1.4, 4.5, 0.6], turn: [0, 14, -64], size: 2 }),
  },
  strongest: {
    counterValue: 0,
    counterChange: -6,
    sticker: 'nuke',
    drawHero: () => [
      flungThings('blocks', 6, 3.9, (i) => block(COLOURS[i % 5] ?? '', [0, 0, 0]), { at: [0, 2.8, 0] }),
      ollie(3.6, 6.8, { pose: 'fall', face: { mood: 'wow', lookDirection: [-0.5, -1] } }, 16),
    ],
    drawAction: () => blast('#6f5a7d', { at: [0, 2.6, 1], size: 1.25 }),
  },
};
