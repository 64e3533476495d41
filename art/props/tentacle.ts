import type { Group } from 'three';
import { gloss, lighter } from '../studio/paint.ts';
import { ball, group, type Point, tube, type Placement } from '../studio/solids.ts';

/** An octopus's arm with suckers. It follows the line and gets thinner towards its end. */
export const tentacle = (
  colour: string,
  line: readonly Point[],
  thickness = 0.42,
  where: Placement = {},
): Group =>
  group(
    [
      tube(gloss(colour), line, [thickness, thickness * 0.85, thickness * 0.3]),
      ...line.slice(0, -1).map(([x, y, z], i) => {
        const size = thickness * (0.48 - (i / line.length) * 0.22);
        return ball(lighter(colour, 0.5), [size, size, size * 0.5], {
          at: [x, y, z + thickness * (0.95 - (i / line.length) * 0.35)],
        });
      }),
    ],
    where,
  );
