import { headOf } from '../../figure/figure.ts';
import { helicopter } from '../../props/aircraft.ts';
import { bulldozer, excavator } from '../../props/armour.ts';
import { bird } from '../../props/bird.ts';
import { combineHarvester } from '../../props/machines.ts';
import { pickupTruck } from '../../props/pickupTruck.ts';
import { arrow } from '../../props/shapes.ts';
import { thimble } from '../../props/thimble.ts';
import { face, type Face } from '../../studio/face.ts';
import { felt, gloss, gold, matte, metal, paint } from '../../studio/paint.ts';
import { ball, box, group, pill, post, ring, tube, type Placement } from '../../studio/solids.ts';
import type { Stickers } from '../Stickers.ts';

const STRAW = '#f2c84a';
/** A square bale with two strings, 2 wide. */
const bale = (faceTraits: Face | false, where: Placement = {}) => {
  const body = group([
    box(paint(felt(STRAW), { pattern: 'rows', patternColour: '#e0ae30', patternSize: 0.24 }), 2.2, 1.5, 1.5, {
      edgeRadius: 0.26,
    }),
  ]);
  return group(
    [
      body,
      ...[-0.62, 0.62].map((x) => box('#d2503c', 0.16, 1.56, 1.56, { at: [x, 0, 0], edgeRadius: 0.08 })),
      faceTraits ? face(body, { size: 0.9, ...faceTraits }) : undefined,
    ],
    where,
  );
};
/** A round bale. Its flat side, which shows how the hay is rolled up, faces +z. */
const roll = (faceTraits: Face, where: Placement = {}) => {
  const end = group([
    post(felt(STRAW), 1.6, 1.6, 2.55, { at: [0, 0, -1.7], turn: [90, 0, 0], edgeRadius: 0.3 }),
  ]);
  return group(
    [end, ring(matte('#d9a42a'), 1.3, 0.1, { at: [0, 0, 0.82] }), face(end, { size: 1.35, ...faceTraits })],
    where,
  );
};
const straws = (where: Placement) =>
  group(
    [-50, -22, 4, 30, 56].map((turn, i) =>
      group([pill(matte(i % 2 ? '#ffe07a' : STRAW), 0.17, 1.6, { at: [0, 0.6, 0] })], { turn: [0, 0, turn] }),
    ),
    where,
  );

export const stickers: Stickers = {
  bale: () => bale({ mood: 'sly' }, { turn: [14, -24, -14] }),
  crew: () =>
    group([
      group(
        [
          headOf({
            colour: '#d99a6c',
            hat: 'straw',
            hatColour: '#ffe08a',
            hatTrim: '#3f6fc4',
            face: { mood: 'glad' },
          }),
        ],
        { at: [-0.35, 0.1, 0], turn: [0, 10, 6] },
      ),
      pill(matte('#a8703f'), 0.17, 3, { at: [1.15, 0.35, 0.6], turn: [0, 0, -10] }),
      box(metal('#cdd6e8'), 0.95, 1.15, 0.24, { at: [1.45, -1.45, 0.6], turn: [0, 0, -10], edgeRadius: 0.2 }),
      pill(gloss('#ff5a3c'), 0.17, 0.75, { at: [0.9, 1.85, 0.6], turn: [0, 0, 80] }),
    ]),
  truck: () =>
    pickupTruck(
      '#ff4b3e',
      { mood: 'laugh' },
      group([
        bale(false, { at: [0, 0.75, 0], size: 0.8, turn: [0, 90, 8] }),
        bale(false, { at: [0.1, 1.85, 0], size: 0.7, turn: [0, 80, -8] }),
      ]),
      { at: [0, -1.8, 0], turn: [10, -38, 0] },
    ),
  combine: () =>
    group([
      combineHarvester('#3fa84a', undefined, { at: [-0.85, -1.75, 0], turn: [10, -30, 0], size: 0.7 }),
      tube(
        gloss('#2f8a3a'),
        [
          [-0.6, 0.2, -0.3],
          [-0.5, 1.3, -0.2],
          [0.1, 1.75, 0],
          [0.75, 1.6, 0.2],
        ],
        0.24,
      ),
      tube(
        felt(STRAW),
        [
          [0.75, 1.6, 0.2],
          [1.35, 1.2, 0.3],
          [1.6, 0.3, 0.4],
          [1.65, -0.9, 0.4],
        ],
        [0.3, 0.42, 0.48, 0.6],
      ),
      ball(felt('#e0ae30'), [1.1, 0.8, 0.9], { at: [1.6, -1.3, 0.5] }),
      straws({ at: [1.6, -1.2, 1.1], size: 0.75 }),
    ]),
  silo: () =>
    group(
      [
        post(
          paint('#b9c6de', { pattern: 'rows', patternColour: '#8fa0c4', patternSize: 0.42 }),
          1.15,
          1.15,
          2.9,
          {
            at: [0.2, -1.6, -0.4],
            edgeRadius: 0.12,
          },
        ),
        ball(gloss('#ff4b3e'), [1.3, 0.85, 1.3], { at: [0.2, 1.25, -0.4] }),
        ball(gold(), 0.22, { at: [0.2, 2.1, -0.4] }),
        ball(matte('#5a4a3a'), [0.62, 0.62, 0.2], { at: [0.1, 0.05, 0.68] }),
        ball(felt(STRAW), [0.55, 0.5, 0.5], { at: [0.05, -0.15, 0.85] }),
        ball(felt('#e0ae30'), [0.8, 0.7, 0.6], { at: [-0.2, -0.8, 1] }),
        ball(felt(STRAW), [1.6, 0.7, 0.9], { at: [-0.3, -1.45, 0.9] }),
        straws({ at: [-0.9, -1.2, 1.3], turn: [0, 0, 40], size: 0.6 }),
      ],
      { turn: [6, -10, 6] },
    ),
  airlift: () =>
    group([
      helicopter('#2f8bff', { at: [0, 1.35, 0], turn: [0, -18, -6], size: 0.95 }),
      arrow(gloss('#ff2f4a'), { at: [0.05, -0.15, 0.4], turn: [0, 0, 180], size: 0.72 }),
      bale(false, { at: [0.1, -1.6, 0.2], turn: [8, -20, 8], size: 0.85 }),
    ]),
  haypocalypse: () =>
    group([
      roll({ mood: 'angry', eyes: 'white', cheeks: false }, { turn: [0, -44, 0], size: 1.05 }),
      ...[-1, 1].map((side) =>
        straws({ at: [side * 1.5, -1.35, 0.4], turn: [0, 0, side * -40], size: 0.55 }),
      ),
    ]),
  bulldoze: () => bulldozer('#ff9a1f', { turn: [10, -30, 4] }),
  megadig: () =>
    excavator('#ffc21f', ball(felt(STRAW), [0.85, 0.55, 0.7], { at: [2.15, -0.1, 0.2] }), {
      turn: [8, -18, 0],
    }),
  scoop: () =>
    group(
      [
        pill(matte('#a8703f'), 0.2, 2.7, { at: [0, 1.2, -0.3] }),
        pill(gloss('#2f8bff'), 0.22, 1, { at: [0, 2.6, -0.3], turn: [0, 0, 90] }),
        box(gloss('#2f8bff'), 2.1, 1.9, 0.35, { at: [0, -0.9, -0.1], edgeRadius: 0.16 }),
        ball(felt('#e0ae30'), [1, 0.75, 0.6], { at: [0, -0.95, 0.3] }),
        straws({ at: [0, -1.3, 0.8], turn: [0, 0, 30], size: 1.15 }),
      ],
      { turn: [0, -10, -38] },
    ),
  crow: () =>
    group([
      bird(
        '#3a3560',
        { beakColour: '#ffb52e', wingDegrees: 26, face: { eyes: 'white', brows: 'cross' } },
        { turn: [0, -14, -6] },
      ),
      pill(matte('#ffd95a'), 0.16, 2.3, { at: [0.1, 0.02, 1.3], turn: [0, 0, 82] }),
      pill(matte(STRAW), 0.15, 2, { at: [0.1, -0.02, 1.25], turn: [0, 0, 104] }),
    ]),
  needle: () =>
    group([
      pill(metal('#e4ebf8'), 0.17, 4.2, { at: [0.2, 0, 0.6], turn: [0, 0, -40] }),
      ring(metal('#e4ebf8'), 0.3, 0.13, { at: [1.55, 1.75, 0.6], turn: [0, 0, -40], size: [0.75, 1.25, 1] }),
      tube(
        gloss('#ff3d5e'),
        [
          [1.55, 1.75, 0.75],
          [1.2, 0.6, 0.9],
          [1.9, -0.2, 0.8],
          [1.2, -1.1, 0.8],
          [0.5, -0.9, 0.8],
        ],
        0.16,
      ),
      thimble({ at: [-0.85, 0.75, 0], turn: [0, 0, 12], size: 0.95 }),
    ]),
};
