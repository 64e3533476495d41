import { headOf } from '../../figure/figure.ts';
import { ears } from '../../figure/heads.ts';
import { boulder } from '../../props/boulder.ts';
import { hoop } from '../../props/hoop.ts';
import { ramCar } from '../../props/ramCar.ts';
import { plus } from '../../props/shapes.ts';
import { flame } from '../../props/things.ts';
import { crown } from '../../props/treasures.ts';
import { face } from '../../studio/face.ts';
import { gloss, gold, metal } from '../../studio/paint.ts';
import { ball, group, tube, type Placement } from '../../studio/solids.ts';
import type { Stickers } from '../Stickers.ts';

/** Only the front of a bumper car. */
const nose = (
  colour: string,
  mood: Parameters<typeof face>[1],
  where: Placement = {},
  rubber = 0.34,
  bandColour = '#2b2638',
) => {
  const hull = group([ball(gloss(colour), [1.3, 0.95, 1.2])]);
  return group(
    [
      hull,
      hoop(bandColour, 1.3, rubber, { at: [0, -0.45, 0] }),
      group([ears('ram', colour)], { at: [0, 0.25, 0.1], size: 1.1 }),
      face(hull, { eyesCentre: [0, 0.12], size: 1.1, cheeks: false, ...mood }),
    ],
    where,
  );
};

export const stickers: Stickers = {
  nitro: () =>
    group([
      ...[-0.55, 0.55].map((x) => flame({ at: [x + 0.9, 0.3, -1], turn: [0, 0, -58], size: [1.3, 2.1, 1] })),
      nose('#ff8a1f', { mood: 'strain' }, { at: [-0.5, -0.4, 0], turn: [0, -30, 12] }),
    ]),
  bumper: () => nose('#3fe0a0', { mood: 'proud' }, { turn: [16, -10, -6] }, 0.66, '#ff4fa0'),
  shockwave: () =>
    group([
      ...[0, 1].map((i) =>
        hoop(gloss(i ? '#3fe0a0' : '#ffffff'), 1.3 + i * 0.55, 0.17, { at: [0, -1.2, 0], turn: [14, 0, 0] }),
      ),
      group(
        [
          headOf({
            colour: '#8f5a3c',
            hat: 'space',
            hatColour: '#ff4fa0',
            face: { mood: 'strain', eyeSize: 1.2 },
          }),
        ],
        { at: [0, 0.1, 0.1], turn: [12, 0, 8] },
      ),
    ]),
  giant: () =>
    group([
      nose('#ff4d5e', { mood: 'laugh' }, { at: [0.15, 0.55, -0.4], turn: [0, -10, 6], size: 1.35 }),
      ...[-1, 1].map((side) =>
        nose(
          side > 0 ? '#ffc21f' : '#2fa8ff',
          { mood: 'scared' },
          { at: [side * 1.2, -1.55, 1.2], turn: [0, side * -16, side * 8], size: 0.55 },
        ),
      ),
    ]),
  wrecking: () => {
    const iron = group([ball(metal('#5a6080'), 1.25)]);
    return group(
      [
        tube(
          metal('#c9d0e0'),
          [
            [1.9, 2.7, -0.2],
            [1.1, 1.5, -0.1],
            [0.6, 0.9, 0],
          ],
          0.2,
        ),
        iron,
        group([ears('ram', '#5a6080')], { size: 1.3 }),
        face(iron, { mood: 'angry', eyes: 'white', size: 1.25, cheeks: false }),
      ],
      { turn: [0, -8, 8] },
    );
  },
  meteor: () =>
    group(
      (
        [
          [-0.9, 0.85, 0.72, '#b5543a'],
          [0.95, 0.35, 0.8, '#7a5ab0'],
          [-0.35, -0.95, 0.9, '#3f8a8a'],
        ] as const
      ).map(([x, y, size, colour], i) =>
        group(
          [
            flame({ at: [0, 0, -0.5], size: [2.2, 2.6, 1] }),
            boulder(colour, { mood: (['laugh', 'wow', 'angry'] as const)[i] }, { size: 0.9 }),
          ],
          { at: [x, y, i * 0.3], turn: [0, 0, -36], size: size * 0.8 },
        ),
      ),
    ),
  king: () =>
    group(
      [
        nose('#7a3ff2', { mood: 'proud' }, { at: [0, -0.65, 0] }),
        crown(gold(), undefined, { at: [0.05, 0.85, 0.1], turn: [10, 0, -8], size: 1.05 }),
      ],
      { turn: [6, -14, 6] },
    ),
  join: () =>
    group([
      ramCar(
        '#ffd21f',
        { mood: 'laugh' },
        { hair: 'buns', hairColour: '#ff5f9a', topColour: '#2f9bff', face: { mood: 'laugh' } },
        { at: [-0.2, -1.7, 0], turn: [10, -24, 0], size: 0.9 },
      ),
      plus(gloss('#35c96a'), { at: [1.45, 0.85, 1.2], size: 0.8, turn: [0, 0, 10] }),
    ]),
};
