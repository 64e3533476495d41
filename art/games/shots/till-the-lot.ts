/*
 * Sets up three screenshots of a parking lot in the snow. Cleared ground is a strip of asphalt
 * laid just above the white ground, so a scene shows progress by where its strips run and where
 * its snowdrifts stand. The draw functions return either a list or, for the place, an object that
 * also sets light, sky and haze. One scene gives `drawAction` as a bare placement instead of a
 * function. The counter numbers link up: the third scene starts from the value that the second one
 * ends with.
 */
import { figure, type FigureTraits } from '../../figure/figure.ts';
import { ploughBlade, rideOnMachine } from '../../props/machines.ts';
import { house, mountain, tree } from '../../props/outdoors.ts';
import { puffs } from '../../props/puffs.ts';
import { groundStrip } from '../../props/groundStrip.ts';
import { car } from '../../props/things.ts';
import { snowflake } from '../../props/tools.ts';
import { felt, gloss, matte } from '../../studio/paint.ts';
import { ball, box, group, type Point } from '../../studio/solids.ts';
import { snowdrift, light } from '../covers/till-the-lot.ts';
import { heroes } from '../heroes.ts';
import { fromTop, type GameScreenshotScenes } from '../GameScreenshotScenes.ts';

/**
 * The placement belongs to the machine, so driver and blade move and turn with it. The blade is
 * 1.5 in front along z, which makes positive z the driving direction at turn 0. `traits` comes
 * last and can replace the 'hold' pose.
 */
const sven = (at: Point, turn: number, traits: FigureTraits) =>
  rideOnMachine(
    '#14b3a8',
    ploughBlade('#ff8a1f', 4, { at: [0, 0, 1.5] }),
    figure({ ...heroes.sven, pose: 'hold', ...traits }),
    {
      at,
      turn: [0, turn, 0],
      size: 1.05,
    },
  );
/** Asphalt with the lines of the parking lot. */
const asphalt = (line: readonly Point[], width = 4) => [
  groundStrip(matte('#5f6492'), line, width),
  ...line.map(([x, y, z]) => box('#ffffff', 0.26, 0.06, 1.5, { at: [x, y + 0.02, z], edgeRadius: 0.02 })),
];
/**
 * The snow is one flattened ball on the roof and a wider one at ground height. Without snow the
 * two entries are `undefined`, which `group` has to accept.
 */
const parkedCar = (colour: string, at: Point, isSnowedIn = true) =>
  group(
    [
      car(colour, 'car', { size: 1.1 }),
      isSnowedIn ? ball(felt('#ffffff'), [1.5, 0.6, 1], { at: [0, 1.9, 0] }) : undefined,
      isSnowedIn ? ball(felt('#ffffff'), [2.3, 0.7, 1.5], { at: [0, 0, 0] }) : undefined,
    ],
    { at },
  );

/**
 * `counterValue` is the number after the change. Both 32,000 + 10,000 and 92,000 - 50,000 give
 * 42,000, so the first two scenes start from the same lot. The third starts at 250,000 - 158,000 =
 * 92,000, where the second ends. Change these numbers together.
 */
export const shots: GameScreenshotScenes = {
  view: fromTop(16, [0, 0, -1]),
  // The ground is 1 thick and centred at -0.5, so its top is at height 0. The strips of the scenes
  // lie at 0.04 or 0.05, because surfaces at the same height would flicker.
  drawPlace: () => ({
    light,
    sky: ['#6a6af0', '#b79cff', '#ffd6ea'],
    haze: { colour: '#ffd6ea', from: 60, to: 200, most: 0.3 },
    things: [
      group([box(matte('#f3f7ff'), 70, 1, 60, { at: [0, -0.5, -8] })]),
      group([house('#ffb8a0', '#ff6f61', { at: [-9.6, 0, -5], size: 1.9 })]),
      tree('pine', '#4f9fa8', { at: [10, 0, -6], size: 1.7 }),
      tree('pine', '#4f9fa8', { at: [-11, 0, 3.5], size: 1.6 }),
      parkedCar('#ff4b4b', [9, 0.2, 1.4]),
      parkedCar('#ffcf33', [-7.4, 0.2, 0.6]),
      parkedCar('#2f8bff', [7.4, 0.2, 6]),
    ],
  }),
  // Only the depth is doubled, so the flake gets thicker while its outline stays the same.
  drawCounterIcon: () => group([snowflake(gloss('#8fb8ff'))], { size: [1, 1, 2] }),
  helps: {
    counterValue: 32_000,
    counterChange: -10_000,
    sticker: 'reindeer',
    bubbleSide: 'right',
    // The strip runs from the front edge to just behind the machine. At 186 degrees Sven drives
    // away from the viewer, so the cleared track lies behind him and the puffs fly up beyond the
    // blade.
    drawHero: () => [
      ...asphalt([
        [-3.6, 0.04, 9],
        [-2.6, 0.04, 5],
        [-2, 0.04, 1.6],
      ]),
      sven([-1.9, 0, 1.2], 186, { pose: 'wave' }),
      puffs('w', '#ffffff', [-3.6, 0.2, -1.4], [0, 0.2, -1.6], 10),
    ],
    // Here the track comes from the back, and the reindeer pushes towards the viewer. Only the
    // figure is tipped back by 24 degrees, which turns its face upwards. The blade and the puffs
    // are outside that tilt and stay level with the ground.
    drawAction: () => [
      ...asphalt(
        [
          [4.4, 0.05, -9],
          [4, 0.05, -4],
          [3.4, 0.05, 0],
        ],
        3.4,
      ),
      group(
        [
          figure(
            {
              colour: felt('#b07a4a'),
              ears: 'antlers',
              snout: 'cow',
              snoutColour: '#e8c8a0',
              bellyColour: '#e8c8a0',
              dress: 'scarf',
              dressColour: '#ff4b4b',
              pose: 'push',
              face: { mood: 'laugh' },
            },
            { turn: [-24, 0, 0], size: 1.3 },
          ),
          ploughBlade('#ff4b4b', 3.4, { at: [0, 0, 1.6] }),
          puffs('r', '#ffffff', [-1.6, 0.2, 3], [1.6, 0.2, 3], 7),
        ],
        { at: [3.2, 0, 2.2], turn: [0, -10, 0] },
      ),
    ],
    bubbleTarget: [3, 2, 1],
  },
  hurts: {
    counterValue: 92_000,
    counterChange: 50_000,
    sticker: 'dumptruck',
    bubbleSide: 'right',
    // The track ends at Sven on the right. The two drifts cover the left half, where the action is
    // placed.
    drawHero: () => [
      ...asphalt([
        [4.4, 0.04, 9],
        [3.6, 0.04, 5],
        [2.9, 0.04, 1.6],
      ]),
      sven([2.8, 0, 1], 130, { pose: 'shrug', face: { mood: 'wow' } }),
      snowdrift('m', [-2.6, 0.3, 3], 2.2, 1.2),
      snowdrift('n', [-0.2, 0, 4.2], 1.6, 0.8),
    ],
    drawAction: { at: [-2.2, 1.9, 0.6], turn: [-24, 0, 0], size: 1.15 },
  },
  strongest: {
    counterValue: 250_000,
    counterChange: 158_000,
    sticker: 'avalanche',
    // The figure is sunk by 0.9 and tipped back by 34 degrees, so the face stays visible above the
    // drift in front of it. The four balls of the track shrink from 1.5 to 1.02 as they run down
    // from [4.2, 2.4, -6] to [1.5, 1.5, -2.4].
    drawHero: () => [
      // The figure stands in snow up to his beard.
      figure(
        { ...heroes.sven, pose: 'cheer', face: { mood: 'scared' } },
        { at: [0.4, -0.9, 2], turn: [-34, 0, 0], size: 1.3 },
      ),
      snowdrift('s', [0.5, 0.3, 3.6], 1.5, 0.9),
      // The mountain from which the avalanche came, and its track.
      mountain('#7a7ae0', { at: [4.6, 0, -9.4], turn: [-30, 0, 0], size: 2.1 }),
      ...[0, 1, 2, 3].map((i) =>
        ball(felt('#ffffff'), 1.5 - i * 0.16, { at: [4.2 - i * 0.9, 2.4 - i * 0.3, -6 + i * 1.2] }),
      ),
    ],
    // Two rows of five drifts fill the back and the front, and `i % 2` staggers them so that they
    // don't form straight lines. Drifts 'c' and 'd' stand to the left and right of the buried
    // figure and leave him in view. The cars are raised to about 1.4 and tilted, as if the snow
    // had lifted them.
    drawAction: () => [
      ...[-6, -3.4, -0.6, 2.6, 5.6].flatMap((x, i) => [
        snowdrift(`a${i}`, [x, 0.4, -3 + (i % 2)], 2.2, 2.2),
        snowdrift(`b${i}`, [x + 0.6, 0, 4.4 + (i % 2) * 0.8], 1.8, 1),
      ]),
      snowdrift('c', [-3, 0, 1.4], 1.4, 1.2),
      snowdrift('d', [3.8, 0, 1.4], 1.4, 1.2),
      car('#ff4b4b', 'car', { at: [-3.4, 1.4, 2.8], turn: [20, 24, 24], size: 1 }),
      car('#2f8bff', 'car', { at: [4, 1.5, 3.2], turn: [24, -30, -20], size: 1 }),
    ],
    bubbleTarget: [-2.4, 2, -1.4],
  },
};
