import { headOf } from '../../figure/figure.ts';
import { wheelbarrow } from '../../props/wheelbarrow.ts';
import { bird } from '../../props/bird.ts';
import { boxingGlove } from '../../props/boxingGlove.ts';
import { chick, hen } from '../../props/chicken.ts';
import { egg } from '../../props/food.ts';
import { gooseHead } from '../../props/gooseHead.ts';
import { wheel } from '../../props/machines.ts';
import { bush } from '../../props/outdoors.ts';
import { pickupTruck } from '../../props/pickupTruck.ts';
import { pitchfork } from '../../props/pitchfork.ts';
import { heart, star } from '../../props/shapes.ts';
import { hammer } from '../../props/things.ts';
import { trophy } from '../../props/treasures.ts';
import { face } from '../../studio/face.ts';
import { felt, gloss, gold, matte, striped } from '../../studio/paint.ts';
import { ball, box, group, post, ring, type Placement } from '../../studio/solids.ts';
import { heroes } from '../heroes.ts';
import type { Stickers } from '../Stickers.ts';

/** Eggs at these places, each with its own tilt. */
const eggs = (
  positions: readonly (readonly [number, number, number, number])[],
  size = 0.72,
  where: Placement = {},
) =>
  group(
    positions.map(([x, y, z, turn], i) =>
      egg(gloss(i % 3 === 1 ? '#ffdcb8' : '#fff6e6'), { at: [x, y, z], turn: [0, 0, turn], size }),
    ),
    where,
  );
const nest = (where: Placement = {}) =>
  group(
    [0, 0.34].map((y, i) =>
      ring(felt(i ? '#f0c050' : '#d9a035'), 1.25 + i * 0.14, 0.4, { at: [0, y, 0], turn: [90, 0, 0] }),
    ),
    where,
  );
const baron = (mood: 'glad' | 'dizzy' | 'scared', where: Placement = {}) =>
  group(
    [
      headOf({ ...heroes.baron, face: { mood, mouth: 'none', eyesCentre: [0, 0.2] } }),
      ring(gloss('#2f6dff'), 0.72, 0.28, { at: [0, -0.95, 0], turn: [82, 0, 0] }),
    ],
    where,
  );

export const stickers: Stickers = {
  toss: () =>
    group(
      [
        post(striped(matte('#d9964a'), '#b8743a', 'rows', 0.34), 1, 1.4, 1.3, {
          at: [0, -1.6, 0],
          edgeRadius: 0.2,
        }),
        ring(matte('#b8743a'), 1.4, 0.2, { at: [0, -0.35, 0], turn: [90, 0, 0] }),
        ring(matte('#b8743a'), 1.35, 0.17, { at: [0, -0.35, -0.1], arc: 180, size: [1, 1.35, 1] }),
        eggs([
          [-0.7, 0, 0.5, 16],
          [0.05, 0.1, 0.8, -6],
          [0.78, 0, 0.45, -20],
          [-0.3, 0.55, 0, 8],
          [0.45, 0.55, 0, -14],
        ]),
      ],
      { turn: [10, 0, 8] },
    ),
  welcome: () =>
    group([
      nest({ at: [0, -1.35, 0], turn: [14, 0, 0] }),
      egg(gloss('#fff6e6'), { at: [0, 0.1, 0], turn: [0, 0, -6], size: 1.35 }),
      heart(undefined, { at: [0.05, 0.25, 1.05], size: 0.55 }),
    ]),
  chick: () =>
    group(
      [
        wheelbarrow(
          '#d9443f',
          eggs([
            [-0.65, 0.3, 0.3, 14],
            [0.1, 0.35, 0.5, -4],
            [0.75, 0.25, 0.3, -22],
            [0.1, 0.85, 0, 8],
          ]),
          { at: [0.75, 0, 0] },
        ),
        chick({ mood: 'strain' }, { at: [-1.75, 0.3, 0.2], turn: [0, 40, 0], size: 0.95 }),
      ],
      { turn: [6, -12, 0] },
    ),
  hen: () =>
    group([
      hen('#c4703a', { lookDirection: [1, 0.9] }, { at: [-0.3, 0.4, 0] }),
      eggs(
        [
          [0.35, -1.1, 1, -60],
          [1.5, -1.15, 0.8, -80],
        ],
        0.75,
      ),
    ]),
  turret: () =>
    group(
      [
        post(matte('#8a5a3a'), 0.3, 0.26, 1.7, { at: [-0.7, -2.6, 0] }),
        box(matte('#d9443f'), 2.3, 1.7, 1.7, { at: [-0.7, -0.2, 0], edgeRadius: 0.16 }),
        ...[-1, 1].map((side) =>
          box(gloss('#fff0dc'), 1.9, 0.3, 2.2, {
            at: [side * 0.68 - 0.7, 1.05, 0],
            turn: [0, 0, side * -36],
            edgeRadius: 0.12,
          }),
        ),
        post(gloss('#3a3454'), 0.62, 0.8, 1, {
          at: [0.35, -0.2, 0.1],
          turn: [0, 0, -82],
          edgeRadius: 0.14,
        }),
        eggs([[1.95, 0.1, 0.1, -84]], 0.62),
      ],
      { turn: [4, -20, 0] },
    ),
  mystery: () =>
    group([
      box(gloss('#7a5af0'), 2.1, 1.8, 1.8, { at: [-0.4, -1.15, 0], turn: [0, -20, 0], edgeRadius: 0.2 }),
      box(gloss('#ffd23f'), 0.4, 1.85, 1.9, { at: [-0.4, -1.15, 0], turn: [0, -20, 0], edgeRadius: 0.1 }),
      box(gloss('#9a7cff'), 2.3, 0.36, 2, { at: [-1.45, 0.45, -0.3], turn: [0, -20, 66], edgeRadius: 0.14 }),
      boxingGlove('#ff3b3b', 1.9, { at: [0.35, 1.35, 0.2], turn: [0, 0, 62], size: 0.8 }),
      egg(gloss('#fff6e6'), { at: [1.35, -0.25, 0.7], turn: [0, 0, -26], size: 0.72 }),
    ]),
  fox: () =>
    group([
      headOf({
        colour: felt('#f0702f'),
        ears: 'fox',
        innerEarColour: '#3a2a3a',
        snout: 'dog',
        snoutColour: '#fff4e6',
        face: { mood: 'sly', lookDirection: [0.9, 0] },
      }),
      bush('#3f9d3a', { at: [0, -1.75, 0.9], size: [1.9, 1.5, 1] }),
      egg(gloss('#fff6e6'), { at: [1.75, -1.05, 1], turn: [0, 0, -20], size: 0.72 }),
    ]),
  truck: () =>
    pickupTruck(
      '#ff9a1f',
      { mood: 'laugh' },
      eggs(
        [
          [-0.5, 0.5, 0.6, 10],
          [0.5, 0.5, 0.5, -16],
          [-0.5, 0.5, -0.5, 20],
          [0.5, 0.5, -0.5, -10],
          [0, 1.2, 0, 6],
          [0, 0.5, -1.2, 40],
        ],
        0.86,
      ),
      { at: [0, -1.6, 0], turn: [14, 50, 0], size: 0.84 },
    ),
  gaggle: () =>
    group([
      ...[-1.15, 1.15].map((x) =>
        gooseHead({ mood: 'glad' }, 1.2, { at: [x, 0.75, -0.4], turn: [0, x * -12, x * -6], size: 0.72 }),
      ),
      gooseHead({ mood: 'angry' }, 1.2, { at: [0, 1.2, 0], size: 0.82 }),
      box(gloss('#d9443f'), 3.7, 1.15, 1.6, { at: [0, -0.85, 0.4], edgeRadius: 0.26 }),
      ...[-1.15, 1.15].map((x) =>
        group([wheel(0.66, 0.4, '#ffd23f')], { at: [x, -1.55, 1.3], turn: [0, 90, 0] }),
      ),
    ]),
  smash: () =>
    group([
      baron('dizzy', { at: [-0.35, -0.7, 0], turn: [0, 0, -8] }),
      ...[-1.6, 1].map((x, i) =>
        star(gold(), { at: [x, 0.55 + i * 0.1, 0.7], size: 0.46, turn: [0, 0, x * 12] }),
      ),
      hammer(gloss('#ff3b3b'), { at: [0.4, 1.35, 0.3], turn: [0, 0, -64], size: 1.3 }),
    ]),
  dogs: () => {
    const grey = felt('#8f9ab4');
    const head = group([ball(felt('#ffffff'), [1.05, 0.98, 0.95])]);
    return group([
      head,
      face(head, { mouth: 'laugh', eyes: 'shut', eyesCentre: [0, -0.05], size: 1 }),
      ...[-1, 1].map((side) =>
        ball(grey, [0.44, 0.85, 0.4], { at: [side * 1.1, -0.05, 0.05], turn: [0, 0, side * 14] }),
      ),
      ...[-0.7, -0.25, 0.25, 0.7].map((x) =>
        ball(grey, [0.36, 0.66, 0.34], {
          at: [x, 0.55 - Math.abs(x) * 0.2, 0.72 - Math.abs(x) * 0.2],
          turn: [-20, 0, x * 20],
        }),
      ),
      ball('#2a1a2e', [0.25, 0.19, 0.18], { at: [0, -0.1, 1.08] }),
      ring(gloss('#2f6dff'), 0.72, 0.2, { at: [0, -0.98, 0], turn: [82, 0, 0] }),
      ball(gold(), 0.24, { at: [0, -1.2, 0.75] }),
    ]);
  },
  hawk: () =>
    group([
      bird(
        '#7a3a24',
        {
          headColour: '#f4e6d0',
          bellyColour: '#e8b070',
          beakColour: '#ffb02e',
          wingDegrees: 48,
          hasClaws: true,
          face: { mood: 'angry', size: 0.95 },
        },
        { at: [0, 0.6, 0], size: 1.05 },
      ),
      egg(gloss('#fff6e6'), { at: [0, -1.45, 0.6], turn: [0, 0, 78], size: 0.8 }),
    ]),
  biglay: () =>
    group([
      hen('#8a4a28', { mood: 'wow', mouth: 'none' }, { at: [0, 0.95, -0.2], size: 0.92 }),
      eggs(
        [
          [-1.55, -1.4, 0.3, 12],
          [-0.55, -1.45, 0.6, -8],
          [0.5, -1.45, 0.6, 10],
          [1.5, -1.4, 0.3, -14],
          [-1, -0.5, 0.3, 10],
          [0, -0.55, 0.8, 0],
          [1, -0.5, 0.3, -12],
        ],
        0.74,
      ),
    ]),
  farmer: () =>
    group([
      headOf({
        colour: '#f0b890',
        hair: 'beard',
        hairColour: '#b8b0a4',
        hat: 'cap',
        hatColour: '#4f9d3a',
        hatTrim: '#ffffff',
        face: { mood: 'angry', mouth: 'none' },
      }),
      group([pitchfork], { at: [1.65, -0.3, 0.4], turn: [0, 0, -8], size: [1.5, 1.15, 1.5] }),
    ]),
  harvest: () =>
    group([
      trophy(gold(), { at: [0, -0.9, 0], size: 1.9 }),
      eggs(
        [
          [-0.62, 1.45, 0.2, 18],
          [0.62, 1.45, 0.2, -18],
          [0, 1.75, 0.4, 0],
        ],
        0.72,
      ),
    ]),
};
