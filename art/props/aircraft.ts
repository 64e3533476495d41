/*
 * Builds toy flying things from simple solids, each function returning one group that `where`
 * places as a whole. The parts have fixed positions in the model's own coordinates, so a part that
 * is moved may leave a gap to its neighbours, which nothing here recalculates. Pairs such as
 * wings, fins and skids come from mapping over two signs or offsets, and an optional part is
 * passed to the group as undefined when it isn't wanted.
 */
import type { Group } from 'three';
import { type Colour, darker, gloss, glow, matte, metal, paint } from '../studio/paint.ts';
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
 * A Colour is either a plain string or a paint object that keeps its colour in a field. This takes
 * the string out of both, so that a shade can be derived from whatever the caller passed.
 */
const getCssColour = (colour: Colour) => (typeof colour === 'string' ? colour : colour.colour);

/** A helicopter. All aircraft in this file fly towards +x and have a radius of about two units. */
export function helicopter(colour: Colour = '#ff5a3c', where: Placement = {}): Group {
  // The tail is a fifth darker than the body and follows the body's colour when that is changed.
  const dark = darker(getCssColour(colour), 0.2);
  // The tail ends at x = -2, inside the fin centred on -2.05, so the two join. The two blades
  // share one centre and are turned by 24 and -24 degrees, which makes them cross at 48. The skids
  // lie along x because of their turn by 90 degrees, and the struts at x = -0.2 and 0.8 stand
  // evenly around the skids' middle at 0.3.
  return group(
    [
      ball(gloss(colour), [1.15, 0.85, 0.8], { at: [0.35, -0.1, 0] }),
      ball(gloss('#8fe0ff'), [0.68, 0.55, 0.7], { at: [0.85, 0.08, 0.14] }),
      tube(
        gloss(dark),
        [
          [-0.5, 0, 0],
          [-1.3, 0.15, 0],
          [-2, 0.35, 0],
        ],
        [0.36, 0.2],
      ),
      ball(gloss(colour), [0.3, 0.55, 0.16], { at: [-2.05, 0.55, 0], turn: [0, 0, 20] }),
      post('#3a3454', 0.15, 0.15, 0.45, { at: [0.3, 0.65, 0] }),
      ...[24, -24].map((turn) => box('#ffffff', 3.9, 0.14, 0.42, { at: [0.3, 1.14, 0], turn: [0, turn, 0] })),
      ball('#ffd23f', 0.22, { at: [0.3, 1.18, 0] }),
      ...[0.6, -0.6].map((z) => pill('#3a3454', 0.1, 2, { at: [0.3, -1.15, z], turn: [0, 0, 90] })),
      ...[-0.2, 0.8].flatMap((x) => [0.5, -0.5].map((z) => pill('#3a3454', 0.08, 0.6, { at: [x, -0.9, z] }))),
    ],
    where,
  );
}

export function jetPlane(colour: Colour = '#3f8cff', where: Placement = {}): Group {
  // A lathe's outline gives pairs of radius and height around the y axis, so the fuselage is
  // turned by -90 degrees to bring its end at height 1.85 to the nose at x = 1.85. The flame is
  // turned the other way: its height of 1.2 points backwards, from x = -1.6 to -2.8. It starts
  // inside the fuselage, which ends at -1.7, and so leaves no gap.
  return group(
    [
      lathe(
        gloss('#f4f7ff'),
        [
          [0, -1.7],
          [0.42, -1.6],
          [0.58, -0.4],
          [0.5, 0.8],
          [0.2, 1.6],
          [0, 1.85],
        ],
        { turn: [0, 0, -90] },
      ),
      ball(gloss('#6fd0ff'), [0.5, 0.34, 0.34], { at: [0.62, 0.36, 0] }),
      ...[1, -1].flatMap((side) => [
        box(gloss(colour), 1, 0.2, 1.7, {
          at: [-0.35, -0.05, side * 1.05],
          turn: [0, side * 32, 0],
          edgeRadius: 0.09,
        }),
        box(gloss(colour), 0.5, 0.16, 0.8, {
          at: [-1.35, 0.1, side * 0.6],
          turn: [0, side * 32, 0],
          edgeRadius: 0.07,
        }),
      ]),
      box(gloss(colour), 0.62, 1, 0.2, { at: [-1.4, 0.7, 0], turn: [0, 0, 26], edgeRadius: 0.09 }),
      lathe(
        glow('#ff8a1f', 0.8),
        [
          [0, 0],
          [0.34, 0.1],
          [0.3, 0.5],
          [0, 1.2],
        ],
        { at: [-1.6, 0, 0], turn: [0, 0, 90] },
      ),
    ],
    where,
  );
}

/** A flying saucer. `hasBeam` adds a beam of light below it. */
export function flyingSaucer(colour: Colour = '#b7c4e6', hasBeam = false, where: Placement = {}): Group {
  // Each lamp sits at z = 1.6 in a group of its own, and that group is turned. Turning the ball
  // itself would only spin it in place instead of moving it around the rim. The angles from -64 to
  // 64 cover the side that faces +z, so the back has no lamps. The beam is 2 long and centred at
  // -2.25, which makes it reach from -1.25 down to -3.25.
  return group(
    [
      ball(metal(colour), [1.75, 0.46, 1.75]),
      ball(gloss('#7dffb0'), [0.85, 0.8, 0.85], { at: [0, 0.32, 0] }),
      ring(gloss('#7a3ff2'), 0.9, 0.13, { at: [0, 0.34, 0], turn: [90, 0, 0] }),
      ...[-64, -32, 0, 32, 64].map((turn) =>
        group([ball(glow('#ffe04a', 0.7), 0.19, { at: [0, -0.06, 1.6] })], { turn: [0, turn, 0] }),
      ),
      hasBeam
        ? post(glow(paint('#d9ff7a'), 0.6), 1.25, 0.5, 2, { at: [0, -2.25, 0], size: [1, 1, 0.5] })
        : undefined,
    ],
    where,
  );
}

/** A blimp with its cabin. */
export function blimp(colour: Colour = '#ff8a1f', secondColour = '#ffffff', where: Placement = {}): Group {
  // The cabin's top is at -1.08 + 0.23 = -0.85, a little inside the hull, whose lowest point is at
  // -0.95. The windows are centred on the cabin's front face at z = 0.3, so half of each stands
  // out, and they can be seen from +z only.
  return group(
    [
      ball(
        paint(colour, { pattern: 'columns', patternColour: secondColour, patternSize: 0.55 }),
        [1.95, 0.95, 0.95],
      ),
      ...[1, -1].map((side) =>
        box(gloss(colour), 0.75, 0.7, 0.18, {
          at: [-1.75, side * 0.6, 0],
          turn: [0, 0, side * -30],
          edgeRadius: 0.08,
        }),
      ),
      box(gloss('#3a3454'), 1.1, 0.46, 0.6, { at: [0.15, -1.08, 0], edgeRadius: 0.18 }),
      ...[-0.1, 0.4].map((x) => ball(glow('#ffe27a', 0.4), [0.13, 0.12, 0.06], { at: [x, -1.05, 0.3] })),
    ],
    where,
  );
}

/** A parachute. Its lines meet at the origin, where a thing can hang. The canopy is two units higher. */
export function parachute(
  colour: Colour = '#ff4d5e',
  secondColour = '#ffffff',
  where: Placement = {},
): Group {
  // The upper ends of the lines, just above the canopy's lower edge at 1.5 and within its radius.
  // Change them together with the outline below, or the lines come loose.
  const lines: Point[] = [
    [-1.35, 1.55, 0],
    [-0.45, 1.5, 0.4],
    [0.45, 1.5, 0.4],
    [1.35, 1.55, 0],
  ];
  // The middle point of each line is exactly half of its upper end, which keeps the line straight
  // on its way to the origin.
  return group(
    [
      lathe(
        paint(colour, { pattern: 'rays', patternColour: secondColour, patternSize: 4 }),
        [
          [1.5, 1.5],
          [1.6, 1.6],
          [1.3, 2.3],
          [0.7, 2.75],
          [0, 2.9],
        ],
        { size: [1, 1, 0.8] },
      ),
      ...lines.map((from) =>
        tube(matte('#fff4e2'), [from, [from[0] / 2, from[1] / 2, from[2] / 2], [0, 0, 0]], 0.07),
      ),
    ],
    where,
  );
}
