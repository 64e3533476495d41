/*
 * Shows an ice rink being polished by Yuki's machine, then undone by snow and finally by a deep
 * freeze. The machine, the polished track and the snow drifts are shared builders that the scenes
 * place anew. The counter falls when things go well: helps and hurts both start from 52,000 and
 * move 10,000 down or up, and strongest adds 37,000 to the 62,000 of hurts.
 */
import { figure, type FigureTraits } from '../../figure/figure.ts';
import { rollerBrush, rideOnMachine } from '../../props/machines.ts';
import { puffs } from '../../props/puffs.ts';
import { seal } from '../../props/seaAnimals.ts';
import { snowflake } from '../../props/tools.ts';
import { glass, gloss } from '../../studio/paint.ts';
import { ball, box, group, type Point, post } from '../../studio/solids.ts';
import { iceRink, polishedLane } from '../covers/buff-the-lot.ts';
import { heroes } from '../heroes.ts';
import { fromBehind, type GameScreenshotScenes } from '../GameScreenshotScenes.ts';

/**
 * The roller is fixed at z = 2 in the machine's own coordinates, so it stays in front whichever
 * way the machine is turned. Traits passed in override the 'hold' pose.
 */
const machine = (traits: FigureTraits, turn: number, at: Point = [0, 0, 0]) =>
  rideOnMachine(
    '#2f6dff',
    rollerBrush('#ff9a2f', '#ffffff', 2.8, 0.52, { at: [0, 0.5, 2] }),
    figure({ ...heroes.yuki, pose: 'hold', ...traits }),
    { at, turn: [0, turn, 0], size: 1.05 },
  );
/** The part of the ice rink that is already polished. It ends at the machine. */
const track = () =>
  polishedLane(
    [
      [-8.5, 0.03, -16],
      [-5.5, 0.03, -4],
      [-6, 0.03, 3],
      [-2.5, 0.03, 6],
      [0.2, 0.03, 3.5],
      [0, 0.03, -1],
    ],
    1.5,
  );
const drift = (seed: string, at: Point, size = 1) =>
  puffs(seed, '#ffffff', [-1, 0, 0], [1.2, 0.1, 0], 7, { at, size });

export const shots: GameScreenshotScenes = {
  view: fromBehind(13, [0, 2.8, -2]),
  // The rink is sunk by 0.01, while the polished lanes lie at 0.03 and 0.04, so the surfaces never
  // share a height.
  drawPlace: () => [
    group(iceRink(), { at: [0, -0.01, -12], size: 1.45 }),
    drift('a', [5, 0, -9], 1.3),
    drift('b', [-1.5, 0, -12], 1.2),
    drift('c', [8.5, 0, -3], 1.1),
  ],
  drawCounterIcon: () => group([snowflake(gloss('#8fdcff'))], { size: [1, 1, 2] }),
  helps: {
    counterValue: 42_000,
    counterChange: -10_000,
    sticker: 'seal',
    bubbleSide: 'right',
    drawHero: () => [...track(), machine({}, 176, [-1.4, 0, 0])],
    // The seal's lane ends at [3, 0.04, 1], just by the seal. It lies 0.01 above the machine's
    // track.
    drawAction: () => [
      seal(undefined, { mood: 'laugh' }, { at: [3, 0, 1.4], turn: [0, -14, 0], size: 1.25 }),
      ...polishedLane(
        [
          [5.5, 0.04, -17],
          [4, 0.04, -6],
          [3, 0.04, 1],
        ],
        1.3,
      ),
    ],
    bubbleTarget: [3, 1.6, 1.4],
  },
  hurts: {
    counterValue: 62_000,
    counterChange: 10_000,
    sticker: 'snowcannon',
    // The puffs run from x = -1.6 to 1, between the spot given for drawAction at x = -3.2 and the
    // machine at x = 2.2, and the flattened ball lies as snow above the machine.
    drawHero: () => [
      ...track(),
      machine({ pose: 'shrug', face: { mood: 'wow' }, stance: { headTurn: [0, 60, 0] } }, 50, [2.2, 0, 0]),
      puffs('s', '#ffffff', [-1.6, 2, 1], [1, 1.3, 1.6], 9, { size: 1.1 }),
      drift('d', [2.4, 0, 2.6], 1.5),
      ball('#ffffff', [0.95, 0.5, 0.95], { at: [2.2, 4.3, -0.5] }),
    ],
    drawAction: { at: [-3.2, 1.9, 0.4], size: 1.05 },
  },
  strongest: {
    counterValue: 99_000,
    counterChange: 37_000,
    sticker: 'bigfreeze',
    drawHero: () => machine({ pose: 'cheer', face: { mood: 'scared' } }, 28, [0, 0.2, 0]),
    // The ice block shares the machine's turn of 28, so both must change together. Snow and
    // icicles follow that slant by losing about 0.5 in z per unit of x. The icicles are posts
    // turned by 180 to point downwards, with lengths alternating between 0.9 and 1.4.
    drawAction: () => [
      box(glass('#8fdcff', 0.25), 4.6, 4.5, 5, { at: [0, 2.1, 0], turn: [0, 28, 0], edgeRadius: 0.4 }),
      ...[-1.6, -0.5, 0.7, 1.7].map((x, i) =>
        ball('#ffffff', [0.95, 0.42, 1.1], { at: [x, 4.4, x * -0.5 + (i % 2)] }),
      ),
      ...[-1.7, -0.8, 0.2, 1.1].map((x, i) =>
        post('#e4f8ff', 0.24, 0.04, 0.9 + (i % 2) * 0.5, {
          at: [x + 0.9, 4.2, 2.4 - x * 0.5],
          turn: [180, 0, 0],
          edgeRadius: 0.04,
        }),
      ),
      drift('e', [-3.6, 0, 2.4], 1.6),
      drift('f', [3.8, 0, 1.8], 1.6),
      drift('g', [-1.4, 0, 4.6], 1.1),
    ],
    bubbleTarget: [-0.6, 3.4, 2],
  },
};
