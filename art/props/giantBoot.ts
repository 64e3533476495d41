import { darker, gloss, matte, metal, striped } from '../studio/paint.ts';
import { ball, box, group, pill, type Point, post, ring, tube, type Placement } from '../studio/solids.ts';

export const LEATHER = '#9a5a30';
/**
 * A giant's boot, as large as a house. Its toe points to +x, its sole is at height 0. The leg, in a striped
 * sock, follows `legPoints`.
 */
export const giantBoot = (legPoints: readonly Point[], where: Placement = {}) =>
  group(
    [
      ball(gloss(LEATHER), [1.5, 0.95, 1.05], { at: [1.15, 0.95, 0] }),
      ball(gloss(LEATHER), [1.2, 1.1, 1], { at: [-0.3, 1.05, 0] }),
      post(gloss(LEATHER), 0.98, 1.05, 1.9, { at: [-0.45, 1.1, 0], edgeRadius: 0.2 }),
      ring(gloss(darker(LEATHER, 0.15)), 0.98, 0.22, { at: [-0.45, 2.95, 0], turn: [90, 0, 0] }),
      box(matte('#4a2a1e'), 4, 0.42, 2.05, { at: [0.65, 0.2, 0], edgeRadius: 0.2 }),
      ...[0, 1, 2].map((i) =>
        pill('#ffd23f', 0.1, 1, {
          at: [0.45 - i * 0.12, 1.75 + i * 0.42, 0],
          turn: [90, 0, 0],
          size: [1, 1, 1],
        }),
      ),
      ...[-0.6, 0, 0.6].map((z) => ball(metal('#e8c46a'), 0.12, { at: [2.55, 0.62, z * 0.9] })),
      tube(striped(matte('#ff5a4a'), '#ffffff', 'rows', 0.6), legPoints, 0.86),
    ],
    where,
  );
