import { chance } from '../studio/chance.ts';
import { felt, gloss } from '../studio/paint.ts';
import { ball, group, type Where } from '../studio/solids.ts';
import { cloud } from './outdoors.ts';

export const globe = (turn = 0, where: Where = {}) => {
  const any = chance('globe');
  return group(
    [
      ball(gloss('#3aa6d9'), 1),
      ...Array.from({ length: 18 }, (_, i) => {
        const up = 0.92 - (i / 18) * 1.7;
        const angle = i * 2.4;
        const flat = Math.sqrt(1 - up * up);
        return group([ball(felt(i % 2 ? '#6fcf5a' : '#8fdc6a'), [any(0.2, 0.42), any(0.16, 0.34), 0.07])], {
          at: [Math.sin(angle) * flat * 0.98, up * 0.98, Math.cos(angle) * flat * 0.98],
          turn: [-up * 60, (angle * 180) / Math.PI, any(0, 90)],
        });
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
