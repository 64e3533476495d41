/*
 * Composes a lake full of toy ducks, with a figure in a boat and a big ladle that scoops some of
 * them up. The lake and the raft return plain lists that the cover's two functions spread into
 * their things, while the ladle and the buoy are groups placed as one piece. The ladle, its ducks,
 * the boat and the figure's hands are lined up by typed numbers alone, so moving one of them means
 * adjusting the others.
 */
import { figure } from '../../figure/figure.ts';
import { duck } from '../../props/duck.ts';
import { hoop } from '../../props/hoop.ts';
import { cloud, hill, waves } from '../../props/outdoors.ts';
import { splash } from '../../props/puffs.ts';
import { withoutShadow } from '../../studio/mergeScene.ts';
import { createRandom } from '../../studio/random.ts';
import { gloss, metal, striped } from '../../studio/paint.ts';
import { ball, group, lathe, pill, type Point, tube } from '../../studio/solids.ts';
import { type Cover, TALL, WIDE } from '../Cover.ts';
import { heroes } from '../heroes.ts';
import { rowingBoat } from '../../props/rowingBoat.ts';

/**
 * Yellow is listed three times so that a random pick lands on it more often. The order matters
 * too: the ladle's ducks and the falling ducks read entries 2, 3 and 4, which gives one yellow,
 * one pink and one blue.
 */
export const COLOURS = ['#ffd91f', '#ffd91f', '#ffd91f', '#ff8ac4', '#5fc4ff'];
/**
 * The hills and clouds stand 28 to 34 units back and are wrapped so that they take no part in the
 * shadows.
 */
const lake = () => [
  waves('#1d9fdc', 50, 40, { at: [0, 0, -12] }),
  withoutShadow(hill('#6fcf7a', 12, 2.2, { at: [-12, -0.6, -32] })),
  withoutShadow(hill('#8fdc8a', 14, 2.8, { at: [11, -0.6, -34] })),
  withoutShadow(cloud('l1', '#ffffff', { at: [-6, 6, -28], size: 2 })),
  withoutShadow(cloud('l2', '#ffffff', { at: [10, 8, -30], size: 2 })),
];
/**
 * Spreads ducks from the near edge backwards in even steps, then shifts each a little. The width
 * is measured to either side of the middle, so 12 covers -12 to 12.
 */
const raft = (count: number, near: number, depth: number, width: number, seed: string) => {
  const random = createRandom(seed);
  return Array.from({ length: count }, (_, i) => {
    // Dividing by count means the last duck stops one step short of the full depth. With 46 ducks,
    // near 0 and depth 22, the steps are about 0.48 and the last one is at -21.5.
    const z = near - (i / count) * depth;
    // Ducks beyond -6 get no face. In the wide picture that leaves faces on the first 13 of 46.
    // The test uses z before the random shift, and a mood is drawn just for near ducks, so moving
    // the limit changes the draws for the ducks after it.
    return duck(random.pick(COLOURS), z > -6 ? { mood: random.pick(['happy', 'wow', 'glad']) } : false, {
      at: [random(-width, width), random(-0.15, 0.05), z + random(-0.4, 0.4)],
      turn: [random(-6, 6), random(-60, 60), random(-8, 8)],
      size: random(0.75, 1.05),
    });
  });
};
/** A ladle full of ducks. Its bowl is at the origin, and the end of its handle is `length` units away. */
export const ladle = (length: number, where: { at: Point; turn: Point; size: number }) =>
  group(
    [
      lathe(metal('#e6edf8'), [
        [0, -1],
        [0.75, -0.75],
        [1.15, -0.1],
        [1.25, 0.3],
        [1.12, 0.3],
        [0.95, -0.1],
        [0, -0.75],
      ]),
      tube(
        metal('#e6edf8'),
        [
          [1.1, 0.2, 0],
          [1.7, 0.9, 0],
          [2.3, 0.2, 0],
          [length, -2, 0],
        ],
        0.17,
      ),
      pill(gloss('#ff4b5c'), 0.27, 1.2, { at: [length - 0.3, -1.78, 0], turn: [0, 0, 57] }),
      ...(
        [
          [-0.5, 0, 0.2],
          [0.45, 0.05, 0.35],
          [0, 0.45, -0.25],
        ] as Point[]
      ).map((at, i) =>
        duck(COLOURS[i + 2], { mood: 'laugh' }, { at, turn: [0, i * 34 - 30, i * 8 - 8], size: 0.78 }),
      ),
    ],
    where,
  );
/**
 * The tilt of 10 belongs to the group, so the float, mast and lamp lean together.
 */
export const buoy = (at: Point) =>
  group(
    [
      hoop(striped(gloss('#ff4b3a'), '#ffffff', 'rays', 3), 0.6, 0.28),
      pill('#ff4b3a', 0.14, 1.6, { at: [0, 0.7, 0] }),
      ball('#ffe27a', 0.24, { at: [0, 1.5, 0] }),
    ],
    { at, turn: [0, 0, 10] },
  );

export const cover: Cover = {
  // The half turn sends the ladle's handle to the left: it ends near x = 2.9 - 5.2 * 0.98 = -2.2,
  // beside the figure at -2.1.
  landscape: () => ({
    view: { ...WIDE, from: [1.2, 2.4, 14], at: [-0.3, 2.2, 0], lens: 24 },
    things: [
      ...lake(),
      ...raft(46, 0, 22, 12, 'wide'),
      buoy([5.4, 0.1, -4]),
      rowingBoat({ at: [-1.9, 0.45, 0.9], turn: [0, -10, 3], size: 1.25 }),
      figure(
        {
          ...heroes.dot,
          pose: 'cheer',
          stance: { rightHand: [1.25, 1.6, 0.4], leftHand: [-0.2, 1.45, 0.95] },
          face: { mood: 'laugh' },
        },
        { at: [-2.1, 0.6, 0.8], turn: [0, 18, 5], size: 1.16 },
      ),
      ladle(5.2, { at: [2.9, 3.6, 1.2], turn: [0, 180, 0], size: 0.98 }),
      duck('#ff8ac4', { mood: 'wow' }, { at: [3, 0, 3.2], turn: [0, -30, 0], size: 1.3 }),
      duck('#ffd91f', { mood: 'happy' }, { at: [5, 0, 2], turn: [0, -50, 0], size: 1.25 }),
      duck('#ffd91f', { mood: 'glad' }, { at: [-5.3, 0, 2.6], turn: [0, 40, 0], size: 1.35 }),
      splash('l', '#bfefff', 0.8, { at: [3.1, 0.2, 1] }),
    ],
  }),
  // The three falling ducks roll by 40, -4 and -48, so each is caught at a different point of its
  // tumble.
  portrait: () => ({
    view: { ...TALL, from: [0, 5.6, 17] },
    things: [
      ...lake(),
      ...raft(34, -1, 22, 9, 'tall'),
      ladle(5.4, { at: [-0.9, 5.6, 0.8], turn: [0, 0, -34], size: 1.25 }),
      ...(
        [
          [-2.6, 4.6, 1.4],
          [0.2, 3.9, 1.8],
          [-1.3, 3.4, 1.2],
        ] as Point[]
      ).map((at, i) =>
        duck(COLOURS[i + 2], { mood: 'wow' }, { at, turn: [0, i * 30 - 30, 40 - i * 44], size: 0.85 }),
      ),
      rowingBoat({ at: [0.6, -0.15, 1.8], turn: [0, -16, -2], size: 1.1 }),
      figure(
        { ...heroes.dot, pose: 'cheer', face: { mood: 'wow', lookDirection: [-0.5, 1] } },
        { at: [0.6, 0.1, 1.8], turn: [0, -8, 0], size: 1.02 },
      ),
      duck('#ffd91f', { mood: 'glad' }, { at: [-2.2, -0.4, 3.4], turn: [0, 30, 0], size: 1.2 }),
    ],
  }),
};
