/*
 * Draws a desert trail that leads to a crater hill, with Fern and a ticking bomb as the recurring
 * characters. The place is shared by three scenes, in which Fern rides an animal, is slapped, and
 * is left dizzy after an explosion. Hero and action objects are built by separate functions yet
 * use the same scene coordinates, so some positions must be changed in pairs. The counter stays at
 * 12 through hurts and falls by those 12 to 0 in strongest.
 */
import { figure, type FigureTraits } from '../../figure/figure.ts';
import { hat } from '../../figure/hats.ts';
import { blast } from '../../props/blast.ts';
import { hand } from '../../props/hand.ts';
import { cloud } from '../../props/outdoors.ts';
import { puffs } from '../../props/puffs.ts';
import { groundStrip } from '../../props/groundStrip.ts';
import { starOutline } from '../../props/shapes.ts';
import { withoutShadow } from '../../studio/mergeScene.ts';
import { felt, gloss, lighter, matte } from '../../studio/paint.ts';
import { box, group, type Point, slab, tube } from '../../studio/solids.ts';
import { craterHill, dune, tickingBomb } from '../covers/blast-trek.ts';
import { heroes } from '../heroes.ts';
import { fromBehind, type GameScreenshotScenes } from '../GameScreenshotScenes.ts';

/**
 * The traits are spread last and win over both the hero's own and the 'hold' pose. The spread is
 * shallow, so a given face replaces the whole face object.
 */
const fern = (at: Point, turn: Point, traits: FigureTraits) =>
  figure({ ...heroes.fern, pose: 'hold', ...traits }, { at, turn, size: 1.1 });

export const shots: GameScreenshotScenes = {
  view: fromBehind(13, [0, 2.8, -2]),
  // The strip winds from z = 9 to z = -22 and ends at x = 1, the same x as the crater hill at z =
  // -27, so the trail runs up to the hill. It lies at y = 0.04 to stay clear of the ground's
  // surface.
  drawPlace: () => [
    box(matte('#a47be0'), 120, 1, 90, { at: [0, -0.5, -30] }),
    ...[
      dune(0.14, 12, 3, [-15, -0.8, -16]),
      dune(0.2, 12, 3.6, [15, -0.8, -20]),
      dune(0.32, 22, 5, [-14, -1, -44]),
      dune(0.4, 24, 6, [20, -1, -50]),
    ].map(withoutShadow),
    groundStrip(
      matte(lighter('#ffe0b8', 0.1)),
      [
        [0.4, 0.04, 9],
        [0, 0.04, 2],
        [1.8, 0.04, -5],
        [-2, 0.04, -13],
        [1, 0.04, -22],
      ],
      2.6,
    ),
    craterHill([1, 0, -27], 3),
    withoutShadow(cloud('t1', '#ffffff', { at: [-22, 14, -60], size: 4 })),
  ],
  drawCounterIcon: () => group([craterHill([0, -0.6, 0], 0.8)], { turn: [14, 0, 0] }),
  helps: {
    counterValue: 12,
    counterChange: 5,
    sticker: 'up5',
    // Fern shares x = 0.9 and z = -0.4 with the animal in drawAction, and her height of 1.5
    // matches its back line. Her turn of 168 is the animal's -12 plus 180, because its head points
    // towards -z. Move or turn both together.
    drawHero: () => [
      fern([0.9, 1.5, -0.4], [0, 168, 0], { pose: 'ride' }),
      tickingBomb({ mood: 'happy' }, { at: [2.6, 3.4, -0.8], size: 0.8 }),
      puffs('d', '#d9c0ff', [0.2, 0.2, 1.6], [-0.6, 0.4, 4], 8),
    ],
    drawAction: () => {
      const fur = felt('#9a94a8');
      // Builds the animal from overlapping tubes: body, four legs, neck, head, two ears and a
      // darker tail. The nested maps over -1 and 1 mirror the legs, and z * 1.3 spreads the feet:
      // x = -1, z = 1 runs from [-0.5, 1.2, 1] down to [-0.55, 0.3, 1.3].
      return group(
        [
          tube(
            fur,
            [
              [0, 1.5, 1.1],
              [0, 1.6, 0],
              [0, 1.5, -1.2],
            ],
            [0.85, 0.8, 0.85],
          ),
          ...[-1, 1].flatMap((x) =>
            [-1, 1].map((z) =>
              tube(
                fur,
                [
                  [x * 0.5, 1.2, z],
                  [x * 0.55, 0.3, z * 1.3],
                ],
                0.28,
              ),
            ),
          ),
          tube(
            fur,
            [
              [0, 1.9, -1.2],
              [0, 2.8, -1.9],
            ],
            0.5,
          ),
          tube(
            fur,
            [
              [0, 2.9, -1.7],
              [0, 2.7, -2.8],
            ],
            [0.62, 0.44],
          ),
          ...[-1, 1].map((x) =>
            tube(
              fur,
              [
                [x * 0.3, 3.2, -1.7],
                [x * 0.6, 4.3, -1.6],
              ],
              [0.2, 0.12],
            ),
          ),
          tube(
            '#4a4458',
            [
              [0, 1.9, 1.7],
              [0.5, 1.4, 2.3],
            ],
            0.13,
          ),
        ],
        { at: [0.9, 0, -0.4], turn: [0, -12, 0] },
      );
    },
    bubbleTarget: [-0.2, 1.8, 0],
  },
  hurts: {
    counterValue: 12,
    sticker: 'slap',
    bubbleSide: 'right',
    // The explicit undefined overwrites any hat from the hero's traits; leaving the key out would
    // keep it. The cowboy hat comes back as an extra object, so it can sit tilted on its own.
    drawHero: () => [
      fern([1.3, 0, 0.4], [0, 22, -12], {
        hat: undefined,
        pose: 'fall',
        stance: { headTurn: [0, 0, 0] },
        face: { mood: 'scared' },
        extraObjects: [
          group([hat('cowboy', '#3fae6a', '#ff8a3d')], { at: [0, 1.5, 0.1], turn: [8, 0, -8], size: 1.42 }),
        ],
      }),
      tickingBomb({ mood: 'scared' }, { at: [4.8, 2.7, 1], turn: [0, 0, -24], size: 1.15 }),
    ],
    // The three white streaks step 1.1 down and drift left with i, so the last starts at [-4.2,
    // 3.4, 0.4]. Their middle width of 0.14 against 0.05 at the ends makes them taper.
    drawAction: () => [
      hand(undefined, '#ff4d5a', { at: [-1.8, 3.4, 0.6], turn: [0, 34, -40], size: 1.6 }),
      slab(gloss('#ffd21f'), starOutline(9, 0.6), 0.4, { at: [0.1, 4.3, 1.5], size: 1.15 }),
      ...[0, 1, 2].map((i) =>
        tube(
          '#ffffff',
          [
            [-3.6 - i * 0.3, 5.6 - i * 1.1, 0.4],
            [-4.3 - i * 0.3, 4.9 - i * 1.1, 0.4],
            [-4.8 - i * 0.2, 4 - i * 1.1, 0.4],
          ],
          [0.05, 0.14, 0.05],
        ),
      ),
    ],
    bubbleTarget: [0.6, 4.2, 1.4],
  },
  strongest: {
    counterValue: 0,
    counterChange: -12,
    sticker: 'reset',
    drawHero: () =>
      fern([0.4, 0, 2.6], [0, 10, 0], {
        pose: 'shrug',
        face: { mood: 'dizzy' },
      }),
    drawAction: () => [
      blast('#5a4a7a', { at: [0, 3, -2], size: 1.7 }),
      puffs('s', '#4a4058', [-2, 0.3, 3], [2.8, 0.3, 3], 7),
    ],
    bubbleTarget: [-1.2, 3.6, -1],
  },
};
