/*
 * Builds a bird from a body, two fans of feathers, a head with a face and, if wanted, claws.
 * Feathers are drawn for the right side and mirrored for the left, then each wing is lifted as a
 * whole.
 */
import type { Group } from 'three';
import { type Face, face } from '../studio/face.ts';
import { type Colour, darker, felt } from '../studio/paint.ts';
import { ball, group, type Point, post, tube, type Placement } from '../studio/solids.ts';

export interface BirdTraits {
  headColour?: Colour;
  beakColour?: Colour;
  bellyColour?: Colour;
  face?: Face;
  /** The angle by which the wings are lifted. */
  wingDegrees?: number;
  /** Legs with claws that reach for something. */
  hasClaws?: boolean;
}

/** A stout bird with spread wings that looks to +z, about two units in radius: eagle, gull, pigeon, crow. */
export function bird(
  colour: string,
  {
    headColour = colour,
    beakColour = '#ffb02e',
    bellyColour,
    face: mood,
    wingDegrees = 18,
    hasClaws,
  }: BirdTraits = {},
  where: Placement = {},
): Group {
  // Kept by itself because it is used twice: as a part of the head and as the shape that the face
  // is made for.
  const skull = group([ball(felt(headColour), [0.72, 0.68, 0.68])]);
  const drawFeather = (side: number, i: number): Group => {
    // Feathers get shorter and lower with `i`: the first ends at [2.15, 0.12], the third at [1.31,
    // -0.6].
    const featherTip: Point = [2.15 - i * 0.42, 0.12 - i * 0.36, 0];
    // A `side` of -1 flips the feather along x, so one outline serves both wings.
    return group(
      [
        tube(
          felt(i % 2 ? darker(colour, 0.12) : colour),
          [[0, 0, 0], [featherTip[0] / 2, featherTip[1] / 2 + 0.12, 0], featherTip],
          [0.36, 0.4, 0.2],
        ),
      ],
      { size: [side, 1, 1] },
    );
  };
  // The wings' turn is multiplied by `side` as well, since the same angle would lift one wing and
  // lower the other. In the face, `mood` is spread last, so the caller's traits replace the
  // defaults before it.
  return group(
    [
      ball(felt(colour), [0.82, 0.95, 0.75], { at: [0, -0.35, 0] }),
      bellyColour ? ball(felt(bellyColour), [0.6, 0.72, 0.5], { at: [0, -0.42, 0.34] }) : undefined,
      ...[-1, 1].map((side) =>
        group(
          [0, 1, 2].map((i) => drawFeather(side, i)),
          { at: [side * 0.45, -0.05, -0.15], turn: [0, 0, side * wingDegrees] },
        ),
      ),
      group(
        [
          skull,
          post(beakColour, 0.25, 0.05, 0.55, {
            at: [0, -0.14, 0.52],
            turn: [105, 0, 0],
            edgeRadius: 0.08,
          }),
          face(skull, { size: 0.78, eyesCentre: [0, 0.1], mouth: 'none', cheeks: false, ...mood }),
        ],
        { at: [0, 0.62, 0.3] },
      ),
      ...(hasClaws
        ? [-0.34, 0.34].flatMap((x) =>
            [-1, 0, 1].map((toe) =>
              tube(
                beakColour,
                [
                  [x, -1.1, 0.1],
                  [x + toe * 0.2, -1.42, 0.34],
                  [x + toe * 0.2, -1.68, 0.24],
                ],
                0.11,
              ),
            ),
          )
        : []),
    ],
    where,
  );
}
