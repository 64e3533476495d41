/*
 * Builds tails and wings as groups of simple solids, placed in the figure's own coordinates. Both
 * functions choose the parts by kind, and all parts lie at negative z, which is behind a figure
 * that faces +z. Tails bend out to +x so that the body doesn't hide them, whereas wings are made
 * once per side and mirrored.
 */
import type { Group } from 'three';
import { type Colour, felt, glass, lighter } from '../studio/paint.ts';
import { ball, group, type Point, post, tube } from '../studio/solids.ts';

export type Tail = 'cat' | 'fox' | 'bunny' | 'pig' | 'dragon' | 'monkey' | 'fish' | 'beaver';

/** Draws a tail. It is visible beside the body, on the viewer's right. */
export function tail(kind: Tail, colour: Colour): Group {
  // A `Colour` is either a string or an object that holds one, and `lighter` gets the plain string
  // in both cases. Other properties of the object are therefore not carried over to the tip.
  const tip = lighter(typeof colour === 'string' ? colour : colour.colour, 0.7);
  switch (kind) {
    case 'cat':
      // Three thickness values for four points: the two lists needn't have the same length.
      return group([
        tube(
          colour,
          [
            [0, 0.55, -0.45],
            [0.7, 0.45, -0.75],
            [1.15, 0.9, -0.7],
            [1.05, 1.45, -0.65],
          ],
          [0.16, 0.15, 0.13],
        ),
      ]);
    case 'fox':
      // The tube swells from 0.15 to 0.42 and narrows again to 0.16. The pale ball sits just above
      // its last point, at y 1.48 instead of 1.4, and so covers the end.
      return group([
        tube(
          felt(colour),
          [
            [0, 0.5, -0.4],
            [0.75, 0.4, -0.75],
            [1.25, 0.85, -0.75],
            [1.3, 1.4, -0.7],
          ],
          [0.15, 0.36, 0.42, 0.16],
        ),
        ball(felt(tip), [0.24, 0.34, 0.24], { at: [1.3, 1.48, -0.7] }),
      ]);
    case 'bunny':
      return group([ball(felt(tip), 0.26, { at: [0.2, 0.6, -0.62] })]);
    case 'pig':
      return group([
        tube(
          colour,
          [
            [0.2, 0.7, -0.5],
            [0.62, 0.75, -0.7],
            [0.6, 1, -0.75],
            [0.45, 0.85, -0.75],
            [0.8, 0.8, -0.8],
          ],
          0.06,
        ),
      ]);
    case 'dragon':
      return group([
        tube(
          colour,
          [
            [0, 0.45, -0.35],
            [0.7, 0.25, -0.7],
            [1.3, 0.3, -0.6],
            [1.75, 0.75, -0.4],
          ],
          [0.36, 0.28, 0.18, 0.06],
        ),
        post(tip, 0.26, 0.03, 0.4, {
          at: [1.7, 0.72, -0.4],
          turn: [0, 0, -35],
          edgeRadius: 0.06,
          size: [1, 1, 0.4],
        }),
      ]);
    case 'monkey':
      return group([
        tube(
          colour,
          [
            [0, 0.5, -0.4],
            [0.8, 0.3, -0.7],
            [1.3, 0.8, -0.7],
            [1.05, 1.3, -0.7],
            [0.85, 1.05, -0.7],
          ],
          0.1,
        ),
      ]);
    case 'fish':
      // Two flat fins form a V that opens away from the body: the lower one at y 0.28 is turned by
      // -35 degrees, the upper one at 0.72 by 35.
      return group(
        [-1, 1].map((side) =>
          ball(colour, [0.5, 0.22, 0.12], { at: [0.75, 0.5 + side * 0.22, -0.6], turn: [0, 0, side * 35] }),
        ),
      );
    case 'beaver':
      return group([ball(colour, [0.36, 0.62, 0.12], { at: [0.72, 0.45, -0.55], turn: [0, 0, -50] })]);
  }
}

export type Wings = 'angel' | 'bat' | 'fairy' | 'bee' | 'bird';

/**
 * There is no default case, so under strict null checks a new kind without a case is a compile
 * error.
 */
export function wings(kind: Wings, colour: Colour): Group {
  const sides = [-1, 1] as const;
  // Mirroring multiplies x and the turns around y and z by `side`. The centre moves outwards with
  // the length, so that the inner ends stay near the back: a length of 0.95 gives x 1.16, and 0.55
  // gives 0.84.
  const feather = (side: number, length: number, angle: number, y: number) =>
    ball(colour, [length, 0.2, 0.12], {
      at: [side * (0.4 + length * 0.8), y, -0.55],
      turn: [0, side * 15, side * angle],
    });
  switch (kind) {
    case 'angel':
    case 'bird':
      return group(
        sides.flatMap((side) => [
          feather(side, 0.95, 38, 1.75),
          feather(side, 0.78, 18, 1.35),
          feather(side, 0.55, -4, 1.02),
        ]),
      );
    case 'bat':
      return group(
        sides.flatMap((side) => {
          const bones: Point[] = [
            [side * 0.35, 1.15, -0.5],
            [side * 1.1, 1.95, -0.6],
            [side * 1.95, 1.6, -0.6],
          ];
          // Three overlapping flat balls fill the wing below the bone. Further out they get
          // shorter and lean more: heights 0.56, 0.48 and 0.4, turns 20, 34 and 48 degrees.
          return [
            tube(colour, bones, [0.12, 0.1, 0.05]),
            ...[0.62, 1.1, 1.55].map((x, i) =>
              ball(colour, [0.34, 0.56 - i * 0.08, 0.07], {
                at: [side * x, 1.38 - i * 0.02, -0.58],
                turn: [0, 0, side * (20 + i * 14)],
              }),
            ),
          ];
        }),
      );
    case 'fairy':
    case 'bee':
      return group(
        sides.flatMap((side) => [
          ball(glass(colour, 0.6), [0.78, 0.42, 0.07], {
            at: [side * 1.05, 1.75, -0.5],
            turn: [0, 0, side * 38],
          }),
          ball(glass(colour, 0.6), [0.52, 0.3, 0.06], {
            at: [side * 0.9, 1.05, -0.5],
            turn: [0, 0, side * -22],
          }),
        ]),
      );
  }
}
