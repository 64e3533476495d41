/*
 * Stages a pony race before a packed grandstand, seen from the side in the wide layout and on a
 * curving track in the tall one. Each pony is built with its jockey already in the saddle, and the
 * layouts wrap it in a group to place, turn and scale it. Pony colours are fixed here, while the
 * layouts choose the leading pony's stride and its rider's pose. The stand and bunting are shared
 * by both.
 */
import { figure } from '../../figure/figure.ts';
import { pony } from '../../props/pony.ts';
import { puffs } from '../../props/puffs.ts';
import { groundStrip } from '../../props/groundStrip.ts';
import { wreath } from '../../props/wreath.ts';
import { withoutShadow } from '../../studio/mergeScene.ts';
import { createRandom } from '../../studio/random.ts';
import { gloss, lighter, matte, paint } from '../../studio/paint.ts';
import { ball, box, group, pill, slab } from '../../studio/solids.ts';
import { type Cover, TALL, WIDE } from '../Cover.ts';

/**
 * One colour dyes both cap and top, and the callers pass the same value as the pony's saddle
 * colour. This must stay above pearlPony, which calls it while the module loads, when a const
 * defined further down could not yet be used.
 */
const jockey = (colour: string, skinTone: string, pose: 'ride' | 'cheer' = 'ride') =>
  figure(
    {
      colour: skinTone,
      hat: 'cap',
      hatColour: colour,
      hatTrim: '#ffffff',
      topColour: colour,
      sleeves: 'long',
      legColour: '#ffffff',
      pose,
      face: { mood: 'glad' },
    },
    { size: 0.62, turn: [0, -24, 0] },
  );
export const cloverPony = (legStretch: number, pose: 'ride' | 'cheer') =>
  pony({
    coatColour: '#fff0d0',
    maneColour: '#ff6fb0',
    saddleColour: '#2f8a5a',
    face: { mood: 'glad' },
    legStretch,
    rider: jockey('#2f8a5a', '#ffd0aa', pose),
  });
export const thunderPony = () =>
  pony({
    coatColour: '#8a5a44',
    maneColour: '#ffd23f',
    saddleColour: '#6a4bd8',
    face: { mood: 'strain' },
    legStretch: -0.7,
    rider: jockey('#6a4bd8', '#b57a52'),
  });
/**
 * A single object made at load time, unlike the other two ponies, which are functions. Both
 * layouts use this same object, so position it through a surrounding group and don't alter it
 * directly.
 */
export const pearlPony = pony({
  coatColour: '#8f9fc4',
  maneColour: '#ffffff',
  saddleColour: '#ff7a3a',
  face: { mood: 'wow' },
  legStretch: 0.9,
  rider: jockey('#ff7a3a', '#8f5a3c'),
});
/**
 * Rows rise by 1.2 and step back by 1.4, less than a bench's 1.5 height and 1.6 depth, so no gaps
 * show between them. Heads are centred 0.25 above the bench top: in row 0 the top is at 1.35 and
 * the heads at 1.6.
 */
export const grandstand = () => {
  // A fresh generator per call seats the same crowd in both layouts. It runs on through the three
  // rows, so changing the 24 spectators in one row also reshuffles the rows behind.
  const random = createRandom('derby');
  return withoutShadow(
    group(
      [0, 1, 2].flatMap((row) => [
        box(matte(row % 2 ? '#ffffff' : '#ffe0ec'), 44, 1.5, 1.6, {
          at: [0, 0.6 + row * 1.2, -10 - row * 1.4],
        }),
        ...Array.from({ length: 24 }, () =>
          ball(random.pick(['#ff6fb0', '#ffd23f', '#2f8a5a', '#6a4bd8', '#ff7a3a']), 0.24, {
            at: [random(-15, 15), 1.6 + row * 1.2, -9.8 - row * 1.4],
            size: 1.7,
          }),
        ),
      ]),
    ),
  );
};
/**
 * The flags span x from -7.2 to 7.2 and hang in two swags. The sine is near zero at flags 0, 6 and
 * 12, which hang highest, and near its peak at 3 and 9. With y = 6.2, flag 3 drops by 0.5 to 5.7.
 */
const bunting = (y: number) =>
  Array.from({ length: 13 }, (_, i) =>
    slab(
      ['#ff6fb0', '#ffd23f', '#2f8a5a', '#ffffff', '#6a4bd8'][i % 5] ?? '#ffffff',
      [
        [-0.45, 0.3],
        [0.45, 0.3],
        [0, -0.65],
      ],
      0.12,
      { at: [(i - 6) * 1.2, y - Math.abs(Math.sin(i * 0.52)) * 0.5, -5] },
    ),
  );
/**
 * Pills stand upright by default, so the 90 degree turn lays the long bar along x. The uprights
 * run from x = -11.5 to 11.5, inside the bar's length of 26, with their tops near its height of
 * 0.2.
 */
const rail = (z: number) =>
  group([
    pill(gloss('#ffffff'), 0.14, 26, { at: [0, 0.2, z], turn: [0, 0, 90] }),
    ...Array.from({ length: 11 }, (_, i) =>
      pill(gloss('#ffffff'), 0.11, 1.4, { at: [(i - 5) * 2.3, -0.5, z] }),
    ),
  ]);

export const cover: Cover = {
  // The track's surface is at y = -1.1 and the grass lies 0.1 higher. They overlap between z = -6
  // and -5, so no gap opens at the edge.
  landscape: () => ({
    view: WIDE,
    things: [
      box(matte('#d9587f'), 60, 1, 12, { at: [0, -1.6, 0] }),
      box(matte('#7acc5a'), 60, 1, 16, { at: [0, -1.5, -13] }),
      grandstand(),
      ...bunting(6.2),
      rail(-4.2),
      group([pearlPony], { at: [-2.6, -1, -2.6], size: 0.98 }),
      group([thunderPony()], { at: [-3.9, -1.1, 0.2], size: 1.02 }),
      group([cloverPony(1, 'cheer')], { at: [1.1, -1.15, 1.5], turn: [0, -10, 3], size: 1.2 }),
      puffs('pd', '#ffc4d4', [0, 0, 0], [-3, 0.4, 0], 10, { at: [-1.2, -1, 2.2], size: 0.62 }),
    ],
  }),
  // The grass top is at -1.2 here, which keeps the track strip at -1.15 just above it. Lowering
  // the strip by more than 0.05 would bury it.
  portrait: () => ({
    view: { ...TALL, from: [0, 5, 17] },
    things: [
      box(matte('#7acc5a'), 60, 1, 50, { at: [0, -1.7, -14] }),
      groundStrip(
        paint('#d9587f', { roughness: 0.9, lacquer: 0 }),
        [
          [1.5, -1.15, 8],
          [0.6, -1.15, 2],
          [-1.6, -1.15, -4],
          [1.5, -1.15, -10],
          [8, -1.15, -12],
        ],
        [8, 4],
      ),
      grandstand(),
      ...bunting(7.6),
      group([thunderPony()], { at: [-1.7, -1, -4.6], turn: [0, -52, 0], size: 0.9 }),
      group([pearlPony], { at: [1.9, -1, -7], turn: [0, -30, 0], size: 0.85 }),
      group([cloverPony(0.9, 'ride')], { at: [-0.5, -0.5, 1.6], turn: [0, -42, 9], size: 1.28 }),
      wreath({ at: [2.2, 5.6, 1], size: 0.8 }),
      puffs('pe', lighter('#d9587f', 0.6), [0, 0, 0], [-2, 0.4, -0.6], 8, { at: [-0.6, -1, 1], size: 0.6 }),
    ],
  }),
};
