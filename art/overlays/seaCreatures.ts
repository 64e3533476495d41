/*
 * Builds eight sea animals and a treasure chest as groups of solids. In an animal's own space x is
 * its width, y its height and z its length. Most animals are made in the same way: a body group
 * comes first, the face is fitted to that body, fins and markings are added, and swimmingAnimal
 * turns everything together. The body must therefore stay unturned until its face is made. The
 * positions of the parts are written for the body's radii, so a new body size means moving them
 * too.
 */
import type { Object3D } from 'three';
import { coin, gem } from '../props/treasures.ts';
import { face } from '../studio/face.ts';
import { type Colour, gloss, gold } from '../studio/paint.ts';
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
} from '../studio/solids.ts';

/*
 * The aquarium's animals. All are built with the nose towards +z and then turned: so both eyes are visible,
 * and the outline still looks like a fish from the side. The side at -x is the near one.
 */
const swimmingAnimal = (parts: readonly (Object3D | undefined)[], turn = 48): Object3D =>
  group(parts, { turn: [0, turn, 0] });

/** A coloured band around a body. `from` and `to` are its edges, as shares of the body's length. */
const bodyBand = (colour: Colour, [x, y, z]: Point, from: number, to: number, scale = 1.03): Object3D => {
  const steps = 8;
  // The shares are measured from the middle of the body: 0 is the centre, 1 the nose and -1 the
  // tail. The largest value under the root guards against a share beyond 1, which would give NaN.
  const outline = Array.from({ length: steps + 1 }, (_, i): Point2D => {
    const at = from + ((to - from) * i) / steps;
    // The inner points lie just outside the body, and the two end points at 0.97 sink below its
    // surface, so the band has no open edge. For a band from 0.15 to 0.45 with a scale of 1.045,
    // the middle point is at 0.3 and has a radius of 0.954 * 1.045 = 0.997.
    return [Math.sqrt(Math.max(0, 1 - at * at)) * (i % steps === 0 ? 0.97 : scale), at * z];
  });
  // The lathe turns its outline around y, and the turn lays that axis along z with positive shares
  // towards the nose. Its own z becomes the height, which is why y stands last in the size. The
  // length is already in the outline, so its scale stays 1.
  return lathe(colour, outline, { turn: [90, 0, 0], size: [x, 1, y] });
};

/**
 * A thick fin in the plane of the fish. The outline is drawn as seen from the near side, with the nose
 * towards +x.
 */
const fin = (colour: Colour, outline: readonly Point2D[], at: Point, thickness = 0.2): Object3D =>
  slab(colour, outline, thickness, { at, turn: [0, -90, 0], smooth: true, edgeRadius: thickness * 0.48 });

/** Two small fins, one on each side. `liftDegrees` is their angle from the body. */
const sideFins = (colour: Colour, [x, y, z]: Point, size: Point, liftDegrees = 28): Object3D[] =>
  [-1, 1].map((side) =>
    ball(colour, size, { at: [side * x, y, z], turn: [24, side * -liftDegrees, side * 8] }),
  );

/** The outline of a tail fin with two lobes. It starts at the origin. */
const TAIL: readonly Point2D[] = [
  [0.12, 0.14],
  [-0.42, 0.6],
  [-0.82, 0.62],
  [-0.78, 0.2],
  [-0.62, 0],
  [-0.78, -0.2],
  [-0.82, -0.62],
  [-0.42, -0.6],
  [0.12, -0.14],
];

/** The outline of a low fin along the back. Turned upside down, it fits the belly. */
const getBackFinOutline = (length: number, height: number, slant = 0.2): Point2D[] => [
  [length * 0.5, -0.15],
  [length * 0.34, height * 0.72],
  [-length * slant, height],
  [-length * 0.56, height * 0.8],
  [-length * 0.5, -0.1],
];

export const clownfish = (): Object3D => {
  const orange = gloss('#ff7417');
  const ink = '#3a1c2e';
  const size: Point = [0.74, 0.84, 1.3];
  const body = group([ball(orange, size)]);
  // Each stripe is two bands. The dark one is 0.05 wider at both edges but has the smaller scale,
  // so the white one covers its middle and leaves a thin dark line on either side. With equal
  // scales the two would compete for the same surface.
  return swimmingAnimal(
    [
      body,
      bodyBand(ink, size, 0.1, 0.5, 1.02),
      bodyBand('#ffffff', size, 0.15, 0.45, 1.045),
      bodyBand(ink, size, -0.6, -0.26, 1.02),
      bodyBand('#ffffff', size, -0.55, -0.31, 1.045),
      face(body, {
        mood: 'glad',
        eyes: 'white',
        size: 0.84,
        eyeGap: 1.1,
        eyeSize: 1.25,
        eyesCentre: [0, 0.2],
      }),
      fin(orange, TAIL, [0, 0, -1.2], 0.24),
      fin(orange, getBackFinOutline(1.4, 0.36), [0, 0.7, -0.1]),
      ...sideFins(orange, [0.78, -0.3, 0.02], [0.1, 0.2, 0.34]),
    ],
    56,
  );
};

export const yellowTang = (): Object3D => {
  const yellow = gloss('#ffd91f');
  const edge = '#ffb300';
  // The second ball reaches z = 1.46, past the first one at 1.22, and forms the snout. The face is
  // fitted to the group, so it gets both balls.
  const body = group([
    ball(yellow, [0.62, 0.96, 1.22]),
    ball(yellow, [0.4, 0.42, 0.6], { at: [0, -0.14, 0.86] }),
  ]);
  // For the belly fin, negating y mirrors the outline and also flips the direction in which its
  // points run. The reversal restores that direction, so both fins reach slab with the same
  // winding. It changes only the new array that map returned.
  return swimmingAnimal(
    [
      body,
      face(body, {
        mood: 'happy',
        eyes: 'white',
        size: 0.74,
        eyeGap: 1.15,
        eyeSize: 1.4,
        mouthDistance: 1.25,
        cheeks: false,
        eyesCentre: [0, 0.26],
      }),
      fin(edge, getBackFinOutline(1.85, 0.42, 0.3), [0, 0.74, -0.22]),
      fin(
        edge,
        getBackFinOutline(1.6, 0.36, 0.3)
          .map(([x, y]): Point2D => [x, -y])
          .reverse(),
        [0, -0.76, -0.3],
      ),
      fin(edge, TAIL, [0, 0, -1.16], 0.22),
      ball('#ffffff', [0.14, 0.08, 0.22], { at: [-0.2, 0, -1.14] }),
      ...sideFins(edge, [0.62, -0.2, 0.1], [0.09, 0.2, 0.34]),
    ],
    58,
  );
};

export const blueTang = (): Object3D => {
  const blue = gloss('#2f74ff');
  const night = gloss('#1a2366');
  const yellow = gloss('#ffd91f');
  const body = group([ball(blue, [0.66, 0.86, 1.3])]);
  // The dark markings are on the near side only, at negative x. Their points are set by hand to
  // lie close to the skin: at y = 0.5 and z = 0 the body is 0.537 wide, and the line runs at 0.53.
  // So about half of the tube shows.
  return swimmingAnimal(
    [
      body,
      tube(
        night,
        [
          [-0.4, 0.55, 0.55],
          [-0.53, 0.5, 0],
          [-0.44, 0.34, -0.7],
          [-0.2, 0.04, -1.12],
        ],
        [0.1, 0.17, 0.2, 0.16],
      ),
      tube(
        night,
        [
          [-0.53, 0.44, 0],
          [-0.62, 0.06, 0.12],
          [-0.58, -0.14, -0.22],
          [-0.42, -0.06, -0.8],
        ],
        [0.12, 0.13, 0.12, 0.1],
      ),
      face(body, {
        mood: 'glad',
        eyes: 'white',
        size: 0.8,
        eyeGap: 1.08,
        eyeSize: 1.3,
        eyesCentre: [0, 0.14],
      }),
      fin(night, getBackFinOutline(1.8, 0.32, 0.3), [0, 0.68, -0.12]),
      fin(
        night,
        getBackFinOutline(1.4, 0.28, 0.3)
          .map(([x, y]): Point2D => [x, -y])
          .reverse(),
        [0, -0.68, -0.2],
      ),
      fin(yellow, TAIL, [0, 0, -1.2], 0.24),
      ...sideFins(yellow, [0.66, -0.3, 0.24], [0.09, 0.2, 0.34]),
    ],
    57,
  );
};

/**
 * Places a thing on the surface of a ball. The two angles are measured from the ball's top, and around it
 * from the nose.
 */
const placeOnBall = (thing: Object3D, degreesFromTop: number, degreesFromNose: number): Object3D =>
  group([group([thing], { turn: [degreesFromTop, 0, 0] })], { turn: [0, degreesFromNose, 0] });

export const pufferfish = (): Object3D => {
  const sand = gloss('#ffb929');
  const body = group([
    ball(sand, [1.04, 1, 1.06]),
    ball('#fff6e0', [0.94, 0.72, 0.98], { at: [0, -0.34, 0.03] }),
  ]);
  // Each row gives the degrees from the top and the number of spikes around the body. Rows near
  // the middle have more, because the ring is longer there.
  const rows: readonly (readonly [number, number])[] = [
    [12, 3],
    [40, 8],
    [68, 11],
    [96, 11],
    [124, 9],
    [152, 5],
  ];
  const spikes = rows.flatMap(([degreesFromTop, count], row) =>
    Array.from({ length: count }, (_, i) => {
      // The angle runs from -180 up to just below 180, with the nose at 0, so its absolute value
      // treats both sides alike. Odd rows shift by half a step to sit between their neighbours:
      // row 0 starts at -180, row 1 at -157.5.
      const degreesFromNose = ((i + (row % 2) / 2) / count) * 360 - 180;
      // Leave out the spikes on the face and behind the fins.
      if (
        Math.abs(degreesFromNose) < (degreesFromTop > 90 ? 120 : 52) &&
        degreesFromTop > 50 &&
        degreesFromTop < 120
      )
        return undefined;
      // The spike stands on top of the ball, with its foot at 0.94 sunk below the surface at 1.
      // The two lowest rows are pale like the belly.
      const spike = post(degreesFromTop > 110 ? '#fff1cf' : '#ff8420', 0.13, 0.03, 0.32, {
        at: [0, 0.94, 0],
        edgeRadius: 0.03,
      });
      // The tilt from the top has to come before the turn around the body. In the other order,
      // every spike of a row would end up on the line through the nose. A tilt of 68 degrees alone
      // moves the foot to about [0, 0.35, 0.87].
      return placeOnBall(spike, degreesFromTop, degreesFromNose);
    }),
  );
  return swimmingAnimal(
    [
      body,
      ...spikes,
      face(body, {
        mood: 'wow',
        eyes: 'white',
        brows: 'none',
        size: 0.95,
        eyeGap: 1.15,
        eyeSize: 1.3,
        eyesCentre: [0, 0.2],
      }),
      fin('#ff8420', TAIL, [0, 0.05, -1.2], 0.26),
      ...sideFins('#ff8420', [1.02, -0.12, 0.02], [0.09, 0.2, 0.34]),
    ],
    54,
  );
};

export const octopus = (): Object3D => {
  const skin = gloss('#b25cff');
  const pale = '#ffc2f2';
  const head = group([ball(skin, [1.08, 1.02, 0.98])]);
  // Three arms on each side, from the outermost to the innermost. The inner ones lie further
  // forward, and every arm starts inside the head, so its open end is hidden.
  const arms: readonly (readonly [Point, Point, Point, Point])[] = [-1, 1].flatMap((side) => [
    [
      [side * 0.55, -0.55, 0],
      [side * 1.05, -0.98, 0.1],
      [side * 1.5, -0.7, 0.1],
      [side * 1.46, -0.26, 0.05],
    ],
    [
      [side * 0.45, -0.6, 0.3],
      [side * 0.78, -1.2, 0.4],
      [side * 1.14, -1.46, 0.4],
      [side * 1.48, -1.24, 0.35],
    ],
    [
      [side * 0.2, -0.6, 0.45],
      [side * 0.3, -1.2, 0.66],
      [side * 0.42, -1.56, 0.7],
      [side * 0.74, -1.62, 0.72],
    ],
  ]);
  // There is no turn here, so the octopus looks straight ahead. The suckers sit at the second and
  // third point of each arm, pushed forward by almost the arm's radius there, 0.24 of 0.27 and
  // 0.21 of 0.22, so that they show on its front.
  return group([
    head,
    ...arms.map((line) => tube(skin, line, [0.34, 0.27, 0.22, 0.15])),
    ...arms.flatMap(([, b, c]) =>
      [b, c].map(([x, y, z], i) => ball(pale, 0.085 - i * 0.012, { at: [x, y + 0.03, z + 0.24 - i * 0.03] })),
    ),
    ball('#d08bff', [0.26, 0.18, 0.1], { at: [-0.42, 0.72, 0.62], turn: [-40, -20, 20] }),
    ball('#d08bff', [0.13, 0.1, 0.06], { at: [-0.02, 0.86, 0.55], turn: [-50, 0, 0] }),
    face(head, {
      mood: 'glad',
      eyes: 'white',
      size: 1.08,
      eyeGap: 1.05,
      eyeSize: 1.2,
      eyesCentre: [0, 0.08],
    }),
  ]);
};

export const turtle = (): Object3D => {
  const green = gloss('#5ad06a');
  const shell = gloss('#b5622a');
  const plate = '#e69343';
  // The head stays at the origin while its face is fitted. Both then move to the neck in one
  // group.
  const head = group([ball(green, [0.56, 0.56, 0.6])]);
  // One plate on top and six around it. The extra 30 degrees put the gap between two plates, not a
  // plate, above the nose.
  const plates: readonly (readonly [number, number, number])[] = [
    [0, 0, 0.4],
    ...[0, 60, 120, 180, 240, 300].map((degreesFromNose) => [52, degreesFromNose + 30, 0.34] as const),
  ];
  return swimmingAnimal(
    [
      group([ball(shell, [0.98, 1, 1.12], { at: [0, 0.02, 0] })]),
      ...plates.map(([degreesFromTop, degreesFromNose, size]) => {
        const [polarAngle, azimuth] = [(degreesFromTop * Math.PI) / 180, (degreesFromNose * Math.PI) / 180];
        // Turns the two angles into a point on the shell, including the shell's own lift of 0.02.
        // The plate at 52 and 90 degrees lands at about [0.77, 0.62, 0].
        const at: Point = [
          Math.sin(polarAngle) * Math.sin(azimuth) * 0.98,
          Math.cos(polarAngle) * 0.98 + 0.02,
          Math.sin(polarAngle) * Math.cos(azimuth) * 1.13,
        ];
        // The inner group tilts the flat plate away from the top, and the outer one turns it
        // around the shell and moves it into place. So it lies along the surface.
        return group(
          [
            group([ball(plate, [size, 0.09, size], { turn: [0, 0, 0] })], {
              turn: [degreesFromTop * 0.94, 0, 0],
            }),
          ],
          {
            at,
            turn: [0, degreesFromNose, 0],
          },
        );
      }),
      ball('#ffe6a8', [0.92, 0.36, 1.08], { at: [0, -0.32, 0] }),
      tube(
        green,
        [
          [0, -0.12, 0.8],
          [0, 0.2, 1.2],
          [0, 0.44, 1.4],
        ],
        [0.34, 0.32, 0.3],
      ),
      group(
        [
          head,
          face(head, {
            mood: 'glad',
            eyes: 'white',
            size: 0.68,
            eyeGap: 1.05,
            eyeSize: 1.35,
            eyesCentre: [0, 0.08],
          }),
        ],
        {
          at: [0, 0.56, 1.5],
        },
      ),
      ...[-1, 1].flatMap((side) => [
        ball(green, [0.86, 0.15, 0.36], { at: [side * 1.16, -0.58, 0.42], turn: [0, side * 34, side * -42] }),
        ball(green, [0.4, 0.1, 0.24], { at: [side * 0.8, -0.34, -1.04], turn: [0, side * 60, side * -14] }),
      ]),
      ball(green, [0.12, 0.1, 0.26], { at: [0, -0.2, -1.24] }),
    ],
    50,
  );
};

export const shark = (): Object3D => {
  const grey = gloss('#5f8fc9');
  const body = group([ball(grey, [0.84, 0.8, 1.5])]);
  // The tail tube starts inside the body at z = -0.9. There the body has shrunk to 0.8 of its
  // size, about 0.67 by 0.64, and the tube's radius of 0.66 takes over without a visible step.
  return swimmingAnimal(
    [
      body,
      ball('#ffffff', [0.72, 0.56, 1.3], { at: [0, -0.32, 0.08] }),
      tube(
        grey,
        [
          [0, 0, -0.9],
          [0, 0.04, -1.7],
          [0, 0.14, -2.3],
        ],
        [0.66, 0.4, 0.18],
      ),
      face(body, {
        eyes: 'white',
        mouth: 'laugh',
        brows: 'none',
        size: 0.9,
        eyeGap: 1.05,
        eyeSize: 1.1,
        mouthDistance: 1,
        cheeks: false,
        eyesCentre: [0, 0.2],
      }),
      fin(
        grey,
        [
          [0.55, -0.1],
          [0.2, 0.5],
          [-0.3, 0.86],
          [-0.42, 0.78],
          [-0.34, 0.4],
          [-0.5, -0.1],
        ],
        [0, 0.68, -0.1],
        0.26,
      ),
      fin(
        grey,
        [
          [0.2, 0.1],
          [-0.2, 0.66],
          [-0.62, 0.88],
          [-0.66, 0.74],
          [-0.36, 0.1],
          [-0.56, -0.5],
          [-0.46, -0.62],
          [0, -0.26],
        ],
        [0, 0.14, -2.2],
        0.24,
      ),
      ...[-1, 1].flatMap((side) => [
        ball(grey, [0.74, 0.12, 0.32], { at: [side * 1.05, -0.46, 0.1], turn: [0, side * 34, side * -34] }),
        ...[0, 1, 2].map((i) =>
          tube(
            '#3f689c',
            [
              [side * (0.79 - i * 0.012), 0.14, 0.28 - i * 0.2],
              [side * (0.83 - i * 0.012), -0.04, 0.24 - i * 0.2],
            ],
            0.035,
          ),
        ),
      ]),
    ],
    52,
  );
};

/** Unlike the other animals, the whale faces left. */
export const whale = (): Object3D => {
  const blue = gloss('#3d6bf0');
  const body = group([ball(blue, [1.2, 1.06, 1.5])]);
  const water = '#bff0ff';
  // The negative turn points the nose to the left and makes +x the near side. The two jets of
  // water start at one point just under the skin and then part to either side.
  return swimmingAnimal(
    [
      body,
      ball('#eaf4ff', [1.08, 0.76, 1.38], { at: [0, -0.36, 0.04] }),
      tube(
        blue,
        [
          [0, -0.1, -0.8],
          [0, 0.1, -1.7],
          [0, 0.86, -2.1],
        ],
        [0.84, 0.46, 0.2],
      ),
      ...[-1, 1].map((side) =>
        ball(blue, [0.62, 0.14, 0.34], { at: [side * 0.5, 1.14, -2.2], turn: [-30, side * 24, side * 20] }),
      ),
      ...[-1, 1].map((side) =>
        ball(blue, [0.66, 0.13, 0.34], { at: [side * 1.35, -0.56, 0.2], turn: [0, side * 30, side * -34] }),
      ),
      face(body, {
        mood: 'happy',
        eyes: 'white',
        size: 1.05,
        eyeGap: 1.35,
        eyeSize: 0.95,
        eyesCentre: [0, 0.14],
        mouthDistance: 1.1,
      }),
      ...[-1, 1].map((side) =>
        tube(
          water,
          [
            [0, 0.98, 0.2],
            [side * 0.06, 1.6, 0.2],
            [side * 0.3, 1.98, 0.2],
            [side * 0.5, 1.74, 0.2],
          ],
          [0.12, 0.14, 0.16, 0.15],
        ),
      ),
    ],
    -50,
  );
};

/** A treasure chest. It is open far enough for a coin to fly in, and too full to be closed. */
export const chest = (): Object3D => {
  const wood = '#b5652c';
  const band = gold('#ffc23c');
  // The offset puts the group's origin at the hinge on the lid's back edge, not at the lid's
  // centre. When the lid is placed below, its turn of -30 degrees therefore lifts the front and
  // leaves the back on the box.
  const lid = group(
    [
      pill(wood, 0.56, 1.66, { turn: [0, 0, 90] }),
      ...[-0.5, 0.5].map((x) => ring(band, 0.56, 0.075, { at: [x, 0, 0], turn: [0, 90, 0] })),
      box(band, 0.3, 0.3, 0.18, { at: [0, -0.1, 0.56], edgeRadius: 0.07 }),
    ],
    { at: [0, 0.12, 0.5] },
  );
  // Four coins in front and three behind them, a little higher. The box ends at y = 0.9, so all of
  // them lie above its rim.
  const heap: readonly Point[] = [
    [-0.52, 0.98, 0.3],
    [-0.2, 1.04, 0.36],
    [0.16, 1.02, 0.38],
    [0.5, 0.98, 0.3],
    [-0.36, 1.16, 0.16],
    [0.02, 1.2, 0.2],
    [0.36, 1.16, 0.14],
  ];
  // The large gold ball fills the box, so that the few coins look like the top of a heap. Their
  // angles come from the index, which makes them look scattered but keeps the picture the same on
  // every run.
  return group(
    [
      box(wood, 1.66, 0.9, 1.1, { at: [0, 0.45, 0], edgeRadius: 0.12 }),
      ...[-0.5, 0.5].map((x) => box(band, 0.17, 0.94, 1.15, { at: [x, 0.45, 0], edgeRadius: 0.05 })),
      box(band, 0.34, 0.32, 0.14, { at: [0, 0.68, 0.56], edgeRadius: 0.06 }),
      ball('#5a3600', [0.06, 0.08, 0.05], { at: [0, 0.68, 0.64] }),
      ball(gold('#ffb81f'), [0.74, 0.34, 0.5], { at: [0, 0.84, 0.02] }),
      ...heap.map((at, i) =>
        coin(gold(), 'none', { at, turn: [-38 + (i % 3) * 16, (i - 3) * 12, i * 9], size: 0.21 }),
      ),
      gem(undefined, { at: [-0.28, 1.14, 0.46], size: 0.17, turn: [20, 0, 16] }),
      gem(gloss('#ff4f8f'), { at: [0.44, 1.12, 0.4], size: 0.14, turn: [20, 0, -18] }),
      group([lid], { at: [0, 0.98, -0.54], turn: [-30, 0, 0] }),
    ],
    { turn: [0, -16, 0] },
  );
};
