import { jetPlane } from '../../props/aircraft.ts';
import { deskFan } from '../../props/deskFan.ts';
import { kiteBird } from '../../props/kiteBird.ts';
import { pipe } from '../../props/pipe.ts';
import { rocketFist } from '../../props/rocketFist.ts';
import { steamEngine } from '../../props/steamTrain.ts';
import { coin } from '../../props/treasures.ts';
import { whirlpool } from '../../props/weather.ts';
import { face } from '../../studio/face.ts';
import { felt, glass, gloss, gold } from '../../studio/paint.ts';
import { ball, box, group, pill, ring, tube } from '../../studio/solids.ts';
import type { Stickers } from '../Stickers.ts';

const plum = '#9a3fd0';

export const stickers: Stickers = {
  bubble: () =>
    group([
      kiteBird(plum, { face: { mood: 'laugh' }, wingDegrees: 30 }, { turn: [0, -16, -6], size: 0.92 }),
      ball(glass('#7fe0ff', 0.14), 1.9),
      ring(gloss('#6fd8ff'), 1.86, 0.11, { at: [0, 0, 0.2] }),
      tube(
        '#ffffff',
        [
          [-1.3, 0.75, 1.1],
          [-0.95, 1.2, 1.1],
          [-0.5, 1.45, 1.05],
        ],
        0.13,
      ),
    ]),
  fist: () =>
    group(
      [
        rocketFist({ at: [-0.6, 0, 0], size: 0.85 }),
        box('#ffffff', 1.5, 1.7, 1.3, { at: [0.75, 0, 0], edgeRadius: 0.42 }),
        ...[0.62, 0.2, -0.22, -0.64].map((y) =>
          pill('#ffffff', 0.29, 1.15, { at: [1.35, y, 0.35], turn: [90, 0, 0] }),
        ),
        pill('#ffffff', 0.27, 1.2, { at: [0.85, 0.3, 0.85], turn: [0, 0, 74] }),
      ],
      { turn: [0, -24, 24] },
    ),
  fan: () =>
    group([
      deskFan('#14a3a8', { turn: [0, 28, -6] }),
      ...(
        [
          [1.5, 0.9, 24],
          [1.75, -0.15, -12],
        ] as const
      ).map(([x, y, turn]) => ball(felt(plum), [0.62, 0.2, 0.14], { at: [x, y, 0.9], turn: [0, 0, turn] })),
    ]),
  jet: () =>
    group([
      jetPlane('#ffb02e', { at: [-0.55, 0.95, 0], turn: [14, 152, -16], size: 0.8 }),
      tube(
        gloss('#ff4d5e'),
        [
          [0.3, 0.35, 0.2],
          [0.75, -0.2, 0.5],
          [0.9, -0.7, 0.6],
        ],
        0.13,
      ),
      kiteBird(
        plum,
        { face: { mood: 'dizzy' }, wingDegrees: 24 },
        { at: [1, -1.15, 0.5], turn: [0, -24, 14], size: 0.85 },
      ),
    ]),
  train: () => steamEngine('#2c8a63', [0, 0], undefined, { at: [0, -1.6, 0], turn: [6, 32, 0], size: 0.85 }),
  blackhole: () =>
    group([
      whirlpool('#5a2fd0', '#ff8fe0', { turn: [-24, 0, 0], size: 1.25 }),
      pipe('#14a3a8', '#ffffff', 1.5, { at: [0.55, 0.25, 0.4], turn: [0, 0, -42], size: 0.62 }),
    ]),
  coin: () => {
    const toy = group([coin(gold(), 'none')]);
    return group(
      [
        toy,
        face(toy, { mood: 'proud', size: 0.85 }),
        ...[-1, 1].flatMap((side) =>
          [0, 1].map((i) =>
            ball(felt(plum), [0.72 - i * 0.2, 0.24, 0.14], {
              at: [side * (1.35 - i * 0.1), 0.35 - i * 0.42, -0.15],
              turn: [0, 0, side * (32 - i * 26)],
            }),
          ),
        ),
      ],
      { turn: [0, -14, 8] },
    );
  },
};
