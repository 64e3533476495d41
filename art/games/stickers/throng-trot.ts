/*
 * Builds small scenes from props, heads and plain solids, one for each key of the exported table.
 * An entry is a function, so nothing is modelled until a caller runs it, and a second run makes a
 * new group. Parts are placed relative to each other in an inner list, and an outer group may then
 * turn or move the whole. Nearer parts have a larger z.
 */
import { headOf } from '../../figure/figure.ts';
import { helicopter } from '../../props/aircraft.ts';
import { bananaSkin } from '../../props/bananaSkin.ts';
import { boulder } from '../../props/boulder.ts';
import { hand } from '../../props/hand.ts';
import { heart, star, starOutline } from '../../props/shapes.ts';
import { car, flag } from '../../props/things.ts';
import { cannon } from '../../props/tools.ts';
import { crowdRunner, VIOLET } from '../../props/crowdRunner.ts';
import { face, type Mood } from '../../studio/face.ts';
import { type Colour, felt, gloss, gold, matte, metal } from '../../studio/paint.ts';
import { ball, box, group, post, ring, slab, tube, type Placement } from '../../studio/solids.ts';
import type { Stickers } from '../Stickers.ts';

/**
 * The colour default is evaluated on each call that omits it. A caller that wants another paint
 * must pass a placement first, as the legion does with gold.
 */
const head = (mood: Mood, where: Placement = {}, colour: Colour = gloss(VIOLET)) =>
  group([headOf({ colour, wears: 'bandana', wearsColour: '#ffd21f', face: { mood } })], where);

export const stickers: Stickers = {
  banana: () =>
    group([
      crowdRunner('dizzy', 'fall', { at: [-1.3, -0.7, 0], turn: [0, 20, -62], size: 0.95 }),
      bananaSkin({ at: [0.2, -1.7, 0.6], turn: [0, 20, 8], size: 1.25 }),
    ]),
  // Index i pairs each position with a mood, so the two lists should stay the same length; a
  // fourth position would fall back to 'glad'. The heads land at x -1.1, -0.2 and 0.7.
  reinforce: () =>
    group(
      [
        car('#ffc21f', 'van', { size: [1.1, 1.1, 1.1] }),
        ...[-1, -0.1, 0.8].map((x, i) =>
          head((['laugh', 'glad', 'happy'] as const)[i] ?? 'glad', { at: [x - 0.1, 2.85, 0], size: 0.44 }),
        ),
        box(matte('#3a3454'), 3.3, 0.2, 0.2, { at: [0, 1.05, 0.8], edgeRadius: 0.08 }),
      ],
      { at: [0, -1.6, 0], turn: [10, -26, 6] },
    ),
  blade: () =>
    group(
      [
        slab(metal('#d5deee'), starOutline(14, 0.8), 0.4, { size: 1.9, edgeRadius: 0.12 }),
        ...[0.25, -0.25].map((z) =>
          post(gloss('#ff3d4f'), 0.75, 0.75, 0.2, {
            at: [0, 0, z - 0.1],
            turn: [90, 0, 0],
            edgeRadius: 0.08,
          }),
        ),
        ball(gold(), 0.3, { at: [0, 0, 0.4] }),
      ],
      { turn: [0, -34, 12] },
    ),
  cannon: () =>
    group(
      [
        cannon('#4a3f86', { at: [-0.4, -0.35, 0], size: 1.3 }),
        ball(gloss('#2b2440'), 0.62, { at: [1.65, 1.35, 0] }),
      ],
      { turn: [0, -16, 6] },
    ),
  boulder: () =>
    group([
      boulder('#9a93b8', { mood: 'laugh' }, { at: [0, 0.2, 0], turn: [0, 0, -20], size: 1.15 }),
      ...[-0.8, 0.75].map((x) =>
        ball(gloss(VIOLET), [0.36, 0.34, 0.62], { at: [x, -1.35, 0.95], turn: [-30, x * 20, 0] }),
      ),
    ]),
  stampede: () =>
    group(
      [
        headOf({
          colour: felt('#8a4a34'),
          ears: 'horns',
          innerEarColour: '#fff0d0',
          snout: 'cow',
          snoutColour: '#e8b08a',
          hair: 'tuft',
          hairColour: '#3a1d16',
          face: { mood: 'angry', eyes: 'white', mouth: 'none' },
        }),
        ring(gold(), 0.26, 0.09, { at: [0, -0.62, 1.2] }),
      ],
      { turn: [16, -16, -8] },
    ),
  giant: () =>
    group(
      [
        hand(felt('#ffcf8a'), matte('#3f8cff'), { at: [-0.8, 0.35, 0], turn: [0, 24, -76], size: 0.95 }),
        head('scared', { at: [1.35, -0.95, 0.7], size: 0.55 }),
        head('wow', { at: [0.35, -1.35, 0.9], size: 0.5 }),
      ],
      { turn: [0, 0, -12] },
    ),
  // The tube ends at x 0.15 and z 0.4, the same as the head below it, so moving the head means
  // moving that end as well.
  airlift: () =>
    group([
      helicopter('#3f8cff', { at: [0, 1.15, 0], turn: [0, -20, 6], size: 0.95 }),
      tube(
        matte('#fff4e2'),
        [
          [0.2, 0.2, 0.2],
          [0.15, -1, 0.4],
        ],
        0.1,
      ),
      head('laugh', { at: [0.15, -1.45, 0.4], size: 0.8, turn: [0, 0, 10] }),
    ]),
  // The posts stand at plus and minus 1.55, the radius of the half ring, so that they line up with
  // its two ends. Only the head with i 2, the lowest, comes forward to z 0.6 and overlaps its
  // neighbours.
  legion: () =>
    group(
      [
        ring(gold('#ffd02e'), 1.55, 0.36, { arc: 180, at: [0, -0.2, -0.4] }),
        ...[-1.55, 1.55].map((x) =>
          post(gold('#ffd02e'), 0.42, 0.36, 1.5, { at: [x, -1.6, -0.4], edgeRadius: 0.12 }),
        ),
        star(gloss('#ff4d5e'), { at: [0, 1.45, 0], size: 0.62 }),
        ...(
          [
            [-0.75, -0.8],
            [0.75, -0.8],
            [0, -1.05],
          ] as const
        ).map(([x, y], i) => head('proud', { at: [x, y, i === 2 ? 0.6 : 0], size: 0.66 }, gold('#ffc83d'))),
      ],
      { turn: [0, -10, -5] },
    ),
  cheer: () => {
    // The heart has a name because the same object goes both to face and into the result; a second
    // heart built in the list would not be the one face was given.
    const toy = group([heart(gloss('#ff6fa8'))]);
    // Returns a leg and a foot as an array for the caller to spread. For x -0.62 and y -1.25 the
    // leg runs from (-0.31, -0.55) to (-0.62, -1.05) and the ball sits at (-0.52, -1.25). The 0.1
    // shift is not mirrored, so both feet point the same way.
    const foot = (x: number, y: number) => [
      tube(
        '#ff6fa8',
        [
          [x * 0.5, -0.55, 0],
          [x, y + 0.2, 0.1],
        ],
        0.17,
      ),
      ball('#ffd21f', [0.34, 0.22, 0.3], { at: [x + 0.1, y, 0.15] }),
    ];
    return group(
      [
        toy,
        face(toy, { mood: 'laugh', eyesCentre: [0, 0.05], size: 0.8 }),
        ring(matte('#ffd21f'), 0.9, 0.14, { at: [0, 0.5, 0], turn: [84, 0, 0], size: [1, 0.5, 1] }),
        ...foot(-0.62, -1.25),
        ...foot(0.72, -1),
      ],
      { turn: [0, -14, -10] },
    );
  },
  recruit: () =>
    group([
      flag('#2f7bff', { at: [0.55, -1.3, -0.1], turn: [0, 0, -10], size: 1.35 }),
      head('glad', { at: [-0.35, -0.75, 0.5], turn: [0, 0, 8], size: 0.95 }),
    ]),
  crowd: () =>
    group([
      head('laugh', { at: [-0.95, 0.4, -0.3], size: 0.85, turn: [0, 0, 10] }),
      head('wow', { at: [0.95, 0.45, -0.3], size: 0.85, turn: [0, 0, -10] }),
      head('glad', { at: [0, -0.5, 0.5] }),
    ]),
};
