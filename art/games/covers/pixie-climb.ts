/*
 * Composes a climbing scene from a winding beanstalk, mushrooms resting on clouds and a backdrop
 * of pastel clouds. These three builders are exported and used by both layouts, which differ in
 * camera, stalk height and the figure's pose. The stalk is worked out from a list of points, while
 * the other props are placed by hand.
 */
import { figure } from '../../figure/figure.ts';
import { cloud, mushroom } from '../../props/outdoors.ts';
import { coin } from '../../props/treasures.ts';
import { trollFoot } from '../../props/trollFoot.ts';
import { flyingGift } from '../../props/flyingGift.ts';
import { withoutShadow } from '../../studio/mergeScene.ts';
import { felt } from '../../studio/paint.ts';
import { ball, group, type Point, tube } from '../../studio/solids.ts';
import { type Cover, TALL, WIDE } from '../Cover.ts';
import { heroes } from '../heroes.ts';

/** A beanstalk that winds round the y axis. */
export const beanstalk = (height: number, at: Point, size = 1) => {
  // Height is approximate and measured before size is applied. A height of 9 gives 14 points (13.5
  // rounded up), 0.72 apart, so the last is at y = 9.36, and a size of 1.25 stretches that to
  // 11.7. The angle grows by 0.55 radians a point, about eleven and a half points to a full turn.
  // A height below a third gives no points at all.
  const line = Array.from({ length: Math.round(height * 1.5) }, (_, i): Point => [
    Math.sin(i * 0.55) * 0.7,
    i * 0.72,
    Math.cos(i * 0.55) * 0.5,
  ]);
  return group(
    [
      tube(felt('#39b54a'), line, [0.62, 0.5]),
      ...line.flatMap(([x, y, z], i) => {
        // Odd points put a light leaf on the positive x side, even points a dark one on the
        // negative side.
        const side = i % 2 ? 1 : -1;
        // Every odd point gets a leaf, but an even one must also divide by 3, which leaves 0, 6,
        // 12 and so on. The 14 points of the wide layout therefore carry 7 light leaves and 3 dark
        // ones. The empty list makes flatMap drop the bare points.
        return i % 2 || i % 3 === 0
          ? [
              ball(felt(side > 0 ? '#5fd05a' : '#2f9e46'), [0.95, 0.13, 0.5], {
                at: [x + side * 1.1, y + 0.1, z + 0.2],
                turn: [20, 0, side * 20],
              }),
            ]
          : [];
      }),
    ],
    { at, size },
  );
};
export const eveningClouds = () => [
  withoutShadow(cloud('p1', '#ffd2ef', { at: [-7, 5, -18], size: 2.2 })),
  withoutShadow(cloud('p2', '#e9c6ff', { at: [8, 3, -20], size: 2.4 })),
  withoutShadow(cloud('p3', '#fff0fa', { at: [0, -6, -24], size: 5.4 })),
  withoutShadow(cloud('p4', '#ffe0f4', { at: [-8, -2.6, -8], size: 2.8 })),
  withoutShadow(cloud('p5', '#ffe0f4', { at: [8, -2.9, -8], size: 2.8 })),
];
/**
 * The cloud's key is made from colour and size, for example '#ff5a4a1.15', so two steps that match
 * in both would share a key. Size also scales the 0.35 offsets, which keeps mushroom and cloud in
 * the same relation at any scale.
 */
export const mushroomStep = (colour: string, at: Point, size: number) =>
  group(
    [
      mushroom(colour, { at: [0, 0.35, 0] }),
      cloud(`${colour}${size}`, '#ffffff', { at: [0, -0.35, 0.1], size: 0.85 }),
    ],
    { at, size },
  );

export const cover: Cover = {
  // The spread of WIDE comes first so that the at and lens written here replace its own.
  landscape: () => ({
    view: { ...WIDE, at: [-0.2, 2.9, 0], lens: 23 },
    things: [
      ...eveningClouds(),
      beanstalk(9, [4.6, -3, -2.5], 1.25),
      mushroomStep('#ff5a4a', [-1.6, -1.9, 0], 1.15),
      mushroomStep('#ffb52e', [3.2, -1.7, 0.6], 1.25),
      figure(
        { ...heroes.nim, pose: 'jump', face: { mood: 'laugh' } },
        { at: [0.6, 1.05, 0.6], turn: [0, 22, -10], size: 1.25 },
      ),
      trollFoot('#5fae3c', { at: [-3.7, 2.2, 0.6], turn: [0, -14, -6], size: 1.2 }),
      coin(undefined, 'star', { at: [2.8, 2.4, 0.4], turn: [0, 30, 10], size: 0.32 }),
    ],
  }),
  // With 21 points from y = -3 at scale 1.15, the stalk ends at about 13.6, against about 8.7 in
  // the wide layout.
  portrait: () => ({
    view: TALL,
    things: [
      flyingGift('#ff3d5e', '#ffe27a', { at: [2.35, 6.3, 0.6], size: 0.95 }),
      ...eveningClouds(),
      beanstalk(14, [-1.3, -3, -0.6], 1.15),
      mushroomStep('#ffb52e', [2.1, -1.5, 0.4], 1.2),
      mushroomStep('#ff5a4a', [2.5, 3.4, -3], 0.8),
      figure(
        {
          ...heroes.nim,
          pose: 'climb',
          stance: { rightHand: [1.45, 2.3, 0.5], leftHand: [-0.85, 1.9, 0.1] },
          face: { mood: 'glad', lookDirection: [1, 1] },
        },
        { at: [0.5, 1.1, 0.8], turn: [0, 10, -14], size: 1.5 },
      ),
      coin(undefined, 'star', { at: [-2.5, 1.1, 1], turn: [0, 30, 10], size: 0.38 }),
    ],
  }),
};
