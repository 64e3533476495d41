/*
 * Sets up two warehouse scenes in which a worker and a boxing glove meet a pile of crates: a wide
 * one with a crate tipping over, and a tall one with a stack and the worker falling at its top.
 * The hall supplies floor, wall, shelves and floor stripes, and the covers add crates with or
 * without faces. Crates are placed by their base and are about one unit high before scaling, so a
 * crate's height plus its size gives the place of the next one up.
 */
import { figure } from '../../figure/figure.ts';
import { boxingGlove } from '../../props/boxingGlove.ts';
import { puffs } from '../../props/puffs.ts';
import { crate } from '../../props/things.ts';
import { face, type Mood } from '../../studio/face.ts';
import { gloss, glow, matte } from '../../studio/paint.ts';
import { box, group, type Point } from '../../studio/solids.ts';
import { type Cover, TALL, WIDE } from '../Cover.ts';
import { heroes } from '../heroes.ts';

/**
 * Puts a face on a crate and moves both as one, so a tipped crate keeps its face on the front.
 */
export const crateWithFace = (mood: Mood, where: { at: Point; turn?: Point; size: number }) => {
  // Kept in a variable because the same crate is passed to face() and also put in the group.
  const wood = crate('#e0a45a');
  // The face's centre and size are in the crate's own units, so they hold for crates of any size;
  // the group applies the scale afterwards.
  return group([wood, face(wood, { mood, eyesCentre: [0, 0.58], size: 0.46 })], where);
};
/**
 * The height places the ceiling lamp and nothing else. The floor's top is at -1.1, and the stripes
 * at -1.07 are 0.06 thick, so they lie on it. The lowest shelf is 0.4 thick and centred at 2.4, so
 * the crates on it stand at 2.6. Subtracting 2 from their x puts them at -6, -2, 2 and 6, in front
 * of the pillars.
 */
const hall = (height: number) => [
  box(matte('#2f5f74'), 40, 1, 20, { at: [0, -1.6, 0] }),
  box(matte('#f7dc3a'), 40, 30, 0.5, { at: [0, 8, -7] }),
  ...[-6, -2, 2, 6].map((x) => box(matte('#3a728a'), 0.5, 30, 0.5, { at: [x, 8, -6.4], edgeRadius: 0.1 })),
  ...[2.4, 6.4, 10.4].map((y) => box(gloss('#ff8a2f'), 40, 0.4, 0.6, { at: [0, y, -6], edgeRadius: 0.12 })),
  ...[-4, 0, 4, 8].map((x, i) => crate(['#c98a45', '#d99a55'][i % 2], { at: [x - 2, 2.6, -5.6], size: 1.5 })),
  box(glow('#ffffff', 0.8), 3.4, 0.3, 2, { at: [0, height, -3] }),
  ...Array.from({ length: 12 }, (_, i) =>
    box(matte(i % 2 ? '#ffd21f' : '#2b3a4a'), 1.1, 0.06, 0.6, {
      at: [(i - 5.5) * 1.15, -1.07, 3.6],
      turn: [0, 24, 0],
      edgeRadius: 0.02,
    }),
  ),
];

export const cover: Cover = {
  // A negative turn around z tips the big crate to the right, away from the worker who pushes from
  // the left. The small plain crate at 0.9 rests on the one below: -1.1 + 1.9 = 0.8, with a little
  // room for its tilt.
  landscape: () => ({
    view: WIDE,
    things: [
      ...hall(12),
      crateWithFace('scared', { at: [2, -0.9, 0], turn: [0, -8, -20], size: 3.3 }),
      crateWithFace('wow', { at: [4.7, -1.1, 0.8], turn: [0, -20, 0], size: 1.9 }),
      crate('#c98a45', { at: [4.9, 0.9, 0.4], size: 1.6, turn: [0, 14, -12] }),
      figure(
        {
          ...heroes.bram,
          pose: 'push',
          stance: {
            leftHand: [-0.2, 1.7, 1.2],
            rightHand: [0.75, 1.6, 1.1],
            bodyTurn: [6, 0, 6],
            headTurn: [-16, 0, 0],
          },
          face: { mood: 'scared', mouth: 'none', lookDirection: [1, 0.3] },
        },
        { at: [-2.1, -1.1, 1.1], turn: [0, 14, 0], size: 1.42 },
      ),
      boxingGlove('#ff2f3f', 2.6, { at: [-4.7, 2, -0.6], turn: [0, -10, 6], size: 0.9 }),
      puffs('ct', '#fff0b0', [0, 0, 0], [1.6, 0.2, 0], 6, { at: [0.9, -1, 1.8], size: 0.6 }),
    ],
  }),
  // The stack adds up from the floor: -1.1 + 2.7 = 1.6 for the second crate, 1.6 + 2.1 = 3.7 for
  // the third, placed at 3.75, and 3.75 + 1.5 = 5.25 for the worker's feet, placed at 5.15.
  // Resizing one crate means moving all that is above it.
  portrait: () => ({
    view: { ...TALL, from: [0, 4.4, 17.5], at: [0, 3.9, 0] },
    things: [
      ...hall(13),
      crateWithFace('strain', { at: [-0.4, -1.1, 0], turn: [0, 10, 0], size: 2.7 }),
      crateWithFace('wow', { at: [0.3, 1.6, 0.1], turn: [0, -14, -7], size: 2.1 }),
      crate('#c98a45', { at: [-0.1, 3.75, 0], turn: [0, 20, 8], size: 1.5 }),
      crateWithFace('happy', { at: [2.3, -1.1, 1.2], turn: [0, -20, 0], size: 1.5 }),
      figure(
        {
          ...heroes.bram,
          pose: 'fall',
          stance: { leftFoot: [0, 0, 0], rightFoot: [1, 0.75, 0.3] },
          face: { mood: 'scared', mouth: 'none', lookDirection: [-0.5, -1] },
        },
        { at: [-0.3, 5.15, 0.2], turn: [0, 12, -10], size: 0.88 },
      ),
      boxingGlove('#ff2f3f', 2.2, { at: [-2, 3.1, 1], turn: [0, -10, 10], size: 0.72 }),
    ],
  }),
};
