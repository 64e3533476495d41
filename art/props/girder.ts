import { gloss, metal } from '../studio/paint.ts';
import { ball, box, group, type Where } from '../studio/solids.ts';

export const RED = '#e8433a';
export const girder = (long: number, where: Where = {}) =>
  group(
    [
      ...[-0.3, 0.3].map((y) => box(gloss(RED), long, 0.2, 0.95, { at: [0, y, 0], round: 0.07 })),
      box(gloss('#c9342c'), long, 0.6, 0.26, { round: 0.05 }),
      ...Array.from({ length: Math.floor(long / 0.9) }, (_, i) =>
        ball(metal('#ffd9a0'), 0.09, { at: [(i + 0.5) * 0.9 - long / 2, 0, 0.16] }),
      ),
    ],
    where,
  );
