/*
 * Builds the two cover pictures of a bomb scene, one wide and one tall, from the same small set of
 * builders. Each layout calls the builders with its own positions and sizes, spreads the room into
 * its list of things and adds a figure and a pair of cutters. The room, the bomb and the tied
 * rabbit are laid out around their own origin or a lamp point, so a layout moves them whole. Both
 * layouts share one light object, so a change to it shows in both pictures.
 */
import { figure } from '../../figure/figure.ts';
import { wireCutters } from '../../props/wireCutters.ts';
import { brickWall, crate } from '../../props/things.ts';
import { glow, gloss, matte, metal } from '../../studio/paint.ts';
import { ball, box, group, pill, type Point, post, ring, tube } from '../../studio/solids.ts';
import { type Cover, TALL, WIDE } from '../Cover.ts';
import { heroes } from '../heroes.ts';

/**
 * One wire per colour, and the index sets its arc. The middle point sits at 1.75 + i * 0.42, so
 * the wires peak at 1.75, 2.17 and 2.59 and stay apart. A fourth colour would add a fourth, higher
 * arc.
 */
const wires = ['#ff3d4f', '#ffd23f', '#2f8bff'];
/**
 * Walls and floor stay put and only the lamp follows the argument. Its three parts must share that
 * point: with [0.9, 5.3, -1] the shade and bulb sit there and the cord is placed at height 7.7.
 * The result is a plain array, so callers spread it.
 */
export const cellar = (lampPosition: Point) => [
  box(matte('#12607a'), 40, 20, 1, { at: [0, 6, -5] }),
  box(matte('#2a86a0'), 40, 1, 14, { at: [0, -1.6, 0] }),
  brickWall(14, 5, '#1d7894', { at: [0, -1, -4.3] }),
  post(metal('#ffb52e'), 0.9, 0.2, 0.6, { at: lampPosition }),
  ball(glow('#ffe0a0', 1.5), 0.36, { at: [lampPosition[0], lampPosition[1], lampPosition[2]] }),
  pill(matte('#06343c'), 0.04, 4, { at: [lampPosition[0], lampPosition[1] + 2.4, lampPosition[2]] }),
];
/**
 * The cast keeps sun a Point. Without it the literal would widen to number[], since this object
 * has no type of its own.
 */
export const light = {
  sun: [-0.3, 1, 0.6] as Point,
  sunColour: '#ffc98a',
  sunPower: 2.3,
  sky: '#8fd8e0',
  ground: '#e2702b',
  rim: '#ff8a2b',
};
/** A round bomb with a clock face. Three wires come out of its top, each in an arc of its own. */
export const wiredBomb = (where: { at: Point; size: number; turn?: Point }) =>
  group(
    [
      ball(gloss('#2b2f4a'), 1.25),
      ring(metal('#c9d3df'), 0.62, 0.12, { at: [0, -0.1, 1.02] }),
      ball(glow('#fff3d0', 0.3), [0.58, 0.58, 0.12], { at: [0, -0.1, 1.03] }),
      pill('#ff3d4f', 0.05, 0.5, { at: [0, 0.1, 1.18] }),
      pill('#2b2f4a', 0.05, 0.36, { at: [0.14, -0.1, 1.18], turn: [0, 0, 90] }),
      ...wires.map((colour, i) =>
        tube(
          gloss(colour),
          [
            [-0.9, 0.75, 0.3 - i * 0.3],
            [-1.1, 1.5 + i * 0.34, 0.3 - i * 0.2],
            [0, 1.75 + i * 0.42, 0.35 - i * 0.2],
            [1.1, 1.5 + i * 0.34, 0.3 - i * 0.2],
            [0.9, 0.75, 0.3 - i * 0.3],
          ],
          0.11,
        ),
      ),
      tube(
        matte('#f1d9a8'),
        [
          [1, 0.6, -0.4],
          [1.7, 1, -0.3],
          [1.9, 1.7, 0],
        ],
        0.08,
      ),
      ball(glow('#ffe27a', 1.5), 0.2, { at: [1.9, 1.75, 0] }),
      ...[0, 1, 2, 3, 4, 5].map((i) =>
        pill(glow('#ff8a1f', 1), 0.055, 0.3, {
          at: [1.9 + Math.cos(i * 1.05) * 0.38, 1.75 + Math.sin(i * 1.05) * 0.38, 0],
          turn: [0, 0, i * 60 - 90],
        }),
      ),
    ],
    where,
  );
/**
 * The figure's origin has the same height as the seat, 0.7, so both must move together. The rings
 * are turned 90 degrees to lie flat round the body, 0.3 apart.
 */
export const tiedRabbit = (at: Point, size: number) =>
  group(
    [
      box('#c98a4b', 1.6, 0.24, 1.3, { at: [0, 0.7, 0] }),
      box('#c98a4b', 1.6, 2.2, 0.24, { at: [0, 1.6, -0.6] }),
      figure(
        {
          colour: '#ffd9e2',
          ears: 'bunny',
          snout: 'cat',
          pose: 'sit',
          face: { mood: 'scared', lookDirection: [0.8, -0.4] },
        },
        { at: [0, 0.7, 0] },
      ),
      ...[1.35, 1.65, 1.95].map((y) =>
        ring(matte('#e0b070'), 0.72, 0.1, { at: [0, y, 0], turn: [90, 0, 0] }),
      ),
    ],
    { at, size },
  );

export const cover: Cover = {
  // The cutters have fixed scene coordinates and do not follow the bomb. At size 1.15 the left
  // bend of the first wire lands near x 0.49, y 1.98, close to the cutters at 0.35, 1.75. Move or
  // resize one and the other needs new numbers.
  landscape: () => ({
    view: WIDE,
    light,
    things: [
      ...cellar([0.9, 5.3, -1]),
      tiedRabbit([4.4, -1, -1.6], 1),
      wiredBomb({ at: [1.75, 0.25, 0.5], size: 1.15 }),
      figure(
        {
          ...heroes.moss,
          pose: 'push',
          stance: { leftHand: [0.3, 1.3, 1.1], rightHand: [0.95, 1.2, 0.8], bodyTurn: [8, 0, 0] },
          face: { mood: 'scared', lookDirection: [0.8, 0] },
        },
        { at: [-3, -1.1, 0.2], turn: [0, 22, 0], size: 1.52 },
      ),
      wireCutters(gloss('#ff5a2f'), 17, { at: [0.35, 1.75, 1.9], turn: [0, -6, 24], size: 0.95 }),
    ],
  }),
  // The half turn hangs the bomb upside down, so its wires point at the figure below. The middle
  // of the lowest-numbered wire comes to 5.9 - 1.1 * 1.75, about 3.98, which is why the cutters
  // wait near 4.15.
  portrait: () => ({
    view: TALL,
    light,
    things: [
      ...cellar([2.2, 7.2, -2]),
      pill(metal(), 0.09, 4, { at: [-0.3, 9, 0.1] }),
      wiredBomb({ at: [-0.3, 5.9, 0.2], size: 1.1, turn: [0, 0, 180] }),
      crate('#c98a4b', { at: [-0.2, -1.1, 0.4], size: 1.6 }),
      figure(
        {
          ...heroes.moss,
          pose: 'cheer',
          stance: { leftHand: [-1.15, 1.9, 0.6], rightHand: [1.25, 2.3, 0.9], headTurn: [-10, 0, 0] },
          face: { mood: 'scared', lookDirection: [0, 1] },
        },
        { at: [-0.2, 0.5, 0.3], size: 1.05 },
      ),
      wireCutters(gloss('#ff5a2f'), 17, { at: [0.75, 4.15, 1.3], turn: [0, 0, 112], size: 0.72 }),
      tiedRabbit([2.35, -1.1, 0.2], 0.8),
    ],
  }),
};
