import { creature } from '../figure/creature.ts';
import type { Face } from '../studio/face.ts';
import { gloss } from '../studio/paint.ts';
import { ball, group, lathe, type Point, ring, tube, type Where } from '../studio/solids.ts';

export const BANDS = ['#ff4b7a', '#ffe23f', '#3fc96a', '#8a5cf0', '#3fb8ff'];
/** Gordo, a gourd with a face. It is `high` units high, and `count` rubber bands squeeze its middle. */
export const gourd = (
  high: number,
  wide: number,
  count: number,
  mood: Face,
  hands: readonly [Point, Point],
  where: Where = {},
) => {
  const waist = wide * 0.62;
  const body = group([
    lathe(gloss('#ff8a1f'), [
      [0, -high * 0.5],
      [wide * 0.75, -high * 0.47],
      [wide, -high * 0.28],
      [waist, -0.05 * high],
      [wide * 0.92, high * 0.2],
      [wide * 0.72, high * 0.42],
      [0, high * 0.47],
    ]),
  ]);
  return group(
    [
      creature(body, {
        limb: '#e8701a',
        thick: 0.17,
        gloves: '#ffb04a',
        shoulder: [wide * 0.8, high * 0.12, 0],
        hands,
        face: { at: [0, high * 0.22], size: wide * 0.82, ...mood },
      }),
      ...Array.from({ length: count }, (_, i) =>
        ring(
          gloss(BANDS[i % 5] ?? '#ff4b7a'),
          waist + 0.07 + Math.abs(i - (count - 1) / 2) ** 2 * 0.014,
          0.1,
          {
            at: [0, -high * 0.05 + (i - (count - 1) / 2) * 0.17, 0],
            turn: [90 + ((i * 37) % 9) - 4, ((i * 53) % 9) - 4, 0],
          },
        ),
      ),
      tube(
        '#4f9d3a',
        [
          [0, high * 0.45, 0],
          [0.1, high * 0.52, 0],
          [0.4, high * 0.57, 0],
        ],
        [0.26, 0.2, 0.15],
      ),
      ball('#5fbe4a', [0.7, 0.1, 0.36], { at: [-0.5, high * 0.49, 0.1], turn: [0, 20, 20] }),
    ],
    where,
  );
};
