/*
 * Builds the wide and tall covers of a figure balancing on one foot among crocodiles and lily
 * pads. Both pictures start from the same pond and reuse one stance, so an edit to either shows in
 * both. Heights are set against the water, whose upper face lies at -0.02: pads sit at 0 and
 * ripples at 0.02, just clear of it.
 */
import { figure } from '../../figure/figure.ts';
import { crocodile } from '../../props/crocodile.ts';
import { lilyPad } from '../../props/lilyPad.ts';
import { cloud } from '../../props/outdoors.ts';
import { withoutShadow } from '../../studio/mergeScene.ts';
import { felt, glass, matte, paint } from '../../studio/paint.ts';
import { ball, box, group, pill, type Point, ring } from '../../studio/solids.ts';
import { type Cover, WIDE } from '../Cover.ts';
import { heroes } from '../heroes.ts';

/**
 * The rings are turned 90 degrees about x to lie flat. The glass value drops with the radius, 0.7,
 * 0.52 and then 0.34, so the outer rings are fainter.
 */
export const ripples = (at: Point, size: number) =>
  group(
    [0.9, 1.5, 2.1].map((radius, i) =>
      ring(glass('#ffffff', 0.7 - i * 0.18), radius, 0.045, { turn: [90, 0, 0] }),
    ),
    { at, size },
  );
/**
 * Stem and leaf are centred at half their own length, which puts their lower ends near the base
 * point. The brown head is centred on the stem's top, so it follows any height.
 */
const cattail = (at: Point, height: number) =>
  group(
    [
      pill('#3f8a5a', 0.08, height, { at: [0, height / 2, 0] }),
      pill(felt('#8a5a3a'), 0.2, 0.95, { at: [0, height, 0] }),
      pill('#4fa06a', 0.1, height * 0.8, { at: [0.3, height * 0.4, 0], turn: [0, 0, -10] }),
    ],
    { at },
  );
/**
 * The water box is 0.5 high and centred at -0.27, which gives the surface at -0.02. Cattails start
 * at -0.2, under that surface, so their feet are hidden. Their depth cycles through -6, -7.6 and
 * -9.2 while their height alternates between 3 and 4, which breaks up the row.
 */
export const pond = () => [
  box(paint('#2a9a84', { roughness: 0.12, lacquer: 1 }), 60, 0.5, 60, { at: [0, -0.27, -14] }),
  ...[-7, -5.6, 6, 7.4, 5].map((x, i) => cattail([x, -0.2, -6 - (i % 3) * 1.6], 3 + (i % 2))),
  ...[-10, 0, 10].map((x, i) =>
    withoutShadow(ball(matte(i % 2 ? '#8fd0a8' : '#a8dcb8'), [7, 2.4, 3], { at: [x, -0.4, -26] })),
  ),
  withoutShadow(cloud('mist', '#f4fff6', { at: [-2, 0.6, -16], size: 3 })),
  withoutShadow(cloud('mist2', '#f4fff6', { at: [8, 0.4, -15], size: 2.4 })),
];
/**
 * The left foot stays at height 0 and the right is lifted to 0.7. Without as const the triples
 * would widen to number[] and lose their fixed length of three.
 */
export const tiptoeStance = {
  leftFoot: [-0.12, 0, 0.1],
  rightFoot: [0.6, 0.7, 0.3],
  leftHand: [-1.35, 1.55, 0.3],
  rightHand: [1.35, 1.75, 0.3],
  bodyTurn: [0, 0, -5],
} as const;

export const cover: Cover = {
  landscape: () => ({
    view: { ...WIDE, from: [1, 2.4, 14], at: [-0.2, 2.45, 0], lens: 23 },
    things: [
      ...pond(),
      crocodile(1, { at: [0.9, 0, -1.8], turn: [0, -34, 0], size: 1.42 }),
      ripples([-1.1, 0.02, 3.2], 0.9),
      figure(
        {
          ...heroes.reed,
          stance: tiptoeStance,
          face: { mood: 'scared', eyes: 'wide', lookDirection: [0.8, -0.6] },
        },
        { at: [-1.55, 0.85, 1.7], turn: [0, 14, 0], size: 1.08 },
      ),
      lilyPad(true, { at: [-4.6, 0, 1.8], size: 1.25 }),
      lilyPad(false, { at: [4.9, 0, 2.4], size: 1.2 }),
      lilyPad(true, { at: [4.3, 0, -3.6], size: 0.9 }),
      crocodile(0, { at: [-5.4, -0.15, -4.4], turn: [0, 50, 0], size: 0.85 }),
    ],
  }),
  // The camera stands at height 13, and the figure gets a turn of -34 about x that the wide
  // picture does not have. The figure, the pad and the ripples share x 0.2 and nearly the same z,
  // so they have to be moved together.
  portrait: () => ({
    view: { from: [0, 13, 11], at: [0, 0.6, -0.8], lens: 33 },
    things: [
      ...pond(),
      crocodile(2, { at: [0.4, -0.1, -3.2], turn: [0, 4, 0], size: 1.7 }),
      lilyPad(false, { at: [-2.3, 0, 3.4], size: 1.15 }),
      lilyPad(true, { at: [2.3, 0, 3], size: 1.1 }),
      lilyPad(true, { at: [-2.5, 0, -0.2], size: 0.95 }),
      lilyPad(false, { at: [-2.4, 0, -5.6], size: 0.9 }),
      lilyPad(true, { at: [2.7, 0, -6.2], size: 0.9 }),
      lilyPad(false, { at: [0.2, 0, 4.1], size: 1.45 }),
      ripples([0.2, 0.02, 4.1], 1),
      figure(
        { ...heroes.reed, stance: tiptoeStance, face: { mood: 'wow', lookDirection: [0, 1] } },
        { at: [0.2, 0.2, 4], turn: [-34, 0, 0], size: 0.98 },
      ),
    ],
  }),
};
