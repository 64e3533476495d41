/*
 * Builds a yellow box with 16 darker, flattened balls as its holes.
 */
import { createRandom } from '../studio/random.ts';
import { felt, matte } from '../studio/paint.ts';
import { ball, box, group, type Placement } from '../studio/solids.ts';

export const sponge = (where: Placement = {}) => {
  // A new generator with a fixed seed, so earlier calls don't affect this one.
  const random = createRandom('sponge');
  // The holes lie on the front only: z 0.6 is half the depth of 1.2.
  return group(
    [
      box(felt('#ffd23f'), 2, 0.8, 1.2, { edgeRadius: 0.26 }),
      ...Array.from({ length: 16 }, () =>
        ball(matte('#e0a91f'), [random(0.06, 0.12), random(0.06, 0.1), 0.04], {
          at: [random(-0.85, 0.85), random(-0.28, 0.28), 0.6],
        }),
      ),
    ],
    where,
  );
};
