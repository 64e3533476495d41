/*
 * Models the launcher's icons in 3D and lists them in one table, where an icon's name is both its
 * key and its file name. Each entry holds a function that builds the model, and the table runs it
 * only when the picture is drawn, so loading the module builds no models. The models sit around
 * the origin, because every view looks at that point. The side from which an icon is seen is
 * chosen in the table, not where the model is built.
 */
import type { Object3D } from 'three';
import { hat } from '../figure/hats.ts';
import { shopCoin } from '../props/money.ts';
import { arrow, roundCorners } from '../props/shapes.ts';
import { streakFlame } from '../props/streakFlame.ts';
import { trophy } from '../props/treasures.ts';
import { gloss, lighter, matte, paint } from '../studio/paint.ts';
import type { Picture, Pictures } from '../studio/shot.ts';
import { ball, box, type Point2D, group, pill, post, ring, slab, tube } from '../studio/solids.ts';

/**
 * An icon of 18 to 40 pixels on a nearly black background. So it has few parts, bright colours and nothing
 * thin.
 */
const icon = (
  name: string,
  make: () => Object3D,
  from: readonly [number, number, number] = [3, 2.6, 14],
): [string, Picture] => [
  name,
  {
    file: `src/renderer/src/icons/pictures/${name}.png`,
    size: [128, 128],
    colours: 192,
    draw: () => ({ things: [make()], fill: 0.98, view: { from, at: [0, 0, 0], lens: 16 } }),
  },
];

/**
 * Made once and shared by several icons, so a change here shows in all of them.
 */
const WHITE = paint('#ffffff');

/**
 * The parts overlap so that no gap shows: the roof starts at 0.45 - 0.1 = 0.35, just below the
 * wall's top at -0.45 + 0.85 = 0.4. The door is centred on the wall's front face at z 0.7, so half
 * of its 0.2 depth stands out.
 */
function home() {
  return group([
    box(paint('#ffe9c9'), 2.1, 1.7, 1.4, { at: [0, -0.45, 0], edgeRadius: 0.2 }),
    slab(
      paint('#ff5364'),
      roundCorners(
        [
          [-1.75, -0.1],
          [0, 1.35],
          [1.75, -0.1],
        ],
        0.25,
      ),
      1.9,
      { at: [0, 0.45, 0], edgeRadius: 0.28 },
    ),
    box(paint('#7a3ff2'), 0.72, 1.05, 0.2, { at: [0, -0.75, 0.7], edgeRadius: 0.09 }),
  ]);
}

function games() {
  // The points go once round the outline in order, and each has a partner with the opposite x.
  // Move both points of a pair, or the controller becomes lopsided.
  const shape: Point2D[] = [
    [-1.1, 0.75],
    [1.1, 0.75],
    [1.75, 0.2],
    [1.85, -0.85],
    [1.3, -1],
    [0.75, -0.35],
    [-0.75, -0.35],
    [-1.3, -1],
    [-1.85, -0.85],
    [-1.75, 0.2],
  ];
  // The two white bars cross at the same centre to form a plus sign, so they have to be moved
  // together.
  return group([
    slab(paint('#8a5cff'), shape, 0.9, { edgeRadius: 0.4, smooth: true }),
    box(WHITE, 0.78, 0.26, 0.24, { at: [-0.85, 0.2, 0.45], edgeRadius: 0.1 }),
    box(WHITE, 0.26, 0.78, 0.24, { at: [-0.85, 0.2, 0.45], edgeRadius: 0.1 }),
    ball(gloss('#ffd21f'), 0.24, { at: [0.62, 0.08, 0.45] }),
    ball(gloss('#ff4d7b'), 0.24, { at: [1.12, 0.36, 0.45] }),
  ]);
}

function library() {
  // The book stands on its group's origin, because the box is centred at half its height. The tilt
  // therefore turns it around its foot and not around its middle. The pale band is 0.02 wider and
  // deeper than the cover, so it stands out by 0.01 on each side instead of sharing a surface with
  // it.
  const book = (colour: string, x: number, height: number, tilt: number) =>
    group(
      [
        box(paint(colour), 0.72, height, 1.2, { at: [0, height / 2, 0], edgeRadius: 0.14 }),
        box(paint(lighter(colour, 0.55)), 0.74, 0.24, 1.22, { at: [0, height * 0.74, 0], edgeRadius: 0.05 }),
      ],
      { at: [x, 0, 0], turn: [0, 0, tilt] },
    );
  // Only the last book is tilted. A positive turn around z leans it to the left, against its
  // neighbour.
  return group([
    book('#ff5364', -0.85, 2.2, 0),
    book('#ffc21f', -0.06, 1.85, 0),
    book('#2fb9ff', 0.98, 2.15, 14),
  ]);
}

/**
 * The body reaches from x -1.4 to 0.7 and the triangle starts at 0.62, so its tip is sunk into the
 * body and the two look joined.
 */
function camera() {
  return group([
    box(paint('#ff4d6d'), 2.1, 1.55, 1.1, { at: [-0.35, 0, 0], edgeRadius: 0.35 }),
    slab(
      paint('#ff7d92'),
      roundCorners(
        [
          [0.62, 0],
          [1.65, 0.72],
          [1.65, -0.72],
        ],
        0.14,
      ),
      0.9,
      { edgeRadius: 0.2 },
    ),
    ring(WHITE, 0.44, 0.14, { at: [-0.42, 0, 0.56] }),
    ball(gloss('#3a2a6d'), [0.4, 0.4, 0.2], { at: [-0.42, 0, 0.52] }),
  ]);
}

function chart() {
  // Subtracting 1.2 after halving the height puts the foot of each bar at -1.2, whatever its
  // height. A bar of 2.5 has its centre at 0.05 and its top at 1.3.
  const bar = (colour: string, x: number, height: number) =>
    box(paint(colour), 0.74, height, 0.74, { at: [x, height / 2 - 1.2, 0], edgeRadius: 0.2 });
  return group([bar('#2fb9ff', -0.95, 1.1), bar('#ffc21f', 0, 1.75), bar('#5ed43f', 0.95, 2.5)]);
}

/**
 * The tube's points run down the left side, along the bottom and up the right side. That order
 * leaves the tray open at the top, where the arrow comes in.
 */
function downloads() {
  return group([
    arrow(paint('#5ed43f'), { at: [0, 0.42, 0], turn: [0, 0, 180], size: [1.15, 1, 1] }),
    tube(
      paint('#e8ecff'),
      [
        [-1.3, -0.45, 0],
        [-1.3, -1.15, 0],
        [-1.1, -1.25, 0],
        [1.1, -1.25, 0],
        [1.3, -1.15, 0],
        [1.3, -0.45, 0],
      ],
      0.24,
    ),
  ]);
}

/**
 * The posts are turned by -90 to lie along x. The horn begins at -0.75 and is 1.9 long, so it ends
 * at 1.15, where the pale disc at 1.1 closes its mouth. The outer group then tilts all parts as
 * one.
 */
function megaphone() {
  return group(
    [
      post(paint('#ff8a1f'), 0.42, 1.15, 1.9, {
        at: [-0.75, 0, 0],
        turn: [0, 0, -90],
        edgeRadius: 0.12,
      }),
      post(paint('#ffe3b8'), 1.0, 1.02, 0.12, { at: [1.1, 0, 0], turn: [0, 0, -90], edgeRadius: 0.05 }),
      post(WHITE, 0.5, 0.46, 0.6, { at: [-1.3, 0, 0], turn: [0, 0, -90], edgeRadius: 0.16 }),
      pill(WHITE, 0.22, 1.1, { at: [-0.55, -0.85, 0], turn: [0, 0, 14] }),
    ],
    { turn: [0, -28, 14] },
  );
}

function settings() {
  const steel = paint('#aab6e8', { lacquer: 0.7 });
  return group([
    ring(steel, 0.82, 0.4),
    ...Array.from({ length: 8 }, (_, i) => {
      // Eight teeth at steps of 45 degrees. The position needs radians and the turn needs degrees,
      // so the step is written twice and both must change with the number of teeth. Tooth 1 sits
      // at about (0.88, 0.88), turned by 45.
      const angle = (i * Math.PI) / 4;
      return box(steel, 0.56, 0.56, 0.62, {
        at: [Math.cos(angle) * 1.24, Math.sin(angle) * 1.24, 0],
        turn: [0, 0, i * 45],
        edgeRadius: 0.15,
      });
    }),
    ring(paint('#6f7cc4'), 0.5, 0.12, { at: [0, 0, 0.2] }),
  ]);
}

function community() {
  // The hair is a ball slightly larger than the head, moved up by 0.24 and back by 0.1. Its front
  // ends at z 0.56 while the head reaches 0.62, which leaves the face free.
  const person = (shirt: string, hairColour: string, colour: string, x: number, z: number) =>
    group(
      [
        ball(paint(colour), 0.62, { at: [0, 0.62, 0] }),
        ball(paint(hairColour), [0.66, 0.5, 0.66], { at: [0, 0.86, -0.1] }),
        slab(
          paint(shirt),
          [
            [-0.95, -1.05],
            [0.95, -1.05],
            [0.82, -0.35],
            [0, -0.02],
            [-0.82, -0.35],
          ],
          0.8,
          { edgeRadius: 0.32, smooth: true },
        ),
      ],
      { at: [x, 0, z] },
    );
  // The two overlap as seen from the front, but the bodies are 0.8 deep and 0.9 apart in z, so
  // they don't cut into each other.
  return group([
    person('#2fb9ff', '#4a2a1c', '#ffcfa8', 0.72, -0.5),
    person('#ff4d7b', '#ffb52e', '#ffdcbf', -0.62, 0.4),
  ]);
}

function ticket() {
  // The points at x 1.38 and -1.38 make the notches in the short sides. The corners are rounded
  // after that, so the notches become soft too.
  const shape = roundCorners(
    [
      [-1.7, 0.95],
      [1.7, 0.95],
      [1.7, 0.4],
      [1.38, 0],
      [1.7, -0.4],
      [1.7, -0.95],
      [-1.7, -0.95],
      [-1.7, -0.4],
      [-1.38, 0],
      [-1.7, 0.4],
    ],
    0.13,
  );
  return group(
    [
      slab(paint('#ff5d8f'), shape, 0.5, { edgeRadius: 0.14 }),
      ...[-0.55, 0, 0.55].map((y) => ball(WHITE, 0.12, { at: [0.72, y, 0.24] })),
      slab(
        gloss('#ffe14d'),
        Array.from({ length: 10 }, (_, i): Point2D => {
          // Even points are the star's tips and odd ones its inner corners. Sine gives x and
          // cosine gives y, so the first point is (0, 0.58) and the star stands upright. Point 1
          // is at about (0.19, 0.26).
          const radius = i % 2 ? 0.32 : 0.58;
          return [Math.sin((i * Math.PI) / 5) * radius, Math.cos((i * Math.PI) / 5) * radius];
        }),
        0.4,
        { at: [-0.42, 0, 0.24], edgeRadius: 0.15 },
      ),
    ],
    { turn: [0, 0, 16] },
  );
}

function themes() {
  const shape: Point2D[] = [
    [-1.5, 0.1],
    [-1.1, 0.95],
    [0, 1.3],
    [1.15, 0.95],
    [1.55, 0.1],
    [1.15, -0.4],
    [0.5, -0.45],
    [0.4, -0.95],
    [-0.1, -1.25],
    [-1, -0.95],
  ];
  const dabs = ['#ff4d6d', '#ffc21f', '#4fd04a', '#2fb9ff'];
  return group([
    slab(paint('#ffdcae'), shape, 0.5, { edgeRadius: 0.2, smooth: true }),
    ...dabs.map((colour, i) => {
      // In radians, from 2.9 at the left down to 0.44 at the right, so the four dabs follow the
      // palette's upper edge. A fifth colour would land at -0.38, below the others on the right.
      const angle = 2.9 - i * 0.82;
      return ball(gloss(colour), [0.33, 0.33, 0.22], {
        at: [Math.cos(angle) * 0.95, 0.12 + Math.sin(angle) * 0.72, 0.25],
      });
    }),
  ]);
}

function shop() {
  // Five strips, each 0.66 wide and 0.66 from the next, so they touch. Their centres run from
  // -1.32 to 1.32, which makes the awning 3.3 wide and lets it stick out by 0.2 on both sides of
  // the 2.9 wall. Both ends are red because even strips are red.
  const awning = Array.from({ length: 5 }, (_, i) =>
    group(
      [
        box(paint(i % 2 ? '#ffffff' : '#ff4d6d'), 0.66, 0.75, 0.9, {
          at: [0, 0.2, 0],
          edgeRadius: 0.1,
          turn: [-24, 0, 0],
        }),
        ball(paint(i % 2 ? '#ffffff' : '#ff4d6d'), [0.33, 0.3, 0.28], { at: [0, -0.18, 0.42] }),
      ],
      { at: [(i - 2) * 0.66, 0.75, 0.45] },
    ),
  );
  return group([
    box(paint('#ffe9c9'), 2.9, 2, 1.1, { at: [0, -0.25, 0], edgeRadius: 0.16 }),
    ...awning,
    box(paint('#7a3ff2'), 0.75, 1.15, 0.2, { at: [0.72, -0.62, 0.52], edgeRadius: 0.08 }),
    box(gloss('#6fdcff'), 1.1, 0.8, 0.2, { at: [-0.55, -0.45, 0.52], edgeRadius: 0.08 }),
  ]);
}

/**
 * A name used twice would silently keep just the later picture. Builders that need arguments are
 * wrapped in a function, since the icon calls its builder with none.
 */
export const pictures: Pictures = Object.fromEntries([
  icon('home', home),
  icon('games', games, [0, 1.5, 14]),
  icon('library', library),
  icon('camera', camera, [-2.5, 2, 14]),
  icon('chart', chart),
  icon('downloads', downloads, [0, 1, 14]),
  icon('megaphone', megaphone, [0, 1, 14]),
  icon('settings', settings, [2.5, 2, 14]),
  icon('community', community, [0, 1, 14]),
  icon('academic', () => hat('graduate', matte('#6a5cff'), '#ffc21f'), [0, 6.5, 13]),
  icon('token', () => shopCoin({ turn: [4, -20, 0] }), [0, 1, 14]),
  icon('ticket', ticket, [0, 0.6, 14]),
  icon('streak', streakFlame, [0, 0.5, 14]),
  icon('trophy', () => trophy(), [0, 1.4, 14]),
  icon('themes', themes, [0, -1, 14]),
  icon('shop', shop, [0, 1.6, 14]),
]);
