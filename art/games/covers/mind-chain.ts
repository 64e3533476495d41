/*
 * Arranges a cartoon brain, a chain, scissors and light bulbs in front of soft clouds. The
 * backdrop comes from one function that both pictures share, and the chain is given as a list of
 * points worked out from a sine. The remaining props are placed by fixed numbers.
 */
import { brainardTheBrain } from '../../props/brain.ts';
import { bulb } from '../../props/bulb.ts';
import { linkChain } from '../../props/linkChain.ts';
import { cloud } from '../../props/outdoors.ts';
import { scissors } from '../../props/scissors.ts';
import { withoutShadow } from '../../studio/mergeScene.ts';
import { felt, gold } from '../../studio/paint.ts';
import { ball, group, type Point, ring } from '../../studio/solids.ts';
import { type Cover, TALL, WIDE } from '../Cover.ts';

/**
 * The two loose balls shrink from 0.42 to 0.26 and step down and right from the first cloud, like
 * the trail of a thought bubble.
 */
export const thoughtClouds = () => [
  withoutShadow(cloud('m1', '#ffffff', { at: [-7.4, 1.4, -8], size: 2 })),
  withoutShadow(cloud('m2', '#fff2fb', { at: [7.2, 4.2, -9], size: 2 })),
  withoutShadow(cloud('m3', '#ffffff', { at: [3.4, -1.7, -6], size: 2 })),
  withoutShadow(cloud('m4', '#fff2fb', { at: [-4, 7, -12], size: 2 })),
  ...[
    [-5.6, 0.2],
    [-5, -0.5],
  ].map(([x = 0, y = 0], i) => withoutShadow(ball(felt('#ffffff'), 0.42 - i * 0.16, { at: [x, y, -6] }))),
];

export const cover: Cover = {
  // Sixteen links run from x = -6.6 to 6.45. Dividing by 15, one less than the count, makes the
  // sine 0 at the first and last link, so both ends stay at 4.9 while the middle sags to about
  // 3.2.
  landscape: () => ({
    view: WIDE,
    things: [
      ...thoughtClouds(),
      linkChain(
        Array.from({ length: 16 }, (_, i): Point => [
          -6.6 + i * 0.87,
          4.9 - Math.sin((i / 15) * Math.PI) * 1.7,
          0.2,
        ]),
        0.86,
      ),
      brainardTheBrain(
        { mood: 'laugh' },
        [
          [-1.5, 0.9, 0.4],
          [0.75, 1.55, -0.2],
        ],
        [
          [-1, -1.6, 0.4],
          [0.5, -1.85, -0.3],
        ],
        { at: [-0.1, 1.2, 1], turn: [0, 10, -14], size: 1.36 },
      ),
      scissors('#ff4b5c', 22, { at: [-4.6, 2.2, 1], turn: [0, 0, 12], size: 0.95 }),
      bulb({ at: [3.5, 1.8, 0.6], size: 0.85 }),
      bulb({ at: [4.9, 2.8, 0], size: 0.7 }),
      bulb({ at: [4.5, 0.6, 0.8], size: 0.6 }),
    ],
  }),
  // The chain now hangs down from 9 to -2.76 and sways 0.3 either way around x = 0.9. The loose
  // ring is stretched inside a group so that the stretch comes first and the turn of 40 then tilts
  // the finished oval. It sits close to the first point given to the brain, so move them together.
  portrait: () => ({
    view: TALL,
    things: [
      ...thoughtClouds(),
      linkChain(
        Array.from({ length: 15 }, (_, i): Point => [0.9 + Math.sin(i * 0.4) * 0.3, 9 - i * 0.84, -0.2]),
        1,
      ),
      brainardTheBrain(
        { mood: 'glad', lookDirection: [0.6, 1] },
        [
          [-1.7, 0.4, 0.6],
          [0.75, 1.9, -0.3],
        ],
        [
          [-0.7, -1.7, 0.3],
          [0.6, -1.6, -0.3],
        ],
        { at: [-0.2, 2.8, 1], turn: [0, 6, -8], size: 1.46 },
      ),
      group([ring(gold('#3fd0c0'), 0.46, 0.16, { size: [1.5, 1, 1] })], {
        at: [-2.7, 3.6, 2],
        turn: [0, 0, 40],
        size: 0.95,
      }),
      scissors('#ff4b5c', 22, { at: [1.7, -0.3, 1.2], turn: [0, 0, 42], size: 0.75 }),
      bulb({ at: [-2.3, 6.4, 0], size: 0.85 }),
      bulb({ at: [2.7, 5, -0.4], size: 0.7 }),
    ],
  }),
};
