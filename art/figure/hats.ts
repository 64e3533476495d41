/*
 * Builds a hat as a three.js group from simple solids, at fixed positions around a head with a
 * radius of 1 centred on the origin. `hat` receives no head shape, so a change to the heads'
 * proportions has to be checked against the numbers here. The main colour and the trim colour go
 * through a finish such as felt, matte or metal, or straight to a solid. Where a shade or a
 * pattern needs a plain colour string, `getCssColour` extracts it first. Parts that must tilt or
 * move together are nested in a group that carries the shared `at` or `turn`.
 */
import type { Group } from 'three';
import {
  type Colour,
  darker,
  felt,
  gloss,
  glow,
  gold,
  lighter,
  matte,
  metal,
  paint,
} from '../studio/paint.ts';
import { ball, box, group, lathe, pill, type Point, post, ring, slab, tube } from '../studio/solids.ts';

/**
 * `safety` shares its drawing with `hard`, and `straw` with `fedora`, so an edit to one changes
 * the other. `halo` and `leaf` have fixed colours and ignore both colour arguments.
 */
export type Hat =
  | 'cap'
  | 'beanie'
  | 'crown'
  | 'top'
  | 'party'
  | 'cowboy'
  | 'wizard'
  | 'hard'
  | 'chef'
  | 'pirate'
  | 'halo'
  | 'viking'
  | 'knight'
  | 'space'
  | 'santa'
  | 'straw'
  | 'graduate'
  | 'police'
  | 'propeller'
  | 'flower'
  | 'bow'
  | 'fedora'
  | 'safety'
  | 'leaf'
  | 'fin'
  | 'paper';

/**
 * A `Colour` is either a string or an object that holds one in `colour`. Only the colour survives
 * this step, so a shade derived from it gets its finish from the function it is passed to next.
 */
const getCssColour = (colour: Colour) => (typeof colour === 'string' ? colour : colour.colour);

/** Draws a hat for a head with a radius of 1. Its brim lies just above the eyes. */
export function hat(kind: Hat, colour: Colour, trimColour: Colour = '#ffd34d'): Group {
  const dark = darker(getCssColour(colour), 0.25);
  switch (kind) {
    // The button sits at y 1.14, exactly the top of the dome: 0.36 + 0.78. The peak is a flattened
    // ball centred near the front of the dome, so its rear half is hidden inside, and the turn of
    // 12 degrees dips its front edge.
    case 'cap':
      return group([
        ball(matte(colour), [1.04, 0.78, 1.02], { at: [0, 0.36, -0.04] }),
        ball(matte(dark), [0.62, 0.09, 0.6], { at: [0, 0.4, 0.98], turn: [12, 0, 0] }),
        ball(matte(trimColour), 0.1, { at: [0, 1.14, 0] }),
      ]);
    case 'safety':
    case 'hard':
      // The brim is deeper than it is wide and moved forward by 0.1, so it reaches 1.4 in front
      // but 1.2 behind. The tube forms a ridge that runs from front to back over the shell.
      return group([
        ball(paint(colour), [1.06, 0.84, 1.06], { at: [0, 0.36, -0.02] }),
        ball(paint(colour), [1.22, 0.09, 1.3], { at: [0, 0.4, 0.1], turn: [6, 0, 0] }),
        tube(
          paint(lighter(getCssColour(colour), 0.2)),
          [
            [0, 0.72, 0.92],
            [0, 1.2, 0.2],
            [0, 0.95, -0.8],
          ],
          0.13,
        ),
      ]);
    // A ring faces the viewer until it is turned, and 90 degrees about x would lay it flat. At 84
    // degrees the front of the cuff stays about 0.1 higher than its middle, which leaves more of
    // the forehead free.
    case 'beanie':
      return group([
        ball(felt(colour), [1.05, 0.92, 1.03], { at: [0, 0.33, -0.06] }),
        ring(felt(trimColour), 0.95, 0.17, { at: [0, 0.47, -0.03], turn: [84, 0, 0] }),
        ball(felt(trimColour), 0.27, { at: [0, 1.32, -0.06] }),
      ]);
    case 'crown':
      return group([
        ring(gold(), 0.62, 0.13, { at: [0, 0.8, 0], turn: [90, 0, 0] }),
        ...Array.from({ length: 6 }, (_, i) => {
          // The quarter turn puts the first point at the front, since sin(90°) = 1 gives z = 0.64.
          // The others follow in steps of 60 degrees.
          const angle = (i / 6) * Math.PI * 2 + Math.PI / 2;
          const at: Point = [Math.cos(angle) * 0.64, 0.8, Math.sin(angle) * 0.64];
          // The point and its jewel share a group, so the jewel's place is given relative to the
          // foot of the point. The points are flattened along z, and a turn of 90 degrees minus
          // the angle aims that thin axis outwards: 0 for the first point, -60 for the second,
          // which stands at 150 degrees.
          return group(
            [
              post(gold(), 0.26, 0.06, 0.58, {
                edgeRadius: 0.08,
                size: [1, 1, 0.55],
                turn: [0, 90 - (angle * 180) / Math.PI, 0],
              }),
              ball(paint(colour, { roughness: 0.15, lacquer: 1 }), 0.11, { at: [0, 0.62, 0] }),
            ],
            { at },
          );
        }),
      ]);
    // The crown widens upwards, so the band has to widen too. With `at` as the foot of a post, the
    // crown's radius grows from about 0.65 to 0.67 behind the band, whose 0.685 to 0.7 keeps it
    // just outside. The tilt is on the whole group and pivots on the centre of the head, so brim,
    // crown and band stay aligned.
    case 'top':
      return group(
        [
          ball(matte(colour), [1.05, 0.1, 1.0], { at: [0, 0.68, 0] }),
          post(matte(colour), 0.64, 0.74, 1.05, { at: [0, 0.68, 0], edgeRadius: 0.09 }),
          post(trimColour, 0.685, 0.7, 0.24, { at: [0, 0.76, 0], edgeRadius: 0.04 }),
        ],
        { turn: [0, 0, -6] },
      );
    // The cone ends at 0.72 + 1.2 = 1.92 and the pompom is centred at 1.95, so a change in height
    // has to move both.
    case 'party':
      return group(
        [
          post(
            paint(colour, { pattern: 'rows', patternColour: getCssColour(trimColour), patternSize: 0.2 }),
            0.56,
            0.05,
            1.2,
            {
              at: [0, 0.72, 0],
              edgeRadius: 0.08,
            },
          ),
          ball(felt(trimColour), 0.2, { at: [0, 1.95, 0] }),
        ],
        { turn: [0, 0, -10] },
      );
    // The profile is a list of radius and height pairs, spun around the vertical axis. It goes out
    // along the underside of the brim, turns at the raised edge, 1.45 wide, comes back in and
    // climbs the crown. The last step falls from 1.42 to 1.3 at the centre, which makes the dent.
    // Both ends have radius 0, so the shape is closed.
    case 'cowboy':
      return group([
        lathe(felt(colour), [
          [0, 0.58],
          [0.9, 0.6],
          [1.42, 0.78],
          [1.45, 0.86],
          [0.9, 0.72],
          [0.78, 0.8],
          [0.7, 1.25],
          [0.45, 1.42],
          [0, 1.3],
        ]),
        ring(trimColour, 0.76, 0.07, { at: [0, 0.82, 0], turn: [90, 0, 0] }),
      ]);
    case 'straw':
    case 'fedora':
      return group([
        ball(felt(colour), [1.38, 0.1, 1.34], { at: [0, 0.58, 0] }),
        ball(felt(colour), [0.82, 0.75, 0.82], { at: [0, 0.62, 0] }),
        ring(matte(trimColour), 0.78, 0.1, { at: [0, 0.74, 0], turn: [90, 0, 0] }),
      ]);
    // The cone is a tube that narrows from 0.84 to 0.1 while its path bends to the right. The gold
    // balls are half sunk into it: the first lies about 0.56 from the axis, where the cone's
    // radius is 0.58. If the cone gets thicker, they disappear.
    case 'wizard':
      return group([
        ball(felt(colour), [1.4, 0.11, 1.34], { at: [0, 0.55, 0] }),
        tube(
          felt(colour),
          [
            [0, 0.5, 0],
            [0, 1.1, 0],
            [0.12, 1.65, 0],
            [0.5, 2.05, 0],
          ],
          [0.84, 0.58, 0.3, 0.1],
        ),
        ring(trimColour, 0.8, 0.09, { at: [0, 0.7, 0], turn: [90, 0, 0] }),
        ball(gold(), 0.13, { at: [-0.25, 1.1, 0.5] }),
        ball(gold(), 0.09, { at: [0.2, 1.42, 0.38] }),
      ]);
    // Six steps of 1.05 radians make 6.3, almost a full circle, so the puffs are evenly spaced.
    // Neighbours are 0.5 apart with a radius of 0.45, so they merge into one cloud, and the last
    // ball fills the middle.
    case 'chef':
      return group([
        post(matte(colour), 0.7, 0.74, 0.5, { at: [0, 0.62, 0] }),
        ...[0, 1, 2, 3, 4, 5].map((i) =>
          ball(matte(colour), 0.45, { at: [Math.cos(i * 1.05) * 0.5, 1.28, Math.sin(i * 1.05) * 0.5] }),
        ),
        ball(matte(colour), 0.52, { at: [0, 1.42, 0] }),
      ]);
    // The points trace the outline seen from the front, in order around the edge; the last three
    // form the lower side. The two bars share one centre and are turned by 25 degrees in opposite
    // directions, so they cross.
    case 'pirate':
      return group([
        slab(
          matte(colour),
          [
            [-1.35, 0],
            [-0.9, 0.42],
            [-0.5, 0.85],
            [0, 1],
            [0.5, 0.85],
            [0.9, 0.42],
            [1.35, 0],
            [0.6, -0.1],
            [0, -0.05],
            [-0.6, -0.1],
          ],
          0.5,
          { at: [0, 0.55, 0.35], smooth: true, turn: [-12, 0, 0] },
        ),
        ball(trimColour, [0.2, 0.19, 0.1], { at: [0, 1.02, 0.56] }),
        box(trimColour, 0.5, 0.1, 0.1, { at: [0, 0.84, 0.63], turn: [0, 0, 25] }),
        box(trimColour, 0.5, 0.1, 0.1, { at: [0, 0.84, 0.63], turn: [0, 0, -25] }),
      ]);
    // At 76 degrees instead of 90, the front edge rises to about 1.65 and the back sinks to 1.35,
    // so the ring shows as an ellipse from the front, not as a line.
    case 'halo':
      return group([ring(glow('#ffdf5a', 0.55), 0.62, 0.1, { at: [0, 1.5, 0], turn: [76, 0, 0] })]);
    // The horns start at x 0.9, inside the helmet, which is about 1.01 wide at that height, so no
    // gap shows at the root.
    case 'viking':
      return group([
        ball(metal(colour), [1.05, 0.86, 1.03], { at: [0, 0.36, -0.04] }),
        ring(gold(), 1, 0.1, { at: [0, 0.45, -0.04], turn: [88, 0, 0] }),
        ...[-1, 1].map((side) =>
          tube(
            paint('#fff1d6'),
            [
              [side * 0.9, 0.6, 0],
              [side * 1.4, 0.75, 0],
              [side * 1.5, 1.35, 0],
            ],
            [0.22, 0.18, 0.04],
          ),
        ),
      ]);
    case 'knight':
      return group([
        ball(metal(colour), [1.08, 0.95, 1.05], { at: [0, 0.3, -0.1] }),
        box(metal(colour), 0.14, 0.7, 0.2, { at: [0, 0.28, 0.98] }),
        tube(
          felt(trimColour),
          [
            [0, 1.15, 0.1],
            [0, 1.65, -0.2],
            [0, 1.35, -0.9],
          ],
          [0.12, 0.28, 0.1],
        ),
      ]);
    // The shell's front reaches 1.12 - 0.3 = 0.82, behind the face of a round head at 0.93, so the
    // face comes through. The upright ring, with a radius of 1.06, covers the line at z 0.36 where
    // the shell is about 1.05 wide. The ear pieces are turned by 90 degrees so that they grow
    // outwards.
    case 'space':
      return group([
        // The helmet's glass has no front, because glass would make the face look dull.
        ball(gloss(colour), [1.3, 1.26, 1.12], { at: [0, 0.1, -0.3] }),
        ring(gloss(darker(getCssColour(colour), 0.2)), 1.06, 0.12, { at: [0, 0.08, 0.36] }),
        ring(paint(colour), 0.94, 0.2, { at: [0, -0.96, 0], turn: [90, 0, 0] }),
        ...[-1, 1].map((side) =>
          post(paint(trimColour), 0.36, 0.3, 0.3, { at: [side * 1.16, 0.1, -0.1], turn: [0, 0, side * -90] }),
        ),
        ball(gloss('#ffffff'), [0.3, 0.1, 0.1], { at: [-0.5, 1.18, 0.3], turn: [0, 0, 24] }),
      ]);
    // The square of `i` makes the crest follow the dome: the heights are 1.32, 1.23, 0.96 and 0.51
    // while z falls in even steps of 0.4.
    case 'fin':
      return group([
        ball(paint(colour), [1.07, 0.9, 1.06], { at: [0, 0.34, -0.04] }),
        ring(paint(trimColour), 1.0, 0.11, { at: [0, 0.46, -0.03], turn: [86, 0, 0] }),
        ...[0, 1, 2, 3].map((i) =>
          ball(paint(trimColour), [0.16, 0.42, 0.36], { at: [0, 1.32 - i * i * 0.09, 0.34 - i * 0.4] }),
        ),
      ]);
    case 'paper':
      return group([
        slab(
          matte(colour),
          [
            [-1.25, 0],
            [1.25, 0],
            [0.7, 0.55],
            [0, 1.25],
            [-0.7, 0.55],
          ],
          0.9,
          { at: [0, 0.62, 0], turn: [-6, 0, 0], edgeRadius: 0.2 },
        ),
        ball(matte(colour), [1.18, 0.24, 1.08], { at: [0, 0.62, 0] }),
        ring(matte(trimColour), 1.06, 0.08, { at: [0, 0.66, 0], turn: [86, 0, 0] }),
      ]);
    // The tube rises to 1.55 and then drops to 1.25, so the tip hangs over to the right. The
    // pompom lies just beyond the tube's last point and has to follow it.
    case 'santa':
      return group([
        ring(felt('#ffffff'), 0.88, 0.2, { at: [0, 0.55, 0], turn: [86, 0, 0] }),
        tube(
          felt(colour),
          [
            [0, 0.55, 0],
            [0.05, 1.15, 0],
            [0.55, 1.55, 0],
            [1.1, 1.25, 0],
          ],
          [0.86, 0.55, 0.3, 0.12],
        ),
        ball(felt('#ffffff'), 0.24, { at: [1.18, 1.16, 0] }),
      ]);
    // The turn of 40 degrees brings a corner of the board almost to the front. The cord starts at
    // the middle of the board and ends at y 0.6, where the tassel begins: its centre is at 0.42
    // and half its length is 0.18.
    case 'graduate':
      return group([
        ball(matte(colour), [0.95, 0.6, 0.92], { at: [0, 0.5, -0.02] }),
        box(matte(colour), 1.9, 0.14, 1.9, { at: [0, 1.08, 0], turn: [8, 40, 0], edgeRadius: 0.06 }),
        tube(
          trimColour,
          [
            [0, 1.18, 0],
            [0.7, 1.16, 0.55],
            [1, 0.6, 0.75],
          ],
          0.05,
        ),
        pill(trimColour, 0.11, 0.36, { at: [1, 0.42, 0.75] }),
      ]);
    case 'police':
      return group([
        ball(matte(colour), [1.2, 0.42, 1.15], { at: [0, 0.88, 0], turn: [8, 0, 0] }),
        ring(matte(dark), 0.85, 0.17, { at: [0, 0.62, 0], turn: [90, 0, 0] }),
        ball(matte('#1d1830'), [0.62, 0.07, 0.5], { at: [0, 0.52, 0.9], turn: [16, 0, 0] }),
        ball(gold(), [0.17, 0.2, 0.08], { at: [0, 0.92, 1.12] }),
      ]);
    case 'propeller':
      return group([
        ball(
          paint(colour, { pattern: 'rays', patternColour: getCssColour(trimColour), patternSize: 3 }),
          [1.03, 0.78, 1.02],
          {
            at: [0, 0.36, -0.03],
          },
        ),
        pill(metal(), 0.05, 0.4, { at: [0, 1.25, 0] }),
        ball(trimColour, [0.62, 0.07, 0.17], { at: [0, 1.42, 0], turn: [0, 25, 8] }),
      ]);
    // The flower is drawn flat, facing the viewer, with petals 1.257 radians apart, a fifth of a
    // circle. The group then moves it to about 1.08 from the centre of the head, just outside the
    // surface, and turns it up and to the right.
    case 'flower':
      return group(
        [
          ...[0, 1, 2, 3, 4].map((i) =>
            ball(colour, [0.2, 0.2, 0.1], {
              at: [Math.cos(i * 1.257) * 0.22, Math.sin(i * 1.257) * 0.22, 0],
            }),
          ),
          ball(trimColour, 0.15, { at: [0, 0, 0.06] }),
        ],
        { at: [0.62, 0.72, 0.52], turn: [-30, 35, 0] },
      );
    // Like the flower, the bow is drawn around its own centre and then placed as a whole. The
    // opposite turns lift the outer ends of both loops.
    case 'bow':
      return group(
        [
          ...[-1, 1].map((side) =>
            ball(colour, [0.33, 0.25, 0.16], { at: [side * 0.3, 0, 0], turn: [0, 0, side * 18] }),
          ),
          ball(colour, 0.15, { at: [0, 0, 0.06] }),
        ],
        { at: [0.5, 0.88, 0.35], turn: [-20, 15, -22] },
      );
    case 'leaf':
      return group([
        tube(
          '#3f9e4a',
          [
            [0, 0.85, 0],
            [0.03, 1.12, 0],
          ],
          0.07,
        ),
        ...[-1, 1].map((side) =>
          ball('#5cc55f', [0.34, 0.09, 0.18], { at: [side * 0.32, 1.2, 0], turn: [0, 0, side * 24] }),
        ),
      ]);
  }
}
