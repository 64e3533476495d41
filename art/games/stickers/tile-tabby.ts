/*
 * Makes scenes around domino tiles and coloured blocks, some joined by a cat's head, a fish or
 * other props. Tiles come from one small helper that fixes their pivot, and many layouts are
 * computed from an index that picks the tile or colour as well as the place. The order of a list
 * of spots therefore affects the look, not just its contents. The table holds functions, so
 * geometry is made when an entry is called.
 */
import { fish } from '../../props/seaAnimals.ts';
import { headOf } from '../../figure/figure.ts';
import { boxingGlove } from '../../props/boxingGlove.ts';
import { COLOURS, dominoTile } from '../../props/domino.ts';
import { pillow } from '../../props/pillow.ts';
import { tabbyStripes } from '../../props/tabbyStripes.ts';
import { book } from '../../props/tools.ts';
import type { Mood } from '../../studio/face.ts';
import { felt, gloss, gold, matte } from '../../studio/paint.ts';
import { ball, box, group, ring, type Placement, post } from '../../studio/solids.ts';
import type { Stickers } from '../Stickers.ts';

/**
 * tabbyStripes is a ready-made value and takes no placement here, so the inner group supplies the
 * shift that brings it down to the head.
 */
const biscuit = (mood: Mood, where: Placement = {}) =>
  group(
    [
      headOf({ colour: felt('#ff9a3f'), head: 'wide', ears: 'cat', snout: 'cat', face: { mood } }),
      group([tabbyStripes], { at: [0, -2.26, -0.04] }),
    ],
    where,
  );
/**
 * The tile sits 0.9 below the origin of the outer group, so a turn or size in `where` acts about a
 * point above the tile's own origin. The shift scales too: at size 1.6 it becomes 1.44.
 */
const domino = (i: number, where: Placement = {}) =>
  group([dominoTile(i, { at: [0, -0.9, 0], turn: [0, 0, 0] })], where);
const around = (count: number, radius: number, size: number, start = 0) =>
  Array.from({ length: count }, (_, i) => {
    // i / count stays below 1, so the last tile does not land on the first. With count 8, i 2
    // gives a quarter turn and, for radius 1.4, the spot (0, 0, 1.4).
    const angle = start + (i / count) * Math.PI * 2;
    // Math.cos takes radians but turn takes degrees. The sign is negative because the spots run
    // from +x towards +z, which is a negative turn about y in right-handed axes; this keeps the
    // same side of each tile towards the centre.
    return domino(i, {
      at: [Math.cos(angle) * radius, 0, Math.sin(angle) * radius],
      turn: [0, (-angle * 180) / Math.PI, 0],
      size,
    });
  });
/**
 * Spots are steps of 0.7, while size scales only the boxes: at 1.05 a box is 0.651 wide and leaves
 * a gap of about 0.05, and above roughly 1.12 neighbours would overlap. Colours start again once
 * the list is used up.
 */
const flat = (spots: readonly (readonly [number, number])[], size: number) =>
  spots.map(([x, y], i) =>
    box(gloss(COLOURS[i % COLOURS.length] ?? '#ffffff'), 0.62, 0.62, 0.42, {
      at: [x * 0.7, y * 0.7, 0],
      size,
      edgeRadius: 0.14,
    }),
  );

export const stickers: Stickers = {
  welcome: () => domino(3, { turn: [4, -26, 10], size: 1.6 }),
  ring: () =>
    group(
      [
        post(felt('#fff0dc'), 2.05, 2.05, 0.34, { at: [0, -1.05, 0], edgeRadius: 0.14 }),
        ...around(8, 1.4, 0.85),
      ],
      {
        turn: [34, 0, -5],
      },
    ),
  // The top row skips x 0 to form the notch. The next row has six boxes, so it uses half steps to
  // stay centred.
  heart: () =>
    group(
      flat(
        [
          [-1, 1],
          [-2, 1],
          [1, 1],
          [2, 1],
          [-2.5, 0],
          [-1.5, 0],
          [-0.5, 0],
          [0.5, 0],
          [1.5, 0],
          [2.5, 0],
          [-2, -1],
          [-1, -1],
          [0, -1],
          [1, -1],
          [2, -1],
          [-1, -2],
          [0, -2],
          [1, -2],
          [0, -3],
        ],
        1.05,
      ),
      { turn: [0, -16, 6] },
    ),
  treat: () =>
    group(
      [
        fish(
          '#ffb04a',
          '#ff8a3f',
          { mood: 'wow' },
          { at: [0.05, 0.75, -0.2], turn: [0, -10, -64], size: 1.1 },
        ),
        post(gloss('#2f8fe0'), 1.75, 1.35, 1.1, { at: [0, -1.6, 0], edgeRadius: 0.24 }),
        ball('#ffffff', [0.34, 0.28, 0.1], { at: [0, -1.15, 1.55] }),
        ...[-0.36, 0, 0.36].map((x) =>
          ball('#ffffff', [0.13, 0.15, 0.08], { at: [x, -0.82 + (x ? -0.06 : 0), 1.5] }),
        ),
      ],
      { turn: [8, -8, 6] },
    ),
  bigdomino: () =>
    group([
      domino(5, { at: [-0.25, 0.3, 0], turn: [0, -14, -6], size: [1.9, 1.9, 2.4] }),
      domino(2, { at: [1.6, -1, 0.6], turn: [0, -14, 0], size: 0.62 }),
    ]),
  spiral: () =>
    group(
      [
        post(felt('#8fc48a'), 2.2, 2.2, 0.34, { at: [0, -0.95, 0], edgeRadius: 0.14 }),
        ...Array.from({ length: 11 }, (_, i) => {
          // Angle and reach both grow with i, so the tiles wind outwards from 0.35 to 1.75 over
          // 8.5 radians, about one and a third turns. More tiles would soon reach the edge of the
          // 2.2 base.
          const [angle, reach] = [i * 0.85, 0.35 + i * 0.14];
          return domino(i, {
            at: [Math.cos(angle) * reach, 0, Math.sin(angle) * reach],
            turn: [0, (-angle * 180) / Math.PI, 0],
            size: 0.72,
          });
        }),
      ],
      { turn: [46, 0, 6] },
    ),
  pillow: () =>
    group([
      pillow('#9fc49a', { eyes: 'shut', mouth: 'smile' }, '#fff6e4', {
        at: [0.35, 0.1, 0],
        turn: [0, -14, 8],
      }),
      domino(0, { at: [-1.5, 0.2, 0.5], turn: [0, 50, -28], size: 0.85 }),
    ]),
  mosaic: () =>
    group(
      Array.from({ length: 25 }, (_, i) => {
        // Splits i into a column and a row, both from -2 to 2, starting at the bottom left: i 7 is
        // (0, -1) and i 16 is (-1, 1).
        const [x, y] = [(i % 5) - 2, Math.floor(i / 5) - 2];
        const eye = y === 1 && Math.abs(x) === 1;
        // Three tiles in the row below the middle and one at each end of the middle row, which
        // turns the corners of the mouth up.
        const smile = (y === -1 && Math.abs(x) < 2) || (y === 0 && Math.abs(x) === 2);
        // The odd row length makes i % 2 a chequerboard; with six columns it would give stripes.
        return box(gloss(eye || smile ? '#3a3560' : (['#ffd23f', '#ff9a3f'][i % 2] ?? '')), 0.72, 0.72, 0.4, {
          at: [x * 0.75, y * 0.75, 0],
          edgeRadius: 0.14,
        });
      }),
      { turn: [0, -20, 8] },
    ),
  turbo: () =>
    group(
      [
        box(gloss('#e8607a'), 1.9, 1.3, 1.5, { at: [-0.95, -0.25, 0], edgeRadius: 0.34 }),
        ball(gloss('#8fe0ff'), [0.5, 0.45, 0.3], { at: [-1.15, 0.1, 0.66] }),
        ...[-1.55, -0.4].map((x) => ring('#2b2638', 0.3, 0.16, { at: [x, -0.95, 0.72] })),
        ...[0, 1, 2].map((i) =>
          domino(i + 2, { at: [0.55 + i * 0.68, -0.35, 0], turn: [0, 62, 0], size: 0.85 }),
        ),
      ],
      { turn: [8, -14, 6] },
    ),
  bridge: () =>
    group(
      [
        book('#2f8fe0', { at: [-0.9, -1.2, 0], turn: [90, 0, 0], size: 0.95 }),
        book('#3fc98a', { at: [0.9, -1.2, 0], turn: [90, 0, 0], size: 0.95 }),
        box(matte('#d99a55'), 3.6, 0.28, 1.1, { at: [0, -0.65, 0], edgeRadius: 0.1 }),
        ...[-1.35, -0.68, 0, 0.68, 1.35].map((x, i) =>
          domino(i, { at: [x, 0.28, 0], turn: [0, 58, 0], size: 0.92 }),
        ),
      ],
      { turn: [10, -14, -4] },
    ),
  // Each tile leans 24 degrees further than the one before, at -18, -42 and -66, while stepping
  // right and down, so the row looks caught in mid-fall.
  glove: () =>
    group(
      [
        boxingGlove('#e8333f', 1.4, { at: [-0.7, 0.1, 0.3], turn: [0, -18, 0], size: 0.95 }),
        ...[0, 1, 2].map((i) =>
          domino(i + 1, { at: [0.95 + i * 0.6, 0.2 - i * 0.22, 0], turn: [0, 30, -18 - i * 24], size: 0.9 }),
        ),
      ],
      { turn: [0, 0, 6] },
    ),
  // Each row adds 1.5 to y and 0.08 to x, so the tower leans as it rises. Row 1 holds tiles 2 and
  // 3 at y -0.1 with its plank at 0.67. Tiles and plank share the row's offset, so a change to one
  // must be made to both.
  tower: () =>
    group(
      [0, 1, 2].flatMap((row) => [
        ...[-0.62, 0.62].map((x, i) =>
          domino(row * 2 + i, { at: [x + row * 0.08, row * 1.5 - 1.6, 0], size: 0.72 }),
        ),
        box(gloss(COLOURS[(row + 3) % 6] ?? ''), 1.9, 0.3, 0.8, {
          at: [row * 0.08, row * 1.5 - 0.83, 0],
          edgeRadius: 0.1,
        }),
      ]),
      { turn: [4, -20, -7] },
    ),
  strike: () =>
    group([
      biscuit('sly', { at: [0.55, 0.45, 0], turn: [0, -10, 6] }),
      ball(felt('#ff9a3f'), [0.62, 0.5, 0.6], { at: [-1.05, -0.85, 0.9] }),
      ...[-0.3, 0, 0.3].map((x) => ball('#fff0dc', [0.13, 0.18, 0.12], { at: [-1.05 + x, -1.05, 1.4] })),
      domino(0, { at: [-1.9, -1, 0.3], turn: [0, 20, 42], size: 0.78 }),
    ]),
  // The bar at y 0 divides the tile: one dot lies above it and three lie below on a diagonal. The
  // ring is turned inside its own group, 2 above the centre, which clears the tile's half height
  // of 1.55.
  golden: () =>
    group(
      [
        box(gold('#ffcf2e'), 1.7, 3.1, 0.62, { edgeRadius: 0.2 }),
        box(gold('#ffe88a'), 1.3, 0.14, 0.14, { at: [0, 0, 0.3] }),
        ...(
          [
            [0, 0.75],
            [-0.4, -0.4],
            [0.4, -1.1],
            [0, -0.75],
          ] as const
        ).map(([x, y]) => ball('#fff8dc', [0.18, 0.18, 0.1], { at: [x, y, 0.3] })),
        group([ring(gold('#ffe27a'), 0.8, 0.15)], { at: [0, 2, 0], turn: [68, 0, 0] }),
      ],
      { turn: [0, 26, -10] },
    ),
};
