/*
 * Sets up three screenshots of two teams that build towers side by side, green on the left and
 * rose on the right. Small helpers fix the place of each tower and of Kat, so the scenes choose
 * little more than floors, tilt, pose and mood. The ground height is shared by towers, figures,
 * fences and cranes. Things that hang at or stand on a tower have positions of their own and must
 * be adjusted when its floors change.
 */
import { figure, type FigureTraits } from '../../figure/figure.ts';
import { flungThings } from '../../props/blast.ts';
import { fence } from '../../props/outdoors.ts';
import { star } from '../../props/shapes.ts';
import { pillarHouse } from '../../props/pillarHouse.ts';
import { confetti } from '../../props/things.ts';
import { wreath } from '../../props/wreath.ts';
import { wreckingBall } from '../../props/wreckingBall.ts';
import { gold, matte } from '../../studio/paint.ts';
import { box, group, type Point } from '../../studio/solids.ts';
import { crane, buildingSite } from '../covers/twin-stacks.ts';
import { heroes } from '../heroes.ts';
import { createGameCamera, type GameScreenshotScenes } from '../GameScreenshotScenes.ts';

const GREEN = '#2fb87a';
const ROSE = '#ff5fa0';
const GROUND = -1.1;
/**
 * It mirrors the rose tower in x and in turn. Only this one can tilt; a positive `tilt` leans it
 * to the left, away from the other tower.
 */
const greenTower = (floors: number, tilt = 0) =>
  pillarHouse(GREEN, floors, { at: [-3.1, GROUND, -1], turn: [0, 14, tilt], size: 1.2 });
const roseTower = (floors: number) =>
  pillarHouse(ROSE, floors, { at: [3.1, GROUND, -1], turn: [0, -14, 0], size: 1.2 });
/**
 * `as const` keeps the position a pair of numbers instead of a plain array of any length.
 */
const face = { at: [0, -0.12] as const };
/**
 * The face is merged separately, so a scene that gives only a mood keeps the shared position. A
 * face set on `heroes.kit` itself would not be carried over, because the merged face replaces it.
 */
const kitOnTower = (at: Point, traits: FigureTraits, turn = 20) =>
  figure(
    { ...heroes.kit, ...traits, face: { ...face, ...traits.face } },
    { at, turn: [0, turn, 0], size: 0.92 },
  );
const katOnTower = (traits: FigureTraits) =>
  figure(
    { ...heroes.kat, ...traits, face: { ...face, ...traits.face } },
    { at: [1.2, GROUND, 3.4], turn: [0, -20, 0], size: 0.92 },
  );
const roseCrane = () => crane('#ffc83d', [6.9, GROUND, -3], 9, [3.6, 5.4, -1]);
const slab = (at: Point = [0, 0, 0]) => box(matte('#e4dcd2'), 1.7, 0.42, 1.2, { at, edgeRadius: 0.13 });

/**
 * The first two scenes mirror each other: the score goes from 300 to 325, and then back to 300.
 */
export const shots: GameScreenshotScenes = {
  view: { ...createGameCamera([0, 0.16, 1], 26)(15, [0, 3.5, 0]), isLow: true },
  // `side` is -1 for green and 1 for rose, and it flips the x positions. Each plot is 16 wide
  // around x = 8.3, so a gap of 0.6 stays open in the middle.
  drawPlace: () => [
    ...buildingSite(),
    // Each team has its own plot, and a fence in its colour.
    ...[-1, 1].flatMap((side) => [
      box(matte(side < 0 ? '#8fd0a8' : '#ff9cc4'), 16, 0.3, 22, {
        at: [side * 8.3, -1.2, 4],
        edgeRadius: 0.1,
      }),
      fence(9, side < 0 ? GREEN : ROSE, { at: [side * 10.4, GROUND, 1.6], size: 1.3 }),
    ]),
  ],
  drawCounterIcon: () => group([slab()], { turn: [24, -32, 0] }),
  helps: {
    counterValue: 325,
    counterChange: 25,
    sticker: 'golden',
    bubbleSide: 'right',
    drawHero: () => [
      greenTower(2),
      roseTower(2),
      crane('#ffc83d', [-6.9, GROUND, -3], 10, [-3.1, 4.6, -1]),
      kitOnTower([-1.3, GROUND, 3.4], { pose: 'cheer', face: { mood: 'laugh' } }),
      katOnTower({ pose: 'shrug', face: { mood: 'wow', lookDirection: [-1, 0.6] } }),
    ],
    // The golden slab is at the end of the crane's rope from `drawHero` and has the 14 degree turn
    // of the green tower, with 5 degrees of sway. Multiplying x by 9 gives each star a different
    // angle.
    drawAction: () => [
      box(gold('#ffcf2e'), 3.9, 0.8, 2.8, { at: [-3.1, 4.5, -1], turn: [0, 14, 5], edgeRadius: 0.2 }),
      ...(
        [
          [-5.4, 5.5, 0.5],
          [-0.7, 5.3, 0.7],
          [-0.9, 3.8, 0.45],
        ] as const
      ).map(([x, y, size]) => star(gold('#ffe88a'), { at: [x, y, 0.6], turn: [0, 0, x * 9], size })),
    ],
    bubbleTarget: [-2.4, 4.5, 0],
  },
  hurts: {
    counterValue: 300,
    counterChange: -25,
    sticker: 'wreck',
    bubbleSide: 'right',
    // The tower leans away from the ball, which comes from its right. `slab` is wrapped in a
    // function so that no argument from `flungThings` can end up as its position.
    drawHero: () => [
      greenTower(2, 8),
      roseTower(2),
      roseCrane(),
      flungThings('s', 7, 2.7, () => slab(), { at: [-3.4, 3, 0.6] }),
      kitOnTower([-1.4, GROUND, 3.4], { pose: 'cheer', face: { mood: 'scared' } }, 6),
      katOnTower({ pose: 'point', stance: { leftHand: [-1.4, 1.4, 0.5] }, face: { mood: 'laugh' } }),
    ],
    drawAction: () => wreckingBall({ at: [-1.5, 3.2, 1], turn: [0, 0, -24], size: 1.4 }),
    bubbleTarget: [-1, 3.6, 1],
  },
  strongest: {
    counterValue: 1000,
    counterChange: 100,
    sticker: 'topout',
    isGood: true,
    bubbleSide: 'right',
    // Kit stands on the roof: -1.1 + 4.68 = 3.58 fits a green tower of two floors, and another
    // number of floors needs another height.
    drawHero: () => [
      greenTower(2),
      roseTower(1),
      kitOnTower([-3.1, GROUND + 4.68, 0], { pose: 'cheer', face: { mood: 'laugh' } }, 12),
      katOnTower({ pose: 'shrug', face: { mood: 'sad', lookDirection: [-1, 1] } }),
    ],
    // The wreath is turned by 14 degrees like the tower, so it hangs parallel to the front wall.
    drawAction: () => [
      wreath({ at: [-2.8, 1.6, 1.7], turn: [0, 14, 0], size: 1.2 }),
      confetti('top', 70, [6, 4, 2], undefined, { at: [-2, 3.4, 1.4], size: 1.25 }),
    ],
    bubbleTarget: [-2.6, 2, 1.6],
  },
};
