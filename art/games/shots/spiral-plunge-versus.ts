/*
 * Draws a race between two balls on neighbouring towers, teal on the left and coral on the right.
 * `tower` builds a column with its remaining floors, and the ball helpers add the players, whose
 * heights are chosen by hand against the `top` of their tower. The three moments differ mainly in
 * how far each tower is broken down and in what happens to the teal ball: it smashes a floor,
 * hangs from balloons or rides on a rocket. A change of `top` therefore needs a matching change of
 * the ball and of the things around it.
 */
import { flungThings } from '../../props/blast.ts';
import { roundFloor } from '../../props/helix.ts';
import { cloud } from '../../props/outdoors.ts';
import { puffs } from '../../props/puffs.ts';
import { rubberBall } from '../../props/rubberBall.ts';
import { starOutline } from '../../props/shapes.ts';
import { rocket } from '../../props/things.ts';
import { balloon } from '../../props/treasures.ts';
import { withoutShadow } from '../../studio/mergeScene.ts';
import type { Face } from '../../studio/face.ts';
import { gloss, striped } from '../../studio/paint.ts';
import { group, type Point, post, slab, tube } from '../../studio/solids.ts';
import { CORAL, TEAL } from '../covers/spiral-plunge-versus.ts';
import { createGameCamera, type GameScreenshotScenes } from '../GameScreenshotScenes.ts';

const LEFT = -3;
const RIGHT = 3;
/**
 * Height between two floors of a tower. Floor i lies at top - i * 3, so the eight floors of a
 * tower with top -3 reach from -3 down to -24. Their colours repeat after three, so a palette
 * needs three entries.
 */
const STEP = 3;
/**
 * A tower whose upper floors are already broken. `top` is the height of the first remaining floor, on which
 * the ball lies.
 */
const tower = (x: number, colours: readonly string[], top: number, turn: number) =>
  group(
    [
      post(striped('#ffffff', colours[0] ?? '', 'rows', 0.7), 0.5, 0.5, 50, { at: [0, -40, 0] }),
      ...Array.from({ length: 8 }, (_, i) =>
        roundFloor(colours[i % 3] ?? '', 2.55, 84, {
          at: [0, top - i * STEP, 0],
          turn: [0, turn - i * 62, 0],
        }),
      ),
    ],
    { at: [x, 0, 0] },
  );
/** A ball with a face that looks up to the camera. */
const tealBall = (faceTraits: Face, at: Point, tilt = 0) =>
  rubberBall('#14b8b0', faceTraits, { at, turn: [-28, 0, tilt], size: 1.2 });
const coralBall = (faceTraits: Face, at: Point, tilt = 0) =>
  rubberBall('#ff4f3f', faceTraits, { at, turn: [-28, 0, tilt], size: 1.2 });

export const shots: GameScreenshotScenes = {
  view: createGameCamera([0, 0.85, 1], 40)(14, [0, -1.5, 0]),
  // The cast to `Point[]` is needed because TypeScript would otherwise infer `number[][]`, which
  // doesn't fit the three-number tuple that `at` takes.
  drawPlace: () =>
    (
      [
        [-9, -16, -6],
        [8, -18, -4],
        [0, -24, -12],
        [13, -10, -14],
        [-14, -9, -16],
      ] as Point[]
    ).map((at, i) => withoutShadow(cloud(`m${i}`, '#ffffff', { at, size: 2.6 }))),
  drawCounterIcon: () => roundFloor('#2a6ad0', 1.5, 80, { turn: [40, -60, 0], size: [1, 1.5, 1] }),
  helps: {
    counterValue: 119,
    counterChange: 5,
    sticker: 'spiral-plunge/smashback',
    bubbleSide: 'right',
    // The left tower starts at -2 * 3 - 1.4 = -7.4, which leaves room above it for the floor that
    // breaks in `drawAction`. The teal ball is built directly with `rubberBall` because it is
    // larger than the 1.2 that `tealBall` fixes.
    drawHero: () => [
      tower(LEFT, TEAL, -STEP * 2 - 1.4, -100),
      tower(RIGHT, CORAL, -1.6, -140),
      coralBall({ mood: 'wow', lookDirection: [-1, -0.8] }, [RIGHT - 0.3, -0.4, 1.6]),
      rubberBall(
        '#14b8b0',
        { mood: 'strain' },
        { at: [LEFT + 0.2, -1.6, 2.8], turn: [-30, 0, 8], size: 1.6 },
      ),
    ],
    // The ball breaks through the floor, whose halves fold up on both sides.
    drawAction: () => [
      slab(gloss('#ffd21f'), starOutline(11, 0.62), 0.4, {
        at: [LEFT + 0.2, -2, 1],
        turn: [-38, 0, 6],
        size: 2.9,
      }),
      ...[-1, 1].map((side) =>
        roundFloor('#2a6ad0', 2.3, 180, {
          at: [LEFT + 0.2 + side * 1.2, -2.9, 2],
          turn: [0, side > 0 ? 180 : 0, side * 34],
        }),
      ),
      flungThings('slices', 6, 3.3, (i) => roundFloor(TEAL[i % 3] ?? '', 1.1, 290), {
        at: [LEFT + 0.2, -2, 1.6],
      }),
    ],
    bubbleTarget: [LEFT + 0.2, -1, 2.4],
  },
  hurts: {
    counterValue: 89,
    counterChange: -25,
    sticker: 'spiral-plunge/balloons',
    bubbleSide: 'right',
    // The coral ball lies 1.2 above its top floor (-1.8 against -3), the same distance as its
    // size. The teal ball is 2.4 above its own floor, so it visibly hangs in the air.
    drawHero: () => [
      tower(LEFT, TEAL, -3, -100),
      tower(RIGHT, CORAL, -STEP, -140),
      coralBall({ mood: 'laugh', lookDirection: [-1, 1] }, [RIGHT - 0.3, -1.8, 1.4]),
      tealBall({ mood: 'angry', lookDirection: [0.4, 0.6] }, [LEFT + 0.2, -0.6, 2]),
    ],
    // Three balloons whose strings meet at [0, -1.5, 0] in the group. With the group at height 2.1
    // this knot is at 0.6, which is the ball's height of -0.6 plus its size of 1.2, so the strings
    // seem tied to its top. The outer balloons lean by x * -12, which gives 14.4 and -14.4
    // degrees.
    drawAction: () =>
      group(
        (
          [
            ['#ff4d5e', -1.2, 0.1],
            ['#ffd21f', 1.2, 0.1],
            ['#8a5cff', 0, 0.7],
          ] as const
        ).flatMap(([colour, x, y]) => [
          balloon(colour, { at: [x, y + 0.6, 0], turn: [-20, 0, x * -12], size: 1.2 }),
          tube(
            '#ffffff',
            [
              [x, y - 0.4, 0],
              [x * 0.5, -1.2, 0],
              [0, -1.5, 0],
            ],
            0.06,
          ),
        ]),
        { at: [LEFT + 0.2, 2.1, 1.2] },
      ),
  },
  strongest: {
    counterValue: 64,
    counterChange: -50,
    sticker: 'spiral-plunge/rocket',
    bubbleSide: 'right',
    drawHero: () => [
      tower(LEFT, TEAL, -STEP - 0.6, -90),
      tower(RIGHT, CORAL, -STEP, -140),
      coralBall({ mood: 'laugh', lookDirection: [-1, 1] }, [RIGHT - 0.3, -1.8, 1.4]),
      tealBall({ mood: 'scared' }, [LEFT + 0.3, 2.2, 2.4]),
    ],
    // The rocket has the same x as the teal ball and sits 2.7 below it, and the smoke runs on
    // downwards from -3 to -5. Move all three together.
    drawAction: () => [
      rocket('#ff4d9a', { at: [LEFT + 0.3, -0.5, 2.2], turn: [-10, 0, 0], size: 1.7 }),
      puffs('r', '#ffffff', [LEFT + 0.3, -3, 2.4], [LEFT + 0.3, -5, 3], 9, { size: 1 }),
    ],
  },
};
