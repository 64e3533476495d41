import type { Group, Object3D } from 'three';
import { type Colour, matte } from '../studio/paint.ts';
import { box, group, type Placement } from '../studio/solids.ts';

/** An open book facing +z, three units wide; the pictures lie on its left and right page. */
export function openBook(
  colour: Colour = '#7a3ff2',
  pages: { left?: Object3D; right?: Object3D } = {},
  where: Placement = {},
): Group {
  const page = (side: -1 | 1, picture?: Object3D) =>
    group(
      [
        box(colour, 1.62, 2.2, 0.18, { at: [side * 0.78, 0, -0.18], edgeRadius: 0.08 }),
        box(matte('#fff8e6'), 1.45, 2, 0.32, { at: [side * 0.74, 0, 0], edgeRadius: 0.12 }),
        picture ? group([picture], { at: [side * 0.76, 0, 0.24] }) : undefined,
      ],
      { turn: [0, side * -16, 0] },
    );
  return group([page(-1, pages.left), page(1, pages.right)], where);
}
