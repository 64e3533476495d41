/*
 * Creates a farmyard cover about stolen eggs, with a chase in the wide layout and a climb to a
 * raised henhouse in the tall one. One egg shape is used both loose in the air and inside the
 * nest, so a change to its outline shows everywhere. Hen, nest and henhouse are built around their
 * own origin and then placed as a whole. The backdrop puts the grass surface at y = -1.1, the
 * height used for things standing on it.
 */
import { figure } from '../../figure/figure.ts';
import { cloud, fence, tree } from '../../props/outdoors.ts';
import { heap, puffs } from '../../props/puffs.ts';
import { crate } from '../../props/things.ts';
import { withoutShadow } from '../../studio/mergeScene.ts';
import { felt, matte, paint } from '../../studio/paint.ts';
import { ball, box, group, lathe, type Point, post, ring } from '../../studio/solids.ts';
import { heroes } from '../heroes.ts';
import { type Cover, TALL, WIDE } from '../Cover.ts';

/**
 * The outline lists radius and height pairs from bottom to top and is spun around the vertical
 * axis. It begins and ends at radius 0, which closes the shell, and it is widest below the middle,
 * so the pointed end is up. The single angle tilts the egg sideways and adds 30 percent of it
 * towards or away from the viewer: 24 degrees gives 7.2 about x.
 */
export const tiltedEgg = (at: Point, turn = 0, size = 1, colour = '#fff4e0') =>
  lathe(
    paint(colour),
    [
      [0, -0.5],
      [0.3, -0.42],
      [0.42, -0.08],
      [0.32, 0.32],
      [0.14, 0.54],
      [0, 0.58],
    ],
    { at, turn: [turn * 0.3, 0, turn], size },
  );
export const angryHen = (where: { at: Point; turn: Point; size: number }) => {
  // Three flattened balls run front to back over the head, the outer two about 0.1 lower than the
  // middle one to form an arch.
  const comb = group(
    [-0.26, 0, 0.26].map((z) => ball('#ff3b47', [0.12, 0.24, 0.2], { at: [0, 3.2 - Math.abs(z) * 0.4, z] })),
  );
  // The comb goes in as an extra object, in the figure's own coordinates, so it needs no placement
  // of its own when the hen is moved, turned or scaled.
  return figure(
    {
      colour: felt('#c4703a'),
      snout: 'beak',
      snoutColour: '#ffc21f',
      body: 'round',
      bellyColour: felt('#e8a86a'),
      wings: 'bird',
      wingColour: felt('#a85a2c'),
      pose: 'run',
      face: { mood: 'angry', mouth: 'none' },
      extraObjects: [comb],
    },
    where,
  );
};
/**
 * Three rings laid flat widen from radius 1.05 to 1.21 as they rise, which makes a bowl, and the
 * eggs are lifted 0.45 to lie inside it. The count is part of the heap's key, so nests of 12 and
 * 14 do not share one. Every fourth egg, starting with the first, is darker: four of 14.
 */
export const nestWithEggs = (at: Point, size: number, eggCount: number) =>
  group(
    [
      ...[0, 0.24, 0.44].map((y, i) =>
        ring(felt(i % 2 ? '#e0b050' : '#c99538'), 1.05 + i * 0.08, 0.26, { at: [0, y, 0], turn: [90, 0, 0] }),
      ),
      heap(`nest${eggCount}`, eggCount, 0.85, 0.9, (spot, i, turn) =>
        tiltedEgg([spot[0], spot[1] + 0.45, spot[2]], turn, 0.95, i % 4 ? '#fff4e0' : '#ffd9b8'),
      ),
    ],
    { at, size },
  );
/**
 * The legs are 1.2 tall and the body starts at 1.1, so they overlap and no gap shows. The two roof
 * panels tilt 34 degrees in opposite directions and meet over the middle. Trim and doorway sit at
 * z = 1.1, the front face of the body, so a deeper body would swallow them.
 */
export const henhouse = (at: Point, size: number, turn = 0) =>
  group(
    [
      ...[-1, 1].flatMap((x) =>
        [-1, 1].map((z) => post(matte('#8a5a3a'), 0.14, 0.12, 1.2, { at: [x * 1.1, 0, z * 0.7] })),
      ),
      box(matte('#d9443f'), 3, 2, 2.2, { at: [0, 2.1, 0], edgeRadius: 0.16 }),
      ...[-0.9, 0, 0.9].map((x) => box('#fff0dc', 0.1, 1.9, 0.1, { at: [x + 0.45, 2.1, 1.1] })),
      ball('#4a2230', [0.5, 0.62, 0.1], { at: [-0.45, 2, 1.1] }),
      ...[-1, 1].map((side) =>
        box('#fff0dc', 2.3, 0.26, 2.8, {
          at: [side * 0.9, 3.55, 0],
          turn: [0, 0, side * -34],
          edgeRadius: 0.1,
        }),
      ),
    ],
    { at, size, turn: [0, turn, 0] },
  );
/**
 * Two wide flattened balls with centres below the grass show only their tops, which read as
 * distant hills. They and the clouds cast no shadow.
 */
const farm = () => [
  box(matte('#6fc04a'), 50, 1, 40, { at: [0, -1.6, -10] }),
  withoutShadow(ball(matte('#8fd662'), [14, 4, 5], { at: [-8, -2.6, -26] })),
  withoutShadow(ball(matte('#a5e07a'), [15, 3.4, 5], { at: [9, -2.6, -28] })),
  withoutShadow(cloud('g1', '#ffffff', { at: [-5, 6, -24], size: 1.9 })),
  withoutShadow(cloud('g2', '#ffffff', { at: [8, 4.6, -24], size: 1.6 })),
];

export const cover: Cover = {
  // The nest is a separate object set in front of the runner, and his hands are posed to reach
  // forward to it. Moving or turning him does not take the nest or the loose eggs along.
  landscape: () => ({
    view: { ...WIDE, at: [0.3, 2.2, 0], lens: 24 },
    things: [
      ...farm(),
      henhouse([-4.2, -1.1, -5], 1.3, 16),
      fence(9, '#ffffff', { at: [4, -1.1, -4.4], size: 1.2 }),
      tree('apple', '#4fae4a', { at: [6, -1.1, -6], size: 1.4 }),
      figure(
        {
          ...heroes.baron,
          pose: 'run',
          stance: { leftHand: [-1.15, 1.5, 0.8], rightHand: [1.15, 1.5, 0.8], bodyTurn: [10, 0, 0] },
          face: {
            mood: 'glad',
            eyes: 'dots',
            mouth: 'none',
            eyeSize: 1.15,
            lookDirection: [-0.6, 0],
            eyesCentre: [0, 0.24],
          },
        },
        { at: [1.3, -1, 0.9], turn: [0, 34, 0], size: 1.36 },
      ),
      nestWithEggs([2.3, -0.15, 2.2], 0.92, 14),
      angryHen({ at: [-3, -1, 0.4], turn: [0, 52, 0], size: 0.98 }),
      tiltedEgg([0.2, 3.9, 1.6], 24, 0.85),
      tiltedEgg([-0.8, 2.9, 1.8], -40, 0.8),
      tiltedEgg([4.6, -0.7, 2.4], 70, 0.9),
      puffs('g', '#eaffd0', [0, 0, 0], [-1.6, 0.3, 0], 6, { at: [-0.2, -0.9, 1.4], size: 0.6 }),
    ],
  }),
  // The crates are stacked by hand: the lower one stands at -1.1, the upper at 0.42 and the hero
  // at 1.65. Resizing one means shifting whatever is above it. The henhouse, its supporting post
  // and the nest in front of it likewise have separate positions that must move together.
  portrait: () => ({
    view: TALL,
    things: [
      ...farm(),
      fence(9, '#ffffff', { at: [0, -1.1, -4.4], size: 1.2 }),
      post(matte('#a8703f'), 0.42, 0.36, 5.4, { at: [2, -1.2, -0.6] }),
      henhouse([1.9, 3.6, -1], 0.92, -18),
      nestWithEggs([1.05, 4.5, 1], 0.7, 12),
      crate('#d99a55', { at: [-1.5, -1.1, 0.8], size: 1.5, turn: [0, 12, 0] }),
      crate('#c98a45', { at: [-1.2, 0.42, 0.7], size: 1.2, turn: [0, -16, 0] }),
      figure(
        {
          ...heroes.baron,
          pose: 'fly',
          stance: {
            rightHand: [1.15, 2.4, 0.7],
            leftHand: [-1.2, 1.7, 0.4],
            leftFoot: [-0.5, 0.5, 0.6],
            rightFoot: [0.3, 0, 0],
            headTurn: [-8, 0, 6],
          },
          face: {
            mood: 'glad',
            eyes: 'dots',
            mouth: 'none',
            eyeSize: 1.15,
            lookDirection: [0.6, 0.4],
            eyesCentre: [0, 0.24],
          },
        },
        { at: [-1.1, 1.65, 0.9], turn: [0, 4, -8], size: 1.28 },
      ),
      tiltedEgg([-1.5, 6.5, 1.1], 14, 1),
      tiltedEgg([-1.25, 7.3, 1.1], -20, 0.85),
      tiltedEgg([1, 0.9, 2], -50, 1),
      tiltedEgg([1.9, -0.7, 2.6], 80, 1.1, '#ffd9b8'),
    ],
  }),
};
