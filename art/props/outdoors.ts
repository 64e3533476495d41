import { CircleGeometry, type Group } from 'three';
import { createRandom } from '../studio/random.ts';
import { type Colour, darker, felt, glass, glow, lighter, matte, metal, paint } from '../studio/paint.ts';
import {
  ball,
  box,
  group,
  lathe,
  pill,
  type Point,
  post,
  ring,
  solid,
  tube,
  type Placement,
} from '../studio/solids.ts';

const getCssColour = (colour: Colour) => (typeof colour === 'string' ? colour : colour.colour);

export function cloud(seed: number | string = 1, colour: Colour = '#ffffff', where: Placement = {}): Group {
  const random = createRandom(`cloud${seed}`);
  const puffCount = 6;
  return group(
    Array.from({ length: puffCount }, (_, i) => {
      const share = i / (puffCount - 1);
      const height = Math.sin(share * Math.PI);
      const radius = 0.42 + height * 0.45 + random(-0.08, 0.12);
      return ball(felt(colour), [radius * 1.12, radius, radius * 0.85], {
        at: [(share - 0.5) * 3, height * 0.3 + radius * 0.35, random(-0.25, 0.25)],
      });
    }),
    where,
  );
}

/** A tree standing at height 0, about 3 high. */
export function tree(
  kind: 'round' | 'pine' | 'palm' | 'apple' | 'bare' = 'round',
  colour: Colour = '#4fc065',
  where: Placement = {},
): Group {
  const wood = matte('#9a6238');
  switch (kind) {
    case 'pine':
      return group(
        [
          post(wood, 0.2, 0.16, 0.7),
          ...[0, 1, 2].map((i) =>
            post(i % 2 ? lighter(getCssColour(colour), 0.08) : colour, 1 - i * 0.24, 0.06, 1.25 - i * 0.1, {
              at: [0, 0.5 + i * 0.68, 0],
              edgeRadius: 0.16,
            }),
          ),
        ],
        where,
      );
    case 'palm':
      return group(
        [
          tube(
            wood,
            [
              [0, 0, 0],
              [0.15, 1, 0],
              [0.5, 2.2, 0],
            ],
            [0.22, 0.15],
          ),
          ...[0, 1, 2, 3, 4, 5, 6].map((i) => {
            const angle = i * 0.9;
            const out = (r: number, y: number): Point => [
              0.5 + Math.cos(angle) * r,
              2.25 + y,
              Math.sin(angle) * r,
            ];
            return tube(
              i % 2 ? colour : darker(getCssColour(colour), 0.12),
              [out(0, 0), out(0.7, 0.35), out(1.3, -0.1), out(1.5, -0.55)],
              [0.08, 0.2, 0.17, 0.04],
            );
          }),
          ball('#7a4a2a', 0.17, { at: [0.65, 2.1, 0.2] }),
        ],
        where,
      );
    case 'bare':
      return group(
        [
          tube(
            wood,
            [
              [0, 0, 0],
              [0.05, 1, 0],
              [-0.1, 1.9, 0],
            ],
            [0.24, 0.13],
          ),
          tube(
            wood,
            [
              [0, 1, 0],
              [0.5, 1.6, 0],
              [0.6, 2.3, 0],
            ],
            [0.13, 0.05],
          ),
          tube(
            wood,
            [
              [0, 1.3, 0],
              [-0.6, 1.8, 0],
              [-0.8, 2.4, 0],
            ],
            [0.12, 0.05],
          ),
        ],
        where,
      );
    case 'apple':
    case 'round':
      return group(
        [
          tube(
            wood,
            [
              [0, 0, 0],
              [0.04, 0.6, 0],
              [0, 1.3, 0],
            ],
            [0.24, 0.17],
          ),
          ball(felt(colour), 0.95, { at: [0, 2, 0] }),
          ball(felt(lighter(getCssColour(colour), 0.08)), 0.64, { at: [0.68, 1.65, 0.1] }),
          ball(felt(darker(getCssColour(colour), 0.08)), 0.6, { at: [-0.7, 1.6, 0.1] }),
          ...(kind === 'apple'
            ? (
                [
                  [0.3, 2.2, 0.85],
                  [-0.35, 1.75, 0.85],
                  [0.75, 1.6, 0.68],
                  [-0.2, 2.55, 0.7],
                ] as Point[]
              ).map((at) => ball('#ff3d4d', 0.15, { at }))
            : []),
        ],
        where,
      );
  }
}

export function bush(colour: Colour = '#5fca6c', where: Placement = {}): Group {
  return group(
    [
      ball(felt(colour), 0.55, { at: [0, 0.35, 0] }),
      ball(felt(colour), 0.42, { at: [0.55, 0.25, 0.05] }),
      ball(felt(colour), 0.4, { at: [-0.52, 0.24, 0.08] }),
    ],
    where,
  );
}

export function flower(colour: Colour = '#ff6fa8', where: Placement = {}): Group {
  return group(
    [
      tube(
        '#3fae57',
        [
          [0, 0, 0],
          [0.04, 0.5, 0],
        ],
        0.05,
      ),
      ...[0, 1, 2, 3, 4].map((i) =>
        ball(colour, [0.17, 0.17, 0.09], {
          at: [Math.cos(i * 1.257) * 0.18, 0.66 + Math.sin(i * 1.257) * 0.18, 0],
        }),
      ),
      ball('#ffd34d', 0.12, { at: [0, 0.66, 0.05] }),
    ],
    where,
  );
}

export function mushroom(colour: Colour = '#ff4d4d', where: Placement = {}): Group {
  return group(
    [
      lathe(matte('#fff1dc'), [
        [0, 0],
        [0.34, 0.02],
        [0.27, 0.5],
        [0.32, 0.9],
        [0, 0.95],
      ]),
      lathe(colour, [
        [0, 0.72],
        [0.85, 0.66],
        [1, 0.82],
        [0.85, 1.25],
        [0, 1.6],
      ]),
      ...(
        [
          [0, 1.38, 0.55],
          [0.55, 1.15, 0.5],
          [-0.55, 1.12, 0.52],
          [0.05, 1.0, 0.88],
        ] as Point[]
      ).map((at, i) => ball('#ffffff', [0.16, 0.14, 0.1 + i * 0.01], { at, turn: [-35, at[0] * 60, 0] })),
    ],
    where,
  );
}

export function rock(seed: number | string = 1, colour: Colour = '#9a93ad', where: Placement = {}): Group {
  const random = createRandom(`rock${seed}`);
  return group(
    Array.from({ length: 4 }, (_, i) =>
      ball(matte(colour), [random(0.4, 0.75), random(0.35, 0.65), random(0.4, 0.6)], {
        at: [(i - 1.5) * 0.42, random(0.1, 0.35), random(-0.3, 0.3)],
        turn: [0, random(0, 90), random(-20, 20)],
      }),
    ),
    where,
  );
}

/** A small house at height 0, about 2.4 high. */
export function house(
  wallColour: Colour = '#ffe2b8',
  roofColour: Colour = '#ff5d4d',
  where: Placement = {},
): Group {
  return group(
    [
      box(wallColour, 1.8, 1.4, 1.5, { at: [0, 0.7, 0], edgeRadius: 0.12 }),
      post(roofColour, 1.52, 0.12, 1.15, {
        at: [0, 1.3, 0],
        sides: 4,
        turn: [0, 45, 0],
        edgeRadius: 0.14,
        size: [1, 1, 0.92],
      }),
      box('#8a5233', 0.44, 0.78, 0.14, { at: [-0.35, 0.42, 0.73], edgeRadius: 0.06 }),
      box(glow('#ffe9a0', 0.25), 0.46, 0.46, 0.12, { at: [0.4, 0.85, 0.74], edgeRadius: 0.06 }),
      box(darker(getCssColour(roofColour), 0.2), 0.3, 0.7, 0.3, { at: [0.55, 2, -0.1], edgeRadius: 0.07 }),
    ],
    where,
  );
}

/** A tower block with lit windows, standing at height 0. */
export function tower(
  seed: number | string,
  height = 5,
  colour: Colour = '#7d8bd6',
  where: Placement = {},
): Group {
  const random = createRandom(`tower${seed}`);
  const rows = Math.floor(height / 0.7) - 1;
  return group(
    [
      box(colour, 2, height, 1.8, { at: [0, height / 2, 0], edgeRadius: 0.16 }),
      ...Array.from({ length: rows * 3 }, (_, i) =>
        box(
          random() > 0.35 ? glow('#ffe08a', 0.35) : paint(darker(getCssColour(colour), 0.35)),
          0.34,
          0.38,
          0.1,
          {
            at: [((i % 3) - 1) * 0.56, 0.8 + Math.floor(i / 3) * 0.7, 0.9],
            edgeRadius: 0.045,
          },
        ),
      ),
      box(darker(getCssColour(colour), 0.15), 0.9, 0.4, 0.8, {
        at: [random(-0.4, 0.4), height + 0.15, 0],
        edgeRadius: 0.08,
      }),
    ],
    where,
  );
}

export function hill(colour: Colour, width: number, height: number, where: Placement = {}): Group {
  return group([ball(matte(colour), [width, height, width * 0.7])], where);
}

export function mountain(colour: Colour = '#8c86c9', where: Placement = {}): Group {
  return group(
    [
      post(matte(colour), 2.2, 0.2, 3.2, { edgeRadius: 0.3, sides: 7 }),
      post(matte('#ffffff'), 0.95, 0.18, 1.15, { at: [0, 2.16, 0], edgeRadius: 0.16, sides: 7 }),
    ],
    where,
  );
}

export function volcano(where: Placement = {}): Group {
  return group(
    [
      lathe(matte('#7a4a52'), [
        [2.4, 0],
        [1.6, 0.8],
        [0.95, 2.1],
        [0.75, 2.6],
        [0.5, 2.5],
        [0, 2.3],
      ]),
      ball(glow('#ff7a1f', 1.2), [0.58, 0.18, 0.58], { at: [0, 2.5, 0] }),
      tube(
        glow('#ff7a1f', 1),
        [
          [0.3, 2.55, 0.55],
          [0.45, 1.9, 1],
          [0.3, 1.2, 1.35],
          [0.5, 0.6, 1.8],
        ],
        [0.2, 0.16, 0.2],
      ),
    ],
    where,
  );
}

/**
 * Waves, `width` by `depth` units large, with their surface at about height 0. With another colour, they are
 * lava or slime.
 */
export function waves(colour: Colour, width: number, depth: number, where: Placement = {}): Group {
  const rows = Math.ceil(depth / 0.8);
  const shine = typeof colour === 'string' ? paint(colour, { roughness: 0.2, lacquer: 1 }) : colour;
  return group(
    [
      box(shine, width, 0.5, depth, { at: [0, -0.42, 0], edgeRadius: 0.1 }),
      ...Array.from({ length: rows }, (_, row) => {
        const z = (row / rows - 0.5) * depth + 0.4;
        const points = Array.from({ length: Math.ceil(width) + 1 }, (__, i): Point => [
          i - width / 2,
          -0.2 + Math.sin(i * 1.9 + row * 2.2) * 0.14,
          z + Math.sin(i + row) * 0.08,
        ]);
        return tube(row % 2 ? shine : { ...shine, colour: lighter(shine.colour, 0.12) }, points, 0.34);
      }),
    ],
    where,
  );
}

/** Calm water with bright spots of light. Its surface is at height 0. */
export function pool(colour: string, width: number, depth: number, where: Placement = {}): Group {
  const random = createRandom('pool');
  const light = paint(lighter(colour, 0.45), { roughness: 0.2, lacquer: 1 });
  return group(
    [
      box(paint(colour, { roughness: 0.25, lacquer: 1 }), width, 0.5, depth, {
        at: [0, -0.25, 0],
        edgeRadius: 0.05,
      }),
      ...Array.from({ length: Math.ceil((width * depth) / 22) }, () =>
        solid(light, new CircleGeometry(1, 14), {
          at: [random(-0.5, 0.5) * width, 0.02, random(-0.5, 0.5) * depth],
          turn: [-90, 0, 0],
          size: [random(0.4, 1.1), random(0.08, 0.14), 1],
        }),
      ),
    ],
    where,
  );
}

export const lava = (width: number, depth: number, where: Placement = {}): Group =>
  waves(glow(paint('#ff5a1a', { roughness: 0.4 }), 0.75), width, depth, where);

export function fence(length: number, colour: Colour = '#fff4e2', where: Placement = {}): Group {
  const postCount = Math.max(2, Math.round(length / 0.55));
  return group(
    [
      ...Array.from({ length: postCount }, (_, i) =>
        post(colour, 0.13, 0.1, 0.95, {
          at: [(i / (postCount - 1) - 0.5) * length, 0, 0],
          edgeRadius: 0.08,
        }),
      ),
      ...[0.32, 0.68].map((y) => pill(colour, 0.07, length + 0.2, { at: [0, y, 0], turn: [0, 0, 90] })),
    ],
    where,
  );
}

export function sun(colour: Colour = '#ffd34d', where: Placement = {}): Group {
  return group(
    [
      ball(glow(colour, 0.5), [1, 1, 0.6]),
      ...Array.from({ length: 10 }, (_, i) => {
        const angle = (i / 10) * Math.PI * 2;
        return pill(glow(colour, 0.4), 0.13, 0.55, {
          at: [Math.cos(angle) * 1.5, Math.sin(angle) * 1.5, 0],
          turn: [0, 0, (angle * 180) / Math.PI - 90],
        });
      }),
    ],
    where,
  );
}

export function moon(colour: Colour = '#fff0c2', where: Placement = {}): Group {
  const spots: Point[] = [
    [0.3, 0.4, 0.82],
    [-0.4, 0.1, 0.88],
    [0.15, -0.45, 0.84],
  ];
  return group(
    [
      ball(glow(matte(colour), 0.35), 1),
      ...spots.map((at, i) =>
        ball(glow(matte(darker(getCssColour(colour), 0.12)), 0.25), [0.2 - i * 0.03, 0.2 - i * 0.03, 0.08], {
          at,
          turn: [-at[1] * 55, at[0] * 55, 0],
        }),
      ),
    ],
    where,
  );
}

export function planet(colour: Colour, bandColour: Colour = '#ffe0a8', where: Placement = {}): Group {
  return group(
    [
      ball(
        paint(colour, {
          pattern: 'rows',
          patternColour: lighter(getCssColour(colour), 0.25),
          patternSize: 0.42,
        }),
        1,
      ),
      ring(bandColour, 1.6, 0.12, { turn: [74, 12, 0], size: [1, 1, 0.5] }),
    ],
    where,
  );
}

export function bubble(where: Placement = {}): Group {
  return group([ball(glass('#d8f6ff', 0.22), 1)], where);
}

export function railTrack(length: number, where: Placement = {}): Group {
  const sleeperCount = Math.round(length / 0.7);
  return group(
    [
      ...Array.from({ length: sleeperCount }, (_, i) =>
        box(matte('#8a5a36'), 1.9, 0.16, 0.32, {
          at: [0, 0.08, (i / (sleeperCount - 1) - 0.5) * length],
          edgeRadius: 0.05,
        }),
      ),
      ...[-0.62, 0.62].map((x) => box(metal(), 0.16, 0.2, length, { at: [x, 0.26, 0], edgeRadius: 0.05 })),
    ],
    where,
  );
}
