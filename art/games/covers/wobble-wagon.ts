/*
 * Builds the wide and the tall cover of an overloaded truck chased by a tornado with a face. Small
 * builders make single pieces of cargo, the pile stacks them at fixed heights, and each layout
 * wraps the pile in a group of its own and hands it to the truck. One flag decides whether the
 * pile gets its extra top layer. Both layouts call the same backdrop builder, so hills and trees
 * are identical in the two pictures, while tornado, truck and ground differ in place and size.
 */
import { cloud, hill, tree } from '../../props/outdoors.ts';
import { pickupTruck } from '../../props/pickupTruck.ts';
import { puffs } from '../../props/puffs.ts';
import { crate } from '../../props/things.ts';
import { withoutShadow } from '../../studio/mergeScene.ts';
import { face } from '../../studio/face.ts';
import { felt, gloss, gold, matte, striped } from '../../studio/paint.ts';
import { ball, box, group, lathe, type Point, post, tube } from '../../studio/solids.ts';
import { type Cover, TALL, WIDE } from '../Cover.ts';

/**
 * The first radius is 1.15 times the others, so the default 0.72 gives about 0.83 by 0.72 by 0.72.
 * The tilt is fixed, and only place and size vary.
 */
export const melon = (at: Point, size = 0.72) =>
  ball(striped(gloss('#2f9a4a'), '#8fdc6a', 'rays', 7), [size * 1.15, size, size], { at, turn: [0, 20, 14] });
/**
 * The two nested lists pair each x sign with each z sign, which gives four legs at 0.48 and 0.42
 * from the middle. The group's origin is at the feet, so a turn swings the chair about that point
 * and not about its seat.
 */
const chair = (at: Point, turn: Point) =>
  group(
    [
      box('#ffb52e', 1.2, 0.22, 1.1, { at: [0, 0.9, 0] }),
      box('#ffb52e', 1.2, 1.2, 0.22, { at: [0, 1.5, -0.5] }),
      ...[-1, 1].flatMap((x) =>
        [-1, 1].map((z) => post('#d98a1f', 0.11, 0.09, 0.9, { at: [x * 0.48, 0, z * 0.42] })),
      ),
    ],
    { at, turn },
  );
/**
 * The profile runs from the axis up the outside to the widest radius, 1.25, over the rim at 1.05
 * and back down to the axis at height 0.5. That return path makes the hollow, so the order of the
 * points matters. The unequal size then squeezes the round shape to an oval.
 */
const bath = (at: Point, turn: Point) =>
  group(
    [
      lathe(
        gloss('#ffffff'),
        [
          [0, 0.1],
          [0.8, 0.16],
          [1.1, 0.8],
          [1.25, 0.95],
          [1.18, 1.05],
          [1, 0.9],
          [0, 0.5],
        ],
        { size: [1.3, 1, 0.85] },
      ),
      ...[-1, 1].map((x) => ball(gold(), 0.16, { at: [x * 0.8, 0.08, 0.4] })),
    ],
    { at, turn },
  );
const lamp = (at: Point, turn: Point) =>
  group([post('#7a4bd8', 0.3, 0.12, 0.9), post('#ff8ac4', 0.62, 0.36, 0.7, { at: [0, 0.85, 0] })], {
    at,
    turn,
  });
/** A pile of things. The higher it is, the more it leans. */
export const cargoPile = (isHigh: boolean) =>
  group([
    group([crate('#d99a55')], { at: [-0.42, 0, 0], size: 1.1 }),
    group([crate('#c98a45')], { at: [0.6, 0, 0.1], turn: [0, 14, 0], size: 0.95 }),
    bath([0.1, 1.15, 0], [0, 6, -6]),
    melon([-0.4, 2.1, 0.1]),
    melon([0.75, 2.05, 0.1], 0.66),
    chair([0.35, 2.5, 0], [0, -14, -14]),
    lamp([1, 3.55, 0.1], [0, 0, -20]),
    ...(isHigh
      ? [
          box('#2f8fe0', 1.7, 0.85, 1.1, { at: [1.1, 4.95, 0], turn: [0, 12, -12], edgeRadius: 0.16 }),
          melon([1.2, 5.9, 0], 0.6),
          chair([1.3, 6.3, 0], [0, 40, -164]),
        ]
      : []),
    tube(
      matte('#8a5a34'),
      [
        [-1.1, 0.1, 0.6],
        [-0.6, 1.8, 0.95],
        [0.8, 2.6, 0.8],
        [1.3, 1.4, 0.6],
        [1.1, 0.1, 0.6],
      ],
      0.06,
    ),
  ]);
export const tornado = (at: Point, size: number) => {
  // Nine flattened balls form the funnel. From i = 0 to i = 8 the height goes from 0.25 to 4.09
  // and the x radius from 0.35 to 2.27. The sine shifts each one sideways by at most 0.32, and the
  // tilt flips between 7 and -7 degrees.
  const body = group(
    Array.from({ length: 9 }, (_, i) =>
      ball(felt(i % 2 ? '#8aa3b8' : '#a8bccb'), [0.35 + i * 0.24, 0.3, 0.35 + i * 0.2], {
        at: [Math.sin(i * 0.9) * 0.32, 0.25 + i * 0.48, 0],
        turn: [0, 0, i % 2 ? 7 : -7],
      }),
    ),
  );
  // The body must exist first, because face takes it as an argument as well as sharing the group
  // with it. The eyes at height 3.2 fall near the ball at i = 6, which sits at 3.13, so a new
  // spacing of the balls needs a new eye height. Place and size go on the outer group and move
  // both together.
  return group([body, face(body, { mood: 'angry', eyesCentre: [0.1, 3.2], size: 1.5, cheeks: false })], {
    at,
    size,
  });
};
/**
 * Only the pieces at depth -20 and beyond lose their shadow. The trees at -6 keep theirs.
 */
const hills = () => [
  withoutShadow(hill('#d9b04a', 12, 5, { at: [-9, -4.4, -20] })),
  withoutShadow(hill('#e8c86a', 14, 5.6, { at: [9, -5, -24] })),
  withoutShadow(cloud('o1', '#ffffff', { at: [7, 5.6, -22], size: 1.9 })),
  tree('round', '#4f8a3a', { at: [6.2, -1.6, -6] }),
  tree('pine', '#4f8a3a', { at: [-6.4, -1.4, -6] }),
];

export const cover: Cover = {
  // The low pile ends with the lamp here. It needs its own quarter turn inside the truck, which is
  // itself turned 48 degrees and tipped by 14.
  landscape: () => ({
    view: WIDE,
    things: [
      ...hills(),
      ball(matte('#e0a82e'), [12, 4, 6], { at: [0.5, -5, 0] }),
      pickupTruck(
        '#e8433a',
        { mood: 'scared', lookDirection: [0.4, 0.6] },
        group([cargoPile(false)], { size: 0.95, turn: [0, -90, 0] }),
        { at: [0.4, -0.95, 0.6], turn: [4, 48, 14], size: 1.14 },
      ),
      tornado([-4.5, -0.6, -2.4], 1.15),
      puffs('p', '#fff0c4', [0, 0, 0], [-1.6, 0.4, 0], 7, { at: [-1.9, -0.9, 1.2], size: 0.7 }),
      melon([4.5, 2, 1], 0.62),
    ],
  }),
  // The high pile adds a box, a melon and a chair turned almost upside down. The chair's origin is
  // at 6.3, about 6.2 after the 0.98 scale, so this version needs the tall view.
  portrait: () => ({
    view: TALL,
    things: [
      ...hills(),
      ball(matte('#e0a82e'), [8, 4, 6], { at: [0, -5.1, 0] }),
      tornado([-2.4, 0.4, -5], 1.25),
      pickupTruck(
        '#e8433a',
        { mood: 'strain' },
        group([cargoPile(true)], { size: 0.98, turn: [0, -10, 0] }),
        {
          at: [-0.2, -0.7, 0.6],
          turn: [0, 12, 3],
          size: 1,
        },
      ),
    ],
  }),
};
