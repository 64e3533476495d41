/*
 * Draws a ball's way down a pink tower of round floors with gaps, in three states. `pole` and
 * `floors` are separate, so that a moment can choose the height of the column, the first floor and
 * the distance between floors on its own. In helps and strongest `drawAction` is a mere placement
 * instead of a function, and only hurts builds its own action, a spring that throws the ball up.
 */
import { flungThings } from '../../props/blast.ts';
import { roundFloor, helixTower } from '../../props/helix.ts';
import { cloud } from '../../props/outdoors.ts';
import { rubberBall } from '../../props/rubberBall.ts';
import { spring } from '../../props/things.ts';
import { withoutShadow } from '../../studio/mergeScene.ts';
import { gloss, gold, metal, striped } from '../../studio/paint.ts';
import { ball, group, post } from '../../studio/solids.ts';
import { createGameCamera, type GameScreenshotScenes } from '../GameScreenshotScenes.ts';

const PINK = ['#ff6fa8', '#ffffff', '#ff9cc4'];
/**
 * Usual height between floors. The burned floors in helps are written out by hand but keep this
 * distance: 4.4, 1.6, -1.2, then -4.
 */
const STEP = 2.8;
/** The floors from the height `top` downwards. The gap of the first one is at the angle `turn`. */
const floors = (top: number, turn: number, step = STEP) =>
  Array.from({ length: 7 }, (_, i) =>
    roundFloor(PINK[i % 3] ?? '', 3.8, 80, { at: [0, top - i * step, 0], turn: [0, turn - i * 65, 0] }),
  );
/**
 * The post is 40 long and starts at top - 40, so its upper end is at `top`.
 */
const pole = (top: number) =>
  post(striped('#ffffff', '#ff6fa8', 'rows', 0.7), 0.66, 0.66, 40, { at: [0, top - 40, 0] });

export const shots: GameScreenshotScenes = {
  view: createGameCamera([0, 0.5, 1], 20)(16, [0, 0, 0]),
  // Returns an object instead of a plain list because this place also sets its own light.
  drawPlace: () => ({
    // The sun is high, so that the tower throws no shadow on the distant clouds.
    light: { sun: [0.45, 1.25, 0.8] },
    things: [
      withoutShadow(helixTower(11, ['#ffc09a', '#ffe2c0'], 3.4, 3, { at: [-17, 9, -44], size: 1.2 })),
      withoutShadow(helixTower(11, ['#ffe2c0', '#ffc09a'], 3.4, 3, { at: [16, 3, -50], size: 1.2 })),
      withoutShadow(cloud('s1', '#fff6ea', { at: [-10, -14, -24], size: 2.6 })),
      withoutShadow(cloud('s2', '#fff6ea', { at: [11, -10, -26], size: 2.4 })),
    ],
  }),
  drawCounterIcon: () => roundFloor('#ff6fa8', 1.5, 80, { turn: [40, -60, 0], size: [1, 1.5, 1] }),
  helps: {
    counterValue: 186,
    counterChange: 30,
    sticker: 'fireball',
    // `slice(1)` drops the floor at -4, so that the next line can put one at the same height with
    // its gap turned to 170 instead of -150. The generated floors go on from -6.8.
    drawHero: () => [
      pole(20),
      // This floor is already burned through.
      roundFloor('#ff9cc4', 3.8, 150, { at: [0, 4.4, 0], turn: [0, -72, 0] }),
      roundFloor('#ffffff', 3.8, 150, { at: [0, 1.6, 0], turn: [0, -76, 0] }),
      roundFloor('#ff6fa8', 3.8, 130, { at: [0, -1.2, 0], turn: [0, -80, 0] }),
      ...floors(-4, -150).slice(1),
      roundFloor('#ffffff', 3.8, 80, { at: [0, -4, 0], turn: [0, 170, 0] }),
      flungThings('slices', 7, 2.9, (i) => roundFloor(PINK[i % 3] ?? '', 1.7, 305), { at: [0.8, -1.4, 3] }),
    ],
    drawAction: { at: [0.8, -0.8, 3], turn: [-16, 0, 0], size: 1.5 },
  },
  hurts: {
    counterValue: 154,
    counterChange: -2,
    sticker: 'spring',
    drawHero: () => [pole(20), ...floors(-1.8, -150)],
    // The parts are stacked from the group's origin: base plate, spring from 0.5, upper plate at 3
    // and ball at 5. The group's height of -1.8 equals the `top` passed to `floors`, so the base
    // stands on the first floor.
    drawAction: () =>
      group(
        [
          post(gloss('#7a4bd8'), 1.5, 1.35, 0.6, { edgeRadius: 0.24 }),
          spring(metal('#e4eaf6'), 2.6, { at: [0, 0.5, 0], size: [2.9, 1, 2.9] }),
          post(gloss('#7a4bd8'), 1.2, 1.2, 0.3, { at: [0, 3, 0], edgeRadius: 0.14 }),
          rubberBall('#14b8b0', { mood: 'wow' }, { at: [0.1, 5, 0], turn: [-20, 0, -8], size: 1.5 }),
        ],
        { at: [1.3, -1.8, 2.1], turn: [0, 0, -5] },
      ),
    bubbleTarget: [1.4, 1, 2.4],
  },
  strongest: {
    counterValue: 0,
    counterChange: -312,
    sticker: 'rebuild',
    // This pole ends at 2.6, and the gold ball at height 3 covers its end. The smaller step of 2.1
    // packs the seven floors between -0.8 and -13.4.
    drawHero: () => [pole(2.6), ball(gold(), 1, { at: [0, 3, 0] }), ...floors(-0.8, -150, 2.1)],
    drawAction: { at: [1.9, 1.1, 2.4], turn: [-8, 0, 0], size: 1.45 },
  },
};
