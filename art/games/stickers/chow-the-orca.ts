/*
 * Builds sticker models of sea creatures and things found at sea, each made when its entry in the
 * exported table is called. Some entries just pose an imported animal, while others shape a body
 * from balls and tubes. For a home-made body the solid is grouped first, then passed to face, and
 * then both are placed in one parent so that they move together. Overlap is decided by depth, with
 * larger z nearer the front, and the tentacles use this to pass behind or before another figure.
 */
import { nibbsTheShark, orca } from '../../props/orcaAndShark.ts';
import { fish } from '../../props/seaAnimals.ts';
import { bolt, star } from '../../props/shapes.ts';
import { tentacle } from '../../props/tentacle.ts';
import { whirlpool } from '../../props/weather.ts';
import { face } from '../../studio/face.ts';
import { gloss, gold, matte, metal, paint } from '../../studio/paint.ts';
import { ball, box, group, pill, post, ring, tube } from '../../studio/solids.ts';
import type { Stickers } from '../Stickers.ts';

export const stickers: Stickers = {
  // The four strands share the same sideways sway of 0.25, -0.2 and 0.12, and the index alternates
  // their colours, starting with violet. They begin at y -0.4, inside the bell, which reaches down
  // to -1.05, so the upper ends are hidden. The three widths taper each strand from 0.3 to 0.14.
  jelly: () => {
    const bell = group([
      ball(paint('#c77dff', { roughness: 0.1, lacquer: 1, glow: 0.15 }), [1.35, 1.05, 1.1]),
    ]);
    return group(
      [
        ...[-0.9, -0.3, 0.3, 0.9].map((x, i) =>
          tube(
            gloss(i % 2 ? '#ff9ae0' : '#a55cf0'),
            [
              [x, -0.4, 0],
              [x + 0.25, -1.1, 0],
              [x - 0.2, -1.7, 0],
              [x + 0.12, -2.2, 0],
            ],
            [0.3, 0.26, 0.14],
          ),
        ),
        bell,
        face(bell, { mood: 'sly', eyesCentre: [0, -0.05], size: 1.15 }),
      ],
      { turn: [0, -10, -14] },
    );
  },
  feast: () =>
    group([
      fish('#ffc21f', '#ff9a1f', { mood: 'happy' }, { at: [0.55, 0.35, 0.3], turn: [0, -16, 10], size: 1.3 }),
      fish(
        '#3fa8ff',
        '#2f6fe0',
        { mood: 'glad' },
        { at: [-1.35, -0.85, 0.2], turn: [0, -16, 10], size: 0.72 },
      ),
      fish(
        '#3fa8ff',
        '#2f6fe0',
        { mood: 'glad' },
        { at: [-0.1, -1.35, 0.6], turn: [0, -16, 10], size: 0.72 },
      ),
    ]),
  // The body has one width for each of its six points, growing from 0.12 at the tail to 0.62 at
  // the neck. The two lists should keep the same length.
  eel: () =>
    group([
      bolt(gloss('#ffe02e'), { at: [1.1, 0.95, -0.5], turn: [0, 0, -24], size: 1 }),
      tube(
        gloss('#2fb8a0'),
        [
          [-1.9, 1.1, -0.3],
          [-1.2, 1.5, -0.2],
          [-0.5, 0.9, 0],
          [-0.9, 0, 0],
          [-0.2, -0.8, 0.2],
          [0.8, -0.7, 0.4],
        ],
        [0.12, 0.35, 0.5, 0.55, 0.6, 0.62],
      ),
      (() => {
        // A function called on the spot lets the head be named within the list, because face needs
        // it as well as the group. The head's centre is close to the tube's last point, so the
        // ball covers the open end of the neck.
        const head = group([ball(gloss('#2fb8a0'), [0.85, 0.78, 0.8])]);
        return group([head, face(head, { mood: 'sly', eyes: 'big', size: 0.95 })], { at: [0.95, -0.6, 0.5] });
      })(),
    ]),
  // The half ring is turned by 180 so that it curves below the shaft. The two tips are at x -1.32
  // and 1.32, by the ends of an arc of radius 1.3, and lean by 14 in opposite directions.
  anchor: () =>
    group(
      [
        ring(metal('#aeb8d0'), 0.42, 0.18, { at: [0, 1.65, 0] }),
        pill(metal('#6f7a9a'), 0.28, 3, { at: [0, 0, 0] }),
        pill(gloss('#ff5a3c'), 0.24, 1.9, { at: [0, 0.9, 0], turn: [0, 0, 90] }),
        ring(metal('#6f7a9a'), 1.3, 0.27, { arc: 180, at: [0, -0.15, 0], turn: [0, 0, 180] }),
        ...[-1, 1].map((side) =>
          post(metal('#6f7a9a'), 0.5, 0.05, 0.75, {
            at: [side * 1.32, -0.35, 0],
            turn: [0, 0, side * -14],
            edgeRadius: 0.12,
          }),
        ),
      ],
      { turn: [0, -20, -24] },
    ),
  // The torpedo is four loose parts with absolute positions: body, white nose and two fins. The
  // fins are at x 0.4, which is 1.15 minus half the length of 1.5, and at 0.32 above and below the
  // axis. To move the torpedo, shift all four by the same amount.
  torpedo: () =>
    group(
      [
        ball(gloss('#ffcc1f'), [1.35, 0.82, 0.82], { at: [-0.45, 0.45, 0] }),
        post(gloss('#ffcc1f'), 0.42, 0.36, 0.8, { at: [-0.5, 1, 0], edgeRadius: 0.14 }),
        tube(
          metal(),
          [
            [-0.4, 1.7, 0],
            [-0.4, 2.15, 0],
            [0.05, 2.2, 0],
          ],
          0.14,
        ),
        ...[-1, -0.2].map((x) => ball(gloss('#6fd8ff'), [0.26, 0.26, 0.14], { at: [x, 0.5, 0.76] })),
        pill(gloss('#ff3d4f'), 0.32, 1.5, { at: [1.15, -0.85, 0.4], turn: [0, 0, 90] }),
        ball('#ffffff', [0.3, 0.29, 0.29], { at: [1.72, -0.85, 0.4] }),
        ...[-1, 1].map((side) =>
          box('#ffffff', 0.42, 0.4, 0.14, {
            at: [0.4, -0.85 + side * 0.32, 0.4],
            turn: [0, 0, side * -24],
            edgeRadius: 0.06,
          }),
        ),
      ],
      { turn: [0, -14, -8] },
    ),
  // The call goes to the imported prop and not to this entry, because the key does not hide the
  // import, so there is no recursion.
  orca: () => orca({ eyes: 'white', brows: 'cross' }, 0.9, { turn: [-8, -28, 6], size: 1.2 }),
  // Depth makes the grip: the head is at z -0.5 behind the shark at 0.5, the side arms stay
  // between -0.5 and 0.3, and the last arm swings out to z 1.6 to cross in front. Flattening those
  // depths would let the arm cut through the shark. The inner flatMap gives two arms per side,
  // mirrored by the sign of x.
  kraken: () => {
    const RED = '#e0483f';
    const head = group([ball(gloss(RED), [1.3, 1.5, 1.1])]);
    return group([
      group(
        [
          head,
          face(head, {
            mood: 'angry',
            eyes: 'white',
            mouth: 'none',
            eyesCentre: [0, -0.2],
            size: 1.2,
            cheeks: false,
          }),
        ],
        {
          at: [0, 1.25, -0.5],
        },
      ),
      ...[-1, 1].flatMap((side) => [
        tentacle(
          RED,
          [
            [side * 0.7, 0.4, -0.4],
            [side * 1.7, 0, -0.2],
            [side * 2.3, 0.7, 0],
            [side * 1.95, 1.35, 0],
          ],
          0.4,
        ),
        tentacle(
          RED,
          [
            [side * 0.6, 0.1, -0.5],
            [side * 1.45, -0.9, -0.2],
            [side * 1.9, -1.9, 0.2],
            [side * 1.35, -2.2, 0.3],
          ],
          0.38,
        ),
      ]),
      nibbsTheShark({ mood: 'dizzy', mouth: 'none' }, { at: [0, -1.05, 0.5], turn: [8, -10, 4], size: 0.82 }),
      tentacle(
        RED,
        [
          [-1.5, -0.9, 0.2],
          [-0.9, -1.5, 1.3],
          [0.2, -1.75, 1.6],
          [1.1, -1.3, 1.2],
          [1.5, -0.7, 0.5],
        ],
        0.36,
      ),
    ]);
  },
  // The tentacle comes forward to z 1.3 under the middle of the shark and returns to 0.6 at the
  // tip, so it seems to curl round the front.
  bitefree: () =>
    group([
      tentacle(
        '#e0483f',
        [
          [-2, -1.7, 0.2],
          [-0.9, -1.6, 0.8],
          [0.3, -1.25, 1.3],
          [1.4, -1.4, 0.9],
          [1.9, -0.5, 0.6],
          [1.5, -0.1, 0.6],
        ],
        0.46,
      ),
      nibbsTheShark(
        { mood: 'angry', mouth: 'none', eyes: 'white' },
        { at: [0, 0.35, 0], turn: [12, -14, 8], size: 1.1 },
      ),
    ]),
  // The whirlpool is set back to z -1.3 so that it works as a backdrop and does not swallow the
  // shark.
  frenzy: () =>
    group([
      whirlpool('#2f9bff', '#9be8ff', { size: 1.3, at: [0, 0, -1.3] }),
      nibbsTheShark({ eyes: 'hearts' }, { at: [0, 0, 0], turn: [0, -20, 18], size: 0.95 }),
      star(gold(), { at: [1.45, 1.2, 0.5], size: 0.5 }),
    ]),
  krill: () => {
    // The tail fan is three flat balls around one point, turned by 28, 62 and 96. The feelers
    // spread by index: the first ends at y 0.8 and the second at 0.3. The body tube thickens from
    // 0.16 at the tail to 0.46 where the head joins.
    const shrimp = group([
      ...[-34, 0, 34].map((turn) =>
        ball('#ffb8a0', [0.42, 0.16, 0.12], { at: [-1.2, -0.5, 0], turn: [0, 0, turn + 62] }),
      ),
      ...[0, 1].map((i) =>
        tube(
          '#ffb8a0',
          [
            [0.8, 0.45, 0.2],
            [1.3, 0.95 - i * 0.3, 0.2],
            [1.75, 0.8 - i * 0.5, 0.2],
          ],
          0.1,
        ),
      ),
      tube(
        gloss('#ff8a7a'),
        [
          [-0.95, -0.2, 0],
          [-0.55, 0.5, 0],
          [0.2, 0.6, 0],
          [0.7, 0.1, 0],
        ],
        [0.16, 0.36, 0.44, 0.46],
      ),
      ...[-0.35, 0.05, 0.42].map((x) =>
        pill('#ffb8a0', 0.09, 0.5, { at: [x, -0.02, 0.1], turn: [0, 0, -14] }),
      ),
    ]);
    // The head is kept out of the shrimp group so that face is given the round ball alone, without
    // the feelers and tail. Both groups then share the outer scale of 1.6.
    const head = group([ball(gloss('#ff8a7a'), 0.52)]);
    return group(
      [shrimp, group([head, face(head, { mood: 'happy', size: 0.58 })], { at: [0.72, 0.05, 0.2] })],
      { turn: [0, -8, 18], size: 1.6 },
    );
  },
  snack: () => {
    // The face is fitted to this group, which holds the body and the two tail lobes but not the
    // crust. The lobes mirror each other in y and in turn.
    const biscuit = group([
      ball(matte('#e8b06a'), [1.25, 0.85, 0.34]),
      ball(matte('#e8b06a'), [0.62, 0.4, 0.28], { at: [-1.3, 0.36, 0], turn: [0, 0, -38] }),
      ball(matte('#e8b06a'), [0.62, 0.4, 0.28], { at: [-1.3, -0.36, 0], turn: [0, 0, 38] }),
    ]);
    /** The edge of the cookie is darker. */
    const crust = group(
      [
        ball(matte('#a9652c'), [1.4, 1, 0.3]),
        ball(matte('#a9652c'), [0.74, 0.52, 0.25], { at: [-1.33, 0.38, 0], turn: [0, 0, -38] }),
        ball(matte('#a9652c'), [0.74, 0.52, 0.25], { at: [-1.33, -0.38, 0], turn: [0, 0, 38] }),
      ],
      { at: [0, 0, -0.12] },
    );
    // The pairs are x and y; depth is fixed at 0.3, near the biscuit's front of 0.34, so the chips
    // are half sunk yet visible. The last two are on the tail lobes.
    const chips = [
      [-0.55, 0.42],
      [-0.62, -0.3],
      [-0.15, -0.5],
      [0.75, 0.42],
      [-1.45, 0.42],
      [-1.4, -0.4],
    ] as const;
    // The third number is the radius and not a depth, unlike in the point lists elsewhere; the
    // crumbs all lie at z 0.
    const crumbs = [
      [1.75, -0.75, 0.24],
      [1.35, -1.15, 0.17],
      [1.95, -1.2, 0.13],
    ] as const;
    // The crust shows as a rim because it is 0.15 larger than the biscuit in width and height,
    // while its front ends at z 0.18, behind the biscuit's 0.34. The face is shifted to x 0.35,
    // away from the tail.
    return group(
      [
        crust,
        biscuit,
        ...chips.map(([x, y]) => ball(matte('#5a3018'), 0.13, { at: [x, y, 0.3] })),
        ...crumbs.map(([x, y, size]) => ball(matte('#c98a48'), size, { at: [x, y, 0] })),
        face(biscuit, { mood: 'happy', eyesCentre: [0.35, 0.05], size: 0.9 }),
      ],
      { turn: [0, -10, 20] },
    );
  },
  shark: () => nibbsTheShark({ eyes: 'big' }, { turn: [-6, -22, -8], size: 1.2 }),
};
