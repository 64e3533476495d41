/*
 * Shows an egg crossing a bridge of glass panes between cliffs while a woodpecker stands at a
 * cracked one. The builders put their origin where things meet, such as the top of a cliff or the
 * middle of a pane, so that bridge and cliffs line up near height 0. The wide picture lays the
 * bridge along x. The tall one lays it along z and looks down on it, with clouds and land far
 * below.
 */
import { eggbertTheEgg } from '../../props/eggbert.ts';
import { cloud, tree } from '../../props/outdoors.ts';
import { withoutShadow } from '../../studio/mergeScene.ts';
import { createRandom } from '../../studio/random.ts';
import { felt, glass, lighter, matte } from '../../studio/paint.ts';
import { ball, box, group, pill, type Point, post, ring, tube } from '../../studio/solids.ts';
import { type Cover, WIDE } from '../Cover.ts';

/**
 * The pane lies flat with its width along x and a depth of 2.6, and it has brighter strips on its
 * two long edges. It takes no turn, so a caller that needs one wraps it in a group.
 */
export const glassPane = (at: Point, width: number, isCracked = false) => {
  const random = createRandom(`pane${at[0]}`);
  return group(
    [
      box(glass('#8fe8f5', 0.5), width, 0.2, 2.6, { edgeRadius: 0.07 }),
      ...[-1, 1].map((side) =>
        box(glass('#e8feff', 0.85), width, 0.24, 0.12, { at: [0, 0, side * 1.28], edgeRadius: 0.05 }),
      ),
      ...(isCracked
        ? Array.from({ length: 9 }, (_, i) => {
            // Nine steps of 0.7 come to 6.3, almost exactly a full circle, so the cracks spread
            // evenly around the centre.
            const angle = i * 0.7;
            // The upper limit of 1.2 is half of the 2.4 width used here. A narrower pane would let
            // cracks stick out past its edge.
            const radius = random(0.7, 1.2);
            // The middle point is at half the radius but 0.2 further round, which bends each
            // crack. Height 0.12 lifts them just above the glass, whose surface is at 0.1.
            return tube(
              '#ffffff',
              [
                [0, 0.12, 0],
                [Math.cos(angle + 0.2) * radius * 0.5, 0.12, Math.sin(angle + 0.2) * radius * 0.5],
                [Math.cos(angle) * radius, 0.12, Math.sin(angle) * radius],
              ],
              [0.06, 0.02],
            );
          })
        : []),
    ],
    { at },
  );
};
/**
 * Hangs six layers down from the given position. Each is a fifth of the height, so the stack
 * reaches 1.2 times size[1]: 9 gives layers of 1.8 and a depth of 10.8. Odd layers are 0.4 wider
 * and lighter, and the flat green ball spreads a little past the top layer.
 */
export const cliff = (at: Point, size: Point) =>
  group(
    [
      ...Array.from({ length: 6 }, (_, i) =>
        box(
          matte(lighter('#d9584a', i % 2 ? 0.16 : 0)),
          size[0] + (i % 2 ? 0.4 : 0),
          size[1] / 5,
          size[2] + (i % 2 ? 0.4 : 0),
          { at: [0, -((i + 0.5) * size[1]) / 5, 0], edgeRadius: 0.35 },
        ),
      ),
      ball(felt('#7ac04a'), [size[0] * 0.56, 0.4, size[2] * 0.56], { at: [0, 0, 0] }),
    ],
    { at },
  );
/**
 * Each ring is higher and wider than the one before, with radii 0.85, 0.94 and 1.03, so the stack
 * opens like a bowl around the two eggs.
 */
export const nest = (at: Point, size: number) =>
  group(
    [
      ...[0, 0.22, 0.4].map((y, i) =>
        ring(felt(i % 2 ? '#c99a4a' : '#a87a34'), 0.85 + i * 0.09, 0.24, { at: [0, y, 0], turn: [90, 0, 0] }),
      ),
      ...[-0.3, 0.32].map((x) => ball('#ffd9a0', [0.34, 0.44, 0.34], { at: [x, 0.55, 0] })),
    ],
    { at, size },
  );
/**
 * The beak points to +x and the one eye is on the +z side, so the bird has to show that side to
 * the camera.
 */
const woodpecker = (where: { at: Point; turn: Point; size: number }) =>
  group(
    [
      ball(felt('#2f3a5f'), [0.6, 0.85, 0.6], { at: [0, 0, 0] }),
      ball(felt('#ffffff'), [0.42, 0.6, 0.3], { at: [0.2, -0.08, 0.34] }),
      ball(felt('#ff3b3b'), 0.52, { at: [0.15, 0.95, 0] }),
      post(felt('#ff3b3b'), 0.26, 0.04, 0.7, { at: [-0.1, 1.25, 0], turn: [0, 0, 34] }),
      post('#ffc83d', 0.14, 0.03, 0.95, { at: [0.55, 0.95, 0], turn: [0, 0, -96] }),
      ball('#1c1426', 0.09, { at: [0.4, 1.1, 0.42] }),
      ball('#ffffff', 0.035, { at: [0.44, 1.14, 0.5] }),
      ball(felt('#1f2747'), [0.2, 0.6, 0.4], { at: [-0.35, -0.1, 0.3], turn: [0, 0, -14] }),
    ],
    where,
  );
/**
 * The three clouds keep their distances to each other, and y moves them as a set.
 */
export const cloudsAt = (y: number) => [
  withoutShadow(cloud('e1', '#ffffff', { at: [-6, y, -13], size: 2.3 })),
  withoutShadow(cloud('e2', '#ffffff', { at: [5, y - 1, -11], size: 2.7 })),
  withoutShadow(cloud('e3', '#f2feff', { at: [1, y + 4, -20], size: 2 })),
];

export const cover: Cover = {
  // Panes 2.4 wide stand 2.6 apart, which leaves gaps of 0.2. The poles are 11 long and reach 5.5
  // each way, into the cliffs whose inner sides are at 5.
  landscape: () => ({
    view: { ...WIDE, from: [1, 2.2, 14], at: [0.1, 2.4, 0], lens: 19 },
    things: [
      ...cloudsAt(-1.4),
      cliff([-7.2, 0.1, -0.8], [4.4, 9, 5]),
      cliff([7.2, 0.1, -0.8], [4.4, 9, 5]),
      nest([6, 0.45, -0.2], 0.9),
      tree('round', '#5f9a3a', { at: [-6.2, 0.2, -2], size: 0.9 }),
      ...[-3.9, -1.3, 1.3, 3.9].map((x, i) => glassPane([x, 0.05, 0], 2.4, i === 1)),
      ...[-1.5, 1.5].map((z) => pill(matte('#c98a4b'), 0.09, 11, { at: [0, 0, z], turn: [0, 0, 90] })),
      eggbertTheEgg(
        { mood: 'scared', lookDirection: [-0.9, -0.4] },
        [
          [-1.75, 0.5, 0.4],
          [1.75, 0.75, 0.4],
        ],
        [
          [-0.25, -2.15, 0],
          [0.95, -1.25, 0.5],
        ],
        { at: [0.9, 2.75, 0.3], turn: [0, -6, -8], size: 1.18 },
      ),
      woodpecker({ at: [-2.7, 1.15, 0.7], turn: [0, -14, -8], size: 1 }),
    ],
  }),
  // The panes are built at the origin and then turned by 90 in a group, so their width runs along
  // z. Spaced 2.7 apart, they leave gaps of 0.3. The clouds at -9 float between the bridge and the
  // land, whose top is at -21.5.
  portrait: () => ({
    view: { from: [0, 11, 9.5], at: [0, 1.9, 0.8], lens: 28 },
    things: [
      ...Array.from({ length: 7 }, (_, i) =>
        withoutShadow(cloud(`d${i}`, '#ffffff', { at: [(i % 3) * 4 - 4, -9, 4 - i * 2.2], size: 2 })),
      ),
      box(matte('#a8e0b0'), 60, 1, 60, { at: [0, -22, -10] }),
      withoutShadow(ball(matte('#3aa8d8'), [4, 0.2, 20], { at: [2, -21.2, -8], turn: [0, 24, 0] })),
      ...[4, 1.3, -1.4, -4.1].map((z, i) =>
        group([glassPane([0, 0, 0], 2.4, i === 0)], { at: [0, 0, z], turn: [0, 90, 0] }),
      ),
      ...[-1.5, 1.5].map((x) => pill(matte('#c98a4b'), 0.1, 16, { at: [x, 0, 0], turn: [90, 0, 0] })),
      cliff([0, 0, -8.4], [9, 9, 5]),
      nest([0, 0.4, -7], 1.1),
      eggbertTheEgg(
        { mood: 'wow', lookDirection: [0, -1] },
        [
          [-1.7, 0.6, 0.4],
          [1.7, 0.6, 0.4],
        ],
        [
          [-0.4, -2.1, 0],
          [0.5, -2.1, 0.2],
        ],
        { at: [0, 2.4, 2.2], turn: [-32, 0, 5], size: 1.12 },
      ),
      woodpecker({ at: [-1.9, 0.7, 0], turn: [-20, 20, -8], size: 0.8 }),
    ],
  }),
};
