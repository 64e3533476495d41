/*
 * Stages bumper cars on a shiny rink, with a head-on crash in the wide layout and a leaping car in
 * the tall one. `rink` and the light are common to both, and each layout then sets its own cars on
 * or above the floor. The rink's upper face is at y -1.1, so that is the height for a car that
 * stands on it. Spacing and colours come from index arithmetic, so the scene has no random parts.
 */
import { ramCar } from '../../props/ramCar.ts';
import { star } from '../../props/shapes.ts';
import { withoutShadow } from '../../studio/mergeScene.ts';
import { gloss, glow, gold, matte, metal } from '../../studio/paint.ts';
import { ball, box, group, pill, type Point } from '../../studio/solids.ts';
import { type Cover, WIDE } from '../Cover.ts';

export const light = {
  sun: [0.4, 0.9, 0.9] as Point,
  sunColour: '#fff0d8',
  sunPower: 1.9,
  sky: '#8fe8d8',
  ground: '#8a5ae0',
  skyPower: 0.8,
  rim: '#3fe0a0',
  rimPower: 2,
};
/**
 * Floor stripes centred at -1.08 show only 0.04 above the floor, enough to keep the two surfaces
 * apart. The factor 0.785 is about a quarter of pi, so the string of bulbs sags and rises again
 * every four bulbs: heights run 5.9, 5.33, 5.1, 5.33, 5.9. Subtracting 8 from 17 indexes, or 7
 * from 15, centres each row on x 0.
 */
const rink = () => [
  box(gloss('#5b35b8'), 50, 1, 34, { at: [0, -1.6, -6] }),
  ...[-4, -1, 2, 5].map((x) => box(gloss('#6d45cc'), 1.4, 0.08, 34, { at: [x, -1.08, -6], turn: [0, 0, 0] })),
  box(gloss('#3fe0a0'), 50, 0.9, 0.8, { at: [0, -0.4, -8.5], edgeRadius: 0.3 }),
  ...Array.from({ length: 17 }, (_, i) =>
    withoutShadow(
      ball(glow(['#3fe0a0', '#ffe27a', '#ff8ac4'][i % 3] ?? '#ffe27a', 1), 0.24, {
        at: [(i - 8) * 1.5, 5.9 - Math.abs(Math.sin(i * 0.785)) * 0.8, -8],
      }),
    ),
  ),
  ...Array.from({ length: 15 }, (_, i) =>
    withoutShadow(
      ball(matte(['#1f5a6a', '#2a6f78', '#194a5c'][i % 3] ?? '#1f5a6a'), 0.75, {
        at: [(i - 7) * 1.7, 0.9 + (i % 2) * 0.5, -11],
      }),
    ),
  ),
];
/**
 * Nine steps of 0.698 radians, about 40 degrees each, close a full circle; another count needs
 * another step. Different remainders for width and height make the ring ragged. Star 4 is white,
 * sits near [-1.6, 0.44] and has size 0.27.
 */
export const crashStars = (at: Point, size: number) =>
  group(
    [
      ball(glow('#fff6d0', 0.9), 0.5),
      ...Array.from({ length: 9 }, (_, i) =>
        star(i % 2 ? gold() : gloss('#ffffff'), {
          at: [Math.cos(i * 0.698) * (1.3 + (i % 3) * 0.4), Math.sin(i * 0.698) * (1.3 + (i % 2) * 0.5), 0.3],
          size: 0.2 + (i % 3) * 0.07,
          turn: [0, 0, i * 30],
        }),
      ),
    ],
    { at, size },
  );

export const cover: Cover = {
  // The two front cars turn 34 and -34 degrees to face each other, and their eyes look inwards.
  // The stars sit at z 2.4, in front of both cars, so that the bodies do not hide the burst. The
  // third car stays small and far back.
  landscape: () => ({
    view: { ...WIDE, from: [0.6, 2.4, 14], at: [0, 2, 0], lens: 24 },
    light,
    things: [
      ...rink(),
      ramCar(
        '#ff9a1f',
        { mood: 'angry', lookDirection: [0.8, 0] },
        {
          hair: 'mohawk',
          hairColour: '#3fe0a0',
          topColour: '#ff3f7a',
          pose: 'cheer',
          face: { mood: 'laugh' },
        },
        { at: [-2.5, -1, 0.6], turn: [-12, 34, 0], size: 1.3 },
      ),
      ramCar(
        '#2f9bff',
        { mood: 'scared', lookDirection: [-0.8, 0] },
        { colour: '#ffd9e6', ears: 'cat', snout: 'cat', pose: 'fall', face: { mood: 'dizzy' } },
        { at: [2.7, -0.9, 0.6], turn: [-14, -34, 6], size: 1.3 },
      ),
      crashStars([0.1, 1.2, 2.4], 0.95),
      ramCar(
        '#ff3f7a',
        { mood: 'wow' },
        { colour: '#8fd14f', ears: 'frog', face: { mood: 'happy' } },
        { at: [5.2, -1.1, -5.2], turn: [0, -30, 0], size: 0.85 },
      ),
    ],
  }),
  // At y -0.3 the front car is 0.8 above the floor and tipped by 30 degrees, while the other two
  // stand on it. The tilted rod's lower end comes to about [1.77, 6.54], inside the ball at [1.85,
  // 6.2], so rod and ball must be moved together.
  portrait: () => ({
    view: { from: [0, 6.5, 16.5], at: [0, 2.9, 0], lens: 31 },
    light,
    things: [
      ...rink(),
      ramCar(
        '#ff9a1f',
        { mood: 'angry' },
        {
          hair: 'mohawk',
          hairColour: '#3fe0a0',
          topColour: '#ff3f7a',
          pose: 'cheer',
          face: { mood: 'laugh' },
        },
        { at: [-0.3, -0.3, 1.4], turn: [-30, 14, -5], size: 1.42 },
      ),
      ramCar(
        '#2f9bff',
        { mood: 'scared' },
        { colour: '#ffd9e6', ears: 'cat', snout: 'cat', face: { mood: 'wow' } },
        { at: [2.2, -1.1, -4.6], turn: [0, -140, 0], size: 0.9 },
      ),
      ramCar(
        '#ff3f7a',
        { mood: 'wow' },
        { colour: '#8fd14f', ears: 'frog', face: { mood: 'happy' } },
        { at: [-2.4, -1.1, -4.4], turn: [0, 24, 0], size: 0.9 },
      ),
      pill(metal(), 0.11, 5, { at: [2.2, 9, 0.2], turn: [0, 0, -10] }),
      ball(gloss('#3a3f5a'), 0.95, { at: [1.85, 6.2, 0.2] }),
    ],
  }),
};
