import { figure } from '../../figure/figure.ts';
import { chance } from '../../studio/chance.ts';
import { felt, glow, matte, metal } from '../../studio/paint.ts';
import { ball, box, group, lathe, pill, type Point, post } from '../../studio/solids.ts';
import { type Cover, TALL, WIDE } from '../Cover.ts';

const midge = {
  colour: felt('#a8907a'),
  ears: 'mouse',
  inner: '#ffb8b0',
  snout: 'button',
  muzzle: '#ff8a8a',
  belly: '#e8d8c4',
  tail: 'monkey',
  tailColour: '#e8a89a',
  dress: 'overalls',
  dressColour: '#3f6fc4',
  legs: '#3f6fc4',
} as const;
const thimble = (where: { at: Point; turn?: Point; size: number }) =>
  group(
    [
      lathe(metal('#e8eef8'), [
        [0.72, -0.8],
        [0.74, -0.66],
        [0.62, -0.6],
        [0.5, 0.5],
        [0.3, 0.78],
        [0, 0.84],
      ]),
      ...Array.from({ length: 30 }, (_, i) =>
        ball(metal('#9fb0c8'), 0.07, {
          at: [
            Math.cos(i * 0.63 + Math.floor(i / 10) * 0.3) * (0.6 - Math.floor(i / 10) * 0.035),
            -0.3 + Math.floor(i / 10) * 0.3,
            Math.sin(i * 0.63 + Math.floor(i / 10) * 0.3) * (0.6 - Math.floor(i / 10) * 0.035),
          ],
        }),
      ),
      ...[0, 1, 2, 3].map((i) =>
        pill(glow('#ffffff', 0.9), 0.05, i % 2 ? 0.5 : 0.8, { at: [0.75, 0.75, 0.3], turn: [0, 0, i * 45] }),
      ),
    ],
    where,
  );
/** A heap of hay: felt mounds with straws that stand out of them. */
const hay = (seed: string, places: readonly (readonly [Point, Point])[], straws: number) => {
  const any = chance(seed);
  return group([
    ...places.map(([at, size], i) => ball(felt(i % 2 ? '#f2c84a' : '#e8b838'), size, { at })),
    ...Array.from({ length: straws }, () => {
      const [at, size] = any.pick(places);
      const angle = any(0, Math.PI);
      const up = any(0.05, 1.4);
      const spot: Point = [
        at[0] + Math.cos(angle) * Math.cos(up) * size[0],
        at[1] + Math.sin(up) * size[1],
        at[2] + Math.sin(angle) * Math.cos(up) * size[2],
      ];
      return pill(matte(any.pick(['#ffe07a', '#d9a42a', '#fff0a8'])), 0.055, any(0.6, 1.3), {
        at: spot,
        turn: [any(-60, 60), any(0, 180), any(-80, 80)],
      });
    }),
  ]);
};
const barn = () => [
  ...Array.from({ length: 17 }, (_, i) =>
    box(matte(i % 2 ? '#a83c2a' : '#b84a34'), 1.5, 24, 0.5, { at: [(i - 8) * 1.6, 6, -6.5], round: 0.08 }),
  ),
  ...[-4, 1.5, 5.6].map((x) => box(glow('#ffd98a', 0.5), 0.16, 24, 0.1, { at: [x, 6, -6.7] })),
  ...[-5.4, 5.4].map((x) => post(matte('#7a3a22'), 0.45, 0.45, 12, { at: [x, -1.5, -4.6], sides: 4 })),
  box(matte('#7a3a22'), 20, 0.7, 0.7, { at: [0, 5.9, -4.6], round: 0.14 }),
  box(matte('#c98a4b'), 40, 1, 20, { at: [0, -1.6, 0] }),
];
const flying = (seed: string, at: Point, spread: number) => {
  const any = chance(seed);
  return Array.from({ length: 26 }, () =>
    pill(matte(any.pick(['#ffe07a', '#e8b838'])), 0.06, any(0.5, 1), {
      at: [at[0] + any(-spread, spread), at[1] + any(-spread, spread) * 0.7, at[2] + any(-1, 1)],
      turn: [any(0, 180), any(0, 180), any(0, 180)],
    }),
  );
};
const fork = group([
  pill(matte('#a8703f'), 0.1, 2.6),
  ...[-0.3, 0, 0.3].map((x) => pill(metal(), 0.07, 0.9, { at: [x, 1.75, 0] })),
  pill(metal(), 0.08, 0.8, { at: [0, 1.35, 0], turn: [0, 0, 90] }),
]);
const light = { sun: [0.7, 0.9, 0.6] as Point, sunColour: '#ffe0a0', rim: '#ff9a5a', ground: '#ffb06a' };

export const cover: Cover = {
  landscape: () => ({
    view: WIDE,
    light,
    things: [
      ...barn(),
      hay(
        'w',
        [
          [
            [3.4, -1.4, -1.6],
            [3.9, 5.6, 2.6],
          ],
          [
            [0.6, -1.4, -0.8],
            [3, 3, 2.2],
          ],
          [
            [5.6, -1.4, 0.4],
            [2.4, 2.8, 2],
          ],
        ],
        170,
      ),
      thimble({ at: [2.9, 1.25, 2.1], turn: [10, -20, -24], size: 0.98 }),
      figure(
        {
          ...midge,
          pose: 'throw',
          holds: { right: group([fork], { turn: [0, 0, 30], at: [0.2, 0.5, 0] }) },
          stance: { left: [-1.1, 1.2, 0.6] },
          face: { mood: 'wow', look: [1, 0] },
        },
        { at: [-2.4, -1.1, 1.2], turn: [0, 24, 0], size: 1.36 },
      ),
      ...flying('f', [-1, 4.2, 1], 1.8),
    ],
  }),
  portrait: () => ({
    view: TALL,
    light,
    things: [
      ...barn(),
      hay(
        't',
        [
          [
            [-2.6, -1.4, -1.4],
            [2.6, 6.6, 2],
          ],
          [
            [2.7, -1.4, -1.4],
            [2.5, 7.4, 2],
          ],
          [
            [0, -1.4, -2.8],
            [3, 5.6, 2],
          ],
          [
            [-2.6, -1.6, 1],
            [1.9, 2.6, 1.4],
          ],
          [
            [2.7, -1.6, 1],
            [1.9, 2.9, 1.4],
          ],
        ],
        230,
      ),
      thimble({ at: [0, -0.1, 1.6], turn: [0, 0, 12], size: 1.02 }),
      figure(
        {
          ...midge,
          pose: 'fall',
          stance: { left: [-1.35, 2, 0.5], right: [0.75, 0.6, 1.15], lean: [14, 0, 0] },
          face: { mood: 'glad', eyes: 'wide', look: [0.1, -1] },
        },
        { at: [-0.1, 1.9, 0.9], turn: [0, 8, 6], size: 1.36 },
      ),
      ...flying('g', [0, 5.4, 1.6], 2.2),
    ],
  }),
};
