import { headOf } from '../../figure/figure.ts';
import { biplane } from '../../props/biplane.ts';
import { hand } from '../../props/hand.ts';
import { house } from '../../props/outdoors.ts';
import { CORAL, paintRoller } from '../../props/paintRoller.ts';
import { drop, roundCorners } from '../../props/shapes.ts';
import { bucket, paintbrush } from '../../props/tools.ts';

import { cloudWithFace } from '../../props/weather.ts';
import { face } from '../../studio/face.ts';
import { felt, gloss, gold, matte, metal } from '../../studio/paint.ts';
import {
  ball,
  box,
  type Point2D,
  group,
  lathe,
  slab,
  pill,
  post,
  ring,
  tube,
  type Placement,
} from '../../studio/solids.ts';
import { heroes } from '../heroes.ts';
import type { Stickers } from '../Stickers.ts';

const WET = gloss(CORAL);
const wall = (width: number, height: number, where: Placement = {}) =>
  group([box(matte('#a9b0bd'), width, height, 0.5, { edgeRadius: 0.16 })], where);
/** Paint that runs down a wall: a horizontal bar, with drips of these lengths below it. */
const running = (width: number, dripLengths: readonly number[], where: Placement = {}, colour = WET) =>
  group(
    [
      pill(colour, 0.42, width, { turn: [0, 0, 90] }),
      ...dripLengths.map((length, i) =>
        pill(colour, 0.24, length, {
          at: [((i + 0.5) / dripLengths.length - 0.5) * width * 0.86, -length / 2 + 0.1, 0.1],
        }),
      ),
    ],
    where,
  );
/** A splash of paint on a wall, with a radius of two units. */
const splat = (colour: typeof WET, where: Placement = {}) =>
  group(
    [
      slab(
        colour,
        roundCorners(
          [2, 0.95, 1.6, 0.9, 1.85, 1, 1.5, 0.9, 2.05, 1, 1.55, 0.9, 1.8, 0.95].map((far, i): Point2D => {
            const angle = 0.35 + (i / 14) * Math.PI * 2;
            return [Math.cos(angle) * far, Math.sin(angle) * far];
          }),
          0.42,
        ),
        0.7,
        { edgeRadius: 0.3 },
      ),
      ball(colour, [0.95, 0.85, 0.55], { at: [0, 0, 0.1] }),
    ],
    where,
  );

export const stickers: Stickers = {
  mud: () =>
    group([
      wall(3.7, 3.3, { at: [0, 0, -0.3], turn: [0, 0, -5] }),
      running(3.1, [], { at: [0, 0.95, 0] }),
      splat(gloss('#8a5428'), { at: [0.1, -0.15, 0.3], size: 0.95 }),
    ]),
  welcome: () =>
    group([
      wall(3.3, 3.7, { at: [0, 0.1, -0.5], turn: [0, 0, 6] }),
      hand(WET, undefined, { at: [-0.05, 0.1, 0], turn: [0, 0, -8], size: [0.95, 0.95, 0.5] }),
    ]),
  touchup: () =>
    group([
      running(1.9, [1, 1.5, 0.8], { at: [-0.85, -0.5, 0] }),
      paintbrush(WET, { at: [0.75, 0.75, 0.5], turn: [0, 0, 138], size: 1.55 }),
    ]),
  balloon: () =>
    group([
      splat(WET, { at: [0, -0.55, -0.3], size: 1.15 }),
      lathe(
        gloss('#2f8bff'),
        [
          [0, -1.15],
          [0.72, -0.95],
          [1.2, -0.1],
          [0.95, 0.75],
          [0.25, 1.25],
          [0, 1.3],
        ],
        { at: [0.1, 0.35, 0.7], turn: [0, 0, -14] },
      ),
      post(gloss('#1f6fd8'), 0.16, 0.36, 0.42, { at: [0.4, 1.5, 0.7], turn: [0, 0, -14] }),
    ]),
  sprinkler: () =>
    group([
      tube(
        gloss('#3fae4a'),
        [
          [-2.2, -1.6, 0],
          [-1, -1.9, 0],
          [-0.6, -1, 0],
          [-0.9, -0.1, 0],
          [-0.1, 0.35, 0],
        ],
        0.3,
      ),
      post(gloss('#ffcf33'), 0.34, 0.62, 1, { at: [-0.2, 0.3, 0], turn: [0, 0, -62] }),
      ...[0.75, 0.3, -0.15].map((turn, i) =>
        tube(
          gloss(i % 2 ? '#7fd0ff' : '#3fa8ff'),
          [
            [0.8, 0.85, 0],
            [1.6, 0.85 + turn * 1.3, 0.1],
            [2.4, 0.6 + turn * 2, 0.1],
          ],
          [0.24, 0.34, 0.3],
        ),
      ),
    ]),
  mystery: () =>
    group([
      post(metal('#dfe6f2'), 1.2, 1.2, 2.2, { at: [0, -1.6, 0], edgeRadius: 0.14 }),
      post(gloss('#8a5cf0'), 1.24, 1.24, 1.25, { at: [0, -1.2, 0], edgeRadius: 0.05 }),
      ...[-0.36, 0.36].map((x) => ball('#ffffff', [0.3, 0.36, 0.14], { at: [x, -0.55, 1.2] })),
      ...[-0.3, 0.42].map((x) => ball('#2b2440', [0.15, 0.19, 0.1], { at: [x, -0.55, 1.34] })),
      ...['#ff5f5f', '#ffcf33', '#3fc96a', '#3fa8ff'].map((colour, i) =>
        ball(gloss(colour), [0.52, 0.4, 0.52], { at: [-0.75 + i * 0.5, 0.68, (i % 2) * 0.4] }),
      ),
      post(metal('#dfe6f2'), 1.25, 1.25, 0.25, {
        at: [0.5, 1.25, -0.1],
        turn: [10, 0, -24],
        edgeRadius: 0.1,
      }),
    ]),
  squirrel: () =>
    group([
      ...[0, 1, 2, 3, 4].map((i) =>
        ball(felt(i % 2 ? '#e8803a' : '#d0692a'), [0.72 - Math.abs(i - 2) * 0.08, 0.62, 0.55], {
          at: [1.15 + Math.sin(i * 0.75) * 0.62, -1.1 + i * 0.62, -0.4],
        }),
      ),
      ball(felt('#f09a4a'), 0.5, { at: [0.8, 1.85, -0.3] }),
      headOf({
        colour: felt('#d0692a'),
        ears: 'fox',
        innerEarColour: '#ffd9b0',
        snout: 'bear',
        snoutColour: '#ffe8cc',
        face: { mood: 'glad' },
      }),
      ...[-0.95, 0.45].map((x) =>
        group(
          [
            ball(WET, [0.42, 0.36, 0.3]),
            ...[-0.26, 0, 0.26].map((dx) => ball(WET, 0.16, { at: [dx, 0.42 - Math.abs(dx) * 0.4, 0] })),
          ],
          {
            at: [x, -1.3, 0.8],
            turn: [0, 0, x * -12],
            size: 1.1,
          },
        ),
      ),
    ]),
  bigbrush: () => group([paintRoller({ at: [0.2, 0.6, 0], turn: [0, -14, -28], size: 1.15 })]),
  graffiti: () => {
    const can = group([post(gloss('#3fc96a'), 0.95, 0.95, 2.5, { at: [0, -1.6, 0], edgeRadius: 0.16 })]);
    return group(
      [
        can,
        face(can, { eyes: 'big', mouth: 'laugh', size: 0.95, eyesCentre: [0, -0.4] }),
        post(metal('#dfe6f2'), 0.9, 0.45, 0.5, { at: [0, 0.85, 0], edgeRadius: 0.16 }),
        post('#ffffff', 0.34, 0.34, 0.5, { at: [0, 1.3, 0], edgeRadius: 0.1 }),
        ...[
          [0.85, 1.6, 0.34],
          [1.5, 1.75, 0.5],
          [2.3, 1.75, 0.66],
        ].map(([x = 0, y = 0, size = 0]) => ball(felt('#ff5fb0'), size, { at: [x, y, 0] })),
      ],
      { turn: [0, 0, 12] },
    );
  },
  crew: () =>
    group([
      ...[-1.35, 1.35].map((x) => pill(matte('#e0b070'), 0.13, 3.9, { at: [x, 0.55, -0.2] })),
      group(
        [
          headOf({
            ...heroes.pia,
            hat: 'paper',
            hatColour: '#ffffff',
            hatTrim: CORAL,
            face: { mood: 'laugh' },
          }),
        ],
        { at: [0, 0.3, 0] },
      ),
      box(matte('#d9964a'), 3.5, 0.45, 1.3, { at: [0, -1.15, 0.3], edgeRadius: 0.14 }),
      bucket(metal('#dfe6f2'), CORAL, { at: [0.95, -0.45, 0.8], size: 0.55 }),
    ]),
  bonk: () =>
    group([
      group([headOf({ ...heroes.pia, hair: 'short', face: { mood: 'dizzy', eyesCentre: [0, -0.2] } })], {
        at: [0, -0.75, 0],
      }),
      bucket('#2f8bff', undefined, { at: [0.05, 0.85, 0], turn: [188, 0, 10], size: 1.35 }),
      running(2.3, [0.9, 0.5, 1.2, 0.6], { at: [0, 0, 0.95], size: 0.9 }),
    ]),
  painters: () =>
    group([
      ...[0.55, -0.1, -0.75].map((y, i) =>
        tube(
          gloss(i % 2 ? '#ff8a80' : CORAL),
          [
            [0.2, y, -0.4],
            [-0.95, y + 0.05, -0.4],
            [-1.95 + i * 0.25, y, -0.4],
          ],
          [0.4, 0.38, 0.06],
        ),
      ),
      group(
        [
          headOf({
            ...heroes.pia,
            wears: 'goggles',
            wearsColour: '#ffcf33',
            hair: 'tail',
            face: { mood: 'glad' },
          }),
        ],
        {
          at: [0.4, 0, 0],
          turn: [0, 24, -8],
        },
      ),
      paintbrush(WET, { at: [1.45, -0.85, 1], turn: [0, 0, -40], size: 1.1 }),
    ]),
  gum: () =>
    group([
      headOf({
        colour: '#a8714e',
        hair: 'buns',
        hairColour: '#2a1a2e',
        face: { eyes: 'big', mouth: 'none', lookDirection: [0, -0.6], eyesCentre: [0, 0.18] },
      }),
      ball(gloss('#ff7ab8'), 0.82, { at: [0.15, -1.12, 1.1] }),
      ball(gloss('#ffd0e6'), [0.2, 0.13, 0.1], { at: [-0.12, -0.72, 1.78], turn: [0, 0, 30] }),
    ]),
  washout: () =>
    group([
      house(CORAL, '#8f97a8', { at: [0, -1.95, 0], size: 1.2 }),
      ...[-1.35, -0.7, 0, 0.7, 1.35].map((x, i) =>
        ball(WET, [0.55, 0.3, 0.5], { at: [x, -2, 0.8 + (i % 2) * 0.25] }),
      ),
      ...[-1.75, 1.75].flatMap((x) =>
        [0.1, -0.95].map((y) => drop(undefined, { at: [x + y * 0.15, y, 0.4], size: 0.42 })),
      ),
      cloudWithFace('#7f9ad8', { mood: 'laugh' }, { at: [0, 1.55, 0.3], size: 1.1 }),
    ]),
  inspector: () =>
    group(
      [
        ball(WET, [1.45, 1.45, 0.2], { at: [0, 0.55, -0.1] }),
        tube(
          matte('#3b2218'),
          [
            [-0.95, 0, 0.2],
            [-0.5, 0.85, 0.3],
            [0.3, 1.05, 0.3],
            [0.75, 0.5, 0.3],
            [0.35, 0.15, 0.2],
          ],
          0.1,
        ),
        ring(gold('#ffc21f'), 1.45, 0.27, { at: [0, 0.55, 0] }),
        pill(matte('#6a4bd8'), 0.34, 2, { at: [0, -1.85, 0] }),
      ],
      { turn: [0, -10, 32] },
    ),
  duster: () =>
    group([
      ...[
        [1.3, -0.4, 0.5],
        [1.9, -0.9, 0.7],
        [2.6, -1.5, 0.9],
      ].map(([x = 0, y = 0, size = 0]) => ball(felt(CORAL), size, { at: [x, y, -1.5] })),
      biplane(20, { at: [-0.4, 0.3, 0], turn: [10, -46, 8], size: 0.72 }),
    ]),
};
