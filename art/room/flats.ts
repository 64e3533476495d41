/*
 * Composes posters, a neon sign and a rug from shallow solids around a common centre, and returns
 * them as ungrouped lists. Local helpers turn a few measurements into repeated shapes: rays,
 * waves, glowing strokes and circles of ornaments. Depth decides what is visible, since larger z
 * values are nearer to the viewer. Sizes are literal numbers that depend on each other, so a
 * change to one outline usually affects its contents too.
 */
import type { Object3D } from 'three';
import { puddle } from '../brand/puddle.ts';
import { heart, softened, star } from '../props/shapes.ts';
import { face } from '../studio/face.ts';
import { felt, gloss, glow, matte } from '../studio/paint.ts';
import {
  ball,
  box,
  type Flat,
  group,
  pill,
  type Point,
  ring,
  slab,
  tube,
  type Where,
} from '../studio/solids.ts';

/** A poster with a white edge. What it shows may extend into the edge, but not beyond it. */
const createSheet = (wide: number, high: number, ground: string, shows: readonly Object3D[]): Object3D[] => [
  box(matte('#fffaf0'), wide - 0.04, high - 0.04, 0.16, { at: [0, 0, -0.9], round: 0.07 }),
  box(matte(ground), wide - 0.36, high - 0.36, 0.1, { at: [0, 0, -0.8], round: 0.045 }),
  ...shows,
];

/** Wide rays from a point to the edges of an upright rectangle. */
const createRays = (colour: string, wide: number, high: number, [x, y]: Flat, count: number): Object3D[] =>
  Array.from({ length: count }, (_, i) => {
    // Turns a position within one ray's step into a point on the rectangle's border. Shares are
    // fractions of the step, not of the whole circle.
    const edge = (share: number): Flat => {
      // With 11 rays a step is 32.7 degrees, and the ray fills its first half. The other half
      // stays free, which separates it from the next ray.
      const angle = ((i + share) / count) * Math.PI * 2;
      // Angle 0 points up and a quarter turn points right, since x comes from the sine.
      const [a, b] = [Math.sin(angle), Math.cos(angle)];
      // Measures how far the side ahead is in x and in y, and takes the shorter way. From [0, 0.1]
      // in 3.57 by 4.76, the first ray's share of 0.25 is 8.2 degrees: 12.5 to the right side, 2.3
      // to the top, so it ends at [0.33, 2.38]. The minimum of 1e-6 keeps an exactly upright or
      // level direction from dividing by zero.
      const reach = Math.min(
        (a > 0 ? wide / 2 - x : wide / 2 + x) / Math.max(1e-6, Math.abs(a)),
        (b > 0 ? high / 2 - y : high / 2 + y) / Math.max(1e-6, Math.abs(b)),
      );
      return [x + a * reach, y + b * reach];
    };
    // The shape is a fan of four points that starts at the common centre. A corner of the
    // rectangle between two of its border points is cut off by a straight line, so fewer rays
    // leave larger gaps at the corners.
    return slab(matte(colour), [[x, y], edge(0), edge(0.25), edge(0.5)], 0.04, {
      at: [0, 0, -0.74],
      round: 0.01,
    });
  });

/** A poster of 3.56 by 5.12 units. */
export const posterArcade = (): Object3D[] => {
  const body = '#ff5f8f';
  const ghost = group([ball('#ffd34d', [0.36, 0.36, 0.1])]);
  // The rays' 3.2 by 4.76 is the sheet's size less the 0.36 that its ground leaves free. The
  // machine is one group, so its tilt of 3 degrees applies to the screen, buttons and heart alike,
  // and their positions count from its middle.
  return createSheet(3.56, 5.12, '#4a2f9c', [
    ...createRays('#5b3cb8', 3.2, 4.76, [0, 0.5], 10),
    box('#8a6bf0', 3.16, 0.7, 0.06, { at: [0, -2.01, -0.72], round: 0.02 }),
    group(
      [
        box(gloss(body), 1.9, 3.5, 0.5, { at: [0, 0, 0], round: 0.2 }),
        box(glow('#ffe27a', 0.5), 1.7, 0.5, 0.2, { at: [0, 1.38, 0.26], round: 0.09 }),
        ...[-0.5, 0, 0.5].map((x) => star('#ff5f8f', { at: [x, 1.38, 0.38], size: 0.17 })),
        box('#2b2056', 1.6, 1.3, 0.2, { at: [0, 0.4, 0.22], round: 0.09 }),
        box(glow('#2fc6f0', 0.4), 1.36, 1.06, 0.1, { at: [0, 0.4, 0.32], round: 0.045 }),
        group([ghost, face(ghost, { mood: 'laugh', size: 0.42, cheeks: false })], { at: [-0.2, 0.42, 0.42] }),
        ...[0.26, 0.44, 0.6].map((x, i) =>
          ball(glow('#ffffff', 0.6), [0.05, 0.05, 0.03], { at: [x, 0.42 + i * 0.005, 0.4] }),
        ),
        box('#ffb03a', 2.06, 0.46, 0.5, { at: [0, -0.56, 0.3], round: 0.14 }),
        pill('#3a2f6c', 0.06, 0.34, { at: [-0.55, -0.42, 0.62] }),
        ball(gloss('#ff3d4d'), 0.16, { at: [-0.55, -0.22, 0.66] }),
        ...['#3ee6d6', '#ffffff', '#8a5cf0'].map((colour, i) =>
          ball(gloss(colour), [0.12, 0.12, 0.08], { at: [0.12 + i * 0.31, -0.54, 0.58] }),
        ),
        heart(gloss('#ffe27a'), { at: [0, -1.2, 0.28], size: [0.34, 0.34, 0.2] }),
      ],
      { at: [0, -0.35, -0.3], turn: [0, 0, 3] },
    ),
    star(gloss('#ffd34d'), { at: [-1.2, 1.85, -0.5], size: 0.26, turn: [0, 0, 16] }),
    star(gloss('#3ee6d6'), { at: [1.22, 1.5, -0.5], size: 0.2, turn: [0, 0, -12] }),
  ]);
};

/** A poster of 3.93 by 5.12 units. */
export const posterPuddle = (): Object3D[] => {
  // Draws only the crests. The callers add a box below each row to fill the water under them.
  const wave = (y: number, z: number, colour: string, count: number) =>
    Array.from({ length: count }, (_, i) => {
      // About half the width of the poster's ground, divided by the number of crests, so that a
      // row spans the same width with any count.
      const radius = 1.78 / count;
      // Crests are spread evenly to both sides of x 0: four of them stand at -1.31, -0.44, 0.44
      // and 1.31. They are wider than their distance, so the row has no holes.
      return ball(matte(colour), [radius * 1.12, radius * 0.9, 0.1], {
        at: [(2 * i + 1 - count) * radius * 0.985, y, z],
      });
    });
  // The two front rows of sea are at z 0.66 and 0.82, before the mascot, whose depth is reduced so
  // that it doesn't push through them. They are also narrowed a little, to 0.965 and 0.96, which
  // keeps the nearer layers within the sheet.
  return createSheet(3.93, 5.12, '#ffd877', [
    ...createRays('#ffbf5a', 3.57, 4.76, [0, 0.1], 11),
    ball(matte('#ff8a6a'), [1.5, 1.5, 0.04], { at: [0, 0.3, -0.7] }),
    ...wave(-1.36, -0.62, '#8fe9f2', 5),
    box(matte('#8fe9f2'), 3.56, 0.6, 0.1, { at: [0, -1.66, -0.62], round: 0.04 }),
    group(
      [
        puddle({
          face: { mood: 'laugh', eyes: 'smile' },
          left: [-1.55, 2.15, 0.3],
          right: [1.55, 2.15, 0.3],
        }),
      ],
      { at: [-0.04, -1.6, 0], size: [0.86, 0.86, 0.55], turn: [0, 0, -4] },
    ),
    // The sea in front of Puddle hides its feet.
    group([...wave(-1.6, 0, '#5cc8f5', 5), box(matte('#5cc8f5'), 3.5, 0.5, 0.1, { at: [0, -1.84, 0] })], {
      at: [0, 0, 0.66],
      size: [0.965, 1, 1],
    }),
    group([...wave(-1.92, 0, '#2f9fdc', 4), box(matte('#2f9fdc'), 3.5, 0.34, 0.1, { at: [0, -2.1, 0] })], {
      at: [0, 0, 0.82],
      size: [0.96, 1, 1],
    }),
    heart(gloss('#ff4d7b'), { at: [-1.3, 1.72, -0.4], size: [0.27, 0.27, 0.2], turn: [0, 0, 14] }),
    star(gloss('#ffffff'), { at: [1.36, -0.5, -0.4], size: [0.2, 0.2, 0.2], turn: [0, 0, -12] }),
  ]);
};

/**
 * The arguments are distances from the centre, so the rectangle is twice as wide and high. The
 * points go round in order, because neighbours in the list become edges.
 */
const corners = (x: number, y: number): Flat[] => [
  [-x, -y],
  [x, -y],
  [x, y],
  [-x, y],
];

/** A neon sign with the word "LIVE", 5.12 by 3.12 units. */
export const neonLive = (): Object3D[] => {
  // The tube's outer side reaches 2.27 + 0.13 = 2.4, which leaves a rim of 0.13 on the back plate,
  // whose half width is 2.53.
  const outline = softened(corners(2.27, 1.27), 0.5).map(([x, y]): Point => [x, y, 0]);
  // Lays a thin white tube over a coloured one along the same path. The shift of 0.1 is needed,
  // since without it the core would be hidden inside the thicker tube.
  const glass = (colour: string, points: readonly Point[], where: Parameters<typeof tube>[3] = {}) =>
    group([
      tube(glow(colour, 1), points, 0.13, where),
      tube(
        glow('#ffffff', 1),
        points.map(([x, y, z]): Point => [x, y, z + 0.1]),
        0.05,
        where,
      ),
    ]);
  // Raises the letters by 0.1, so that they stand before the frame around them, which stays at z
  // 0.
  const rod = (...points: readonly Flat[]) =>
    glass(
      '#ff4f93',
      points.map(([x, y]): Point => [x, y, 0.1]),
    );
  // The letters share a top at 0.68 and a bottom at -0.62. The middle bar of the E is at their
  // mean, 0.03, and is 0.1 shorter than the other two.
  return [
    slab(gloss('#2c2350'), softened(corners(2.53, 1.53), 0.6), 0.24, { at: [0, 0, -0.3], round: 0.1 }),
    glass('#3ee6d6', outline, { closed: true }),
    rod([-1.72, 0.68], [-1.72, -0.62]),
    rod([-1.72, -0.62], [-1.08, -0.62]),
    rod([-0.62, 0.68], [-0.62, -0.62]),
    rod([-0.16, 0.68], [0.27, -0.62]),
    rod([0.27, -0.62], [0.7, 0.68]),
    rod([1.2, 0.68], [1.2, -0.62]),
    rod([1.2, 0.68], [1.8, 0.68]),
    rod([1.2, 0.03], [1.7, 0.03]),
    rod([1.2, -0.62], [1.8, -0.62]),
  ];
};

/** A round rug with a diameter of 5.12 units, seen from above. */
export const rugRound = (): Object3D[] => {
  const circle = (radius: number, thick: number, colour: string) =>
    ring(felt(colour), radius, thick, { size: [1, 1, 0.6] });
  // Hands each item its finished place and turn, and leaves its shape to the callback. A callback
  // that needs a size adds it to a copy of the placement, as the hearts do.
  const round = (count: number, radius: number, draw: (where: Where, i: number) => Object3D) =>
    Array.from({ length: count }, (_, i) => {
      const angle = (i / count) * Math.PI * 2;
      // The turn has the opposite sign of the angle, because positions run clockwise while a
      // positive turn runs counterclockwise. Heart 4 of 16 is at [1.42, 0] with a turn of -90, so
      // its top points away from the centre.
      return draw(
        {
          at: [Math.sin(angle) * radius, Math.cos(angle) * radius, 0],
          turn: [0, 0, (-angle * 180) / Math.PI],
        },
        i,
      );
    });
  // The hearts' radius of 1.42 is the middle of the free band between the rings, which runs from
  // 1.14 to 1.71. Changed rings therefore need a new radius for the hearts.
  return [
    ball(felt('#fff1d8'), [2.44, 2.44, 0.1], { at: [0, 0, -0.12] }),
    ...round(32, 2.28, (where) => ball(felt('#5cc9c0'), [0.25, 0.26, 0.12], where)),
    circle(2.08, 0.13, '#fff8ea'),
    circle(1.84, 0.13, '#ff9d86'),
    ...round(16, 1.42, (where) => heart(felt('#5cc9c0'), { ...where, size: [0.17, 0.17, 0.2] })),
    circle(1.02, 0.12, '#ffcf70'),
    circle(0.8, 0.12, '#fff8ea'),
    ball(felt('#5cc9c0'), [0.7, 0.7, 0.14]),
    heart(felt('#ff8a73'), { at: [0, 0, 0.12], size: [0.36, 0.36, 0.2] }),
  ];
};
