/*
 * Stages a bank robbery cover in a wide and a tall layout. Small wrappers turn the shared money
 * props into pieces with short positional arguments, and the layouts repeat them to fill shelves,
 * heaps and the air. The back wall is built around a hole position and radius, so each layout puts
 * the glowing vault opening where its composition needs it. Piles follow formulas on the index and
 * look the same on every call, while floating notes use a generator keyed by a string.
 */
import { figure } from '../../figure/figure.ts';
import { banknotes as bundleOf, moneySack as sackOf } from '../../props/money.ts';
import { coin } from '../../props/treasures.ts';
import { withoutShadow } from '../../studio/mergeScene.ts';
import { createRandom } from '../../studio/random.ts';
import { glow, gold, matte, metal } from '../../studio/paint.ts';
import { ball, box, group, pill, type Point, post, ring } from '../../studio/solids.ts';
import { heroes } from '../heroes.ts';
import { type Cover, TALL, WIDE } from '../Cover.ts';

/**
 * The flattened ball is slightly thinner than the note is wide but reaches past its surface on
 * both sides, 0.06 against 0.035, so the pale spot shows whichever way the note tumbles.
 */
const note = (at: Point, turn: Point, size = 1) =>
  group([box(matte('#5fd08a'), 1.1, 0.07, 0.6, { edgeRadius: 0.03 }), ball('#d8ffe4', [0.17, 0.06, 0.17])], {
    at,
    turn,
    size,
  });
/**
 * Takes a single angle because bundles lie flat and turn only about the vertical axis.
 */
const bundle = (at: Point, turn: number, size = 1) => bundleOf({ at, turn: [0, turn, 0], size });
/**
 * Three notes fan out of the top: the outer ones sit at x = -0.3 and 0.3 and lean 30 degrees to
 * either side, and the middle one is 0.2 higher. They and the coin belong to the sack's contents,
 * in its own coordinates.
 */
const sack = (size: number, at: Point, turn: Point) =>
  sackOf(
    undefined,
    group([
      coin(undefined, 'star', { at: [0, -0.1, 1.06], size: 0.46, turn: [-8, 0, 0] }),
      ...[0, 1, 2].map((i) =>
        note([i * 0.3 - 0.3, 1.45 + (i % 2) * 0.2, 0.1], [70, i * 50, 30 - i * 30], 0.72),
      ),
    ]),
    { at, size, turn },
  );
/** The round door of the vault, open towards the viewer. */
const door = (at: Point, size: number, turn: number) =>
  group(
    [
      post(metal('#b8c4d6'), 2, 2, 0.8, { at: [0, 0, -0.4], turn: [90, 0, 0], edgeRadius: 0.2 }),
      ring(metal('#e4ebf5'), 1.75, 0.16, { at: [0, 0, 0.42] }),
      ...Array.from({ length: 10 }, (_, i) =>
        ball(gold(), 0.14, { at: [Math.cos(i * 0.628) * 1.38, Math.sin(i * 0.628) * 1.38, 0.42] }),
      ),
      ring(gold(), 0.72, 0.13, { at: [0, 0, 0.72] }),
      ...[0, 60, 120].map((angle) => pill(gold(), 0.11, 1.9, { at: [0, 0, 0.72], turn: [0, 0, angle] })),
      ball(gold(), 0.26, { at: [0, 0, 0.78] }),
    ],
    { at, size, turn: [0, turn, 0] },
  );
/**
 * The wall is not cut open. A glowing disc in front of it stands for the hole, and the metal ring
 * covers its edge. The rivets form five columns and three rows, so index 7 gives column 2, row 1
 * and lands at x = 0, y = 4. Rivets behind the disc are hidden, since it starts at z = -5 in both
 * layouts and they reach only -4.96. A hole placed further back would let them show through.
 */
const bank = (hole: Point, radius: number) => [
  box(matte('#d9b04a'), 40, 1, 20, { at: [0, -1.6, 0] }),
  box(matte('#6f7f95'), 40, 26, 0.4, { at: [0, 7, -5.4] }),
  ...Array.from({ length: 15 }, (_, i) =>
    ball(metal('#8f9fb5'), 0.14, { at: [((i % 5) - 2) * 3.4, 0.6 + Math.floor(i / 5) * 3.4, -5.1] }),
  ),
  post(glow('#ffd98a', 0.35), radius, radius, 0.3, { at: [hole[0], hole[1], hole[2]], turn: [90, 0, 0] }),
  ring(metal('#c9d3e2'), radius, 0.34, { at: [hole[0], hole[1], hole[2] + 0.3] }),
];
/**
 * Low and height are both absolute y limits, not a start and an extent. Each note takes seven
 * draws: three for position, three for rotation and one for size.
 */
const rain = (seed: string, count: number, width: number, low: number, height: number) => {
  const random = createRandom(seed);
  return Array.from({ length: count }, () =>
    note(
      [random(-width, width), random(low, height), random(-0.5, 2)],
      [random(0, 180), random(0, 180), random(0, 180)],
      random(0.7, 1),
    ),
  );
};
/**
 * The glowing ball is centred above the base, so its upper part looks like a dome. Callers remove
 * the shadow themselves.
 */
const siren = (at: Point) =>
  group(
    [
      post(metal('#2b3350'), 0.6, 0.6, 0.24),
      ball(glow('#3f7dff', 1.3), [0.48, 0.6, 0.48], { at: [0, 0.36, 0] }),
    ],
    { at },
  );

export const cover: Cover = {
  // Sixteen bundles fill rows of six, six and four just in front of the glowing disc. Index 15
  // lands in column 3 of row 2, at x = -1.15 and y = 1.6, turned 255 % 20 = 15 degrees. The
  // remainder keeps the stack slightly untidy but below 20 degrees.
  landscape: () => ({
    view: WIDE,
    things: [
      ...bank([-1.6, 2.4, -5], 2.9),
      door([3.4, 2.1, -3.6], 1.3, -34),
      ...Array.from({ length: 16 }, (_, i) =>
        bundle([-3.4 + (i % 6) * 0.75, 0.6 + Math.floor(i / 6) * 0.5, -4.4], (i * 17) % 20, 0.8),
      ),
      withoutShadow(siren([5.6, 5, -4])),
      figure(
        {
          ...heroes.silky,
          pose: 'run',
          stance: { leftHand: [-0.95, 1.9, -0.5] },
          face: { mood: 'sly', eyes: 'white', mouth: 'laugh', lookDirection: [1, 0] },
        },
        { at: [0.2, -1.05, 1.1], turn: [0, 36, 0], size: 1.38 },
      ),
      sack(1.35, [-2.2, 1.9, 0.2], [0, 20, 24]),
      ...rain('v', 14, 5.4, -0.4, 5),
      ...[
        [3.4, 2],
        [4.4, 1],
        [5.2, 2.4],
      ].map(([x = 0, z = 0], i) => bundle([x, -0.8, z], i * 40, 1)),
    ],
  }),
  // Nothing ties the hero to the money heap below him: he is set at y = 1.7, close to the top row
  // at 1.75, so a change in row count or row height has to be carried over to him.
  portrait: () => ({
    view: TALL,
    things: [
      ...bank([0, 4.6, -5], 3.3),
      withoutShadow(siren([-2.6, 7.2, -3])),
      ...Array.from({ length: 46 }, (_, i) => {
        // Eight bundles to a row make five full rows and a sixth with only six.
        const row = Math.floor(i / 8);
        // Higher rows are narrower and further back, which gives a sloping heap, and odd bundles
        // step forward by 0.36. For index 45, row 5 and column 5, x is 1.5 * 0.5 = 0.75, y is 1.75
        // and z is -0.34. Subtracting 15 centres the turns, which range from -15 to 14 degrees.
        return bundle(
          [((i % 8) - 3.5) * (0.95 - row * 0.09), -0.85 + row * 0.52, 0.7 - row * 0.28 + (i % 2) * 0.36],
          ((i * 29) % 30) - 15,
          0.95,
        );
      }),
      figure(
        { ...heroes.silky, pose: 'hug', face: { mood: 'love', eyes: 'white', mouth: 'laugh' } },
        { at: [0, 1.7, 0.2], turn: [0, 6, -4], size: 1.3 },
      ),
      ...[0, 1, 2, 3, 4].map((i) => bundle([(i - 2) * 0.55, 3.1 + (i % 2) * 0.45, 1.9], i * 24 - 40, 0.85)),
      sack(0.95, [2.3, 0.2, 2.2], [0, -10, -8]),
      ...rain('w', 12, 3, 3, 8),
    ],
  }),
};
