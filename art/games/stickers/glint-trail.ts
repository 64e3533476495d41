/*
 * Builds the models for a theme of muddy cars and washing, with hazards, helpers and road
 * machinery around them. Two helpers make the repeated parts, a muddy car and a striped roller
 * brush, and the entries place them with solids and other props. Arrows carry meaning through
 * colour and direction: red ones are turned upside down, and the green one keeps its default
 * direction. The mud colour is imported from the car prop, so loose splashes match the dirt on the
 * car.
 */
import { headOf } from '../../figure/figure.ts';
import { blimp } from '../../props/aircraft.ts';
import { hand } from '../../props/hand.ts';
import { muddyCar, MUD } from '../../props/muddyCar.ts';
import { arrow, drop } from '../../props/shapes.ts';
import { car } from '../../props/things.ts';
import { cloudWithFace } from '../../props/weather.ts';
import { glass, gloss, glow, gold, lighter, matte, metal, striped } from '../../studio/paint.ts';
import { ball, box, group, lathe, pill, post, ring, tube, type Placement } from '../../studio/solids.ts';
import type { Stickers } from '../Stickers.ts';
import { heroes } from '../heroes.ts';

/**
 * The car is lowered by 1 inside the group, so the caller's turn and size act about a point above
 * the car's own origin. The colour is passed twice, as the first and third arguments of muddyCar.
 */
const muddy = (colour: string, where: Placement = {}) =>
  group([muddyCar(colour, 1.5, colour, { at: [0, -1, 0] })], where);
/**
 * The stripes mix the given colour with a lighter one made from it, so a caller chooses one
 * colour. Taking 0.2 off y allows for half of the end posts' 0.4 height.
 */
const brush = (colour: string, where: Placement) =>
  group(
    [
      pill(striped(gloss(colour), lighter(colour, 0.55), 'rays', 9), 0.85, 3.2, {}),
      ...[-1.7, 1.7].map((y) => post(metal(), 0.2, 0.2, 0.4, { at: [0, y - 0.2, 0] })),
    ],
    where,
  );

export const stickers: Stickers = {
  // Layers in depth make the bubble: a thin glass disc behind the car at z = -1.4, a pink rim in
  // front at 0.2, and a white highlight at about 1.1. The rim's radius of 1.82 nearly matches the
  // disc's 1.85, so resize them together.
  bubble: () =>
    group([
      ball(glass('#a8ecff', 0.3), [1.85, 1.85, 0.2], { at: [0, 0, -1.4] }),
      muddy('#ffb52e', { at: [0, 0.25, 0], turn: [0, -24, -6], size: 0.78 }),
      ring(gloss('#ff8ac8'), 1.82, 0.13, { at: [0, 0, 0.2] }),
      tube(
        '#ffffff',
        [
          [-1.25, 0.75, 1.1],
          [-0.9, 1.18, 1.1],
          [-0.45, 1.42, 1.05],
        ],
        0.13,
      ),
      arrow(gloss('#ff2f4a'), { at: [1.15, -1.35, 1], turn: [0, 0, 180], size: 0.72 }),
    ]),
  // The horn's bell starts with radius 0.2, the same as the tube's thickness, and sits near the
  // tube's last point so the two join. Its profile flares to 1 and then goes back down to the
  // centre, leaving a hollow mouth. The two arcs share a centre, with radii 0.5 and 1.
  honk: () =>
    group([
      ball(gloss('#2b2f4a'), [0.85, 0.8, 0.8], { at: [-1.35, -0.75, 0] }),
      tube(
        gold(),
        [
          [-0.7, -0.4, 0],
          [0, 0.1, 0],
          [0.2, 0.75, 0],
          [-0.35, 0.85, 0],
          [-0.2, 0.2, 0],
          [0.6, 0.4, 0],
        ],
        0.2,
      ),
      lathe(
        gold(),
        [
          [0.2, 0],
          [0.36, 0.5],
          [1, 1.1],
          [0.85, 1.12],
          [0, 0.5],
        ],
        { at: [0.5, 0.35, 0], turn: [0, 0, -62] },
      ),
      ...[0.5, 1].map((reach) =>
        ring(gloss('#ff8ac8'), reach, 0.15, { arc: 84, at: [1.75, 1, 0], turn: [0, 0, -14] }),
      ),
    ]),
  // Uses muddyCar directly because it needs other values than the muddy() helper passes. The rows
  // hold x, y, size and tilt for the drops.
  mud: () =>
    group([
      group([muddyCar('#ff5fb4', 0.1, 'splash', { at: [0, -1, 0] })], { turn: [6, -26, 8], size: 1.1 }),
      ...(
        [
          [-1.35, 1.1, 0.5, 34],
          [-0.5, 1.45, 0.42, 10],
          [-1.95, 0.25, 0.42, 62],
        ] as const
      ).map(([x, y, size, turn]) => drop(matte(MUD), { at: [x, y, 0.3], turn: [0, 0, turn], size })),
    ]),
  turbo: () =>
    group([
      brush('#2f6cf0', { at: [-0.85, 0, 0], turn: [0, 0, 12] }),
      brush('#ff5fb4', { at: [0.95, 0, 0.2], turn: [0, 0, 12] }),
    ]),
  // A turn of 90 lays the arms along x. They sit at 0.6 of the rotor distance, 0.87 against 1.45,
  // so they bridge the gap between body and rotors.
  drones: () =>
    group(
      [
        ball(gloss('#5a6a9a'), [0.85, 0.42, 0.7], { at: [0, 1.15, 0] }),
        ...[-1.45, 1.45].flatMap((x) => [
          pill(metal(), 0.13, 1.5, { at: [x * 0.6, 1.25, 0], turn: [0, 0, 90] }),
          ball(gloss('#ff8ac8'), [0.85, 0.1, 0.5], { at: [x, 1.55, 0] }),
          ball('#ffffff', 0.17, { at: [x, 1.6, 0.2] }),
        ]),
        arrow(gloss('#ff2f4a'), { at: [0, 0.2, 0.5], turn: [0, 0, 180], size: 0.75 }),
        muddy('#ff8a3d', { at: [0, -1.35, 0.2], turn: [0, -20, 0], size: 0.8 }),
      ],
      { turn: [6, 0, -8] },
    ),
  // The test `y > 0` picks out the upper deck and tilts it by 4 degrees. The decks' top surfaces
  // are at about -1.18 and 0.22, and the two cars are set at -1.2 and 0.25 to stand on them;
  // moving a deck means moving its car.
  carrier: () =>
    group(
      [
        car('#2f6cf0', 'van', { at: [1.6, -1.6, 0], size: 0.72 }),
        ...[-1.3, 0.1].map((y) =>
          box(gloss('#ffd23f'), 3, 0.24, 1.2, {
            at: [-0.95, y, 0],
            turn: [0, 0, y > 0 ? 4 : 0],
            edgeRadius: 0.1,
          }),
        ),
        ...[-2.2, 0.2].map((x) => pill(gloss('#ffd23f'), 0.12, 1.6, { at: [x, -0.6, 0.5] })),
        ...[-1.9, -0.9, 0].map((x) => ring('#2b2638', 0.27, 0.14, { at: [x, -1.6, 0.55] })),
        car('#ff5fb4', 'car', { at: [-1, -1.2, 0], size: 0.58 }),
        car('#3fd0a0', 'car', { at: [-1, 0.25, 0], size: 0.62 }),
      ],
      { turn: [8, -20, 0] },
    ),
  // The inner `blimp` is the imported function, not this entry.
  blimp: () =>
    group([
      blimp('#2f6cf0', '#ff8ac8', { at: [0, 1.2, 0], turn: [0, 18, -6], size: 1.05 }),
      arrow(gloss('#35c96a'), { at: [0, -0.2, 0.5], size: 0.75 }),
      muddy('#ffd23f', { at: [0, -1.65, 0.2], turn: [0, -16, 4], size: 0.7 }),
    ]),
  // The upper two lamps have dark, glossy colours and look switched off; the lowest uses a glowing
  // paint and is a little larger, so it reads as lit.
  jam: () =>
    group(
      [
        box(gloss('#2b2f4a'), 1.7, 3.7, 1, { edgeRadius: 0.42 }),
        ...(
          [
            ['#6a2a3a', 1.1],
            ['#6a5a2a', 0],
          ] as const
        ).map(([colour, y]) => ball(gloss(colour), [0.48, 0.48, 0.3], { at: [0, y, 0.45] })),
        ball(glow('#3fe07a', 0.45), [0.56, 0.56, 0.36], { at: [0, -1.1, 0.5] }),
        car('#ff5fb4', 'car', { at: [0.85, -2, 1], turn: [0, -20, 0], size: 0.62 }),
      ],
      { turn: [0, -14, -8] },
    ),
  // For the middle drop x is 0, which counts as false, so it hangs 0.45 lower than its neighbours,
  // at -1.3 instead of -0.85.
  storm: () =>
    group(
      [
        cloudWithFace(
          '#a8784a',
          { mood: 'angry', eyes: 'white', cheeks: false },
          { at: [0, 0.75, 0], size: 1.1 },
        ),
        ...[-1, 0, 1].map((x) => drop(matte(MUD), { at: [x, -0.85 - (x ? 0 : 0.45), 0.3], size: 0.75 })),
      ],
      { turn: [0, -8, 6] },
    ),
  // A blade is offset by 0.75 inside its own group, and turning the group carries it round the hub
  // to 20, 110, 200 or 290 degrees. Turning the ball itself would spin it on the spot; its own 28
  // degree turn gives the blade its pitch.
  fan: () =>
    group(
      [
        box(gloss('#ffd23f'), 3.5, 3.5, 0.9, { edgeRadius: 0.34 }),
        ball(matte('#23306a'), [1.5, 1.5, 0.2], { at: [0, 0, 0.42] }),
        ...[0, 90, 180, 270].map((turn) =>
          group(
            [ball(gloss('#ffffff'), [0.42, 0.72, 0.14], { at: [0.12, 0.75, 0.65], turn: [0, 28, -14] })],
            { turn: [0, 0, turn + 20] },
          ),
        ),
        ball(gloss('#ff5fb4'), 0.34, { at: [0, 0, 0.75] }),
        ring(metal('#dfe6f4'), 1.52, 0.15, { at: [0, 0, 0.6] }),
      ],
      { turn: [0, -26, 8] },
    ),
  // The mud spots are flattened to 0.12 in depth and lie just in front of the hand, so they look
  // like smears and not like balls.
  inspector: () =>
    group(
      [
        hand('#ffffff', gloss('#2b2f4a'), { at: [0, -0.2, 0] }),
        ball(matte(MUD), [0.24, 0.3, 0.12], { at: [-0.24, 1.85, 0.22] }),
        ball(matte(MUD), [0.24, 0.26, 0.12], { at: [0.19, 1.8, 0.22] }),
        ball(matte(MUD), [0.42, 0.3, 0.12], { at: [0.05, -0.1, 0.3] }),
      ],
      { turn: [0, -18, 14] },
    ),
  // The spots belong to the box's group and follow its 8 degree tilt. They are centred at z =
  // 0.64, just inside the front at 0.65, so they show as shallow bumps. The head is outside that
  // group and doesn't take on the box's tilt.
  trophy: () =>
    group(
      [
        post(gloss('#2b2f4a'), 1, 0.85, 0.7, { at: [0, -1.9, 0], edgeRadius: 0.14 }),
        post(gold(), 0.3, 0.45, 0.8, { at: [0, -1.3, 0] }),
        group(
          [
            box(gold('#ffd02e'), 2.7, 1.35, 1.3, { edgeRadius: 0.42 }),
            ...(
              [
                [-0.85, 0.25],
                [-0.3, -0.25],
                [0.35, 0.2],
                [0.9, -0.2],
              ] as const
            ).map(([x, y]) => ball(gold('#d99a1f'), [0.17, 0.14, 0.08], { at: [x, y, 0.64] })),
          ],
          { at: [0, 0.15, 0], turn: [0, 0, 8] },
        ),
        group([headOf({ ...heroes.suds, face: { mood: 'laugh' } })], { at: [0, 1.55, 0], size: 0.62 }),
      ],
      { turn: [0, -14, -6] },
    ),
};
