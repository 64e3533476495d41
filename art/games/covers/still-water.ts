import { figure } from '../../figure/figure.ts';
import { cloud } from '../../props/outdoors.ts';
import { far } from '../../studio/bake.ts';
import { face } from '../../studio/face.ts';
import { felt, glass, gloss, matte, paint } from '../../studio/paint.ts';
import { ball, box, group, lathe, pill, type Point, post, ring } from '../../studio/solids.ts';
import { type Cover, WIDE } from '../Cover.ts';

const GREEN = '#5fae5a';
const reed = {
  colour: felt('#7ad04f'),
  head: 'wide',
  ears: 'frog',
  top: '#ffd21f',
  sleeves: 'long',
  belly: '#ffe27a',
  shoes: '#ff7a3a',
  legs: '#7ad04f',
  dress: 'buttons',
  dressColour: '#ff7a3a',
} as const;
/** A crocodile in the water up to its eyes, its snout to +z, its back on 0.5. */
const croc = (awake: 0 | 1 | 2, where: { at: Point; turn?: Point; size: number }) => {
  const skin = gloss(GREEN);
  const lids = group([ball(skin, 0.5, { at: [-0.62, 0.72, 0] }), ball(skin, 0.5, { at: [0.62, 0.72, 0] })]);
  return group(
    [
      ball(skin, [1.25, 0.7, 1.2], { at: [0, 0.2, -0.2] }),
      box(skin, 1.7, 0.62, 3, { at: [0, 0.2, 1.7], round: 0.3 }),
      ball(skin, [0.9, 0.42, 0.5], { at: [0, 0.3, 3.1] }),
      ...[-1, 1].flatMap((side) => [
        ball('#2f5a38', 0.1, { at: [side * 0.34, 0.66, 3.3] }),
        ...[0, 1, 2, 3].map((i) =>
          post('#ffffff', 0.13, 0.02, 0.26, {
            at: [side * 0.82, 0.12, 1.1 + i * 0.6],
            turn: [180, 0, 0],
            round: 0.03,
          }),
        ),
      ]),
      lids,
      awake < 2
        ? face(lids, { eyes: 'shut', mouth: 'none', at: [0, 0.72], gap: 1.72, size: 1, cheeks: false })
        : undefined,
      awake > 0
        ? group(
            [ball('#fff0a0', [0.36, 0.36, 0.16]), ball('#1c1426', [0.09, 0.26, 0.1], { at: [0, 0, 0.1] })],
            { at: [0.62, 0.76, 0.4] },
          )
        : undefined,
      awake > 1
        ? group(
            [ball('#fff0a0', [0.36, 0.36, 0.16]), ball('#1c1426', [0.09, 0.26, 0.1], { at: [0, 0, 0.1] })],
            { at: [-0.62, 0.76, 0.4] },
          )
        : undefined,
      ...Array.from({ length: 7 }, (_, i) =>
        post(gloss('#4a9450'), 0.28, 0.05, 0.45, {
          at: [i % 2 ? 0.3 : -0.3, 0.62 - i * 0.05, -0.9 - Math.floor(i / 2) * 0.9],
          round: 0.07,
        }),
      ),
      ball(skin, [0.95, 0.5, 2.4], { at: [0, 0.1, -2.4] }),
    ],
    where,
  );
};
const lily = (at: Point, size: number, flower = false) =>
  group(
    [
      lathe(gloss('#4fc06a'), [
        [0, 0],
        [0.95, 0],
        [1.05, 0.1],
        [0.95, 0.14],
        [0, 0.08],
      ]),
      pill('#2f8a4a', 0.05, 0.9, { at: [0.45, 0.12, 0], turn: [0, 0, 90] }),
      ...(flower
        ? [0, 1, 2, 3, 4, 5, 6].map((i) =>
            ball('#ff9ac0', [0.16, 0.4, 0.1], {
              at: [Math.cos(i * 0.9) * 0.28, 0.45, Math.sin(i * 0.9) * 0.28],
              turn: [Math.sin(i * 0.9) * 30, -i * 51, -Math.cos(i * 0.9) * 30],
            }),
          )
        : []),
    ],
    { at, size },
  );
const ripples = (at: Point, size: number) =>
  group(
    [0.9, 1.5, 2.1].map((radius, i) =>
      ring(glass('#ffffff', 0.7 - i * 0.18), radius, 0.045, { turn: [90, 0, 0] }),
    ),
    { at, size },
  );
const cattail = (at: Point, high: number) =>
  group(
    [
      pill('#3f8a5a', 0.08, high, { at: [0, high / 2, 0] }),
      pill(felt('#8a5a3a'), 0.2, 0.95, { at: [0, high, 0] }),
      pill('#4fa06a', 0.1, high * 0.8, { at: [0.3, high * 0.4, 0], turn: [0, 0, -10] }),
    ],
    { at },
  );
const pond = () => [
  box(paint('#2a9a84', { rough: 0.12, coat: 1 }), 60, 0.5, 60, { at: [0, -0.27, -14] }),
  ...[-7, -5.6, 6, 7.4, 5].map((x, i) => cattail([x, -0.2, -6 - (i % 3) * 1.6], 3 + (i % 2))),
  ...[-10, 0, 10].map((x, i) =>
    far(ball(matte(i % 2 ? '#8fd0a8' : '#a8dcb8'), [7, 2.4, 3], { at: [x, -0.4, -26] })),
  ),
  far(cloud('mist', '#f4fff6', { at: [-2, 0.6, -16], size: 3 })),
  far(cloud('mist2', '#f4fff6', { at: [8, 0.4, -15], size: 2.4 })),
];
const tiptoe = {
  leftFoot: [-0.12, 0, 0.1],
  rightFoot: [0.6, 0.7, 0.3],
  left: [-1.35, 1.55, 0.3],
  right: [1.35, 1.75, 0.3],
  lean: [0, 0, -5],
} as const;

export const cover: Cover = {
  landscape: () => ({
    view: { ...WIDE, from: [1, 2.2, 14], at: [-0.2, 2.1, 0], lens: 22 },
    things: [
      ...pond(),
      croc(1, { at: [0.9, 0, -1.8], turn: [0, -34, 0], size: 1.42 }),
      ripples([-1.1, 0.02, 3.2], 0.9),
      figure(
        { ...reed, stance: tiptoe, face: { mood: 'scared', eyes: 'wide', look: [0.8, -0.6] } },
        { at: [-1.55, 0.85, 1.7], turn: [0, 14, 0], size: 1.08 },
      ),
      lily([-4.6, 0, 1.8], 1.25, true),
      lily([4.9, 0, 2.4], 1.2),
      lily([4.3, 0, -3.6], 0.9, true),
      croc(0, { at: [-5.4, -0.15, -4.4], turn: [0, 50, 0], size: 0.85 }),
    ],
  }),
  portrait: () => ({
    view: { from: [0, 13, 11], at: [0, 0.6, -0.8], lens: 33 },
    things: [
      ...pond(),
      croc(2, { at: [0.4, -0.1, -3.2], turn: [0, 4, 0], size: 1.7 }),
      lily([-2.3, 0, 3.4], 1.15),
      lily([2.3, 0, 3], 1.1, true),
      lily([-2.5, 0, -0.2], 0.95, true),
      lily([-2.4, 0, -5.6], 0.9),
      lily([2.7, 0, -6.2], 0.9, true),
      lily([0.2, 0, 4.1], 1.45),
      ripples([0.2, 0.02, 4.1], 1),
      figure(
        { ...reed, stance: tiptoe, face: { mood: 'wow', look: [0, 1] } },
        { at: [0.2, 0.2, 4], turn: [-34, 0, 0], size: 0.98 },
      ),
    ],
  }),
};
