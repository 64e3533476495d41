/*
 * Sets up a chase through a hedge maze, as a wide picture seen from near the ground and a tall one
 * seen from high above. Small builders make hedges, berries and the floor around a common rule:
 * height 0 is the ground, and positions are given at that level. The cover's two functions place
 * them with the hamster and the ghosts, and both pass on the same light settings.
 */
import { humphTheHamster } from '../../props/humph.ts';
import { puffs } from '../../props/puffs.ts';
import { skittleGhost } from '../../props/skittleGhost.ts';
import { createRandom } from '../../studio/random.ts';
import { felt, glow, gold, matte } from '../../studio/paint.ts';
import { ball, box, group, type Point, ring } from '../../studio/solids.ts';
import type { Cover } from '../Cover.ts';

/**
 * The cast keeps the sun a tuple of three numbers. Without it TypeScript would widen the array to
 * number[].
 */
export const light = {
  sun: [0.4, 0.9, 0.9] as Point,
  sunColour: '#ffd9b0',
  sunPower: 1.9,
  sky: '#d8a0e0',
  ground: '#4a7a6a',
  rim: '#ff9a6a',
  rimPower: 2,
};
/**
 * The size is width, height and depth, and the position is the middle of the base. The glowing
 * dots start at height 0.6 and end 0.2 below the top, so a hedge must be taller than 0.8.
 */
export const hedge = (at: Point, size: Point, seed: string) => {
  const random = createRandom(seed);
  // Counts grow with size: 2.4 by 6 gives round(15.84) = 16 leaf balls on top and round(8.4) = 8
  // dots. The dots lie on the +z face, so a hedge turned away from the camera would hide them.
  return group(
    [
      box(felt('#2f8a5a'), size[0], size[1], size[2], { at: [0, size[1] / 2, 0], edgeRadius: 0.4 }),
      ...Array.from({ length: Math.round(size[0] * size[2] * 1.1) }, () =>
        ball(felt(random() > 0.5 ? '#3a9d68' : '#277a50'), random(0.28, 0.5), {
          at: [random(-size[0] / 2, size[0] / 2), size[1] - 0.05, random(-size[2] / 2, size[2] / 2)],
        }),
      ),
      ...Array.from({ length: Math.round(size[0] + size[2]) }, () =>
        ball(glow(random.pick(['#ffe27a', '#ff8ad0', '#7af0e0']), 1), 0.1, {
          at: [random(-size[0] / 2, size[0] / 2), random(0.6, size[1] - 0.2), size[2] / 2 + 0.05],
        }),
      ),
    ],
    { at },
  );
};
/**
 * The leaf's size and height are shares of the berry's size, so it stays on top at both 0.3 and
 * 0.34.
 */
export const berry = (at: Point, size = 0.3) =>
  group(
    [
      ball(glow('#ffd23f', 0.55), size),
      ball('#3fae5a', [size * 0.5, size * 0.16, size * 0.5], { at: [0, size * 0.95, 0] }),
    ],
    { at },
  );
/**
 * The box is 1 high and centred at -0.5, which puts its top at exactly 0.
 */
export const ground = () => box(matte('#8a5a9a'), 50, 1, 50, { at: [0, -0.5, -14] });

export const cover: Cover = {
  landscape: () => ({
    view: { from: [0.8, 3.6, 14], at: [0, 2.1, 0], lens: 26 },
    light,
    things: [
      ground(),
      hedge([-5.9, 0, 1.6], [2.4, 1.9, 6], 'a'),
      hedge([6.2, 0, -1.6], [3, 2.3, 7.5], 'b'),
      hedge([-4.4, 0, -6], [8, 2.3, 2], 'c'),
      hedge([3, 0, -10], [9, 2.4, 2], 'd'),
      hedge([-9, 0, -11], [9, 2.4, 2], 'e'),
      humphTheHamster('run', { at: [0.4, 0, 2], turn: [0, 20, 0], size: 1.24 }),
      skittleGhost(
        '#a35cff',
        { mood: 'angry', eyes: 'wide' },
        { at: [-3, 0.2, -1.4], turn: [0, 34, -12], size: 1.22 },
      ),
      skittleGhost('#ff7ab8', { mood: 'laugh' }, { at: [2.4, 0.2, -3.8], turn: [0, 4, 10], size: 1.2 }),
      ...[
        [3.2, 2.6],
        [4.2, 3.6],
        [-2.6, 4.2],
        [-1.7, 3.3],
      ].map(([x = 0, z = 0]) => berry([x, 0.42, z])),
      puffs('h', '#f0d0ff', [0, 0, 0], [-1.4, 0.3, -0.6], 6, { at: [-0.8, 0.2, 1.4], size: 0.6 }),
    ],
  }),
  // The half ring stands on the floor as an arch, and the flat glowing ball 0.2 behind it fills
  // the opening. The ball's lower part is hidden by the floor.
  portrait: () => ({
    view: { from: [0, 11, 13], at: [0, 1.6, -1.4], lens: 34 },
    light,
    things: [
      ground(),
      hedge([-3.8, 0, 0], [1.8, 1.8, 9], 'a'),
      hedge([3.8, 0, -0.4], [1.8, 1.8, 9], 'b'),
      hedge([-1.5, 0, -7.4], [4, 1.9, 1.6], 'c'),
      hedge([2.8, 0, -11], [5, 1.9, 1.6], 'd'),
      hedge([-4, 0, -12.5], [5, 1.9, 1.6], 'e'),
      humphTheHamster('jump', { at: [-0.1, 0.2, 3], turn: [-20, -8, 0], size: 1.24 }),
      skittleGhost(
        '#ff5a5a',
        { mood: 'angry', eyes: 'wide' },
        { at: [0.3, 0.2, -3], turn: [-14, 0, 6], size: 1.75 },
      ),
      ...[
        [-1.9, 4.6],
        [1.9, 4],
        [2, 1.4],
        [-2, 1],
        [-1.9, -1.6],
      ].map(([x = 0, z = 0]) => berry([x, 0.42, z], 0.34)),
      ring(gold(), 1.2, 0.28, { at: [0.9, 0, -13.6], arc: 180 }),
      ball(glow('#fff0a8', 0.8), [0.95, 1.1, 0.1], { at: [0.9, 0.2, -13.8] }),
    ],
  }),
};
