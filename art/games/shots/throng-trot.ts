/*
 * Draws a crowd of runners on a raised track above clouds, growing or shrinking from moment to
 * moment. `throng` scatters simple runners at random within a rectangle, while the few that are
 * flung about are `crowdRunner` figures with a mood and a pose. The rectangles are chosen to leave
 * room for the arch, the boulder or the hand. The number of runners drawn isn't tied to the
 * counter.
 */
import { boulder } from '../../props/boulder.ts';
import { hand } from '../../props/hand.ts';
import { puffs } from '../../props/puffs.ts';
import { crowdRunner } from '../../props/crowdRunner.ts';
import { createRandom } from '../../studio/random.ts';
import { gold, paint, skin } from '../../studio/paint.ts';
import { box, group, post, ring } from '../../studio/solids.ts';
import { distantRunner, cloudSea } from '../covers/throng-trot.ts';
import { fromBehind, type GameScreenshotScenes } from '../GameScreenshotScenes.ts';

/** A crowd of runners, seen from behind. */
const throng = (
  seed: string,
  count: number,
  [left, right]: readonly [number, number],
  [near, back]: readonly [number, number],
) => {
  const random = createRandom(seed);
  // `near` is the larger z, so the pair is swapped to give `random` the lower bound first: [2, -3]
  // becomes a z between -3 and 2. The small random height of up to 0.35 makes the crowd bob.
  return Array.from({ length: count }, () =>
    distantRunner([random(left, right), random(0, 0.35), random(back, near)], 0.78),
  );
};
/**
 * The half ring has a radius of 4.4, the same as the x of the posts, so its ends meet them. The
 * posts are 4.6 high and overlap it by 0.2, which hides the joint.
 */
const arch = () =>
  group([
    ...[-4.4, 4.4].map((x) => post(gold(), 0.5, 0.45, 4.6, { at: [x, 0, 0] })),
    ring(gold(), 4.4, 0.45, { at: [0, 4.4, 0], arc: 180 }),
  ]);

export const shots: GameScreenshotScenes = {
  view: fromBehind(13, [0, 2.8, -2]),
  // The track is 11 wide with its surface at height 0, and the rails at 5.3 sit over its edges.
  // The nine dashes lie 6 apart, from z 2 to -46.
  drawPlace: () => [
    group(cloudSea(), { at: [0, -2, -6], size: 1.6 }),
    box(paint('#ffffff'), 11, 0.8, 90, { at: [0, -0.4, -34], edgeRadius: 0.2 }),
    ...[-5.3, 5.3].map((x) => box('#ff8a6a', 0.5, 0.6, 90, { at: [x, 0.15, -34], edgeRadius: 0.2 })),
    ...Array.from({ length: 9 }, (_, i) =>
      box('#ffd9cc', 0.3, 0.06, 2, { at: [0, 0.03, 2 - i * 6], edgeRadius: 0.02 }),
    ),
  ],
  drawCounterIcon: () => distantRunner([0, -1, 0], 1),
  helps: {
    counterValue: 240,
    counterChange: 100,
    sticker: 'legion',
    drawHero: () => [...throng('a', 34, [-2.6, 2.6], [2, -3])],
    // At size 0.9 the posts of the arch stand at x 3.96 either side. The second crowd keeps within
    // 3.6 and starts at z -5.4, just behind the arch at -5, so it seems to have passed through.
    drawAction: () => [
      group([arch()], { at: [0, 0, -5], size: 0.9 }),
      ...throng('b', 70, [-3.6, 3.6], [-5.4, -16]),
      crowdRunner('laugh', 'jump', { at: [1.4, 0.6, -2.6], turn: [0, 20, 0], size: 0.9 }),
    ],
    bubbleTarget: [-2, 4, -4],
  },
  hurts: {
    counterValue: 96,
    counterChange: -44,
    sticker: 'boulder',
    // The remaining crowd is kept to x 0 or less. The flung runners are placed by hand around the
    // boulder, which `drawAction` puts behind them at z -1.6.
    drawHero: () => [
      ...throng('c', 22, [-4.6, 0], [3, 0]),
      crowdRunner('scared', 'fall', { at: [2.8, 2.4, 1], turn: [0, -10, 40], size: 0.95 }),
      crowdRunner('wow', 'fall', { at: [3.7, 0.8, 2.4], turn: [0, -10, -50], size: 0.95 }),
      crowdRunner('scared', 'fall', { at: [-3.4, 3, 0.4], turn: [0, 20, -40], size: 0.85 }),
      puffs('d', '#ffe3d6', [-2, 0.3, 0.4], [2.4, 0.3, 0.4], 8, { size: 0.9 }),
    ],
    drawAction: () => boulder('#a08f86', { mood: 'angry' }, { at: [0.2, 1.9, -1.6], size: 2.1 }),
    bubbleTarget: [-0.6, 3.2, -0.6],
  },
  strongest: {
    counterValue: 10,
    counterChange: -86,
    sticker: 'giant',
    bubbleSide: 'left',
    // Six runners are left at the far left, and the hand has swept four others to the right. The
    // index varies them: moods alternate, and the sideways tilt is i * 50 - 60, so -60, -10, 40
    // and 90 degrees. `as const` keeps the points as tuples for `at`.
    drawHero: () => [
      ...throng('e', 6, [-4.4, -2.6], [3, 0.6]),
      ...(
        [
          [3.6, 3.6, -1],
          [4.8, 1.8, 0.6],
          [5.4, 4.4, -2.4],
          [3, 0.8, 2.6],
        ] as const
      ).map((at, i) =>
        crowdRunner(i % 2 ? 'wow' : 'scared', 'fall', {
          at,
          turn: [0, i * 20 - 30, i * 50 - 60],
          size: 0.85,
        }),
      ),
    ],
    drawAction: () => [
      hand(skin('#f0b890'), '#3f8fe0', { at: [-0.6, 2, -0.6], turn: [0, -24, -64], size: 2 }),
      puffs('g', '#ffe3d6', [-2, 0.3, 1], [1.6, 0.4, 0.6], 7),
    ],
    bubbleTarget: [-1.2, 3, 0],
  },
};
