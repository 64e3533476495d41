/*
 * Builds five running animals and the finishing flag from balls, tubes and slabs. In all of them x
 * is the running direction, y is up and +z points to the viewer. The turtle, the bunny and the fox
 * share one pose for their legs, while the snail crawls and the chick has two legs of its own. The
 * race pictures measure each finished animal and scale it by its bounding box, so a part that
 * sticks out further can make the whole animal smaller.
 */
import type { Object3D } from 'three';
import { type FigureTraits, headOf } from '../figure/figure.ts';
import { type Colour, felt, gloss, striped } from '../studio/paint.ts';
import { badge } from '../studio/face.ts';
import { ball, group, type Point, slab, tube } from '../studio/solids.ts';

/**
 * Five animals that run to the right and look at the viewer. They are shown as small as 69 pixels. So each
 * has a big head, a body in one colour, and one feature that no other animal has.
 */

const RUNNING_LEGS: readonly [hip: Point, foot: Point][] = [
  [
    [0.75, -0.45, 0.45],
    [1.3, -1.3, 0.55],
  ],
  [
    [0.7, -0.45, -0.35],
    [0.55, -1.35, -0.45],
  ],
  [
    [-0.75, -0.45, 0.45],
    [-1.05, -1.35, 0.55],
  ],
  [
    [-0.75, -0.45, -0.35],
    [-1.6, -1.15, -0.45],
  ],
];

/**
 * The middle of a leg is halfway between hip and foot, raised by 0.05 and already at the foot's
 * depth. For the first leg that is [1.025, -0.825, 0.55]. The paw lies 0.1 ahead of the foot and
 * covers the end of the tube. Its size follows the thickness, so thicker legs also reach lower.
 */
const legs = (colour: Colour, pawColour: Colour = colour, thickness = 0.3): Object3D[] =>
  RUNNING_LEGS.flatMap(([hip, foot]) => [
    tube(
      colour,
      [hip, [(hip[0] + foot[0]) / 2, (hip[1] + foot[1]) / 2 + 0.05, foot[2]], foot],
      [thickness, thickness * 0.85],
    ),
    ball(pawColour, [thickness * 1.35, thickness * 0.85, thickness * 1.05], {
      at: [foot[0] + 0.1, foot[1] - 0.06, foot[2]],
    }),
  ]);

/**
 * The face looks towards +z at first. The turn of 42 degrees brings it between the viewer and the
 * running direction.
 */
const head = (traits: FigureTraits, at: Point, size: number): Object3D =>
  group([headOf(traits)], { at, turn: [0, 42, -4], size });

export const turtle = (): Object3D => {
  const green = felt('#7ed957');
  const shell = group([ball(gloss('#1f9d55'), [1.62, 1.3, 1.25])]);
  // The plates are fitted to the shell while it is still at the origin. Shell and plates must then
  // share one group, so that the shift below moves them together.
  const plates = (
    [
      [0, 0.4, 0.4],
      [-0.88, 0.2, 0.3],
      [0.88, 0.2, 0.3],
      [-0.45, 0.95, 0.2],
      [0.45, 0.95, 0.2],
    ] as const
  ).map(([x, y, size]) => badge(shell, '#6fdc78', [x, y], size, size * 0.9, 0.07));
  return group([
    group([shell, ...plates], { at: [-0.3, 0.1, 0] }),
    ball(gloss('#ffe08a'), [1.72, 0.3, 1.36], { at: [-0.3, -0.38, 0] }),
    ...legs(green, green, 0.34),
    ball(green, [0.36, 0.2, 0.2], { at: [-2.05, -0.45, 0], turn: [0, 0, 20] }),
    tube(
      green,
      [
        [0.9, -0.1, 0.2],
        [1.4, 0.25, 0.3],
        [1.65, 0.7, 0.35],
      ],
      [0.45, 0.42],
    ),
    head({ colour: green, face: { mood: 'glad', size: 1.1 } }, [1.8, 0.95, 0.4], 0.92),
  ]);
};

export const bunny = (): Object3D => {
  const white = felt('#ffffff');
  return group([
    ball(white, [1.45, 1.0, 0.95], { at: [-0.35, -0.1, 0], turn: [0, 0, 8] }),
    ...legs(white, '#ffc2d6'),
    ball('#ffc2d6', 0.5, { at: [-1.85, 0.25, 0] }),
    head(
      {
        colour: white,
        ears: 'bunny',
        innerEarColour: '#ff8fb5',
        snout: 'cat',
        face: { mood: 'glad', size: 1.1 },
      },
      [1.15, 0.85, 0.3],
      0.95,
    ),
  ]);
};

export const snail = (): Object3D => {
  const skin = felt('#ffb45e');
  // The line winds inwards for almost two turns: 29 steps of 0.42 are 12.18 radians. Its radius
  // shrinks from 1.12 to about 0.14, while z rises from 0.42 to 0.94 to follow the bulge of the
  // shell. The centre [-0.45, 0.5] must stay equal to that of the shell's ball below.
  const spiral = Array.from({ length: 30 }, (_, i): Point => {
    const angle = -0.6 + i * 0.42;
    const radius = 1.12 * (1 - i / 33);
    return [-0.45 + Math.cos(angle) * radius, 0.5 + Math.sin(angle) * radius, 0.42 + i * 0.018];
  });
  // Both stalks start at the same x and y and lean apart towards their own x. The eyeball hides
  // the open end of the stalk.
  const eye = (x: number, z: number): Object3D[] => [
    tube(
      skin,
      [
        [1.5, 0.9, z],
        [x - 0.04, 1.5, z],
        [x, 1.85, z],
      ],
      [0.14, 0.1],
    ),
    ball(gloss('#a13bd6'), 0.24, { at: [x, 1.95, z] }),
  ];
  return group([
    tube(
      skin,
      [
        [-2.3, -1.1, 0],
        [-0.8, -0.95, 0],
        [0.9, -0.95, 0],
        [1.5, -0.2, 0.15],
      ],
      [0.12, 0.5, 0.62, 0.6],
    ),
    ball(gloss('#c45cff'), [1.5, 1.5, 0.85], { at: [-0.45, 0.5, 0] }),
    tube(gloss('#ffd0ff'), spiral, [0.2, 0.1]),
    ...eye(1.25, -0.2),
    ...eye(2.05, 0.35),
    head({ colour: skin, face: { mood: 'glad', size: 1.1 } }, [1.6, 0.35, 0.35], 0.85),
  ]);
};

export const chick = (): Object3D => {
  const yellow = felt('#ffd92e');
  const orange = gloss('#ff8a1f');
  // The sign of the foot's x tells the two feet apart. The rear foot at -1.25 turns by -40
  // degrees, toes down as if pushing off, and the front foot at 0.85 turns by 14, toes up.
  const leg = (hip: Point, foot: Point): Object3D[] => [
    tube(orange, [hip, [(hip[0] + foot[0]) / 2 + 0.1, (hip[1] + foot[1]) / 2, hip[2]], foot], 0.16),
    ball(orange, [0.44, 0.15, 0.3], {
      at: [foot[0] + 0.2, foot[1], foot[2]],
      turn: [0, 0, foot[0] < 0 ? -40 : 14],
    }),
  ];
  return group([
    ball(yellow, [1.35, 1.15, 1.05], { at: [-0.35, -0.1, 0], turn: [0, 0, 12] }),
    ball(yellow, [0.6, 0.34, 0.4], { at: [-1.65, 0.3, 0], turn: [0, 0, -35] }),
    ball('#ffb81f', [0.85, 0.5, 0.26], { at: [-0.65, 0.1, 0.98], turn: [0, 0, -28] }),
    ...leg([0.15, -1.0, 0.3], [0.85, -1.6, 0.35]),
    ...leg([-0.5, -1.0, -0.2], [-1.25, -1.5, -0.2]),
    ball(orange, [0.3, 0.42, 0.2], { at: [0.75, 1.95, 0.2], turn: [0, 0, 24] }),
    ball(orange, [0.24, 0.34, 0.18], { at: [1.15, 1.98, 0.2], turn: [0, 0, -14] }),
    head(
      {
        colour: yellow,
        snout: 'beak',
        snoutColour: orange,
        face: { mood: 'happy', size: 1.15, mouth: 'none' },
      },
      [0.95, 0.95, 0.2],
      1.0,
    ),
  ]);
};

export const fox = (): Object3D => {
  const orange = felt('#ff7a1f');
  // The tail is thickest at its middle point, 0.55, and the pale ball covers its end.
  return group([
    ball(orange, [1.45, 0.92, 0.9], { at: [-0.3, -0.1, 0], turn: [0, 0, 6] }),
    ball('#fff3e0', [0.7, 0.55, 0.5], { at: [0.75, -0.3, 0.42] }),
    ...legs(orange, '#5a2b1c'),
    tube(
      orange,
      [
        [-1.4, 0.0, 0],
        [-2.1, 0.35, 0],
        [-2.55, 1.05, 0],
      ],
      [0.28, 0.55, 0.36],
    ),
    ball('#fff3e0', [0.36, 0.46, 0.36], { at: [-2.62, 1.3, 0], turn: [0, 0, 16] }),
    head(
      {
        colour: orange,
        ears: 'fox',
        innerEarColour: '#5a2b1c',
        snout: 'dog',
        snoutColour: '#fff3e0',
        face: { mood: 'glad', size: 1.1 },
      },
      [1.2, 0.8, 0.3],
      0.92,
    ),
  ]);
};

/** The flag at the finish. */
export const finishFlag = (): Object3D => {
  const wave = (x: number): number => Math.sin(x * 1.9) * 0.16;
  // Nine positions from 0.35 to -2.85. The first lies inside the pole, which is centred on 0.5
  // with a radius of 0.19, so no gap shows.
  const steps = Array.from({ length: 9 }, (_, i) => 0.35 - i * 0.4);
  // The outline runs along the top edge to the left and back along the bottom edge. Without the
  // reversed order it would cross itself. Both edges use the same wave, so the cloth is 2.25 high
  // everywhere.
  const cloth = slab(
    striped(gloss('#ffffff'), '#2a2338', 'checks', 0.62),
    [
      ...steps.map((x): [number, number] => [x, 2.15 + wave(x)]),
      ...steps.toReversed().map((x): [number, number] => [x, -0.1 + wave(x)]),
    ],
    0.34,
    { edgeRadius: 0.12 },
  );
  return group(
    [
      tube(
        gloss('#ff4d5e'),
        [
          [0.5, -2.5, 0],
          [0.5, 0, 0],
          [0.5, 2.4, 0],
        ],
        0.19,
      ),
      ball(gloss('#ffd23f'), 0.36, { at: [0.5, 2.55, 0] }),
      cloth,
    ],
    { turn: [0, 12, -6] },
  );
};
