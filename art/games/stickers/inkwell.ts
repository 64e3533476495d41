import { blotInInkwell } from '../../props/blot.ts';
import { openBook } from '../../props/openBook.ts';
import { quill } from '../../props/quill.ts';
import { heart, outlines, roundCorners, star, starOutline } from '../../props/shapes.ts';
import { type Colour, gloss, gold, matte } from '../../studio/paint.ts';
import {
  ball,
  box,
  group,
  lathe,
  type Point,
  post,
  slab,
  tube,
  type Placement,
} from '../../studio/solids.ts';
import type { Stickers } from '../Stickers.ts';

const VIOLET = '#8a55e8';
/** A written name. It is only a wavy line, as names look from far away. */
const scrawl = (colour: Colour, width: number, where: Placement = {}) =>
  group(
    [
      tube(
        colour,
        Array.from({ length: 12 }, (_, i): Point => [
          (i / 11 - 0.5) * width,
          Math.sin(i * 1.75) * (i % 4 ? 0.24 : 0.42),
          0,
        ]),
        0.13,
      ),
    ],
    where,
  );
const well = (ink: string, where: Placement = {}) =>
  group(
    [
      lathe(gloss('#2b2d6a'), [
        [0, -1.3],
        [1.2, -1.25],
        [1.5, -0.7],
        [1.25, 0],
        [0.85, 0.25],
        [0.95, 0.5],
        [0.75, 0.52],
        [0.6, 0.2],
        [0, 0.15],
      ]),
      ball(gloss(ink), [0.85, 0.3, 0.85], { at: [0, 0.45, 0] }),
    ],
    where,
  );

export const stickers: Stickers = {
  line: () =>
    group(
      [
        box(matte('#fff6dc'), 3.3, 1.5, 0.26, { at: [0, -0.95, 0], edgeRadius: 0.12 }),
        scrawl(VIOLET, 2.4, { at: [-0.15, -0.95, 0.2] }),
        quill('#ff6f8a', { at: [1.15, -0.85, 0.5], turn: [0, 0, -12], size: 1 }),
      ],
      { turn: [0, -10, 6] },
    ),
  heart: () =>
    group([
      heart(gloss('#ff2e54'), { at: [-0.25, -0.35, 0], size: 1.35, turn: [0, 0, 8] }),
      quill('#fff6e0', { at: [0.45, -0.7, 0.9], turn: [0, 0, -26], size: 1 }),
    ]),
  ink: () =>
    group(
      [
        well('#2fd0b0', { at: [0, -0.6, 0], size: 1.05 }),
        ...(
          [
            ['#ff5f9a', -0.85, 1.1],
            ['#ffc21f', 0.05, 1.65],
            ['#2fd0b0', 0.95, 1.1],
          ] as const
        ).map(([colour, x, y]) =>
          slab(gloss(colour), outlines.drop, 0.6, { at: [x, y, 0.3], size: 0.62, edgeRadius: 0.28 }),
        ),
      ],
      { turn: [8, 0, -6] },
    ),
  stickers: () =>
    group([
      blotInInkwell({ mood: 'laugh' }, [], { at: [0, -0.1, 0], size: 0.95 }),
      star(gold(), { at: [0, 1.35, 1], size: 0.5, turn: [-14, 0, 12] }),
      heart(gloss('#ff4f8a'), { at: [-1.25, -0.6, 0.9], size: 0.55, turn: [0, 0, 16] }),
      slab(gloss('#3fd07a'), roundCorners(starOutline(8, 0.78), 0.1), 0.3, {
        at: [1.25, -0.75, 0.9],
        size: 0.55,
      }),
    ]),
  gold: () =>
    group(
      [
        box(gloss('#7a1f3f'), 3.4, 1.9, 0.3, { edgeRadius: 0.16 }),
        scrawl(gold('#ffd02e'), 2.6, { at: [0, 0, 0.3], size: [1, 1.3, 1] }),
        ...(
          [
            [1.35, 1, 0.5],
            [-1.4, -0.95, 0.4],
          ] as const
        ).map(([x, y, size]) => slab(gold('#ffe27a'), starOutline(4, 0.36), 0.3, { at: [x, y, 0.4], size })),
      ],
      { turn: [6, -18, 12] },
    ),
  page: () =>
    group(
      [
        openBook(
          '#7a1f3f',
          {
            right: scrawl(VIOLET, 1, { size: 0.95 }),
            left: heart(gloss('#ff6f8a'), { size: 0.32, at: [0, -0.65, 0] }),
          },
          { at: [0, -0.35, 0], turn: [-12, 0, 0], size: 1.1 },
        ),
        slab(
          gloss('#ffc21f'),
          [
            [-0.26, 1],
            [0.26, 1],
            [0.26, -1],
            [0, -0.7],
            [-0.26, -1],
          ],
          0.2,
          { at: [1.1, -1.15, 0.4], size: 0.75 },
        ),
      ],
      { turn: [0, -8, -10] },
    ),
  honour: () =>
    group(
      [
        ...[-1, 1].map((side) =>
          slab(
            gloss('#ffc21f'),
            [
              [-0.45, 1],
              [0.45, 1],
              [0.45, -1],
              [0, -0.62],
              [-0.45, -1],
            ],
            0.26,
            { at: [side * 0.6, -1.35, -0.25], turn: [0, 0, side * 18] },
          ),
        ),
        slab(gloss('#c4203f'), roundCorners(starOutline(11, 0.86), 0.12), 0.6, {
          size: 1.55,
          edgeRadius: 0.26,
        }),
        post(gloss('#a3152f'), 1.02, 1.02, 0.3, {
          at: [0, 0, 0.15],
          turn: [90, 0, 0],
          edgeRadius: 0.12,
        }),
        star(gloss('#e8475f'), { at: [0, 0, 0.5], size: 0.72 }),
      ],
      { turn: [0, -16, 8] },
    ),
};
