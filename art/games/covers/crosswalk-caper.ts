/*
 * Lays strips of grass, road, rails and water across the picture and sends a small hero over them.
 * Strips are boxes 40 wide that differ in z and depth, so a scene is a list of lanes from near to
 * far, and vehicles, trees and logs are placed by the z of their lane. The wide picture looks
 * along the ground at an oncoming bus, while the tall one looks down on more lanes. Strip heights
 * are fixed so that grass lies a little above the road.
 */
import { figure } from '../../figure/figure.ts';
import { bush, flower, railTrack, tree, waves } from '../../props/outdoors.ts';
import { car } from '../../props/things.ts';
import { face } from '../../studio/face.ts';
import { glow, gloss, matte } from '../../studio/paint.ts';
import { ball, box, group, type Point, ring } from '../../studio/solids.ts';
import { type Cover, WIDE } from '../Cover.ts';
import { heroes } from '../heroes.ts';

/**
 * The top is at -0.42 + 0.5 = 0.08, a kerb of 0.1 above the road's surface.
 */
export const grassStrip = (z: number, depth: number, shade = '#8bd53f') =>
  box(matte(shade), 40, 1, depth, { at: [0, -0.42, z], edgeRadius: 0.08 });
/**
 * The road's top is at -0.02 and the white bars reach 0.04, so they show above it. The five bars
 * are centred on x = 0 and run along the depth, stopping 0.25 short of each edge. The depth must
 * therefore be more than 0.5.
 */
const road = (z: number, depth: number) =>
  group([
    box(matte('#59627a'), 40, 0.8, depth, { at: [0, -0.42, z], edgeRadius: 0.06 }),
    ...Array.from({ length: 5 }, (_, i) =>
      box(matte('#ffffff'), 0.62, 0.1, depth - 0.5, { at: [(i - 2) * 1.15, -0.01, z], edgeRadius: 0.04 }),
    ),
  ]);
/**
 * The front faces +z, so a positive turn around y swings the nose to the right. Windows, wheels
 * and lamps are made once per side, with side as the sign of x.
 */
export const bus = (where: { at: Point; turn: Point; size: number }) => {
  // The body is separate so that face() can be given it without the windows and wheels.
  const body = group([box(gloss('#ffc21f'), 2.6, 2.7, 5, { at: [0, 1.75, 0], edgeRadius: 0.5 })]);
  // The windscreen is centred at z = 2.5, exactly the front of the 5-deep body, so half its
  // thickness stands out. The side windows do the same at x = 1.3. The face's centre at 1.3 is
  // lower than the windscreen at 2.35.
  return group(
    [
      body,
      box(gloss('#8fdcff'), 2.1, 0.95, 0.12, { at: [0, 2.35, 2.5], edgeRadius: 0.05 }),
      face(body, { mood: 'wow', eyesCentre: [0, 1.3], size: 0.85, cheeks: '#ff8a3d' }),
      ...[-1, 1].flatMap((side) => [
        ...[1.5, 0, -1.5].map((z) =>
          box(gloss('#8fdcff'), 0.12, 0.85, 1.1, { at: [side * 1.3, 2.3, z], edgeRadius: 0.05 }),
        ),
        ...[1.5, -1.5].map((z) =>
          group([ring('#2b2638', 0.36, 0.2, { turn: [0, 90, 0] }), ball('#e8ecf4', [0.2, 0.22, 0.22])], {
            at: [side * 1.25, 0.5, z],
          }),
        ),
        ball(glow('#fff6c0', 0.7), 0.2, { at: [side * 0.95, 0.85, 2.5] }),
      ]),
    ],
    where,
  );
};

export const cover: Cover = {
  // The lanes run from z = 9.5 in front to -20 at the back. The bus and van stand on the near
  // road, which spans -2.2 to 3.4, and the hero jumps at 1.9 on the same road. The trees stand on
  // the strip behind it.
  landscape: () => ({
    view: { ...WIDE, from: [0.8, 4.6, 14], at: [-0.1, 1.7, 0], lens: 24 },
    things: [
      grassStrip(6.5, 6),
      road(0.6, 5.6),
      grassStrip(-4.4, 4.4, '#7ccf3a'),
      road(-9.5, 5),
      grassStrip(-16, 8),
      bus({ at: [-4.3, 0, -1.4], turn: [0, 30, 0], size: 1.1 }),
      car('#ff4b5c', 'van', { at: [4.6, 0, -0.6], turn: [0, 192, 0], size: 1.3 }),
      figure(
        { ...heroes.hopper, pose: 'jump', face: { mood: 'scared', lookDirection: [-1, 0] } },
        { at: [0.1, -0.1, 1.9], turn: [-16, 10, 6], size: 1.12 },
      ),
      tree('round', '#3fae46', { at: [-3.6, 0, -4.6] }),
      tree('apple', '#3fae46', { at: [5.6, 0, -4.8] }),
      flower('#ffffff', { at: [2.4, 0, -3], size: 1.3 }),
      bush('#5fc24a', { at: [1.2, 0, -5] }),
    ],
  }),
  // This view sets its own camera position, target and lens and doesn't start from a shared
  // preset: it looks down from a height of 12 so that the lanes stack up the picture. The train
  // shares z = -3.6 with the rails. Its body spans -7.1 to -1.7 within its group, with the lamp at
  // its right end. The two logs float on the water around z = -7.
  portrait: () => ({
    view: { from: [0, 12, 12.5], at: [0, 0.6, -2.8], lens: 34 },
    things: [
      grassStrip(4.6, 5),
      road(0.2, 4.2),
      grassStrip(-3.4, 3, '#7ccf3a'),
      group([railTrack(40, { turn: [0, 90, 0], at: [0, 0, 0] })], { at: [0, 0, -3.6] }),
      waves('#3aa6ff', 40, 4.2, { at: [0, 0, -7] }),
      grassStrip(-12, 6),
      car('#ff4b5c', 'car', { at: [-2.2, 0, 0.6], turn: [0, 0, 0], size: 1.1 }),
      car('#ffc21f', 'van', { at: [2.7, 0, -0.7], turn: [0, 180, 0], size: 1.1 }),
      group(
        [
          box('#e8333f', 5.4, 2, 1.8, { at: [-4.4, 1.4, 0], edgeRadius: 0.4 }),
          ball(glow('#fff6c0', 0.8), 0.24, { at: [-1.65, 1, 0] }),
          ...[0, 1, 2].map((i) => box(gloss('#bfeaff'), 0.8, 0.6, 0.1, { at: [-3 - i * 1.3, 1.75, 0.9] })),
        ],
        { at: [0.2, 0.1, -3.6] },
      ),
      ...[-2.4, 1.4].map((x, i) =>
        group([ball(matte('#a8693a'), [1.3, 0.35, 0.45])], { at: [x, 0.1, -6.6 - i * 1.2] }),
      ),
      figure(
        { ...heroes.hopper, pose: 'cheer', face: { mood: 'wow', lookDirection: [0, 1] } },
        { at: [0.2, 0.1, 3.6], turn: [-26, 14, 0], size: 1.35 },
      ),
      tree('round', '#3fae46', { at: [-3, 0, -11] }),
      tree('round', '#4fc056', { at: [2.8, 0, -10.6] }),
    ],
  }),
};
