/*
 * Stages a run through a town street, seen from behind, with the road leading towards negative z.
 * `drawPlace` lays the street and two barriers, and the three shots add the heroine through
 * `nella` together with the thing that helps or hits her. Objects that belong to her body are
 * built separately in `drawAction`, so they must repeat her placement exactly.
 */
import { figure, type FigureTraits } from '../../figure/figure.ts';
import { jetpack } from '../../props/jetpack.ts';
import { monsterTruck } from '../../props/monsterTruck.ts';
import { sun } from '../../props/outdoors.ts';
import { puffs } from '../../props/puffs.ts';
import { sneaker } from '../../props/sneaker.ts';
import { withoutShadow } from '../../studio/mergeScene.ts';
import { gloss, glow } from '../../studio/paint.ts';
import { group, type Point, ring } from '../../studio/solids.ts';
import { roadBarrier, breadRoll, rosaWithBasket, townStreet } from '../covers/dawnrun-town.ts';
import { fromBehind, type GameScreenshotScenes } from '../GameScreenshotScenes.ts';

/**
 * `traits` is spread last and replaces whole entries: a `face` or `stance` given here isn't merged
 * with the one in `rosaWithBasket`.
 */
const nella = (at: Point, turn: Point, traits: FigureTraits) =>
  figure({ ...rosaWithBasket, ...traits }, { at, turn, size: 1.05 });

/**
 * Counter values are totals after the change: the last shot takes away the 470 that `hurts` shows
 * and ends at 0.
 */
export const shots: GameScreenshotScenes = {
  view: fromBehind(13, [0, 2.8, -2]),
  // The second street lies 0.01 lower, so that surfaces don't share one plane and flicker where
  // the two overlap.
  drawPlace: () => [
    group([townStreet(0)], { at: [0, 0, 4] }),
    group([townStreet(0)], { at: [0, -0.01, -36] }),
    withoutShadow(sun('#ffd34d', { at: [0, 5, -70], size: 6 })),
    roadBarrier([-3.1, 0, -13]),
    roadBarrier([0, 0, -20]),
  ],
  // The game counts metres, so a shoe stands for them. A loaf of bread would look like something to collect.
  drawCounterIcon: () => sneaker('#ff5d8f', { turn: [0, -20, 12] }),
  helps: {
    counterValue: 640,
    counterChange: 150,
    sticker: 'jetpack',
    drawHero: () => [
      // The heroine looks back over her shoulder.
      nella([0.9, 2.3, -0.6], [6, 126, 6], {
        pose: 'fly',
        stance: { headTurn: [0, -66, 0] },
        face: { mood: 'laugh' },
        extraObjects: [],
      }),
      ...[-3.1, 0, 3.1].map((x) => roadBarrier([x, 0, -5])),
      roadBarrier([3.1, 0, -12]),
    ],
    // This group has the same position, turn and size as the flying heroine, so the jetpack's own
    // offset counts from her body: 1.3 up and 1.1 behind. If her placement changes, this one must
    // change too, or the jetpack comes off her back.
    drawAction: () => [
      group([jetpack('#ff3b4a', undefined, { at: [0, 1.3, -1.1], size: 0.68 })], {
        at: [0.9, 2.3, -0.6],
        turn: [6, 126, 6],
        size: 1.05,
      }),
      puffs('j', '#ffffff', [0.3, 1.4, 0.6], [-0.3, 0, 3], 8),
    ],
    bubbleTarget: [0.4, 3.9, 0.4],
  },
  hurts: {
    counterValue: 470,
    counterChange: -80,
    sticker: 'truck',
    drawHero: () => [
      nella([2.9, 1.3, 1.4], [0, 6, -32], { pose: 'fall', face: { mood: 'dizzy' } }),
      breadRoll([4.9, 3.6, 0.8], 40, 1.3),
      breadRoll([5.4, 2.4, 1.4], 110, 1.3),
    ],
    drawAction: () =>
      monsterTruck('#8a3fd0', { mood: 'laugh' }, { at: [-1.3, 0, -1.6], turn: [0, 14, 0], size: 1.15 }),
  },
  strongest: {
    counterValue: 0,
    counterChange: -470,
    sticker: 'warp',
    drawHero: () => nella([0.2, 0.7, 0], [-10, 8, 22], { pose: 'fall', face: { mood: 'scared' } }),
    // Glowing and glossy rings alternate. Each is 0.52 larger and 0.5 further back than the one
    // before, from radius 1.5 to 4.1, which makes a funnel behind the falling heroine.
    drawAction: () =>
      group(
        ['#ff4b5c', '#ff9a1f', '#ffe23f', '#3fc96a', '#3f9bff', '#8a5cf0'].map((colour, i) =>
          ring(i % 2 ? gloss(colour) : glow(colour, 0.25), 1.5 + i * 0.52, 0.27, { at: [0, 0, -i * 0.5] }),
        ),
        { at: [0, 2.2, -2.4] },
      ),
    bubbleTarget: [-1.9, 3.6, -2.4],
  },
};
