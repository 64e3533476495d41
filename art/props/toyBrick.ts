import { darker, gloss } from '../studio/paint.ts';
import { ball, box, group, type Point } from '../studio/solids.ts';

/** A wooden toy brick with two dimples in its face. */
export const toyBrick = (colour: string, at: Point, size: Point = [1.5, 0.8, 1]) =>
  group(
    [
      box(gloss(colour), size[0], size[1], size[2], { edgeRadius: 0.16 }),
      ...[-0.28, 0.28].map((x) =>
        ball(darker(colour, 0.2), [0.13, 0.13, 0.05], { at: [x * size[0], 0, size[2] / 2] }),
      ),
    ],
    { at },
  );
