import type { Group } from 'three';
import { darker, glow, gloss, gold, matte, paint } from '../studio/paint.ts';
import { ball, box, type Flat, group, type Point, ring, slab, type Where } from '../studio/solids.ts';
import { star } from './shapes.ts';
import { coin, gem } from './treasures.ts';

const WIDE = 2.1;
const HIGH = 0.95;
/** Half the chest's depth, which is also the radius of its lid. */
const DEEP = 0.68;

/** The outline of the arched lid. With `inner`, the lid is hollow. */
const vault = (radius: number, inner = 0): Flat[] => {
  const arc = (r: number, from: number, to: number): Flat[] =>
    Array.from({ length: 25 }, (_, i) => {
      const angle = from + ((to - from) * i) / 24;
      return [Math.cos(angle) * r, Math.sin(angle) * r * 0.92];
    });
  return [...arc(radius, 0, Math.PI), ...(inner > 0 ? arc(inner, Math.PI, 0) : [])];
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

/** A chest, 2.1 wide, standing at height 0, with its front towards +z. `open` shows the treasure. */
export function prizeChest(open: boolean, where: Where = {}): Group {
  const wood = '#c2572c';
  const trim = gold('#ffc23c');
  const across = (outline: readonly Flat[], thick: number, x: number, colour: Parameters<typeof slab>[0]) =>
    slab(colour, outline, thick, { at: [x, 0, 0], turn: [0, 90, 0], round: 0.05 });

  const lid = group(
    [
      across(vault(DEEP, DEEP - 0.14), WIDE - 0.1, 0, wood),
      across(vault(DEEP - 0.12, DEEP - 0.16), WIDE - 0.2, 0, matte(darker(wood, 0.45))),
      ...[-1, 1].map((side) => across(vault(DEEP), 0.14, side * (WIDE / 2 - 0.07), wood)),
      ...[-0.66, 0.66].map((x) => across(vault(DEEP + 0.07, DEEP - 0.02), 0.26, x, trim)),
      box(trim, WIDE + 0.06, 0.16, 0.16, { at: [0, 0.02, DEEP - 0.02], round: 0.07 }),
    ],
    { at: [0, 0, DEEP] },
  );
  return group(
    [
      box(wood, WIDE, HIGH, 2 * DEEP, { at: [0, HIGH / 2, 0], round: 0.12 }),
      ...[-0.66, 0.66].map((x) =>
        box(trim, 0.26, HIGH + 0.05, 2 * DEEP + 0.12, { at: [x, HIGH / 2, 0], round: 0.07 }),
      ),
      ...[-1, 1].map((side) =>
        ring(trim, 0.17, 0.055, { at: [side * (WIDE / 2 + 0.05), 0.5, 0], turn: [0, 90, 0] }),
      ),
      open ? group([treasure()], { at: [0, HIGH - 0.05, 0.05] }) : undefined,
      group([lid], { at: [0, HIGH + 0.02, -DEEP], turn: [open ? -78 : 0, 0, 0] }),
      // The lock: a star on a golden plate. It stays on the chest when the lid opens.
      ball(trim, [0.36, 0.36, 0.1], { at: [0, HIGH - (open ? 0.16 : 0.02), DEEP + 0.06] }),
      star(paint(gloss('#ff3d6e')), {
        at: [0, HIGH - (open ? 0.16 : 0.02), DEEP + 0.17],
        size: [0.22, 0.22, 0.16],
      }),
    ],
    where,
  );
}
