/*
 * Builds toy food from simple solids, with one builder for each dish and a `fruit` builder that
 * chooses by name. Each builder places its parts at coordinates around the origin and hands
 * `where` to the outer group, so callers position the finished food and not its parts. The
 * builders share no mutable state. Round arrangements use a rounded step in radians, such as 0.628
 * for ten parts, so a change of count needs a new step as well.
 */
import type { Group } from 'three';
import { createRandom } from '../studio/random.ts';
import { type Colour, darker, felt, gloss, lighter, matte, paint, striped } from '../studio/paint.ts';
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
import { roundCorners } from './shapes.ts';

/**
 * Reduces a paint object to its plain colour string, without its pattern or finish, so that
 * `drink` can pass it to `lighter`.
 */
const getCssColour = (colour: Colour) => (typeof colour === 'string' ? colour : colour.colour);

/**
 * A burger. All food in this file has a radius of about one unit around the origin, so that `face` can draw a
 * face on it.
 */
export function burger(where: Placement = {}): Group {
  const bun = matte('#f0a848');
  const seeds: Point[] = [
    [0, 0.9, 0.35],
    [0.4, 0.78, 0.45],
    [-0.42, 0.8, 0.42],
    [0.15, 0.62, 0.8],
    [-0.25, 0.58, 0.82],
    [0.62, 0.55, 0.62],
  ];
  // The lettuce has 17 points at steps of about a sixteenth of a turn, so the last meets the
  // first. Heights alternate between 0.1 and 0.2, and points 0 and 16 are both even, so the ends
  // also meet in height.
  return group(
    [
      lathe(bun, [
        [0, 0.95],
        [0.7, 0.8],
        [1.02, 0.35],
        [0.9, 0.18],
        [0, 0.16],
      ]),
      ...seeds.map((at) => ball('#fff1cf', [0.09, 0.05, 0.07], { at })),
      tube(
        '#6fd04a',
        Array.from({ length: 17 }, (_, i): Point => [
          Math.cos(i * 0.393) * 0.94,
          0.1 + (i % 2) * 0.1,
          Math.sin(i * 0.393) * 0.94,
        ]),
        0.12,
      ),
      box('#ffc93a', 1.55, 0.12, 1.55, { at: [0, 0, 0], turn: [0, 45, 0], edgeRadius: 0.05 }),
      post(matte('#7a4128'), 0.98, 0.98, 0.32, { at: [0, -0.36, 0], edgeRadius: 0.15 }),
      post(bun, 0.88, 0.98, 0.42, { at: [0, -0.78, 0], edgeRadius: 0.18 }),
    ],
    where,
  );
}

/**
 * A donut with its icing towards +z. The icing ring is thinner than the dough but moved forward by
 * 0.09, so it covers the front and leaves the back bare.
 */
export function donut(icingColour: Colour = '#ff7db5', where: Placement = {}): Group {
  const random = createRandom('sprinkles');
  const colours = ['#ffe14d', '#5fd0ff', '#ffffff', '#8be35a'];
  return group(
    [
      ring(matte('#e8a052'), 0.66, 0.36),
      ring(gloss(icingColour), 0.66, 0.33, { at: [0, 0, 0.09] }),
      ...Array.from({ length: 18 }, (_, i) => {
        // 0.349 radians is 20 degrees, so 18 sprinkles go round once.
        const angle = i * 0.349;
        // The result lies between 0.48 and 0.84, near the icing's crest. That crest is at z 0.42,
        // so sprinkles at z 0.39 are partly sunk in.
        const distance = 0.66 + random(-0.18, 0.18);
        return pill(random.pick(colours), 0.04, 0.2, {
          at: [Math.cos(angle) * distance, Math.sin(angle) * distance, 0.39],
          turn: [0, 0, random(0, 180)],
        });
      }),
    ],
    where,
  );
}

/**
 * A slice of pizza, its tip down and its crust at the top.
 */
export function pizza(where: Placement = {}): Group {
  const slice: Point2D[] = [
    [0, -1.05],
    [0.82, 0.62],
    [-0.82, 0.62],
  ];
  // The crust's ends repeat the two upper corners of `slice`, and its middle bows up to 0.86.
  // Moving a corner means moving the crust too.
  return group(
    [
      slab(matte('#ffd15a'), roundCorners(slice, 0.12), 0.22, { edgeRadius: 0.1 }),
      tube(
        matte('#d98c42'),
        [
          [-0.82, 0.62, 0.03],
          [0, 0.86, 0.03],
          [0.82, 0.62, 0.03],
        ],
        0.2,
      ),
      ...(
        [
          [-0.28, 0.3, 0.13],
          [0.32, 0.2, 0.13],
          [0.02, -0.3, 0.13],
        ] as Point[]
      ).map((at) => ball('#e8402f', [0.2, 0.2, 0.06], { at })),
      ...(
        [
          [0.05, 0.42, 0.14],
          [-0.2, -0.08, 0.14],
        ] as Point[]
      ).map((at) => ball('#4fb04a', [0.1, 0.06, 0.05], { at, turn: [0, 0, 30] })),
    ],
    where,
  );
}

/**
 * A cone with two scoops and a cherry. The top scoop's colour comes first, although the lower
 * scoop is built first.
 */
export function iceCream(
  topScoopColour: Colour = '#ff9ac2',
  lowerScoopColour: Colour = '#fff0c8',
  where: Placement = {},
): Group {
  // The parts overlap so that no gap shows: the cone ends at y -0.05, the lower scoop spans -0.44
  // to 0.68, and the top scoop starts at 0.24.
  return group(
    [
      post(
        paint('#e0a052', { pattern: 'checks', patternColour: '#c9843a', patternSize: 0.2 }),
        0.08,
        0.52,
        1.15,
        {
          at: [0, -1.2, 0],
          edgeRadius: 0.07,
        },
      ),
      ball(felt(lowerScoopColour), 0.56, { at: [0, 0.12, 0] }),
      ball(felt(topScoopColour), 0.48, { at: [0.04, 0.72, 0] }),
      ball(gloss('#ff2e4d'), 0.15, { at: [0.08, 1.25, 0] }),
    ],
    where,
  );
}

export function cupcake(icingColour: Colour = '#ff9ac2', where: Placement = {}): Group {
  // The icing rings shrink as they rise, with radii 0.5, 0.3 and 0.1. The last is 0.26 thick, more
  // than its radius, so its hole is closed under the cherry.
  return group(
    [
      post(striped('#5fb8ff', '#ffffff', 'rays', 9), 0.56, 0.8, 0.85, {
        at: [0, -1, 0],
        edgeRadius: 0.08,
      }),
      ...[0, 1, 2].map((i) =>
        ring(felt(icingColour), 0.5 - i * 0.2, 0.34 - i * 0.04, {
          at: [0, 0.02 + i * 0.34, 0],
          turn: [90, 0, 0],
        }),
      ),
      ball(gloss('#ff2e4d'), 0.19, { at: [0, 1.02, 0] }),
    ],
    where,
  );
}

export function cake(icingColour: Colour = '#ff8fb8', where: Placement = {}): Group {
  // Ten drips at steps of 0.628 radians go round once. Their length repeats 0.4, 0.5, 0.6, which
  // makes the icing's edge uneven. Each candle and its flame share one x.
  return group(
    [
      post(matte('#fff2df'), 1, 1, 0.75, { at: [0, -0.9, 0], edgeRadius: 0.12 }),
      post(gloss(icingColour), 1.04, 1.03, 0.3, { at: [0, -0.3, 0], edgeRadius: 0.14 }),
      ...Array.from({ length: 10 }, (_, i) =>
        pill(gloss(icingColour), 0.13, 0.4 + (i % 3) * 0.1, {
          at: [Math.cos(i * 0.628) * 0.95, -0.3, Math.sin(i * 0.628) * 0.95],
        }),
      ),
      ...[-0.4, 0, 0.4].flatMap((x, i) => [
        pill(['#5fb8ff', '#ffd34d', '#8be35a'][i] ?? '#ffffff', 0.075, 0.55, { at: [x, 0.25, 0.1] }),
        ball(paint('#ffb52e', { glow: 0.8 }), [0.08, 0.14, 0.08], { at: [x, 0.62, 0.1] }),
      ]),
    ],
    where,
  );
}

/**
 * `fruit` has a case for each name and no default. Under strict null checks a new name without a
 * case is a compile error, because the function could then end without a group.
 */
export type Fruit =
  | 'apple'
  | 'orange'
  | 'banana'
  | 'cherry'
  | 'strawberry'
  | 'melon'
  | 'grapes'
  | 'pumpkin'
  | 'carrot'
  | 'tomato'
  | 'lemon'
  | 'pineapple';

export function fruit(kind: Fruit = 'apple', where: Placement = {}): Group {
  // The apple and the grapes use this stalk. It has to be built in each call: a three.js object
  // has one parent, so a shared stalk would leave the earlier fruit.
  const stalk = tube(
    '#7a4a2a',
    [
      [0, 0.7, 0],
      [0.06, 0.95, 0],
      [0.16, 1.12, 0],
    ],
    0.06,
  );
  const leaf = ball('#4fc04a', [0.3, 0.08, 0.16], { at: [0.38, 1, 0], turn: [0, 0, 22] });
  switch (kind) {
    // The profile falls from 0.76 at radius 0.5 to 0.6 on the axis, which makes the hollow where
    // the stalk starts.
    case 'apple':
      return group(
        [
          lathe(gloss('#f0303f'), [
            [0, -0.78],
            [0.32, -0.88],
            [0.82, -0.3],
            [0.92, 0.25],
            [0.5, 0.76],
            [0, 0.6],
          ]),
          stalk,
          leaf,
        ],
        where,
      );
    case 'orange':
      return group(
        [ball(matte('#ff9420'), 0.92), ball('#4f9e3a', [0.16, 0.06, 0.16], { at: [0, 0.9, 0] }), leaf],
        where,
      );
    // Five leaves, 1.257 radians or 72 degrees apart. Their turn is negative because a positive
    // turn about y moves +x towards -z, while the positions advance towards +z.
    case 'tomato':
      return group(
        [
          ball(gloss('#f53b2e'), [1, 0.84, 1]),
          ...[0, 1, 2, 3, 4].map((i) =>
            ball('#4fb04a', [0.3, 0.06, 0.1], {
              at: [Math.cos(i * 1.257) * 0.26, 0.82, Math.sin(i * 1.257) * 0.26],
              turn: [0, -i * 72, -12],
            }),
          ),
        ],
        where,
      );
    // The turn belongs to the lathe and not to the group, so the lemon lies tilted and the leaf
    // keeps its place.
    case 'lemon':
      return group(
        [
          lathe(
            matte('#ffe02e'),
            [
              [0, -1.05],
              [0.2, -0.92],
              [0.68, -0.35],
              [0.7, 0.25],
              [0.22, 0.88],
              [0, 1],
            ],
            { turn: [0, 0, 60] },
          ),
          leaf,
        ],
        where,
      );
    case 'banana':
      return group(
        [
          tube(
            matte('#ffd92e'),
            [
              [-0.85, 0.75, 0],
              [-0.5, -0.2, 0],
              [0.15, -0.62, 0],
              [0.95, -0.45, 0],
            ],
            [0.14, 0.32, 0.32, 0.12],
          ),
          ball('#7a4a2a', 0.13, { at: [-0.88, 0.84, 0] }),
        ],
        where,
      );
    // Both stems end at [0.1, 0.95, 0], which joins the pair.
    case 'cherry':
      return group(
        [
          ...[-1, 1].flatMap((side) => [
            ball(gloss('#e8203f'), 0.5, { at: [side * 0.52, -0.5, 0] }),
            tube(
              '#5a9e3a',
              [
                [side * 0.5, -0.1, 0],
                [side * 0.3, 0.5, 0],
                [0.1, 0.95, 0],
              ],
              0.06,
            ),
          ]),
          ball('#4fc04a', [0.36, 0.1, 0.18], { at: [0.42, 0.95, 0], turn: [0, 0, 12] }),
        ],
        where,
      );
    // The seeds fill a grid of 3 by 3: i = 5 is the right column of the middle row, at x 0.34, y
    // -0.06 and z 0.46. Depth drops towards the sides and the tip, where the berry curves away.
    case 'strawberry':
      return group(
        [
          lathe(gloss('#ff2e4a'), [
            [0, -1],
            [0.4, -0.62],
            [0.8, 0.15],
            [0.68, 0.6],
            [0, 0.72],
          ]),
          ...Array.from({ length: 9 }, (_, i) =>
            ball('#ffe08a', [0.05, 0.075, 0.04], {
              at: [
                ((i % 3) - 1) * 0.34,
                0.3 - Math.floor(i / 3) * 0.36,
                0.68 - Math.floor(i / 3) * 0.14 - Math.abs((i % 3) - 1) * 0.08,
              ],
            }),
          ),
          ...[0, 1, 2, 3, 4, 5].map((i) =>
            ball('#4fc04a', [0.34, 0.07, 0.14], {
              at: [Math.cos(i * 1.047) * 0.32, 0.72, Math.sin(i * 1.047) * 0.32],
              turn: [0, -i * 60, -16],
            }),
          ),
        ],
        where,
      );
    case 'melon': {
      // The lower half of a unit circle, raised by 0.45 to bring it nearer the origin: point 0 is
      // [-1, 0.45], point 12 is [0, -0.55] and point 24 is [1, 0.45].
      const half = Array.from({ length: 25 }, (_, i): Point2D => [
        Math.cos(Math.PI + (i / 24) * Math.PI),
        Math.sin(Math.PI + (i / 24) * Math.PI) + 0.45,
      ]);
      // Rind, pale layer and flesh use one outline at scales 1, 0.9 and 0.81. Each is thicker than
      // the one before, so it shows in front. The y shifts keep the cut edges level: 0.45 * 0.81 +
      // 0.09 is about 0.45.
      return group(
        [
          slab('#3fae4a', half, 0.42, { edgeRadius: 0.08 }),
          slab('#eaffd0', half, 0.46, { edgeRadius: 0.06, at: [0, 0.05, 0], size: [0.9, 0.9, 1] }),
          slab('#ff4258', half, 0.5, { edgeRadius: 0.08, at: [0, 0.09, 0], size: [0.81, 0.81, 1] }),
          ...(
            [
              [-0.4, 0.15],
              [0, 0],
              [0.4, 0.15],
              [-0.2, -0.25],
              [0.22, -0.25],
            ] as Point2D[]
          ).map(([x, y]) => ball('#2a1a20', [0.05, 0.08, 0.04], { at: [x, y, 0.26] })),
        ],
        where,
      );
    }
    // Each row is centred: four grapes have x -0.72, -0.24, 0.24 and 0.72. Those with an odd index
    // come forward by 0.12, so the bunch is not flat.
    case 'grapes':
      return group(
        [
          ...[4, 3, 2, 1].flatMap((count, row) =>
            Array.from({ length: count }, (_, i) =>
              ball(gloss('#8a3fd8'), 0.3, {
                at: [(i - (count - 1) / 2) * 0.48, 0.45 - row * 0.42, (i % 2) * 0.12],
              }),
            ),
          ),
          stalk,
          leaf,
        ],
        where,
      );
    // Nine ribs at steps of 0.698 radians, or 40 degrees, go round once. Neighbouring centres are
    // about 0.36 apart and the ribs 0.88 wide, so they merge into one body with grooves.
    case 'pumpkin':
      return group(
        [
          ...Array.from({ length: 9 }, (_, i) =>
            ball(matte(i % 2 ? '#ff8a1f' : '#ff9a33'), [0.44, 0.78, 0.44], {
              at: [Math.cos(i * 0.698) * 0.52, 0, Math.sin(i * 0.698) * 0.52],
            }),
          ),
          tube(
            '#5a8a3a',
            [
              [0, 0.65, 0],
              [0.05, 0.92, 0],
              [0.24, 1.1, 0],
            ],
            [0.14, 0.08],
          ),
        ],
        where,
      );
    // The three leaves start from one point and fan out in x; the middle one, with side 0, stays
    // upright.
    case 'carrot':
      return group(
        [
          lathe(matte('#ff8420'), [
            [0, -1.15],
            [0.1, -1.05],
            [0.34, 0.2],
            [0.36, 0.5],
            [0, 0.66],
          ]),
          ...[-1, 0, 1].map((side) =>
            tube(
              '#4fc04a',
              [
                [0, 0.6, 0],
                [side * 0.18, 0.95, 0],
                [side * 0.4, 1.25, 0],
              ],
              [0.08, 0.12, 0.05],
            ),
          ),
        ],
        where,
      );
    // Seven leaves at steps of 0.9 radians make about one turn. They start on the axis, inside the
    // fruit's top at 0.6, and lean out as they rise.
    case 'pineapple':
      return group(
        [
          ball(
            paint('#ffbe2e', { pattern: 'checks', patternColour: '#f09a1f', patternSize: 0.24, lacquer: 0 }),
            [0.68, 0.9, 0.68],
            { at: [0, -0.3, 0] },
          ),
          ...[0, 1, 2, 3, 4, 5, 6].map((i) =>
            tube(
              i % 2 ? '#4fc04a' : '#3fa83f',
              [
                [0, 0.5, 0],
                [Math.cos(i * 0.9) * 0.24, 0.95, Math.sin(i * 0.9) * 0.24],
                [Math.cos(i * 0.9) * 0.58, 1.25, Math.sin(i * 0.9) * 0.58],
              ],
              [0.13, 0.1, 0.03],
            ),
          ),
        ],
        where,
      );
  }
}

export function lollipop(colour: Colour = '#ff4d7b', where: Placement = {}): Group {
  // The radius grows with the angle, from 0.08 to 0.674 over a little more than two turns. Even
  // with the tube's own 0.065 the swirl stays within the disc's radius of 0.78.
  const swirl = Array.from({ length: 34 }, (_, i): Point => [
    Math.cos(i * 0.42) * (0.08 + i * 0.018),
    0.4 + Math.sin(i * 0.42) * (0.08 + i * 0.018),
    0.17,
  ]);
  return group(
    [
      ball(gloss(colour), [0.78, 0.78, 0.24], { at: [0, 0.4, 0] }),
      tube(gloss('#ffffff'), swirl, 0.065),
      pill(matte('#ffffff'), 0.075, 1.6, { at: [0, -0.95, 0] }),
    ],
    where,
  );
}

/**
 * An egg, wider below than above. `colour` goes to the lathe as it is, so a paint object passed in
 * is not wrapped in another finish.
 */
export function egg(colour: Colour = '#fff4e2', where: Placement = {}): Group {
  return group(
    [
      lathe(colour, [
        [0, -0.92],
        [0.52, -0.78],
        [0.76, -0.2],
        [0.6, 0.5],
        [0.3, 0.9],
        [0, 1],
      ]),
    ],
    where,
  );
}

export function drink(colour: Colour = '#ff5d5d', where: Placement = {}): Group {
  // At y -0.2, halfway up, the glass has a radius of 0.6. The light patch at z 0.58 reaches 0.64
  // and so shows on the front, and its turn of 6 degrees follows the widening wall.
  return group(
    [
      post(paint(colour), 0.5, 0.7, 1.5, { at: [0, -0.95, 0], edgeRadius: 0.09 }),
      post('#ffffff', 0.76, 0.74, 0.18, { at: [0, 0.5, 0], edgeRadius: 0.07 }),
      tube(
        striped('#ffffff', '#ff4d6d', 'rows', 0.16),
        [
          [0.1, 0.5, 0],
          [0.2, 1.15, 0],
          [0.6, 1.35, 0],
        ],
        0.09,
      ),
      ball(lighter(getCssColour(colour), 0.6), [0.28, 0.28, 0.06], { at: [0, -0.2, 0.58], turn: [6, 0, 0] }),
    ],
    where,
  );
}

export function cookie(where: Placement = {}): Group {
  const chips: Point2D[] = [
    [-0.4, 0.35],
    [0.3, 0.45],
    [0.05, -0.02],
    [-0.48, -0.3],
    [0.5, -0.18],
    [0.05, -0.58],
  ];
  // Chips sit lower the further out they are, as the cookie curves away: z is about 0.246 for the
  // one at [0.05, -0.02] and 0.207 for the one at [-0.4, 0.35].
  return group(
    [
      ball(matte('#d99a52'), [0.95, 0.95, 0.26]),
      ...chips.map(([x, y]) =>
        ball(darker('#7a4128', 0.2), [0.14, 0.12, 0.08], { at: [x, y, 0.25 - Math.hypot(x, y) * 0.08] }),
      ),
    ],
    where,
  );
}
