/*
 * Fills a glass tank with jelly cubes that have faces and adds a stick of dynamite. The table,
 * tank and small cubes come from shared builders, and each cover adds one big cube sized to its
 * tank: a wide scene with a green one joining a smaller cube, and a tall scene with a purple one
 * that carries the rest. The tank stands on the table, and cube positions are in world units, not
 * measured from the tank.
 */
import { dynamite } from '../../props/dynamite.ts';
import { jellyCube } from '../../props/jellyCube.ts';
import { glass, matte, paint } from '../../studio/paint.ts';
import { ball, box, group, type Point } from '../../studio/solids.ts';
import { type Cover, TALL, WIDE } from '../Cover.ts';

/**
 * Shared by the big cube, the ball beside it and the small cube, so that they look like one piece
 * of jelly.
 */
const green = '#7ddb2b';
/**
 * There is a back pane and two side panes but no front pane, so the cubes are seen directly. Width
 * is measured between the middles of the side panes: 10.6 puts them at x = -5.3 and 5.3. The
 * built-in shift of -1 puts the base's underside at -1.3, on the table.
 */
export const glassTank = (width: number, height: number) =>
  group(
    [
      box(glass('#ffffff', 0.16), width, height, 0.14, { at: [0, height / 2, -2] }),
      ...[-1, 1].map((side) =>
        box(glass('#ffffff', 0.3), 0.16, height, 3.8, {
          at: [(side * width) / 2, height / 2, 0],
          edgeRadius: 0.05,
        }),
      ),
      ...[-1, 1].flatMap((side) =>
        [2, -2].map((z) =>
          box(paint('#ffffff'), 0.26, height, 0.26, {
            at: [(side * width) / 2, height / 2, z],
            edgeRadius: 0.1,
          }),
        ),
      ),
      box(paint('#ffffff'), width + 0.5, 0.4, 4.4, { at: [0, -0.1, 0], edgeRadius: 0.15 }),
    ],
    { at: [0, -1, 0] },
  );
/**
 * The top is at -1.8 + 0.5 = -1.3, the height the tank's base relies on.
 */
export const table = () => [box(matte('#ff8a3c'), 50, 1, 20, { at: [0, -1.8, -2] })];
/**
 * Mood and turn come from the place in the list, so reordering cubes changes their looks. The
 * remainders give varied but repeatable angles: the first three cubes turn by -20, 17 and 14
 * degrees and lean by -15, 8 and 1. The const assertion keeps the moods as exact literals rather
 * than plain strings.
 */
export const smallCubes = (cubes: readonly (readonly [string, Point, number])[]) =>
  cubes.map(([colour, at, size], i) =>
    jellyCube(
      colour,
      { mood: (['happy', 'laugh', 'glad', 'wow'] as const)[i % 4] },
      { at, size, turn: [0, ((i * 37) % 40) - 20, ((i * 53) % 30) - 15] },
    ),
  );

export const cover: Cover = {
  // The green ball bridges the two green cubes. The big one ends near x = -1.2 + 2.45 = 1.25 and
  // the small one starts near 2.3 - 0.95 = 1.35, and the ball reaches from 0.35 to 2.35.
  landscape: () => ({
    view: WIDE,
    things: [
      ...table(),
      glassTank(10.6, 8),
      jellyCube(green, { mood: 'laugh' }, { at: [-1.2, 1.45, 0], size: [4.9, 4.5, 3.4], turn: [0, 6, 3] }),
      ball(paint(green, { roughness: 0.12, lacquer: 1, glow: 0.12 }), [1, 0.9, 1.2], {
        at: [1.35, 0.1, 0.3],
      }),
      ...smallCubes([
        [green, [2.3, 0.1, 0.5], 1.9],
        ['#9b4dff', [4.1, 0, 0.4], 1.6],
        ['#2f9bff', [3.6, 1.6, -0.2], 1.25],
        ['#ff4d6d', [-4.5, -0.3, 0.9], 1.1],
        ['#2f9bff', [-0.2, 4.6, 0.8], 1.2],
        ['#ff4d6d', [2.1, 2.9, 0.2], 0.95],
      ]),
      dynamite(1, { at: [4, 3.9, 0.6], turn: [0, 0, -28], size: 0.95 }),
    ],
  }),
  // The purple cube is 5.3 wide in a 5.9 tank, so it nearly fills it. Its top is at about 0.95 +
  // 1.8 = 2.75, and the green and blue cubes start near 2.6 and 2.7, pressed slightly into it. The
  // scared cube and the dynamite hang above the pile.
  portrait: () => ({
    view: TALL,
    things: [
      ...table(),
      glassTank(5.9, 12),
      jellyCube('#9b4dff', { mood: 'proud' }, { at: [0, 0.95, 0], size: [5.3, 3.6, 3.3], turn: [0, 0, -1] }),
      ...smallCubes([
        [green, [-1.3, 3.75, 0.3], 2.3],
        ['#2f9bff', [1.15, 3.6, 0.4], 1.8],
        ['#ff4d6d', [0.2, 5.1, 0.5], 1.2],
      ]),
      jellyCube(green, { mood: 'scared' }, { at: [-1.5, 6.3, 0.8], size: 1.35, turn: [10, 10, 24] }),
      dynamite(1, { at: [1.9, 6, 0.6], turn: [0, 0, 24], size: 0.85 }),
    ],
  }),
};
