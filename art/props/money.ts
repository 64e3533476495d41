import type { Group, Object3D } from 'three';
import { type Colour, felt, gloss, gold, matte, metal } from '../studio/paint.ts';
import { box, group, lathe, pill, post, ring, slab, type Placement } from '../studio/solids.ts';
import { outlines, roundCorners } from './shapes.ts';

/** A bundle of notes with its paper band, 1.15 wide. */
export const banknotes = (where: Placement = {}): Group =>
  group(
    [
      box(matte('#4fc47a'), 1.15, 0.5, 0.65, { edgeRadius: 0.07 }),
      box('#fff6dc', 0.3, 0.53, 0.68, { edgeRadius: 0.05 }),
    ],
    where,
  );

/** A tied sack around the origin, 2.2 wide. `stamp` is a picture on its front. */
export const moneySack = (clothColour: Colour = '#d9a868', stamp?: Object3D, where: Placement = {}): Group =>
  group(
    [
      lathe(felt(clothColour), [
        [0, -1],
        [0.85, -0.85],
        [1.1, -0.1],
        [0.8, 0.65],
        [0.32, 1],
        [0.55, 1.35],
        [0, 1.25],
      ]),
      ring(matte('#7a4a28'), 0.36, 0.09, { at: [0, 1, 0], turn: [90, 0, 0] }),
      stamp,
    ],
    where,
  );

/** A safe, 2.4 wide, with its door towards +z. With `contents`, the door is open and they are visible. */
export const safe = (colour = '#5f7391', contents?: Object3D, where: Placement = {}): Group => {
  const wheel = [
    ring(gold(), 0.5, 0.12, { at: [0, 0, 0.42] }),
    ...[0, 60, 120].map((turn) => pill(gold(), 0.1, 1.35, { at: [0, 0, 0.42], turn: [0, 0, turn] })),
  ];
  const door = group([box(metal(colour), 1.95, 1.95, 0.36, { edgeRadius: 0.14, at: [0, 0, 0.1] }), ...wheel]);
  return group(
    [
      box(gloss(colour), 2.5, 2.5, 1.7, { at: [0, 0, -0.7], edgeRadius: 0.24 }),
      ...[-0.8, 0.8].map((x) => box('#2b3350', 0.5, 0.4, 0.6, { at: [x, -1.35, -0.6], edgeRadius: 0.1 })),
      contents ? box('#1f2433', 1.95, 1.95, 0.2, { at: [0, 0, 0.1], edgeRadius: 0.08 }) : undefined,
      contents,
      contents ? group([group([door], { at: [1, 0, 0] })], { at: [1.1, 0, 0.2], turn: [0, -62, 0] }) : door,
    ],
    where,
  );
};

/**
 * The coin that streamers earn and spend in the shop, with a radius of one unit. It faces +z. Its star is
 * recognisable even at 16 pixels.
 */
export const shopCoin = (where: Placement = {}): Group =>
  group(
    [
      post(gold('#ffae12'), 1, 1, 0.5, { at: [0, 0, -0.5], turn: [90, 0, 0], edgeRadius: 0.16 }),
      post(gloss('#f0660c'), 0.8, 0.8, 0.1, { at: [0, 0, -0.06], turn: [90, 0, 0] }),
      ring(gloss('#ffd433'), 0.86, 0.13, { at: [0, 0, 0.04] }),
      slab(gloss('#fffbe8'), roundCorners(outlines.star, 0.18), 0.6, {
        at: [0, -0.03, 0.1],
        size: 0.64,
        edgeRadius: 0.26,
      }),
    ],
    where,
  );
