/*
 * Models a gavel, a throne and the two faces of a coin from simple solids, and says how each one
 * is viewed. The draw functions in the table at the end build a model when they are called and
 * pair it with a camera. The throne also names a fixed frame, because its units must match the
 * widget, while the gavel and the coin give a fill value instead. Both coin faces share one base
 * and one camera, so they line up when the coin flips.
 */
import type { Object3D } from 'three';
import { headOf } from '../figure/figure.ts';
import { roundCorners, starOutline } from '../props/shapes.ts';
import { felt, gloss, gold, lighter, paint } from '../studio/paint.ts';
import { ball, box, type Point2D, group, lathe, pill, post, ring, slab, tube } from '../studio/solids.ts';
import type { Pictures } from '../studio/shot.ts';

/**
 * Multiplying a position or an angle by these gives the mirrored partner of a part, so one entry
 * in a list makes a pair.
 */
const sides = [-1, 1] as const;

/** The auctioneer's hammer. Its head is at the upper left, its handle at the lower right. */
function gavel(): Object3D {
  const wood = paint('#b5622c', { roughness: 0.3, lacquer: 0.9 });
  // The head is built upright around the origin. Each post is moved back by half its height to
  // centre it: 1.25 for the wood, 0.18 and 0.21 for the rings. The outer rings reach from 0.99 to
  // 1.41 and so cover the ends of the wood at 1.25.
  const head = group([
    post(wood, 0.72, 0.72, 2.5, { at: [0, -1.25, 0], edgeRadius: 0.2 }),
    ...sides.flatMap((side) => [
      post(gold(), 0.8, 0.8, 0.36, { at: [0, side * 0.62 - 0.18, 0], edgeRadius: 0.1 }),
      post(lighter('#b5622c', 0.12), 0.86, 0.86, 0.42, {
        at: [0, side * 1.2 - 0.21, 0],
        edgeRadius: 0.16,
      }),
    ]),
  ]);
  // The inner turn lays only the head on its side, because the handle already hangs down along y.
  // The outer turn then tilts both together.
  return group(
    [
      group([head], { turn: [0, 0, 90] }),
      post(gold(), 0.36, 0.3, 0.4, { at: [0, -1.08, 0], edgeRadius: 0.1 }),
      tube(
        wood,
        [
          [0, -0.7, 0],
          [0, -2, 0],
          [0, -3.5, 0],
        ],
        [0.22, 0.25, 0.33],
      ),
      ball(gold(), 0.34, { at: [0, -3.72, 0] }),
    ],
    { turn: [18, -18, 42] },
  );
}

/**
 * The throne. Ten units are the width of the figure in the widget. The king's face covers the middle of the
 * backrest.
 */
function throne(): Object3D {
  const frame = gold('#ffc22e');
  const velvet = felt('#e0264b');
  const back: readonly Point2D[] = [
    [-2.75, 0],
    [2.75, 0],
    [3.05, 4.9],
    [2.2, 6.5],
    [0, 7.2],
    [-2.2, 6.5],
    [-3.05, 4.9],
  ];
  // The velvet follows the outline of the backrest, so a change to one reshapes the other. The top
  // at 7.2 becomes 6.62 and the bottom at 0 becomes 0.5, which leaves a gold border of about half
  // a unit.
  const padding = back.map(([x, y]): Point2D => [x * 0.8, 0.5 + y * 0.85]);
  // The velvet slab is as thick as the frame but lies 0.3 further forward, or the frame would hide
  // it. In the row of jewels, x is also the test for the colour: 0 counts as false, so the middle
  // one is red.
  return group(
    [
      slab(frame, roundCorners(back, 0.7), 0.9, { at: [0, 2.1, -0.6], edgeRadius: 0.3 }),
      slab(velvet, roundCorners(padding, 0.7), 0.9, { at: [0, 2.1, -0.3], edgeRadius: 0.42 }),
      slab(gloss('#ff7d9c'), roundCorners(starOutline(4, 0.62), 0.1), 0.4, {
        at: [0, 8.85, 0.05],
        size: 0.42,
        edgeRadius: 0.18,
      }),
      ...sides.flatMap((side) => [
        pill(frame, 0.42, 7.2, { at: [side * 3.12, 4.6, -0.5] }),
        ball(frame, 0.66, { at: [side * 3.12, 8.35, -0.5] }),
        ball(gloss('#35c9ff'), 0.3, { at: [side * 3.12, 8.4, 0.05] }),
        box(frame, 1.1, 0.62, 3, { at: [side * 3.5, 4.1, 1], edgeRadius: 0.28 }),
        box(velvet, 0.9, 0.4, 2.4, { at: [side * 3.5, 4.42, 0.9], edgeRadius: 0.19 }),
        ball(frame, 0.74, { at: [side * 3.5, 4.1, 2.4] }),
        ball(gloss('#ff4d7b'), 0.34, { at: [side * 3.5, 4.12, 2.95] }),
        pill(frame, 0.4, 2.9, { at: [side * 3.5, 2.7, 2.2] }),
        ball(frame, [0.72, 0.5, 0.72], { at: [side * 3.3, 0.5, 2.1] }),
      ]),
      box(velvet, 6, 1, 3.2, { at: [0, 2.75, 1], edgeRadius: 0.46 }),
      box(frame, 7, 1.1, 3.4, { at: [0, 1.65, 0.95], edgeRadius: 0.3 }),
      ...[-2, 0, 2].map((x) =>
        ball(gloss(x ? '#35c9ff' : '#ff4d7b'), [0.34, 0.3, 0.2], { at: [x, 1.65, 2.68] }),
      ),
    ],
    { at: [0, 0.15, 0], turn: [5, 0, 0] },
  );
}

/** One side of the coin that the widget flips, with a picture in a lighter tone of the same metal. */
const coinFace = (ground: string, raised: string, stamp: Object3D): Object3D =>
  group([
    post(gloss(ground), 1, 1, 0.3, { at: [0, 0, -0.15], turn: [90, 0, 0], edgeRadius: 0.1 }),
    ring(gloss(raised), 0.88, 0.09, { at: [0, 0, 0.13] }),
    ...Array.from({ length: 28 }, (_, i) => {
      // The first dot is at the right, and the others follow in steps of 360 / 28, about 12.9
      // degrees.
      const angle = (i / 28) * 2 * Math.PI;
      return ball(raised, 0.032, { at: [Math.cos(angle) * 0.74, Math.sin(angle) * 0.74, 0.15] });
    }),
    group([stamp], { at: [0, 0, 0.14], size: [1, 1, 0.35] }),
  ]);

const GOLD = '#ffd95c';
const SILVER = '#c6d2e6';

/**
 * The head keeps its full depth here, since coinFace flattens every stamp to 0.35 of its depth.
 */
const heads = (): Object3D =>
  group(
    [
      headOf({
        colour: gloss(GOLD),
        head: 'wide',
        ears: 'cat',
        innerEarColour: '#e08a12',
        face: { mood: 'glad', size: 1.25, ink: '#5a2f06', cheeks: '#f59a1f' },
      }),
    ],
    { at: [0, -0.08, 0], size: 0.48 },
  );

/** The back of the coin: the same cat from behind. */
const tails = (): Object3D =>
  group(
    [
      lathe(gloss(SILVER), [
        [0, -1.2],
        [0.72, -1.1],
        [0.86, -0.6],
        [0.6, 0.1],
        [0, 0.4],
      ]),
      ball(gloss(SILVER), [0.62, 0.52, 0.5], { at: [0, 0.56, 0.1] }),
      ...sides.map((side) =>
        post(gloss(SILVER), 0.25, 0.04, 0.48, {
          at: [side * 0.36, 0.84, 0.1],
          turn: [0, 0, side * -18],
          edgeRadius: 0.08,
        }),
      ),
      tube(
        gloss('#74869f'),
        [
          [0.1, -0.86, 0.95],
          [0.78, -0.98, 0.95],
          [1.12, -0.4, 0.9],
          [0.92, 0.14, 0.9],
          [1.18, 0.56, 0.9],
        ],
        [0.18, 0.2, 0.2, 0.19, 0.15],
      ),
    ],
    { at: [-0.1, 0.06, 0], size: 0.52 },
  );

/**
 * The constant assertion keeps the positions as tuples of three numbers instead of plain number
 * arrays.
 */
const STRAIGHT = { from: [0, 0, 30], at: [0, 0, 0], lens: 10 } as const;

export const pictures: Pictures = {
  gavel: {
    file: 'src/overlays/art/v3/gavel.webp',
    size: [256, 256],
    draw: () => ({ things: [gavel()], fill: 0.96, view: { from: [0, 0, 30], at: [0, 0, 0], lens: 14 } }),
  },
  throne: {
    file: 'src/overlays/art/v3/throne.webp',
    size: [600, 600],
    // The frame is ten units wide on 600 pixels, so one unit is 60 pixels. The camera looks at the
    // frame's centre, at a height of 5.
    draw: () => ({
      things: [throne()],
      view: { from: [0, 5, 70], at: [0, 5, 0], lens: 12 },
      frame: { from: [-5, 0], to: [5, 10] },
    }),
  },
  coin_heads: {
    file: 'src/overlays/art/props/coin_heads.png',
    size: [320, 320],
    draw: () => ({ things: [coinFace('#f5ac14', GOLD, heads())], fill: 1, view: STRAIGHT }),
  },
  coin_tails: {
    file: 'src/overlays/art/props/coin_tails.png',
    size: [320, 320],
    draw: () => ({ things: [coinFace('#8494b0', SILVER, tails())], fill: 1, view: STRAIGHT }),
  },
};
