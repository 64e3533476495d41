/*
 * Builds three bosses from simple solids, each in a usual and a dazed state. One flag switches the
 * face, the pose and some of the lights, and adds stars, while the main body keeps its size and
 * place so that the two states can be swapped. Each boss is modelled with the floor at height 0,
 * and the caller's placement is applied only to the outermost group. Faces and badges are fitted
 * to a body or screen, so that part has to be built first.
 */
import type { Group, Object3D } from 'three';
import { headOf } from '../figure/figure.ts';
import { roundCorners, star } from '../props/shapes.ts';
import { crown } from '../props/treasures.ts';
import { badge, type Face, face } from '../studio/face.ts';
import { darker, glow, gloss, lighter, matte, metal, paint } from '../studio/paint.ts';
import {
  ball,
  box,
  type Point2D,
  group,
  lathe,
  pill,
  type Point,
  post,
  ring,
  slab,
  tube,
  type Placement,
} from '../studio/solids.ts';

/** The face of a beaten boss: crosses for eyes. Stars circle above its head. */
const DAZED: Face = { eyes: 'cross', mouth: 'wavy', eyeSize: 1.5 };

/**
 * The width scales only the sideways spread: with 0.5 the stars are at x -0.5, -0.05 and 0.425.
 * The middle one is larger, higher and further forward, so the row looks like part of a circle.
 */
const stars = (at: Point, width: number): Object3D =>
  group(
    [-1, -0.1, 0.85].map((x, i) =>
      star(gloss('#ffdc3a'), {
        at: [x * width, i === 1 ? 0.32 : 0, i === 1 ? 0.4 : 0.15],
        size: i === 1 ? 0.34 : 0.27,
        turn: [0, x * 24, x * -18],
      }),
    ),
    { at },
  );

/**
 * Multiplying x positions and sideways turns by these mirrors a part: -1 is the left of the
 * picture and 1 the right.
 */
const sides = [-1, 1] as const;

/** The slime king, about 3.4 wide, standing at height 0. */
export function slimeKing(isDazed = false, where: Placement = {}): Group {
  // The highlight on the slime's head is mixed from the same colour code, written again below.
  // Change both together.
  const jelly = paint('#58d64a', { roughness: 0.22, lacquer: 1, fuzz: 0.5 });
  // The body's outline is widest at radius 1.72, which gives the width of about 3.4. The four
  // blobs at its foot move back as they move outwards: at x -0.5 the depth is 0.8, at 1.4 it is
  // 0.26, so they follow the round front.
  const body = group([
    lathe(jelly, [
      [0, 0],
      [1.5, 0.02],
      [1.72, 0.25],
      [1.5, 0.95],
      [1.18, 1.75],
      [0.7, 2.35],
      [0, 2.52],
    ]),
    ...[-1.35, -0.5, 0.55, 1.4].map((x, i) =>
      ball(jelly, [0.52, 0.3 + (i % 2) * 0.1, 0.5], { at: [x, 0.2, 1.1 - Math.abs(x) * 0.6] }),
    ),
  ]);
  // Spread last into the face below, so the dazed eye size of 1.5 replaces 1.15. The angry face
  // sets no eye size and keeps 1.15.
  const faceTraits: Face = isDazed ? DAZED : { mood: 'angry', mouth: 'laugh' };
  return group(
    [
      body,
      face(body, { eyesCentre: [0, 1.25], size: 1.35, eyeSize: 1.15, ...faceTraits }),
      ball(lighter('#58d64a', 0.55), [0.17, 0.1, 0.06], { at: [-0.72, 2.02, 0.78], turn: [-30, -30, 32] }),
      crown(
        undefined,
        gloss('#ff3d6e'),
        isDazed
          ? { at: [0.42, 2.58, 0.1], size: 0.82, turn: [8, 0, -27] }
          : { at: [0.05, 2.75, 0], size: 0.82, turn: [8, 0, -7] },
      ),
      isDazed ? stars([-1.05, 2.62, 0.6], 0.5) : undefined,
    ],
    where,
  );
}

/** The outline of a bat's right wing, from its shoulder. */
const WING: readonly Point2D[] = [
  [0, 0],
  [0.55, 0.85],
  [1.15, 1.25],
  [1.72, 0.62],
  [1.62, 0.12],
  [1.24, 0.3],
  [1.02, -0.12],
  [0.68, 0.1],
  [0.42, -0.34],
];

/** A baby dragon with a big head and wings, about 4 wide, standing at height 0. */
export function babyDragon(isDazed = false, where: Placement = {}): Group {
  // The nostrils use a darker shade of this colour code, which is written again there.
  const scales = paint('#a35bd6', { roughness: 0.35, lacquer: 0.8 });
  const horn = gloss('#ffd27a');
  // Kept apart from the other parts because the belly badge is fitted to it.
  const body = group([ball(scales, [0.98, 0.92, 0.85], { at: [0, 0.84, 0] })]);
  // The head is modelled around its own origin and placed later as a whole. Horns, ears, spikes
  // and face therefore follow when the dazed head tilts. The dazed or angry traits come last in
  // the face, so they win over anything set before them.
  const head = group([
    headOf({
      colour: scales,
      head: 'wide',
      face: {
        eyesCentre: [0, 0.14],
        size: 1.1,
        cheeks: '#ff8fc0',
        mouthDistance: 1.5,
        ...(isDazed ? DAZED : { mood: 'angry', eyes: 'white', eyeSize: 1.15 }),
      },
    }),
    ...sides.flatMap((side) => [
      ball(darker('#a35bd6', 0.35), [0.05, 0.04, 0.04], { at: [side * 0.13, -0.12, 0.95] }),
      tube(
        horn,
        [
          [side * 0.6, 0.62, 0],
          [side * 0.92, 1.0, 0],
          [side * 0.86, 1.42, 0],
        ],
        [0.24, 0.18, 0.05],
      ),
      post(gloss('#ff9f3a'), 0.24, 0.04, 0.6, {
        at: [side * 1.08, 0.1, -0.1],
        turn: [0, 0, side * -72],
        edgeRadius: 0.08,
        size: [1, 1, 0.45],
      }),
    ]),
    ...[0.72, 0.95].map((y, i) =>
      post(gloss('#ff9f3a'), 0.2, 0.04, 0.42, {
        at: [0, y - 0.08, 0.32 - i * 0.34],
        turn: [30 - i * 40, 0, 0],
        edgeRadius: 0.06,
      }),
    ),
  ]);
  // Both wings use the one right-hand outline, and a half turn around y points it to the left.
  // When dazed, the wings start lower and droop by 26 degrees, and the hands sink from 0.98 to 0.6
  // and move outwards.
  return group(
    [
      ...sides.map((side) =>
        slab(gloss('#ff9f3a'), roundCorners(WING, 0.1), 0.26, {
          at: [side * 0.55, isDazed ? 0.72 : 1.05, -0.55],
          turn: [0, side < 0 ? 180 : 0, isDazed ? -26 : 0],
          size: 0.88,
          edgeRadius: 0.1,
        }),
      ),
      tube(
        scales,
        [
          [0.3, 0.4, -0.4],
          [1.15, 0.26, -0.2],
          [1.6, 0.42, 0.2],
          [1.72, 0.85, 0.3],
        ],
        [0.42, 0.3, 0.2, 0.1],
      ),
      post(gloss('#ff9f3a'), 0.3, 0.03, 0.5, {
        at: [1.7, 0.8, 0.3],
        turn: [0, 0, -12],
        edgeRadius: 0.06,
        size: [1, 1, 0.5],
      }),
      body,
      badge(body, gloss('#ffd9a0'), [0, 0.72], 0.58, 0.6),
      ...sides.flatMap((side) => [
        ball(scales, [0.4, 0.26, 0.52], { at: [side * 0.62, 0.22, 0.5] }),
        ...[-0.2, 0, 0.2].map((x) => ball(horn, [0.09, 0.08, 0.12], { at: [side * 0.62 + x, 0.16, 1] })),
        tube(
          scales,
          [
            [side * 0.75, 1.15, 0.3],
            [side * 1.02, 0.95, 0.66],
            [side * (isDazed ? 0.98 : 0.72), isDazed ? 0.6 : 0.98, 0.95],
          ],
          [0.24, 0.2, 0.19],
        ),
      ]),
      group([head], { at: [0, 2.15, 0.25], turn: [0, 0, isDazed ? -9 : 0], size: 0.96 }),
      isDazed ? stars([0.06, 3.02, 0.9], 0.6) : undefined,
    ],
    where,
  );
}

/** A robot with a huge chest and fists, about 4 wide, standing at height 0. */
export function roboBrute(isDazed = false, where: Placement = {}): Group {
  const steel = metal('#c9d3e8');
  const shell = paint('#4d8cf0', { roughness: 0.3, lacquer: 0.9 });
  const trim = gloss('#ffc233');
  // The face is fitted to this screen while the screen is still at the origin. The group that
  // holds both then moves them forward by 0.5, so the screen's front ends at z 0.75, ahead of the
  // head's at 0.65.
  const screen = group([box(gloss('#1d1838'), 1.62, 0.96, 0.5, { edgeRadius: 0.24 })]);
  // Used as the ink of the face, so the eyes and mouth glow red, or orange when dazed.
  const light = isDazed ? glow('#ffb04a', 0.7) : glow('#ff5a6e', 0.8);
  // The antenna's rod and ball are placed separately and must be changed together. Dazed, the
  // rod's centre is (0.16, 0.92), and half its length of 0.62, tilted by 38 degrees, puts its tip
  // at about (0.35, 1.16), where the ball sits.
  const head = group([
    box(shell, 2.06, 1.4, 1.3, { edgeRadius: 0.36 }),
    group(
      [
        screen,
        face(screen, {
          eyesCentre: [0, 0.08],
          size: 0.98,
          ink: light,
          cheeks: false,
          ...(isDazed ? DAZED : { eyes: 'dots', mouth: 'teeth', brows: 'cross', eyeSize: 1.1 }),
        }),
      ],
      { at: [0, -0.02, 0.5] },
    ),
    ...sides.map((side) => post(trim, 0.3, 0.24, 0.26, { at: [side * 1.0, 0, 0], turn: [0, 0, side * -90] })),
    pill(steel, 0.07, 0.62, { at: [isDazed ? 0.16 : 0, 0.92, 0], turn: [0, 0, isDazed ? -38 : 0] }),
    ball(isDazed ? '#7b7f95' : glow('#ff4d6d', 0.4), 0.19, {
      at: [isDazed ? 0.36 : 0, isDazed ? 1.16 : 1.24, 0],
    }),
  ]);
  // Builds a whole arm, from shoulder to knuckles, for side -1 or 1.
  const fist = (side: number): Object3D => {
    // The centre of the fist, which is also the end of the arm's tube and the base for the
    // knuckles, so these move together. The knuckles add 0.4 to z, half the fist's depth, and so
    // sit on its front. Dazed, the fist's bottom is at 0.42 - 0.4 = 0.02, just above the floor.
    const at: Point = isDazed ? [side * 1.62, 0.42, 0.35] : [side * 1.55, 0.98, 0.75];
    return group([
      tube(steel, [[side * 1.05, 1.62, 0], [side * 1.62, 1.42, 0.15], at], 0.2),
      ...[0.4, 0.72].map((share) =>
        ring(matte('#5c6484'), 0.2, 0.06, {
          at: [side * 1.6, 1.5 - share * 0.6, 0.15 + share * 0.3],
          turn: [70, 0, 0],
        }),
      ),
      box(trim, 0.86, 0.8, 0.8, { at, edgeRadius: 0.26 }),
      ...[-0.24, 0, 0.24].map((y) =>
        box(gloss('#ffdb7a'), 0.62, 0.2, 0.2, { at: [at[0], at[1] + y, at[2] + 0.4], edgeRadius: 0.09 }),
      ),
    ]);
  };
  // The feet are 0.36 high and centred at 0.18, so they stand exactly on height 0. Of the three
  // chest lights only the middle one still glows when the robot is dazed. The head is a separate
  // group, so its face and antenna slip and tilt with it.
  return group(
    [
      ...sides.flatMap((side) => [
        post(steel, 0.26, 0.26, 0.5, { at: [side * 0.5, 0.2, 0] }),
        box(trim, 0.82, 0.36, 1.05, { at: [side * 0.55, 0.18, 0.15], edgeRadius: 0.16 }),
        ball(shell, [0.56, 0.52, 0.52], { at: [side * 1.16, 1.78, 0] }),
        post(trim, 0.24, 0.06, 0.42, {
          at: [side * 1.3, 2.12, 0],
          turn: [0, 0, side * -28],
          edgeRadius: 0.07,
        }),
      ]),
      box(shell, 2.12, 1.42, 1.3, { at: [0, 1.22, 0], edgeRadius: 0.4 }),
      box(steel, 1.3, 0.72, 0.3, { at: [0, 1.2, 0.6], edgeRadius: 0.14 }),
      ...[-0.36, 0, 0.36].map((x, i) =>
        ball(
          isDazed && i !== 1 ? '#6a6f88' : glow(['#ff5a6e', '#ffd23a', '#5ee07a'][i] ?? '#fff', 0.35),
          0.13,
          {
            at: [x, 1.2, 0.77],
          },
        ),
      ),
      fist(-1),
      fist(1),
      group([head], { at: [isDazed ? 0.08 : 0, 2.5, 0.2], turn: [0, 0, isDazed ? -10 : 0] }),
      isDazed ? stars([-0.9, 3.32, 0.5], 0.5) : undefined,
    ],
    where,
  );
}
