/*
 * Sets a chalk character in front of a board whose tally marks stand for the counter. Each scene
 * draws the board's marks and the character in drawHero, and a heart, a rocket or an explosion in
 * drawAction. Depth matters: the board is at z = -2, marks and cracks lie slightly in front of it,
 * and the characters stand nearer still. Both hurts and strongest count down from 115, to 40 and
 * to 0.
 */
import { blast } from '../../props/blast.ts';
import { chalkStick } from '../../props/chalkStick.ts';
import { puffs } from '../../props/puffs.ts';
import { rocket } from '../../props/things.ts';
import { heart } from '../../props/shapes.ts';
import type { Mood } from '../../studio/face.ts';
import { gloss, matte } from '../../studio/paint.ts';
import { box, group, type Point } from '../../studio/solids.ts';
import { chalkboard, chalk, crackedHole, tallyMarks } from '../covers/chalk-chaos.ts';
import { fromSide, type GameScreenshotScenes } from '../GameScreenshotScenes.ts';

/** Chalk strokes in rows, from left to right. */
const strokes = (bundles: number) =>
  Array.from({ length: Math.ceil(bundles / 5) }, (_, row) =>
    tallyMarks(Math.min(5, bundles - row * 5), [-4.2, 5.6 - row * 1.9, -1.72], 1.05),
  );
/**
 * Takes just the turn about the vertical axis. The hands are copied into a new array because the
 * parameter is a readonly pair.
 */
const chip = (
  at: Point,
  turn: number,
  mood: Mood,
  hands: readonly [Point, Point] = [
    [-1.3, 0.8, 0.3],
    [1.35, 1, 0.2],
  ],
) => chalkStick({ hands: [...hands], face: { mood, eyeSize: 1.2 } }, { at, turn: [0, turn, 0], size: 0.95 });

export const shots: GameScreenshotScenes = {
  view: fromSide(14, [0, 3.6, 0]),
  drawPlace: () => ({
    sky: ['#f7d9a6', '#f7d9a6'],
    haze: { colour: '#f7d9a6', from: 80, to: 200, most: 0.2 },
    things: [
      group([box(matte('#d98b45'), 60, 1, 14, { at: [0, -1.55, 2] })]),
      group([chalkboard(17, 9, [0, 4.2, -2])]),
      group([box('#e29a4c', 17, 0.4, 1.2, { at: [0, -0.2, -1.5], edgeRadius: 0.1 })]),
    ],
  }),
  // Two sticks 0.5 wide with centres 1 apart leave a gap as wide as one stick.
  drawCounterIcon: () =>
    group([
      box(chalk, 0.5, 2.4, 0.5, { at: [-0.5, 0, 0], edgeRadius: 0.2 }),
      box(chalk, 0.5, 2.4, 0.5, { at: [0.5, 0, 0], edgeRadius: 0.2 }),
    ]),
  helps: {
    counterValue: 75,
    counterChange: 25,
    sticker: 'cupid',
    // Fifteen bundles fill three rows of five at heights 5.6, 3.7 and 1.8. At five strokes a
    // bundle this matches the counter of 75, so change both together.
    drawHero: () => [...strokes(15), chip([3.6, 0.5, 0.8], -20, 'laugh')],
    drawAction: () => heart(gloss('#3fc96a'), { at: [-0.6, 1.8, 0.4], turn: [0, 0, -10], size: 1.3 }),
  },
  hurts: {
    counterValue: 40,
    counterChange: -75,
    sticker: 'rocket',
    bubbleSide: 'right',
    // Eight bundles give one row of five and one of three, which fits the counter of 40 in the
    // same way.
    drawHero: () => [...strokes(8), chip([-3.4, 0.5, 1], 24, 'scared')],
    // The hole lies at z = -1.74, a little behind the tally marks at -1.72, and the rocket sits in
    // front of it at nearly the same x and y.
    drawAction: () => [
      crackedHole([1.5, 2.4, -1.74], 1.5),
      rocket('#ff4d5e', { at: [1.9, 2.5, 0.6], turn: [30, 0, 140], size: 1.15 }),
      puffs('r', '#ffffff', [0.8, 1.8, 0], [2.4, 1, 0.6], 7, { size: 0.9 }),
    ],
    bubbleTarget: [2, 3.2, 0.6],
  },
  strongest: {
    counterValue: 0,
    counterChange: -115,
    sticker: 'nuke',
    // No tally marks are drawn, in keeping with the counter of 0.
    drawHero: () => [chip([2.9, 0.5, 2.2], -10, 'dizzy')],
    drawAction: () => blast('#f4f4ec', { at: [-0.8, 2.6, -0.6], size: 1.7 }),
    bubbleTarget: [-1.6, 3.8, 0],
  },
};
