import type { Group } from 'three';
import { darker, glow, gloss, gold, matte, paint } from '../studio/paint.ts';
import { ball, box, type Point2D, group, type Point, ring, slab, type Placement } from '../studio/solids.ts';
import { star } from './shapes.ts';
import { coin, gem } from './treasures.ts';

const WIDTH = 2.1;
const HEIGHT = 0.95;
/** Half the chest's depth, which is also the radius of its lid. */
const HALF_DEPTH = 0.68;

/** The outline of the arched lid. With `innerRadius`, the lid is hollow. */
const getArchOutline = (radius: number, innerRadius = 0): Point2D[] => {
  const arc = (arcRadius: number, from: number, to: number): Point2D[] =>
    Array.from({ length: 25 }, (_, i) => {
      const angle = from + ((to - from) * i) / 24;
      return [Math.cos(angle) * arcRadius, Math.sin(angle) * arcRadius * 0.92];
    });
  return [...arc(radius, 0, Math.PI), ...(innerRadius > 0 ? arc(innerRadius, Math.PI, 0) : [])];
};

/** The treasure in the open chest: a glowing heap, with the best pieces on top. */
const treasure = (): Group => {
  const coins: readonly (readonly [at: Point, turn: Point, size: number])[] = [
    [[-0.72, 0.2, 0.34], [-30, 14, 10], 0.27],
    [[-0.3, 0.26, 0.46], [-40, -10, 0], 0.28],
    [[0.62, 0.24, 0.4], [-34, -18, -14], 0.28],
    [[0.2, 0.3, 0.5], [-48, 8, 0], 0.25],
    [[-0.52, 0.46, 0], [-20, 24, 16], 0.28],
    [[0.78, 0.4, -0.1], [-16, -26, -20], 0.26],
  ];
  return group([
    ball(glow(gold('#ffc21f'), 0.35), [0.9, 0.42, 0.55]),
    ...coins.map(([at, turn, size]) => coin(gold('#ffcf33'), 'none', { at, turn, size })),
    gem('#35d6ff', { at: [0.42, 0.62, 0.12], turn: [10, 0, -18], size: 0.36 }),
    ball(gloss('#ff3d6e'), 0.2, { at: [-0.82, 0.5, 0.12] }),
    star(glow(gloss('#ffe23a'), 0.15), { at: [-0.14, 0.82, 0.16], turn: [0, 0, 10], size: 0.44 }),
  ]);
};

/**
 * A chest, 2.1 wide, standing at height 0, with its front towards +z. If it is open, the treasure is visible.
 */
export function prizeChest(isOpen: boolean, where: Placement = {}): Group {
  const wood = '#c2572c';
  const trim = gold('#ffc23c');
  const slabAcross = (
    outline: readonly Point2D[],
    thickness: number,
    x: number,
    colour: Parameters<typeof slab>[0],
  ) => slab(colour, outline, thickness, { at: [x, 0, 0], turn: [0, 90, 0], edgeRadius: 0.05 });

  const lid = group(
    [
      slabAcross(getArchOutline(HALF_DEPTH, HALF_DEPTH - 0.14), WIDTH - 0.1, 0, wood),
      slabAcross(
        getArchOutline(HALF_DEPTH - 0.12, HALF_DEPTH - 0.16),
        WIDTH - 0.2,
        0,
        matte(darker(wood, 0.45)),
      ),
      ...[-1, 1].map((side) => slabAcross(getArchOutline(HALF_DEPTH), 0.14, side * (WIDTH / 2 - 0.07), wood)),
      ...[-0.66, 0.66].map((x) =>
        slabAcross(getArchOutline(HALF_DEPTH + 0.07, HALF_DEPTH - 0.02), 0.26, x, trim),
      ),
      box(trim, WIDTH + 0.06, 0.16, 0.16, { at: [0, 0.02, HALF_DEPTH - 0.02], edgeRadius: 0.07 }),
    ],
    { at: [0, 0, HALF_DEPTH] },
  );
  return group(
    [
      box(wood, WIDTH, HEIGHT, 2 * HALF_DEPTH, { at: [0, HEIGHT / 2, 0], edgeRadius: 0.12 }),
      ...[-0.66, 0.66].map((x) =>
        box(trim, 0.26, HEIGHT + 0.05, 2 * HALF_DEPTH + 0.12, { at: [x, HEIGHT / 2, 0], edgeRadius: 0.07 }),
      ),
      ...[-1, 1].map((side) =>
        ring(trim, 0.17, 0.055, { at: [side * (WIDTH / 2 + 0.05), 0.5, 0], turn: [0, 90, 0] }),
      ),
      isOpen ? group([treasure()], { at: [0, HEIGHT - 0.05, 0.05] }) : undefined,
      group([lid], { at: [0, HEIGHT + 0.02, -HALF_DEPTH], turn: [isOpen ? -78 : 0, 0, 0] }),
      // The lock: a star on a golden plate. It stays on the chest when the lid opens.
      ball(trim, [0.36, 0.36, 0.1], { at: [0, HEIGHT - (isOpen ? 0.16 : 0.02), HALF_DEPTH + 0.06] }),
      star(paint(gloss('#ff3d6e')), {
        at: [0, HEIGHT - (isOpen ? 0.16 : 0.02), HALF_DEPTH + 0.17],
        size: [0.22, 0.22, 0.16],
      }),
    ],
    where,
  );
}
