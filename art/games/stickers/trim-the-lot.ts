/*
 * Puts together barber-shop scenes from heads, tools and loose hair. Locks of hair are tubes whose
 * radius shrinks almost to nothing at the tip, and light and dark tones of one base colour keep
 * neighbouring strands apart. Where a plain solid gets a face, the solid is built first, passed to
 * face, and then listed along with the result. Symmetrical parts come from mapping over -1 and 1,
 * so one change alters both sides.
 */
import { headOf } from '../../figure/figure.ts';
import { hair } from '../../figure/hair.ts';
import { wings } from '../../figure/tails.ts';
import { hairClippers } from '../../props/hairClippers.ts';
import { scissors } from '../../props/scissors.ts';
import { drop, heart, roundCorners, star, starOutline } from '../../props/shapes.ts';
import { bottle, trophy } from '../../props/treasures.ts';
import { face, type Mood } from '../../studio/face.ts';
import { darker, felt, gloss, glow, gold, lighter, matte, metal, striped } from '../../studio/paint.ts';
import { ball, box, group, pill, post, ring, slab, tube, type Placement } from '../../studio/solids.ts';
import { heroes } from '../heroes.ts';
import type { Stickers } from '../Stickers.ts';

/**
 * A colour string and not a paint, because lighter and darker work from it before felt is applied,
 * and hair takes it as it is.
 */
const HAIR = '#d0682a';
/**
 * A pointed lock of three strands, which grows upwards from the origin. It bends to the right, or to the left
 * if `way` is -1.
 */
const lock = (height: number, way = 1, where: Placement = {}) =>
  group(
    [-1, 0, 1].map((i) =>
      tube(
        felt(i ? (i > 0 ? darker(HAIR, 0.12) : HAIR) : lighter(HAIR, 0.2)),
        [
          [i * 0.24, 0, 0],
          [i * 0.36 - way * 0.14, height * 0.42, i ? 0 : 0.14],
          [i * 0.4 + way * 0.12, height * (0.78 - Math.abs(i) * 0.08), i ? 0 : 0.14],
          [i * 0.5 + way * 0.62, height * (1 - Math.abs(i) * 0.12), 0],
        ],
        [0.24, 0.32, 0.24, 0.03],
      ),
    ),
    where,
  );
/** A mop of hair: balls and locks around the origin. */
const mop = (radius: number, where: Placement = {}) =>
  group(
    [
      ball(felt(HAIR), radius),
      ...Array.from({ length: 12 }, (_, i) => {
        // Twelve balls stand 30 degrees apart. The count is even, so the two tones still alternate
        // where the circle closes.
        const angle = (i / 12) * Math.PI * 2;
        // Centres lie at 0.92 of the radius and the balls are 0.42 of it, so the edge bulges to
        // 1.34 times the core: about 1.27 for a radius of 0.95. The depth cycles through 0, 0.1
        // and 0.2 so that the balls do not lie in one plane.
        return ball(felt(i % 2 ? lighter(HAIR, 0.14) : darker(HAIR, 0.08)), radius * 0.42, {
          at: [Math.cos(angle) * radius * 0.92, Math.sin(angle) * radius * 0.92, 0.1 * (i % 3)],
        });
      }),
    ],
    where,
  );
/**
 * face follows the spread and replaces the hero's own face as a whole, so only the mood given here
 * is set.
 */
const bruno = (mood: Mood, where: Placement = {}) =>
  group([headOf({ ...heroes.bruno, face: { mood } })], where);
/**
 * Teeth are 0.45 apart and run from -1.35 to 1.35, inside the 3.2 back. Their upper ends reach
 * into the back, which hides the joins.
 */
const comb = (colour: string, where: Placement = {}) =>
  group(
    [
      box(gloss(colour), 3.2, 0.62, 0.4, { at: [0, 0.45, 0], edgeRadius: 0.18 }),
      ...[-1.35, -0.9, -0.45, 0, 0.45, 0.9, 1.35].map((x) =>
        pill(gloss(colour), 0.15, 1.35, { at: [x, -0.2, 0] }),
      ),
    ],
    where,
  );

export const stickers: Stickers = {
  // The head is given no hair of its own; the hair is a separate part, raised to y 1.05 and tilted
  // by 12 degrees, so that it appears to have lifted off. The wings sit between the two heights
  // and behind both.
  toupee: () =>
    group([
      group([headOf({ colour: '#ffcfa8', snout: 'button', face: { mood: 'wow' } })], { at: [0, -0.75, 0] }),
      group([wings('angel', '#ffffff')], { at: [0, 0, -0.5], size: 0.9 }),
      group([hair('bob', HAIR)], { at: [0, 1.05, 0.1], turn: [0, 0, 12], size: 0.9 }),
    ]),
  // Strands start 0.08 apart under the bow and fan out to 0.32. The middle one is longest, ending
  // at y -2 against -1.6 for the outer two, and each swings right and then left. A remainder of -1
  // is truthy, so i % 2 also picks the tone correctly for negative i.
  welcome: () =>
    group(
      [
        ...[-2, -1, 0, 1, 2].map((i) =>
          tube(
            felt(i % 2 ? HAIR : lighter(HAIR, 0.08)),
            [
              [i * 0.08, 1.1, 0],
              [i * 0.32, 0.2, 0.3 - Math.abs(i) * 0.15],
              [i * 0.3 + 0.25, -1, 0.3 - Math.abs(i) * 0.15],
              [i * 0.24 - 0.5, -2 + Math.abs(i) * 0.2, 0],
            ],
            [0.2, 0.32, 0.3, 0.05],
          ),
        ),
        ...[-1, 1].map((side) =>
          ball(gloss('#2fbf9b'), [0.72, 0.5, 0.34], {
            at: [side * 0.72, 1.2, 0.35],
            turn: [0, 0, side * 20],
          }),
        ),
        ball(gloss('#1f9f80'), 0.32, { at: [0, 1.15, 0.55] }),
      ],
      { turn: [0, 0, 10] },
    ),
  // The first argument is undefined so that a placement can follow while the paint is left to
  // heart.
  snip: () =>
    group([
      scissors('#2fbf9b', 22, { at: [-0.25, -0.1, 0], turn: [0, 0, -16], size: 0.9 }),
      heart(undefined, { at: [1.45, -0.45, 0.4], turn: [0, 0, -10], size: 0.72 }),
    ]),
  // The call below reaches the imported scissors, since an object key creates no name in scope.
  // The blades are at z 0.6 and the locks at -0.4, so the blades cross in front.
  scissors: () =>
    group([
      ...[-0.5, 0, 0.5].map((x, i) =>
        lock(2.5, i % 2 ? -1 : 1, { at: [x + 0.5, -1.6, -0.4], turn: [0, 0, -8] }),
      ),
      scissors('#ff4b5c', 20, { at: [-0.7, 0.05, 0.6], turn: [0, 0, -74], size: 1.2 }),
    ]),
  // The middle lock comes last in the list so that i 2 can bring it forward. For x -0.5 the turn
  // is 30 degrees, which leans left and matches the bend of -1; the opposite sign would make lean
  // and bend disagree.
  tonic: () =>
    group([
      ...[-0.5, 0.5, 0].map((x, i) =>
        lock(2, x < 0 ? -1 : 1, { at: [x * 0.4, 0.7, i === 2 ? 0.2 : 0], turn: [0, 0, x * -60] }),
      ),
      bottle('#3f9be8', { at: [0, -0.75, 0.2], size: [1.9, 1.55, 1.9] }),
    ]),
  // The white panel is centred at z 0.52 and is 0.3 deep, so its front is at 0.67. The eyes are
  // centred at 0.72 to stand out from it.
  mystery: () =>
    group(
      [
        box(gloss('#8a5cf0'), 1.7, 2.6, 1.2, { at: [0, -0.65, 0], edgeRadius: 0.45 }),
        box(gloss('#ffffff'), 1.3, 1.1, 0.3, { at: [0, -0.75, 0.52], edgeRadius: 0.14 }),
        ...[-0.28, 0.32].flatMap((x) => [ball('#2b2440', [0.14, 0.19, 0.1], { at: [x, -0.65, 0.72] })]),
        post(gloss('#ffd23f'), 0.4, 0.4, 0.5, { at: [0, 0.6, 0], edgeRadius: 0.1 }),
        pill(gloss('#ffd23f'), 0.2, 1.4, { at: [0.3, 1.3, 0], turn: [0, 0, 90] }),
        ball(gloss('#bfeaff'), 0.5, { at: [-0.75, 1.75, 0.1] }),
        ball(gloss('#e4f7ff'), 0.34, { at: [-1.35, 1.25, 0.1] }),
        ball(gloss('#ffb52e'), [0.3, 0.44, 0.3], { at: [1.15, 0.75, 0.1] }),
      ],
      { turn: [0, -14, 12] },
    ),
  // The box is turned by 32 degrees and the pins by -58. The pins are built upright, so the 90
  // degree difference lines them up with the long side of the box. The x offset of -y * 0.5 spaces
  // them across that direction: they land at (2.1, -0.47) and (1.9, -0.07).
  cat: () =>
    group([
      headOf({
        colour: felt('#4a4568'),
        head: 'wide',
        ears: 'cat',
        innerEarColour: '#ff9ab0',
        snout: 'cat',
        face: { mood: 'sly', eyes: 'white', cheeks: false },
      }),
      tube(
        gloss('#2fbf9b'),
        [
          [-1.5, -1.1, 0.4],
          [-1, -1.25, 0.9],
          [0, -1.05, 1.1],
          [1, -1.3, 0.9],
          [1.3, -0.85, 0.8],
        ],
        0.19,
      ),
      box(gloss('#ffffff'), 0.85, 0.72, 0.5, { at: [1.5, -0.6, 0.9], turn: [0, 0, 32], edgeRadius: 0.18 }),
      ...[-0.2, 0.2].map((y) =>
        pill(metal(), 0.1, 0.7, { at: [2 - y * 0.5, -0.27 + y, 0.9], turn: [0, 0, -58] }),
      ),
      ...[-0.6, 0.4].map((x) => ball(felt('#5a5578'), [0.4, 0.3, 0.4], { at: [x, -0.95, 1.15] })),
    ]),
  bigbuzz: () =>
    group([
      hairClippers({ at: [0, -0.45, 0.3], turn: [0, -10, -8], size: [1.75, 1.15, 1.4] }),
      ...[-1.2, -0.4, 0.4, 1.2].map((x, i) => lock(1.3, i % 2 ? 1 : -1, { at: [x, 0.85, -0.3], size: 0.85 })),
    ]),
  // The device is modelled lying along x and then turned 24 degrees as one group, which brings its
  // glowing tip to about (0.5, -0.19), aimed up at the fluff at (1.45, 0.75). The loose locks
  // repeat that 1.45, so they must move with the fluff.
  ray: () => {
    const fluff = group([mop(0.95)]);
    return group([
      group(
        [
          ball(gloss('#8a5cf0'), [1.05, 0.72, 0.7], { at: [-0.4, 0, 0] }),
          box(matte('#3a3454'), 0.6, 1.4, 0.6, { at: [-0.7, -1, 0], turn: [0, 0, -14], edgeRadius: 0.22 }),
          pill(gloss('#2fbf9b'), 0.26, 1.6, { at: [0.9, 0, 0], turn: [0, 0, 90] }),
          ...[0.55, 1.05].map((x, i) =>
            ring(gold(), 0.46 - i * 0.1, 0.13, { at: [x, 0, 0], turn: [0, 90, 0] }),
          ),
          ball(glow('#9dff5a', 0.6), 0.38, { at: [1.75, 0, 0] }),
        ],
        { at: [-1.1, -0.9, 0], turn: [0, 0, 24] },
      ),
      group([fluff, face(fluff, { mood: 'wow', size: 0.9 })], { at: [1.45, 0.75, 0.1] }),
      ...[-0.6, 0, 0.6].map((x) =>
        lock(1, x < 0 ? -1 : 1, { at: [1.45 + x, 1.45 - Math.abs(x) * 0.3, 0], turn: [0, 0, x * -40] }),
      ),
    ]);
  },
  // The teeth stand in a row on the metal bar at y 1.1. Each side yields two parts, a foot and an
  // arm, which flatMap joins into one flat list.
  bots: () => {
    const body = group([box(gloss('#2fbf9b'), 1.6, 2.1, 1.1, { edgeRadius: 0.45 })]);
    return group([
      group([
        body,
        face(body, { eyes: 'white', mouth: 'smile', cheeks: '#ff8a9a', size: 0.95, eyesCentre: [0, -0.1] }),
      ]),
      box(metal('#e6edf8'), 1.85, 0.45, 0.9, { at: [0, 1.1, 0], edgeRadius: 0.14 }),
      ...[-0.7, -0.35, 0, 0.35, 0.7].map((x) => pill(metal('#f2f6ff'), 0.13, 0.85, { at: [x, 1.5, 0] })),
      ...[-1, 1].flatMap((side) => [
        ball('#2b2440', [0.34, 0.24, 0.42], { at: [side * 0.45, -1.3, 0.2] }),
        tube(
          metal('#aab4cc'),
          [
            [side * 0.75, 0, 0],
            [side * 1.2, 0.1, 0.2],
            [side * 1.4, 0.55, 0.3],
          ],
          0.15,
        ),
      ]),
    ]);
  },
  // The layers run from the head at z 0, through the burst at 0.8, to the towel at 1.1, so the
  // burst shows between the two. The fringe is inside the towel's group, just past its half height
  // of 1.45, and turns with it.
  slap: () =>
    group([
      bruno('dizzy', { at: [-0.95, -0.55, 0], turn: [0, 16, 12], size: 1.05 }),
      slab(gloss('#ffd21f'), roundCorners(starOutline(9, 0.6), 0.1), 0.3, {
        at: [0.05, 0.05, 0.8],
        size: 0.95,
      }),
      group(
        [
          box(striped(felt('#ffffff'), '#3fa8ff', 'rows', 0.62), 1.5, 2.9, 0.34, { edgeRadius: 0.15 }),
          ...[-0.55, -0.2, 0.15, 0.5].map((x) => pill(felt('#ffffff'), 0.13, 0.6, { at: [x, -1.6, 0] })),
        ],
        { at: [1.1, 0.65, 1.1], turn: [0, -14, -46] },
      ),
      drop(gloss('#3cb4ff'), { at: [1.75, -1.05, 0.8], size: 0.6 }),
    ]),
  // Hair and skin colours are given after the spread so that they override the hero's. The side
  // heads are smaller and at z -0.2, the leader is at 0.3 and the comb at 1, which keeps the
  // overlaps in that order.
  squad: () =>
    group([
      comb('#ff4b5c', { at: [0.2, -1.35, 1], turn: [0, 0, 8], size: 1 }),
      ...[-1.1, 1.1].map((x, i) =>
        group(
          [
            headOf({
              ...heroes.bruno,
              hairColour: i ? '#e0602f' : '#ffd56b',
              colour: i ? '#a8714e' : '#ffd0aa',
              face: { mood: 'glad' },
            }),
          ],
          {
            at: [x, 0.15, -0.2],
            size: 0.82,
          },
        ),
      ),
      group([headOf({ ...heroes.bruno, face: { mood: 'proud' } })], { at: [0, 0.5, 0.3], size: 0.95 }),
    ]),
  // The white highlight must lie on the curve of the large ball. At (-0.45, 0.8) that surface is
  // at about z 1.08, so 1.06 leaves it half sunk; move or resize the ball and the highlight has to
  // follow.
  gum: () =>
    group([
      scissors('#2fbf9b', 34, { at: [0, -0.75, 0], turn: [0, 0, 8], size: 1.25 }),
      ball(gloss('#ff7ab8'), [1.1, 0.95, 0.8], { at: [-0.1, 0.4, 0.4] }),
      pill(gloss('#ff7ab8'), 0.24, 1.5, { at: [-0.85, -0.3, 0.4] }),
      pill(gloss('#ff7ab8'), 0.2, 1.1, { at: [0.75, -0.15, 0.5] }),
      ball('#ffffff', [0.28, 0.18, 0.1], { at: [-0.45, 0.8, 1.06], turn: [0, 0, 26] }),
    ]),
  // Four strands fall on each side from a parting near x 0. As i grows they go further out,
  // further back and end higher: the tip goes from (0.75, -1.95) for i 0 to (2.25, -1.11) for i 3.
  // That leaves a gap in the middle for the face.
  miracle: () => {
    const core = group([ball(felt(HAIR), [1.5, 1.6, 1.2])]);
    return group([
      core,
      face(core, { eyes: 'wide', mouth: 'none', size: 1.2, eyesCentre: [0, -0.1], cheeks: '#ff5f4a' }),
      ...[-1, 1].flatMap((side) =>
        [0, 1, 2, 3].map((i) =>
          tube(
            felt(i % 2 ? lighter(HAIR, 0.18) : darker(HAIR, 0.06)),
            [
              [side * 0.1, 1.75, 0.3],
              [side * (0.75 + i * 0.24), 1.15 - i * 0.1, 1.05 - i * 0.3],
              [side * (1.05 + i * 0.26), -0.4, 1.05 - i * 0.32],
              [side * (0.75 + i * 0.5), -1.95 + i * 0.28, 0.8 - i * 0.25],
            ],
            [0.26, 0.42, 0.44, 0.04],
          ),
        ),
      ),
      star(glow('#fff0a0', 0.4), { at: [0, 2.05, 0.4], size: 0.55 }),
    ]);
  },
  // The back box is 0.3 larger in width and height than the card and slightly behind it, which
  // leaves a border of 0.15 all round. Only the star with i 0 is gold, so the score reads as one
  // out of four.
  review: () => {
    const card = group([box(matte('#ffffff'), 3.5, 2.5, 0.4, { edgeRadius: 0.18 })]);
    return group(
      [
        box(gloss('#ff4b5c'), 3.8, 2.8, 0.3, { at: [0, 0, -0.12], edgeRadius: 0.14 }),
        card,
        face(card, { mood: 'sad', size: 1.1, eyesCentre: [0, 0.5], cheeks: false }),
        ...[-1.2, -0.4, 0.4, 1.2].map((x, i) =>
          star(i ? matte('#c4cad8') : gold(), { at: [x, -0.72, 0.32], size: 0.42 }),
        ),
      ],
      { turn: [0, -14, -6] },
    );
  },
  // The trophy is at z 0.8, in front of the enlarged head, so it stays visible where the two
  // overlap.
  giant: () =>
    group([
      bruno('proud', { at: [-0.65, 0.25, 0], size: 1.25 }),
      trophy(gold('#ffdf5a'), { at: [1.35, -0.95, 0.8], turn: [0, 0, -8], size: 1.15 }),
    ]),
};
