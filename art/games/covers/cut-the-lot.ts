/*
 * Builds the wide and tall cover scenes of a rider mowing through house-high grass, with a goat
 * beside him. `cover` holds two functions, so each scene is made when it is asked for, while the
 * mower deck is made once on loading and goes into both. The helpers that return lists are spread
 * into `things`, and those that return one object are placed directly. Scattered items draw from a
 * random source made from a text seed, so each layer of grass or clippings has a letter of its
 * own.
 */
import { figure } from '../../figure/figure.ts';
import { rideOnMachine } from '../../props/machines.ts';
import { cloud, house } from '../../props/outdoors.ts';
import { withoutShadow } from '../../studio/mergeScene.ts';
import { createRandom } from '../../studio/random.ts';
import { felt, gloss, matte, metal } from '../../studio/paint.ts';
import { ball, box, group, type Point, tube } from '../../studio/solids.ts';
import { heroes } from '../heroes.ts';
import { type Cover, TALL, WIDE } from '../Cover.ts';

const GREENS = ['#4fc02f', '#3fa82a', '#6fd640', '#8fe455'];
/**
 * Blades of grass as high as a house, which bend to one side. `grows` returns whether grass grows at a place.
 */
const tallGrass = (
  seed: string,
  count: number,
  width: number,
  near: number,
  depth: number,
  height: readonly [number, number],
  grows: (x: number, z: number) => boolean,
) => {
  // The order of the draws below decides where blades land. A refused blade uses its first four
  // draws but not the colour or the tip, so a change to `grows` also moves the blades that come
  // after it.
  const random = createRandom(seed);
  return Array.from({ length: count }, () => {
    // Depth counts backwards from `near`. With near 3.4 and depth 8, z runs from 3.4 down to -4.6.
    const [x, z, tall, lean] = [
      random(-width, width),
      near - random(0, depth),
      random(...height),
      random(-1.1, 1.1),
    ];
    // The middle point takes only a fifth of the lean at 60% of the height, so a blade bends
    // mostly near its top. With `tall` 5 and `lean` 1, it starts at y -1.2, has shifted 0.2 at y
    // 1.8 and 1 at y 3.8. Refused places give undefined and are filtered out, so `count` is the
    // number of tries, not of blades.
    return grows(x, z)
      ? tube(
          matte(random.pick(GREENS)),
          [
            [x, -1.2, z],
            [x + lean * 0.2, -1.2 + tall * 0.6, z],
            [x + lean, -1.2 + tall, z + random(-0.2, 0.5)],
          ],
          [0.2, 0.24, 0.03],
          { flat: 0.35 },
        )
      : undefined;
  }).filter((blade) => blade !== undefined);
};
export const mowerDeck = group([
  box(gloss('#ffe23f'), 2.9, 0.5, 1.5, { at: [0, 0.42, 2], edgeRadius: 0.22 }),
  ...[-1, 0, 1].map((x) =>
    box(metal(), 0.8, 0.1, 0.3, { at: [x, 0.16, 2.75], turn: [0, x * 30, 0], edgeRadius: 0.04 }),
  ),
]);
/**
 * The drift is larger upwards than downwards. A spread of 1.7 gives offsets in y from -0.61 to
 * 1.02, while z stays within 1 of `at` whatever the spread.
 */
const clippings = (seed: string, at: Point, spread: number) => {
  const random = createRandom(seed);
  return Array.from({ length: 34 }, () =>
    ball(random.pick(GREENS), [0.05, 0.22, 0.04], {
      at: [at[0] + random(-spread, spread), at[1] + random(-0.6, 1) * spread * 0.6, at[2] + random(-1, 1)],
      turn: [random(0, 180), random(0, 180), random(0, 180)],
    }),
  );
};
export const goat = (where: { at: Point; turn: Point; size: number }) =>
  figure(
    {
      colour: felt('#f4eee4'),
      ears: 'horns',
      snout: 'cow',
      snoutColour: '#e8c8b8',
      bellyColour: felt('#ffffff'),
      pose: 'hold',
      face: { mood: 'happy' },
      extraObjects: [
        tube(
          '#4fc02f',
          [
            [0, 1.75, 1.1],
            [0.5, 1.9, 1.4],
            [1, 1.7, 1.5],
          ],
          0.07,
        ),
        ...[-1, 1].map((side) =>
          ball(felt('#e4d8c8'), [0.42, 0.16, 0.12], { at: [side * 1.15, 2.35, 0], turn: [0, 0, side * -24] }),
        ),
      ],
    },
    where,
  );
/**
 * Things here stand at y -1.1, and the stripes lie just above that at -1.08. The stripes are 1.2
 * apart and 1.2 wide, so they meet without gaps; change both numbers together.
 */
const garden = () => [
  box(matte('#7fdc4f'), 60, 1, 50, { at: [0, -1.6, -12] }),
  house('#7ab8ff', '#ff5a4a', { at: [-4.2, -1.1, -11], size: 2.5 }),
  withoutShadow(cloud('c1', '#ffffff', { at: [5, 6, -20], size: 2 })),
  withoutShadow(cloud('c2', '#ffffff', { at: [-8, 7.4, -21], size: 1.6 })),
  ...Array.from({ length: 6 }, (_, i) =>
    box(matte(i % 2 ? '#8fe45f' : '#74d046'), 1.2, 0.06, 20, {
      at: [i * 1.2 - 3, -1.08, -6],
      turn: [0, -14, 0],
    }),
  ),
];

export const cover: Cover = {
  // The condition of layer 'a' keeps a clearing for the machine. Its right edge slants with depth,
  // from x 1.56 at z 3.4 to x 2.36 at z -4.6. On the left, grass needs z below 2, which keeps it
  // from growing far in front of the goat.
  landscape: () => ({
    view: { ...WIDE, from: [1.4, 1.6, 14], at: [-0.3, 1.9, 0], lens: 23 },
    things: [
      ...garden(),
      ...tallGrass('a', 190, 7.6, 3.4, 8, [3, 5.6], (x, z) => x > 1.9 - z * 0.1 || (x < -5 && z < 2)),
      ...tallGrass('b', 30, 7, 4.6, 1, [0.6, 1.3], (x) => x > 0.6),
      rideOnMachine(
        '#ff3f3f',
        mowerDeck,
        figure({ ...heroes.gus, pose: 'cheer', face: { mood: 'laugh', mouth: 'none' } }),
        {
          at: [-1.2, -1.05, 0.4],
          turn: [-6, 34, 4],
          size: 1.26,
        },
      ),
      ...clippings('c', [1.6, 1.4, 2], 1.7),
      goat({ at: [-4.9, -1.1, 0.6], turn: [0, 30, 0], size: 0.88 }),
    ],
  }),
  // Three layers give depth: 'd' stands behind the rider, 'e' leaves a lane 3.8 wide around him,
  // and 'f' is a short fringe in front, at z 3 to 3.8.
  portrait: () => ({
    view: TALL,
    things: [
      ...garden(),
      ...tallGrass('d', 120, 4, -0.8, 5, [6, 9], () => true),
      ...tallGrass('e', 60, 3.9, 2.6, 2.6, [3.4, 6.4], (x) => Math.abs(x) > 1.9),
      ...tallGrass('f', 34, 3.4, 3.8, 0.8, [0.8, 1.8], () => true),
      rideOnMachine(
        '#ff3f3f',
        mowerDeck,
        figure({ ...heroes.gus, pose: 'cheer', face: { mood: 'wow', mouth: 'none', lookDirection: [0, 1] } }),
        { at: [0, -0.2, 0.6], turn: [-12, -8, -3], size: 1.22 },
      ),
      ...clippings('g', [0, 1.2, 2.8], 1.8),
      goat({ at: [2.1, -1.5, 2.6], turn: [0, -24, 0], size: 0.8 }),
    ],
  }),
};
