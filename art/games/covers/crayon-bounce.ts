import { figure } from '../../figure/figure.ts';
import { crayon } from '../../props/crayon.ts';
import { face } from '../../studio/face.ts';
import { glow, matte, paint } from '../../studio/paint.ts';
import { ball, box, group, pill, type Point, post, tube } from '../../studio/solids.ts';
import { type Cover, TALL, WIDE } from '../Cover.ts';
import { heroes } from '../heroes.ts';

/** A page of squared paper. It is the background of the whole picture. */
export const squaredPage = () =>
  group([
    box(matte('#fffdf4'), 40, 30, 0.4, { at: [0, 3, -4] }),
    ...Array.from({ length: 28 }, (_, i) =>
      pill(matte('#bcdcff'), 0.035, 30, { at: [(i - 14) * 1.1, 3, -3.8] }),
    ),
    ...Array.from({ length: 18 }, (_, i) =>
      pill(matte('#bcdcff'), 0.035, 40, { at: [0, -6 + i * 1.1, -3.8], turn: [0, 0, 90] }),
    ),
  ]);
/**
 * A flattened disc with a scowling face and a ring of 12 pointed rays in two alternating oranges.
 */
export const angrySun = (at: Point, size: number) => {
  // Built first because face() needs the disc it sits on.
  const disc = ball(glow('#ffa21f', 0.25), [1, 1, 0.5]);
  // Rays are 30 degrees apart. Their positions use radians (0.5236) but their turns use degrees,
  // so both must change with the ray count. A post points up when unturned, hence the -90: ray 0
  // is at the right and turned to point right, and ray 3 is at the top with a turn of 0. At 0.98
  // from the middle, their bases are hidden by the disc of radius 1.
  return group(
    [
      disc,
      face(disc, { mood: 'angry', size: 0.95, cheeks: '#ff5a3a' }),
      ...Array.from({ length: 12 }, (_, i) =>
        post(glow(i % 2 ? '#ff7a1f' : '#ffc21f', 0.2), 0.26, 0.04, 0.75, {
          at: [Math.cos(i * 0.5236) * 0.98, Math.sin(i * 0.5236) * 0.98, -0.1],
          turn: [0, 0, i * 30 - 90],
          edgeRadius: 0.08,
        }),
      ),
    ],
    { at, size },
  );
};
/**
 * Zigzags through 15 points from x = -1.7 to 1.66, alternately low and high. The small sine term
 * makes the peaks uneven, like a drawing by hand. The return type on the callback keeps the points
 * as Point rather than number arrays.
 */
export const scribble = (colour: string, at: Point, size: number) =>
  tube(
    matte(colour),
    Array.from({ length: 15 }, (_, i): Point => [
      i * 0.24 - 1.7,
      (i % 2 ? 0.5 : -0.5) + Math.sin(i) * 0.12,
      0,
    ]),
    0.08,
    { at, size, flat: 0.4 },
  );
/**
 * The turn is the slope in degrees away from lying flat, not the full rotation: -5 becomes 85 and
 * 6 becomes 96.
 */
export const lyingCrayon = (colour: string, at: Point, turn: number) =>
  crayon(colour, { at, turn: [0, 0, 90 + turn], size: 1.15 });
/**
 * Rises upright with an open mouth towards the viewer, so the details are layered along z from the
 * head outwards.
 */
export const shark = (at: Point, size: number) => {
  // The head is centred on the origin, and the other parts are measured from it.
  const head = ball(paint('#4f8fe8'), [1.15, 1.3, 1], { at: [0, 0, 0] });
  // Five pairs of teeth follow the oval of the mouth: the upper ones are turned upside down and
  // move down by 0.06 per step from the middle, while the lower ones move up. The gap between
  // their positions shrinks from 0.78 in the middle to 0.54 at the ends. Teeth are at z = 1.12, in
  // front of the mouth at 1.02, or the red would cover them.
  return group(
    [
      head,
      ball('#ffffff', [0.86, 0.95, 0.55], { at: [0, -0.22, 0.55] }),
      post('#4f8fe8', 0.5, 0.06, 1.1, { at: [0, 0.8, -0.5], turn: [-14, 0, 0], size: [0.5, 1, 1] }),
      ball('#c42f4f', [0.6, 0.42, 0.2], { at: [0, 0.12, 1.02] }),
      ...[-2, -1, 0, 1, 2].flatMap((i) => [
        post('#ffffff', 0.12, 0.02, 0.26, {
          at: [i * 0.21, 0.5 - Math.abs(i) * 0.06, 1.12],
          turn: [180, 0, 0],
          edgeRadius: 0.03,
        }),
        post('#ffffff', 0.12, 0.02, 0.22, {
          at: [i * 0.21, -0.28 + Math.abs(i) * 0.06, 1.12],
          edgeRadius: 0.03,
        }),
      ]),
      ...[-1, 1].flatMap((side) => [
        ball('#1d1830', 0.14, { at: [side * 0.62, 0.72, 0.82] }),
        ball('#ffffff', 0.045, { at: [side * 0.59, 0.78, 0.95] }),
      ]),
    ],
    { at, size },
  );
};

export const cover: Cover = {
  // The grey line bends up from the red crayon towards the hero and marks the path of the jump.
  // The four crayons differ in height, depth and slope, so they look scattered.
  landscape: () => ({
    view: { ...WIDE, at: [0.2, 2.6, 0], lens: 23.5 },
    things: [
      squaredPage(),
      angrySun([4.5, 4.3, -2], 1.25),
      lyingCrayon('#ff4f4f', [-1.5, -0.6, 0.6], -5),
      lyingCrayon('#ffc21f', [2.6, -1.1, 0.2], 6),
      lyingCrayon('#3d8bff', [6.2, -0.3, -0.5], -4),
      lyingCrayon('#ff8ad1', [-4.2, 1.7, -1.6], 8),
      scribble('#3d8bff', [-4.4, 4.6, -3.6], 0.9),
      tube(
        matte('#7a7f99'),
        [
          [-1.8, 0.2, 0],
          [-1.4, 1.1, 0],
          [-0.8, 1.8, 0],
        ],
        0.05,
      ),
      figure(
        { ...heroes.scribb, pose: 'jump', face: { mood: 'laugh' } },
        { at: [-0.2, 0.75, 0.9], turn: [0, 12, -10], size: 1.22 },
      ),
    ],
  }),
  // The hero looks down at the shark, which is near the same depth but lower. The size has three
  // parts here: 1.36 in height against 1.25 across stretches the figure upwards.
  portrait: () => ({
    view: TALL,
    things: [
      squaredPage(),
      angrySun([-1.9, 6.6, -2], 1.25),
      lyingCrayon('#ff8ad1', [3.9, 5.2, -1.5], -8),
      lyingCrayon('#ffc21f', [-0.9, 0.7, 0.2], 7),
      lyingCrayon('#3d8bff', [4, 1.9, -0.8], -6),
      scribble('#3fc25a', [1.6, 3.2, -3.6], 0.8),
      shark([1.35, -0.9, 1.2], 1.15),
      figure(
        {
          ...heroes.scribb,
          pose: 'fly',
          stance: { leftHand: [-0.8, 2.5, 0.6] },
          face: { mood: 'scared', lookDirection: [0.3, -1] },
        },
        { at: [-0.2, 1.8, 1], turn: [0, 8, -8], size: [1.25, 1.36, 1.25] },
      ),
    ],
  }),
};
