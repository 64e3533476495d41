/*
 * Lays out a building contest between two rivals, in a wide and a tall version over the same pale
 * skyline. Each rival has a house in a fixed colour, green on the left and rose on the right, and
 * cranes hold slabs ready above. The crane is computed from a foot and a hook position in scene
 * coordinates, so mast, beam, cable and slab stay joined when either point moves. Figures and
 * houses are placed independently and have to be aligned by hand.
 */
import { figure } from '../../figure/figure.ts';
import { cloud } from '../../props/outdoors.ts';
import { pillarHouse } from '../../props/pillarHouse.ts';
import { withoutShadow } from '../../studio/mergeScene.ts';
import { gloss, glow, lighter, matte, metal } from '../../studio/paint.ts';
import { ball, box, group, pill, type Point, ring, tube } from '../../studio/solids.ts';
import { type Cover, TALL, WIDE } from '../Cover.ts';
import { heroes } from '../heroes.ts';

const GREEN = '#2fb87a';
const ROSE = '#ff5fa0';
/** A crane that carries a concrete slab. The slab hangs at `hookPosition`. */
export const crane = (colour: string, footPosition: Point, height: number, hookPosition: Point) => {
  // This is 1 when the load hangs to the right of the mast and -1 when it hangs to the left. It
  // mirrors the counterweight, the beam's offset and the slab's tilt. Foot and hook need different
  // x values, because 0 would put the counterweight inside the mast.
  const side = Math.sign(hookPosition[0] - footPosition[0]);
  // The beam reaches 0.8 past the hook and 1.6 behind the mast. With the foot at x = -6.5 and the
  // hook at -3.4 it is 3.1 + 2.4 = 5.5 long, centred at -5.35, so it spans -8.1 to -2.6. It stays
  // at the depth of the mast, and the cable slants forward if the hook has another z. One unit
  // above the slab the cable ends in a ring, from which two slings spread to the slab's top. A
  // mast of height 7 gets floor(8.75) = 8 diagonal braces, the last ending at 6.3, below the beam.
  return group([
    ...[-0.25, 0.25].map((x) =>
      pill(gloss(colour), 0.1, height, {
        at: [footPosition[0] + x, footPosition[1] + height / 2, footPosition[2]],
      }),
    ),
    ...Array.from({ length: Math.floor(height / 0.8) }, (_, i) =>
      tube(
        gloss(colour),
        [
          [footPosition[0] - 0.25, footPosition[1] + i * 0.8, footPosition[2]],
          [footPosition[0] + 0.25, footPosition[1] + i * 0.8 + 0.7, footPosition[2]],
        ],
        0.07,
      ),
    ),
    box(gloss(colour), Math.abs(hookPosition[0] - footPosition[0]) + 2.4, 0.36, 0.44, {
      at: [(hookPosition[0] + footPosition[0]) / 2 - side * 0.4, footPosition[1] + height, footPosition[2]],
      edgeRadius: 0.12,
    }),
    box(matte('#5a607a'), 0.9, 0.8, 0.8, {
      at: [footPosition[0] - side * 1.1, footPosition[1] + height - 0.3, footPosition[2]],
      edgeRadius: 0.14,
    }),
    box(gloss('#ffc83d'), 0.85, 0.95, 0.9, {
      at: [footPosition[0], footPosition[1] + height + 0.5, footPosition[2]],
      edgeRadius: 0.18,
    }),
    tube(
      metal('#5a607a'),
      [
        [hookPosition[0], footPosition[1] + height, footPosition[2]],
        [hookPosition[0], hookPosition[1] + 1, hookPosition[2]],
      ],
      0.045,
    ),
    ...[-1, 1].map((x) =>
      tube(
        metal('#5a607a'),
        [
          [hookPosition[0], hookPosition[1] + 1, hookPosition[2]],
          [hookPosition[0] + x * 1.1, hookPosition[1] + 0.2, hookPosition[2]],
        ],
        0.04,
      ),
    ),
    ring(metal('#ffc83d'), 0.18, 0.06, { at: [hookPosition[0], hookPosition[1] + 1, hookPosition[2]] }),
    box(matte('#efe7dc'), 3, 0.42, 2, { at: hookPosition, turn: [0, 14, side * 5], edgeRadius: 0.13 }),
  ]);
};
/**
 * The background blocks cycle through heights 6, 8 and 10, all centred at y = 1, so their tops end
 * at 4, 5 and 6 while their feet sink below the ground surface at -1.1. Lightness follows the same
 * cycle, making the tallest blocks the palest. Everything but the ground goes without a shadow.
 */
export const buildingSite = () => [
  box(matte('#c4a494'), 50, 1, 30, { at: [0, -1.6, -6] }),
  ...[-12, -8.6, -2, 1.6, 8.4, 12].map((x, i) =>
    withoutShadow(
      box(matte(lighter('#e89a94', (i % 3) * 0.12)), 3, 6 + (i % 3) * 2, 2, {
        at: [x, 1, -17],
        edgeRadius: 0.16,
      }),
    ),
  ),
  withoutShadow(cloud('ts', '#fff4ea', { at: [1, 6.4, -20], size: 2.2 })),
  withoutShadow(ball(glow('#fff0c0', 0.6), 1.9, { at: [-0.5, 2.2, -22] })),
];

export const cover: Cover = {
  // The two sides mirror each other in position and turn, with both houses at 3.7 from the centre
  // and the rivals facing inward. The hook heights differ on purpose of balance only in these
  // numbers, 3.7 against 4.1, so the slabs do not hang level.
  landscape: () => ({
    view: { ...WIDE, at: [0, 2.2, 0], lens: 24 },
    things: [
      ...buildingSite(),
      pillarHouse(GREEN, 2, { at: [-3.7, -1.1, -1.6], turn: [0, 14, 0] }),
      pillarHouse(ROSE, 2, { at: [3.7, -1.1, -1.6], turn: [0, -14, 0] }),
      crane('#ffc83d', [-6.5, -1.1, -3], 7, [-3.4, 3.7, -1.4]),
      crane('#ffc83d', [6.5, -1.1, -3], 7, [3.5, 4.1, -1.4]),
      figure(
        {
          ...heroes.kit,
          pose: 'cheer',
          stance: { leftHand: [-1.1, 2.3, 0.2], rightHand: [1.25, 1.4, 0.6] },
          face: { mood: 'angry', lookDirection: [1, 0], eyesCentre: [0, -0.12] },
        },
        { at: [-1.35, -1.1, 1.9], turn: [0, 30, 0], size: 1.2 },
      ),
      figure(
        {
          ...heroes.kat,
          pose: 'point',
          stance: { leftHand: [-1.2, 1.5, 0.6], rightHand: [1.1, 2.2, 0.2] },
          face: { mood: 'glad', lookDirection: [-1, 0], eyesCentre: [0, -0.12] },
        },
        { at: [1.45, -1.1, 1.9], turn: [0, -30, 0], size: 1.2 },
      ),
    ],
  }),
  // The rivals now stand on their houses, which are placed at different heights. The rose house is
  // 0.4 lower than the green one and its figure 0.42 lower, so moving a house or changing its
  // floor count means moving its figure as well. A single crane stands behind the gap and swings
  // its slab over the right side.
  portrait: () => ({
    view: { ...TALL, from: [0, 4.2, 17] },
    things: [
      ...buildingSite(),
      pillarHouse(GREEN, 3, { at: [-1.95, -1.5, 0], turn: [0, 16, 0], size: 0.92 }),
      pillarHouse(ROSE, 3, { at: [2, -1.9, 0.3], turn: [0, -16, 0], size: 0.92 }),
      crane('#ffc83d', [0, -1.1, -3.4], 9.6, [2.3, 7, -1.4]),
      figure(
        {
          ...heroes.kit,
          pose: 'fall',
          stance: { rightHand: [1.2, 1.5, 0.5] },
          face: { mood: 'glad', lookDirection: [1, -0.2], eyesCentre: [0, -0.12] },
        },
        { at: [-1.75, 3.72, 0.5], turn: [0, 34, -10], size: 1.2 },
      ),
      figure(
        {
          ...heroes.kat,
          pose: 'point',
          stance: { leftHand: [-1.3, 1.6, 0.5] },
          face: { mood: 'angry', lookDirection: [-1, 0.3], eyesCentre: [0, -0.1] },
        },
        { at: [1.85, 3.3, 0.8], turn: [0, -34, 10], size: 1.2 },
      ),
    ],
  }),
};
