/*
 * Builds models of everyday and fairy-tale objects out of simple solids. Each exported function
 * lists its parts around a local origin and gives `where` to the outermost group, so placing a
 * model doesn't disturb how its parts fit together. Mirrored pairs come from mapping over -1 and
 * 1, rows and circles from an index. Offsets in one part often depend on sizes in its neighbours,
 * so change them together.
 */
import type { Group } from 'three';
import {
  type Colour,
  darker,
  felt,
  glass,
  glow,
  gloss,
  gold,
  lighter,
  matte,
  metal,
  paint,
} from '../studio/paint.ts';
import {
  ball,
  box,
  type Point2D,
  group,
  lathe,
  pill,
  type Point,
  post,
  ring,
  slab,
  tube,
  type Placement,
} from '../studio/solids.ts';
import { star } from './shapes.ts';
import { flame } from './things.ts';

/**
 * A Colour is either a CSS string or a paint object carrying that string in `colour`. `darker` and
 * `lighter` get the string alone, so a finish such as metal doesn't carry over: the clapper of a
 * gold bell has a darker tone of the gold, without its finish.
 */
const getCssColour = (colour: Colour) => (typeof colour === 'string' ? colour : colour.colour);

export function bucket(colour: Colour = '#4d9cff', contentColour?: Colour, where: Placement = {}): Group {
  // The profile climbs the outside, turns over the rim and comes back down inside to radius 0.74,
  // where a flat disc of radius 0.76 closes the opening. With a `contentColour` the disc lies at
  // 0.62, near the rim; without one it sinks to 0.42 in a darker tone of the bucket, so the bucket
  // looks empty.
  return group(
    [
      lathe(colour, [
        [0, -0.85],
        [0.56, -0.84],
        [0.85, 0.6],
        [0.92, 0.66],
        [0.92, 0.76],
        [0.8, 0.74],
        [0.74, 0.5],
      ]),
      ball(contentColour ?? darker(getCssColour(colour), 0.4), [0.76, 0.12, 0.76], {
        at: [0, contentColour ? 0.62 : 0.42, 0],
      }),
      ring(metal(), 0.86, 0.05, { at: [0, 0.66, 0], arc: 180, turn: [-16, 0, 0] }),
    ],
    where,
  );
}

export function torch(where: Placement = {}): Group {
  return group(
    [
      post(matte('#9a6238'), 0.16, 0.26, 1.4, { at: [0, -1.4, 0] }),
      ring(metal('#8f93a8'), 0.25, 0.07, { at: [0, -0.12, 0], turn: [90, 0, 0] }),
      flame({ at: [0, -0.1, 0], size: 1.15 }),
    ],
    where,
  );
}

export function chain(linkCount = 4, where: Placement = {}): Group {
  // Subtracting half of `linkCount - 1` centres the row: four links lie at x = -0.78, -0.26, 0.26
  // and 0.78. They alternate between 10 and 80 degrees about that axis so that neighbours
  // interlock. A count of 0 gives an empty group.
  return group(
    Array.from({ length: linkCount }, (_, i) =>
      ring(metal(), 0.27, 0.095, {
        at: [(i - (linkCount - 1) / 2) * 0.52, 0, 0],
        turn: [i % 2 ? 80 : 10, 0, 0],
        size: [1.35, 1, 1],
      }),
    ),
    where,
  );
}

export function magnet(colour: Colour = '#ff3d4d', where: Placement = {}): Group {
  // A 180 degree arc is an arch, so the half turn makes it a U. The legs stand at x = ±0.62, the
  // arc's radius, and must move with it. The metal tips are 0.01 thicker than the legs, so they
  // cover them where the two overlap.
  return group(
    [
      ring(gloss(colour), 0.62, 0.28, { at: [0, -0.1, 0], arc: 180, turn: [0, 0, 180] }),
      ...[-1, 1].flatMap((side) => [
        post(gloss(colour), 0.28, 0.28, 0.6, { at: [side * 0.62, -0.12, 0], edgeRadius: 0.02 }),
        post(metal('#e8ecf8'), 0.29, 0.29, 0.42, { at: [side * 0.62, 0.46, 0], edgeRadius: 0.07 }),
      ]),
    ],
    where,
  );
}

export function paintbrush(colour: Colour = '#ff4d7b', where: Placement = {}): Group {
  return group(
    [
      pill(matte('#e8a25c'), 0.14, 1.4, { at: [0, -0.55, 0] }),
      post(metal(), 0.2, 0.26, 0.36, { at: [0, 0.1, 0], edgeRadius: 0.04 }),
      lathe(felt(colour), [
        [0.2, 0.4],
        [0.32, 0.6],
        [0.26, 0.95],
        [0.08, 1.3],
        [0, 1.34],
      ]),
    ],
    where,
  );
}

export function umbrella(colour: Colour = '#ff4d6d', where: Placement = {}): Group {
  // Eight balls sit 45 degrees apart at radius 1.22, just inside the 1.25 rim. Their number has to
  // stay even, or two of the same colour would meet where the circle closes.
  return group(
    [
      lathe(paint(colour, { pattern: 'rays', patternColour: '#ffffff', patternSize: 4 }), [
        [1.25, 0],
        [1.1, 0.42],
        [0.62, 0.82],
        [0, 0.96],
      ]),
      ...Array.from({ length: 8 }, (_, i) =>
        ball(i % 2 ? '#ffffff' : colour, 0.12, {
          at: [Math.cos((i / 8) * Math.PI * 2) * 1.22, 0.02, Math.sin((i / 8) * Math.PI * 2) * 1.22],
        }),
      ),
      tube(
        '#6b4a8a',
        [
          [0, 1.15, 0],
          [0, 0, 0],
          [0, -1.05, 0],
          [0.16, -1.25, 0],
          [0.36, -1.08, 0],
        ],
        0.07,
      ),
    ],
    where,
  );
}

/** A clock whose hands stand at that hour. */
export function clock(colour: Colour = '#ff4d5e', hour = 10, where: Placement = {}): Group {
  // The pill is moved up by half its length inside its own group, so the turn swings it about the
  // clock's centre and not about its own middle. Positive turns run anticlockwise seen from the
  // front, hence the minus sign.
  const hand = (degrees: number, length: number) =>
    group([pill('#2a2140', 0.07, length, { at: [0, length / 2, 0.2] })], { turn: [0, 0, -degrees] });
  // Each hour is 30 degrees: hour 10 asks for 300, and 13 lands where 1 does. The long hand stays
  // at 12, so the clock is meant for whole hours.
  return group(
    [
      post(colour, 1, 1, 0.4, { at: [0, 0, -0.25], turn: [90, 0, 0], edgeRadius: 0.14 }),
      post(matte('#fffaf0'), 0.82, 0.82, 0.2, { at: [0, 0, 0], turn: [90, 0, 0], edgeRadius: 0.04 }),
      ...[0, 90, 180, 270].map((angle) =>
        group([ball('#2a2140', [0.06, 0.09, 0.04], { at: [0, 0.66, 0.2] })], { turn: [0, 0, angle] }),
      ),
      hand(hour * 30, 0.4),
      hand(0, 0.58),
      ball(colour, 0.1, { at: [0, 0, 0.24] }),
      ...[-1, 1].flatMap((side) => [
        ball(gold(), [0.34, 0.24, 0.3], { at: [side * 0.62, 0.95, 0], turn: [0, 0, side * -34] }),
        pill(colour, 0.1, 0.4, { at: [side * 0.6, -0.98, 0], turn: [0, 0, side * 28] }),
      ]),
    ],
    where,
  );
}

export function magnifier(colour: Colour = '#ffb52e', where: Placement = {}): Group {
  return group(
    [
      ring(colour, 0.66, 0.13, { at: [0, 0.35, 0] }),
      ball(glass('#bfeaff', 0.5), [0.62, 0.62, 0.1], { at: [0, 0.35, 0] }),
      pill(matte('#7a3ff2'), 0.16, 0.95, { at: [0, -0.85, 0] }),
    ],
    where,
  );
}

export function padlock(colour: Colour = gold(), where: Placement = {}): Group {
  return group(
    [
      tube(
        metal('#dfe5f2'),
        [
          [-0.42, -0.1, 0],
          [-0.42, 0.5, 0],
          [0, 0.92, 0],
          [0.42, 0.5, 0],
          [0.42, -0.1, 0],
        ],
        0.14,
      ),
      box(colour, 1.4, 1.1, 0.6, { at: [0, -0.45, 0], edgeRadius: 0.22 }),
      ball('#3a2a4d', [0.15, 0.15, 0.08], { at: [0, -0.36, 0.3] }),
      box('#3a2a4d', 0.13, 0.34, 0.1, { at: [0, -0.56, 0.29], edgeRadius: 0.04 }),
    ],
    where,
  );
}

export function bell(colour: Colour = gold(), where: Placement = {}): Group {
  return group(
    [
      lathe(colour, [
        [0, -0.4],
        [0.7, -0.5],
        [0.95, -0.52],
        [0.98, -0.4],
        [0.68, 0],
        [0.55, 0.52],
        [0.3, 0.82],
        [0, 0.9],
      ]),
      ball(darker(getCssColour(colour), 0.2), 0.22, { at: [0, -0.58, 0] }),
      ring(colour, 0.14, 0.06, { at: [0, 1, 0] }),
    ],
    where,
  );
}

export function drum(colour: Colour = '#ff3d5e', where: Placement = {}): Group {
  return group(
    [
      post(colour, 0.9, 0.9, 1, { at: [0, -0.5, 0], edgeRadius: 0.06 }),
      post(matte('#fff6e6'), 0.86, 0.86, 0.12, { at: [0, 0.46, 0], edgeRadius: 0.05 }),
      ...[-0.48, 0.5].map((y) => ring(gold(), 0.9, 0.085, { at: [0, y, 0], turn: [90, 0, 0] })),
      ...[-1, 1].map((side) =>
        group([pill(matte('#e8a25c'), 0.07, 1.3), ball('#ffffff', 0.14, { at: [0, -0.62, 0] })], {
          at: [side * 0.5, 1, 0.2],
          turn: [0, 0, side * 52],
        }),
      ),
    ],
    where,
  );
}

export function microphone(colour: Colour = '#8a5cff', where: Placement = {}): Group {
  return group(
    [
      ball(
        paint('#c9d2ea', { pattern: 'checks', patternColour: '#8f9ac2', patternSize: 0.1, metal: 0.4 }),
        0.56,
        {
          at: [0, 0.62, 0],
        },
      ),
      ring(gold(), 0.46, 0.08, { at: [0, 0.32, 0], turn: [90, 0, 0] }),
      post(gloss(colour), 0.2, 0.4, 1.5, { at: [0, -1.2, 0], edgeRadius: 0.1 }),
      box('#ffffff', 0.14, 0.3, 0.1, { at: [0, -0.2, 0.34], edgeRadius: 0.04 }),
    ],
    where,
  );
}

export function book(colour: Colour = '#4d7cff', where: Placement = {}): Group {
  // The covers begin at z = ±0.16 and the pages reach ±0.2, so they overlap and leave no slit.
  return group(
    [
      box(colour, 1.5, 1.9, 0.16, { at: [0, 0, 0.24], edgeRadius: 0.07 }),
      box(colour, 1.5, 1.9, 0.16, { at: [0, 0, -0.24], edgeRadius: 0.07 }),
      box(matte('#fff8e8'), 1.36, 1.74, 0.4, { at: [0.03, 0, 0], edgeRadius: 0.06 }),
      pill(colour, 0.3, 1.9, { at: [-0.7, 0, 0], size: [0.5, 1, 1] }),
      star(gold(), { at: [0.05, 0.12, 0.34], size: 0.42 }),
    ],
    where,
  );
}

export function phone(
  colour: Colour = '#2a2140',
  screenColour: Colour = '#5fd0ff',
  where: Placement = {},
): Group {
  return group(
    [
      box(gloss(colour), 1.1, 2, 0.24, { edgeRadius: 0.11 }),
      box(glow(screenColour, 0.35), 0.94, 1.7, 0.1, { at: [0, 0.02, 0.1], edgeRadius: 0.045 }),
    ],
    where,
  );
}

export function wand(colour: Colour = '#7a3ff2', where: Placement = {}): Group {
  // Ten corners, 36 degrees apart, alternate between radius 0.6 and 0.32 to make five points. Sine
  // gives x and cosine y, so the first corner is the tip straight up at (0, 0.6), followed by a
  // notch at about (0.19, 0.26).
  const spike = Array.from({ length: 10 }, (_, i): Point2D => [
    Math.sin((i * Math.PI) / 5) * (i % 2 ? 0.32 : 0.6),
    Math.cos((i * Math.PI) / 5) * (i % 2 ? 0.32 : 0.6),
  ]);
  return group(
    [
      pill(colour, 0.14, 1.7, { at: [0, -0.6, 0] }),
      slab(glow(gold(), 0.25), spike, 0.34, { at: [0, 0.62, 0], edgeRadius: 0.15 }),
    ],
    where,
  );
}

export function iceCube(where: Placement = {}): Group {
  return group(
    [
      box(glass('#a8e4ff', 0.62), 1.6, 1.6, 1.6, { edgeRadius: 0.24 }),
      ball(glass('#ffffff', 0.5), 0.12, { at: [0.3, 0.2, 0.5] }),
      ball(glass('#ffffff', 0.5), 0.08, { at: [-0.3, -0.25, 0.5] }),
    ],
    where,
  );
}

export function snowflake(colour: Colour = '#bfeaff', where: Placement = {}): Group {
  return group(
    [0, 60, 120, 180, 240, 300].map((angle) =>
      group(
        [
          pill(colour, 0.1, 1, { at: [0, 0.5, 0] }),
          ...[-1, 1].map((side) =>
            pill(colour, 0.08, 0.42, { at: [side * 0.14, 0.72, 0], turn: [0, 0, side * -45] }),
          ),
        ],
        { turn: [0, 0, angle] },
      ),
    ),
    where,
  );
}

export function anvil(colour: Colour = metal('#7d849c'), where: Placement = {}): Group {
  return group(
    [
      box(colour, 1.7, 0.5, 0.7, { at: [0.1, 0.4, 0], edgeRadius: 0.12 }),
      post(colour, 0.25, 0.08, 0.6, { at: [-0.7, 0.42, 0], turn: [0, 0, 90], edgeRadius: 0.07 }),
      box(colour, 0.7, 0.6, 0.55, { at: [0, -0.05, 0], edgeRadius: 0.12 }),
      box(colour, 1.3, 0.36, 0.8, { at: [0, -0.45, 0], edgeRadius: 0.12 }),
    ],
    where,
  );
}

/** A row of spikes, standing at height 0. */
export function spikes(count = 5, colour: Colour = metal('#c2cadd'), where: Placement = {}): Group {
  // The base grows with the row: five spikes are centred from x = -1.2 to 1.2 and, with a foot
  // radius of 0.28, reach 1.48, inside the base's half width of 1.6.
  return group(
    [
      box(matte('#6f6a8a'), count * 0.6 + 0.2, 0.26, 0.8, { at: [0, 0.1, 0], edgeRadius: 0.08 }),
      ...Array.from({ length: count }, (_, i) =>
        post(colour, 0.28, 0.05, 0.95, { at: [(i - (count - 1) / 2) * 0.6, 0.2, 0], edgeRadius: 0.05 }),
      ),
    ],
    where,
  );
}

export function portal(colour: Colour = '#a04dff', where: Placement = {}): Group {
  // The disc's sizes follow from the stretched frame: 0.95 × 0.8 = 0.76 and 0.95 × 1.1 ≈ 1.04. A
  // new ring radius or stretch therefore needs new disc sizes.
  return group(
    [
      ring(gloss(colour), 0.95, 0.17, { size: [0.8, 1.1, 1] }),
      ball(glow(lighter(getCssColour(colour), 0.35), 0.5), [0.76, 1.04, 0.08]),
      ...[0.62, 0.36].map((size, i) =>
        ring(glow(i ? '#ffffff' : colour, 0.6), size, 0.06, { at: [0, 0, 0.1], size: [0.8, 1.1, 1] }),
      ),
    ],
    where,
  );
}

export function cannon(colour: Colour = '#3a3454', where: Placement = {}): Group {
  // The gold ring has to sit on the barrel's axis. A turn of -62 degrees leaves the barrel 28
  // degrees above the horizontal, and the ring lies 1.33 right and 0.71 up from the barrel's own
  // position, which is the same slope. Whoever turns the barrel must move the ring too.
  return group(
    [
      post(gloss(colour), 0.55, 0.44, 1.7, {
        at: [-0.55, -0.1, 0],
        turn: [0, 0, -62],
        edgeRadius: 0.16,
      }),
      ring(gold(), 0.47, 0.1, { at: [0.78, 0.61, 0], turn: [0, 90, 28] }),
      ...[-1, 1].map((side) =>
        group([ring(matte('#a9602f'), 0.46, 0.13), ball(gold(), [0.17, 0.17, 0.14])], {
          at: [-0.2, -0.45, side * 0.55],
        }),
      ),
    ],
    where,
  );
}

/**
 * The points are read in the rope's own space, and `where` then moves the finished rope.
 */
export const ropeThrough = (points: readonly Point[], where: Placement = {}): Group =>
  group([tube(paint('#e0b070', { lacquer: 0, roughness: 0.9 }), points, 0.1)], where);
