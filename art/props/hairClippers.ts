import { metal, paint } from '../studio/paint.ts';
import { ball, box, group, pill, type Placement } from '../studio/solids.ts';

/** Barber's clippers with teeth on top, three units long. */
export const hairClippers = (where: Placement = {}) =>
  group(
    [
      box(paint('#2fbf9b'), 1.1, 2.4, 0.8, { at: [0, -0.6, 0], edgeRadius: 0.34 }),
      box(metal(), 1.35, 0.4, 0.7, { at: [0, 0.75, 0], edgeRadius: 0.1 }),
      ...Array.from({ length: 6 }, (_, i) =>
        pill(metal('#f2f6ff'), 0.085, 0.7, { at: [(i - 2.5) * 0.22, 1.1, 0] }),
      ),
      ball('#ffd23f', [0.2, 0.3, 0.1], { at: [0, -0.4, 0.42] }),
    ],
    where,
  );
