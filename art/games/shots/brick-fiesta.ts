/*
 * Stages a dance floor seen from a corner, with a crowd that makes room for the main figures.
 * Positions are mostly given as distance to the right, height and distance towards the camera, and
 * convertCornerViewToScenePoint turns them into scene coordinates. The crowd comes from a fixed
 * grid from which circles are cut, so those circles have to follow the desk, the door and the
 * large figures when these move. In helps and strongest, drawAction receives the viewer's traits
 * and puts that person into the party. Both hurts and strongest are marked isGood, and their
 * counters, 39 and 54, lie above the 38 of helps.
 */
import { figure, type FigureTraits } from '../../figure/figure.ts';
import { mirrorBall } from '../../props/mirrorBall.ts';
import { confetti } from '../../props/things.ts';
import { felt, gloss, glow } from '../../studio/paint.ts';
import { ball, box, group } from '../../studio/solids.ts';
import { djDesk, partyGuests, light, toyBrickWall } from '../covers/brick-fiesta.ts';
import { heroes } from '../heroes.ts';
import {
  convertCornerViewToScenePoint,
  fromCorner,
  type GameScreenshotScenes,
} from '../GameScreenshotScenes.ts';

/**
 * Used for the floor tiles and again for the confetti. The tile formula takes its index modulo 4,
 * so a change in length needs a change there.
 */
const TILES = ['#ff4fa0', '#ffd23f', '#2fd0e0', '#7a3ff2'];
/**
 * The base turn about the vertical axis for figures and props that should face the viewer in this
 * corner view; other turns are written as offsets from it.
 */
const TO_CAMERA = 39;
/**
 * Guests in three rows. `emptyPlaces` lists circles without guests: the distance of the centre to the right,
 * its distance towards the camera, and the radius.
 */
const dancers = (
  emptyPlaces: readonly (readonly [number, number, number])[],
  changedTraits: FigureTraits = {},
) =>
  [-6.6, -3.4, -0.2, 3, 6.2].flatMap((right, i) =>
    [3.8, 0.9, -2].flatMap((near, row) => {
      // Shifts the middle row by 1.5, so guests stand in the gaps of the rows before and behind:
      // -6.6 becomes -5.1.
      const x = right + (row % 2) * 1.5;
      // A guest is dropped when strictly inside any circle, and flatMap removes the empty array.
      // For x = -0.2 and near = 3.8, the circle [1.7, 3.6, 2.4] is about 1.91 away, so that place
      // stays free. The turn varies by index without randomness, from -20 to 19 around TO_CAMERA:
      // i = 2 in row 1 gives 85 % 40 - 20 = -15, hence 24.
      return emptyPlaces.some(([a, b, away]) => Math.hypot(x - a, near - b) < away)
        ? []
        : [
            figure(
              { ...partyGuests[(i + row * 2) % partyGuests.length], ...changedTraits },
              {
                at: convertCornerViewToScenePoint(x, 0.1, near),
                turn: [0, TO_CAMERA + ((i * 37 + row * 11) % 40) - 20, 0],
                size: 0.95,
              },
            ),
          ];
    }),
  );
/**
 * Desk and DJ share one group, so they move and turn as one, with the figure 1.2 behind the desk
 * in the group's own coordinates.
 */
const dott = (right: number, near: number, mood: 'laugh' | 'wow') =>
  group(
    [
      djDesk([0, 0, 0]),
      figure({ ...heroes.dott, pose: 'cheer', face: { mood } }, { at: [0, 0.5, -1.2], size: 1.15 }),
    ],
    { at: convertCornerViewToScenePoint(right, 0.1, near), turn: [0, TO_CAMERA - 8, 0] },
  );

export const shots: GameScreenshotScenes = {
  view: fromCorner(13, [0, 2.3, 0]),
  // toyBrickWall gets just a position here, so the side wall takes its quarter turn from a
  // surrounding group.
  drawPlace: () => ({
    light,
    sky: ['#3a0a4a', '#a01f8a', '#ff5fb0'],
    haze: { colour: '#a01f8a', from: 70, to: 200, most: 0.3 },
    things: [
      group([
        box(gloss('#4a1670'), 70, 1, 70, { at: [0, -0.6, 0] }),
        ...Array.from({ length: 80 }, (_, i) => {
          // Adding the row number shifts the pattern, so colours run diagonally: tile 0 gets index
          // 0, and tile 10, the first of the next row, gets 11 % 4 = 3.
          const colour = TILES[(i + Math.floor(i / 10)) % 4] ?? '';
          // Ten columns by eight rows. A width of 1.86 on a spacing of 1.95 leaves joints of 0.09,
          // and tiles whose index divides by 3 glow.
          return box(i % 3 ? gloss(colour) : glow(colour, 0.35), 1.86, 0.2, 1.86, {
            at: [((i % 10) - 4.5) * 1.95, 0, (Math.floor(i / 10) - 3) * 1.95],
            edgeRadius: 0.08,
          });
        }),
      ]),
      toyBrickWall(16, 5, [0, 0, -8.4]),
      group([toyBrickWall(12, 5, [0, 0, 0])], { at: [-12, 0, 0], turn: [0, 90, 0] }),
    ],
  }),
  drawCounterIcon: () => figure({ ...partyGuests[0] }),
  helps: {
    counterValue: 38,
    counterChange: 1,
    sticker: 'welcome',
    // The last circle clears the DJ desk, the third clears the door at (2.9, -1.8), and the first
    // two clear the carpet and the viewer from drawAction.
    drawHero: () => [
      dott(-3.4, 1.7, 'laugh'),
      ...dancers([
        [1.7, 0.6, 2.9],
        [1.7, 3.6, 2.4],
        [2.9, -2, 1.9],
        [-3.4, 1.4, 3.1],
      ]),
    ],
    // The viewer who has sent the gift joins the party. `viewer` is the figure in the bubble.
    drawAction: (viewer) => [
      group(
        [
          box(gloss('#6a35e0'), 3.3, 3.7, 0.6, { at: [0, 1.85, 0], edgeRadius: 0.2 }),
          box(glow('#ffe08a', 0.9), 2.5, 3.2, 0.2, { at: [0, 1.6, 0.26], edgeRadius: 0.06 }),
          box(gloss('#ff4fa0'), 2.5, 3.2, 0.26, { at: [1.75, 1.6, 1.3], turn: [0, -68, 0], edgeRadius: 0.1 }),
        ],
        { at: convertCornerViewToScenePoint(2.9, 0.1, -1.8), turn: [0, TO_CAMERA - 10, 0] },
      ),
      box(felt('#e8334f'), 2.1, 0.08, 5.4, {
        at: convertCornerViewToScenePoint(2.2, 0.14, 1.4),
        turn: [0, TO_CAMERA - 10, 0],
        edgeRadius: 0.03,
      }),
      figure(
        { ...viewer, topColour: '#2fd0e0', legColour: '#7a3ff2', pose: 'cheer', face: { mood: 'laugh' } },
        { at: convertCornerViewToScenePoint(1.3, 0.16, 2.2), turn: [0, TO_CAMERA - 2, 0], size: 1.3 },
      ),
    ],
    bubbleTarget: convertCornerViewToScenePoint(1, 4, 1),
  },
  hurts: {
    counterValue: 39,
    isGood: true,
    sticker: 'giant',
    drawHero: () => [
      dott(-3.4, 1.7, 'wow'),
      ...dancers(
        [
          [1.7, 0.8, 3.2],
          [-3.4, 1.4, 3.1],
        ],
        { pose: 'cheer', face: { mood: 'wow' } },
      ),
    ],
    drawAction: () =>
      figure(
        {
          colour: '#ff8a3d',
          head: 'box',
          body: 'box',
          gloveColour: '#ffffff',
          pose: 'cheer',
          face: { mood: 'proud' },
          extraObjects: [-0.26, 0.26].map((x) =>
            ball('#c95f1f', [0.14, 0.14, 0.06], { at: [x, 0.95, 0.43] }),
          ),
        },
        { at: convertCornerViewToScenePoint(1.9, 0.1, 0.6), turn: [0, TO_CAMERA, 0], size: 1.85 },
      ),
    bubbleTarget: convertCornerViewToScenePoint(0.4, 4.6, 1),
  },
  strongest: {
    counterValue: 54,
    isGood: true,
    sticker: 'headliner',
    // Dott stands to the right without a desk, since the viewer takes it over in drawAction. The
    // two circles keep guests away from both.
    drawHero: () => [
      figure(
        { ...heroes.dott, pose: 'cheer', face: { mood: 'laugh' } },
        { at: convertCornerViewToScenePoint(5, 0.1, 0.4), turn: [0, TO_CAMERA - 24, 0], size: 1.1 },
      ),
      ...dancers(
        [
          [1.2, 0.2, 3.6],
          [5, 0.4, 2],
        ],
        { pose: 'cheer' },
      ),
    ],
    // The viewer's traits come first, so the crown, headset and pink top replace the viewer's own
    // while the remaining traits still show. The confetti is placed in plain scene coordinates,
    // unlike its neighbours.
    drawAction: (viewer) => [
      group(
        [
          djDesk([0, 0, 0]),
          figure(
            {
              ...viewer,
              hat: 'crown',
              wears: 'headset',
              wearsColour: '#ffd23f',
              topColour: '#ff4fa0',
              pose: 'cheer',
              face: { mood: 'laugh' },
            },
            { at: [0, 0.6, -1.3], size: 1.4 },
          ),
        ],
        { at: convertCornerViewToScenePoint(1.6, 0.1, 0.9), turn: [0, TO_CAMERA, 0] },
      ),
      mirrorBall(4, { at: convertCornerViewToScenePoint(4.4, 5, -1), size: 0.85 }),
      confetti('h', 50, [5, 2.4, 3], TILES, { at: [0.4, 3.4, 1] }),
    ],
    bubbleTarget: convertCornerViewToScenePoint(0.4, 4, 0.6),
  },
};
