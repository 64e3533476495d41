/*
 * Shows a boy who pushes a wide broom through a supermarket and drives a heap of products before
 * him. `shelfProduct` makes the goods for the shelves, for the heap and for single pieces in the
 * air. `shelves` and `wave` scatter them with generators made from fixed seeds, so the scatter
 * does not depend on the order of calls. The tall layout uses higher shelves and a second heap in
 * mid-air.
 */
import { figure } from '../../figure/figure.ts';
import { createRandom } from '../../studio/random.ts';
import { gloss, glow, matte, metal, paint, striped } from '../../studio/paint.ts';
import { ball, box, group, lathe, pill, type Point, post } from '../../studio/solids.ts';
import type { Cover } from '../Cover.ts';

const COLOURS = ['#ff4436', '#2fb86a', '#ffc21f', '#3f8fe0', '#8a5cf0', '#ff8a3d'];
/** One of the five kinds of products on the shelves. */
export const shelfProduct = (variant: number, where: { at: Point; turn?: Point; size?: number }) => {
  // Colour repeats after six variants and kind after five, so pairs repeat only after 30. Variant
  // 7 takes the second colour and kind 2, but the two kinds made of one plain ball ignore the
  // colour.
  const colour = COLOURS[variant % COLOURS.length] ?? '#ff4436';
  switch (variant % 5) {
    case 0:
      return group(
        [
          post(striped(metal(colour), '#ffffff', 'rows', 0.5), 0.34, 0.34, 0.9, {
            sides: 18,
            edgeRadius: 0.05,
          }),
        ],
        where,
      );
    // The white ball is flattened to 0.05 and centred just beyond the front face at 0.225, so it
    // shows as a round label. The label makes +z the front, which matters for how `shelves` turns
    // its products.
    case 1:
      return group(
        [
          box(gloss(colour), 0.75, 1.1, 0.45, { at: [0, 0.55, 0], edgeRadius: 0.06 }),
          ball('#ffffff', [0.22, 0.22, 0.05], { at: [0, 0.65, 0.23] }),
        ],
        where,
      );
    // A small ball is scaled up to a radius of about 0.41. With its centre at 0.4 it rests on the
    // base level, like the other kinds.
    case 2:
      return group([ball(gloss('#ff8a1f'), 0.24, { at: [0, 0.4, 0], size: 1.7 })], where);
    // The profile lists radius and height from bottom to top. It starts and ends at radius 0,
    // which closes the base and the cap; the drop from 0.32 to 0.13 forms the neck.
    case 3:
      return group(
        [
          lathe(
            gloss(colour),
            [
              [0, 0],
              [0.3, 0.02],
              [0.32, 0.6],
              [0.13, 0.95],
              [0.13, 1.15],
              [0, 1.16],
            ],
            { sides: 16 },
          ),
        ],
        where,
      );
    default:
      return group([ball(gloss('#4fae3a'), [0.2, 0.16, 0.16], { at: [0, 0.4, 0], size: 2.6 })], where);
  }
};
/**
 * Rows and places are rounded down: height 7 gives four boards, height 11 gives six, and length 19
 * gives 19 places per board.
 */
const shelves = (side: number, length: number, height: number) => {
  // The side is part of the seed, so the left and right shelves differ from each other.
  const random = createRandom(`shelf${side}`);
  // Goods stand at 0.45 plus the row's height, exactly the top of a board centred at 0.35. Turning
  // by `side * -90` points their fronts into the aisle, with up to 10 degrees of disorder. A draw
  // of 0.14 or less leaves `undefined` as an empty place, so `group` has to accept such entries.
  // The final shift puts the near end at z 4 for any length.
  return group(
    [
      box(matte('#e4eaf0'), 0.4, height, length, { at: [side * 1, height / 2, 0], edgeRadius: 0.06 }),
      ...Array.from({ length: Math.floor(height / 1.75) }, (_, row) => [
        box(gloss('#ff4436'), 1.7, 0.2, length, { at: [0, 0.35 + row * 1.75, 0], edgeRadius: 0.07 }),
        ...Array.from({ length: Math.floor(length / 0.98) }, (__, i) =>
          random() > 0.14
            ? shelfProduct(Math.floor(random(0, 30)), {
                at: [-side * 0.2, 0.45 + row * 1.75, (i + 0.5) * 0.98 - length / 2],
                turn: [0, side * -90 + random(-10, 10), 0],
                size: 1.12,
              })
            : undefined,
        ),
      ]).flat(),
    ],
    { at: [side * 5.4, 0, -length / 2 + 4] },
  );
};
/**
 * The shelf height also sets the lamp, which hangs 2.2 above it: at 9.2 for height 7 and at 13.2
 * for height 11.
 */
export const supermarketAisle = (shelfHeight: number) => [
  box(paint('#eef3f6', { roughness: 0.2, lacquer: 0.8 }), 40, 1, 50, { at: [0, -0.5, -14] }),
  ...[-1.6, 1.6].map((x) => box(matte('#d3dde6'), 0.08, 0.04, 50, { at: [x, 0.01, -14] })),
  shelves(-1, 19, shelfHeight),
  shelves(1, 19, shelfHeight),
  box(matte('#2fb86a'), 14, 14, 0.5, { at: [0, 7, -18] }),
  box(glow('#ffffff', 0.5), 1.4, 0.2, 16, { at: [0, shelfHeight + 2.2, -8] }),
];
/**
 * Bristles are 0.2 apart, so a width of 6.6 has 33, from x -3.2 to 3.2; widths that are multiples
 * of 0.2 fill the bar evenly. The handle's lower end meets the bar near z 0 and its upper end is
 * about 2 further back at height 3, so the pusher belongs 2 behind the broom.
 */
export const broom = (width: number, where: { at: Point; turn?: Point }) =>
  group(
    [
      box(gloss('#ff4436'), width, 0.42, 0.6, { at: [0, 0.75, 0], edgeRadius: 0.16 }),
      ...Array.from({ length: Math.round(width / 0.2) }, (_, i) =>
        post(matte(i % 2 ? '#ffd23f' : '#f2b82a'), 0.1, 0.12, 0.75, {
          at: [(i + 0.5) * 0.2 - width / 2, 0, 0.05],
          sides: 6,
          turn: [8, 0, 0],
        }),
      ),
      pill(matte('#c98a4b'), 0.11, 3, { at: [0, 1.9, -1], turn: [-42, 0, 0] }),
    ],
    where,
  );
/**
 * `width` is the reach to either side. Multiplying two draws for the height makes low values more
 * frequent, so the heap is dense at the bottom and thins out towards `height`.
 */
const wave = (count: number, width: number, from: Point, height: number) => {
  // The fixed seed starts the same sequence on every call, so product 3 has the same kind, turn
  // and size in both heaps of the tall layout; only place and spread differ.
  const random = createRandom('wave');
  return Array.from({ length: count }, (_, i) =>
    shelfProduct(i, {
      at: [
        from[0] + random(-width, width),
        from[1] + random(0, height) * random(0, 1),
        from[2] + random(-0.6, 1),
      ],
      turn: [random(0, 360), random(0, 360), random(0, 360)],
      size: random(1, 1.35),
    }),
  );
};
export const leoTheBoy = {
  hair: 'bowl',
  hairColour: '#3a2a4a',
  wears: 'glasses',
  wearsColour: '#ff4436',
  topColour: '#ffffff',
  dress: 'apron',
  dressColour: striped(matte('#2fb86a'), '#ffffff', 'columns', 0.14),
  legColour: '#3b5a8a',
} as const;

export const cover: Cover = {
  // The broom is 2 in front of the boy, which brings the top of its handle to his depth. The three
  // last products are placed by hand where the heap, at most 1.1 high, does not reach.
  landscape: () => ({
    view: { from: [0, 4, 13.5], at: [0, 2, 0], lens: 29 },
    things: [
      ...supermarketAisle(7),
      figure(
        { ...leoTheBoy, pose: 'push', face: { mood: 'glad', eyes: 'wide' } },
        { at: [0, 0, -0.4], turn: [0, 10, 0], size: 1.42 },
      ),
      broom(6.6, { at: [0, 0, 1.6] }),
      ...wave(30, 3.5, [0, 0.1, 2.6], 1.1),
      shelfProduct(2, { at: [-3.1, 3.1, 0.6], turn: [0, 0, 30], size: 1.4 }),
      shelfProduct(1, { at: [-2.2, 4.3, 0], turn: [20, 20, -30], size: 1.3 }),
      shelfProduct(3, { at: [3, 2.4, 1], turn: [10, 0, 50], size: 1.3 }),
    ],
  }),
  portrait: () => ({
    view: { from: [0, 5, 16], at: [0, 3.3, 0], lens: 33 },
    things: [
      ...supermarketAisle(11),
      figure(
        { ...leoTheBoy, pose: 'push', face: { mood: 'wow', lookDirection: [0.3, 1] } },
        { at: [0, 0, 0.6], turn: [0, -8, 0], size: 1.3 },
      ),
      broom(5, { at: [0, 0, 2.8] }),
      ...wave(20, 2.4, [0, 0.1, 3.8], 1),
      ...wave(13, 2.9, [0, 4.4, 0], 4.6),
    ],
  }),
};
