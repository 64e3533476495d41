/*
 * Stages an owl bookkeeper among gold coins in a green office, once behind a till and once beside
 * a huge coin tower. The owl, coin stacks, till, room and lamp are separate builders that take a
 * position, and the two covers combine them. The till lays out its 12 keys as three rows of four
 * and its 14 drawer coins as two rows of seven, using the remainder for the column and the
 * quotient for the row. The room fixes the desk height near -1, and the stacks and till are placed
 * by it.
 */
import { figure } from '../../figure/figure.ts';
import { ladder } from '../../props/things.ts';
import { coin } from '../../props/treasures.ts';
import { createRandom } from '../../studio/random.ts';
import { felt, glass, glow, gold, matte, metal } from '../../studio/paint.ts';
import { ball, box, group, pill, type Point, post, ring } from '../../studio/solids.ts';
import { type Cover, TALL, WIDE } from '../Cover.ts';

/**
 * Only pose, gaze and placement vary; colours, glasses and bow tie are fixed, so the owl looks
 * alike wherever it is used. The mouth is switched off because the beak takes its place. The extra
 * object at height 2.72 is a visor: a band around the head and a flat, see-through green brim that
 * sticks out in front and dips by 14 degrees.
 */
export const tuftTheOwl = (
  pose: 'hold' | 'cheer' | 'climb',
  eyeDirection: readonly [number, number],
  where: { at: Point; size: number; turn?: Point },
) =>
  figure(
    {
      colour: felt('#9a86e8'),
      head: 'wide',
      ears: 'cat',
      innerEarColour: '#ffd9f0',
      snout: 'beak',
      snoutColour: '#ffb02e',
      bellyColour: felt('#fff0d0'),
      wears: 'glasses',
      wearsColour: gold(),
      pose,
      dress: 'bowtie',
      dressColour: '#ff3d5e',
      face: { mood: 'glad', eyes: 'wide', eyeSize: 1.35, mouth: 'none', lookDirection: eyeDirection },
      extraObjects: [
        group(
          [
            ring(matte('#2fae6b'), 1.18, 0.13, { turn: [88, 0, 0] }),
            ball(glass('#3fe08a', 0.75), [1.2, 0.12, 0.75], { at: [0, -0.02, 0.95], turn: [14, 0, 0] }),
          ],
          { at: [0, 2.72, 0.04] },
        ),
      ],
    },
    where,
  );
/**
 * Stacks discs 0.3 apart and puts a star coin on top. The count includes that coin: 9 gives eight
 * plain discs and one star, 1 gives the star alone, and 0 gives an empty group.
 */
export const coinStack = (count: number, at: Point, seed: string, size = 0.62) => {
  // Sideways shifts stay within 0.12 in x and 0.1 in z, small against a disc radius of 1, so the
  // stack looks untidy but still holds together.
  const random = createRandom(seed);
  // Discs draw x and then z from the bottom up, and the top coin draws a turn as well. An extra
  // draw inside the loop would change the shifts that follow. The top coin is turned flat and
  // raised by 0.15, half a disc, because it is placed differently from the posts below. All
  // heights are multiplied by size.
  return group(
    Array.from({ length: count }, (_, i) =>
      i === count - 1
        ? coin(undefined, 'star', {
            at: [random(-0.12, 0.12), i * 0.3 + 0.15, random(-0.1, 0.1)],
            turn: [-90, 0, random(0, 90)],
          })
        : post(gold(), 1, 1, 0.3, {
            at: [random(-0.12, 0.12), i * 0.3, random(-0.1, 0.1)],
            edgeRadius: 0.12,
            sides: 30,
          }),
    ),
    { at, size },
  );
};
/** An old till with round keys and an open drawer. */
export const cashRegister = (at: Point, size: number) =>
  group(
    [
      box(gold('#d99a3f'), 3.4, 1.9, 1.9, { at: [0, 1.3, -0.3], edgeRadius: 0.4 }),
      box(gold('#e8b054'), 2.5, 0.85, 0.8, { at: [0, 2.55, -0.5], edgeRadius: 0.24 }),
      box(glow('#d8ffe4', 0.3), 2, 0.5, 0.1, { at: [0, 2.55, -0.08], edgeRadius: 0.04 }),
      ...Array.from({ length: 12 }, (_, i) =>
        post(['#ffffff', '#ff6f5a', '#8fe0b0'][i % 3] ?? '#ffffff', 0.16, 0.15, 0.2, {
          at: [((i % 4) - 1.5) * 0.62, 1.85 - Math.floor(i / 4) * 0.42, 0.62],
          turn: [74, 0, 0],
        }),
      ),
      box('#7a4a28', 3.4, 0.62, 2, { at: [0, 0.3, 0.8], edgeRadius: 0.12 }),
      ...Array.from({ length: 14 }, (_, i) =>
        coin(undefined, 'none', {
          at: [((i % 7) - 3) * 0.44, 0.66, 0.7 + Math.floor(i / 7) * 0.6],
          turn: [-70 + i * 9, i * 30, 0],
          size: 0.3,
        }),
      ),
      ball(metal('#ffe9a8'), 0.24, { at: [1.95, 1.5, 0] }),
      pill(metal(), 0.08, 0.9, { at: [1.95, 1.1, 0] }),
    ],
    { at, size },
  );
/**
 * The desk top is at -1.05 and the felt pad on it reaches -0.96, so objects placed at -1 sink in
 * slightly and show no gap. The 13 wall stripes are centred on x = 0, from -10.2 to 10.2, and
 * stand out a little from the wall behind them.
 */
export const office = () => [
  box(matte('#1f8f63'), 40, 22, 0.6, { at: [0, 6, -5] }),
  ...Array.from({ length: 13 }, (_, i) =>
    box(matte('#187a53'), 0.24, 22, 0.2, { at: [(i - 6) * 1.7, 6, -4.65] }),
  ),
  box('#8a5430', 40, 1, 12, { at: [0, -1.55, 1], edgeRadius: 0.2 }),
  box(matte('#17805a'), 11, 0.12, 6.5, { at: [0, -1.02, 1.4], edgeRadius: 0.05 }),
];
/**
 * The position is that of the shade and bulb, not of the ceiling. The rod is centred 2.5 higher
 * and is 4 long, so it runs from about 0.5 to 4.5 above that point and should leave the picture at
 * the top.
 */
export const hangingLamp = (at: Point) =>
  group(
    [
      post(glow('#3fe08a', 0.25), 1.3, 0.5, 0.7),
      ball(glow('#fff0b8', 1.3), [0.9, 0.22, 0.9]),
      pill(gold(), 0.08, 4, { at: [0, 2.5, 0] }),
    ],
    { at },
  );

export const cover: Cover = {
  // The owl stands behind the till, and nine coins fly in an arc to the right. The five stacks
  // have different seeds, so their shifts are not copies of each other.
  landscape: () => ({
    view: { ...WIDE, at: [0.3, 2.5, 0], lens: 24 },
    light: { sunColour: '#ffe2a8', rim: '#ffd06a', ground: '#c98a4b' },
    things: [
      ...office(),
      hangingLamp([4.6, 4.9, -2]),
      tuftTheOwl('cheer', [0.8, 0.3], { at: [-1, 0.35, -1.2], size: 1.5 }),
      cashRegister([-0.6, -1, 1.1], 0.78),
      ...Array.from({ length: 9 }, (_, i) => {
        // Runs from 0 to 1 across the nine coins. The divisor is the coin count minus one, so both
        // numbers must change together.
        const share = i / 8;
        // The sine covers the angles 0.2 to 2.8, less than half a turn, so the coins rise and fall
        // once: height is about 2.1 at the first, 4.4 at the fifth and 2.5 at the last. The
        // remainder by 3 staggers their depth.
        return coin(undefined, i % 2 ? 'heart' : 'star', {
          at: [1 + share * 3.6, 1.5 + Math.sin(share * 2.6 + 0.2) * 2.9, 1.2 + (i % 3) * 0.5],
          turn: [i * 33, i * 47, 12],
          size: 0.52,
        });
      }),
      coinStack(9, [4.4, -1, 0.6], 'a'),
      coinStack(6, [3.1, -1, 1.6], 'b'),
      coinStack(5, [5.6, -1, 1.8], 'c'),
      coinStack(7, [-4.6, -1, 0.6], 'd'),
      coinStack(4, [-3.6, -1, 2], 'e'),
    ],
  }),
  // The tower's top coin is at about -1 + (12 * 0.3 + 0.15) * 1.18 = 3.4, and the loose star coin
  // hovers over it at 4.35. A change of count or size must move that coin too. The owl shares the
  // ladder's side of the picture.
  portrait: () => ({
    view: TALL,
    light: { sunColour: '#ffe2a8', rim: '#ffd06a', ground: '#c98a4b' },
    things: [
      ...office(),
      hangingLamp([-0.9, 7.1, -1]),
      coinStack(13, [-1.3, -1, 0.2], 'tower', 1.18),
      ladder(5, '#e0a860', { at: [1.45, -1.1, 0.2], turn: [-4, 0, 8], size: 1.25 }),
      tuftTheOwl('cheer', [-1, 0], { at: [1.25, 1.7, 0.9], size: 1.3, turn: [0, -6, 0] }),
      coin(undefined, 'star', { at: [-1.5, 4.35, 1.1], turn: [-40, 0, 14], size: 0.85 }),
      coinStack(4, [-2.7, -1, 2], 'x'),
      coinStack(3, [2.6, -1, 2.2], 'y'),
    ],
  }),
};
