/*
 * Draws pictures of rising, falling and volcanic scenes as functions that return lists of shapes,
 * painted in order so that later ones lie on top. Three small helpers supply the parts that
 * several icons share. The rise and fall icons show direction by the sign of one number: the `up`
 * entries pass positive values to `draw.arrow` or `draw.chevrons`, and the `down` entries negative
 * ones. Coordinates are absolute within roughly 24 units, so overlapping parts have to be moved
 * together.
 */
import * as draw from './shapes.tsx';

/** Volcanic rock. Light enough to be visible on dark panels. */
const ROCK = '#6a5d75';
/**
 * Two entries below, `ascend` and `firebird`, hold this same function, so an edit changes both.
 * The wings mirror each other around x 12 (1 against 23, 11 against 13) and come first so that the
 * body covers their roots.
 */
const firebird = () => [
  draw.filledPath(draw.GOLD, 'M11 12Q8 3 1 1.5q0 9.5 8 13ZM13 12q3-9 10-10.5q0 9.5-8 13Z'),
  draw.filledPath(draw.LAVA, 'M12 3.5q3.5 3 3 9.5l-1 4l3.5 5.5L12 19l-5.5 3.5L10 17l-1-4q-.5-6.5 3-9.5Z'),
  draw.eyes(12, 7.5, 1.2, 0.6),
  draw.filledPath(draw.YELLOW, 'M11 9h2l-1 2.2Z'),
];
/**
 * Two tiles of 5.5 with a gap of 1 make a row 12 wide, so `tiles(6, 18)` is centred on x 12. Both
 * sit in one path, which makes the result a single shape, not an array.
 */
const tiles = (x: number, y: number) =>
  draw.filledPath('#8fd3ff', `M${x} ${y}h5.5v4h-5.5ZM${x + 6.5} ${y}h5.5v4h-5.5Z`);
/**
 * The inner oval must follow the outer one, and what stays visible is a rim 3 wide at the sides
 * and 1.6 at top and bottom.
 */
const hole = (fill: string, inner: string) => [
  draw.oval(12, 18.5, 10.5, 4, fill),
  draw.oval(12, 18.5, 7.5, 2.4, inner),
];

/** Icons for games in which a climber is thrown up or down. */
export const HEIGHTS = {
  puff: () => [
    draw.cloud(12, 6.5, 6.5, '#e6ecf5'),
    draw.disc(12, 11.5, 2.4, '#c9d3e2'),
    draw.box(4, 14, 16, 8.5, ROCK, 1.4),
    draw.strokedPath(draw.LAVA, 'M12 14.5l-2 3l3 1.5l-1.5 3M7 18l2.5 0M13.5 18.5L17 17', 1.6),
  ],
  pebble: () => [
    draw.filledPath('#98a1b3', 'M3 16q0-6 6-8q7-2 11 3q3 6-2 8.5H7Q3.5 19.5 3 16Z'),
    draw.oval(9.5, 11.5, 3, 1.5, draw.SHINE),
  ],
  ascend: firebird,
  firebird,
  // Each spark is a stroke only 0.1 long, so the width of 1.8 sets its size, not its length.
  ember: () => [
    draw.filledPath(ROCK, 'M3 17l4-4.5h9l5 4.5l-2 5H5Z'),
    draw.strokedPath(draw.LAVA, 'M7.5 18l3-2l3 2.5l3.5-2', 1.7),
    draw.flame(12, 9, 3.4, draw.LAVA),
    draw.strokedPath(draw.YELLOW, 'M5 8v.1M19 6v.1M18 11v.1M6.5 3.5v.1', 1.8),
  ],
  // The lava column runs down to y 18 while the rock starts at 16.5. Painting the rock last hides
  // the column's foot, so it seems to come from inside.
  geyser: () => [
    draw.filledPath(draw.LAVA, 'M10 18L9 8Q4 8 3.5 13Q1 5 8 4q4-5 8 0q7 1 4.5 9Q20 8 15 8l-1 10Z'),
    draw.strokedPath(draw.YELLOW, 'M12 6.5V17', 2),
    draw.filledPath(ROCK, 'M5.5 16.5h13L22.5 22.5h-21Z'),
  ],
  // The tilted blocks precede the lava, whose surface near y 15.5 covers their lower ends.
  sink: () => [
    draw.tilt(-12, draw.box(3, 7.5, 7.5, 8, ROCK, 1)),
    draw.tilt(10, draw.box(9.5, 10.5, 6.5, 7, '#85778f', 1)),
    draw.arrow(18.5, 7, -12, draw.RED),
    draw.filledPath(draw.LAVA, 'M1 15.5q2.7-2.5 5.5 0t5.5 0t5.5 0t5.5 0V22.5H1Z'),
    draw.strokedPath(draw.YELLOW, 'M4 19h4M13 20h5', 1.4),
  ],
  // Rock and lava share the same top edge, 7 wide at y 9.5, so the crater must be changed in both
  // paths. The blast goes behind them.
  eruption: () => [
    draw.explosion(12, 6, 6),
    draw.filledPath(ROCK, 'M8.5 9.5h7L23 22.5H1Z'),
    draw.filledPath(draw.LAVA, 'M8.5 9.5h7l1.5 3.5l-1 4l-2-3l-2 6l-2-5l-2 2L7 13Z'),
  ],
  titan: () => [
    draw.filledPath(ROCK, 'M4 4l5 1.5h6L20 4l2 9l-4 9H6L2 13Z'),
    draw.strokedPath(draw.YELLOW, 'M6.5 10.5l3.5 1.3M17.5 10.5L14 11.8', 2.6),
    draw.strokedPath(draw.LAVA, 'M7.5 17.5l2-1.3l2.5 1.5l2.5-1.5l2 1.3M12 6v3', 1.8),
  ],
  phoenix: () => [
    draw.filledPath(draw.RED, 'M3 22.5Q0 12 5.5 6L5 1l5 3.5L12.5 .5L14 5q5 1 6 5q1 8-6 12.5Z'),
    draw.filledPath(draw.ORANGE, 'M6 22.5Q4 13 9 9.5l1-3l3 2.5q5 1 4 6q-1 5-4 7.5Z'),
    draw.filledPath(draw.YELLOW, 'M15.5 8.5h5.5q2.5 1 2 5q-3-2-7.5-1Z'),
    draw.disc(14, 10.5, 1.5, draw.WHITE),
    draw.disc(14.3, 10.5, 0.8, draw.INK),
    draw.strokedPath(draw.YELLOW, 'M8.5 20q-1-4 1-6.5', 1.6),
  ],
  heckle: () => [
    draw.filledPath('#98a1b3', 'M1.5 17.5q0-5.5 6-7.5q6-1.5 9.5 3q2.5 5.5-2 8H5Q2 20.5 1.5 17.5Z'),
    draw.star(16.5, 7.5, 6.5, draw.YELLOW),
  ],

  up1: () => [
    draw.filledPath('#cfe6ff', 'M6 17L2.5 .8h19L18 17Z', 0.4),
    draw.arrow(12, 9, 14, draw.ORANGE),
    tiles(6, 18),
  ],
  // The loose tile is tilted and set lower than the row, as if it had just broken off.
  down1: () => [
    tiles(1.5, 3),
    draw.tilt(24, draw.box(15, 5.5, 6, 4.2, '#8fd3ff', 0.4)),
    draw.arrow(9, 15.5, -14, draw.RED),
  ],
  up4: () => [
    draw.filledPath('#ffd23f', 'M7.5 23L2 .8h20L16.5 23Z', 0.4),
    draw.chevrons(12, 15, 2, 4, draw.ORANGE, 2.8),
    draw.star(12, 5.5, 4.6, draw.YELLOW),
  ],
  down4: () => [hole('#5d6478', '#0b0b12'), draw.chevrons(12, 3, 2, -4, draw.RED, 2.8)],
  // The spiral ends at 18.5, 9.5, inside the arrowhead, which is painted second to cover the
  // line's end.
  reset: () => [
    draw.disc(12, 12, 11, '#39415a'),
    draw.strokedPath(draw.TEAL, 'M12 12.5q2.5-1 1-3t-4.5 1t.5 6t8 0t1.5-7', 2.2),
    draw.filledPath(draw.TEAL, 'M13.5 9.5L20.5 3.5l1.5 7.5Z'),
  ],
  up5: () => [
    draw.filledPath('#fff0f0', 'M5 19L1.5 .8h21L19 19Z', 0.85),
    draw.ellipseRing(12, 19.5, 9.5, 2.8, draw.GOLD, 2.2),
    draw.chevrons(12, 8.5, 2, 4, draw.RED, 3),
  ],
  down5: () => [
    hole('#5d6478', '#0b0b12'),
    draw.chevrons(12, 3, 2, -4, draw.YELLOW, 2.8),
    draw.filledPath(draw.RED, 'M2 11l3.5-1l-1 3.5ZM19 9.5l3.5 1.5l-3 2ZM2 4.5l2.5-2l.5 3ZM20 3l3 .5l-2 2.5Z'),
  ],
  up10: () => [hole('#2f9e1f', '#b6ff7a'), draw.chevrons(12, 5.5, 3, 3.6, '#6ee02a', 2.4)],
  down10: () => [
    draw.oval(12, 17.5, 11, 5.3, '#7c3fd1'),
    draw.ellipseRing(12, 17.5, 7, 2.8, '#dcb8ff', 1.2),
    draw.chevrons(12, 2.5, 3, -3.6, draw.RED, 2.4),
  ],
} satisfies draw.Drawings;
