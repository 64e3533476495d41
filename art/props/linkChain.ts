import { gold } from '../studio/paint.ts';
import { group, type Point, ring } from '../studio/solids.ts';

/** A chain along a line. Every second link is turned on its edge. */
export const linkChain = (line: readonly Point[], size = 1) =>
  group(
    line.slice(1).map((to, i) => {
      const from = line[i] ?? to;
      const angle = (Math.atan2(to[1] - from[1], to[0] - from[0]) * 180) / Math.PI;
      return group(
        [
          ring(gold(i % 5 === 4 ? '#3fd0c0' : '#ffc83d'), 0.42, 0.14, {
            size: [1.5, 1, 1],
            turn: [i % 2 ? 78 : 0, 0, 0],
          }),
        ],
        {
          at: [(from[0] + to[0]) / 2, (from[1] + to[1]) / 2, (from[2] + to[2]) / 2],
          turn: [0, 0, angle],
          size,
        },
      );
    }),
  );
