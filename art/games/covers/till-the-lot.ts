/*
 * Assembles a snowy cover scene in a wide and a tall layout that share their lighting, village
 * backdrop and falling flakes. The wide layout centres on a plough throwing up snow, the tall one
 * on a vehicle stuck in a high drift being dug out. Randomly placed snow takes its generator from
 * a string passed by the caller, so each drift or flurry has its own key. Ground level is y = -1.1
 * throughout, and objects that stand on the snow use that height.
 */
import { figure } from '../../figure/figure.ts';
import { ploughBlade, rideOnMachine } from '../../props/machines.ts';
import { house, mountain, tree } from '../../props/outdoors.ts';
import { puffs } from '../../props/puffs.ts';
import { penguinTraits } from '../../props/seaAnimals.ts';
import { car } from '../../props/things.ts';
import { withoutShadow } from '../../studio/mergeScene.ts';
import { createRandom } from '../../studio/random.ts';
import { face } from '../../studio/face.ts';
import { felt, gloss, glow, matte, metal } from '../../studio/paint.ts';
import { ball, box, group, pill, type Point } from '../../studio/solids.ts';
import { type Cover, TALL, WIDE } from '../Cover.ts';
import { heroes } from '../heroes.ts';

/**
 * The assertion on the sun direction is needed because an array in a plain object literal would
 * widen to number[], which does not fit a three-part point.
 */
export const light = {
  sun: [0.5, 0.8, 0.9] as Point,
  sunColour: '#ffe4d8',
  sky: '#d8d4ff',
  ground: '#b8c4ff',
  rim: '#ff9ac8',
};
/**
 * Here width is half the spread, since x runs from -width to width, while height is the upper
 * limit of y. The shadow is dropped for the whole group at once, so 70 floating balls do not
 * speckle the ground.
 */
const flakes = (seed: string, width: number, height: number) => {
  const random = createRandom(seed);
  return withoutShadow(
    group(
      Array.from({ length: 70 }, () =>
        ball(glow('#ffffff', 0.35), random(0.05, 0.13), {
          at: [random(-width, width), random(-1, height), random(-6, 4)],
        }),
      ),
    ),
  );
};
/**
 * The ground slab is 1 thick and centred at -1.6, which puts its surface at -1.1, where houses and
 * trees stand. Mountains alternate between size 2.6 at z = -24 and size 3.3 at z = -27, so the
 * ridge is uneven. The zero defaults for x and z only satisfy the type of a destructured number
 * array.
 */
export const snowyVillage = () => [
  box(matte('#f3f7ff'), 60, 1, 50, { at: [0, -1.6, -14] }),
  ...[-11, -3, 6, 13].map((x, i) =>
    withoutShadow(mountain('#7a7ae0', { at: [x, -2, -24 - (i % 2) * 3], size: 2.6 + (i % 2) * 0.7 })),
  ),
  ...[
    [-6.4, -9],
    [-2, -11],
    [6.6, -9],
  ].map(([x = 0, z = 0], i) =>
    group(
      [
        house(i % 2 ? '#ffb8a0' : '#ffd9a8', '#ffffff'),
        ball(felt('#ffffff'), [1.1, 0.4, 1], { at: [0, 2.1, 0] }),
      ],
      { at: [x, -1.1, z], size: 1.35 },
    ),
  ),
  tree('pine', '#4f9fa8', { at: [3.4, -1.1, -9], size: 1.3 }),
  tree('pine', '#4f9fa8', { at: [-9, -1.1, -8], size: 1.5 }),
];
/**
 * Multiplying two random numbers for the height crowds the balls towards the bottom, so the pile
 * is dense at its foot and thin on top. With height 4.6 a ball can reach 4.6, but the average is
 * about 0.5 * 0.7 * 4.6 = 1.6. Each ball draws its radius, x, two factors for y and then z. Adding
 * or reordering a draw therefore rearranges the balls that follow.
 */
export const snowdrift = (seed: string, at: Point, width: number, height: number) => {
  const random = createRandom(seed);
  return group(
    Array.from({ length: 16 }, () =>
      ball(felt('#ffffff'), random(0.6, 1.15), {
        at: [random(-width, width), random(0, height) * random(0.4, 1), random(-0.7, 0.7)],
      }),
    ),
    { at },
  );
};
/**
 * Built once when the module loads, unlike the rest of the scene, so repeated calls of the wide
 * layout reuse this one model. Its place, turn and scale are given on a group around it.
 */
export const snowPlough = rideOnMachine(
  '#14b3a8',
  ploughBlade('#ff8a1f', 4, { at: [0, 0, 1.5] }),
  figure({ ...heroes.sven, pose: 'wave', face: { eyes: 'wide', mouth: 'none', eyesCentre: [0, -0.06] } }),
);

export const cover: Cover = {
  // The plough, the road and the spray must agree by hand: the road is turned 32 degrees and the
  // plough 36, and the puffs start to the right of the machine and travel up and right towards the
  // tumbling penguin.
  landscape: () => ({
    view: { ...WIDE, from: [0.6, 2.4, 14], at: [0, 2.1, 0], lens: 24 },
    light,
    things: [
      ...snowyVillage(),
      flakes('a', 8, 6.5),
      box(matte('#6a6f9a'), 7, 0.08, 9, { at: [-3.4, -1.05, -3], turn: [0, 32, 0] }),
      group([snowPlough], { at: [-1.1, -1.05, -0.2], turn: [0, 36, 0], size: 1.28 }),
      puffs('wave', '#ffffff', [0, -0.2, 0], [3.4, 3.4, -0.4], 22, { at: [1.6, -0.7, 1.4], size: 1.05 }),
      snowdrift('d', [4, -1.2, 1.6], 2.2, 1.4),
      figure(
        { ...penguinTraits, pose: 'fall', face: { mood: 'wow' } },
        { at: [3.3, 2.1, 1.9], turn: [0, -14, 28], size: 0.72 },
      ),
    ],
  }),
  // The drift is layered from three overlapping piles at different depths, with a small cap at y =
  // 6.2 above the stuck vehicle. The shovel is modelled upright, blade at the top and knob at
  // -1.5, then tipped by -50 degrees as one group.
  portrait: () => {
    // Kept in a variable because it is used twice, as the visible object and as the body that the
    // face is fitted to. The quarter turn sits in its own inner group, so the outer group can tilt
    // and scale vehicle and face together.
    const buried = group([car('#ff4b5c', 'van')], { turn: [0, -90, 0] });
    return {
      view: TALL,
      light,
      things: [
        ...snowyVillage(),
        flakes('b', 4, 8),
        snowdrift('wall', [0.6, 0.2, -1.8], 3.6, 4.6),
        snowdrift('wall2', [1.3, -0.8, -1.2], 3, 3.4),
        snowdrift('wall3', [-2, -1, -1.4], 1.6, 2),
        group(
          [
            buried,
            face(buried, {
              eyes: 'wide',
              mouth: 'wavy',
              eyesCentre: [0, 1.5],
              size: 0.9,
              cheeks: '#ffb0b0',
              lookDirection: [-0.6, -1],
            }),
          ],
          { at: [1.5, 3.3, 0.5], turn: [0, -12, 6], size: 1.2 },
        ),
        snowdrift('cap', [1.7, 6.2, -0.8], 1.2, 0.4),
        figure(
          {
            ...heroes.sven,
            pose: 'throw',
            stance: { leftHand: [0.5, 1.4, 0.95], rightHand: [1.25, 1.9, 0.6], bodyTurn: [0, 0, -8] },
            face: { mood: 'wow', mouth: 'none', lookDirection: [1, 0.4] },
          },
          { at: [-1.3, -1.1, 1.7], turn: [0, 8, 0], size: 1.2 },
        ),
        group(
          [
            pill(matte('#d99a5a'), 0.12, 3, { at: [0, 0, 0] }),
            box(gloss('#ff8a1f'), 1.5, 1.2, 0.3, { at: [0, 2, 0.1], turn: [-14, 0, 0], edgeRadius: 0.12 }),
            ball(felt('#ffffff'), [0.85, 0.7, 0.6], { at: [0, 2.4, 0.3] }),
            ball(metal(), 0.17, { at: [0, -1.5, 0] }),
          ],
          { at: [0.5, 1.1, 2.7], turn: [0, 0, -50], size: 0.75 },
        ),
        figure(
          { ...penguinTraits, pose: 'cheer', face: { mood: 'glad' } },
          { at: [2.3, -1.1, 2.2], turn: [0, -20, 0], size: 0.72 },
        ),
      ],
    };
  },
};
