/*
 * Stages a tug of wills between dogs and cats around one giant ball. Each animal is a set of
 * figure traits without pose, face or place, and the cover's two functions spread those traits
 * into a figure and add the rest. The traits, collars included, are built once when the module
 * loads, so both pictures use the same ones. Colour marks the sides: red for the dogs and their
 * house, blue for the cats and theirs.
 */
import { type FigureTraits, figure } from '../../figure/figure.ts';
import { cloud, fence, flower, house, tree } from '../../props/outdoors.ts';
import { puffs } from '../../props/puffs.ts';
import { withoutShadow } from '../../studio/mergeScene.ts';
import { felt, gloss, matte, striped } from '../../studio/paint.ts';
import { ball, box, type Point, ring } from '../../studio/solids.ts';
import { type Cover, TALL, WIDE } from '../Cover.ts';

/**
 * The ring is turned by 90 to lie flat around the neck, and the small ball hangs in front of it.
 * All six animals get the same height of 1.38, so a change here moves each collar.
 */
const collar = (colour: string) => [
  ring(gloss(colour), 0.45, 0.12, { at: [0, 1.38, 0], turn: [90, 0, 0] }),
  ball('#ffd23f', 0.14, { at: [0, 1.24, 0.5] }),
];
/**
 * Duke and the duchess have the wide heads and the larger sizes in the scenes, which makes them
 * the leaders of the two sides.
 */
export const duke: FigureTraits = {
  colour: felt('#c98a4f'),
  head: 'wide',
  ears: 'dog',
  snout: 'dog',
  snoutColour: '#fff0dc',
  body: 'barrel',
  bellyColour: felt('#fff0dc'),
  extraObjects: collar('#ff5a3f'),
};
export const pug: FigureTraits = {
  colour: felt('#e8c48a'),
  ears: 'dog',
  snout: 'dog',
  snoutColour: '#5a4034',
  extraObjects: collar('#ff5a3f'),
};
export const spot: FigureTraits = {
  colour: felt('#ffffff'),
  ears: 'dog',
  snout: 'dog',
  snoutColour: '#ffffff',
  bellyColour: felt('#e8ecf0'),
  extraObjects: collar('#ff5a3f'),
};
export const duchess: FigureTraits = {
  colour: felt('#f2f2f8'),
  head: 'wide',
  ears: 'cat',
  snout: 'cat',
  body: 'round',
  tail: 'fox',
  tailColour: felt('#e0e0ec'),
  extraObjects: collar('#3f7de0'),
};
export const smoke: FigureTraits = {
  colour: felt('#8a94ac'),
  ears: 'cat',
  snout: 'cat',
  bellyColour: felt('#d3d9e6'),
  tail: 'cat',
  extraObjects: collar('#3f7de0'),
};
export const midnight: FigureTraits = {
  colour: felt('#3a3a55'),
  ears: 'cat',
  snout: 'cat',
  tail: 'cat',
  extraObjects: collar('#3f7de0'),
};
/**
 * The turn on three axes shows the stripes at a slant instead of straight on.
 */
export const stripedBall = (at: Point, size: number) =>
  ball(striped(gloss('#ffd23f'), '#ff6fa0', 'rays', 4), size, { at, turn: [24, 10, 34] });
/**
 * Twelve strips of width 3 have centres from -16.5 to 16.5 and cover 36 units without gaps. Their
 * tops are at -1.6 + 0.5 = -1.1, the height on which the fence, houses, tree, flowers and standing
 * figures are placed.
 */
const lawn = () => [
  ...Array.from({ length: 12 }, (_, i) =>
    box(matte(i % 2 ? '#6fcc4a' : '#5fbf3f'), 3, 1, 40, { at: [(i - 5.5) * 3, -1.6, -8] }),
  ),
  fence(16, '#ffffff', { at: [0, -1.1, -5.4], size: 1.5 }),
  ...[-7, 6.4].map((x, i) => house('#fff0dc', i ? '#3f7de0' : '#ff5a3f', { at: [x, -1.1, -9.5], size: 1.9 })),
  tree('round', '#4fa83f', { at: [1.4, -1.1, -8.5], size: 1.5 }),
  withoutShadow(cloud('lf', '#ffffff', { at: [-2, 6, -20], size: 1.9 })),
  ...[-5.8, -5.1, 5.2, 5.9].map((x, i) =>
    flower(['#ff5f9a', '#ffffff', '#8a5cf0'][i % 3], { at: [x, -1.1, -4.2], size: 1.3 }),
  ),
];

/**
 * In both pictures the dogs are on the left with positive turns and the cats on the right with
 * negative ones, so the two sides face inwards.
 */
export const cover: Cover = {
  // The ball touches the grass: its centre at 1.35 minus its radius of 2.45 is -1.1. Change the
  // radius and the height has to change with it. Midnight is placed at -0.8, 0.3 above the lawn,
  // because that pose is a jump.
  landscape: () => ({
    view: WIDE,
    things: [
      ...lawn(),
      stripedBall([0, 1.35, 0], 2.45),
      figure(
        { ...duke, pose: 'push', face: { mood: 'angry' } },
        { at: [-3.9, -1.1, 1], turn: [0, 58, 0], size: 1.28 },
      ),
      figure(
        { ...pug, pose: 'push', face: { mood: 'strain' } },
        { at: [-5.5, -1.1, -0.8], turn: [0, 64, 0], size: 1 },
      ),
      figure(
        { ...spot, pose: 'run', face: { mood: 'laugh' } },
        { at: [-3.3, -1.1, -2], turn: [0, 70, 0], size: 1 },
      ),
      figure(
        { ...duchess, pose: 'push', face: { mood: 'angry' } },
        { at: [3.9, -1.1, 1], turn: [0, -58, 0], size: 1.24 },
      ),
      figure(
        { ...smoke, pose: 'push', face: { mood: 'strain' } },
        { at: [5.5, -1.1, -0.8], turn: [0, -64, 0], size: 1 },
      ),
      figure(
        { ...midnight, pose: 'jump', face: { mood: 'glad' } },
        { at: [3.3, -0.8, -2], turn: [0, -60, 0], size: 1 },
      ),
      puffs('lf', '#dff5c0', [-1.6, 0, 0], [1.6, 0.1, 0], 7, { at: [0, -1.1, 2.2], size: 0.55 }),
    ],
  }),
  // Here the ball is held up, with its lowest point at 3.6 - 2.75 = 0.85, above the lawn. Its top
  // is at 6.35, and midnight sits there at 6.2, so raising the ball means raising the cat as well.
  // Spot does not appear in this picture.
  portrait: () => ({
    view: TALL,
    things: [
      ...lawn(),
      stripedBall([0, 3.6, -1], 2.75),
      figure(
        { ...duke, pose: 'cheer', face: { mood: 'strain' } },
        { at: [-1.85, -1.1, 1.4], turn: [0, 26, 0], size: 1.1 },
      ),
      figure(
        { ...pug, pose: 'cheer', face: { mood: 'wow', lookDirection: [0.5, 1] } },
        { at: [-2.8, -1.1, -0.6], turn: [0, 30, 0], size: 0.95 },
      ),
      figure(
        { ...duchess, pose: 'cheer', face: { mood: 'angry' } },
        { at: [1.75, -1.1, 1.4], turn: [0, -26, 0], size: 1.05 },
      ),
      figure(
        { ...smoke, pose: 'cheer', face: { mood: 'glad' } },
        { at: [2.9, -1.1, -0.6], turn: [0, -30, 0], size: 0.92 },
      ),
      figure(
        { ...midnight, pose: 'sit', face: { mood: 'sly' } },
        { at: [0.5, 6.2, -0.8], turn: [0, -8, -8], size: 0.58 },
      ),
    ],
  }),
};
