/*
 * Builds two computers with their accessories, each as one group standing on a mat whose top is at
 * height 0.1. Small helpers draw the parts that recur, such as screens, mice and lines of text,
 * and the two exported functions arrange them. A screen scales its contents by its height, so that
 * positions and sizes inside it are shares of that height and not the units used on the mat.
 */
import type { Group } from 'three';
import { heart } from '../props/shapes.ts';
import { face } from '../studio/face.ts';
import { darker, gloss, glow, matte, metal } from '../studio/paint.ts';
import { ball, box, group, lathe, pill, ring, type Placement } from '../studio/solids.ts';

/**
 * The mat below each computer. All computers with their accessories are 3.1 wide and 1.6 deep, so that they
 * fit every desk.
 */
const createMat = (colour: string) =>
  box(matte(colour), 3.1, 0.1, 1.56, { at: [0, 0.05, 0], edgeRadius: 0.045 });

/**
 * The ball is centred on its placement, so at height 0.16 its lower part sinks into the mat and
 * only a flat dome shows.
 */
const createMouse = (colour: string, where: Placement) => group([ball(colour, [0.13, 0.12, 0.2])], where);

/**
 * The profile holds pairs of radius and height. It runs along the bottom, up the outside, across
 * the rim and down to 0.36, where it closes at the axis, so the mug looks filled to 0.1 below its
 * rim. The handle is a whole ring whose inner half disappears in the wall.
 */
const createMug = (colour: string, where: Placement) =>
  group(
    [
      lathe(
        gloss(colour),
        [
          [0, 0],
          [0.2, 0],
          [0.23, 0.05],
          [0.23, 0.46],
          [0.18, 0.46],
          [0.18, 0.36],
          [0, 0.36],
        ],
        { sides: 28 },
      ),
      ring(gloss(colour), 0.13, 0.045, { at: [0.25, 0.24, 0] }),
    ],
    where,
  );

/**
 * A lit screen with rounded corners. In the coordinates of its contents, z is 0 on the screen, and one unit
 * is the screen's height.
 */
const createScreen = (
  width: number,
  height: number,
  [frameColour, screenColour]: readonly [string, string],
  contents: readonly (Group | ReturnType<typeof box> | undefined)[],
  where: Placement,
): Group =>
  group(
    [
      box(gloss(frameColour), width, height, 0.14, { edgeRadius: 0.065 }),
      box(glow(screenColour, 0.55), width - 0.16, height - 0.16, 0.06, {
        at: [0, 0, 0.06],
        edgeRadius: 0.025,
      }),
      group(contents, { at: [0, 0, 0.09], size: height }),
    ],
    where,
  );

/**
 * Values are in the screen's own units: a length of 0.42 on a screen 1.12 high becomes 0.47. Since
 * x is the middle of the line, lines of different lengths need different x values to start at a
 * similar edge.
 */
const createTextLine = (colour: string, x: number, y: number, length: number) =>
  box(glow(colour, 0.7), length, 0.075, 0.04, { at: [x, y, 0], edgeRadius: 0.018 });

export const laptop = (): Group => {
  const body = '#fff3df';
  // The head exists before the screen because the face is made for this very object. Both then go
  // into one group, so that they move together.
  const host = group([ball('#ffb03a', [0.26, 0.26, 0.06])]);
  // The screen turns around its middle. With a height of 1.12 and a lean of 14 degrees, its lower
  // edge comes to about y 0.2 and z -0.38, which is where the body's back edge is. A new height or
  // lean needs a new position.
  return group([
    createMat('#4fb7a6'),
    box(body, 1.66, 0.1, 1.05, { at: [-0.2, 0.16, 0.12], edgeRadius: 0.045 }),
    box(matte('#7a6a9c'), 1.4, 0.04, 0.5, { at: [-0.2, 0.21, 0.02], edgeRadius: 0.018 }),
    box(matte('#e9d3b4'), 0.5, 0.03, 0.24, { at: [-0.2, 0.21, 0.46], edgeRadius: 0.012 }),
    createScreen(
      1.66,
      1.12,
      [body, '#4d5fe0'],
      [
        group([host, face(host, { mood: 'glad', size: 0.3, cheeks: false })], { at: [-0.24, 0.02, 0] }),
        createTextLine('#ffffff', 0.36, 0.2, 0.42),
        createTextLine('#ffd34d', 0.3, 0.04, 0.3),
        createTextLine('#ff8fc0', 0.36, -0.12, 0.42),
      ] as Group[],
      { at: [-0.2, 0.74, -0.52], turn: [-14, 0, 0] },
    ),
    createMouse('#ff7a66', { at: [0.92, 0.16, 0.4], turn: [0, -10, 0] }),
    createMug('#ff7a66', { at: [1.15, 0.1, -0.32], turn: [0, -35, 0] }),
  ]);
};

export const gamingComputer = (): Group => {
  const dark = '#43387e';
  // Keys are 0.2 wide in steps of 0.23. Five of them are centred on x -0.22, like the keyboard
  // below them, so another number of keys needs another start.
  const keys = ['#ff5f8a', '#ffb03a', '#5fe08a', '#3ee6d6', '#8a7bff'];
  // The foot's x must match that of its screen. The pole stands 0.08 behind the foot's origin, to
  // stay behind the screen.
  const foot = (where: Placement) =>
    group(
      [
        box(dark, 0.62, 0.07, 0.42, { at: [0, 0.13, 0], edgeRadius: 0.03 }),
        pill(dark, 0.07, 0.5, { at: [0, 0.32, -0.08] }),
      ],
      where,
    );
  const player = group([ball('#ffd34d', [0.2, 0.2, 0.06])]);
  // The fans' rings are centred at z 0.4, exactly on the front of the case's panel, so half of
  // their thickness stands out.
  return group([
    createMat('#8474d6'),
    foot({ at: [-0.2, 0, -0.42] }),
    createScreen(
      1.6,
      1.02,
      [dark, '#36c3e8'],
      [
        group([player, face(player, { mood: 'laugh', size: 0.24, cheeks: false })], { at: [-0.12, 0.08, 0] }),
        box(glow('#58d66f', 0.6), 1.36, 0.22, 0.04, { at: [0, -0.3, 0], edgeRadius: 0.018 }),
        box(glow('#ff7a4d', 0.6), 0.2, 0.2, 0.05, { at: [0.42, -0.1, 0], edgeRadius: 0.02 }),
      ] as Group[],
      { at: [-0.2, 0.95, -0.34], turn: [0, 6, 0] },
    ),
    foot({ at: [1.08, 0, -0.36] }),
    createScreen(
      0.78,
      1.12,
      [dark, '#7a4fe0'],
      [
        ...['#ffffff', '#ffd34d', '#ff8fc0', '#ffffff'].map((colour, i) =>
          createTextLine(colour, i % 2 ? 0.02 : -0.06, 0.3 - i * 0.16, i % 2 ? 0.4 : 0.28),
        ),
        group([heart(glow('#ff4d7b', 0.6), { size: 0.09 })], { at: [0.1, -0.33, 0] }),
      ] as Group[],
      { at: [1.08, 0.98, -0.28], turn: [0, -4, 0] },
    ),
    // The computer's case, with two lit fans.
    box(gloss(darker(dark, 0.2)), 0.46, 1.16, 1.1, { at: [-1.28, 0.68, -0.18], edgeRadius: 0.08 }),
    box(gloss('#5b4aa8'), 0.36, 1.02, 0.06, { at: [-1.28, 0.68, 0.37], edgeRadius: 0.025 }),
    ...[0.43, 0.9].map((y, i) =>
      ring(glow(i ? '#3ee6d6' : '#ff4fa0', 1), 0.125, 0.04, { at: [-1.28, y, 0.4] }),
    ),
    box(dark, 1.25, 0.09, 0.42, { at: [-0.22, 0.14, 0.46], edgeRadius: 0.04 }),
    ...keys.map((colour, i) =>
      box(glow(colour, 0.35), 0.2, 0.07, 0.32, { at: [-0.68 + i * 0.23, 0.19, 0.46], edgeRadius: 0.03 }),
    ),
    createMouse('#f4f0ff', { at: [0.75, 0.17, 0.5] }),
    pill(metal('#8f86c9'), 0.03, 0.1, { at: [0.75, 0.27, 0.43], turn: [90, 0, 0] }),
  ]);
};
