/*
 * Builds pictures for puzzle play, such as buttons, ghosts, letter tiles and chain links, each
 * from a function that runs when the icon is wanted. Most entries return a list, some a single
 * drawing, and lists may be nested, as with the letter tiles. Later shapes cover earlier ones, so
 * shadows and backs come first and faces and highlights last. Helpers cover the repeated parts:
 * one frames a ready-made letter as a button, another draws a tile of any size.
 */
import * as draw from './shapes.tsx';

/**
 * Takes the letter as a finished shape and slips it between the plate and the corner light, so the
 * letter is never hidden by the plate. Callers position the letter themselves on the plate, which
 * spans 2 to 22.
 */
const button = (fill: string, letter: draw.Shape) => [
  draw.box(2, 2, 20, 20, fill, 5),
  letter,
  draw.disc(18.5, 5.5, 1.8, draw.YELLOW),
];
/**
 * Each side is a straight run of `size - 3` plus two corners of 1.5, which adds up to `size`; the
 * return sides use `3 - size` to go backwards. Size 15 gives runs of 12 and a letter of 8.4 at the
 * middle. Sizes must stay above 3, or the runs vanish or turn round.
 */
const letterTile = (x: number, y: number, size: number) => [
  draw.outlinedPath(
    '#fff6dc',
    '#c9a45a',
    `M${x + 1.5} ${y}h${size - 3}q1.5 0 1.5 1.5v${size - 3}q0 1.5-1.5 1.5h${3 - size}q-1.5 0-1.5-1.5v${3 - size}q0-1.5 1.5-1.5Z`,
    1.2,
  ),
  draw.letterA(x + size / 2, y + size / 2, size * 0.56, draw.INK),
];
/**
 * The outline ends on a flat line at y 18. In `sprint` the white sole starts at 17.5 and is
 * painted over it, hiding the seam.
 */
const SHOE = 'M5.5 6h6l2 4.5l6 2.3q3 1.2 3 5.2h-17Z';

/** Icons for quizzes, mazes and word games. */
export const RIDDLES = {
  // The darker bolt is the same size, one unit right and half a unit down, and is listed first so
  // that it reads as a shadow.
  power: () => [draw.lightningBolt(12.3, 12.5, 21, '#d99a00'), draw.lightningBolt(11.3, 12, 21)],
  power_a: () => button(draw.RED, draw.letterA(11.5, 12.5, 11, draw.WHITE)),
  // Both bowls of the letter are half circles, since each arc spans twice its radius: 5.6 for 2.8
  // and 5.4 for 2.7. The two spans add up to the stem's 11 units, so resizing one bowl means
  // adjusting the other or the stem.
  power_b: () =>
    button(
      draw.BLUE,
      draw.strokedPath(draw.WHITE, 'M8 7v11h4.5a2.8 2.8 0 0 0 0-5.6H8h3.8a2.7 2.7 0 0 0 0-5.4Z', 2),
    ),
  // The blue arrow is the red one turned half a circle around 12, 12: 3, 11 becomes 21, 13 and
  // every relative step changes sign. Edit both together to keep the loop even.
  flip: () => [
    draw.strokedPath(draw.RED, 'M3 11a9 9 0 0 1 15.5-5M19.5 1.5V6.5h-5', 2.8),
    draw.strokedPath(draw.BLUE, 'M21 13a9 9 0 0 1-15.5 5M4.5 22.5V17.5h5', 2.8),
  ],
  skip: () => [
    draw.box(2, 2.5, 14, 19, '#f2f0ff', 2),
    draw.strokedPath(draw.GOLD, 'M9.5 7.5L14 12l-4.5 4.5M16.5 7.5L21 12l-4.5 4.5', 2.8),
  ],
  bigface: () => [draw.disc(12, 12, 10.5, draw.YELLOW), draw.eyes(12, 9.5, 3.6, 1.6), draw.smile(12, 14, 5)],
  // The red hand starts at 12, 13.5, the shared centre of both discs. The smaller white disc
  // leaves a gold rim of 2.6.
  time: () => [
    draw.box(10, 0.8, 4, 3.5, draw.STEEL, 0.8),
    draw.strokedPath(draw.STEEL, 'M19 5l1.5 1.5', 2.2),
    draw.disc(12, 13.5, 9, draw.GOLD),
    draw.disc(12, 13.5, 6.4, draw.WHITE),
    draw.strokedPath(draw.RED, 'M12 13.5L15 10', 2),
  ],
  // Every bar stands on y 22, so its top and height must add up to that: 11 and 11, 3 and 19, 14.5
  // and 7.5, 7.5 and 14.5. Bars start 5.2 apart and are 4.3 wide.
  crowd: () => [
    draw.box(2, 11, 4.3, 11, draw.RED),
    draw.box(7.2, 3, 4.3, 19, draw.BLUE),
    draw.box(12.4, 14.5, 4.3, 7.5, draw.YELLOW),
    draw.box(17.6, 7.5, 4.3, 14.5, draw.GREEN),
  ],
  // The dark half reuses the disc's centre and radius, so its arc follows the edge exactly. The
  // cross stays between x 14.5 and 19, within that half.
  fifty: () => [
    draw.disc(12, 12, 10, draw.BLUE),
    draw.filledPath('#39415a', 'M12 2a10 10 0 0 1 0 20Z'),
    draw.strokedPath(draw.ORANGE, 'M14.5 9.5l4.5 5M19 9.5l-4.5 5', 2.2),
  ],
  rescue: () => [
    draw.filledPath(draw.BLUE, 'M12 1.5l9.5 3v7q0 7.5-9.5 11q-9.5-3.5-9.5-11v-7Z'),
    draw.heart(12, 11.5, 5, '#ff7ab8'),
  ],

  // Returns one drawing without a list around it, as `wisp` also does.
  ghostling: () => draw.ghost(12, 11.5, 5.2, '#a45cff'),
  chaser: () => [draw.speedLines(1, 11, 4.5, 3.6), draw.ghost(14.5, 11, 7, draw.PINK)],
  // The zigzag hem takes six steps that add up to the full width of 20; five are written out and
  // `Z` draws the last. A wider body needs its steps adjusted to match.
  bigspook: () => [
    draw.filledPath('#ff8a2a', 'M2 22.5V11a10 10 0 0 1 20 0v11.5l-3.3-3l-3.3 3l-3.4-3l-3.4 3l-3.3-3Z'),
    draw.oval(12, 11, 7, 6, '#ffe2c4'),
    draw.eyes(12, 9.5, 2.9, 1.5),
    draw.smile(12, 12.5, 3),
  ],
  pack: () => [
    draw.ghost(6.5, 6.5, 4.4, '#a45cff'),
    draw.ghost(17.5, 6.5, 4.4, '#a45cff'),
    draw.ghost(12, 16, 4.8, '#8a3ff0'),
  ],
  // The `t` mirrors the first curve, giving a symmetrical dome from x 0.8 to 23.2. The hem is
  // closed by `Z` in the same way as in `bigspook`.
  mega: () => [
    draw.filledPath(draw.RED, 'M.8 20.5V12Q.8 4 12 4t11.2 8v8.5l-3.7-3l-3.7 3l-3.8-3l-3.8 3l-3.7-3Z'),
    draw.oval(12, 11.5, 8.5, 4.6, '#ffe2c4'),
    draw.angryBrows(12, 9.5, 2),
    draw.eyes(12, 11.5, 3.6, 1.3),
  ],
  storm: () => [
    draw.cloud(12, 8.5, 10, '#59657e'),
    draw.strokedPath(draw.SHINE, 'M12.5 9q-2-1.5-3 .5t2 3t5-2t-3-5t-7 1.5', 1.5),
    draw.lightningBolt(12, 18.5, 10),
  ],
  turbo: () => [
    draw.speedLines(0.9, 11, 5, 3),
    draw.strokedPath(draw.ORANGE, 'M11 19l-2.5 2.5M17 19l3 2.5', 2.4),
    draw.disc(14, 11.5, 8.7, '#fff0a0'),
    draw.eyes(15.5, 8.5, 2.4, 1.2),
    draw.filledPath('#8c1f2f', 'M10 12.5h10.5q-1 5.5-5.5 5.5t-5-5.5Z'),
    draw.filledPath(draw.WHITE, 'M11 12.5h8.5l-.5 2h-7.5Z'),
  ],
  megamunch: () => [
    draw.disc(12, 12, 11, draw.YELLOW),
    draw.eyes(12, 7.5, 4, 1.5),
    draw.filledPath('#8c1f2f', 'M4 11.5h16q0 9.5-8 9.5t-8-9.5Z'),
    draw.filledPath(draw.WHITE, 'M6 11.5h12l-.5 2.5h-11Z'),
  ],
  wisp: () => draw.flame(12, 14.5, 6.5, draw.TEAL, '#bff5f7'),
  // The stems are painted first so the fruit covers their lower ends.
  cherry: () => [
    draw.strokedPath('#3e9b2f', 'M7 15Q8 7 16 2Q15 8 17 14', 1.8),
    draw.filledPath(draw.GREEN, 'M15.5 2.5Q20 0 23 4q-4 3-7.5-1.5Z'),
    draw.disc(6.5, 17.5, 4.6, draw.RED),
    draw.disc(17, 17, 4.6, '#e2334a'),
    draw.disc(5, 16, 1.2, '#ffb3b3'),
    draw.disc(15.5, 15.5, 1.2, '#ffb3b3'),
  ],
  // The toes shrink from 2.4 to 1.5 going right, which makes this one particular foot; mirroring
  // it means reversing both places and sizes.
  step: () => [
    draw.filledPath(draw.GREEN, 'M7 10.5q5-4 9.5 0q2 3-.5 6q-1 6-4.5 6q-3.5 0-3.5-5q-3-3-1-7Z'),
    draw.disc(7, 6, 2.4, draw.GREEN),
    draw.disc(11, 3.6, 1.8, draw.GREEN),
    draw.disc(14.6, 4, 1.6, draw.GREEN),
    draw.disc(17.8, 5.8, 1.5, draw.GREEN),
  ],
  sprint: () => [
    draw.filledPath(draw.BLUE, SHOE),
    draw.box(5, 17.5, 18, 3, draw.WHITE, 1.4),
    draw.strokedPath(draw.WHITE, 'M12.5 12l2-1.5M14.8 13.5l1.8-1.7', 1.2),
    draw.speedLines(0.8, 12, 4.5, 2.6),
  ],
  pie: () => [
    draw.strokedPath(draw.SHINE, 'M8 5.5q-1.5-2 0-4M12 5.5q-1.5-2 0-4M16 5.5q-1.5-2 0-4', 1.3),
    draw.filledPath('#e8a24a', 'M2.5 13.5Q3 7 12 7t9.5 6.5Z'),
    draw.strokedPath('#a8601e', 'M8.5 10.5l1.5-1M12 10V9M15.5 10.5l-1.5-1', 1.3),
    draw.box(1, 12.5, 22, 3, '#f7c67a', 1.5),
    draw.filledPath(draw.STEEL, 'M3 16h18l-2.5 5.5h-13Z'),
  ],
  // The three lines cross at 12, 12 and are each about 12 long, 60 degrees apart, so they form an
  // even six-armed star.
  shield: () => [
    draw.disc(12, 12, 10.5, '#1f5fd0'),
    draw.disc(12, 12, 8.8, draw.BLUE),
    draw.strokedPath(draw.WHITE, 'M12 6v12M6.8 9l10.4 6M17.2 9L6.8 15', 2.4),
  ],
  // Lamp body and rim go into one `draw.tilt` call so that they turn as a unit and stay aligned.
  searchlight: () => [
    draw.filledPath('#ffe97a', 'M9 10L11 .8L23 6L15 15.5Z', 0.85),
    draw.tilt(38, draw.box(7, 9, 10, 9, draw.STEEL, 3), draw.box(6, 8.5, 12, 3, draw.SHINE, 1)),
    draw.strokedPath(draw.SHINE, 'M10.5 17v4M5.5 21.5h10', 2.2),
  ],
  letter: () => [draw.tilt(12, draw.box(8, 2, 13.5, 13.5, draw.STEEL, 2)), letterTile(2.5, 6.5, 15)],
  region: () => [
    draw.box(1.5, 3.5, 21, 17, draw.BLUE, 2),
    draw.filledPath(draw.GREEN, 'M4 8l5-2.5l4 2l-1.5 4.5l-3 1l-1 4.5L4.5 14Z'),
    draw.filledPath(draw.YELLOW, 'M14.5 11l5.5-2.5v7l-4 2.5l-3-2.5Z'),
  ],
  supersonic: () => [draw.ring(12, 12, 9.8, draw.SKY, 2.2), draw.star(12, 12, 8.2, draw.YELLOW, 8, 0.5)],
  worldtour: () => [
    draw.disc(12, 12.5, 7.8, draw.SKY),
    draw.filledPath(draw.GREEN, 'M7 7.5q4-3 6-.5q0 4-3.5 4.5L8 15l-3-3ZM13.5 13l4.5-.5q1 3-3.5 6Z'),
    draw.tilt(-25, draw.strokedPath(draw.GOLD, 'M4.5 10.5Q-2 14 5 15.5q7 1.5 14 0q7-1.5.5-5', 1.8)),
    draw.filledPath(draw.RED, 'M15 2l7.5-.5L20 8.5l-1.8-3Z'),
  ],

  firsts: () => [
    draw.tilt(-22, draw.box(1.5, 4, 11, 11, '#d9b46a', 1.8)),
    draw.tilt(18, draw.box(11, 2.5, 11, 11, '#eccb8a', 1.8)),
    letterTile(5.5, 9, 13),
  ],
  swap: () => [
    draw.tilt(-14, draw.box(3, 4, 10.5, 15.5, '#f2f0ff', 1.6)),
    draw.strokedPath(draw.TEAL, 'M15.5 5q7 2 6 8.5t-7 7M18 17l-4 3.5l4.5 2', 2.4),
  ],
  // Before turning, the links span x 1 to 13 and 11 to 23, an overlap of 2 that joins them. One
  // shared tilt keeps that overlap.
  link: () => [draw.tilt(-40, draw.chainLink(1, 8.5, 12, 7, draw.SHINE), draw.chainLink(11, 8.5, 12, 7))],
  // The chain comes first so that the blades cut across it; they cross near x 12.4, just inside
  // its left end at 11.5.
  snip: () => [
    draw.chainLink(11.5, 8.5, 11.5, 7, draw.GOLD),
    draw.strokedPath(draw.SHINE, 'M5 7.5l11.5 7M5 16.5l11.5-7', 2.2),
    draw.ring(3.8, 6, 2.4, draw.RED, 2),
    draw.ring(3.8, 18, 2.4, draw.RED, 2),
  ],
  // Each half link bends through a half circle, 7 high for a radius of 3.5, and the open ends face
  // each other across a gap where the red sparks spread out.
  break: () => [
    draw.strokedPath(draw.STEEL, 'M9.5 8.5H6a3.5 3.5 0 0 0 0 7h3M14.5 8.5H18a3.5 3.5 0 0 1 0 7h-3', 2.8),
    draw.strokedPath(
      draw.RED,
      'M12 6V1.5M8.5 5.5L6.5 2.5M15.5 5.5l2-3M12 18v4.5M8.5 18.5l-2 3M15.5 18.5l2 3',
      1.7,
    ),
  ],
  overtime: () => [
    draw.strokedPath('#ff7ab8', 'M12 21.5Q-2.5 11.5 3.5 5Q8 1 12 5.5Q16 1 20.5 5Q26.5 11.5 12 21.5Z', 2),
    draw.filledPath(draw.YELLOW, 'M8 7h8q0 3-3 5q3 2 3 5H8q0-3 3-5q-3-2-3-5Z'),
    draw.strokedPath(draw.WOOD, 'M8 7h8M8 17h8', 1.8),
  ],
  // The yellow bulbs are strokes 0.1 long and 5 wide, so the width gives the size. Each steel base
  // sits 3.8 below its bulb, so move them in pairs.
  brainstorm: () => [
    draw.cloud(12, 8, 9, '#b9a7ff'),
    draw.strokedPath(draw.YELLOW, 'M5.5 16.5v.1M12 18v.1M18.5 16.5v.1', 5),
    draw.strokedPath(draw.STEEL, 'M5.5 20.3v.3M12 21.8v.3M18.5 20.3v.3', 2),
  ],
  // Five links at 72 degrees complete the circle. `turn % 144` is 0 for 0, 144 and 288, which get
  // the bright colour, and 72 for the other two. With an odd count the first and last links are
  // neighbours of the same colour.
  reaction: () => [
    draw.disc(12, 12, 4, draw.YELLOW),
    [0, 72, 144, 216, 288].map((turn) =>
      draw.tilt(turn, draw.chainLink(7.5, 2, 9, 4.6, turn % 144 ? draw.STEEL : draw.SHINE)),
    ),
  ],
  // The gem's point reaches y 12.5, past the ring's upper edge near 10, so the gem must follow the
  // ring to look mounted on it. The pale facets go last and repeat the gem's top corners.
  masterlink: () => [
    draw.ellipseRing(12, 15.5, 8.5, 5.5, draw.GOLD, 3),
    draw.filledPath('#7ee8ff', 'M8 1.5h8l3 3.5l-7 7.5L5 5Z'),
    draw.filledPath('#d4f8ff', 'M8 1.5h8l-4 3.5ZM9.5 5h5L12 11Z'),
  ],
} satisfies draw.Drawings;
