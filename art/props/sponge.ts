import { chance } from '../studio/chance.ts';
import { felt, matte } from '../studio/paint.ts';
import { ball, box, group, type Where } from '../studio/solids.ts';

export const sponge = (where: Where = {}) => {
  const any = chance('sponge');
  return group(
    [
      box(felt('#ffd23f'), 2, 0.8, 1.2, { round: 0.26 }),
      ...Array.from({ length: 16 }, () =>
        ball(matte('#e0a91f'), [any(0.06, 0.12), any(0.06, 0.1), 0.04], {
          at: [any(-0.85, 0.85), any(-0.28, 0.28), 0.6],
        }),
      ),
    ],
    where,
  );
};
