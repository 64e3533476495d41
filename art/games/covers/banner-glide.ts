/*
 * Builds the scenes for a wide and a tall cover, each with a biplane, a globe and a string of
 * pennants in front of two clouds. Each layout is a function, so its objects are made when it is
 * called. Both layouts pass their own points to the pennant builder, which takes its colours in
 * turn from the table of designs.
 */
import { biplane } from '../../props/biplane.ts';
import { globe } from '../../props/globe.ts';
import { cloud } from '../../props/outdoors.ts';
import { withoutShadow } from '../../studio/mergeScene.ts';
import { matte, paint, type Pattern } from '../../studio/paint.ts';
import { box, group, type Point, tube } from '../../studio/solids.ts';
import { type Cover, TALL, WIDE } from '../Cover.ts';

export const FLAG_DESIGNS: readonly (readonly [string, string, Pattern])[] = [
  ['#e8333f', '#ffffff', 'rows'],
  ['#2f8a5a', '#ffd23f', 'columns'],
  ['#3f6fe0', '#ffffff', 'checks'],
  ['#ff9a1f', '#7a3ab8', 'rows'],
  ['#14b3a8', '#ffe27a', 'columns'],
  ['#ff6fa0', '#ffffff', 'dots'],
];
/** Pennants with the flags of invented countries, along a line. */
export const pennants = (line: readonly Point[], size: number) =>
  group([
    tube('#ffffff', line, 0.045),
    ...line.slice(1).map(([x, y, z], i) => {
      // The modulo keeps the index inside the table, so the fallback is there for the type
      // checker. The tall layout has seven segments, and its last pennant starts again with the
      // first design.
      const [colour, second, pattern] = FLAG_DESIGNS[i % FLAG_DESIGNS.length] ?? [
        '#e8333f',
        '#ffffff',
        'rows',
      ];
      // The loop runs over slice(1), so line[i] is the point before the current one.
      const [previousX, previousY] = line[i] ?? [x, y];
      // A pennant hangs from the middle of its segment and tilts with it. From [1.3, 2.7] to
      // [-0.1, 3.7] atan2 gives about 144 degrees; as the line runs leftwards, 180 is added, which
      // equals a tilt of -36 degrees. Without that the pennant would hang upside down.
      return box(
        paint(matte(colour), { pattern, patternColour: second, patternSize: 0.42 }),
        1.35,
        0.95,
        0.13,
        {
          at: [(x + previousX) / 2, (y + previousY) / 2 - 0.5 * size, z],
          turn: [
            0,
            0,
            (Math.atan2(y - previousY, x - previousX) * 180) / Math.PI + (x < previousX ? 180 : 0),
          ],
          size,
          edgeRadius: 0.06,
        },
      );
    }),
  ]);
const sky = () => [
  withoutShadow(cloud('f1', '#ffffff', { at: [-7, 5.4, -18], size: 1.9 })),
  withoutShadow(cloud('f2', '#fff6d8', { at: [7, 0.6, -18], size: 1.9 })),
];

export const cover: Cover = {
  landscape: () => ({
    view: WIDE,
    things: [
      ...sky(),
      globe(0, { at: [-2.6, -1.2, -2.6], size: 3.3 }),
      pennants(
        [
          [1.3, 2.7, -0.4],
          [-0.1, 3.7, -0.7],
          [-1.5, 4.35, -0.9],
          [-3, 4.4, -0.9],
          [-4.4, 3.8, -0.7],
          [-5.5, 2.8, -0.4],
          [-6.3, 1.5, 0],
        ],
        1,
      ),
      biplane(-40, { at: [2, 1.35, 1], turn: [-4, 56, -8], size: 1.2 }),
    ],
  }),
  portrait: () => ({
    view: TALL,
    things: [
      ...sky(),
      globe(40, { at: [0.2, -0.9, -1.6], size: 3.2 }),
      pennants(
        [
          [0.6, 5.1, -0.6],
          [1.9, 4.4, -0.4],
          [2.7, 3.3, 0],
          [2.2, 2.2, 0.8],
          [0.9, 1.5, 1.5],
          [-0.7, 1.1, 1.8],
          [-2.1, 0.6, 1.6],
          [-3.1, -0.3, 1.2],
        ],
        0.95,
      ),
      biplane(36, { at: [-0.1, 4.3, 0.8], turn: [4, -50, 8], size: 1.02 }),
    ],
  }),
};
