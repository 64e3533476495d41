/*
 * Builds toys and props out of simple solids. Each exported function places its parts at fixed
 * coordinates around its own origin and hands `where` to the outermost group, so the placement
 * moves, turns or scales the finished prop. Inner groups serve to swing a part around a centre or
 * to shift an object that the caller supplies. Bricks and confetti draw their variation from a
 * generator that is created within the call, so no state is kept between calls.
 */
import type { Group, Object3D } from 'three';
import { createRandom } from '../studio/random.ts';
import { type Colour, darker, glow, gloss, lighter, matte, metal, paint, striped } from '../studio/paint.ts';
import {
  ball,
  box,
  group,
  lathe,
  pill,
  type Point,
  post,
  ring,
  tube,
  type Placement,
} from '../studio/solids.ts';

/**
 * Reduces a paint to its plain colour for `lighter` and `darker`. The finish is lost on the way,
 * so a glossy paint still gives matte bricks.
 */
const getCssColour = (colour: Colour) => (typeof colour === 'string' ? colour : colour.colour);

export function ladder(height: number, colour: Colour = '#ffb84d', where: Placement = {}): Group {
  // Rounding down keeps the top rung at least 0.15 below the ends of the rails. Height 2 gives
  // four rungs, at 0.3, 0.75, 1.2 and 1.65; below 0.45 there are none.
  const rungs = Math.floor(height / 0.45);
  return group(
    [
      ...[-0.42, 0.42].map((x) => pill(colour, 0.09, height, { at: [x, height / 2, 0] })),
      ...Array.from({ length: rungs }, (_, i) =>
        pill(colour, 0.07, 0.9, { at: [0, 0.3 + i * 0.45, 0], turn: [0, 0, 90] }),
      ),
    ],
    where,
  );
}

/** A post with a board; put a shape on it with `sign(colour, star(…))`. */
export function sign(colour: Colour = '#ffd9a0', picture?: Object3D, where: Placement = {}): Group {
  // The picture is scaled to 0.34 to fit the board and starts at z 0.2, just before the board's
  // front at 0.16. The pole stands further back, so it doesn't show through.
  return group(
    [
      pill(matte('#9a6238'), 0.1, 1.7, { at: [0, 0.7, -0.08] }),
      box(colour, 1.5, 0.95, 0.2, { at: [0, 1.45, 0.06], edgeRadius: 0.09 }),
      picture ? group([picture], { at: [0, 1.45, 0.2], size: 0.34 }) : undefined,
    ],
    where,
  );
}

export function brickWall(
  columns: number,
  rows: number,
  colour: Colour = '#e8694a',
  where: Placement = {},
): Group {
  // The seed is fixed, so walls of the same size don't differ by chance.
  const random = createRandom('bricks');
  return group(
    Array.from({ length: columns * rows }, (_, i) => {
      // Bricks are laid row by row from the ground up.
      const row = Math.floor(i / columns);
      // Odd rows shift by half a brick to give a bond. With 4 columns, brick 5 is in row 1, column
      // 1: x = 1 - 2 + 0.75 = -0.25 and y = 0.75. Bricks are 0.06 smaller than their grid cell,
      // which leaves the joints open.
      return box(matte(lighter(getCssColour(colour), random(0, 0.14))), 0.94, 0.44, 0.55, {
        at: [(i % columns) - columns / 2 + (row % 2 ? 0.75 : 0.25), row * 0.5 + 0.25, 0],
        edgeRadius: 0.08,
      });
    }),
    where,
  );
}

export function crate(colour: Colour = '#d99a55', where: Placement = {}): Group {
  // Taken from the plain colour, since `colour` may be a paint object.
  const edge = darker(getCssColour(colour), 0.15);
  // Each of the four pairs of `a` and `b` gives one beam along x, one along y and one along z,
  // which makes the 12 edges of the cube. The beams are longer than the box, so they stand out
  // from its sides. The 0.5 lifts the crate from the origin onto the ground.
  return group(
    [
      box(matte(colour), 0.94, 0.94, 0.94, { at: [0, 0.5, 0], edgeRadius: 0.04 }),
      ...[-0.43, 0.43].flatMap((a) =>
        [-0.43, 0.43].flatMap((b) => [
          box(edge, 1.02, 0.16, 0.16, { at: [0, 0.5 + a, b], edgeRadius: 0.04 }),
          box(edge, 0.16, 1.02, 0.16, { at: [a, 0.5, b], edgeRadius: 0.04 }),
          box(edge, 0.16, 0.16, 1.02, { at: [a, 0.5 + b, 0], edgeRadius: 0.04 }),
        ]),
      ),
      box(edge, 0.14, 1.05, 0.08, { at: [0, 0.5, 0.48], turn: [0, 0, 45], edgeRadius: 0.03 }),
    ],
    where,
  );
}

export function barrel(colour: Colour = '#c07a40', where: Placement = {}): Group {
  // Profile points are [radius, height]. Starting and ending at radius 0 closes the bottom and the
  // lid.
  return group(
    [
      lathe(matte(colour), [
        [0, 0],
        [0.42, 0.02],
        [0.56, 0.55],
        [0.42, 1.08],
        [0, 1.1],
      ]),
      ...[0.25, 0.85].map((y) => ring(metal('#8f93a8'), 0.505, 0.05, { at: [0, y, 0], turn: [90, 0, 0] })),
    ],
    where,
  );
}

/**
 * `colour` affects only the beach ball and the bowling ball; the others have fixed colours. All of
 * them have a radius of 1 around the origin.
 */
export function toyBall(
  kind: 'beach' | 'football' | 'basket' | 'bowling' | 'tennis' = 'beach',
  colour: Colour = '#ff4d5e',
  where: Placement = {},
): Group {
  // There is no default case, so a new `kind` needs its own branch to return a group.
  switch (kind) {
    case 'beach':
      return group(
        [
          ball(striped(gloss(colour), '#ffffff', 'rays', 3), 1),
          ball('#ffffff', [0.2, 0.06, 0.2], { at: [0, 0.97, 0] }),
        ],
        where,
      );
    case 'football': {
      // Directions from the centre, each about one unit long.
      const spots: Point[] = [
        [0, 0, 1],
        [0.85, 0.2, 0.5],
        [-0.85, 0.2, 0.5],
        [0, 0.9, 0.42],
        [0.5, -0.78, 0.38],
        [-0.5, -0.78, 0.38],
        [0, -0.2, -1],
      ];
      // At 0.75 of the way out, a spot of radius 0.33 reaches 1.08. Only a shallow cap shows above
      // the surface and looks like a patch.
      return group(
        [
          ball(paint('#ffffff'), 1),
          ...spots.map((at) => ball('#2a2440', 0.33, { at: [at[0] * 0.75, at[1] * 0.75, at[2] * 0.75] })),
        ],
        where,
      );
    }
    case 'basket':
      // The side seams fit the sphere: at x 0.6 its cross-section has the radius sqrt(1 - 0.36) =
      // 0.8. Change the offset and the radius together, or the seam will sink in or float.
      return group(
        [
          ball(matte('#ff8a33'), 1),
          ring('#5a2b1c', 0.985, 0.035),
          ring('#5a2b1c', 0.985, 0.035, { turn: [90, 0, 0] }),
          ring('#5a2b1c', 0.8, 0.035, { at: [0.6, 0, 0], turn: [0, 90, 0] }),
          ring('#5a2b1c', 0.8, 0.035, { at: [-0.6, 0, 0], turn: [0, 90, 0] }),
        ],
        where,
      );
    case 'bowling':
      // The finger holes are small dark balls centred almost on the surface, not real openings.
      return group(
        [
          ball(gloss(colour), 1),
          ...(
            [
              [0, 0.35, 0.92],
              [0.25, 0.55, 0.78],
              [-0.2, 0.6, 0.76],
            ] as Point[]
          ).map((at) => ball('#1c1426', 0.1, { at })),
        ],
        where,
      );
    case 'tennis':
      // The two rings lean in opposite ways, 20 degrees to either side of 90, so the seams mirror
      // each other.
      return group(
        [
          ball(matte('#d8f04a'), 1),
          ring('#ffffff', 0.9, 0.05, { at: [0.42, 0, 0], turn: [0, 70, 0] }),
          ring('#ffffff', 0.9, 0.05, { at: [-0.42, 0, 0], turn: [0, 110, 0] }),
        ],
        where,
      );
  }
}

/**
 * A toy car, 3 long, facing +x, with its wheels at height 0. The `open` one has no roof, so that a driver can
 * sit in it.
 */
export function car(
  colour: Colour = '#ff4d4d',
  kind: 'car' | 'open' | 'van' = 'car',
  where: Placement = {},
): Group {
  const windowPaint = gloss('#8fdcff');
  // The hub height of 0.42 brings the tyre's lower edge close to height 0.
  const wheel = (x: number, z: number) =>
    group([ring('#2b2638', 0.3, 0.15), ball(metal(), [0.2, 0.2, 0.14])], { at: [x, 0.42, z] });
  // Height 0 also works as a switch: it is falsy, so the open car gets no cabin or side windows
  // but a slanted windscreen instead.
  const cabinHeight = { car: 0.85, van: 1.15, open: 0 }[kind];
  // The side windows lie at z 0.67, just outside the cabin wall at 0.65. A wider cabin would
  // swallow them.
  return group(
    [
      box(colour, 3, 0.8, 1.5, { at: [0, 0.85, 0], edgeRadius: 0.34 }),
      cabinHeight
        ? box(colour, kind === 'van' ? 2.5 : 1.65, cabinHeight, 1.3, {
            at: [kind === 'van' ? -0.2 : -0.15, 1.4, 0],
            edgeRadius: 0.3,
          })
        : undefined,
      ...(cabinHeight
        ? [0.67, -0.67].flatMap((z) => [
            box(windowPaint, 0.62, 0.46, 0.06, { at: [0.2, 1.5, z], edgeRadius: 0.025 }),
            box(windowPaint, 0.62, 0.46, 0.06, { at: [-0.52, 1.5, z], edgeRadius: 0.025 }),
          ])
        : [box(windowPaint, 0.1, 0.6, 1.2, { at: [0.6, 1.4, 0], turn: [0, 0, 20], edgeRadius: 0.04 })]),
      ...[0.45, -0.45].map((z) => ball(glow('#fff3b0', 0.5), [0.1, 0.18, 0.18], { at: [1.47, 0.92, z] })),
      box(metal(), 0.2, 0.2, 1.4, { at: [1.48, 0.58, 0], edgeRadius: 0.09 }),
      ...[-0.9, 0.9].flatMap((x) => [wheel(x, 0.72), wheel(x, -0.72)]),
    ],
    where,
  );
}

export function rocket(colour: Colour = '#ff4d5e', where: Placement = {}): Group {
  // Each fin is offset within its own group, so the group's turn carries it around the hull in
  // steps of 120 degrees. The extra 90 sends the first fin to the back, away from the porthole on
  // +z.
  return group(
    [
      lathe(paint('#ffffff'), [
        [0, -1.1],
        [0.4, -1.08],
        [0.58, -0.3],
        [0.52, 0.5],
        [0.3, 1.05],
        [0, 1.3],
      ]),
      lathe(colour, [
        [0.47, 0.66],
        [0.31, 1.08],
        [0, 1.36],
      ]),
      ring(colour, 0.27, 0.08, { at: [0, 0.2, 0.52] }),
      ball(gloss('#6fd0ff'), [0.25, 0.25, 0.1], { at: [0, 0.2, 0.5] }),
      ...[0, 120, 240].map((turn) =>
        group([box(colour, 0.7, 0.8, 0.18, { at: [0.62, -0.9, 0], turn: [0, 0, -30], edgeRadius: 0.08 })], {
          turn: [0, turn + 90, 0],
        }),
      ),
      lathe(glow('#ff9a1f', 1), [
        [0, -2.1],
        [0.2, -1.7],
        [0.34, -1.3],
        [0.2, -1.1],
      ]),
      lathe(
        glow('#ffe27a', 1.2),
        [
          [0, -1.75],
          [0.12, -1.5],
          [0.2, -1.2],
          [0, -1.1],
        ],
        { at: [0, 0, 0.2] },
      ),
    ],
    where,
  );
}

export function hammer(colour: Colour = '#ff4d6d', where: Placement = {}): Group {
  // The head starts at x -0.55 and, turned by -90 degrees, grows 1.1 towards +x. That centres it
  // on the handle, with a ring at either end.
  return group(
    [
      pill(matte('#e8a25c'), 0.13, 1.9, { at: [0, -0.5, 0] }),
      post(colour, 0.42, 0.42, 1.1, { at: [-0.55, 0.5, 0], turn: [0, 0, -90], edgeRadius: 0.1 }),
      ...[-0.55, 0.55].map((x) => ring('#ffd34d', 0.38, 0.1, { at: [x, 0.5, 0], turn: [0, 90, 0] })),
    ],
    where,
  );
}

export function sword(colour: Colour = '#5aa9ff', where: Placement = {}): Group {
  // The tip starts at 1.55, slightly inside the blade that ends at 1.6, so no gap shows. Its lower
  // radius of 0.16 matches half the blade's width.
  return group(
    [
      box(metal('#e8eefb'), 0.32, 1.7, 0.14, { at: [0, 0.75, 0], edgeRadius: 0.065 }),
      post(metal('#e8eefb'), 0.16, 0.03, 0.3, { at: [0, 1.55, 0], size: [1, 1, 0.4], edgeRadius: 0.03 }),
      box('#ffc23c', 0.95, 0.2, 0.26, { at: [0, -0.12, 0], edgeRadius: 0.09 }),
      pill(colour, 0.11, 0.55, { at: [0, -0.42, 0] }),
      ball('#ffc23c', 0.15, { at: [0, -0.72, 0] }),
    ],
    where,
  );
}

/** A burst of coloured sparks, one unit in radius. */
export function firework(
  colour: Colour = '#ff5d8f',
  secondColour: Colour = '#ffe27a',
  where: Placement = {},
): Group {
  // Keep this even: long and short rays alternate, and an odd number would put two long ones side
  // by side where the circle closes.
  const rayCount = 14;
  return group(
    [
      ball(glow(secondColour, 1.2), 0.14),
      ...Array.from({ length: rayCount }, (_, i) => {
        const angle = (i / rayCount) * Math.PI * 2;
        const length = i % 2 ? 0.72 : 1;
        const rayPaint = glow(i % 2 ? secondColour : colour, 0.8);
        // Each ray is built pointing up and then turned as a whole. `turn` takes degrees, so the
        // angle is converted: ray 7 has the angle pi and points straight down.
        return group(
          [
            pill(rayPaint, 0.045, length * 0.5, { at: [0, length * 0.55, 0] }),
            ball(rayPaint, 0.08, { at: [0, length, 0] }),
          ],
          { turn: [0, 0, (angle * 180) / Math.PI] },
        );
      }),
    ],
    where,
  );
}

/** Confetti in the air around the origin. `spread` is its greatest distance along x, y and z. */
export function confetti(
  seed: number | string,
  count: number,
  spread: Point,
  colours: readonly string[] = ['#ff4d6d', '#ffd34d', '#4dd8ff', '#7be06a', '#b48cff'],
  where: Placement = {},
): Group {
  // The seed becomes text, so 3 and '3' mean the same confetti. Every piece draws its colour,
  // position and turn in this order; an additional draw would change the pieces after it.
  const random = createRandom(`confetti${seed}`);
  return group(
    Array.from({ length: count }, () =>
      box(random.pick(colours), 0.2, 0.12, 0.05, {
        at: [random(-1, 1) * spread[0], random(-1, 1) * spread[1], random(-1, 1) * spread[2]],
        turn: [random(0, 360), random(0, 360), random(0, 360)],
        edgeRadius: 0.022,
      }),
    ),
    where,
  );
}

/** A flame standing at height 0, one unit high. */
export function flame(where: Placement = {}): Group {
  // The profile starts at height 0, so a tongue of any size keeps its foot on the ground.
  const tongue = (colour: string, size: number, z: number, strength: number) =>
    lathe(
      glow(colour, strength),
      [
        [0, 0],
        [0.34, 0.08],
        [0.42, 0.32],
        [0.26, 0.66],
        [0.06, 0.98],
        [0, 1.02],
      ],
      { size: [size, size, size * 0.8], at: [0, 0, z] },
    );
  // Smaller, brighter tongues move forward, or the larger ones would hide them. Their fronts reach
  // about z 0.34, 0.41 and 0.45. From behind, the red one covers the others. The side tongues need
  // groups of their own because `tongue` can't turn them.
  return group(
    [
      tongue('#ff3a0a', 1, 0, 0.1),
      group([tongue('#ff3a0a', 0.6, 0, 0.1)], { at: [0.26, 0.02, 0], turn: [0, 0, -18] }),
      group([tongue('#ff3a0a', 0.55, 0, 0.1)], { at: [-0.26, 0.02, 0], turn: [0, 0, 20] }),
      tongue('#ff8a00', 0.7, 0.17, 0.25),
      tongue('#ffd84a', 0.42, 0.31, 0.5),
    ],
    where,
  );
}

export function spring(colour: Colour = metal(), height = 1, where: Placement = {}): Group {
  // The 33 points climb from 0 to exactly `height` over about four turns (32 * 0.8 = 25.6
  // radians). The number of turns is fixed, so a greater height stretches the coil.
  return group(
    [
      tube(
        colour,
        Array.from({ length: 33 }, (_, i): Point => [
          Math.cos(i * 0.8) * 0.35,
          (i / 32) * height,
          Math.sin(i * 0.8) * 0.35,
        ]),
        0.06,
      ),
    ],
    where,
  );
}

export function flag(colour: Colour = '#ff4d5e', where: Placement = {}): Group {
  // The cloth is a thick tube with the `flat` option. Its path sways in y and z, which makes it
  // look as if it waves.
  return group(
    [
      pill(paint('#ffffff'), 0.07, 2.2, { at: [0, 1.1, 0] }),
      ball('#ffd34d', 0.13, { at: [0, 2.25, 0] }),
      tube(
        colour,
        [
          [0.1, 1.75, 0],
          [0.5, 1.85, 0.12],
          [0.9, 1.72, -0.05],
          [1.3, 1.8, 0.05],
        ],
        0.36,
        { flat: 0.22 },
      ),
    ],
    where,
  );
}
