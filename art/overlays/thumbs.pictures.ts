/*
 * Draws preview pictures for four overlays: two light bars, an anger meter and an office scene.
 * Each is modelled around the origin from ready-made props and passed to one helper, which adds
 * the camera and the file path. The two light bars share a helper that works out the length and
 * position of the filling.
 */
import type { Object3D } from 'three';
import { figure } from '../figure/figure.ts';
import { fruit } from '../props/food.ts';
import { jellyCube } from '../props/jellyCube.ts';
import { cloud } from '../props/outdoors.ts';
import { bolt } from '../props/shapes.ts';
import { book } from '../props/tools.ts';
import { face } from '../studio/face.ts';
import { glow, gloss, gold, matte, paint } from '../studio/paint.ts';
import type { Picture, Pictures } from '../studio/shot.ts';
import { ball, box, group, pill } from '../studio/solids.ts';

/**
 * The name is also the file name, so renaming an entry moves its picture. `size` follows the shape
 * of the overlay, and `height` is how far the camera stands above the middle.
 */
const thumbnail = (
  name: string,
  size: readonly [number, number],
  make: () => Object3D,
  height = 1.2,
): [string, Picture] => [
  name,
  {
    file: `src/overlays/thumbs/${name}.png`,
    size,
    draw: () => ({ things: [make()], fill: 0.97, view: { from: [0, height, 24], at: [0, 0, 0], lens: 16 } }),
  },
];

const NIGHT = paint('#2b2350', { lacquer: 0.6 });

/** A long glass bar that is filled to this share. */
function filledBar(width: number, share: number, colour: string, thickness = 0.3) {
  // The filling's left end stays a quarter of the thickness inside the bar for every share. With
  // width 8.6, share 0.72 and thickness 0.78, its length is 5.8 and its centre -1.2, so it runs
  // from -4.1 to 1.7. The share must be large enough for the length to stay positive.
  return group([
    pill(NIGHT, thickness, width, { turn: [0, 0, 90] }),
    pill(glow(gloss(colour), 0.15), thickness * 0.72, width * share - thickness * 0.5, {
      at: [(-width * (1 - share)) / 2, 0, thickness * 0.5],
      turn: [0, 0, 90],
    }),
  ]);
}

/**
 * Thumbnails of the overlays that belong to single games. They are drawn, because there is no page to take a
 * screenshot of.
 */
function lightningMeter() {
  // The cloud and the bolt stand in front of the bar and cover its two ends.
  return group([
    filledBar(8.6, 0.72, '#ffd21f', 0.78),
    cloud('storm', '#e9e4ff', { at: [-3.9, 0.1, 0.9], size: 0.92 }),
    bolt(gloss('#ffe14d'), { at: [3.9, 0, 1.2], size: 0.92, turn: [0, 0, -10] }),
  ]);
}

function angerMeter() {
  const head = group([ball(gloss('#ff3d3d'), 1.2)]);
  // The wider golden pill lies behind the green one and shows as its rim. The boxes are 1.3 wide
  // and 1.46 apart, which leaves gaps of 0.16. The last one ends at 2.63, before the head begins
  // at 3.2.
  return group([
    pill(gold('#e2a04c'), 0.86, 9, { at: [0.6, 0, -0.2], turn: [0, 0, 90] }),
    pill(matte('#1d6a50'), 0.7, 8.7, { at: [0.6, 0, 0], turn: [0, 0, 90] }),
    ...['#7ed63f', '#ffd21f', '#ffa51f', '#ff6a2a'].map((colour, i) =>
      box(glow(gloss(colour), 0.12), 1.3, 0.9, 0.5, { at: [-2.4 + i * 1.46, 0, 0.62], edgeRadius: 0.22 }),
    ),
    group([head, face(head, { mood: 'angry', size: 1.1, cheeks: '#ff8a6a' })], { at: [4.4, 0, 0.8] }),
  ]);
}

function principalsOffice() {
  // Built in layers from back to front: board, frame, figure, desk. The desk hides the figure's
  // legs. Its top is at -1.1 + 0.25 = -0.85, and the apple and the book have to move with it.
  return group([
    box(matte('#1d6a50'), 8.4, 5, 0.4, { at: [0, 1.5, -1.6], edgeRadius: 0.18 }),
    ...[-1, 1].map((side) =>
      box('#e29a4c', 8.9, 0.45, 0.7, { at: [0, 1.5 + side * 2.5, -1.5], edgeRadius: 0.18 }),
    ),
    ...[-1, 1].map((side) =>
      box('#e29a4c', 0.45, 5.4, 0.7, { at: [side * 4.2, 1.5, -1.5], edgeRadius: 0.18 }),
    ),
    figure(
      {
        colour: '#ffcfa8',
        head: 'tall',
        hair: 'quiff',
        hairColour: '#c9ced9',
        wears: 'glasses',
        wearsColour: '#2b2440',
        topColour: '#5a3f8f',
        sleeves: 'long',
        pose: 'hold',
        stance: { leftHand: [-1.3, 1.15, 0.9], rightHand: [1.25, 2.2, 0.6] },
        face: { mood: 'angry' },
      },
      { at: [0, -2.3, -0.3], size: 1.42 },
    ),
    box(gloss('#b5683a'), 7.8, 0.5, 2.2, { at: [0, -1.1, 1.2], edgeRadius: 0.2 }),
    box(gloss('#8f4c2a'), 7, 1.7, 1.8, { at: [0, -2, 1.1], edgeRadius: 0.2 }),
    fruit('apple', { at: [2.7, -0.35, 1.6], size: 0.62 }),
    book('#ff4d5e', { at: [-2.7, -0.62, 1.5], turn: [90, 0, 24], size: 0.85 }),
  ]);
}

function cubeLight() {
  // The left cube has the colour of the filling, so the light seems to belong to it. The opposite
  // turns make the cubes look towards each other.
  return group([
    filledBar(8.8, 0.6, '#8fe03f', 0.74),
    jellyCube('#8fe03f', { mood: 'glad' }, { at: [-4.1, 0, 0.9], size: 1.7, turn: [0, 12, 0] }),
    jellyCube('#a35cff', { mood: 'wow' }, { at: [4.1, 0, 0.9], size: 1.5, turn: [0, -12, 0] }),
  ]);
}

export const pictures: Pictures = Object.fromEntries([
  thumbnail('pixie-climb_light', [354, 88], lightningMeter),
  thumbnail('chalk-chaos_meter', [622, 148], angerMeter),
  thumbnail('chalk-chaos_office', [692, 452], principalsOffice),
  thumbnail('cube-meld_light', [360, 72], cubeLight),
]);
