/*
 * Draws flat room items as lists of solids that face +z, centred on the origin and layered by z.
 * Posters start with a white sheet and a coloured background, then add rays and figures in front
 * of it. The sign and the rug are composed in the same way from tubes, rings and balls. The depths
 * matter more than the order in the lists: a part with too small a z disappears behind its
 * background.
 */
import type { Object3D } from 'three';
import { puddleMascot } from '../brand/puddle.ts';
import { heart, roundCorners, star } from '../props/shapes.ts';
import { face } from '../studio/face.ts';
import { felt, gloss, glow, matte } from '../studio/paint.ts';
import {
  ball,
  box,
  type Point2D,
  group,
  pill,
  type Point,
  ring,
  slab,
  tube,
  type Placement,
} from '../studio/solids.ts';

/** A poster with a white edge. Its contents may extend into the edge, but not beyond it. */
const createPoster = (
  width: number,
  height: number,
  backgroundColour: string,
  contents: readonly Object3D[],
): Object3D[] => [
  box(matte('#fffaf0'), width - 0.04, height - 0.04, 0.16, { at: [0, 0, -0.9], edgeRadius: 0.07 }),
  box(matte(backgroundColour), width - 0.36, height - 0.36, 0.1, { at: [0, 0, -0.8], edgeRadius: 0.045 }),
  ...contents,
];

/** Wide rays from a point to the edges of an upright rectangle. */
const createRays = (
  colour: string,
  width: number,
  height: number,
  [x, y]: Point2D,
  count: number,
): Object3D[] =>
  Array.from({ length: count }, (_, i) => {
    // Finds where a ray's direction meets the rectangle. A share of 0 is the start of this ray's
    // step and 1 would be the start of the next ray.
    const getEdgePoint = (share: number): Point2D => {
      // With 10 rays a step is 36 degrees. A ray uses shares 0 to 0.5, so 18 degrees are coloured
      // and the next 18 show the background.
      const angle = ((i + share) / count) * Math.PI * 2;
      // Sine for x and cosine for y make the angle start at the top and run clockwise.
      const [directionX, directionY] = [Math.sin(angle), Math.cos(angle)];
      // The nearer of the two sides ahead ends the ray. The lower limit of 1e-6 avoids a division
      // by zero: straight up from [0, 0.5] in 3.2 by 4.76, the sideways distance becomes 1600000
      // and the upward one is 1.88, so the ray ends at [0, 2.38].
      const distance = Math.min(
        (directionX > 0 ? width / 2 - x : width / 2 + x) / Math.max(1e-6, Math.abs(directionX)),
        (directionY > 0 ? height / 2 - y : height / 2 + y) / Math.max(1e-6, Math.abs(directionY)),
      );
      // The result lies on the border only if the starting point is inside the rectangle. Outside
      // it, a distance can be negative.
      return [x + directionX * distance, y + directionY * distance];
    };
    // The point at 0.25 lets the ray's outer end follow the border around a corner more closely
    // than one straight edge would. The depth of -0.74 is just in front of the background, whose
    // face is at -0.75.
    return slab(matte(colour), [[x, y], getEdgePoint(0), getEdgePoint(0.25), getEdgePoint(0.5)], 0.04, {
      at: [0, 0, -0.74],
      edgeRadius: 0.01,
    });
  });

/** A poster of 3.56 by 5.12 units. */
export const arcadePoster = (): Object3D[] => {
  const body = '#ff5f8f';
  const ghost = group([ball('#ffd34d', [0.36, 0.36, 0.1])]);
  // The rays get the size of the coloured background, the poster's size minus 0.36: 3.2 by 4.76.
  // Change both together, or the rays end too early or cover the white edge.
  return createPoster(3.56, 5.12, '#4a2f9c', [
    ...createRays('#5b3cb8', 3.2, 4.76, [0, 0.5], 10),
    box('#8a6bf0', 3.16, 0.7, 0.06, { at: [0, -2.01, -0.72], edgeRadius: 0.02 }),
    group(
      [
        box(gloss(body), 1.9, 3.5, 0.5, { at: [0, 0, 0], edgeRadius: 0.2 }),
        box(glow('#ffe27a', 0.5), 1.7, 0.5, 0.2, { at: [0, 1.38, 0.26], edgeRadius: 0.09 }),
        ...[-0.5, 0, 0.5].map((x) => star('#ff5f8f', { at: [x, 1.38, 0.38], size: 0.17 })),
        box('#2b2056', 1.6, 1.3, 0.2, { at: [0, 0.4, 0.22], edgeRadius: 0.09 }),
        box(glow('#2fc6f0', 0.4), 1.36, 1.06, 0.1, { at: [0, 0.4, 0.32], edgeRadius: 0.045 }),
        group([ghost, face(ghost, { mood: 'laugh', size: 0.42, cheeks: false })], { at: [-0.2, 0.42, 0.42] }),
        ...[0.26, 0.44, 0.6].map((x, i) =>
          ball(glow('#ffffff', 0.6), [0.05, 0.05, 0.03], { at: [x, 0.42 + i * 0.005, 0.4] }),
        ),
        box('#ffb03a', 2.06, 0.46, 0.5, { at: [0, -0.56, 0.3], edgeRadius: 0.14 }),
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
export const puddlePoster = (): Object3D[] => {
  const wave = (y: number, z: number, colour: string, count: number) =>
    Array.from({ length: count }, (_, i) => {
      // The row's half width is shared out, so fewer balls become larger ones: 5 have a radius of
      // 0.356, and 4 have 0.445.
      const radius = 1.78 / count;
      // The factor 2 * i + 1 - count centres the row on x 0. For 5 balls it runs -4, -2, 0, 2, 4.
      // Centres are 0.70 apart while a ball is 0.80 wide, and this overlap closes the gaps between
      // the crests.
      return ball(matte(colour), [radius * 1.12, radius * 0.9, 0.1], {
        at: [(2 * i + 1 - count) * radius * 0.985, y, z],
      });
    });
  // From back to front come the sun, the far wave, the mascot and two rows of sea. The mascot's
  // depth is squeezed to 0.55 to keep it flat. The front row has 4 crests and the one behind it 5,
  // so that a dip at x 0 reveals the middle crest.
  return createPoster(3.93, 5.12, '#ffd877', [
    ...createRays('#ffbf5a', 3.57, 4.76, [0, 0.1], 11),
    ball(matte('#ff8a6a'), [1.5, 1.5, 0.04], { at: [0, 0.3, -0.7] }),
    ...wave(-1.36, -0.62, '#8fe9f2', 5),
    box(matte('#8fe9f2'), 3.56, 0.6, 0.1, { at: [0, -1.66, -0.62], edgeRadius: 0.04 }),
    group(
      [
        puddleMascot({
          face: { mood: 'laugh', eyes: 'smile' },
          leftHand: [-1.55, 2.15, 0.3],
          rightHand: [1.55, 2.15, 0.3],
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
 * Takes half the width and half the height, and lists the corners counterclockwise from the lower
 * left: 2.27 and 1.27 give a rectangle of 4.54 by 2.54.
 */
const getRectangle = (x: number, y: number): Point2D[] => [
  [-x, -y],
  [x, -y],
  [x, y],
  [-x, y],
];

/** A neon sign with the word "LIVE", 5.12 by 3.12 units. */
export const neonLiveSign = (): Object3D[] => {
  // The rounded outline is flat, but a tube needs points in space, so z 0 is added.
  const outline = roundCorners(getRectangle(2.27, 1.27), 0.5).map(([x, y]): Point => [x, y, 0]);
  // The thin white tube looks like the hot core of the light. Moved forward by 0.1 with a radius
  // of 0.05, it reaches 0.15 and so emerges from the coloured tube, which ends at 0.13. Both get
  // the same options, so a closed outline closes in both.
  const neonTube = (colour: string, points: readonly Point[], where: Parameters<typeof tube>[3] = {}) =>
    group([
      tube(glow(colour, 1), points, 0.13, where),
      tube(
        glow('#ffffff', 1),
        points.map(([x, y, z]): Point => [x, y, z + 0.1]),
        0.05,
        where,
      ),
    ]);
  const neonLine = (...points: readonly Point2D[]) =>
    neonTube(
      '#ff4f93',
      points.map(([x, y]): Point => [x, y, 0.1]),
    );
  // Letters consist of separate straight strokes, which keeps their corners sharp. Strokes that
  // meet repeat the exact point, such as [0.27, -0.62] at the bottom of the V, so move such points
  // together.
  return [
    slab(gloss('#2c2350'), roundCorners(getRectangle(2.53, 1.53), 0.6), 0.24, {
      at: [0, 0, -0.3],
      edgeRadius: 0.1,
    }),
    neonTube('#3ee6d6', outline, { closed: true }),
    neonLine([-1.72, 0.68], [-1.72, -0.62]),
    neonLine([-1.72, -0.62], [-1.08, -0.62]),
    neonLine([-0.62, 0.68], [-0.62, -0.62]),
    neonLine([-0.16, 0.68], [0.27, -0.62]),
    neonLine([0.27, -0.62], [0.7, 0.68]),
    neonLine([1.2, 0.68], [1.2, -0.62]),
    neonLine([1.2, 0.68], [1.8, 0.68]),
    neonLine([1.2, 0.03], [1.7, 0.03]),
    neonLine([1.2, -0.62], [1.8, -0.62]),
  ];
};

/** A round rug with a diameter of 5.12 units, seen from above. */
export const roundRug = (): Object3D[] => {
  // Squeezing z to 0.6 makes the rings lie flatter, like fabric, without changing their width.
  const feltRing = (radius: number, thickness: number, colour: string) =>
    ring(felt(colour), radius, thickness, { size: [1, 1, 0.6] });
  const drawInCircle = (count: number, radius: number, draw: (where: Placement, i: number) => Object3D) =>
    Array.from({ length: count }, (_, i) => {
      const angle = (i / count) * Math.PI * 2;
      // The turn is the negative angle in degrees, so that an item's top points outwards. Item 8
      // of 32 at radius 2.28 lands at [2.28, 0] and is turned by -90.
      return draw(
        {
          at: [Math.sin(angle) * radius, Math.cos(angle) * radius, 0],
          turn: [0, 0, (-angle * 180) / Math.PI],
        },
        i,
      );
    });
  // The outer balls are 0.5 wide but only 0.45 apart, so they merge into a scalloped edge. They
  // reach 2.54 from the centre, within the rug's half width of 2.56.
  return [
    ball(felt('#fff1d8'), [2.44, 2.44, 0.1], { at: [0, 0, -0.12] }),
    ...drawInCircle(32, 2.28, (where) => ball(felt('#5cc9c0'), [0.25, 0.26, 0.12], where)),
    feltRing(2.08, 0.13, '#fff8ea'),
    feltRing(1.84, 0.13, '#ff9d86'),
    ...drawInCircle(16, 1.42, (where) => heart(felt('#5cc9c0'), { ...where, size: [0.17, 0.17, 0.2] })),
    feltRing(1.02, 0.12, '#ffcf70'),
    feltRing(0.8, 0.12, '#fff8ea'),
    ball(felt('#5cc9c0'), [0.7, 0.7, 0.14]),
    heart(felt('#ff8a73'), { at: [0, 0, 0.12], size: [0.36, 0.36, 0.2] }),
  ];
};
