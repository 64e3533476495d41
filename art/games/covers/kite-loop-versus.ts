/*
 * Builds the cover scenes of two kite birds who face each other across a border between day and
 * night. The backdrop is one tilted group, and the sun, moon, pipes and birds are placed over it
 * without the tilt. Their positions therefore have to be chosen for the slant that each cover
 * passes. Warm colours go with the day side and cool ones with the night side. Objects of the far
 * background are marked to cast no shadow.
 */
import { kiteBird } from '../../props/kiteBird.ts';
import { cloud, moon, sun } from '../../props/outdoors.ts';
import { pipe } from '../../props/pipe.ts';
import { bolt } from '../../props/shapes.ts';
import { createRandom } from '../../studio/random.ts';
import { withoutShadow } from '../../studio/mergeScene.ts';
import { glow, matte } from '../../studio/paint.ts';
import { ball, box, group, type Point } from '../../studio/solids.ts';
import { type Cover, TALL, WIDE } from '../Cover.ts';

const DAY = '#ff9a2b';
const NIGHT = '#3a31b8';
/** The background: day on the left, night on the right. `slantDegrees` tilts the border between them. */
export const dayAndNight = (slantDegrees: number) => {
  const random = createRandom('stars');
  return withoutShadow(
    group(
      [
        box(glow(matte(DAY), 0.28), 60, 60, 0.4, { at: [-30, 0, -14] }),
        box(glow(matte(NIGHT), 0.22), 60, 60, 0.4, { at: [30, 0, -14] }),
        box(glow('#fff6d8', 0.7), 0.5, 60, 0.3, { at: [0, 0, -13.7] }),
        ...Array.from({ length: 26 }, () =>
          ball(glow('#ffffff', 1), random(0.04, 0.1), { at: [random(1.5, 16), random(-12, 12), -13.6] }),
        ),
      ],
      { turn: [0, 0, slantDegrees], at: [0, 3, 0] },
    ),
  );
};
/**
 * Both heights are those of the openings, so the gap does not depend on `size`. A pipe is 8 long
 * before scaling, which is why its origin lies 8 * size away from the opening. With 0.2, 5.2 and
 * size 0.95, the lower pipe starts at y -7.4, and the upper one starts at 12.8 and is turned over
 * to hang down.
 */
export const colouredPipePair = (
  x: number,
  z: number,
  lowerPipeTop: number,
  upperPipeBottom: number,
  colour: string,
  size = 1,
) => [
  pipe(colour, '#fff3dc', 8, { at: [x, lowerPipeTop - 8 * size, z], size }),
  pipe(colour, '#fff3dc', 8, { at: [x, upperPipeBottom + 8 * size, z], turn: [0, 0, 180], size }),
];
/**
 * The name comes from the place in the list, so a cloud inserted at the front renames those after
 * it.
 */
const clouds = (...positions: readonly (readonly [Point, string])[]) =>
  positions.map(([at, colour], i) => withoutShadow(cloud(`v${i}`, colour, { at, size: 1.6 })));

export const cover: Cover = {
  // The birds mirror each other: x, two of the turns and the look direction change sign, and the
  // rest of the placement is equal. Change them in pairs to keep the duel even. The bolt is
  // between them and nearer to the camera.
  landscape: () => ({
    view: WIDE,
    things: [
      dayAndNight(-8),
      withoutShadow(sun('#ffe14d', { at: [-6.4, 6, -12], size: 1.3 })),
      withoutShadow(moon('#e8e6ff', { at: [7, 6.3, -12], size: 1.2 })),
      ...clouds([[-7, -1, -12], '#ffe0b0'], [[7, -0.6, -12], '#8a80f0']),
      ...colouredPipePair(-5.4, -2, 0.2, 5.2, '#e8553a', 0.95),
      ...colouredPipePair(5.4, -2, 0.2, 5.2, '#2f8fd8', 0.95),
      kiteBird(
        '#9a3fd0',
        { wingDegrees: 34, face: { mood: 'angry', lookDirection: [1, 0] } },
        { at: [-2.1, 2.1, 0.6], turn: [0, 42, -8], size: 1.4 },
      ),
      kiteBird(
        '#2fc79a',
        {
          wingDegrees: 34,
          maskColour: '#f2fff6',
          beakColour: '#ff7a4a',
          face: { mood: 'angry', lookDirection: [-1, 0] },
        },
        { at: [2.1, 2.1, 0.6], turn: [0, -42, 8], size: 1.4 },
      ),
      bolt(undefined, { at: [0, 2.7, 1.6], size: 0.72, turn: [0, 0, -8] }),
    ],
  }),
  // The steep slant puts day at the upper left and night at the lower right, so the birds are
  // stacked instead of side by side. The upper one looks down and the lower one up. The single
  // pipe on the left hangs from above: 7.2 is its length 8 * 0.9, so its opening is at y 2.9.
  portrait: () => ({
    view: TALL,
    things: [
      dayAndNight(-32),
      withoutShadow(sun('#ffe14d', { at: [-4, 8.8, -12], size: 1.2 })),
      withoutShadow(moon('#e8e6ff', { at: [4.6, -0.4, -12], size: 1.3 })),
      ...colouredPipePair(2.5, -2.4, 3.2, 12, '#2f8fd8', 0.9),
      pipe('#e8553a', '#fff3dc', 8, { at: [-2.5, 2.9 + 7.2, -2.4], turn: [0, 0, 180], size: 0.9 }),
      kiteBird(
        '#9a3fd0',
        { wingDegrees: 40, face: { mood: 'wow', lookDirection: [0.6, -1] } },
        { at: [-1.2, 5.1, 0.8], turn: [26, 26, -16], size: 1.35 },
      ),
      kiteBird(
        '#2fc79a',
        {
          wingDegrees: -24,
          maskColour: '#f2fff6',
          beakColour: '#ff7a4a',
          face: { mood: 'angry', lookDirection: [-0.6, 1] },
        },
        { at: [1.1, 1, 1], turn: [-26, -26, -12], size: 1.45 },
      ),
    ],
  }),
};
