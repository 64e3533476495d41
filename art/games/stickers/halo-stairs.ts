import { headOf } from '../../figure/figure.ts';
import { wings } from '../../figure/tails.ts';
import { levelArrows } from '../../props/signs.ts';
import { arrow, heart, plus } from '../../props/shapes.ts';
import { bell, snowflake } from '../../props/tools.ts';
import { bomb } from '../../props/treasures.ts';
import { stormCloud } from '../../props/weather.ts';
import { face } from '../../studio/face.ts';
import { felt, gloss, gold, matte } from '../../studio/paint.ts';
import { ball, box, group, pill, type Point, post, ring, tube, type Placement } from '../../studio/solids.ts';
import type { Stickers } from '../Stickers.ts';
import { heroes } from '../heroes.ts';

/** A few golden steps, each 1.1 deep and 0.7 high, climbing to the right. */
const stairs = (count: number, where: Placement = {}) =>
  group(
    Array.from({ length: count }, (_, i) =>
      box(gold('#ffc933'), 1.15, 0.7 * (i + 1), 1.6, { at: [i * 1.05, 0.35 * (i + 1), 0], edgeRadius: 0.14 }),
    ),
    where,
  );
/** The gate at the top of the stairs. If `open` is set, both its wings are open. */
const gate = (open: boolean, where: Placement = {}) =>
  group(
    [-1, 1].flatMap((side) => [
      post(gloss('#ffffff'), 0.34, 0.28, 2.5, { at: [side * 1.35, -1.4, 0], edgeRadius: 0.12 }),
      ball(gold(), 0.34, { at: [side * 1.35, 1.3, 0] }),
      group(
        [
          ...[0.25, 0.62, 0.99].map((x) =>
            pill(gold(), 0.12, 2 - x * 0.3, { at: [-side * x, -0.3 - x * 0.1, 0] }),
          ),
          ...[-0.9, 0.2].map((y) => pill(gold(), 0.12, 1.25, { at: [-side * 0.6, y, 0], turn: [0, 0, 90] })),
        ],
        { at: [side * 1.25, 0, 0], turn: [0, open ? side * 62 : 0, 0] },
      ),
    ]),
    where,
  );
const halo = (where: Placement) => ring(gold('#ffd83a'), 1, 0.24, where);

export const stickers: Stickers = {
  halo: () =>
    group([
      stairs(2, { at: [-0.55, -2.2, 0], turn: [10, -20, 0] }),
      arrow(gloss('#ff8a3d'), { at: [0, 0.15, 0.3], size: 0.95 }),
      halo({ at: [0, 1.75, 0], turn: [66, -10, 0], size: 1.2 }),
    ]),
  bomb: () =>
    group([
      stairs(2, { at: [-0.6, -1.9, 0], turn: [10, -20, 0] }),
      bomb('#3b3a68', { at: [-0.35, 0.1, 0.8], turn: [0, 0, 16], size: 1.15 }),
    ]),
  wings: () =>
    group(
      [
        group([wings('angel', '#ffffff')], { at: [0, -1.75, 0], size: [1.35, 1.5, 1] }),
        levelArrows('up', [gloss('#ff8a3d'), gloss('#ff8a3d'), gloss('#ff8a3d')], {
          at: [0, -0.1, 0.7],
          size: 0.62,
        }),
      ],
      { turn: [0, 0, -6] },
    ),
  bombcluster: () =>
    group(
      (
        [
          [0, 0.75, -0.4, '#3b3a68', 8],
          [-0.95, -0.65, 0.2, '#5aa9ff', -14],
          [0.95, -0.6, 0.3, '#ff7a6b', 20],
        ] as const
      ).map(([x, y, z, colour, turn]) => bomb(colour, { at: [x, y, z], turn: [0, 0, turn], size: 0.98 })),
      { turn: [0, 0, -8] },
    ),
  ice: () =>
    group(
      [
        box(gold('#ffc933'), 2.7, 1.3, 1.8, { at: [0, -0.5, 0], edgeRadius: 0.2 }),
        box(gloss('#a8ecff'), 2.95, 0.6, 2.05, { at: [0, 0.35, 0], edgeRadius: 0.26 }),
        ...[-1.15, -0.6, 0, 0.55, 1.1].map((x, i) =>
          post(gloss('#a8ecff'), 0.3, 0.04, 0.75 + (i % 2) * 0.55, {
            at: [x, 0.3, 0.9],
            turn: [180, 0, 0],
            edgeRadius: 0.1,
          }),
        ),
        snowflake('#ffffff', { at: [0.1, 1.25, 0.3], size: 0.75 }),
      ],
      { turn: [14, -22, -8] },
    ),
  ram: () =>
    group(
      [
        headOf({
          colour: felt('#fff6e6'),
          ears: 'ram',
          snout: 'cow',
          snoutColour: '#f2c9a4',
          hair: 'curly',
          hairColour: '#ffffff',
          face: { mood: 'angry', eyeSize: 1.15 },
        }),
      ],
      {
        turn: [22, -18, -12],
      },
    ),
  collapse: () =>
    group([
      ...(
        [
          [-1.25, 0.9, 14],
          [-0.1, 0.15, -18],
          [0.95, -0.75, 26],
        ] as const
      ).map(([x, y, turn]) =>
        box(gold('#ffc933'), 1.3, 0.72, 1.3, { at: [x, y, 0], turn: [12, -20, turn], edgeRadius: 0.16 }),
      ),
      arrow(gloss('#ff3d4f'), { at: [-0.95, -0.95, 0.5], turn: [0, 0, 180], size: 0.95 }),
    ]),
  storm: () => stormCloud('#5b5488', { turn: [0, -10, 8] }),
  winminus: () =>
    group([gate(false), box(gloss('#ff3d4f'), 1.5, 0.5, 0.5, { at: [0, -0.35, 0.8], edgeRadius: 0.2 })], {
      turn: [0, -16, -6],
    }),
  winplus: () =>
    group(
      [
        gate(true),
        bell(gold('#ffb52e'), { at: [0, 1, 0.1], size: 0.8 }),
        plus(gloss('#35c96a'), { at: [0, -0.7, 0.5], size: 0.85 }),
      ],
      { turn: [0, 10, 6] },
    ),
  angel: () =>
    group([
      group([wings('angel', '#ffffff')], { at: [0, -1.4, 0.1], size: 1.2 }),
      group(
        [
          headOf({
            colour: heroes.pim.colour,
            hair: 'long',
            hairColour: '#a8552f',
            hat: 'halo',
            face: { mood: 'proud' },
          }),
        ],
        { turn: [0, -8, 6] },
      ),
    ]),
  cheer: () => {
    const toy = group([heart(gloss('#ff6fa8'))]);
    const up = (side: number): Point[] => [
      [side * 0.8, 0, 0.2],
      [side * 1.35, 0.45, 0.3],
      [side * 1.25, 1.15, 0.3],
    ];
    return group(
      [
        toy,
        face(toy, { mood: 'strain', eyesCentre: [0, 0.1], size: 0.75 }),
        ...[-1, 1].flatMap((side) => [
          tube('#ff6fa8', up(side), 0.17),
          ball('#ffffff', 0.3, { at: up(side)[2] }),
        ]),
      ],
      {
        turn: [0, -10, 8],
      },
    );
  },
  heckle: () =>
    group([
      stairs(2, { at: [-1.1, -2, -0.2], size: 1.15 }),
      group([headOf({ ...heroes.pim, face: { mood: 'dizzy' } })], {
        at: [-0.95, 0.35, 0.3],
        turn: [0, 10, 16],
        size: 0.95,
      }),
      ball(matte('#8f88a5'), [0.42, 0.34, 0.4], { at: [0.75, -0.05, 0.7] }),
      arrow(gloss('#ff2f4a'), { at: [1.05, 1.3, 0.3], turn: [0, 0, 125], size: 0.8 }),
    ]),
};
