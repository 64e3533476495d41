/*
 * Lays an open book on a table, seen from above, and stages three entries in it. `written` fills
 * the left page and as many rows of the right page as a shot wants, and `drawAction` puts its
 * heart, signature or seal on the space left free there. Writing and flat ornaments are built
 * upright and then turned by about 90 degrees to lie on the paper.
 */
import { blotInInkwell } from '../../props/blot.ts';
import { quill } from '../../props/quill.ts';
import { heart, star } from '../../props/shapes.ts';
import type { Face } from '../../studio/face.ts';
import { gloss, gold, matte, paint } from '../../studio/paint.ts';
import { ball, box, group, type Point, post, ring, tube } from '../../studio/solids.ts';
import { candle, handwriting } from '../covers/inkwell.ts';
import { fromTop, type GameScreenshotScenes } from '../GameScreenshotScenes.ts';

/**
 * Both pages take their colours from this list in turn, but the right page starts two further on,
 * so the two names in one row differ in colour.
 */
const INKS = ['#7a3ab8', '#c9304a', '#2b4a9a', '#c98a1f', '#2f8a5a'];
/** A viewer's name in the open book. Viewers who send a gift are written into the book. */
const line = (x: number, row: number, colour: string, width = 3.2) =>
  group([handwriting([0, 0, 0], width, colour, row * 2 + x)], {
    at: [x, 0.46, -3.4 + row * 1.25],
    turn: [-90, 0, 0],
    size: 1.25,
  });
/**
 * `rows` counts for the right page alone, from the top. With 3, its last name lies at z -0.9 and
 * the lower half stays free. With 0 the page is blank. The left page has six names each time, in
 * widths of 3, 2.6 and 2.2.
 */
const written = (rows: number) => [
  ...[0, 1, 2, 3, 4, 5].map((row) => line(-2.9, row, INKS[row % 5] ?? '', 3 - (row % 3) * 0.4)),
  ...Array.from({ length: rows }, (_, row) =>
    line(2.9, row, INKS[(row + 2) % 5] ?? '', 2.8 - (row % 2) * 0.4),
  ),
];
/** A name in thick ink, with a curved line below it. */
const signature = (colour: string) =>
  tube(
    paint(gold(colour), { glow: 0.4 }),
    [
      ...[1.5, -0.3, 0.9, -0.25, 0.8, -0.3, 1.3, -0.25, 0.7, -0.2].map((y, i): Point => [
        i * 0.46 - 2.1,
        y,
        0,
      ]),
      [2.3, -0.75, 0],
      [0.4, -0.85, 0],
      [-1.7, -0.95, 0],
    ],
    0.17,
  );
/**
 * The three arms are the same in each shot: one reaches right towards the quill, two reach left.
 * The turn of -26 degrees tips the body back and lifts its face towards the camera above.
 */
const octopus = (at: Point, faceTraits: Face) =>
  blotInInkwell(
    faceTraits,
    [
      [
        [0.7, -0.1, 0.5],
        [1.6, 0.3, 1],
        [2.4, 0, 1.4],
      ],
      [
        [-0.8, -0.1, 0.3],
        [-1.6, 0.4, 0.6],
        [-1.9, 1.1, 0.6],
      ],
      [
        [-0.6, -0.2, 0.7],
        [-1.4, -0.5, 1.3],
        [-2, -0.3, 1.5],
      ],
    ],
    { at, turn: [-26, 0, 0], size: 0.95 },
  );

/**
 * The count goes up by one from shot to shot, 318, 319, 320. So `hurts` and `strongest` are gains
 * here, and both set `isGood`.
 */
export const shots: GameScreenshotScenes = {
  view: fromTop(15, [0, 0, -1.4]),
  // The pages are 5.9 wide with their middles at 3 and -3, which leaves a narrow fold between
  // them. Their slopes are mirrored, so the inner edges lie higher than the outer ones.
  drawPlace: () => ({
    sky: ['#3f0a1f', '#7a1f35', '#d9774a'],
    haze: { colour: '#3f0a1f', from: 80, to: 200, most: 0.2 },
    things: [
      group([box('#7a4a2c', 60, 1, 50, { at: [0, -0.9, 0] })]),
      group([
        box(gloss('#a8324a'), 13, 0.3, 10, { at: [0, -0.2, 0], edgeRadius: 0.14 }),
        ...[-1, 1].map((side) =>
          box(matte('#fff3d6'), 5.9, 0.5, 9.2, {
            at: [side * 3, 0.14, 0],
            turn: [0, 0, side * -1.5],
            edgeRadius: 0.16,
          }),
        ),
      ]),
      candle([-9.4, 0, -3.4], 1.5),
      group(
        [post(gloss('#2b2d6a'), 1.2, 0.9, 1.5), ball(gloss('#7a3ab8'), [0.8, 0.1, 0.8], { at: [0, 1.5, 0] })],
        { at: [9, -0.4, 2] },
      ),
    ],
  }),
  // The three sizes stretch the stroke: three times as tall and thick, but hardly wider, so it
  // stays readable as a small icon.
  drawCounterIcon: () => group([handwriting([0, 0, 0], 2, '#fff3d6', 2)], { size: [1.1, 3, 3] }),
  helps: {
    counterValue: 318,
    counterChange: 1,
    sticker: 'heart',
    drawHero: () => [
      ...written(3),
      octopus([-2.2, 1.3, 2.6], { mood: 'glad', lookDirection: [1, 0] }),
      quill('#ffffff', { at: [0.6, 1.9, 2.4], turn: [-20, 0, -24] }),
    ],
    drawAction: () => heart(gloss('#ff3b5c'), { at: [2.6, 0.9, 1.2], turn: [-70, 0, 8], size: 1.25 }),
  },
  hurts: {
    counterValue: 319,
    isGood: true,
    counterChange: 1,
    sticker: 'gold',
    drawHero: () => [
      ...written(0),
      octopus([-2.6, 1.3, 2.4], { mood: 'wow', lookDirection: [1, 0] }),
      quill('#ffd23f', { at: [0.6, 1.2, 1.6], turn: [-30, 0, -20], size: 1.15 }),
    ],
    // The layers go up in small steps: the plate ends at y 0.51 and the signature's middle is at
    // 0.66, so its tube of radius 0.17 just dips into the plate and doesn't float.
    drawAction: () => [
      box(gloss('#8f2444'), 5.2, 0.12, 3.6, { at: [3, 0.45, 0.2], edgeRadius: 0.05 }),
      group([signature('#ffc21f')], { at: [3, 0.66, 0.45], turn: [-90, 0, 0] }),
      ...(
        [
          [1.3, -2.6, 0.4],
          [4.9, -2.2, 0.5],
          [4.8, 2.9, 0.36],
          [3, -3.3, 0.3],
        ] as const
      ).map(([x, z, size]) => star(gold(), { at: [x, 0.6, z], turn: [-80, 0, x * 9], size })),
    ],
    bubbleTarget: [2.4, 0.8, -0.4],
  },
  strongest: {
    counterValue: 320,
    counterChange: 1,
    isGood: true,
    sticker: 'honour',
    drawHero: () => [...written(0), octopus([-2.6, 1.3, 2.4], { mood: 'laugh' })],
    // The disc is 0.4 high, so the ring at 0.42 and the heart at 0.5 lie on top of it. The angle
    // `x * 24` has opposite signs for the two ribbons and spreads them towards the near end.
    drawAction: () =>
      group(
        [
          post(gloss('#c9304a'), 1.9, 1.9, 0.4, { edgeRadius: 0.16 }),
          ring(gloss('#ff5f7a'), 1.35, 0.16, { at: [0, 0.42, 0], turn: [90, 0, 0] }),
          heart(gold(), { at: [0, 0.5, 0.1], turn: [-90, 0, 0], size: 0.95 }),
          ...[-0.6, 0.6].map((x) =>
            box(gold(), 0.7, 0.1, 2.6, { at: [x, 0.02, 2.2], turn: [0, x * 24, 0], edgeRadius: 0.04 }),
          ),
        ],
        { at: [2.9, 0.5, 0.4] },
      ),
  },
};
