/*
 * Assembles winter scenes with snow, plows and other machines, and a few characters. Snow is given
 * as rows of x, y, z and radius, and helpers turn such rows into balls and shape the shovel, blade
 * and wheels. Parts that must tilt or travel together share an inner group, so their coordinates
 * belong to that group and not to the scene. Scenes are built when their function is called, but
 * the snow paint is made once, when the module loads.
 */
import { figure, headOf } from '../../figure/figure.ts';
import { rideOnMachine, wheel } from '../../props/machines.ts';
import { mountain } from '../../props/outdoors.ts';
import { pickupTruck } from '../../props/pickupTruck.ts';
import { penguinTraits, penguinFront } from '../../props/seaAnimals.ts';
import { car, flame } from '../../props/things.ts';
import { cannon, snowflake } from '../../props/tools.ts';
import { trophy } from '../../props/treasures.ts';
import { cloudWithFace } from '../../props/weather.ts';
import { face } from '../../studio/face.ts';
import { felt, gloss, gold, matte, metal } from '../../studio/paint.ts';
import { ball, box, group, pill, type Point, post, ring, tube, type Placement } from '../../studio/solids.ts';
import { heroes } from '../heroes.ts';
import type { Stickers } from '../Stickers.ts';

/**
 * One paint serves the loose snow, the shovel's load, the big snowball and the snowman's head, so
 * a change here recolours them all and keeps them matched.
 */
const SNOW = felt('#e4f0ff');
/** Soft snow, one ball for each place and radius. */
const snow = (positions: readonly (readonly [number, number, number, number])[], where: Placement = {}) =>
  group(
    positions.map(([x, y, z, radius]) => ball(SNOW, radius, { at: [x, y, z] })),
    where,
  );
/**
 * The origin is the middle of the handle. The grip sits at y 1.35, half of the 2.7 length, so a
 * longer handle needs the grip and the scoop moved too. The load has a larger z than the scoop,
 * which keeps it in front.
 */
const shovel = (where: Placement = {}) =>
  group(
    [
      pill(matte('#d99a5a'), 0.16, 2.7),
      box(gloss('#ff8a1f'), 1.35, 1.15, 0.3, { at: [0, -1.75, 0.1], edgeRadius: 0.13 }),
      ball(SNOW, [0.72, 0.52, 0.5], { at: [0, -1.75, 0.35] }),
      pill(gloss('#ff8a1f'), 0.17, 0.8, { at: [0, 1.35, 0], turn: [0, 0, 90] }),
    ],
    where,
  );
/** The blade of a plow, seen from ahead. */
const plate = (colour: string, width: number, where: Placement = {}) =>
  group(
    [
      box(gloss(colour), width, 1.5, 0.4, { turn: [-12, 0, 0], edgeRadius: 0.18 }),
      box(gloss('#ffffff'), width * 0.96, 0.3, 0.5, {
        at: [0, 0.35, 0.02],
        turn: [-12, 0, 0],
        edgeRadius: 0.08,
      }),
      box(metal('#8f9ab8'), width, 0.3, 0.6, { at: [0, -0.72, 0.2], edgeRadius: 0.1 }),
    ],
    where,
  );
/**
 * The wheel is built at the origin and its group carries both position and quarter turn, so that
 * `positions` can stay plain points. The result is an array, which callers spread into their own
 * list.
 */
const wheels = (positions: readonly Point[], radius: number) =>
  positions.map((at) => group([wheel(radius, 0.6, '#ffd23f')], { at, turn: [0, -90, 0] }));

export const stickers: Stickers = {
  // The trail shrinks from 0.72 to 0.34 as it climbs to the upper left, which makes the ball seem
  // to fly down to the right. It stays outside the turned group, so the ball can be tilted without
  // swinging the trail.
  snowball: () => {
    // Kept in a name because face must be given the same ball that is drawn beside it.
    const angry = group([ball(SNOW, 1.45)]);
    return group([
      group(
        [angry, face(angry, { mood: 'angry', size: 1.35, eyesCentre: [0.1, -0.05], cheeks: '#a8c8f8' })],
        {
          turn: [0, 12, -14],
        },
      ),
      snow([
        [-1.3, 1.1, -0.3, 0.72],
        [-2, 1.65, -0.4, 0.52],
        [-2.55, 2.1, -0.4, 0.34],
      ]),
    ]);
  },
  // Depth sets the layers: the head is at z -0.4, the blade at 0.7 and the snow at 1.3 or more, so
  // the blade hides the neck and the snow lies before the blade.
  reindeer: () =>
    group([
      group(
        [
          headOf({
            colour: felt('#b07a4a'),
            ears: 'antlers',
            snout: 'cow',
            snoutColour: '#e8c8a0',
            face: { mood: 'happy' },
          }),
        ],
        { at: [-0.3, 0.65, -0.4], turn: [0, 14, 0], size: 1.05 },
      ),
      plate('#ff4b4b', 3, { at: [-0.1, -0.95, 0.7], turn: [0, 24, 0], size: 0.85 }),
      snow([
        [-0.5, -1.6, 1.7, 0.5],
        [0.35, -1.35, 1.7, 0.62],
        [1.3, -1.55, 1.3, 0.6],
      ]),
    ]),
  cannon: () =>
    group(
      [
        cannon('#14b3a8', { at: [-0.6, -0.55, 0], size: 1.4 }),
        snow([
          [1.35, 0.75, 0.2, 0.62],
          [2.05, 1.35, 0.1, 0.85],
          [2.5, 0.55, 0, 0.6],
        ]),
      ],
      { turn: [0, -12, 4] },
    ),
  // The first four balls form a bank that is the same on both sides. The fifth is the odd one out,
  // a small lump high on the head at y 0.78.
  pup: () =>
    group([
      headOf({
        colour: felt('#7d6fa8'),
        ears: 'fox',
        innerEarColour: '#ffb8c4',
        snout: 'dog',
        snoutColour: '#ffffff',
        face: { mood: 'glad' },
      }),
      snow([
        [-1.3, -1.3, 0.4, 0.6],
        [-0.5, -1.45, 0.7, 0.62],
        [0.5, -1.45, 0.7, 0.62],
        [1.3, -1.3, 0.4, 0.6],
        [0.05, 0.78, 0.72, 0.34],
      ]),
      ...[-0.72, 0.72].map((x) => ball(felt('#ffffff'), [0.34, 0.26, 0.36], { at: [x, -0.95, 1.15] })),
    ]),
  // The load is inside the bed's group, so it tips by 24 degrees with the bed. Its last ball, at
  // (-1.7, -0.05), ends up near (-2.33, -0.24) in the truck's space, just above the two loose
  // balls listed outside that group. Those three make the spill, so a new tilt or bed position
  // means placing the loose ones again.
  dumptruck: () =>
    group(
      [
        box(gloss('#ff8a1f'), 1.35, 1.7, 1.7, { at: [1.35, 0.05, 0], edgeRadius: 0.32 }),
        box(gloss('#8fdcff'), 0.9, 0.6, 0.2, { at: [1.4, 0.4, 0.82], edgeRadius: 0.08 }),
        box(matte('#3a3f5a'), 4, 0.34, 1.3, { at: [0, -0.75, 0], edgeRadius: 0.12 }),
        group(
          [
            box(gloss('#ffb52e'), 2.6, 1, 1.8, { edgeRadius: 0.16 }),
            snow([
              [-0.8, 0.75, 0.1, 0.72],
              [0.1, 0.85, 0.1, 0.85],
              [0.85, 0.65, 0.1, 0.6],
              [-1.7, -0.05, 0.2, 0.6],
            ]),
          ],
          { at: [-0.8, 0.5, 0], turn: [0, 0, 24] },
        ),
        snow([
          [-2.2, -1.2, 0.4, 0.6],
          [-2.65, -0.7, 0.2, 0.5],
        ]),
        ...wheels(
          [
            [-1, -1.05, 0.65],
            [1.35, -1.05, 0.65],
          ],
          0.66,
        ),
      ],
      { turn: [6, -18, 0] },
    ),
  // Keys after the spread win, so the pose and face here replace any that the hero brings.
  plowcrew: () =>
    rideOnMachine(
      '#14b3a8',
      plate('#ff8a1f', 3.3, { at: [0, 0.8, 2.1] }),
      figure({ ...heroes.sven, pose: 'hold', face: { mood: 'glad', mouth: 'none' } }),
      { at: [0, -1.8, 0], turn: [12, 52, 0], size: 0.95 },
    ),
  robots: () => {
    // face is given this body and both are put in one group, so they stay together if that group
    // is ever moved.
    const body = group([box(gloss('#ff4b4b'), 2, 1.6, 1.4, { edgeRadius: 0.42 })]);
    // The tube has one radius for each point and widens from 0.34 to 0.44 towards its outlet at
    // (1.25, 1.85). The snow carries on from there and falls to the right, so the outlet and the
    // first ball belong together.
    return group(
      [
        group([
          body,
          face(body, { eyes: 'white', mouth: 'smile', size: 1, eyesCentre: [0, 0.05], cheeks: false }),
        ]),
        tube(
          gloss('#ffd23f'),
          [
            [0.55, 0.7, 0],
            [0.6, 1.5, 0],
            [1.25, 1.85, 0],
          ],
          [0.34, 0.36, 0.44],
        ),
        snow([
          [1.85, 1.9, 0.1, 0.5],
          [2.45, 1.6, 0.1, 0.62],
          [2.75, 0.8, 0.1, 0.46],
        ]),
        ...[-1, 1].map((side) => wheel(0.55, 0.45, '#ffd23f', { at: [side * 1.15, -0.8, 0] })),
        pill(matte('#3a3f7a'), 0.42, 2.3, { at: [0, -1.05, 0.9], turn: [0, 0, 90] }),
      ],
      { turn: [6, -10, 0] },
    );
  },
  // The third number in each row is a scale, used once for x and y and doubled for z to make the
  // flat flake thicker: 0.9 becomes [0.9, 0.9, 1.8]. Index 0 is falsy, so the first flake takes
  // the second colour of the pair.
  blizzard: () =>
    group([
      cloudWithFace(
        '#9ab4e8',
        { mood: 'angry', mouth: 'round', cheeks: false },
        { at: [0, 0.85, 0], size: 1.15 },
      ),
      ...(
        [
          [-1.05, -0.95, 0.9],
          [0.9, -1.05, 1.05],
        ] as const
      ).map(([x, y, size], i) =>
        group([snowflake(gloss(i ? '#5fc0ff' : '#8fdcff'))], {
          at: [x, y, 0.5],
          size: [size, size, size * 2],
        }),
      ),
    ]),
  // The balls run down and to the right before spreading at the foot, with larger ones low down.
  // The car lies past the end of that path at x 2.2, tilted as though pushed.
  avalanche: () =>
    group([
      mountain('#7a7ae0', { at: [-0.7, -1.7, -1.5], size: 1.05 }),
      snow([
        [0.3, 0.5, 0, 0.5],
        [0.85, 0, 0.2, 0.65],
        [0.2, -0.35, 0.5, 0.7],
        [1.5, -0.75, 0.4, 0.85],
        [0.5, -1.15, 0.8, 0.85],
        [-0.5, -1.25, 0.7, 0.62],
      ]),
      car('#ff4b4b', 'car', { at: [2.2, -1.95, 1], turn: [0, -20, -14], size: 0.62 }),
    ]),
  // The blade is added to the truck itself, so its position is in the truck's space and the
  // truck's turn and 0.68 size apply to it: 3 ahead there is about 2.04 in the scene. The group
  // receives what add returns, so that must still be the truck. The beacon and snow load go in as
  // the truck's third argument.
  townplow: () =>
    group([
      pickupTruck(
        '#ffc21f',
        { mood: 'angry' },
        group([ball(gloss('#ff2f3f'), 0.34, { at: [0, 1.9, 1.65] }), snow([[0, 0.5, 0, 0.9]])]),
        { at: [-0.8, -0.9, -0.6], turn: [10, 42, 0], size: 0.68 },
      ).add(plate('#3a6fe0', 3.4, { at: [0, 0.9, 3] })),
      snow(
        [
          [0.3, -1.75, 1.1, 0.6],
          [1.2, -1.9, 1.1, 0.7],
          [2, -1.6, 0.9, 0.6],
        ],
        {},
      ),
      trophy(gold(), { at: [1, -1.1, 1.7], turn: [0, 0, -58], size: 1 }),
    ]),
  // The post is built upright and a quarter turn about z lays it along x. The rim and dark disc
  // share x 1.05 to form the intake, and the same quarter turn points the flame to the left, out
  // of the other end.
  jetblower: () =>
    group(
      [
        post(gloss('#f4f7ff'), 1.15, 0.85, 2.4, { at: [1, 0.2, 0], turn: [0, 0, 90], edgeRadius: 0.3 }),
        ring(gloss('#ff8a1f'), 1.05, 0.24, { at: [1.05, 0.2, 0], turn: [0, 90, 0] }),
        ball(matte('#2b2440'), [0.2, 0.9, 0.9], { at: [1.05, 0.2, 0] }),
        group([flame({ size: [1.4, 1.7, 1.2] })], { at: [-1.2, 0.2, 0.1], turn: [0, 0, 90] }),
        ...wheels(
          [
            [-0.6, -1.1, 0.5],
            [0.75, -1.1, 0.5],
          ],
          0.62,
        ),
        trophy(gold('#ffd84a'), { at: [-0.1, 1.75, 0], size: 0.95 }),
      ],
      { turn: [6, -30, 4] },
    ),
  // extraObjects comes after the spread, so it replaces such a list in penguinTraits and does not
  // add to it. Anything more for the penguin to wear must go in this array.
  penguin: () =>
    group([
      figure(
        {
          ...penguinTraits,
          extraObjects: [penguinFront],
          pose: 'wave',
          face: { mood: 'glad', eyes: 'white' },
        },
        { at: [-0.2, -1.7, 0], turn: [0, 12, 0] },
      ),
      shovel({ at: [1.3, 0.05, 0.5], turn: [0, 0, 10], size: 0.85 }),
    ]),
  // The ring at y -0.85 covers the join between head and body, whose ball reaches up to -0.2.
  // Multiplying x by side mirrors the arms: the left one runs from -0.85 out to -1.75 while rising
  // from -1.2 to -0.1.
  welcome: () =>
    group([
      snow([[0, -1.35, 0, 1.15]]),
      headOf({
        colour: SNOW,
        snout: 'carrot',
        hat: 'beanie',
        hatColour: '#14b3a8',
        hatTrim: '#ffd21f',
        face: { mood: 'laugh' },
      }),
      ring(gloss('#ff4b4b'), 0.72, 0.24, { at: [0, -0.85, 0.05], turn: [80, 0, 0] }),
      ...[-1, 1].map((side) =>
        tube(
          matte('#8a5a3c'),
          [
            [side * 0.85, -1.2, 0.2],
            [side * 1.5, -0.75, 0.2],
            [side * 1.75, -0.1, 0.2],
          ],
          0.13,
        ),
      ),
    ]),
};
