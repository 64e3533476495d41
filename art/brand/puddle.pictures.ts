/*
 * Builds the table of the mascot's mood pictures. The helper takes a name, the mascot's traits and
 * optional props, and returns a name and picture pair; `Object.fromEntries` turns the pairs into
 * the exported record. Size, quality and camera are the same for each mood, so only the pose, the
 * face and the props differ.
 */
import type { Object3D } from 'three';
import { flame } from '../props/things.ts';
import { drop, heart, star } from '../props/shapes.ts';
import { trophy } from '../props/treasures.ts';
import { glass, gold, gloss } from '../studio/paint.ts';
import type { Picture, Pictures } from '../studio/shot.ts';
import { ball } from '../studio/solids.ts';
import { puddleMascot, type PuddleMascotTraits } from './puddle.ts';

/**
 * The name is used twice, as the key in the record and as the last part of the file name, so a new
 * name changes both. With two equal names, the later entry would replace the earlier one.
 */
const mood = (
  name: string,
  traits: PuddleMascotTraits,
  beside: readonly Object3D[] = [],
): [string, Picture] => [
  name,
  {
    file: `src/renderer/public/puddle/puddle-${name}.webp`,
    size: [384, 384],
    quality: 0.88,
    // The mascot is built anew at each call, but the props in `beside` are created once, when the
    // module loads. The turn of -8 degrees applies to the mascot alone; the props stay in the
    // scene's coordinates.
    draw: () => ({
      things: [puddleMascot(traits, { turn: [0, -8, 0] }), ...beside],
      fill: 0.95,
      view: { from: [0, 2.4, 16], at: [0, 1.7, 0] },
    }),
  },
];

/**
 * Props don't follow the hands, so a changed hand position needs a changed prop position too. In
 * `fire`, the left hand is at [-1.5, 1.5, 0.5] and its flame at [-1.45, 1.65, 0.5].
 */
export const pictures: Pictures = Object.fromEntries([
  mood('idle', { face: { mood: 'happy' } }),
  mood('wave', { face: { mood: 'glad' }, rightHand: [1.72, 2.1, 0.35], lean: 5 }),
  mood(
    'cheer',
    {
      face: { mood: 'laugh', eyes: 'smile' },
      leftHand: [-1.62, 2.2, 0.3],
      rightHand: [1.62, 2.2, 0.3],
      stretch: 1.06,
    },
    [
      star(gold(), { at: [-1.7, 3.2, 0], size: 0.28, turn: [0, 0, 18] }),
      heart(gloss('#ff4d7b'), { at: [1.85, 3.1, 0], size: 0.26, turn: [0, 0, -14] }),
    ],
  ),
  mood(
    'fire',
    {
      face: { mood: 'angry', mouth: 'laugh', brows: 'cross' },
      leftHand: [-1.5, 1.5, 0.5],
      rightHand: [1.5, 1.5, 0.5],
    },
    [flame({ at: [-1.45, 1.65, 0.5], size: 0.95 }), flame({ at: [1.5, 1.65, 0.5], size: 0.95 })],
  ),
  mood(
    'trophy',
    {
      face: { mood: 'proud', eyes: 'smile', mouth: 'open' },
      leftHand: [-0.6, 0.72, 1.35],
      rightHand: [1.55, 2.05, 0.4],
    },
    [trophy(gold(), { at: [1.72, 2.5, 0.4], size: 0.95, turn: [0, 0, -10] })],
  ),
  mood(
    'worried',
    {
      face: { mood: 'sad', mouth: 'wavy', brows: 'worried' },
      leftHand: [-0.62, 0.75, 1.2],
      rightHand: [0.66, 0.72, 1.2],
      waveBend: 0.7,
      stretch: 0.95,
    },
    [drop(gloss('#a8e6ff'), { at: [-1.42, 2.5, 0.5], size: 0.26, turn: [0, 0, 14] })],
  ),
  mood(
    'sleepy',
    {
      face: { mood: 'sleepy', mouth: 'round' },
      waveBend: 1.1,
      lean: -7,
      stretch: 0.92,
      leftHand: [-1.3, 0.4, 0.45],
      rightHand: [1.3, 0.4, 0.45],
    },
    [ball(glass('#d4f6ff', 0.45), 0.24, { at: [0.24, 0.78, 1.42] })],
  ),
]);
