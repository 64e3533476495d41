/*
 * Turns a profile with a narrow waist into a body, passes it to the creature builder for limbs and
 * face, then adds bands, a stem and a leaf. Nearly all positions scale with height or width.
 */
import { creature } from '../figure/creature.ts';
import type { Face } from '../studio/face.ts';
import { gloss } from '../studio/paint.ts';
import { ball, group, lathe, type Point, ring, tube, type Placement } from '../studio/solids.ts';

/**
 * The band code cycles through these with a fixed modulo of 5, so a change in the number of
 * colours must be made there too.
 */
export const BAND_COLOURS = ['#ff4b7a', '#ffe23f', '#3fc96a', '#8a5cf0', '#3fb8ff'];
/** Gordo, a gourd with a face. It is `height` units high, and `bandCount` rubber bands squeeze its middle. */
export const gordoTheGourd = (
  height: number,
  width: number,
  bandCount: number,
  faceTraits: Face,
  hands: readonly [Point, Point],
  where: Placement = {},
) => {
  // Shared by the body's profile and the band radius, so the bands keep to the body when `width`
  // changes.
  const waist = width * 0.62;
  const body = group([
    lathe(gloss('#ff8a1f'), [
      [0, -height * 0.5],
      [width * 0.75, -height * 0.47],
      [width, -height * 0.28],
      [waist, -0.05 * height],
      [width * 0.92, height * 0.2],
      [width * 0.72, height * 0.42],
      [0, height * 0.47],
    ]),
  ]);
  // Band offsets are centred on zero: 5 bands give -2 to 2, so the outer ones sit 0.34 from the
  // middle and are 0.056 wider, as the body swells there. Their tilts derive from the index and
  // stay within 4 degrees.
  return group(
    [
      creature(body, {
        limbColour: '#e8701a',
        limbThickness: 0.17,
        gloveColour: '#ffb04a',
        shoulder: [width * 0.8, height * 0.12, 0],
        hands,
        face: { eyesCentre: [0, height * 0.22], size: width * 0.82, ...faceTraits },
      }),
      ...Array.from({ length: bandCount }, (_, i) =>
        ring(
          gloss(BAND_COLOURS[i % 5] ?? '#ff4b7a'),
          waist + 0.07 + Math.abs(i - (bandCount - 1) / 2) ** 2 * 0.014,
          0.1,
          {
            at: [0, -height * 0.05 + (i - (bandCount - 1) / 2) * 0.17, 0],
            turn: [90 + ((i * 37) % 9) - 4, ((i * 53) % 9) - 4, 0],
          },
        ),
      ),
      tube(
        '#4f9d3a',
        [
          [0, height * 0.45, 0],
          [0.1, height * 0.52, 0],
          [0.4, height * 0.57, 0],
        ],
        [0.26, 0.2, 0.15],
      ),
      ball('#5fbe4a', [0.7, 0.1, 0.36], { at: [-0.5, height * 0.49, 0.1], turn: [0, 20, 20] }),
    ],
    where,
  );
};
