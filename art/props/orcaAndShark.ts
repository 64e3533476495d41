import { type Face, face } from '../studio/face.ts';
import { type Colour, gloss } from '../studio/paint.ts';
import { ball, group, post, tube, type Placement } from '../studio/solids.ts';

export interface OrcaOrSharkTraits {
  colour: Colour;
  bellyColour: Colour;
  face: Face;
  /** 0 is nearly closed, 1 is wide open. */
  mouthOpening: number;
  spotColour?: Colour;
}

/** A shark or an orca with its mouth open, its nose to +z, one unit in radius. */
export const orcaOrShark = (
  { colour, bellyColour, face: faceTraits, mouthOpening, spotColour }: OrcaOrSharkTraits,
  where: Placement = {},
) => {
  const head = group([
    ball(colour, [1, 0.95, 1.25]),
    ...(spotColour
      ? [-1, 1].map((side) =>
          ball(spotColour, [0.26, 0.36, 0.3], { at: [side * 0.62, 0.42, 0.78], turn: [0, 0, side * -30] }),
        )
      : []),
  ]);
  const mouthY = -0.28 - mouthOpening * 0.12;
  return group(
    [
      head,
      ball(bellyColour, [0.86, 0.6, 1.08], { at: [0, -0.42, 0.02] }),
      ball('#8f1f3f', [0.62, 0.2 + mouthOpening * 0.34, 0.4], { at: [0, mouthY, 0.98] }),
      ball('#ff7a8f', [0.34, 0.12 + mouthOpening * 0.08, 0.25], {
        at: [0, mouthY - mouthOpening * 0.22, 1.2],
      }),
      ...[-2, -1, 0, 1, 2].flatMap((i) => [
        post('#ffffff', 0.12, 0.02, 0.24, {
          at: [i * 0.2, mouthY + 0.2 + mouthOpening * 0.3 - Math.abs(i) * 0.07, 1.3 - Math.abs(i) * 0.07],
          turn: [180, 0, 0],
          edgeRadius: 0.03,
        }),
        post('#ffffff', 0.1, 0.02, 0.18, {
          at: [i * 0.2, mouthY - 0.2 - mouthOpening * 0.32 + Math.abs(i) * 0.07, 1.28 - Math.abs(i) * 0.07],
          edgeRadius: 0.03,
        }),
      ]),
      face(head, {
        mouth: 'none',
        eyesCentre: [0, 0.36],
        eyeGap: 1.35,
        size: 0.92,
        cheeks: false,
        ...faceTraits,
      }),
      post(colour, 0.45, 0.05, 0.95, {
        at: [0, 0.78, -0.35],
        turn: [-26, 0, 0],
        size: [0.42, 1, 1],
        edgeRadius: 0.08,
      }),
      ...[-1, 1].map((side) =>
        ball(colour, [0.78, 0.13, 0.36], {
          at: [side * 1.2, -0.34, -0.05],
          turn: [0, side * 28, side * -24],
        }),
      ),
      tube(
        colour,
        [
          [0, 0, -0.7],
          [0, 0.02, -1.5],
          [0, 0.14, -2.2],
        ],
        [0.72, 0.42, 0.18],
      ),
      ...[-1, 1].map((side) =>
        ball(colour, [0.14, 0.62, 0.3], { at: [0, 0.18 + side * 0.42, -2.5], turn: [side * -34, 0, 0] }),
      ),
    ],
    where,
  );
};
export const nibbsTheShark = (faceTraits: Face, where: Placement = {}) =>
  orcaOrShark(
    { colour: gloss('#ffd21f'), bellyColour: '#fff6d8', face: faceTraits, mouthOpening: 0.8 },
    where,
  );
export const orca = (faceTraits: Face, mouthOpening: number, where: Placement = {}) =>
  orcaOrShark(
    {
      colour: gloss('#28305c'),
      bellyColour: '#ffffff',
      spotColour: '#ffffff',
      face: faceTraits,
      mouthOpening,
    },
    where,
  );
