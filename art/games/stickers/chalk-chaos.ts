/*
 * Builds sticker models on a chalk and slate theme, each made as a group when its entry in the
 * exported table is called. The slate prop can carry a drawing passed as its first argument, and
 * entries without one pass undefined to reach the arguments after it. Props, plain solids and
 * shared outlines are placed by hand in the group's coordinates, so details laid on a prop do not
 * move with it.
 */
import { helicopter } from '../../props/aircraft.ts';
import { clawHammer } from '../../props/clawHammer.ts';
import { dynamite } from '../../props/dynamite.ts';
import { heart, outlines, plus } from '../../props/shapes.ts';
import { schoolSlate } from '../../props/slate.ts';
import { rocket } from '../../props/things.ts';
import { clock } from '../../props/tools.ts';
import { bomb } from '../../props/treasures.ts';
import { gloss, matte } from '../../studio/paint.ts';
import { box, group, pill, post, ring, slab, tube } from '../../studio/solids.ts';
import type { Stickers } from '../Stickers.ts';

/** A tally mark of five strokes, as players use it for counting. */
const tally = () =>
  group([
    ...[-0.6, -0.2, 0.2, 0.6].map((x) => pill('#fdfdf6', 0.1, 1.1, { at: [x, 0, 0] })),
    pill('#fdfdf6', 0.1, 1.9, { at: [0, 0, 0.06], turn: [0, 0, 62] }),
  ]);

export const stickers: Stickers = {
  hammer: () =>
    group([
      schoolSlate(undefined, true, { at: [-0.2, -0.6, 0], turn: [0, 10, 8] }),
      clawHammer('#2f8bff', { at: [0.7, 0.75, 0.9], turn: [0, 180, -36], size: 0.95 }),
    ]),
  // The blue band is larger than the crate by 0.06 in width and depth, so it stands out 0.03 on
  // each side. With equal sizes the faces would coincide and flicker.
  tnt: () =>
    group(
      [
        dynamite(3, { at: [0, 0.85, 0], size: 1.15 }),
        box(gloss('#ffc21f'), 2.9, 1.45, 1.5, { at: [0, -0.75, 0], edgeRadius: 0.4 }),
        box(matte('#3f6fe0'), 2.96, 0.24, 1.56, { at: [0, -0.1, 0], edgeRadius: 0.1 }),
        box(gloss('#ff4b3e'), 0.34, 0.7, 0.24, { at: [1.05, -0.35, 0.8], edgeRadius: 0.1 }),
      ],
      { turn: [10, -14, 10] },
    ),
  rocket: () =>
    group([
      schoolSlate(undefined, true, { at: [-0.3, -0.95, 0], turn: [-14, 10, 6] }),
      rocket('#ff4b3e', { at: [0.25, 0.75, 0.6], turn: [0, 0, 146], size: 1.1 }),
    ]),
  // The cable runs from y 0 to -0.7 to join helicopter and slate; it is attached to neither, so
  // its two points must follow any move. The tally drawing is handed to the slate, which is then
  // scaled as a whole.
  chopper: () =>
    group([
      helicopter('#ff4b3e', { at: [0, 1, 0], turn: [0, -18, -8], size: 0.95 }),
      tube(
        matte('#3a3454'),
        [
          [0.2, 0, 0],
          [0.1, -0.7, 0.1],
        ],
        0.1,
      ),
      schoolSlate(tally(), false, { at: [0.1, -1.2, 0.2], turn: [0, 0, 10], size: 0.72 }),
    ]),
  // The grin is separate from the bomb, and its depths of 1.48 to 1.56 fit the bomb's size of 1.35
  // at z 0.4. The corners of the mouth are 0.08 further back to follow the curve.
  nuke: () =>
    group(
      [
        schoolSlate(undefined, false, { at: [0, -0.95, -0.5], turn: [-8, 0, 4], size: 1.15 }),
        bomb('#2f2a46', { at: [0, 0.1, 0.4], size: 1.35 }),
        // A grin, drawn on the block with chalk.
        ...[-0.38, 0.38].map((x) => ring(matte('#fdfdf6'), 0.2, 0.08, { at: [x, 0.35, 1.56] })),
        tube(
          matte('#fdfdf6'),
          [
            [-0.62, -0.12, 1.48],
            [-0.25, -0.42, 1.56],
            [0.25, -0.42, 1.56],
            [0.62, -0.12, 1.48],
          ],
          0.1,
        ),
      ],
      { turn: [0, -8, -6] },
    ),
  // The arc of 235 is turned by -105 and so ends at 130 degrees. The arrowhead is placed there:
  // its centre is about 129 degrees round and 1.55 from the origin, which is the ring's radius.
  rewind: () =>
    group(
      [
        clock('#2f8bff', 10, { size: 1.05 }),
        ring(gloss('#ffd23f'), 1.55, 0.24, { arc: 235, turn: [0, 0, -105] }),
        slab(
          gloss('#ffd23f'),
          [
            [-0.7, 0.45],
            [0.7, 0.45],
            [0, -0.6],
          ],
          0.5,
          { at: [-0.98, 1.2, 0], turn: [0, 0, -52], edgeRadius: 0.2 },
        ),
      ],
      { turn: [0, 10, 6] },
    ),
  // Shaft and head share the turn of -60, and the head at 1.5, 0.87 is on the same line through
  // the heart's centre, 30 degrees above the horizontal. The head's outline is cut from the shared
  // arrow: slice(3, 6) takes the points at indexes 3, 4 and 5, so it depends on the order of that
  // outline. At z -0.1 the arrow runs through the heart, with its middle hidden.
  cupid: () =>
    group([
      heart(gloss('#35c96a'), { size: 1.35, turn: [0, -8, -8] }),
      plus('#ffffff', { at: [0, 0.1, 0.62], size: 0.5, turn: [0, 0, -8] }),
      post(matte('#fdfdf6'), 0.24, 0.24, 4, {
        at: [-1.75, -1, -0.1],
        turn: [0, 0, -60],
        edgeRadius: 0.1,
      }),
      slab(gloss('#ffd23f'), outlines.arrow.slice(3, 6), 0.4, {
        at: [1.5, 0.87, -0.1],
        turn: [0, 0, -60],
        size: 0.95,
      }),
    ]),
};
