/*
 * Builds the models for a kicking and racing theme: a hero in her car, boots, trophies, wreckage
 * and boosts. Small helpers near the top supply the repeated parts, and the entries mostly choose
 * a mood, a position and a tilt for them. The car helper turns the car and driver together in an
 * inner group before the caller's placement is applied, so an entry's tilt acts on an already
 * angled car. Plus signs go with upright trophies, while boots go with trophies that are tipping
 * over.
 */
import { headOf } from '../../figure/figure.ts';
import { boulder } from '../../props/boulder.ts';
import { giantBoot } from '../../props/giantBoot.ts';
import { house } from '../../props/outdoors.ts';
import { pillow } from '../../props/pillow.ts';
import { heart, plus, starOutline } from '../../props/shapes.ts';
import { car, flame, spring } from '../../props/things.ts';
import { trophy } from '../../props/treasures.ts';
import { face, type Mood } from '../../studio/face.ts';
import { felt, gloss, glow, gold, matte, metal } from '../../studio/paint.ts';
import { ball, box, group, lathe, pill, post, ring, slab, type Placement } from '../../studio/solids.ts';
import type { Stickers } from '../Stickers.ts';
import { heroes } from '../heroes.ts';

/**
 * The given mood replaces the hero's whole face entry, because `face` is written after the spread.
 */
const pippa = (mood: Mood, where: Placement = {}) =>
  group([headOf({ ...heroes.pippa, face: { mood } })], where);
/** Pippa's car, with her head above the windscreen. */
const racer = (mood: Mood, where: Placement = {}, colour = '#ff3b3b') =>
  group(
    [
      group(
        [
          car(colour, 'open', { at: [0, -1, 0] }),
          pippa(mood, { at: [-0.35, 0.85, 0], turn: [0, 40, 0], size: 0.72 }),
        ],
        { turn: [0, -34, 0] },
      ),
    ],
    where,
  );
const cup = (where: Placement) => trophy(gold(), where);
/**
 * The first argument of giantBoot in winminus, win3minus and reset, so a change here affects all
 * three boots.
 */
const stump = [
  [-0.45, 2.9, 0],
  [-0.6, 3.6, 0],
] as const;

export const stickers: Stickers = {
  // The bell and the dark patch are separate solids laid over the head, and the outer group tilts
  // them with it. They have to be moved by hand if the head changes shape.
  throw: () =>
    group(
      [
        headOf({
          colour: felt('#ffffff'),
          ears: 'cow',
          innerEarColour: '#ffb3bd',
          snout: 'cow',
          snoutColour: '#ffc4b8',
          hair: 'tuft',
          hairColour: '#3a2a2a',
          face: { mood: 'wow', mouth: 'none' },
        }),
        ball(matte('#3a2f3a'), [0.42, 0.5, 0.2], { at: [0.5, 0.25, 0.78], turn: [0, 30, -14] }),
        post(gold(), 0.42, 0.2, 0.6, { at: [0, -1.5, 0.5], edgeRadius: 0.12 }),
      ],
      { turn: [0, -14, 24] },
    ),
  // The lathe profile lists radius and height. It runs from the centre out to the rim at 1.35 and
  // back in to the centre at -0.1, which makes a hollow tub. The size then stretches the round
  // shape into an oval, about 1.82 from the middle sideways and 1.15 in depth.
  car: () =>
    group(
      [
        lathe(
          gloss('#ffffff'),
          [
            [0, -0.75],
            [0.85, -0.7],
            [1.2, 0],
            [1.35, 0.25],
            [1.25, 0.35],
            [1.05, 0.1],
            [0, -0.1],
          ],
          { size: [1.35, 1, 0.85] },
        ),
        ...[-0.95, 0.95].flatMap((x) => [
          ring('#2b2638', 0.34, 0.17, { at: [x, -0.95, 0.75] }),
          ball(metal(), [0.2, 0.2, 0.12], { at: [x, -0.95, 0.75] }),
        ]),
        ...[-0.7, 0, 0.7].map((x, i) =>
          ball(felt(i % 2 ? '#d4f0ff' : '#ffffff'), 0.5, { at: [x, 0.35, 0.2] }),
        ),
        pippa('laugh', { at: [-0.1, 1.05, -0.1], size: 0.82 }),
      ],
      { turn: [6, -18, 6] },
    ),
  // A turn of 96 points the flames to the left, behind the car. The racer is moved right by 0.4 to
  // leave room for them.
  boost: () =>
    group(
      [
        ...[-0.2, 0.35].map((y) => flame({ at: [-1.25, y - 0.6, 0], turn: [0, 0, 96], size: [1.1, 1.8, 1] })),
        racer('laugh', { at: [0.4, 0, 0] }),
      ],
      { turn: [0, 0, 10] },
    ),
  punch: () => {
    // One paint for palm, fingers and thumb, so they read as a single hand.
    const fist = gloss('#ffb98a');
    // Fingers, thumb and sleeve are built round the palm and then tilted and scaled as one group.
    // The racer stays outside that group, so its steeper 38 degree tilt is its own.
    return group([
      group(
        [
          ball(fist, [1.15, 1.05, 0.95]),
          ...[-0.75, -0.25, 0.25, 0.75].map((x) => pill(fist, 0.32, 1.05, { at: [x, 0.3, 0.85] })),
          pill(fist, 0.3, 1.5, { at: [0.15, -0.45, 1.15], turn: [0, 0, 76] }),
          post(felt('#7ac85a'), 1.05, 0.95, 1, { at: [0, -2, -0.1], edgeRadius: 0.24 }),
          ball(felt('#8fdc6a'), [1.75, 0.62, 1], { at: [0, -2, 0.1] }),
        ],
        { at: [-0.75, -0.35, 0], turn: [0, -10, -14], size: 0.85 },
      ),
      racer('dizzy', { at: [1.15, 1.35, 0.4], turn: [0, 0, 38], size: 0.72 }),
    ]);
  },
  // The racer leans by 34 degrees and the plate by 22, so the car looks as if it has already left
  // the plate.
  fling: () =>
    group([
      box(matte('#5d6478'), 3.2, 0.42, 1.6, { at: [-0.1, -0.9, 0], turn: [0, 0, 22], edgeRadius: 0.14 }),
      spring(metal('#e4eaf6'), 1.4, { at: [0.35, -2.1, 0], size: [1.5, 1, 1.5] }),
      racer('wow', { at: [0.35, 0.8, 0.3], turn: [0, 0, 34], size: 0.72 }),
    ]),
  winminus: () =>
    group([
      giantBoot(stump, { at: [-1.45, -1.9, -0.3], turn: [0, -14, 30], size: 0.72 }),
      cup({ at: [0.75, 0.15, 0.6], turn: [0, 0, -40], size: 1.45 }),
    ]),
  winplus: () =>
    group(
      [
        cup({ at: [-0.2, -0.9, 0], size: 1.65 }),
        plus(gloss('#35c96a'), { at: [1.2, -0.65, 0.6], size: 0.85 }),
        pippa('laugh', { at: [-0.2, 1.35, 0], size: 0.62 }),
      ],
      { turn: [0, -8, 6] },
    ),
  // The star slab lies behind at z = -0.6. The two boxes share the same 26 degree turn, so the
  // smaller one stays square on the larger. Wheels are assembled at the origin and then placed by
  // their group, which keeps tyre and hub together.
  explode: () =>
    group([
      slab(glow('#ff9a1f', 0.3), starOutline(11, 0.66), 0.4, { size: 1.8, at: [0, 0, -0.6] }),
      box(gloss('#ff3b3b'), 1.1, 1.3, 0.3, { at: [-1.25, 0.4, 0.2], turn: [0, 0, 26], edgeRadius: 0.2 }),
      box(gloss('#8fe0ff'), 0.7, 0.5, 0.2, { at: [-1.35, 0.65, 0.4], turn: [0, 0, 26], edgeRadius: 0.08 }),
      ...(
        [
          [1.25, 0.85],
          [1.05, -1],
        ] as const
      ).map(([x, y]) =>
        group([ring('#2b2638', 0.42, 0.22), ball(metal(), [0.25, 0.25, 0.16])], { at: [x, y, 0.4] }),
      ),
      pippa('dizzy', { at: [0, -0.15, 0.4], size: 0.72 }),
    ]),
  // The walls end at -0.55 + 1.15 = 0.6, exactly where the roof slab starts, so a change in wall
  // height must move the roof too. The roof is 4.2 wide over walls of 3.3, an overhang of 0.45 on
  // either side.
  save: () =>
    group(
      [
        box(matte('#ffe2b8'), 3.3, 2.3, 1.4, { at: [0, -0.55, -0.6], edgeRadius: 0.16 }),
        slab(
          gloss('#3f8fe0'),
          [
            [-2.1, 0],
            [2.1, 0],
            [0, 1.1],
          ],
          1.8,
          { at: [0, 0.6, -0.6], edgeRadius: 0.14 },
        ),
        box(matte('#4a3a5a'), 2.4, 1.8, 0.3, { at: [0, -0.75, 0.05], edgeRadius: 0.1 }),
        box(gloss('#ffffff'), 2.5, 0.5, 0.3, { at: [0, 0, 0.25], edgeRadius: 0.12 }),
        ...[-0.6, 0.6].map((x) => cup({ at: [x, -1.5, 0.5], size: 0.72 })),
      ],
      { turn: [6, -16, -4] },
    ),
  // The middle cup is larger and stands further forward, and the plus at z = 1.4 is in front of
  // all three.
  win3plus: () =>
    group([
      cup({ at: [-1.25, -1.3, 0], turn: [0, 0, 10], size: 1.15 }),
      cup({ at: [1.25, -1.3, 0], turn: [0, 0, -10], size: 1.15 }),
      cup({ at: [0, -0.9, 0.6], size: 1.4 }),
      plus(gloss('#35c96a'), { at: [0, -1.25, 1.4], size: 0.72 }),
    ]),
  // The third number in a row is the tilt, which grows from -20 to -80 as the cups get lower, so
  // they seem to topple further as they fall. The `y - 0.2` lowers the whole trio without touching
  // the rows.
  win3minus: () =>
    group([
      giantBoot(stump, { at: [-1.2, -1.75, 0], turn: [0, -14, 24], size: 0.8 }),
      ...(
        [
          [1.35, 1.15, -20],
          [1.75, 0, -50],
          [1, -1, -80],
        ] as const
      ).map(([x, y, turn]) => cup({ at: [x, y - 0.2, 0.4], turn: [0, 0, turn], size: 0.62 })),
    ]),
  // The flame is behind the rock, at z = -0.2 against 0.9, so the rock's face stays visible.
  meteor: () =>
    group([
      house('#fff0dc', '#3f8fe0', { at: [0.5, -2, 0], turn: [0, -14, -6], size: 1.1 }),
      flame({ at: [-0.75, 1, -0.2], turn: [0, 0, 32], size: [1.8, 2, 1] }),
      boulder('#b5543a', { mood: 'laugh' }, { at: [-0.65, 0.95, 0.9], size: 0.78 }),
    ]),
  reset: () => giantBoot(stump, { at: [-0.5, -1.7, 0], turn: [8, -32, -8], size: 0.95 }),
  // Later cars are further right, lower and nearer: the last is at x = 0.8, y = -1.3, z = 1.4.
  // Lowering the near ones keeps them from covering those behind. The odd index gives the middle
  // car a lighter gold.
  convoy: () =>
    group(
      [0, 1, 2].map((i) =>
        car(gold(i % 2 ? '#ffdc5a' : '#ffc21f'), 'car', {
          at: [i * 0.95 - 1.1, 0.6 - i * 0.95, i * 0.7],
          turn: [0, -28, 0],
          size: 0.85,
        }),
      ),
      { turn: [10, 0, 0], at: [0, 0, 0] },
    ),
  likeboost: () => {
    // Kept apart from the flames so that face() is given the heart alone.
    const love = group([heart(gloss('#ff4f8a'), { size: 1.15 })]);
    // The flames are turned upside down and sit slightly behind the heart; the final -26 degree
    // turn tilts heart, face and flames together.
    return group(
      [
        ...[-0.5, 0.5].map((x) => flame({ at: [x, -0.55, -0.2], turn: [0, 0, 180], size: [1.3, 1.7, 1] })),
        love,
        face(love, { mood: 'laugh', eyesCentre: [0, 0.1], size: 0.85 }),
      ],
      { turn: [0, -10, -26] },
    );
  },
  followthrow: () => pillow('#ffb04a', { mood: 'laugh' }, '#ff5a5a', { turn: [0, 18, 28] }),
};
