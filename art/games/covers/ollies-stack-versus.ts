/*
 * Pits two block towers against each other on a pier at night, each with a figure on top. For each
 * side a single settings object goes both to the tower and to the function that finds its top, and
 * the figure is placed with that result. Tower and figure then share a group, so they move across
 * the pier as one. The lamps, planks and long arm are built by helpers that take points or nothing
 * at all.
 */
import { figure } from '../../figure/figure.ts';
import { blockTower, getTowerTop } from '../../props/blockTower.ts';
import { moon, waves } from '../../props/outdoors.ts';
import { flyingGift } from '../../props/flyingGift.ts';
import { withoutShadow } from '../../studio/mergeScene.ts';
import { glow, matte, skin } from '../../studio/paint.ts';
import { ball, box, group, pill, type Point, tube } from '../../studio/solids.ts';
import { type Cover, WIDE } from '../Cover.ts';
import { heroes } from '../heroes.ts';

/**
 * The red and blue lists tell the two sides apart, and both pictures hand them to the towers as
 * block colours.
 */
export const RED = ['#ff3b4d', '#ff7a5a', '#ffb03a', '#ff5f8a'];
export const BLUE = ['#2d7bff', '#35c4e8', '#7a6bff', '#5aa9ff'];
export const light = {
  sun: [0.1, 0.9, 1] as Point,
  sunColour: '#ffe6c4',
  sunPower: 2,
  sky: '#a9b4ff',
  ground: '#7a5ad0',
  skyPower: 0.8,
  rim: '#7ab8ff',
};
/**
 * The depth comes from the first point alone and the second point's z is ignored, so give both
 * ends the same z, as the calls here do.
 */
export const lampString = (from: Point, to: Point) => {
  const getStringPoint = (share: number): Point => [
    from[0] + (to[0] - from[0]) * share,
    from[1] + (to[1] - from[1]) * share - Math.sin(share * Math.PI) * 1.3,
    from[2],
  ];
  // The nine lamps sit at shares 0.06 to 0.94 and leave the ends free. Two strings that meet at
  // one point therefore don't put two lamps there. The index i % 3 stays within the three colours,
  // so the fallback colour is not reached.
  return group([
    tube(matte('#2a2350'), [0, 0.25, 0.5, 0.75, 1].map(getStringPoint), 0.045),
    ...Array.from({ length: 9 }, (_, i) =>
      ball(glow(['#ffd24a', '#ff8fb0', '#8fe8ff'][i % 3] ?? '#ffd24a', 1), 0.16, {
        at: [getStringPoint((i + 0.5) / 9)[0], getStringPoint((i + 0.5) / 9)[1] - 0.18, from[2]],
      }),
    ),
  ]);
};
/**
 * Planks are 1.5 wide and 1.52 apart, which leaves a thin dark seam between them. Their tops are
 * at -1.55, right below the towers' base of -1.5.
 */
export const planks = () =>
  Array.from({ length: 20 }, (_, i) =>
    box(matte(i % 2 ? '#7a5646' : '#6b4a3a'), 1.5, 0.4, 10, {
      at: [(i - 9.5) * 1.52, -1.75, 1],
      edgeRadius: 0.1,
    }),
  );
const pier = () => [
  waves('#2a3aa8', 50, 20, { at: [0, -2.6, -16] }),
  ...planks(),
  withoutShadow(moon('#fff0c2', { at: [0, 5.6, -26], size: 2.2 })),
];
/** A long pale arm that follows the line. Its hand holds a stolen block. */
export const thiefArm = (line: readonly Point[], colour: string) => {
  // Hand, fingers and block are all placed from the last point, so changing that point moves them
  // together. An empty line falls back to the origin for them.
  const end = line.at(-1) ?? [0, 0, 0];
  return group([
    tube(skin('#f4e2d0'), line, 0.17),
    ball(skin('#f4e2d0'), 0.3, { at: end }),
    ...[-0.3, 0, 0.3].map((x) =>
      pill(skin('#f4e2d0'), 0.11, 0.5, { at: [end[0] + x, end[1] - 0.25, end[2] + 0.2] }),
    ),
    box(colour, 1.15, 0.8, 0.95, {
      at: [end[0], end[1] - 0.68, end[2]],
      turn: [0, 14, 10],
      edgeRadius: 0.16,
    }),
  ]);
};

export const cover: Cover = {
  // The arm ends at x = -0.9, near the red side, and its block has the second colour of the red
  // list, so it looks taken from that tower. The leans of 0.07 and -0.07 mirror each other.
  landscape: () => {
    // Use this same object for the tower and for its top. With a different lean, seed or block
    // count in one of them, the figure could miss the tower.
    const red = { colours: RED, blockCount: 2, lean: 0.07, width: 2.4, seed: 'r' };
    const blue = { colours: BLUE, blockCount: 2, lean: -0.07, width: 2.4, seed: 'b' };
    return {
      view: WIDE,
      light,
      things: [
        ...pier(),
        lampString([-8, 6.4, -3], [0, 5.8, -3]),
        lampString([0, 5.8, -3], [8, 6.4, -3]),
        group(
          [
            blockTower(red),
            figure(
              { ...heroes.ollie, pose: 'point', face: { mood: 'angry', lookDirection: [1, 0] } },
              { ...getTowerTop(red), turn: [0, 26, -4], size: 1.22 },
            ),
          ],
          { at: [-3.5, -1.5, 0] },
        ),
        group(
          [
            blockTower(blue),
            figure(
              {
                ...heroes.olga,
                pose: 'throw',
                stance: { leftHand: [-1.2, 2.1, 0.4] },
                face: { mood: 'sly', lookDirection: [-1, 0] },
              },
              { ...getTowerTop(blue), turn: [0, -26, 4], size: 1.22 },
            ),
          ],
          { at: [3.5, -1.5, 0] },
        ),
        thiefArm(
          [
            [2.2, 2, 1],
            [1.2, 0.6, 1.4],
            [-0.2, 1.4, 1.5],
            [-0.9, 1, 1.5],
          ],
          '#ff7a5a',
        ),
      ],
    };
  },
  // The red tower has five blocks and the blue one four, so red stands ahead. The gift is placed
  // at x = 0.35, between the two towers at -1.85 and 1.85, and there is no arm here.
  portrait: () => {
    const red = { colours: RED, blockCount: 5, lean: 0.03, width: 2.2, seed: 'r' };
    const blue = { colours: BLUE, blockCount: 4, lean: -0.035, width: 2.2, seed: 'b' };
    return {
      view: { from: [0, 2.2, 17], at: [0, 3.3, 0], lens: 31 },
      light,
      things: [
        flyingGift('#ffd24a', '#ff3b4d', { at: [0.35, 6.7, 0.6], size: 0.85 }),
        ...pier(),
        lampString([-5, 7.6, -3], [0, 7.2, -3]),
        lampString([0, 7.2, -3], [5, 7.6, -3]),
        group(
          [
            blockTower(red),
            figure(
              {
                ...heroes.ollie,
                pose: 'point',
                face: { mood: 'angry', lookDirection: [1, -0.3] },
              },
              { ...getTowerTop(red), turn: [20, 22, -4], size: 0.98 },
            ),
          ],
          { at: [-1.85, -1.5, 0] },
        ),
        group(
          [
            blockTower(blue),
            figure(
              {
                ...heroes.olga,
                pose: 'cheer',
                face: { mood: 'wow', lookDirection: [-1, 0.5] },
              },
              { ...getTowerTop(blue), turn: [14, -22, 4], size: 0.98 },
            ),
          ],
          { at: [1.85, -1.5, 0.3] },
        ),
      ],
    };
  },
};
