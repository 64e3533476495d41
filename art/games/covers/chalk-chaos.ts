/*
 * Builds two scenes on a chalkboard: a stick of chalk with a face meets dynamite in the wide one
 * and a rocket in the tall one. The board, the tally marks and the damage are made by separate
 * builders that know nothing of each other. Their z values have to agree: the board's face lies at
 * -2 + 0.2 = -1.8, and marks and hole are set a few hundredths in front of it. The floor and the
 * chalk material are made once, when the module loads, and are shared.
 */
import { chalkStick } from '../../props/chalkStick.ts';
import { dynamite } from '../../props/dynamite.ts';
import { rocket } from '../../props/things.ts';
import { createRandom } from '../../studio/random.ts';
import { matte, paint } from '../../studio/paint.ts';
import { ball, box, group, type Point, tube } from '../../studio/solids.ts';
import { type Cover, TALL, WIDE } from '../Cover.ts';

export const chalk = matte('#fbfbf2');

/** Tally marks in bundles of five: four upright strokes, and one across them. */
export const tallyMarks = (bundleCount: number, at: Point, size: number) =>
  group(
    Array.from({ length: bundleCount * 5 }, (_, i) => {
      // Bundles are 1.75 apart and strokes 0.32. Stroke 7 is the third of the second bundle, at
      // 1.75 + 0.64 = 2.39.
      const x = Math.floor(i / 5) * 1.75 + (i % 5) * 0.32;
      const isCrossStroke = i % 5 === 4;
      // For the cross stroke of the first bundle x is 1.28, so it runs from -0.17 to 1.23 and
      // sticks out on both sides of the uprights at 0 to 0.96. Its z of 0.02 keeps it on top of
      // them.
      const from: Point = isCrossStroke ? [x - 1.45, -0.55, 0.02] : [x, -0.7, 0];
      const to: Point = isCrossStroke ? [x - 0.05, 0.5, 0.02] : [x + 0.04, 0.7, 0];
      return tube(chalk, [from, to], 0.075, { flat: 0.4 });
    }),
    { at, size },
  );
/**
 * The origin is the middle of the board, and the frame bars are centred on its edges. The top and
 * bottom bars run 0.2 past the side bars at each end. The frame also stands out further than the
 * board, so marks must stay inside it to be seen.
 */
export const chalkboard = (width: number, height: number, at: Point) =>
  group(
    [
      box(matte('#1d6a50'), width, height, 0.4, { at: [0, 0, 0], edgeRadius: 0.1 }),
      ...[-1, 1].flatMap((side) => [
        box('#e29a4c', width + 0.9, 0.5, 0.7, { at: [0, (side * height) / 2, 0.05], edgeRadius: 0.18 }),
        box('#e29a4c', 0.5, height + 0.5, 0.7, { at: [(side * width) / 2, 0, 0.05], edgeRadius: 0.18 }),
      ]),
    ],
    { at },
  );
/** A hole with cracks, where something has just hit the board. */
export const crackedHole = (at: Point, size: number) => {
  // The cracks draw from this generator before the splinters do, so another crack would also
  // rearrange all the splinters.
  const random = createRandom('crash');
  return group(
    [
      ball(matte('#0c3226'), [0.8, 0.75, 0.1]),
      ...Array.from({ length: 9 }, (_, i) => {
        // Nine steps of 0.7 radians nearly fill the circle of 6.28. The shift is at most 0.2
        // either way, so neighbouring cracks stay about 0.28 or more apart.
        const angle = i * 0.7 + random(-0.2, 0.2);
        const radius = random(1.4, 2.1);
        // A crack starts at 0.6, inside the hole, so no gap shows at the rim. Its middle point is
        // turned by 0.15 radians, which gives it a bend, and it thins from 0.11 to 0.02.
        return tube(
          matte('#0c3226'),
          [
            [Math.cos(angle) * 0.6, Math.sin(angle) * 0.6, 0],
            [Math.cos(angle + 0.15) * radius * 0.7, Math.sin(angle + 0.15) * radius * 0.7, 0],
            [Math.cos(angle) * radius, Math.sin(angle) * radius, 0],
          ],
          [0.11, 0.02],
          { flat: 0.5 },
        );
      }),
      ...Array.from({ length: 10 }, () =>
        box(
          matte(random.pick(['#2a8a68', '#1d6a50', '#3fa877'])),
          random(0.2, 0.45),
          random(0.15, 0.35),
          0.16,
          {
            at: [random(-2, 2), random(-1.6, 2), random(0.6, 2)],
            turn: [random(0, 180), random(0, 180), random(0, 180)],
            edgeRadius: 0.06,
          },
        ),
      ),
    ],
    { at, size },
  );
};
/**
 * Both layouts put this same object in their scene, so a change made to it in one would show in
 * the other.
 */
const floor = box(matte('#d98b45'), 40, 1, 12, { at: [0, -1.55, 2] });

export const cover: Cover = {
  landscape: () => ({
    sky: ['#f7d9a6', '#f7d9a6'],
    view: WIDE,
    things: [
      floor,
      chalkboard(13, 6.8, [0, 3, -2]),
      tallyMarks(3, [-5.1, 4.3, -1.74], 0.95),
      tallyMarks(1, [-4.9, 2.5, -1.74], 0.95),
      crackedHole([3.2, 3.3, -1.76], 1.15),
      dynamite(3, { at: [3, 2.5, 0.9], turn: [0, -16, -16], size: 1.45 }),
      chalkStick(
        {
          hands: [
            [-1.4, 0.7, 0.3],
            [1.35, 0.75, -0.2],
          ],
          face: { mood: 'scared', lookDirection: [1, 0.5], eyeSize: 1.2 },
        },
        { at: [-1.2, 1.35, 0.6], turn: [0, 10, 10], size: 1.2 },
      ),
    ],
  }),
  // The three coloured slabs are 0.62 high and set 0.62 apart, so they rest on each other while
  // getting narrower: 3, 2.7 and 2.4. The cream block in each is moved right and forward, so that
  // it shows by 0.05 at the right and 0.035 at the front.
  portrait: () => ({
    sky: ['#f7d9a6', '#f7d9a6'],
    view: TALL,
    things: [
      floor,
      chalkboard(6.3, 9, [0, 4.4, -2]),
      tallyMarks(2, [-2.4, 7, -1.74], 0.95),
      tallyMarks(2, [-2.4, 5.2, -1.74], 0.95),
      ...['#ff4b3e', '#5cc8ff', '#ffd23f'].map((colour, i) =>
        group(
          [
            box(colour, 3 - i * 0.3, 0.62, 2, { edgeRadius: 0.12 }),
            box(paint('#fff6e0'), 2.9 - i * 0.3, 0.42, 1.95, { at: [0.1, 0, 0.06] }),
          ],
          { at: [-0.5 + (i % 2) * 0.25, -0.75 + i * 0.62, 0.6], turn: [0, i * 11 - 8, 0] },
        ),
      ),
      chalkStick(
        {
          hands: [
            [-1.35, -0.5, 0.4],
            [1.1, 1.4, -0.4],
          ],
          face: { mood: 'wow', lookDirection: [1, 1] },
        },
        { at: [-0.6, 3.1, 0.5], turn: [0, 12, -5], size: 1.18 },
      ),
      rocket('#ff3b3b', { at: [2, 6.1, 0.8], turn: [0, 0, 148], size: 1.05 }),
    ],
  }),
};
