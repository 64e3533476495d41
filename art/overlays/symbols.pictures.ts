/*
 * Lists the small pictures of hearts, hype flames, slot symbols, gifts and chests that the
 * overlays show. Each entry pairs a name with a file, a size and a `draw` function, and the
 * objects are built only when `draw` runs. Most entries go through one helper with a common
 * camera, while the two chests have a camera of their own. The entries become one object at the
 * end, so a name that is used twice would silently keep only the later picture.
 */
import type { Object3D } from 'three';
import { headOf } from '../figure/figure.ts';
import { wings } from '../figure/tails.ts';
import { donut, fruit } from '../props/food.ts';
import { heart, roundCorners, star } from '../props/shapes.ts';
import { flame } from '../props/things.ts';
import { prizeChest } from '../props/prizeChest.ts';
import { bell } from '../props/tools.ts';
import { crown, gem, rose } from '../props/treasures.ts';
import { face } from '../studio/face.ts';
import { gloss, gold } from '../studio/paint.ts';
import { ball, type Point2D, group, slab, tube } from '../studio/solids.ts';
import type { Picture, Pictures } from '../studio/shot.ts';

/**
 * `file` is relative to the art folder and must contain the subfolder and the extension. The
 * camera looks at the origin, so `make` should build its object around that point.
 */
const sticker = (name: string, file: string, make: () => Object3D): [string, Picture] => [
  name,
  {
    file: `src/overlays/art/${file}`,
    size: [256, 256],
    draw: () => ({ things: [make()], fill: 0.94, view: { from: [0, 0.8, 14], at: [0, 0, 0], lens: 14 } }),
  },
];

/**
 * The turn belongs to the group and not to the heart, so that the heart and its face tilt
 * together.
 */
const kawaiiHeart = (): Object3D => {
  const toy = heart(gloss('#ff8fb8'));
  return group([toy, face(toy, { mood: 'glad', eyesCentre: [0, 0.12], size: 0.85, cheeks: '#ff4f8a' })], {
    turn: [0, -10, -6],
  });
};

/**
 * The wings get a group of their own, which lowers and shrinks them without touching the heart.
 * The negative z puts them behind it.
 */
const wingedHeart = (): Object3D =>
  group([heart(gloss('#ff4f8f')), group([wings('angel', '#ffffff')], { at: [0, -1.05, -0.2], size: 0.95 })]);

/**
 * Ordered by level: level 1 is sleepy and level 5 laughs. A level outside the list falls back to
 * 'happy' in `hypeFlame`.
 */
const MOODS = ['sleepy', 'happy', 'glad', 'proud', 'laugh'] as const;

/** The mascot of the hype meter. With each level, it gets more flames and a better mood. */
const hypeFlame = (level: number): Object3D => {
  const fire = flame();
  // `x` sets both the offset and the lean, so a tongue always leans away from the middle: 0.2
  // gives -14 degrees, which is to the right, and -0.2 gives 14 degrees to the left.
  const tongue = (x: number, tall: number): Object3D =>
    flame({ at: [x, 0.03, -0.3], turn: [0, 0, -70 * x], size: [0.62, tall, 0.7] });
  // The order matters, because a level takes the first `level - 1` tongues. Level 1 has none,
  // level 3 has the two short outer ones, and level 5 adds the two tall ones near the middle.
  const behind = [tongue(0.2, 1.1), tongue(-0.2, 1.16), tongue(0.08, 1.36), tongue(-0.1, 1.46)];
  return group([
    fire,
    ...behind.slice(0, level - 1),
    face(fire, { eyesCentre: [0, 0.3], size: 0.5, mood: MOODS[level - 1] ?? 'happy', cheeks: false }),
  ]);
};

/** The ears are drawn separately, because the mane would hide those of a head. */
const lion = (): Object3D =>
  group([
    headOf({
      colour: '#ffc247',
      snout: 'bear',
      snoutColour: '#fff1d2',
      hair: 'mane',
      hairColour: '#b04a14',
      face: { mood: 'happy', eyesCentre: [0, 0.12] },
    }),
    ...[-1, 1].flatMap((side) => [
      ball('#ffc247', [0.36, 0.38, 0.2], { at: [side * 0.82, 0.92, 0.32] }),
      ball('#ff9d8a', [0.2, 0.22, 0.12], { at: [side * 0.82, 0.9, 0.46] }),
    ]),
  ]);

/** The lucky number 7, red with a golden rim. */
const seven = (): Object3D => {
  const rim: readonly Point2D[] = [
    [-1, 1.16],
    [1.02, 1.16],
    [1.02, 0.46],
    [0.28, -1.16],
    [-0.78, -1.16],
    [-0.16, 0.22],
    [-1, 0.22],
  ];
  // The same seven corners as `rim`, in the same order, with the outer edges 0.18 further in: the
  // top goes from 1.16 to 0.98 and the left side from -1 to -0.82. Change both outlines together
  // to keep the golden border even.
  const number: readonly Point2D[] = [
    [-0.82, 0.98],
    [0.84, 0.98],
    [0.84, 0.48],
    [0.16, -0.98],
    [-0.5, -0.98],
    [0.12, 0.4],
    [-0.82, 0.4],
  ];
  return group(
    [
      slab(gold(), roundCorners(rim, 0.2), 0.4, { edgeRadius: 0.16 }),
      slab(gloss('#ff2440'), roundCorners(number, 0.14), 0.3, { at: [0, 0, 0.2], edgeRadius: 0.14 }),
    ],
    { turn: [4, -14, 5] },
  );
};

const clover = (): Object3D => {
  // Each heart is first moved up by 0.9 and then turned by the group around it, so the four tips
  // meet in the middle. A turn on the heart itself would spin it in place. The leaves at 135 and
  // 225 degrees leave the gap through which the stalk goes down.
  const leaves = [45, 135, 225, 315].map((turn) =>
    group([heart(gloss('#35c94a'), { at: [0, 0.9, 0] })], { turn: [0, 0, turn] }),
  );
  const stalk = tube(
    '#2aa53d',
    [
      [0, 0, -0.2],
      [0, -1.2, 0],
      [0.3, -2.25, 0.1],
    ],
    0.15,
  );
  return group([...leaves, stalk], { turn: [0, -14, 8] });
};

/** A chest, closed or open. Both pictures have the same camera, because the page swaps them. */
const chestPicture = (name: string, open: boolean): [string, Picture] => [
  `chest-${name}`,
  {
    file: `src/overlays/art/props/chest_${name}.png`,
    size: [384, 384],
    // Only `open` differs between the two pictures, so a change of the turn or the view here
    // reaches both and they stay aligned.
    draw: () => ({
      things: [prizeChest(open, { turn: [0, -14, 0] })],
      view: { from: [0, 4.6, 14], at: [0, 1.26, 0], lens: 12.4 },
    }),
  },
];

/**
 * The hype levels have to match `MOODS` and the number of tongues in `hypeFlame`. A sixth level
 * would look like the fifth but with the fallback mood.
 */
export const pictures: Pictures = Object.fromEntries([
  sticker('red-heart', 'hearts/red.png', () => heart(gloss('#ff1f45'), { turn: [0, -16, -8] })),
  sticker('kawaii-heart', 'hearts/kawaii.png', kawaiiHeart),
  sticker('pink-heart', 'hearts/pink.png', () => heart(gloss('#ff6fb5'), { turn: [0, 14, 7] })),
  sticker('coral-heart', 'hearts/coral.png', () => heart(gloss('#ff7f5c'), { turn: [0, -14, -4] })),
  sticker('purple-heart', 'hearts/purple.png', () => heart(gloss('#a65cff'), { turn: [0, 16, 9] })),
  sticker('winged-heart', 'hearts/winged.png', wingedHeart),
  ...[1, 2, 3, 4, 5].map((level) => sticker(`hype-${level}`, `hype/lvl${level}.png`, () => hypeFlame(level))),
  sticker('crown', 'slots/crown.png', () => crown(undefined, undefined, { turn: [12, -14, 0] })),
  sticker('gem', 'slots/gem.png', () => gem(undefined, { turn: [6, -14, 8] })),
  sticker('cherry', 'slots/cherry.png', () => fruit('cherry', { turn: [0, -12, 10] })),
  sticker('bell', 'slots/bell.png', () => bell(gold(), { turn: [8, -10, 12] })),
  sticker('seven', 'slots/seven.png', seven),
  sticker('clover', 'slots/clover.png', clover),
  sticker('heart', 'slots/heart.png', () => heart(gloss('#ff4f8f'), { turn: [0, -14, -6] })),
  chestPicture('closed', false),
  chestPicture('open', true),
  sticker('gift-rose', 'gifts/rose.png', () => rose(undefined, { turn: [24, 0, -24] })),
  sticker('gift-lion', 'gifts/lion.png', lion),
  sticker('gift-doughnut', 'gifts/doughnut.png', () => donut(undefined, { turn: [52, -10, 12] })),
  sticker('star', 'slots/star.png', () => star(gloss('#ffdc14'), { turn: [0, -16, 10] })),
]);
