/*
 * Sets a combine harvester in a wheat field, with pumpkins near it. `wheat` walks a grid and asks
 * a test given by the layout where ears may grow, which is how each layout cuts its own bare path
 * for the machine. Path and harvester are placed separately and have to be kept in line by hand.
 * The driver is one figure, built on import and used in both layouts.
 */
import { figure } from '../../figure/figure.ts';
import { combineHarvester } from '../../props/machines.ts';
import { cloud, sun } from '../../props/outdoors.ts';
import { withoutShadow } from '../../studio/mergeScene.ts';
import { createRandom } from '../../studio/random.ts';
import { felt, matte } from '../../studio/paint.ts';
import { ball, box, group, pill, type Point, post } from '../../studio/solids.ts';
import { type Cover, WIDE } from '../Cover.ts';
import { heroes } from '../heroes.ts';
import { pumpkin } from '../../props/pumpkin.ts';

/**
 * `lean` runs from -1 to 1 in this field. The ear's sideways shift follows the tilt of the stalk:
 * with lean 1 and height 1.2, a point 1.5 up a stalk tilted 14 degrees moves about 0.36, close to
 * the 0.38 used. The ear also reaches below the stalk's tip, so no gap shows between them.
 */
export const wheatEar = (at: Point, lean: number, height: number) =>
  group(
    [
      // The cover has hundreds of ears, so each has as few triangles as possible. A small ball that is scaled
      // up has the fewest.
      post(matte('#d99a1f'), 0.06, 0.05, height, {
        turn: [0, 0, -lean * 14],
        edgeRadius: 0.02,
        sides: 5,
      }),
      ball(felt('#ffcf3f'), [0.08, 0.21, 0.08], {
        at: [lean * 0.38, height + 0.3, 0],
        turn: [0, 0, -lean * 20],
        size: 2.4,
      }),
    ],
    { at },
  );
/** Wheat. `grows` returns its height at each place. */
const wheat = (
  seed: string,
  width: number,
  near: number,
  farZ: number,
  gap: number,
  grows: (x: number, z: number) => boolean,
) => {
  // Each call makes its own generator, so draws made elsewhere do not disturb a field. A planted
  // place takes four draws and a refused one takes none, so a changed test also alters the ears
  // planted after it.
  const random = createRandom(seed);
  const stalks = [];
  // Rows go from `near` back towards `farZ`, and `width` is half the field's width. `gap` must be
  // above zero or the loops never end. With 9, 5.4, -11 and 0.62 there are 30 columns and 23 rows,
  // so 690 places are tested. The shift comes after the test, so an ear can stray up to 0.15
  // sideways into the path.
  for (let z = near; z > farZ; z -= gap * 1.2)
    for (let x = -width; x < width; x += gap)
      if (grows(x, z))
        stalks.push(
          wheatEar([x + random(-0.15, 0.15), 0, z + random(-0.2, 0.2)], random(-1, 1), random(0.9, 1.5)),
        );
  return stalks;
};
/**
 * The ground's upper face is y 0, the height at which stalks start. The sun is at z -36, behind
 * both hills, so depth lets them cover its lower part whatever the list order.
 */
const land = () => [
  box(matte('#b97a3a'), 60, 1, 60, { at: [0, -0.5, -16] }),
  withoutShadow(ball(matte('#f2c04a'), [16, 3, 6], { at: [-9, -0.8, -30] })),
  withoutShadow(ball(matte('#ffd068'), [18, 4, 6], { at: [10, -1.2, -33] })),
  withoutShadow(sun('#ffe07a', { at: [-6, 6.4, -36], size: 2.6 })),
  withoutShadow(cloud('r', '#ffe9c4', { at: [8, 9, -34], size: 2.4 })),
];
const driver = figure({ ...heroes.olive, pose: 'wave', face: { mood: 'laugh' } }, { size: 0.92 });
const crow = (where: { at: Point; turn: Point; size: number }) =>
  figure(
    {
      colour: felt('#3a3560'),
      snout: 'beak',
      snoutColour: '#ffb52e',
      hair: 'tuft',
      hairColour: '#2a2648',
      body: 'round',
      bellyColour: felt('#57508a'),
      wings: 'bird',
      wingColour: felt('#2f2a52'),
      pose: 'stand',
      face: { mood: 'angry', eyes: 'wide', mouth: 'none', cheeks: false },
    },
    where,
  );

export const cover: Cover = {
  // The test clears a slanting path 5.8 wide whose middle is at x = -0.8 - 0.12z. At the
  // harvester's depth of -0.4 that is about -0.75, close to its x of -0.9.
  landscape: () => ({
    view: {
      ...WIDE,
      from: [2.4, 1.9, 14],
      at: [0.2, 2.7, 0],
      lens: 24,
      focus: { on: [-0.9, 4, -0.2], blur: 0.14 },
    },
    things: [
      ...land(),
      ...wheat('w', 9, 5.4, -11, 0.62, (x, z) => Math.abs(x + 0.8 + z * 0.12) > 2.9),
      combineHarvester('#e8333f', driver, { at: [-0.9, 0, -0.4], turn: [0, 10, 0], size: 1.02 }),
      crow({ at: [4.6, 0.6, -4.5], turn: [0, -28, 0], size: 1.75 }),
      pumpkin(
        { mood: 'scared', lookDirection: [-1, 0.2] },
        { at: [3.3, 0, 3.4], size: 1.15, turn: [0, -10, -8] },
      ),
      pumpkin(undefined, { at: [5.3, 0, 2.8], size: 0.85 }),
    ],
  }),
  // Here the path is straight, from x -1.6 to 2.8, and ignores z. Seven rods from x -1 to 2.6 lie
  // along it, partly sunk in the ground, so that only their backs show as ridges.
  portrait: () => ({
    view: { from: [-1, 5.6, 16], at: [0.2, 2.9, -1], lens: 27, focus: { on: [0.5, 4, -1.2], blur: 0.14 } },
    things: [
      ...land(),
      ...wheat('t', 5.4, 2.4, -16, 0.66, (x) => x < -1.6 || x > 2.8),
      ...Array.from({ length: 7 }, (_, i) =>
        pill(matte('#d99a4a'), 0.16, 26, { at: [-1 + i * 0.6, 0.02, -10], turn: [90, 0, 0] }),
      ),
      combineHarvester('#e8333f', driver, { at: [0.5, 0, -1.6], turn: [0, -8, 0], size: 1.05 }),
      pumpkin({ mood: 'wow', lookDirection: [0.4, 1] }, { at: [-1.5, 0, 3.9], size: 1.35, turn: [0, 8, 10] }),
      pumpkin({ mood: 'scared' }, { at: [1.1, 0, 4.6], size: 1, turn: [0, 0, -14] }),
      pumpkin(undefined, { at: [2.6, 0, 3.4], size: 0.8 }),
    ],
  }),
};
