/*
 * Sets up three screenshots of a quiz in space, where Cosmo climbs a glowing ladder between four
 * answer planets. The place draws the ladder, while the scenes draw the planets, so both depend on
 * the same fixed layout. The order of the planet positions matters, because the first scene
 * crosses out two of them by index. The meteor appears in two scenes, once as the action and once
 * as part of the hero picture.
 */
import { figure, type FigureTraits } from '../../figure/figure.ts';
import { boulder } from '../../props/boulder.ts';
import { heartShield } from '../../props/heartShield.ts';
import { flame } from '../../props/things.ts';
import { gloss, glow, matte } from '../../studio/paint.ts';
import { ball, group, pill, type Point } from '../../studio/solids.ts';
import { light, starrySky, answerPlanets } from '../covers/trivia-comet.ts';
import { heroes } from '../heroes.ts';
import { fromSide, type GameScreenshotScenes } from '../GameScreenshotScenes.ts';

/** One planet for each answer. */
const ANSWERS: readonly Point[] = [
  [-4, 1.7, -0.5],
  [4.1, 3.6, -0.5],
  [-3.8, -2, -0.5],
  [4, -0.4, -0.5],
];
const RUNGS = ['#ff4b5c', '#2f9bff', '#ffc928', '#3fd07a'];
/**
 * Unlike the heroes with a single turning angle, he gets all three, because he also has to roll
 * sideways when he falls.
 */
const cosmo = (at: Point, traits: FigureTraits, turn: Point) =>
  figure({ ...heroes.cosmo, ...traits }, { at, turn, size: 1.16 });
/**
 * A scene that passes its own `stance` after this spread replaces both hands, so it has to give
 * both.
 */
const climbing: FigureTraits = {
  pose: 'climb',
  stance: { leftHand: [-0.75, 2.5, 0.4], rightHand: [0.85, 1.6, 0.5] },
};
/**
 * The flames point up and fan out by 12 degrees at the sides; the middle one is longer because x
 * is 0 there. The boulder is turned back by the same angle as the group, so its face stays upright
 * whatever the slope of the trail.
 */
const meteor = (at: Point, turn: number, size: number) =>
  group(
    [
      ...[-0.6, 0, 0.6].map((x) =>
        flame({ at: [x, 0.1, -0.5], size: [1.7, x ? 2.6 : 3.4, 1.2], turn: [0, 0, x * -20] }),
      ),
      boulder('#6a7ae0', { mood: 'angry' }, { turn: [0, 0, -turn] }),
    ],
    { at, turn: [0, 0, turn], size },
  );

export const shots: GameScreenshotScenes = {
  view: fromSide(13, [0, 1.8, 0]),
  // The rails stand 3.1 apart and the rungs are 3.3 long, so they stick out a little at both
  // sides. The 14 rungs run from height -6 to 10.9 and repeat the four colours.
  drawPlace: () => ({
    light,
    things: [
      group([starrySky(20, 22)], { at: [0, -8, 0] }),
      ...[-1.55, 1.55].map((x) => pill(glow('#fff3c8', 0.3), 0.13, 24, { at: [x, 2, -0.6] })),
      ...Array.from({ length: 14 }, (_, i) =>
        pill(glow(RUNGS[i % 4] ?? '', 0.5), 0.2, 3.3, { at: [0, -6 + i * 1.3, -0.6], turn: [0, 0, 90] }),
      ),
    ],
  }),
  drawCounterIcon: () => pill(glow('#ffc928', 0.4), 0.3, 2.8, { turn: [0, 20, 66] }),
  helps: {
    counterValue: 8,
    sticker: 'fifty',
    drawHero: () => [
      ...answerPlanets(ANSWERS, 1.25),
      cosmo(
        [0, -1.4, 0.3],
        {
          ...climbing,
          stance: { leftHand: [-0.75, 2.4, 0.4], rightHand: [1.5, 1.5, 0.5] },
          face: { mood: 'laugh', lookDirection: [1, 0.4] },
        },
        [0, 12, 0],
      ),
    ],
    // The first and the last planet are crossed out. The dark ball of 1.42 swallows the planet of
    // 1.25, and the flat one covers the space around it. The cross is 1.6 further forward, so it
    // clears the ball.
    drawAction: () =>
      [ANSWERS[0], ANSWERS[3]].flatMap((at = [0, 0, 0]) => [
        ball(matte('#2b2458'), 1.42, { at }),
        ball(matte('#2b2458'), [2.3, 0.3, 1], { at, turn: [0, 0, 12] }),
        ...[45, -45].map((turn) =>
          pill(gloss('#ff5a3f'), 0.24, 2.2, { at: [at[0], at[1], at[2] + 1.6], turn: [0, 0, turn] }),
        ),
      ]),
    bubbleTarget: ANSWERS[0] ?? [0, 0, 0],
  },
  hurts: {
    counterValue: 4,
    counterChange: -5,
    sticker: 'meteor',
    drawHero: () => [
      ...answerPlanets(ANSWERS, 1.25),
      cosmo([-1.6, -2.4, 1.2], { pose: 'fall', face: { mood: 'dizzy' } }, [0, 14, 30]),
    ],
    // The angle of -38 degrees tilts the trail to the upper right, so the meteor seems to rush
    // down at the falling Cosmo.
    drawAction: () => meteor([1.1, 1.8, 1.2], -38, 1.2),
  },
  strongest: {
    counterValue: 12,
    sticker: 'rescue',
    isGood: true,
    drawHero: () => [
      ...answerPlanets(ANSWERS, 1.25),
      cosmo([-0.6, -1.8, 0.2], { ...climbing, face: { mood: 'laugh', lookDirection: [1, 0.6] } }, [0, 24, 0]),
      meteor([3.7, 2.4, 1], -52, 0.85),
    ],
    // The shield stands between Cosmo at the lower left and the meteor at the upper right.
    drawAction: () =>
      heartShield('#2f8bff', undefined, { at: [1.5, 0.9, 1.5], turn: [0, 24, -10], size: 1.05 }),
  },
};
