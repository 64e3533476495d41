/*
 * Sets 18 flattened green patches along a spiral on a blue unit ball, with three small clouds
 * floating just above the surface.
 */
import { createRandom } from '../studio/random.ts';
import { felt, gloss } from '../studio/paint.ts';
import { ball, group, type Placement } from '../studio/solids.ts';
import { cloud } from './outdoors.ts';

export const globe = (turn = 0, where: Placement = {}) => {
  const random = createRandom('globe');
  // `where` is spread last, so a `turn` inside it replaces the whole tilt, including the `turn`
  // parameter.
  return group(
    [
      ball(gloss('#3aa6d9'), 1),
      ...Array.from({ length: 18 }, (_, i) => {
        // Runs from 0.92 down to about -0.69, so the square root below stays real and the
        // underside gets no patches.
        const y = 0.92 - (i / 18) * 1.7;
        const angle = i * 2.4;
        const ringRadius = Math.sqrt(1 - y * y);
        return group(
          [ball(felt(i % 2 ? '#6fcf5a' : '#8fdc6a'), [random(0.2, 0.42), random(0.16, 0.34), 0.07])],
          {
            at: [Math.sin(angle) * ringRadius * 0.98, y * 0.98, Math.cos(angle) * ringRadius * 0.98],
            turn: [-y * 60, (angle * 180) / Math.PI, random(0, 90)],
          },
        );
      }),
      ...[0.6, -0.2, 2.4].map((angle, i) =>
        cloud(`gl${i}`, '#ffffff', {
          at: [Math.sin(angle) * 1.08, 0.3 - i * 0.34, Math.cos(angle) * 1.08],
          size: 0.15,
        }),
      ),
    ],
    { turn: [10, turn, -14], ...where },
  );
};
