/*
 * Builds the wide and tall covers of a carpenter swinging a hammer at frightened nails in front of
 * an unfinished house frame. The boards' upper face lies at -1.1, and the nails, the posts and the
 * carpenter all start from that height, so moving the boards means moving them too. Boards and
 * beams take their shades from one wood colour.
 */
import { figure } from '../../figure/figure.ts';
import { puffs } from '../../props/puffs.ts';
import { clawHammer } from '../../props/clawHammer.ts';
import { cloud } from '../../props/outdoors.ts';
import { withoutShadow } from '../../studio/mergeScene.ts';
import { darker, lighter, matte } from '../../studio/paint.ts';
import { box, type Point } from '../../studio/solids.ts';
import { type Cover, TALL, WIDE } from '../Cover.ts';
import { heroes } from '../heroes.ts';
import { nail } from '../../props/nail.ts';

export const WOOD = '#e4ad66';
/**
 * The argument near is the centre of the front board; the other eight go back from it. They are
 * 2.1 deep at a spacing of 2.14, which leaves a seam of 0.04. With near at 4 the last board is
 * centred at -13.12.
 */
const boards = (near: number) =>
  Array.from({ length: 9 }, (_, i) =>
    box(matte(i % 2 ? WOOD : lighter(WOOD, 0.14)), 40, 0.7, 2.1, {
      at: [0, -1.45, near - i * 2.14],
      edgeRadius: 0.1,
    }),
  );
const beam = (at: Point, size: Point, turn = 0) =>
  box(matte(darker(WOOD, 0.06)), size[0], size[1], size[2], { at, turn: [0, 0, turn], edgeRadius: 0.1 });
/**
 * The width is half the span: 6 puts the outer posts at x -6 and 6. The rafters are 1.14 times the
 * width, and at 25 degrees a length of 6.84 covers about 6.2 across, so the pair just meets over
 * the middle. Their rise grows with the width while the 0.75 lift is fixed, so check the joint
 * with the upper beam after a large change of width.
 */
export const houseFrame = (z: number, width: number, height: number) => [
  ...[-1, -0.33, 0.33, 1].map((x) => beam([x * width, height / 2 - 1.1, z], [0.55, height, 0.55])),
  beam([0, height - 1.1, z], [width * 2.2, 0.6, 0.6]),
  beam([-width / 2, height + 0.75, z], [width * 1.14, 0.5, 0.5], 25),
  beam([width / 2, height + 0.75, z], [width * 1.14, 0.5, 0.5], -25),
];

export const cover: Cover = {
  // The nine plain nails get their variety from the index: sizes cycle through 0.9, 1.3 and 1.7,
  // and leans run from -10 to 10 in steps of 5. The hammer is a thing of its own, not held through
  // the figure, so it won't follow if the carpenter or his hands are moved.
  landscape: () => ({
    view: { ...WIDE, at: [-0.5, 2.4, 0], lens: 24 },
    things: [
      withoutShadow(cloud('n1', '#ffffff', { at: [-6, 5.6, -22], size: 1.9 })),
      withoutShadow(cloud('n2', '#ffffff', { at: [7, 4.4, -20], size: 1.6 })),
      ...boards(4),
      ...houseFrame(-7.5, 6, 5),
      nail(2.1, { at: [1.2, -1.1, 1.6], turn: [0, 0, -5] }, { mood: 'scared', lookDirection: [-0.6, 1] }),
      nail(1.6, { at: [2.9, -1.1, 0.7], turn: [0, 0, 6] }, { mood: 'wow', lookDirection: [-1, 1] }),
      nail(2.3, { at: [4.6, -1.1, 1.4], turn: [0, 0, 4] }, { mood: 'sad', lookDirection: [-1, 0.6] }),
      ...(
        [
          [-5, -3.2],
          [-3, -4.4],
          [0.4, -3.4],
          [2.4, -4.6],
          [4.4, -3],
          [6, -4.8],
          [-0.8, 3.4],
          [5.8, 3.2],
          [-5.6, 2.8],
        ] as const
      ).map(([x, z], i) => nail(0.9 + (i % 3) * 0.4, { at: [x, -1.1, z], turn: [0, 0, (i % 5) * 5 - 10] })),
      figure(
        {
          ...heroes.hank,
          pose: 'throw',
          stance: { leftHand: [-0.5, 2.75, 0.5], rightHand: [0.6, 2.8, 0.3], bodyTurn: [-4, 0, 5] },
          face: { mood: 'angry', eyes: 'wide', mouth: 'none', lookDirection: [0.8, -0.4] },
        },
        { at: [-2.4, -1.1, 1], turn: [0, 14, 0], size: 1.4 },
      ),
      clawHammer('#2f8bff', { at: [0.5, 4.3, 1.4], turn: [0, 14, -66], size: 1.2 }),
    ],
  }),
  // Two frames stand one behind the other, the nearer one narrower and lower. As in the wide
  // picture, the hammer has to be lined up with the raised hands by hand. The dust puffs sit close
  // to the foot of the large nail and need to move with it.
  portrait: () => ({
    view: TALL,
    things: [
      withoutShadow(cloud('n1', '#ffffff', { at: [-4, 7.6, -22], size: 1.9 })),
      withoutShadow(cloud('n2', '#ffffff', { at: [5, 3.4, -20], size: 1.6 })),
      ...boards(4),
      ...houseFrame(-8, 3.8, 8),
      ...houseFrame(-4, 3.3, 6.6),
      nail(
        2.7,
        { at: [1.45, -1.1, 2], turn: [0, 0, -8], size: 1.1 },
        { mood: 'scared', lookDirection: [-0.4, 1], size: 0.56 },
      ),
      nail(0.7, { at: [-2.8, -1.1, 3] }),
      nail(0.5, { at: [2.8, -1.1, 0.4] }),
      nail(0.6, { at: [0, -1.1, 3.8] }),
      clawHammer('#2f8bff', { at: [0.9, 5.2, 1.4], turn: [0, 0, -70], size: 1.5 }),
      figure(
        {
          ...heroes.hank,
          pose: 'cheer',
          stance: { leftHand: [-0.75, 2.9, 0.4], rightHand: [0.35, 2.95, 0.5], bodyTurn: [0, 0, 6] },
          face: { eyes: 'wide', mouth: 'none', lookDirection: [1, 0] },
        },
        { at: [-1.4, -1.1, 1.2], turn: [0, 18, 0], size: 1.3 },
      ),
      puffs('d', '#ffe9c9', [-0.6, 0, 0], [0.7, 0, 0], 6, { at: [1.4, -1.1, 2.6], size: 0.5 }),
    ],
  }),
};
