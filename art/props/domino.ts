/*
 * Builds a standing domino whose colour and pips both come from one number.
 */
import { gloss } from '../studio/paint.ts';
import { ball, box, group, type Placement } from '../studio/solids.ts';

/**
 * `variant` wraps round this list, and the pip counts repeat every three: variant 4 takes
 * '#2f8fe0', with 2 pips above and 3 below.
 */
export const COLOURS = ['#ff4f6a', '#ff9a3f', '#ffd23f', '#3fc98a', '#2f8fe0', '#9a5cf0'];
/**
 * Fallback for an index outside the list, such as the one a negative variant gives.
 */
export const ORANGE = '#ff9a3f';
/** A domino that stands at height 0 and shows pips towards +z. */
export const dominoTile = (variant: number, where: Placement = {}) =>
  group(
    [
      box(gloss(COLOURS[variant % COLOURS.length] ?? ORANGE), 0.95, 1.8, 0.32, {
        at: [0, 0.9, 0],
        edgeRadius: 0.1,
      }),
      box('#ffffff', 0.72, 0.07, 0.07, { at: [0, 0.9, 0.15] }),
      ...Array.from({ length: 1 + (variant % 3) }, (_, pip) =>
        ball('#ffffff', [0.1, 0.1, 0.05], { at: [(pip - (variant % 3) / 2) * 0.26, 1.35, 0.16] }),
      ),
      ...Array.from({ length: 1 + ((variant + 1) % 3) }, (_, pip) =>
        ball('#ffffff', [0.1, 0.1, 0.05], { at: [(pip - ((variant + 1) % 3) / 2) * 0.26, 0.45, 0.16] }),
      ),
    ],
    where,
  );
