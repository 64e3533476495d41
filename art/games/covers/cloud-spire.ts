/*
 * Builds two pictures of a steel tower rising out of clouds, one wide and one tall. A tower
 * repeats a storey 1.9 high: beams go in at floorCount + 1 levels, but floor slabs and front
 * braces at floorCount, so the top level is an open frame. The braces swap direction from one
 * storey to the next, which gives a zigzag. The landscape and portrait functions set a camera view
 * and place towers, clouds and props in shared world units, so a change to a tower's size or
 * height also means moving what stands on it.
 */
import { figure } from '../../figure/figure.ts';
import { girder, RED } from '../../props/girder.ts';
import { cloud } from '../../props/outdoors.ts';
import { flyingGift } from '../../props/flyingGift.ts';
import { wreckingBall } from '../../props/wreckingBall.ts';
import { withoutShadow } from '../../studio/mergeScene.ts';
import { gloss, glow, matte, metal } from '../../studio/paint.ts';
import { ball, box, group, pill, type Point, tube } from '../../studio/solids.ts';
import { type Cover, TALL, WIDE } from '../Cover.ts';
import { heroes } from '../heroes.ts';

/** A frame of steel with `floorCount` floors, standing at height 0. */
export const steelTower = (floorCount: number, where: { at: Point; turn?: Point; size: number }) =>
  group(
    [
      ...[-1.6, 1.6].flatMap((x) =>
        [-1.1, 1.1].map((z) =>
          box(gloss(RED), 0.42, floorCount * 1.9, 0.42, { at: [x, floorCount * 0.95, z], edgeRadius: 0.12 }),
        ),
      ),
      ...Array.from({ length: floorCount + 1 }, (_, i) =>
        group(
          [
            box(gloss('#ff6a4a'), 3.8, 0.34, 0.4, { at: [0, 0, 1.1], edgeRadius: 0.1 }),
            box(gloss('#ff6a4a'), 3.8, 0.34, 0.4, { at: [0, 0, -1.1], edgeRadius: 0.1 }),
            i < floorCount ? box(matte('#8a9ab8'), 3.3, 0.16, 2.2, { at: [0, 0.05, 0] }) : undefined,
          ],
          { at: [0, i * 1.9, 0] },
        ),
      ),
      ...Array.from({ length: floorCount }, (_, i) =>
        tube(
          gloss('#c9342c'),
          [
            [i % 2 ? -1.5 : 1.5, i * 1.9 + 0.2, 1.1],
            [i % 2 ? 1.5 : -1.5, i * 1.9 + 1.7, 1.1],
          ],
          0.1,
        ),
      ),
    ],
    where,
  );
/**
 * Spreads 13 clouds without a visible row pattern. As 5 and 13 share no factor, (i * 5) % 13 uses
 * each column once: i = 1, 2, 3 give columns 5, 10, 2, so x is -3, 10, -10.8. A different cloud
 * count needs the same property, or columns repeat. Depth grows with i, from -5 to -24.2, and each
 * third cloud is tinted and sits lowest.
 */
const sea = () =>
  Array.from({ length: 13 }, (_, i) =>
    withoutShadow(
      cloud(`cs${i}`, i % 3 ? '#ffffff' : '#f2dcd6', {
        at: [((i * 5) % 13) * 2.6 - 16, -3.6 + (i % 3) * 0.5, -5 - i * 1.6],
        size: 2.5 + (i % 4) * 0.4,
      }),
    ),
  );
/**
 * Two points give a straight line, so a rope looks taut and has no sag.
 */
const rope = (from: Point, to: Point) => tube(matte('#3a4a6b'), [from, to], 0.05);

export const cover: Cover = {
  // The girder, its ropes and the sitting figure share one group, so the tilt of -6 degrees moves
  // them together. Both ropes end at the same point, 5 above the girder. The towers start far
  // below the clouds: the near one reaches about -4.2 + 4 * 1.9 * 1.1 = 4.2.
  landscape: () => ({
    view: { ...WIDE, at: [0.8, 2.6, 0], lens: 24 },
    things: [
      ...sea(),
      steelTower(4, { at: [-3.6, -4.2, -2.6], turn: [0, 24, 0], size: 1.1 }),
      steelTower(5, { at: [6, -8, -9], size: 1.2 }),
      group(
        [
          girder(6.4, { at: [0, 0, 0] }),
          rope([-2.6, 0.3, 0], [0, 5, -0.2]),
          rope([2.6, 0.3, 0], [0, 5, -0.2]),
          figure(
            {
              ...heroes.rita,
              pose: 'sit',
              stance: {
                rightHand: [1.35, 2.1, 0.4],
                leftHand: [-0.9, 0.6, 0.3],
                leftFoot: [-0.35, -0.2, 0.75],
                rightFoot: [0.35, -0.05, 0.85],
              },
              face: { mood: 'laugh' },
            },
            { at: [-0.3, 0.22, 0.15], size: 1.3 },
          ),
        ],
        { at: [0.9, 0.35, 0.8], turn: [0, -6, -6] },
      ),
      wreckingBall({ at: [5, 1.3, 0.6], size: 1.05 }),
    ],
  }),
  // The tower top lies near -4.7 + 7.6 * 1.06 = 3.4, which is why the girder is at 3.7 and the
  // figure at 4.05. The short rope keeps x at 1.9 so that it hangs straight above the gift, and
  // the glowing ball shares x and z with its metal pole.
  portrait: () => ({
    view: { ...TALL, from: [-0.6, 5, 16], at: [0, 4.1, 0], lens: 27 },
    things: [
      flyingGift('#ffd23f', '#ffffff', { at: [1.9, 1.6, 1.2], size: 0.95 }),
      ...sea(),
      steelTower(4, { at: [0, -4.7, -0.6], turn: [0, 30, 0], size: 1.06 }),
      girder(5, { at: [0.4, 3.7, 0.2], turn: [0, -20, 4] }),
      figure(
        {
          ...heroes.rita,
          pose: 'cheer',
          stance: { leftHand: [-0.6, 2.5, 0.7], rightHand: [0.75, 2, 0.9], leftFoot: [-0.45, 0, 0.2] },
          face: { mood: 'glad', lookDirection: [0.4, 1] },
        },
        { at: [-0.3, 4.05, 0.3], turn: [4, 16, -4], size: 0.98 },
      ),
      withoutShadow(steelTower(5, { at: [-5, -9, -9], size: 1 })),
      rope([1.9, 4.4, 1], [1.9, 2.3, 1.2]),
      wreckingBall({ at: [-2.3, 2.2, 1.2], size: 0.75 }),
      ball(glow('#ffe27a', 1), 0.12, { at: [2.7, 5, 0] }),
      pill(metal(), 0.05, 0.5, { at: [2.7, 4.8, 0] }),
    ],
  }),
};
