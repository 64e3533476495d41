/*
 * Lays out a floating toy island with a marble run, loose marbles and a mascot. The run is drawn
 * from one list of points: two rails shifted 0.34 to either side in z and raised 0.12, a broad
 * tube between them, and a post under every second point. The island's top lies at y = -0.9, and
 * both layouts pass that height to the run as its floor. Marbles and goal are positioned by hand,
 * so a change to the track's points must be matched there.
 */
import { puddleMascot } from '../../brand/puddle.ts';
import { cloud } from '../../props/outdoors.ts';
import { star } from '../../props/shapes.ts';
import { withoutShadow } from '../../studio/mergeScene.ts';
import { felt, gloss, gold, lighter, paint } from '../../studio/paint.ts';
import { ball, box, group, lathe, pill, type Point, post, tube } from '../../studio/solids.ts';
import { type Cover, TALL, WIDE } from '../Cover.ts';

const COLOURS = ['#ff5a5f', '#ffc21f', '#3f7dff', '#8a5cf0', '#3fd07a'];
/**
 * The index wraps round the list, so 7 gives entry 2. The fallback satisfies the type checker and
 * covers indexes that match no entry, such as negative ones.
 */
const colour = (i: number) => COLOURS[i % COLOURS.length] ?? '#ff5a5f';
/** A marble run along a line. Its posts stand at the height `floor`. */
const run = (shade: string, line: readonly Point[], floor: number) =>
  group([
    ...[-0.34, 0.34].map((side) =>
      tube(
        gloss(shade),
        line.map(([x, y, z]): Point => [x, y + 0.12, z + side]),
        0.13,
      ),
    ),
    tube(gloss(lighter(shade, 0.3)), line, 0.3, { flat: 0.9 }),
    ...line
      .filter((_, i) => i % 2 === 1)
      .map(([x, y, z]) =>
        post(paint('#ffffff'), 0.16, 0.12, Math.max(0.2, y - floor), { at: [x, floor, z] }),
      ),
  ]);
/**
 * The number i chooses a colour, not a place on the track. Index 0 is the shade of the runs
 * themselves, and the marbles below use 1 to 4, which keeps them distinct from the track.
 */
const marble = (at: Point, i: number, size = 0.4) => ball(gloss(colour(i)), size, { at });
/**
 * The lathe profile lists radius and height from the bottom tip up to the centre of the top, then
 * z is squashed to 0.6. The rim blocks follow the same oval: 0.4488 is a fourteenth of a full
 * circle in radians, and 0.59 is about 0.98 × 0.6. The turn sets each block's long side across the
 * line from the centre, so block 0, at the far positive x, is turned 90 degrees. Changing the
 * squash means changing all three places.
 */
const island = (width: number) =>
  group(
    [
      lathe(
        felt('#f6cf7a'),
        [
          [0, -3.4],
          [width * 0.3, -2.9],
          [width * 0.78, -1.4],
          [width, -0.5],
          [width * 0.97, -0.1],
          [0, 0],
        ],
        { size: [1, 1, 0.6] },
      ),
      ...Array.from({ length: 14 }, (_, i) =>
        box(gloss(colour(i)), width * 0.4, 0.6, 0.6, {
          at: [Math.cos(i * 0.4488) * width * 0.98, 0.05, Math.sin(i * 0.4488) * width * 0.59],
          turn: [0, 90 - (Math.atan2(Math.sin(i * 0.4488) * 0.6, Math.cos(i * 0.4488)) * 180) / Math.PI, 0],
          edgeRadius: 0.2,
        }),
      ),
    ],
    { at: [0, -0.9, -0.6] },
  );
/**
 * The feet are at y = 0 and the curve peaks at 2, both before scaling, so a placement at -0.9
 * stands the arch on the island.
 */
const arch = (at: Point, shade: string, size = 1) =>
  group(
    [
      tube(
        gloss(shade),
        [
          [-1, 0, 0],
          [-1, 1.1, 0],
          [0, 2, 0],
          [1, 1.1, 0],
          [1, 0, 0],
        ],
        0.34,
      ),
    ],
    { at, size },
  );
const sky = () => [
  withoutShadow(cloud('q1', '#ffffff', { at: [-7, 1, -18], size: 2 })),
  withoutShadow(cloud('q2', '#ffffff', { at: [7, 4.4, -20], size: 2 })),
  withoutShadow(cloud('q3', '#eafff8', { at: [1, -4, -14], size: 3 })),
];
/**
 * The bucket's rim is 0.9 above its base before scaling. At size 0.72 and y = -0.85 the rim is
 * near -0.2, below the last track point at 0.3, so the run ends above it.
 */
const goal = (at: Point, size: number) =>
  group(
    [
      post(gloss('#3f7dff'), 0.7, 0.95, 0.9),
      star(gold(), { at: [0, 1.9, 0], size: 0.62 }),
      pill('#ffffff', 0.08, 1.2, { at: [0, 1, 0] }),
    ],
    { at, size },
  );

export const cover: Cover = {
  // The run's nine points give posts at indexes 1, 3, 5 and 7. Their heights are the point's y
  // less the floor, so the first is 3.3 + 0.9 = 4.2 tall, and none falls to the 0.2 minimum.
  landscape: () => ({
    view: { ...WIDE, from: [1, 2.2, 14], at: [-1.3, 1.3, 0], lens: 20.5 },
    things: [
      ...sky(),
      island(6.3),
      arch([-3.6, -0.9, -2], '#8a5cf0', 1.15),
      arch([3.4, -0.9, -2.4], '#ff5a5f', 1.3),
      run(
        '#ff5a5f',
        [
          [-5.2, 3.9, -1],
          [-3.6, 3.3, -1.6],
          [-1.6, 3.4, -2],
          [0.6, 2.7, -2.2],
          [3, 2.9, -1.8],
          [4.8, 2.1, -1],
          [4.9, 1.3, 0.4],
          [3.4, 0.8, 1.2],
          [2.2, 0.3, 1.4],
        ],
        -0.9,
      ),
      marble([-3.5, 3.85, -1.6], 1),
      marble([1.2, 3.25, -2.1], 2),
      marble([4.95, 2.1, -0.2], 4),
      puddleMascot(
        { leftHand: [-1.6, 0.9, 0.6], rightHand: [1.5, 2.5, 0.6], face: { mood: 'laugh' } },
        { at: [-1.5, -0.9, 1.1], turn: [0, 14, 0], size: 1.06 },
      ),
      box(gloss('#ffc21f'), 1.3, 0.85, 0.95, { at: [0.45, 2.3, 1.6], turn: [8, 20, 14], edgeRadius: 0.2 }),
      goal([1.9, -0.85, 1.9], 0.72),
      box(gloss('#3fd07a'), 1, 0.8, 0.9, { at: [-4.4, -0.45, 1.3], turn: [0, 24, 0], edgeRadius: 0.18 }),
      box(gloss('#3f7dff'), 0.9, 0.7, 0.8, { at: [-4.3, 0.3, 1.3], turn: [0, -10, 0], edgeRadius: 0.18 }),
    ],
  }),
  // Twelve points give six posts here, the last one 1.1 tall under the final point. The track
  // folds back and forth in x to fit the narrower island.
  portrait: () => ({
    view: { ...TALL, from: [0, 4.6, 17] },
    things: [
      ...sky(),
      island(3.9),
      run(
        '#ff5a5f',
        [
          [-2.4, 7.3, -1.4],
          [-0.8, 6.7, -1.6],
          [1.4, 6.2, -1.6],
          [2.5, 5.6, -1.1],
          [1.6, 5, -0.7],
          [-0.8, 4.5, -0.9],
          [-2.5, 3.9, -0.9],
          [-1.9, 3.2, -0.4],
          [0.8, 2.8, -0.5],
          [2.5, 2.2, -0.2],
          [2.2, 1.2, 1],
          [1.9, 0.2, 1.6],
        ],
        -0.9,
      ),
      marble([0.3, 6.95, -1.6], 1, 0.46),
      marble([0.4, 5.25, -0.8], 2, 0.46),
      marble([-2.3, 4.2, -0.7], 4, 0.46),
      marble([2.5, 2.6, 0], 3, 0.46),
      puddleMascot(
        {
          leftHand: [-1.5, 2.3, 0.7],
          rightHand: [1.4, 0.9, 0.8],
          face: { mood: 'wow', lookDirection: [0.6, 1] },
        },
        { at: [-0.7, -0.9, 1.4], turn: [0, 8, 0], size: 1.08 },
      ),
      goal([2, -0.85, 2.2], 0.66),
    ],
  }),
};
