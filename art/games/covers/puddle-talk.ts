/*
 * Pictures a mascot speaking at a microphone on a rainy street, with a lit lamp and symbols in
 * speech bubbles. Both layouts use the same light settings and the same street function, and pass
 * it the area that the rain should fill. Props that stand on the ground are built upwards from
 * their foot, so placing them near y = -1.1 rests them on the road. A speech bubble takes a
 * finished shape and shrinks it to half size in front of its box.
 */
import { puddleMascot } from '../../brand/puddle.ts';
import { house } from '../../props/outdoors.ts';
import { splash } from '../../props/puffs.ts';
import { heart, star } from '../../props/shapes.ts';
import { crate } from '../../props/things.ts';
import { withoutShadow } from '../../studio/mergeScene.ts';
import { createRandom } from '../../studio/random.ts';
import { glow, gloss, gold, matte, metal, paint, striped } from '../../studio/paint.ts';
import { ball, box, group, pill, type Point, post, ring } from '../../studio/solids.ts';
import { type Cover, TALL, WIDE } from '../Cover.ts';

/**
 * Without the cast, sun would be inferred as a number array of any length and not as a
 * three-number Point.
 */
const light = {
  sun: [0.6, 0.8, 0.9] as Point,
  sunColour: '#ffd9a0',
  sunPower: 2,
  sky: '#a8c4e0',
  ground: '#8a7a8a',
  skyPower: 0.85,
  rim: '#ffb04a',
  rimPower: 2,
};
/**
 * The pole is centred at half the height so that it starts at the foot, and the head follows the
 * height: 2.2 puts the pole's middle at 1.1 and the head at 2.5. The lean turns the group about
 * the foot, so the base stays where it was placed while the head swings sideways.
 */
const microphone = (height: number, at: Point, lean = 0) =>
  group(
    [
      post(metal('#3b4a6a'), 0.7, 0.6, 0.2),
      pill(metal('#8f9ab8'), 0.08, height, { at: [0, height / 2, 0] }),
      ball(metal('#d5dbe8'), [0.42, 0.52, 0.42], { at: [0, height + 0.3, 0] }),
      ring(gold(), 0.42, 0.08, { at: [0, height + 0.2, 0], turn: [90, 0, 0] }),
    ],
    { at, turn: [0, 0, lean] },
  );
/** A speech bubble with a symbol in it. */
const speech = (
  colour: string,
  sign: ReturnType<typeof heart>,
  where: { at: Point; size: number; turn?: Point },
) =>
  group(
    [
      box(gloss(colour), 2.5, 1.7, 0.6, { edgeRadius: 0.28 }),
      post(gloss(colour), 0.4, 0.05, 0.7, { at: [-0.6, -0.7, 0], turn: [0, 0, 160], edgeRadius: 0.06 }),
      group([sign], { at: [0, 0, 0.4], size: 0.5 }),
    ],
    where,
  );
/**
 * Height is where the glowing glass begins, not the full height of the lamp. The glass is 0.8 tall
 * and the cap starts at 0.75, a small overlap that leaves no slit.
 */
const lamp = (at: Point, height: number) =>
  group(
    [
      post(metal('#2b3f5a'), 0.36, 0.12, height),
      post(glow('#ffd98a', 1), 0.34, 0.55, 0.8, { at: [0, height, 0] }),
      post(metal('#2b3f5a'), 0.72, 0.1, 0.5, { at: [0, height + 0.75, 0] }),
    ],
    { at },
  );
/**
 * Width and height affect only the rain, not the road or houses. Width is a half-range, so 8
 * spreads drops over 16 units in x. Drops fall between z = -6 and 3, which places some in front of
 * the mascot and some behind.
 */
const street = (width: number, height: number) => {
  // Restarted on every call, so a layout's rain is the same each time it is built. Each drop draws
  // its length, then x, y and z.
  const random = createRandom('rain');
  return [
    box(matte('#56708c'), 60, 1, 40, { at: [0, -1.6, -6] }),
    ...[-8, -4.4, -0.8, 2.8, 6.4].map((x, i) =>
      withoutShadow(
        house(['#6a8aa8', '#7a7f9f', '#5f7f98'][i % 3], '#3a4f6a', { at: [x, -1.1, -9], size: 2.1 }),
      ),
    ),
    withoutShadow(
      group(
        Array.from({ length: 60 }, () =>
          pill(paint('#d8efff', { glow: 0.3 }), 0.025, random(0.3, 0.7), {
            at: [random(-width, width), random(-1, height), random(-6, 3)],
            turn: [0, 0, 8],
          }),
        ),
      ),
    ),
    ball(paint('#6fa8c8', { roughness: 0.08, lacquer: 1 }), [3.4, 0.08, 2], { at: [0, -1.08, 1.2] }),
    ball(paint('#6fa8c8', { roughness: 0.08, lacquer: 1 }), [1.6, 0.07, 0.9], { at: [4.6, -1.08, 2.2] }),
  ];
};

export const cover: Cover = {
  // The halo is set separately from the lamp. Its first number is 0.84 with the lamp at x = 4.9,
  // and 0.2 in the tall layout with the lamp at -2.7, so move the two together.
  landscape: () => ({
    view: WIDE,
    light,
    halo: { at: [0.84, 0.7], colour: '#ffd08a', size: 0.5 },
    things: [
      ...street(8, 7),
      lamp([4.9, -1.1, -2], 5.2),
      microphone(2.2, [1.6, -1.1, 2], 6),
      puddleMascot(
        { leftHand: [-1.6, 2.5, 0.6], rightHand: [1.45, 0.9, 0.9], face: { mood: 'glad' } },
        { at: [-0.9, -1.05, 0.9], turn: [0, 16, 0], size: 1.26 },
      ),
      speech('#ffffff', heart(gloss('#ff3b5c')), { at: [-4.4, 3.5, 0], size: 0.95, turn: [0, 12, 6] }),
      speech('#ffd23f', star(gloss('#ffffff')), { at: [3, 3.9, 0], size: 0.8, turn: [0, -10, -6] }),
      splash('pt', '#bfe8ff', 0.8, { at: [-2.9, -1, 1.4] }),
    ],
  }),
  // The mascot stands on the crate: the crate's base at -1.15 plus its size of 1.9 gives the
  // mascot's y of 0.75. Changing either crate value means changing the mascot's height. The
  // parasol's canopy and pole are grouped so that they tilt together.
  portrait: () => ({
    view: TALL,
    light,
    halo: { at: [0.2, 0.82], colour: '#ffd08a', size: 0.5 },
    things: [
      ...street(4, 9),
      lamp([-2.7, -1.1, -1.6], 6.6),
      group(
        [
          ball(striped(gloss('#ff7a6a'), '#ffffff', 'rays', 5), [2.5, 1, 2.5], { at: [0, 0, 0] }),
          pill(gold(), 0.08, 5.4, { at: [0, -2.2, 0] }),
        ],
        { at: [0.9, 6.2, -0.3], turn: [0, 0, -8] },
      ),
      crate('#c98a5a', { at: [0.2, -1.15, 0.8], size: 1.9 }),
      puddleMascot(
        {
          leftHand: [-1.5, 2.3, 0.7],
          rightHand: [1.4, 1, 0.9],
          face: { mood: 'glad', lookDirection: [0.4, 0.4] },
        },
        { at: [0.2, 0.75, 0.9], turn: [0, 8, 0], size: 1.12 },
      ),
      microphone(3.4, [1.9, -1.1, 2.4], 5),
      speech('#ffffff', heart(gloss('#ff3b5c')), { at: [-2.1, 4.3, 0.8], size: 0.72, turn: [0, 10, 8] }),
    ],
  }),
};
