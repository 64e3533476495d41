/*
 * Builds two party scenes around a DJ behind a desk of toy bricks, with a brick wall, light beams,
 * a mirror ball, guests and confetti. One list of colours feeds the wall, the beams, the desk and
 * the confetti, so the set stays in one palette. The layouts share the lighting and the builders,
 * and choose their guests from a common list by index. Random choices come from a generator
 * created with a fixed name, which belongs to the wall being built.
 */
import { type FigureTraits, figure } from '../../figure/figure.ts';
import { mirrorBall } from '../../props/mirrorBall.ts';
import { confetti } from '../../props/things.ts';
import { toyBrick } from '../../props/toyBrick.ts';
import { withoutShadow } from '../../studio/mergeScene.ts';
import { createRandom } from '../../studio/random.ts';
import { glass, gloss, glow, lighter, paint } from '../../studio/paint.ts';
import { ball, box, group, type Point, post, ring } from '../../studio/solids.ts';
import { type Cover, TALL, WIDE } from '../Cover.ts';
import { heroes } from '../heroes.ts';

/**
 * The order matters: the beams take the first four colours, and the desk reaches all five by
 * index.
 */
const COLOURS = ['#ff4fa0', '#ffd23f', '#2fd0e0', '#7a3ff2', '#ff8a3d'];
export const light = {
  sun: [0.2, 0.9, 1] as Point,
  sunColour: '#ffe0f0',
  sunPower: 1.9,
  sky: '#ff9ad8',
  ground: '#ffb04a',
  skyPower: 0.8,
  rim: '#2fd0e0',
  rimPower: 2.4,
};
/**
 * Bricks are numbered row by row from the bottom, with i % columns as the column and the whole
 * part of i / columns as the row. Odd rows are shifted by half a step, 0.775, so the joints do not
 * line up. With 12 columns the first row runs from x -8.91 to 8.14 and the second from -8.14 to
 * 8.91, which keeps the wall centred as a whole.
 */
export const toyBrickWall = (columns: number, rows: number, at: Point) => {
  // The number of columns is part of the seed, so the two covers get walls with their own colour
  // sequences. A change of width therefore reshuffles the colours too.
  const random = createRandom(`wall${columns}`);
  return group(
    Array.from({ length: columns * rows }, (_, i) =>
      toyBrick(random.pick(COLOURS), [
        ((i % columns) - columns / 2 + (Math.floor(i / columns) % 2 ? 0.75 : 0.25)) * 1.55,
        0.4 + Math.floor(i / columns) * 0.84,
        0,
      ]),
    ),
    { at },
  );
};
/**
 * The tilt grows with the distance from the middle and has the opposite sign to x: -5 gives 15
 * degrees and 5 gives -15. The beams thus fan outwards at the top.
 */
export const lightBeams = () =>
  [-5, -2.4, 2.4, 5].map((x, i) =>
    withoutShadow(
      post(glass(COLOURS[i] ?? '#ffffff', 0.28), 1.3, 0.1, 12, { at: [x, -3, -5.5], turn: [0, 0, x * -3] }),
    ),
  );
/**
 * The covers pick guests by position, so add new ones at the end; inserting or reordering would
 * swap characters in both layouts. The const assertion lets the compiler know that each index
 * exists, while satisfies still checks every entry against FigureTraits.
 */
export const partyGuests = [
  {
    colour: '#ff9a3d',
    ears: 'cat',
    snout: 'cat',
    bellyColour: '#fff0d8',
    pose: 'cheer',
    face: { mood: 'laugh' },
  },
  {
    hair: 'mohawk',
    hairColour: '#2fd0e0',
    topColour: '#ffd23f',
    legColour: '#7a3ff2',
    pose: 'jump',
    face: { mood: 'glad' },
  },
  { colour: '#8fd14f', ears: 'frog', bellyColour: '#e9f7c8', pose: 'wave', face: { mood: 'happy' } },
  {
    hair: 'buns',
    hairColour: '#ff4fa0',
    topColour: '#2fd0e0',
    dress: 'skirt',
    dressColour: '#2fd0e0',
    pose: 'cheer',
    face: { mood: 'laugh' },
  },
  {
    colour: '#8bd3ff',
    head: 'box',
    ears: 'antenna',
    innerEarColour: '#ff4d6d',
    body: 'box',
    pose: 'hug',
    face: { mood: 'wow' },
  },
] as const satisfies readonly FigureTraits[];
/**
 * The lower bricks take colours 0, 1, 2 and the upper ones 2, 3, 4, so no brick sits on one of its
 * own colour. The 5 is the length of COLOURS and must follow it. The table top ends at 1.9 + 0.15
 * = 2.05, the height at which the turntables are placed.
 */
export const djDesk = (at: Point) =>
  group(
    [
      ...[0, 1].flatMap((row) =>
        [-1.5, 0, 1.5].map((x, i) =>
          toyBrick(COLOURS[(i + row * 2) % 5] ?? '', [x + row * 0.1, 0.45 + row * 0.84, 0], [1.45, 0.8, 1.3]),
        ),
      ),
      box(paint('#2b2440'), 4.8, 0.3, 1.7, { at: [0, 1.9, 0], edgeRadius: 0.12 }),
      ...[-1.4, 1.4].flatMap((x) => [
        post('#1c1630', 0.62, 0.62, 0.14, { at: [x, 2.05, 0.1] }),
        ring(glow('#ff4fa0', 0.5), 0.4, 0.04, { at: [x, 2.21, 0.1], turn: [90, 0, 0] }),
        post(glow('#ffd23f', 0.4), 0.16, 0.16, 0.1, { at: [x, 2.18, 0.1] }),
      ]),
    ],
    { at },
  );

export const cover: Cover = {
  // The DJ stands at z -1, behind the desk at z 0, so the desk covers the lower body. Moving the
  // desk means moving the figure as well.
  landscape: () => ({
    view: { ...WIDE, at: [0.2, 2.7, 0], lens: 23 },
    light,
    things: [
      ...lightBeams(),
      box(gloss('#ffb83a'), 40, 1, 20, { at: [0, -1.6, 0] }),
      toyBrickWall(12, 4, [0, -1.1, -4]),
      mirrorBall(4, { at: [3.1, 4.6, -1.4], size: 1.05 }),
      djDesk([-0.3, -0.4, 0]),
      figure(
        {
          ...heroes.dott,
          pose: 'cheer',
          stance: { leftHand: [-0.75, 1.4, 0.95], rightHand: [1.1, 2.3, 0.2] },
          face: { mood: 'laugh' },
        },
        { at: [-0.3, 0.15, -1], size: 1.38 },
      ),
      figure(partyGuests[0], { at: [-4.4, -1.6, 1.8], turn: [0, 24, 0], size: 1.02 }),
      figure(partyGuests[1], { at: [3.9, -1.4, 1.8], turn: [0, -26, 0], size: 1.02 }),
      figure(partyGuests[3], { at: [5.8, -1.1, -0.4], turn: [0, -30, 0], size: 0.9 }),
      figure(partyGuests[2], { at: [-6, -1.1, -0.6], turn: [0, 30, 0], size: 0.9 }),
      confetti('b', 60, [6, 3, 2], COLOURS, { at: [0, 3.4, 1] }),
    ],
  }),
  // Each side gets two loudspeakers, one above the other. They are 2.2 high and 2.25 apart, which
  // leaves a narrow gap of 0.05. The desk is raised to y 1.2 here, and the DJ with it, to leave
  // room for the guests in front.
  portrait: () => ({
    view: TALL,
    light,
    things: [
      ...lightBeams(),
      box(gloss('#ffb83a'), 40, 1, 20, { at: [0, -1.6, 0] }),
      toyBrickWall(7, 9, [0, -1.1, -4]),
      ...[-1, 1].flatMap((side) =>
        [0, 1].map((row) =>
          group(
            [
              box(paint('#2b2440'), 1.7, 2.2, 1.3, { edgeRadius: 0.2 }),
              ball(lighter('#2b2440', 0.25), [0.6, 0.6, 0.2], { at: [0, -0.35, 0.6] }),
              ball(glow('#ff4fa0', 0.6), [0.24, 0.24, 0.1], { at: [0, -0.35, 0.78] }),
              ball(lighter('#2b2440', 0.25), [0.3, 0.3, 0.14], { at: [0, 0.62, 0.6] }),
            ],
            { at: [side * 2.5, 0.1 + row * 2.25, -1.4] },
          ),
        ),
      ),
      djDesk([0, 1.2, -0.6]),
      figure({ ...heroes.dott, pose: 'cheer', face: { mood: 'glad' } }, { at: [0, 2.1, -1.5], size: 1.2 }),
      mirrorBall(4, { at: [-1.9, 7, -1], size: 0.85 }),
      figure(partyGuests[0], { at: [-1.9, -1.7, 2.2], turn: [0, 14, 0], size: 0.92 }),
      figure(partyGuests[4], { at: [0.1, -1.9, 2.8], size: 0.9 }),
      figure(partyGuests[3], { at: [2, -1.7, 2.2], turn: [0, -16, 0], size: 0.92 }),
      confetti('c', 50, [3.2, 4, 2], COLOURS, { at: [0, 4, 1] }),
    ],
  }),
};
