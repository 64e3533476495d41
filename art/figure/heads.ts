/*
 * Builds the parts that give a figure's head its character: the bare skull, the ears or horns, and
 * the snout. The three functions share a coordinate system but don't call each other, and they
 * hand back new objects for the caller to combine. Ears and snouts are placed for a radius of
 * about 1 and aren't told which head shape they go on, so their roots are sunk into the skull or
 * lie close to its surface. `onBothSides` does the mirroring: a drawing multiplies its x
 * positions, and the turns that need it, by `side`.
 */
import type { Group, Object3D } from 'three';
import { type Colour, darker, gloss, metal, paint } from '../studio/paint.ts';
import { ball, box, group, lathe, pill, type Point, post, tube } from '../studio/solids.ts';

/** All heads have a radius of about one unit. */
export type HeadShape = 'round' | 'wide' | 'tall' | 'egg' | 'pear' | 'box' | 'drop' | 'bean' | 'loaf';

/**
 * Each head is centred on the origin without an offset, which the fixed positions of ears and
 * snouts rely on. The balls differ just in their three radii, while the lathe shapes need a
 * profile because their widest point lies below the middle.
 */
export function bareHead(shape: HeadShape, colour: Colour): Object3D {
  switch (shape) {
    case 'round':
      return ball(colour, [1, 0.93, 0.93]);
    case 'wide':
      return ball(colour, [1.18, 0.88, 0.95]);
    case 'tall':
      return ball(colour, [0.86, 1.08, 0.86]);
    // The pairs are radius and height, from the chin to the crown. A radius of 0 at both ends
    // closes the skin; any other value would leave a hole. The pear and the drop follow the same
    // scheme.
    case 'egg':
      return lathe(colour, [
        [0, -0.95],
        [0.62, -0.82],
        [0.95, -0.25],
        [0.85, 0.4],
        [0.45, 0.9],
        [0, 1.05],
      ]);
    case 'pear':
      return lathe(colour, [
        [0, -0.92],
        [0.75, -0.82],
        [1.08, -0.3],
        [0.82, 0.3],
        [0.55, 0.78],
        [0, 1],
      ]);
    // The tip reaches 1.35, well above the other lathe shapes, so parts placed for a height of
    // about 1 meet it lower down its slope.
    case 'drop':
      return lathe(colour, [
        [0, -0.92],
        [0.7, -0.78],
        [0.98, -0.2],
        [0.72, 0.42],
        [0.28, 0.95],
        [0, 1.35],
      ]);
    case 'box':
      return box(colour, 1.95, 1.6, 1.5, { edgeRadius: 0.36 });
    case 'loaf':
      return box(colour, 1.75, 1.9, 1.35, { edgeRadius: 0.62 });
    case 'bean':
      return pill(colour, 0.88, 2.3);
  }
}

/**
 * Draws a thing on both sides of a figure. `drawSide` is called with -1 for the left side, as seen by the
 * viewer, and with 1 for the right one.
 */
export const onBothSides = (drawSide: (side: 1 | -1) => Object3D | Object3D[]): Object3D[] =>
  ([-1, 1] as const).flatMap((side) => drawSide(side));

/**
 * Besides ears, the list holds horns and antennas, so a head gets one or the other from a single
 * call. `cow` and `unicorn` draw both ears and horns.
 */
export type Ears =
  | 'cat'
  | 'fox'
  | 'bear'
  | 'mouse'
  | 'bunny'
  | 'dog'
  | 'cow'
  | 'elephant'
  | 'elf'
  | 'human'
  | 'pig'
  | 'ram'
  | 'horns'
  | 'antlers'
  | 'antenna'
  | 'feelers'
  | 'frog'
  | 'unicorn'
  | 'bolts'
  | 'fins';

/** Draws ears, horns or antennas. */
export function ears(kind: Ears, colour: Colour, innerColour: Colour = '#ffb3bd'): Group {
  // Horns keep this colour whatever the caller passes. `ram`, `horns` and `antlers` consist of
  // nothing else, so both colour arguments have no effect on them.
  const bone = paint('#fff1d6');
  switch (kind) {
    case 'cat':
    case 'fox': {
      // The fox differs from the cat in height alone. The inner ear takes 0.7 of it, so it stays
      // in proportion: 0.735 for the fox and 0.525 for the cat.
      const tall = kind === 'fox' ? 1.05 : 0.75;
      return group(
        onBothSides((side) => {
          // The casts are needed because the arrays would otherwise be inferred as `number[]`,
          // which doesn't fit a fixed-length point. The turn has the opposite sign to `side`,
          // which leans both ears outwards.
          const where = { at: [side * 0.62, 0.5, 0] as Point, turn: [0, 0, side * -24] as Point };
          // Outer and inner ear are placed as one, so the inner ear's offset is relative to the
          // outer one. Its front lies at 0.13 + 0.26 * 0.6 = 0.286, ahead of the outer ear's
          // 0.252, so it remains visible.
          return group(
            [
              post(colour, 0.42, 0.06, tall, { edgeRadius: 0.14, size: [1, 1, 0.6] }),
              post(innerColour, 0.26, 0.04, tall * 0.7, {
                at: [0, 0.09, 0.13],
                edgeRadius: 0.1,
                size: [1, 1, 0.6],
              }),
            ],
            where,
          );
        }),
      );
    }
    case 'bear':
    case 'mouse': {
      const size = kind === 'mouse' ? 0.6 : 0.36;
      // Larger ears need a larger distance. The bear's are centred about 0.99 from the middle of
      // the head, so half of each is sunk in, while the mouse's, at about 1.27, stand further out.
      const reach = kind === 'mouse' ? 0.92 : 0.72;
      // The inner disc's offset grows with the size, so its front stays 0.15 * size ahead of the
      // outer disc: 0.37 against 0.28 for the mouse.
      return group(
        onBothSides((side) => [
          ball(colour, [size, size, size * 0.55], { at: [side * reach, reach * 0.95, -0.05] }),
          ball(innerColour, [size * 0.62, size * 0.62, size * 0.4], {
            at: [side * reach, reach * 0.95, size * 0.3 - 0.05],
          }),
        ]),
      );
    }
    case 'bunny':
      return group(
        onBothSides((side) => {
          // Just the right ear flops. Its tip moves from 0.55 to 0.83 sideways and drops from 1.95
          // to about 1.75, while the left ear stays upright.
          const bend = side > 0 ? 0.28 : 0;
          const line: Point[] = [
            [side * 0.35, 0.7, 0],
            [side * 0.45, 1.35, 0],
            [side * (0.55 + bend), 1.95 - bend * 0.7, 0],
          ];
          // The inner ear reuses the outer path, so it follows the bend by itself. It is raised by
          // 0.04 and its z is replaced by 0.16, which brings it to the front.
          return [
            tube(colour, line, [0.2, 0.3, 0.2], { flat: 1 }),
            tube(
              innerColour,
              line.map(([x, y]): Point => [x, y + 0.04, 0.16]),
              [0.1, 0.17, 0.1],
            ),
          ];
        }),
      );
    case 'dog':
      return group(
        onBothSides((side) =>
          tube(
            colour,
            [
              [side * 0.62, 0.72, 0],
              [side * 1.02, 0.5, 0.05],
              [side * 1.12, -0.25, 0.12],
            ],
            [0.22, 0.3, 0.26],
          ),
        ),
      );
    // The horn has three points but two radii, so the lists given to `tube` don't have to be
    // equally long.
    case 'cow':
      return group(
        onBothSides((side) => [
          ball(colour, [0.42, 0.22, 0.16], { at: [side * 1.12, 0.35, 0], turn: [0, 0, side * -14] }),
          ball(innerColour, [0.28, 0.13, 0.1], { at: [side * 1.14, 0.34, 0.1], turn: [0, 0, side * -14] }),
          tube(
            bone,
            [
              [side * 0.45, 0.75, 0],
              [side * 0.72, 0.98, 0],
              [side * 0.7, 1.28, 0],
            ],
            [0.17, 0.06],
          ),
        ]),
      );
    // The turn about y changes sign with the side, so the outer edges of both ears swing
    // backwards.
    case 'elephant':
      return group(
        onBothSides((side) => [
          ball(colour, [0.78, 0.88, 0.16], { at: [side * 1.35, 0.1, -0.25], turn: [0, side * 24, 0] }),
          ball(innerColour, [0.55, 0.64, 0.1], { at: [side * 1.36, 0.08, -0.13], turn: [0, side * 24, 0] }),
        ]),
      );
    // The turn of 35 degrees about x tips the top of the ear forward, over the brow.
    case 'pig':
      return group(
        onBothSides((side) =>
          ball(colour, [0.3, 0.36, 0.14], { at: [side * 0.58, 0.85, 0.1], turn: [35, 0, side * -25] }),
        ),
      );
    case 'elf':
      return group(
        onBothSides((side) =>
          tube(
            colour,
            [
              [side * 0.85, -0.05, 0],
              [side * 1.2, 0.08, 0],
              [side * 1.55, 0.32, -0.05],
            ],
            [0.26, 0.2, 0.06],
            { flat: 1 },
          ),
        ),
      );
    case 'human':
      return group(onBothSides((side) => ball(colour, [0.16, 0.22, 0.16], { at: [side * 0.98, -0.08, 0] })));
    case 'ram':
      return group(
        onBothSides((side) => {
          // Plots a spiral seen from the side, in y and z, that tightens as it goes. The angle
          // falls by 5.2 radians over ten steps, a little less than a full turn, and the radius
          // shrinks from 0.46 to 0.2.
          const curl = Array.from({ length: 11 }, (_, i): Point => {
            const angle = 1.9 - i * 0.52;
            const radius = 0.46 - i * 0.026;
            // The last term moves each point 0.035 further out than the one before, 0.35 in total,
            // so the horn winds away from the head instead of staying in one plane. The halved
            // cosine adds a slant to the coil.
            return [
              side * (0.92 + Math.cos(angle) * radius * 0.5 + i * 0.035),
              0.3 + Math.sin(angle) * radius,
              -0.05 + Math.cos(angle) * radius,
            ];
          });
          return tube(bone, curl, [0.25, 0.2, 0.08]);
        }),
      );
    case 'horns':
      return group(
        onBothSides((side) =>
          tube(
            bone,
            [
              [side * 0.55, 0.62, 0],
              [side * 0.85, 0.95, 0],
              [side * 0.78, 1.4, 0],
            ],
            [0.22, 0.15, 0.05],
          ),
        ),
      );
    // Both side branches start on the main beam. The upper one begins at (0.75, 1.35), which lies
    // exactly on the line from (0.6, 1.2) to (1.05, 1.65), so bending the beam means moving the
    // branches as well.
    case 'antlers':
      return group(
        onBothSides((side) => [
          tube(
            bone,
            [
              [side * 0.4, 0.75, 0],
              [side * 0.6, 1.2, 0],
              [side * 1.05, 1.65, 0],
            ],
            [0.12, 0.08],
          ),
          tube(
            bone,
            [
              [side * 0.55, 1.12, 0],
              [side * 0.4, 1.5, 0],
            ],
            [0.1, 0.08],
          ),
          tube(
            bone,
            [
              [side * 0.75, 1.35, 0],
              [side * 1.15, 1.3, 0],
            ],
            [0.1, 0.08],
          ),
        ]),
      );
    // Stands alone in the middle, so it isn't mirrored. The rod ends at 1.05 + 0.35 = 1.4, inside
    // the bulb centred at 1.45.
    case 'antenna':
      return group([
        pill(metal(), 0.06, 0.7, { at: [0, 1.05, 0] }),
        ball(gloss(innerColour), 0.2, { at: [0, 1.45, 0] }),
      ]);
    case 'feelers':
      return group(
        onBothSides((side) => [
          tube(
            colour,
            [
              [side * 0.25, 0.8, 0.1],
              [side * 0.4, 1.25, 0.1],
              [side * 0.72, 1.5, 0.15],
            ],
            0.07,
          ),
          ball(innerColour, 0.16, { at: [side * 0.74, 1.52, 0.15] }),
        ]),
      );
    case 'frog':
      return group(onBothSides((side) => ball(colour, 0.4, { at: [side * 0.52, 0.78, 0.25] })));
    // The horn is a stack of four balls, 0.19 apart and 0.3 high, so they overlap into a ridged
    // cone. Their width shrinks by 0.045 each time, from 0.21 to 0.075. There is room for one more
    // at 0.03, but a sixth would have a negative radius.
    case 'unicorn':
      return group([
        ...onBothSides((side) =>
          post(colour, 0.22, 0.05, 0.5, {
            at: [side * 0.55, 0.68, 0],
            turn: [0, 0, side * -16],
            edgeRadius: 0.1,
          }),
        ),
        ...[0, 1, 2, 3].map((i) =>
          ball('#ffd25e', [0.21 - i * 0.045, 0.15, 0.21 - i * 0.045], {
            at: [0, 0.95 + i * 0.19, 0.28 + i * 0.05],
          }),
        ),
      ]);
    // The turn lays the posts on their sides, pointing away from the head. They end at 0.95 + 0.22
    // = 1.17, where the caps at 1.2 cover them.
    case 'bolts':
      return group(
        onBothSides((side) => [
          post(metal(), 0.2, 0.2, 0.22, { at: [side * 0.95, 0, 0], turn: [0, 0, side * -90] }),
          ball(gloss(innerColour), 0.15, { at: [side * 1.2, 0, 0] }),
        ]),
      );
    case 'fins':
      return group(
        onBothSides((side) =>
          ball(colour, [0.5, 0.32, 0.1], { at: [side * 1.15, 0.15, -0.1], turn: [0, side * 20, side * 25] }),
        ),
      );
  }
}

/**
 * `cat` and `carrot` have fixed colours and ignore the `colour` argument of `snout`.
 */
export type Snout =
  | 'cat'
  | 'bear'
  | 'dog'
  | 'pig'
  | 'beak'
  | 'bill'
  | 'cow'
  | 'trunk'
  | 'croc'
  | 'button'
  | 'carrot';

/** Draws a snout on the front of a head, below the eyes. If it is large enough, the mouth is drawn on it. */
export function snout(kind: Snout, colour: Colour): Group {
  // Shared by the bear and the dog, whose noses stay dark whatever the fur colour is.
  const nose = gloss('#2a1a2e');
  switch (kind) {
    case 'cat':
      return group([ball('#ff8598', [0.1, 0.07, 0.07], { at: [0, -0.17, 0.95] })]);
    case 'bear':
      return group([
        ball(colour, [0.46, 0.34, 0.3], { at: [0, -0.32, 0.78] }),
        ball(nose, [0.15, 0.11, 0.1], { at: [0, -0.13, 1.05] }),
      ]);
    case 'dog':
      return group([
        ball(colour, [0.48, 0.38, 0.5], { at: [0, -0.32, 0.82] }),
        ball(nose, [0.2, 0.15, 0.13], { at: [0, -0.07, 1.2] }),
      ]);
    // The nostrils are a darker shade of the snout, so they suit any skin. `darker` gets a plain
    // string, hence the check for a colour object. They lie at z 1.15, just under the snout's
    // curved front, and so stand out slightly.
    case 'pig':
      return group([
        ball(colour, [0.36, 0.27, 0.26], { at: [0, -0.2, 0.92] }),
        ...onBothSides((side) =>
          ball(darker(typeof colour === 'string' ? colour : colour.colour, 0.45), [0.06, 0.09, 0.05], {
            at: [side * 0.13, -0.2, 1.15],
          }),
        ),
      ]);
    // A turn of 90 degrees would point the beak straight ahead; the extra 8 make it droop. The
    // carrot uses 88 instead and so rises a little.
    case 'beak':
      return group([
        post(colour, 0.27, 0.03, 0.6, {
          at: [0, -0.16, 0.82],
          turn: [98, 0, 0],
          edgeRadius: 0.08,
          size: [1, 1, 0.75],
        }),
      ]);
    // The two halves are turned in opposite directions, the upper one up and the lower one down,
    // so the bill opens towards the front. The upper half also reaches further forward.
    case 'bill':
      return group([
        ball(colour, [0.5, 0.11, 0.42], { at: [0, -0.16, 1], turn: [-8, 0, 0] }),
        ball(colour, [0.4, 0.08, 0.34], { at: [0, -0.3, 0.95], turn: [10, 0, 0] }),
      ]);
    case 'cow':
      return group([
        ball(colour, [0.66, 0.36, 0.4], { at: [0, -0.42, 0.72] }),
        ...onBothSides((side) => ball('#9c5868', [0.07, 0.1, 0.05], { at: [side * 0.26, -0.28, 1.06] })),
      ]);
    // The path starts at z 0.8, inside the head, so the thick end has no visible rim. It falls
    // steeply and then runs forward at the end, which lifts the tip away from the body.
    case 'trunk':
      return group([
        tube(
          colour,
          [
            [0, -0.12, 0.8],
            [0, -0.3, 1.25],
            [0, -0.85, 1.4],
            [0, -1, 1.75],
          ],
          [0.3, 0.22, 0.17],
        ),
      ]);
    // The box covers z from 0.55 to 1.85, so its rear part is buried in the head. Its top is at
    // -0.3 + 0.17 = -0.13, and the nostrils at -0.12 are therefore half sunk into it.
    case 'croc':
      return group([
        box(colour, 0.95, 0.34, 1.3, { at: [0, -0.3, 1.2], edgeRadius: 0.17 }),
        ...onBothSides((side) => ball('#20402c', 0.06, { at: [side * 0.2, -0.12, 1.75] })),
      ]);
    case 'button':
      return group([ball(colour, [0.13, 0.11, 0.12], { at: [0, -0.16, 0.94] })]);
    case 'carrot':
      return group([
        post('#ff8a2b', 0.14, 0.03, 0.75, { at: [0, -0.12, 0.88], turn: [88, 0, 8], edgeRadius: 0.06 }),
      ]);
  }
}
