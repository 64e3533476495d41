/*
 * Sets up three game screenshots with a cat and dominoes on a parlour floor. `shots` holds one
 * camera and one place for all three, and for each scene the counter numbers, a sticker and
 * functions that build the objects when they are called. The hero and the action of a scene are
 * placed separately but share one coordinate system, so moving one often means moving the other.
 * The heart curve feeds both a flat slab and the dominoes along its edge.
 */
import { figure, type FigureTraits } from '../../figure/figure.ts';
import { boxingGlove } from '../../props/boxingGlove.ts';
import { dominoTile } from '../../props/domino.ts';
import { tabbyStripes } from '../../props/tabbyStripes.ts';
import { createRandom } from '../../studio/random.ts';
import { felt, matte } from '../../studio/paint.ts';
import { box, type Point2D, group, type Point, slab } from '../../studio/solids.ts';
import { biscuitTheCat, parlour, dominoRow } from '../covers/tile-tabby.ts';
import { createGameCamera, type GameScreenshotScenes } from '../GameScreenshotScenes.ts';

/**
 * `traits` is spread last, so a scene can replace the sitting pose. The spread is shallow: a scene
 * that passes `face` replaces the whole face, and one that passed `extraObjects` would lose the
 * stripes.
 */
const cat = (traits: FigureTraits, at: Point, turn: number, size: number) =>
  figure(
    { ...biscuitTheCat, extraObjects: [group([tabbyStripes], { at: [0, -0.5, 0] })], pose: 'sit', ...traits },
    { at, turn: [0, turn, 0], size },
  );
/** A domino that is tipped by `tipDegrees`, in the direction opposite to `turn`. */
const tippedDomino = (i: number, at: Point, turn: number, tipDegrees: number, size = 0.85) =>
  group([dominoTile(i, { turn: [tipDegrees, 0, 0] })], { at, turn: [0, turn, 0], size });
/**
 * Share 0 is the notch, at [-0.7, 0, 0.8], because depth is 13 - 5 - 2 - 1 = 5 and 2.2 - 5 * 0.28
 * = 0.8. Share 0.5 is the tip, where depth is -17 and z is 6.96. The curve is closed, so share 1
 * gives the notch again.
 */
const getHeartPoint = (share: number): Point => {
  const t = share * Math.PI * 2;
  const depth = 13 * Math.cos(t) - 5 * Math.cos(2 * t) - 2 * Math.cos(3 * t) - Math.cos(4 * t);
  return [-0.7 + Math.sin(t) ** 3 * 3.3, 0, 2.2 - depth * 0.28];
};

export const shots: GameScreenshotScenes = {
  view: createGameCamera([-0.2, 0.8, 1], 20)(13.5, [0, 0.9, 0]),
  drawPlace: () => [...parlour(), box(matte('#dfa566'), 44, 1, 8, { at: [0, -0.5, 11.8], edgeRadius: 0.05 })],
  drawCounterIcon: () => dominoTile(4, { at: [0, -0.9, 0], turn: [0, -26, 10] }),
  helps: {
    counterValue: 640,
    counterChange: 30,
    sticker: 'heart',
    drawHero: () => [
      cat(
        {
          stance: { rightHand: [0.9, 1.2, 0.9], leftHand: [-0.7, 0.6, 0.6] },
          face: { mood: 'love', eyes: 'big', lookDirection: [-0.8, -0.6] },
        },
        [4, 0, -1.6],
        -28,
        1.25,
      ),
      ...dominoRow((t) => [-9 + t * 17, 0, -4.6 + Math.sin(t * 7) * 0.8], 20, 0.75),
    ],
    // All tiles of the heart have one colour. Seen from above, a heart of many colours would look like the
    // letter V.
    drawAction: () => [
      slab(
        felt('#ffb3c2'),
        Array.from({ length: 40 }, (_, i): Point2D => {
          // The shares stop at 39/40, so the outline does not repeat its first point.
          const [x, , z] = getHeartPoint(i / 40);
          // The slab is drawn upright and then turned by -90 degrees to lie flat. That turn flips
          // the sign of the second coordinate, so z is negated here to bring the slab under the
          // dominoes.
          return [x, -z];
        }),
        0.1,
        { at: [0, 0.03, 0], turn: [-90, 0, 0] },
      ),
      ...Array.from({ length: 30 }, (_, i) => {
        // The half step keeps dominoes off the sharp notch and tip: the tiles next to the tip have
        // shares 14.5/30 and 15.5/30.
        const [x, , z] = getHeartPoint((i + 0.5) / 30);
        // A point slightly further along the curve gives the direction in which the tile must
        // face.
        const [nextX, , nextZ] = getHeartPoint((i + 0.9) / 30);
        return dominoTile(0, {
          at: [x, 0, z],
          turn: [0, (Math.atan2(nextX - x, nextZ - z) * 180) / Math.PI, 0],
          size: 0.85,
        });
      }),
    ],
    bubbleTarget: [-2, 0.8, 0.2],
  },
  hurts: {
    counterValue: 4620,
    counterChange: -200,
    sticker: 'glove',
    // The tilt falls from 76 to 10 degrees with the distance from the glove, and the last four
    // tiles still stand. Both groups have a spacing of 0.82, so they look like one row.
    drawHero: () => [
      ...[76, 66, 56, 44, 32, 20, 10].map((by, i) => tippedDomino(i, [-0.3 + i * 0.82, 0, 2.1], 90, by, 1)),
      ...[0, 1, 2, 3].map((i) => tippedDomino(i, [5.5 + i * 0.82, 0, 2.1 - i * 0.16], 90, 0, 1)),
      ...dominoRow((t) => [-9 + t * 17, 0, -4.6 + Math.sin(t * 7) * 0.8], 20, 0.75),
      cat({ face: { mood: 'wow', lookDirection: [-0.6, -0.8] } }, [3, 0, -1.8], -16, 1.15),
    ],
    drawAction: () => boxingGlove('#e8333f', 4, { at: [-1.9, 1.2, 2.2], size: 1.15 }),
  },
  strongest: {
    counterValue: 0,
    counterChange: -9800,
    sticker: 'strike',
    drawHero: () => {
      const random = createRandom('fallen');
      return Array.from({ length: 46 }, (_, i) => {
        // Each tile is 2.4 radians further round than the one before, and the square root slows
        // the growth of the reach, from 2.6 for the first tile to about 9 for the last. That
        // spreads the tiles evenly and leaves the middle free for the cat.
        const [angle, reach] = [i * 2.4, 2.6 + Math.sqrt(i) * 0.95];
        // Tips from 80 to 96 degrees lay the tiles almost flat. The draws come in the order
        // height, turn, tip.
        return tippedDomino(
          i,
          [Math.cos(angle) * reach * 1.2, random(0.1, 0.3), 1 + Math.sin(angle) * reach * 0.8],
          random(0, 360),
          random(80, 96),
          0.85,
        );
      });
    },
    drawAction: () => [
      cat(
        {
          stance: { rightHand: [1.3, 1.1, 1.5], leftHand: [-0.8, 0.6, 0.6], bodyTurn: [8, 0, -6] },
          face: { mood: 'sly', eyes: 'big', lookDirection: [0.6, -0.6] },
        },
        [-0.2, 0, 1.8],
        10,
        1.5,
      ),
      dominoTile(0, { at: [3, 1.6, 3], turn: [20, 30, -40] }),
      dominoTile(4, { at: [4, 2.8, 0.6], turn: [-20, 10, 30] }),
      dominoTile(2, { at: [2.6, 0.4, 5], turn: [40, -20, -60] }),
    ],
    bubbleTarget: [-0.3, 3, 2.2],
  },
};
