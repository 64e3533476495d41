/*
 * Builds a street scene between two brick houses, once for a wide picture and once for a tall one.
 * The helpers turn sizes and positions into groups of solids, and the cover's two functions call
 * them with fixed numbers and return a camera view with a list of things. Nothing in the scene is
 * built until one of those functions is called, and each call builds its own solids. Coordinates
 * are typed in by hand, so things that touch must be moved together.
 */
import { basketHoop } from '../../props/basketHoop.ts';
import { flowerpot } from '../../props/flowerpot.ts';
import { kiteBird } from '../../props/kiteBird.ts';
import { sweatband } from '../../props/sweatband.ts';
import { toyBall } from '../../props/things.ts';
import { createRandom } from '../../studio/random.ts';
import { gloss, glow, lighter, matte } from '../../studio/paint.ts';
import { box, group, type Point, slab, tube } from '../../studio/solids.ts';
import { type Cover, TALL, WIDE } from '../Cover.ts';

const BRICK = '#c4603f';
/** A house front with windows, standing at height 0 and facing +z. */
export const houseFront = (
  seed: string,
  width: number,
  height: number,
  where: { at: Point; turn?: Point },
) => {
  // Bricks and windows share this generator, and the bricks draw first. Changing the brick count
  // or the draws per brick therefore also changes which windows are lit.
  const random = createRandom(seed);
  // Windows stand 2.2 apart in rows 2.8 apart. A 9 by 9 front gives round(4.09) = 4 columns and
  // floor(3.21) = 3 rows, so 12 windows, with column centres from -3.3 to 3.3.
  const columns = Math.round(width / 2.2);
  return group(
    [
      box(matte(BRICK), width, height, 1.6, { at: [0, height / 2, -0.8], edgeRadius: 0.08 }),
      ...Array.from({ length: Math.round(width * height * 0.5) }, () =>
        box(matte(lighter(BRICK, random(0.06, 0.2))), 0.62, 0.26, 0.1, {
          at: [random(-width / 2 + 0.4, width / 2 - 0.4), random(0.3, height - 0.3), 0.01],
          edgeRadius: 0.04,
        }),
      ),
      ...Array.from({ length: columns * Math.floor(height / 2.8) }, (_, i) =>
        group(
          [
            box('#fff0dc', 1.35, 1.7, 0.24, { edgeRadius: 0.1 }),
            box(random() > 0.5 ? glow('#ffe08a', 0.3) : gloss('#8fd0e8'), 1.02, 1.36, 0.3, {
              edgeRadius: 0.08,
            }),
            box('#fff0dc', 1.7, 0.2, 0.6, { at: [0, -0.95, 0.14], edgeRadius: 0.08 }),
          ],
          { at: [((i % columns) - (columns - 1) / 2) * 2.2, 1.9 + Math.floor(i / columns) * 2.8, 0] },
        ),
      ),
    ],
    where,
  );
};
export const washingLine = (from: Point, to: Point) => {
  // Mixes the two ends by share, then lowers the height by a sine that is 0 at both ends and 1
  // halfway. The cord thus meets its end points exactly and hangs 0.6 lower in the middle.
  const getLinePoint = (share: number): Point => [
    from[0] + (to[0] - from[0]) * share,
    from[1] + (to[1] - from[1]) * share - Math.sin(share * Math.PI) * 0.6,
    from[2] + (to[2] - from[2]) * share,
  ];
  // The points run once around the edge, starting at the lower left hem, and mirror each other
  // across x = 0. Keep them in that order, or the outline crosses itself.
  const shirtOutline: readonly (readonly [number, number])[] = [
    [-0.4, -0.7],
    [0.4, -0.7],
    [0.4, 0],
    [0.72, -0.16],
    [0.82, 0.2],
    [0.3, 0.45],
    [-0.3, 0.45],
    [-0.82, 0.2],
    [-0.72, -0.16],
    [-0.4, 0],
  ];
  // The shirts sit at shares 0.16, 0.39, 0.61 and 0.84, which leaves equal room at both ends. They
  // use the same curve as the cord, so they follow its sag.
  return group([
    tube('#fff6e8', [0, 0.25, 0.5, 0.75, 1].map(getLinePoint), 0.035),
    ...['#3f8a8a', '#ffd23f', '#ffffff', '#ff7a9a'].map((colour, i) =>
      slab(matte(colour), shirtOutline, 0.14, {
        at: [
          getLinePoint((i + 0.7) / 4.4)[0],
          getLinePoint((i + 0.7) / 4.4)[1] - 0.45,
          getLinePoint((i + 0.7) / 4.4)[2],
        ],
        size: 0.8,
      }),
    ),
  ]);
};
/**
 * Bird and sweatband get the same placement, which keeps the band on the bird. The group has none
 * of its own, since that would move both a second time.
 */
const kite = (
  flap: number,
  look: readonly [number, number],
  where: { at: Point; turn: Point; size: number },
) =>
  group([
    kiteBird('#9a3fd0', { wingDegrees: flap, face: { mood: 'happy', lookDirection: look } }, where),
    sweatband(where),
  ]);

export const cover: Cover = {
  // The ground box is 1 high and centred at -1.9, so its top is at -1.4 and the houses at -1.5
  // reach 0.1 into it.
  landscape: () => ({
    view: { ...WIDE, from: [0.8, 2, 14.5], at: [0, 3, 0], lens: 24.5 },
    things: [
      houseFront('a', 9, 9, { at: [-7.4, -1.5, -1.6], turn: [0, 52, 0] }),
      houseFront('b', 9, 9, { at: [7.8, -1.5, -1.6], turn: [0, -52, 0] }),
      box(matte('#8a7a86'), 40, 1, 30, { at: [0, -1.9, -6] }),
      washingLine([-4.6, 6.4, -4], [4.8, 6.6, -4]),
      basketHoop('#ff5a2f', { at: [2.4, 1.7, 0.2], turn: [8, -24, 0], size: 1.22 }),
      kite(36, [1, -0.4], { at: [-1.3, 3.5, 1.1], turn: [8, 34, -10], size: 1.36 }),
      toyBall('basket', undefined, { at: [1.55, 4.05, 1.4], size: 0.86, turn: [10, 20, 20] }),
      flowerpot({ at: [4.9, 4, 0.6], turn: [0, 0, -28], size: 1.05 }),
    ],
  }),
  // The houses are 10 by 16 here, which gives 5 columns and 5 rows of windows.
  portrait: () => ({
    view: { ...TALL, from: [0, 2, 17], at: [0, 3.6, 0] },
    things: [
      houseFront('a', 10, 16, { at: [-6.6, -2, -3], turn: [0, 62, 0] }),
      houseFront('b', 10, 16, { at: [6.8, -2, -3], turn: [0, -62, 0] }),
      box(matte('#8a7a86'), 40, 1, 30, { at: [0, -2.4, -6] }),
      washingLine([-3.4, 4.4, -5], [3.6, 4.8, -5]),
      basketHoop('#ff5a2f', { at: [0.7, 5.7, -0.4], turn: [14, -8, 0], size: 1.3 }),
      kite(-30, [0.4, 1], { at: [-0.7, 1.5, 1.5], turn: [-22, 14, -8], size: 1.45 }),
      toyBall('basket', undefined, { at: [0.9, 3.7, 1.5], size: 0.82, turn: [10, 20, 20] }),
      flowerpot({ at: [-2.2, 5.6, 0.8], turn: [0, 0, 34], size: 1 }),
    ],
  }),
};
