/*
 * Describes the place, the counter icon and three scenes of a street at night, where a soldier
 * holds a furniture barricade against zombies. Each scene pairs drawHero, with the barricade and
 * the soldier, with drawAction, with the event that strikes, and gives the counter numbers beside
 * them. Small builders above the scenes supply the shared furniture and rows of zombies. The
 * numbers link up: 214 - 60 = 154 in hurts, then 154 - 154 = 0 in strongest.
 */
import { jetPlane } from '../../props/aircraft.ts';
import { blast } from '../../props/blast.ts';
import { hand } from '../../props/hand.ts';
import { house } from '../../props/outdoors.ts';
import { sofa } from '../../props/sofa.ts';
import { soldier } from '../../props/soldier.ts';
import { crate } from '../../props/things.ts';
import { zombie } from '../../props/zombie.ts';
import { matte, skin } from '../../studio/paint.ts';
import { box, group, type Point, post } from '../../studio/solids.ts';
import { looseDoor, light } from '../covers/barricade-night.ts';
import { fromBehind, type GameScreenshotScenes } from '../GameScreenshotScenes.ts';

const LOOKS = [
  {},
  { head: 'pear', body: 'round', topColour: matte('#4a6ad0'), face: { mood: 'happy', eyes: 'wide' } },
  { head: 'tall', hair: 'mohawk', hairColour: '#d04a7a' },
  { topColour: matte('#ff7a2f'), hair: 'mohawk', hairColour: '#ffd21f' },
] as const;
/**
 * The look follows the index within one call, so each call starts again at the first look. The
 * turn has the opposite sign to x, which mirrors a row about the middle: x = -3.6 turns by 18, x =
 * 3.6 by -18.
 */
const zombies = (positions: readonly (readonly [number, number])[], size = 1.15) =>
  positions.map(([x, z], i) => zombie(LOOKS[i % 4], { at: [x, 0, z], turn: [0, x * -5, 0], size }));
/** A barricade of furniture across the street, with the sofa in its middle. */
const barricade = () => [
  looseDoor([-4.6, 1.3, -1], [-12, 14, 8]),
  looseDoor([5, 1.3, -1.2], [-12, -16, -10], '#c98a3f'),
  crate('#c98a4b', { at: [-2.9, 0, -0.6], turn: [0, 20, 0], size: 1.7 }),
  crate('#d99a55', { at: [3.4, 0, -0.7], turn: [0, -14, 0], size: 1.8 }),
];
/**
 * Kept apart from barricade() because its place differs by scene: the defaults fill the gap in
 * helps, while hurts lifts it, brings it forward and tips it.
 */
const couch = (at: Point = [0.2, 0, -0.9], turn: Point = [0, 180, 0]) => sofa({ at, turn, size: 1.08 });

export const shots: GameScreenshotScenes = {
  view: fromBehind(13, [0, 2.8, -2]),
  // The street has the same height as the ground but sits 0.04 higher, so their top faces do not
  // coincide. Four rows by two sides give eight houses, with side flipping both position and turn.
  drawPlace: () => ({
    sky: ['#06251f', '#1a7a5a'],
    haze: { colour: '#1a7a5a', from: 20, to: 60 },
    light,
    things: [
      box(matte('#2f5a4a'), 90, 1, 90, { at: [0, -0.5, -30] }),
      box(matte('#557a68'), 11, 1, 90, { at: [0, -0.46, -30] }),
      ...[-3, -11, -19, -28].flatMap((z, i) =>
        [-1, 1].map((side) =>
          house(i % 2 ? '#4a8a74' : '#5f7a9a', i % 2 ? '#7a3f6a' : '#2a4a5a', {
            at: [side * 9.6, 0, z],
            turn: [0, side * -62, 0],
            size: 2.7,
          }),
        ),
      ),
    ],
  }),
  drawCounterIcon: () =>
    group(
      [
        post(matte('#9a6238'), 0.22, 0.2, 2.4, { at: [0, -1.3, 0] }),
        box('#ffd9a0', 2.2, 1.1, 0.3, { at: [0, 0.6, 0.2], edgeRadius: 0.14 }),
      ],
      { turn: [6, -22, 0] },
    ),
  helps: {
    counterValue: 214,
    counterChange: 40,
    sticker: 'airstrike',
    // Each falling zombie hangs 1.6 below the origin of its own group, so the tilt swings it about
    // a point up its body instead of its base.
    drawHero: () => [
      ...barricade(),
      couch(),
      soldier('cheer', 'strain', { at: [-1.9, 0, 1.8], turn: [0, 190, 0], size: 1.12 }),
      ...(
        [
          [4.5, 3.9, -3.6, -72],
          [-0.6, 3.5, -3.8, 66],
        ] as const
      ).map(([x, y, z, tilt], i) =>
        group([zombie({ ...LOOKS[i], pose: 'fall', stance: {} }, { at: [0, -1.6, 0] })], {
          at: [x, y, z],
          turn: [0, 0, tilt],
          size: 1.15,
        }),
      ),
    ],
    drawAction: () => [
      blast('#f4f0d8', { at: [2, 3.2, -7], size: 1.5 }),
      jetPlane('#ffb52e', { at: [6.4, 7, -6], turn: [24, 34, 12], size: 0.95 }),
    ],
    bubbleTarget: [1.6, 4, -6],
  },
  hurts: {
    counterValue: 154,
    counterChange: -60,
    sticker: 'horde',
    drawHero: () => [
      ...barricade(),
      couch([0.2, 0.4, 0.2], [24, 176, 5]),
      soldier('cheer', 'wow', { at: [-1.5, 0, 2.6], turn: [-16, 16, 0], size: 1.05 }),
    ],
    drawAction: () => [
      ...zombies(
        [
          [-2.4, -2.6],
          [0, -2.3],
          [2.3, -2.6],
        ],
        1.3,
      ),
      ...zombies([
        [-3.6, -5.4],
        [-1.3, -5.6],
        [1.2, -5.4],
        [3.6, -5.6],
        [-2.4, -9],
        [0.2, -9.4],
        [2.8, -9],
      ]),
    ],
    bubbleTarget: [0, 3.4, -2.4],
  },
  strongest: {
    counterValue: 0,
    counterChange: -154,
    sticker: 'giant',
    // The sofa is left out here because drawAction places it below the giant hand; adding couch()
    // would show two.
    drawHero: () => [
      ...barricade(),
      soldier('push', 'wow', { at: [-1.6, 0, 2.4], turn: [0, 150, 0], size: 1.08 }),
      ...zombies([
        [-0.8, -5],
        [1.4, -4],
        [3, -7],
        [-2.8, -8],
      ]),
    ],
    drawAction: () => [
      hand(skin('#7fc94a'), matte('#7a4ac0'), { at: [1.8, 6, 0.2], turn: [0, 0, 186], size: 1.4 }),
      sofa({ at: [1.6, 1.9, -0.2], turn: [6, 8, -14], size: 1.05 }),
    ],
    bubbleTarget: [1.4, 4.2, -1],
  },
};
