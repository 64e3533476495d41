/*
 * Builds the scene for one game cover in two layouts, a wide one and a tall one. Each layout is a
 * function, so its objects are made when it is called, not on import. Both start from the same
 * room, add the same cat with its own pose and stripe placement, and run a trail of dominoes along
 * a path given as a formula. Helpers that return arrays are spread into the list of things, while
 * single objects go in directly.
 */
import { figure } from '../../figure/figure.ts';
import { ORANGE, dominoTile } from '../../props/domino.ts';
import { tabbyStripes } from '../../props/tabbyStripes.ts';
import { withoutShadow } from '../../studio/mergeScene.ts';
import { createRandom } from '../../studio/random.ts';
import { felt, gloss, glow, lighter, matte } from '../../studio/paint.ts';
import { box, group, type Point } from '../../studio/solids.ts';
import { type Cover, TALL } from '../Cover.ts';

/**
 * Samples the path at even shares from 0 to 1 and turns each tile towards a point slightly further
 * along, so the row follows the curve. The path must also accept shares just above 1: with 30
 * tiles the last one looks ahead to 29.4 / 29, about 1.014. A count of 1 would divide zero by zero
 * and give NaN positions, so pass at least 2.
 */
export const dominoRow = (getPathPoint: (share: number) => Point, count: number, size: number) =>
  Array.from({ length: count }, (_, i) => {
    // The look-ahead skips the height, so tiles turn about the vertical axis only and stay upright
    // on a rising path. A path heading straight along +z gives atan2(0, positive) = 0 degrees, and
    // one heading along +x gives 90.
    const [x, y, z] = getPathPoint(i / (count - 1));
    const [nextX, , nextZ] = getPathPoint((i + 0.4) / (count - 1));
    return dominoTile(i, {
      at: [x, y, z],
      turn: [0, (Math.atan2(nextX - x, nextZ - z) * 180) / Math.PI, 0],
      size,
    });
  });
/**
 * The const assertion keeps values such as 'wide' and 'cat' as literal types, which lets both
 * layouts spread this object into a figure without them widening to string.
 */
export const biscuitTheCat = {
  colour: felt(ORANGE),
  head: 'wide',
  ears: 'cat',
  snout: 'cat',
  bellyColour: felt('#fff0dc'),
  tail: 'cat',
  dress: 'scarf',
  dressColour: '#2f8fe0',
} as const;
/**
 * Planks are 1.55 deep but set 1.57 apart, which leaves a thin dark seam between boards, from z =
 * 7 back to about -19.7. Their tops lie at y = 0, so that is the floor height for everything
 * placed in this room.
 */
export const parlour = () => {
  const random = createRandom('parlour');
  return [
    ...Array.from({ length: 18 }, (_, i) =>
      box(matte(lighter('#d99a55', random(0, 0.16))), 44, 1, 1.55, {
        at: [0, -0.5, 7 - i * 1.57],
        edgeRadius: 0.05,
      }),
    ),
    box(matte('#9fc49a'), 44, 22, 0.6, { at: [0, 10, -13] }),
    box('#fff6e4', 44, 0.9, 0.4, { at: [0, 0.45, -12.6], edgeRadius: 0.1 }),
    withoutShadow(
      group(
        [
          box('#ffffff', 5, 5.4, 0.3),
          box(glow('#bfe8ff', 0.3), 4.4, 4.8, 0.34),
          box('#ffffff', 0.2, 4.8, 0.4),
          box('#ffffff', 4.4, 0.2, 0.4),
        ],
        { at: [-6.4, 6.4, -12.5] },
      ),
    ),
    group(
      [
        box(felt('#e8607a'), 7, 1.4, 2.4, { at: [0, 0.9, 0], edgeRadius: 0.5 }),
        box(felt('#e8607a'), 7, 3, 1, { at: [0, 2, -1], edgeRadius: 0.5 }),
        ...[-1, 1].map((s) =>
          box(felt('#d04f68'), 1.1, 2.2, 2.6, { at: [s * 3.6, 1.2, 0], edgeRadius: 0.45 }),
        ),
      ],
      { at: [5.4, 0, -10] },
    ),
  ];
};

export const cover: Cover = {
  // The domino path starts beside the cat at z = 3.4 and winds back to z = -8.6. Its swing shrinks
  // through the factor (1 - t * 0.3), from full width to 70 percent at the far end.
  landscape: () => ({
    view: { from: [1, 3.6, 13.5], at: [-0.4, 2.25, 0], lens: 26.5 },
    things: [
      ...parlour(),
      ...dominoRow(
        (t) => [1.1 + Math.sin(t * 4.4) * 4.2 * (1 - t * 0.3) + t * 0.6, 0, 3.4 - t * 12],
        30,
        0.98,
      ),
      figure(
        {
          ...biscuitTheCat,
          extraObjects: [group([tabbyStripes], { at: [0, -0.5, 0] })],
          pose: 'sit',
          stance: { rightHand: [1.2, 1.2, 1], leftHand: [-0.7, 0.6, 0.6] },
          face: { mood: 'happy', eyes: 'big', lookDirection: [0.9, -0.5] },
        },
        { at: [-2.4, 0.15, 2.2], turn: [-4, 26, 0], size: 1.46 },
      ),
    ],
  }),
  // Four coloured slabs shrink as they rise, with centres at y = 0.43, 1.29, 2.15 and 3.01. The
  // top one ends near 3.44, just under the cat at 3.55, so changing the pile means moving the cat
  // too. Each cream box is lower than its cover but sticks out slightly at the right and front,
  // which reads as page edges.
  portrait: () => ({
    view: { ...TALL, from: [0, 7.4, 16], at: [0, 3.2, 0] },
    things: [
      ...parlour(),
      ...[0, 1, 2, 3].map((i) =>
        group(
          [
            box(
              gloss(['#3fc98a', '#ff4f6a', '#2f8fe0', '#ffd23f'][i] ?? ''),
              4.6 - i * 0.75,
              0.85,
              3.4 - i * 0.5,
              { edgeRadius: 0.14 },
            ),
            box('#fffaf0', 4.45 - i * 0.75, 0.62, 3.42 - i * 0.5, { at: [0.1, 0, 0.04], edgeRadius: 0.05 }),
          ],
          { at: [-0.3 + (i % 2) * 0.2, 0.43 + i * 0.86, -1], turn: [0, i * 7 - 10, 0] },
        ),
      ),
      figure(
        {
          ...biscuitTheCat,
          extraObjects: [group([tabbyStripes], { at: [0, -0.12, -0.44], turn: [22, 0, 0] })],
          pose: 'sit',
          stance: {
            rightHand: [1.1, 0.35, 1.2],
            leftHand: [-0.6, 0.7, 0.7],
            bodyTurn: [14, 0, 0],
            headTurn: [12, 0, 0],
          },
          face: { mood: 'happy', eyes: 'big', lookDirection: [0.6, -1] },
        },
        { at: [-0.3, 3.55, -0.8], turn: [0, 10, 0], size: 1.22 },
      ),
      ...dominoRow((t) => [Math.sin(t * 5.6 + 2.2) * 2.9, 0, 1.4 + t * 3.2], 13, 0.82),
      dominoTile(2, { at: [2.1, 2.25, 0.6], turn: [0, 20, -34], size: 0.9 }),
    ],
  }),
};
