/*
 * Builds the cover scenes of a huge gourd on a metal stand, with helpers in hard hats around it in
 * a laboratory. The bench and wall are the same in both, and the gourd gets its own measures, face
 * and placement in each. The helpers share a uniform that the caller can change. The wide scene
 * puts light rays behind the gourd, and the tall one adds a ladder with a helper who pulls on a
 * blue tube.
 */
import { figure } from '../../figure/figure.ts';
import { BAND_COLOURS, gordoTheGourd } from '../../props/gourd.ts';
import { ladder } from '../../props/things.ts';
import { createRandom } from '../../studio/random.ts';
import { gloss, glow, matte, metal } from '../../studio/paint.ts';
import { ball, box, group, type Point, post, ring, tube } from '../../studio/solids.ts';
import { type Cover, TALL, WIDE } from '../Cover.ts';

/**
 * The changed traits are spread last, so they win over the uniform, even over the hat or
 * `topColour`.
 */
export const labHelper = (
  topColour: string,
  changedTraits: Parameters<typeof figure>[0],
  where: { at: Point; turn?: Point; size: number },
) => figure({ hat: 'hard', hatColour: '#ffe23f', topColour, legColour: '#3b4a6a', ...changedTraits }, where);
/**
 * The small balls form three rows of ten. Number 23 is column 3 of row 2, so it lands at x -2.25
 * and y 4.6. The rings hang three on each side to leave the middle free for the gourd, and the
 * sixth repeats the first colour. Lengthen the list of x values along with the ring count, because
 * a missing one falls back to 0 in the middle.
 */
export const labBench = () => {
  const random = createRandom('bench');
  return [
    box(matte('#14586c'), 40, 24, 0.6, { at: [0, 7, -5] }),
    ...Array.from({ length: 30 }, (_, i) =>
      ball(matte('#0f4657'), 0.09, { at: [((i % 10) - 4.5) * 1.5, 0.6 + Math.floor(i / 10) * 2, -4.7] }),
    ),
    ...Array.from({ length: 6 }, (_, i) =>
      ring(gloss(BAND_COLOURS[i % 5] ?? ''), random(0.4, 0.7), 0.08, {
        at: [[-5.6, -4.4, -5, 4.6, 5.7, 5.1][i] ?? 0, random(3.2, 4.6), -4.5],
        size: [0.7, 1.3, 1],
      }),
    ),
    box(gloss('#d9b48a'), 40, 1, 12, { at: [0, -1.6, 1], edgeRadius: 0.2 }),
  ];
};
/**
 * The position uses radians and the turn uses degrees: 0.785 is about a quarter of pi, the same
 * step as 45 degrees. The -90 makes the posts point outwards. Ray 0 sits at x 2.9 and points
 * right, and ray 2 sits at the top and points up. A different number of rays needs both steps
 * changed.
 */
export const rays = (at: Point, size: number) =>
  group(
    Array.from({ length: 8 }, (_, i) =>
      post(glow('#fff0b0', 0.6), 0.09, 0.02, 0.6, {
        at: [Math.cos(i * 0.785) * 2.9, Math.sin(i * 0.785) * 2.9, 0],
        turn: [0, 0, i * 45 - 90],
        edgeRadius: 0.02,
      }),
    ),
    { at, size },
  );

export const cover: Cover = {
  landscape: () => ({
    view: WIDE,
    things: [
      ...labBench(),
      post(metal('#8f9ab8'), 2.3, 2.1, 0.4, { at: [0.2, -1.15, 0] }),
      rays([0.2, 2.6, -1.4], 1.05),
      gordoTheGourd(
        6.1,
        2.15,
        9,
        { mood: 'strain', eyes: 'wide', cheeks: '#ff4a3a' },
        [
          [-2.9, 1.7, 0.5],
          [2.9, 1.9, 0.5],
        ],
        { at: [0.2, 2.2, 0], turn: [0, 4, 0] },
      ),
      labHelper(
        '#8a5cf0',
        { colour: '#b57a52', pose: 'hug', face: { mood: 'scared', lookDirection: [1, 0.6] } },
        { at: [-4.3, -1.1, 1.2], turn: [0, 20, 0], size: 1 },
      ),
      labHelper(
        '#3fc96a',
        { hair: 'pigtails', hairColour: '#ff8a5a', pose: 'shrug', face: { mood: 'strain' } },
        { at: [4.5, -1.1, 1.2], turn: [0, -24, 0], size: 1 },
      ),
    ],
  }),
  // The tube bridges the space between the gourd and the helper on the ladder. Its points are
  // scene coordinates, so it stays behind when either of them is moved.
  portrait: () => ({
    view: TALL,
    things: [
      ...labBench(),
      post(metal('#8f9ab8'), 2.5, 2.3, 0.4, { at: [-0.3, -1.15, 0] }),
      gordoTheGourd(
        8.6,
        2.25,
        17,
        { mood: 'wow', eyes: 'wide', cheeks: '#ff4a3a', lookDirection: [0.8, -0.4] },
        [
          [-2.8, 3, 0.6],
          [2.2, 3.4, 0.8],
        ],
        { at: [-0.5, 3.3, -0.2] },
      ),
      ladder(3.6, '#ffe23f', { at: [2.2, -1.1, 1], turn: [-4, -10, 7], size: 1.15 }),
      labHelper(
        '#8a5cf0',
        { colour: '#b57a52', pose: 'pull', face: { mood: 'strain' } },
        { at: [2.1, 1.3, 1.6], turn: [0, -60, 0], size: 0.84 },
      ),
      tube(
        gloss('#3fb8ff'),
        [
          [0.9, 2.3, 1.6],
          [1.5, 2.4, 1.9],
          [1.7, 2.5, 1.9],
        ],
        0.1,
      ),
    ],
  }),
};
