/*
 * Sets up a barber shop cover in a wide and a tall layout around one oversized head of hair. A
 * single curl shape serves both the hair on the head and the cut pieces in the air, and one hair
 * colour ties them together. Chair, head and tools are separate objects placed in scene
 * coordinates, so nothing keeps them attached when one is moved. Both layouts build their objects
 * only when called.
 */
import { figure } from '../../figure/figure.ts';
import { scissors } from '../../props/scissors.ts';
import { ladder } from '../../props/things.ts';
import { createRandom } from '../../studio/random.ts';
import { face } from '../../studio/face.ts';
import { darker, felt, glass, lighter, matte, metal, striped } from '../../studio/paint.ts';
import { ball, box, group, pill, type Point, post, ring, tube } from '../../studio/solids.ts';
import { type Cover, TALL, WIDE } from '../Cover.ts';
import { heroes } from '../heroes.ts';
import { hairClippers } from '../../props/hairClippers.ts';

/**
 * Shared by the head, its curls and the loose clippings, so the pieces in the air match the hair
 * they come from.
 */
const HAIR = '#ff8a1f';
/**
 * Sweeps a tube through four points that start at the root, follow the outward vector and then
 * drop and bend back, while the radius tapers from 0.34 to 0.12. For out = [0.8, 0, 0] the points
 * after the root are [0.48, 0.1, 0], [0.8, -0.1, 0] and [0.72, -0.3, 0]. An upward component also
 * pushes the tip along x, which gives curls near the crown a sideways sweep.
 */
const curl = (at: Point, out: Point, colour: string, size: number) => {
  const [x, y, z] = out;
  return tube(
    felt(colour),
    [
      [0, 0, 0],
      [x * 0.6, y * 0.6 + 0.1, z * 0.6],
      [x + y * 0.3, y - 0.1, z],
      [x * 0.9 + y * 0.45, y * 0.6 - 0.3, z],
    ],
    [0.34, 0.3, 0.12],
    { at, size },
  );
};
/** A client with so much hair that only the eyes are visible. */
export const longHairedCustomerHead = (width: number, height: number, where: { at: Point; turn?: Point }) => {
  // The curls draw random numbers in index order, three for each curl and none for a skipped one.
  // Changing the curl count or the face opening therefore changes the shade and size of later
  // curls too.
  const random = createRandom('shaggy');
  const core = ball(felt(HAIR), [width, height, width * 0.8]);
  return group(
    [
      core,
      ...Array.from({ length: 84 }, (_, i) => {
        // Walks down a unit sphere from about 0.99 to -0.89. The factor 1.9 instead of 2 stops
        // short of the bottom pole, leaving the underside bare.
        const y = 1 - ((i + 0.5) / 84) * 1.9;
        // This is the radius of the sphere's horizontal slice at height y, about 0.15 for the
        // first curl. Clamping at zero keeps the root from becoming NaN if the range of y is ever
        // extended past 1 or -1.
        const ringRadius = Math.sqrt(Math.max(0, 1 - y * y));
        // Each step turns by the golden angle, about 137.5 degrees, so curls spread evenly without
        // lining up in columns.
        const angle = i * 2.39996;
        const [x, z] = [Math.cos(angle) * ringRadius, Math.sin(angle) * ringRadius];
        // The hair in front of the eyes is parted like a curtain.
        const isFaceOpening = z > 0.45 && Math.abs(x) < 0.5 && y > -0.42 && y < 0.2;
        // A skipped curl becomes a tiny ball in the hair colour, so every index still yields an
        // object. The opening is tested on the unit sphere before scaling, so it stretches with
        // the head. Real curls are rooted at roughly 93 percent of the core's radii, which hides
        // their blunt ends inside it.
        return isFaceOpening
          ? ball(felt(HAIR), 0.01)
          : curl(
              [x * width * 0.93, y * height * 0.93, z * width * 0.74],
              [x * 0.8, y * 0.6 - 0.1, z * 0.5],
              random() > 0.5 ? lighter(HAIR, random(0, 0.25)) : darker(HAIR, random(0, 0.16)),
              random(0.9, 1.35),
            );
      }),
      face(core, {
        mood: 'scared',
        mouth: 'none',
        eyes: 'wide',
        eyesCentre: [0, -0.15 * height],
        size: width * 0.62,
        cheeks: '#ff5f4a',
        lookDirection: [-0.8, 0.3],
      }),
    ],
    where,
  );
};
/**
 * The given point is the foot of the chair, and the posts rise from there to the seat. The
 * armrests are upright pills turned 90 degrees about x, so they lie front to back.
 */
export const barberChair = (at: Point) =>
  group(
    [
      box('#ff4b5c', 3.4, 0.7, 2.4, { at: [0, 0.9, 0], edgeRadius: 0.3 }),
      ...[-1, 1].map((side) => pill('#ff4b5c', 0.3, 2.4, { at: [side * 1.9, 1.5, 0], turn: [90, 0, 0] })),
      post(metal(), 0.34, 0.34, 0.8),
      post(metal(), 1.2, 1, 0.24),
    ],
    { at },
  );
/**
 * Each mirror is a round ring and a flat glass ball stretched by 1.3 in height as one group, so
 * frame and glass stay the same oval.
 */
export const barberShop = () => [
  box(matte('#b6efd9'), 40, 24, 0.6, { at: [0, 7, -5] }),
  box(striped(matte('#ffffff'), '#2fbf9b', 'checks', 1.5), 40, 1, 14, { at: [0, -1.6, 1] }),
  ...[-5, 5.2].map((x) =>
    group([ring('#ffffff', 1.5, 0.22), ball(glass('#e8fbff', 0.7), [1.45, 1.45, 0.1])], {
      at: [x, 3.9, -4.5],
      size: [1, 1.3, 1],
    }),
  ),
];
/**
 * The column rises 2.6 from the given point, so the gold collars at -0.1 and 2.5 close its two
 * ends and the ball at 3.05 rests on top.
 */
export const barberPole = (at: Point) =>
  group(
    [
      post(striped('#ffffff', '#ff4b5c', 'rows', 0.4), 0.42, 0.42, 2.6),
      ...[-0.1, 2.5].map((y) => post(metal('#ffc83d'), 0.55, 0.55, 0.34, { at: [0, y, 0] })),
      ball(metal('#ffc83d'), 0.36, { at: [0, 3.05, 0] }),
    ],
    { at },
  );
/**
 * The pieces float between lowestY and 4.5 above it, in front of the scene at z 0.8 to 2. Their
 * outward vector has no depth, so the curls lie flat towards the viewer.
 */
export const hairClippings = (spread: number, lowestY: number) => {
  const random = createRandom('cut');
  return Array.from({ length: 12 }, () =>
    curl(
      [random(-spread, spread), random(lowestY, lowestY + 4.5), random(0.8, 2)],
      [random(-0.5, 0.5), random(-0.4, 0.4), 0],
      HAIR,
      random(0.4, 0.7),
    ),
  );
};

export const cover: Cover = {
  // The head's centre is at 2.4 with a half height of 2.35, so its underside at 0.05 sinks
  // slightly into the seat, whose top is at 0.15.
  landscape: () => ({
    view: WIDE,
    things: [
      ...barberShop(),
      barberPole([-5.7, 0.6, -3]),
      barberChair([2.3, -1.1, -0.6]),
      longHairedCustomerHead(2.5, 2.35, { at: [2.3, 2.4, -0.2], turn: [0, -12, 0] }),
      figure(
        {
          ...heroes.bruno,
          pose: 'push',
          stance: { leftHand: [0.2, 1.5, 1.1], rightHand: [0.85, 1.65, 0.8], bodyTurn: [6, 0, -6] },
          face: { mood: 'proud', eyes: 'dots', lookDirection: [1, 0.2] },
        },
        { at: [-3.1, -1.1, 0.7], turn: [0, 16, 0], size: 1.42 },
      ),
      hairClippers({ at: [-0.7, 2.15, 1.7], turn: [0, 0, -70], size: 0.95 }),
      ...hairClippings(2.4, 0.2),
    ],
  }),
  // A half height of 3.4 around y = 3.3 hides the seat again while the hair towers upward. The
  // ladder and the figure on it are placed separately, the figure at y = 1.5 and slightly in front
  // of the rungs.
  portrait: () => ({
    view: TALL,
    things: [
      ...barberShop(),
      barberChair([0.7, -1.1, -0.8]),
      longHairedCustomerHead(2.35, 3.4, { at: [0.9, 3.3, -0.6], turn: [0, -8, 0] }),
      ladder(4.3, '#ffb84d', { at: [-2, -1.1, 0.7], turn: [-6, 14, -6], size: 1.2 }),
      figure(
        {
          ...heroes.bruno,
          pose: 'cheer',
          stance: { rightHand: [1.15, 2, 0.6], leftHand: [-1.1, 1.4, 0.4] },
          face: { mood: 'glad', lookDirection: [1, 0.4] },
        },
        { at: [-1.75, 1.5, 1.2], turn: [0, 20, 4], size: 1.08 },
      ),
      scissors('#ff4b5c', 18, { at: [0.3, 5.6, 2], turn: [0, 0, -46], size: 0.92 }),
      ...hairClippings(2.2, -0.6),
    ],
  }),
};
