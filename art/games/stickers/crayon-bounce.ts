/*
 * Builds five small 3D models from coloured solids and ready-made props, one for each key of the
 * exported object. The entries are functions, so a model is put together when its key is called,
 * and the calls share no state. Parts get their own positions first; where an outer group has a
 * turn, it then tilts the finished model as one piece.
 */
import { headOf } from '../../figure/figure.ts';
import { crayon } from '../../props/crayon.ts';
import { orcaOrShark } from '../../props/orcaAndShark.ts';
import { drop } from '../../props/shapes.ts';
import { flame } from '../../props/things.ts';
import { face } from '../../studio/face.ts';
import { gloss, glow, matte } from '../../studio/paint.ts';
import { ball, box, group, pill, post, ring, tube } from '../../studio/solids.ts';
import type { Stickers } from '../Stickers.ts';

export const stickers: Stickers = {
  jetpack: () =>
    group(
      [
        ...[-0.5, 0.5].flatMap((x) => [
          crayon('#ff3b3b', { at: [x, -1, 0], size: [1.1, 0.95, 1.1] }),
          flame({ at: [x, -0.95, 0], turn: [0, 0, 180], size: [1.15, 1.4, 1] }),
        ]),
        box(matte('#2f9bff'), 2.05, 0.42, 1.15, { at: [0, 0.15, 0], edgeRadius: 0.16 }),
      ],
      { turn: [6, -14, -18] },
    ),
  // The two rings share a centre and differ in radius, 1.5 and 2. Their turn of -25 is half of the
  // 50 degree arc, so change both numbers together.
  monster_drop: () =>
    group([
      headOf({
        colour: '#ffcfa8',
        hair: 'bob',
        hairColour: '#ffd21f',
        face: { eyes: 'wide', mouth: 'laugh', brows: 'cross', size: 1.1, cheeks: '#ff6a5a' },
      }),
      ...[0, 1].map((i) =>
        ring(gloss('#ff3b4d'), 1.5 + i * 0.5, 0.17, { at: [0.1, -0.3, 0.3], arc: 50, turn: [0, 0, -25] }),
      ),
    ]),
  // Multiplying just the x values by `side` mirrors one tube into a pair. The three radii belong
  // to the three points, so the tubes thin out towards their ends.
  down_draft: () =>
    group([
      orcaOrShark(
        {
          colour: gloss('#3f8fe8'),
          bellyColour: '#ffffff',
          face: { eyes: 'white', brows: 'cross' },
          mouthOpening: 0.9,
        },
        { at: [0, 0.45, 0], turn: [-16, -24, 8], size: 1.05 },
      ),
      ball(gloss('#7fdcff'), [1.7, 0.5, 0.9], { at: [0, -0.95, 0.6] }),
      ...[-1, 1].map((side) =>
        tube(
          gloss('#7fdcff'),
          [
            [side * 1.1, -0.9, 0.7],
            [side * 1.75, -0.3, 0.7],
            [side * 2.1, -0.5, 0.7],
          ],
          [0.36, 0.28, 0.14],
        ),
      ),
    ]),
  // A pill is placed by its middle, so taking off half its length lines up the tops: length 2.1
  // puts the middle at -0.3, and 3.2 puts it at -0.85. The ball follows the lower end at 0.9 -
  // length, here -1.2 and -2.3.
  soggy_ink: () =>
    group([
      box(matte('#fffdf4'), 3, 2.5, 0.34, { at: [0, 0.4, -0.2], turn: [0, 0, -5], edgeRadius: 0.15 }),
      ...(
        [
          ['#ff4d5e', 2.1],
          ['#ffc83d', 3],
          ['#3fb950', 2.4],
          ['#8a5cf0', 3.2],
        ] as const
      ).flatMap(([colour, length], i) => [
        pill(gloss(colour), 0.27, length, { at: [-1 + i * 0.66, 0.75 - length / 2, 0.15] }),
        ball(gloss(colour), 0.36, { at: [-1 + i * 0.66, 0.9 - length, 0.2] }),
      ]),
      drop(undefined, { at: [0.35, 1.25, 0.6], size: 1.05 }),
    ]),
  eraser: () => {
    // Held in a variable because the same object goes into the list and into face().
    const toy = group([ball(glow('#ff8a1f', 0.15), [1.15, 1.15, 0.8])]);
    // Each post sits 1 unit out inside its own group, so turning that group swings it round the
    // centre, in steps of about 32.7 degrees.
    return group(
      [
        ...Array.from({ length: 11 }, (_, i) =>
          group([post(glow('#ffc21f', 0.2), 0.4, 0.06, 0.95, { at: [0, 1, 0], edgeRadius: 0.1 })], {
            turn: [0, 0, (i * 360) / 11],
          }),
        ),
        toy,
        face(toy, { mood: 'angry', size: 1.25, eyeSize: 1.1, cheeks: '#ff4a1f' }),
      ],
      { turn: [0, -10, 6] },
    );
  },
};
