/*
 * Builds small vector pictures, each as a function that returns its shapes when called, so nothing
 * is drawn until an icon is asked for. The helpers at the top turn a position or size into shapes
 * that the entries mix with calls into `draw`, and an entry may hold a helper's array nested
 * inside its own. Order in a list is paint order: later shapes cover earlier ones, and many
 * drawings rely on this to hide joins. Coordinates are absolute and stay near a 24-unit square, so
 * moving one part usually means moving its neighbours too. The `swab-` and `ladle-` keys form two
 * sets with the same eight endings. The closing `satisfies` checks the entries against
 * `draw.Drawings` while keeping the exact key names in the type.
 */
import * as draw from './shapes.tsx';

const GLASS = '#a9e4ff';
/**
 * Places the light streak by fractions of the pane, so it scales with any size. For `pane(6.5,
 * 8.5, 11, 11)` it starts at 9.25, 14 and runs 3.85 right and 3.3 up. The streak comes second
 * because the sheet would cover it.
 */
const pane = (x: number, y: number, w: number, h: number) => [
  draw.box(x, y, w, h, GLASS, 0.8),
  draw.strokedPath(draw.WHITE, `M${x + w * 0.25} ${y + h * 0.5}l${w * 0.35} ${-h * 0.3}`, 1.4),
];
/** The woodpecker's head is at the upper right, with the beak to the right. */
const woodpecker = () => [
  draw.filledPath('#3d4a66', 'M2 22L5 12Q6 6 11 5l4 3q0 9-7 11Z'),
  draw.filledPath(draw.RED, 'M5.5 6Q6 .5 13 2l2 4.5l-5 1Z'),
  draw.disc(11.5, 7, 3.4, draw.WHITE),
  draw.disc(12.3, 6.3, 0.8, draw.INK),
  draw.filledPath(draw.GOLD, 'M14.5 5.5L20 7.3L14.5 9Z'),
];
/**
 * `x` is the line of the neck, not the left edge: the beak tip lies 3.8 further left (1.2 plus
 * 2.6). An `x` of 4 therefore puts the tip at 0.2, about as far left as the picture allows.
 */
const goose = (x: number) => [
  draw.strokedPath(draw.WHITE, `M${x} 5v9M${x + 1.5} 13.5h1`, 3.4),
  draw.filledPath(draw.ORANGE, `M${x - 1.2} 3.8l-2.6 1.4l2.6 1.2Z`),
  draw.disc(x + 0.2, 4.8, 0.7, draw.INK),
];
/**
 * Colours alternate by position in the argument list, not by place on the picture: indexes 0, 2, 4
 * get `draw.EGG` and 1, 3, 5 the darker tone. Reordering the places swaps colours, and no places
 * gives an empty array.
 */
const eggs = (r: number, ...places: readonly (readonly [number, number])[]) =>
  places.map(([x, y], index) => draw.egg(x, y, r, index % 2 ? '#f0dfbf' : draw.EGG));
/** A floor-cleaning machine from the front: handle, motor and round brush. */
const scrubber = (x: number, y: number) => [
  draw.strokedPath(draw.SHINE, `M${x + 1.8} ${y}h3.4M${x + 3.5} ${y}v8`, 1.6),
  draw.filledPath(draw.GREEN, `M${x + 0.3} ${y + 12.5}q0-6 3.2-6t3.2 6Z`),
  draw.box(x - 0.2, y + 12, 7.4, 3.4, draw.YELLOW, 1.5),
];
/**
 * Four waves of 5.5 units carry the surface from x 1 to x 23, then the shape closes along y 22.5,
 * so `y` must stay well above that. Each `t` mirrors the previous curve, which makes crests and
 * troughs alternate. A control offset of 2 gives a swing of 1, so `water(20)` moves between 19 and
 * 21.
 */
const water = (y: number, opacity = 0.6) =>
  draw.filledPath(draw.SKY, `M1 ${y}q2.75-2 5.5 0t5.5 0t5.5 0t5.5 0V22.5H1Z`, opacity);
/**
 * `x` and `y` mark the left end of the deck; the hull is 11.5 wide and 4.5 deep. The cabin reaches
 * 0.5 below the deck line and is painted first so that the hull covers its foot. In `ladle-crew`,
 * `boat(6.2, 7)` has its keel at 11.5, and the opaque `water(10.5, 1)` listed after it hides the
 * bottom, while the two later boats stay in front of that water.
 */
const boat = (x: number, y: number) => [
  draw.box(x + 3, y - 3.5, 4.5, 4, draw.WHITE, 0.8),
  draw.filledPath(draw.ORANGE, `M${x} ${y}h11.5q-1 4.5-3.5 4.5h-4.5q-2.5 0-3.5-4.5Z`),
];
/**
 * Tints chicks in the `ladle-` icons; calls that leave this argument out take the default of
 * `draw.chick`.
 */
const PINK = draw.PINK;
/**
 * Separate from `draw.BLUE`, which other icons here use as well. This one colours chicks, so
 * changing it leaves those other blue parts as they are.
 */
const BLUE = '#5cb8ff';

/** Icons for games about glass, eggs, ducklings, hens and nails. */
export const FLOCKS = {
  // The pane is painted before the bird because the beak tip, at x 20, reaches one unit over the
  // glass edge at x 19. The two yellow ticks sit above and below the beak, so they must move with
  // it.
  tap: () => [
    pane(19, 1.5, 4, 21),
    woodpecker(),
    draw.strokedPath(draw.YELLOW, 'M17.5 3.5L16 2M17.5 11.5L16 13', 1.4),
  ],
  // All five cracks start at 12, 11 and end within the sheet, which spans 2 to 19 across and 2 to
  // 22 down. The grey stone is painted last and covers their meeting point, so the cracks seem to
  // spread from behind it.
  crack: () => [
    draw.box(2, 2, 17, 20, GLASS),
    draw.strokedPath('#2c6f95', 'M12 11L4 6M12 11l-1-8.5M12 11l-7 6M12 11l1.5 10M12 11l6.5-7', 1.4),
    draw.filledPath('#8d93a0', 'M11 9l5.5-2.5l6 3l.5 6l-5 2.5l-5.5-2.5Z'),
  ],
  spare: () => [draw.parachute(draw.RED), draw.egg(12, 19, 3.3)],
  // The brow stroke has to come after both eye discs: it cuts across the top of the yellow one,
  // and that gives the stern look. Pupil and yellow disc share a height, with the pupil half a
  // unit to the right.
  hawk: () => [
    draw.filledPath('#a8642f', 'M2 22.5Q1 3 12 2.5q8 .5 8.5 7.5q-5 1-5.5 4.5q0 5 2 8Z'),
    draw.filledPath('#f0cfa0', 'M7 22.5Q6 15 11 13.5q4 0 4 2q0 4 2 7Z'),
    draw.filledPath(draw.GOLD, 'M15.5 7.5q7-1 7.3 5.5q.2 2-1.3 3q0-3-6-2.8Z'),
    draw.disc(12, 9.5, 2, draw.YELLOW),
    draw.disc(12.5, 9.5, 1, draw.INK),
    draw.strokedPath('#5e3517', 'M9.5 6.5l5 1.5', 1.6),
  ],
  // The legs start at different heights under the curved belly but both feet land on y 22: 17.5
  // plus 4.5 and 17 plus 5. Changing a start means changing its length too.
  gull: () => [
    draw.filledPath(draw.WHITE, 'M1 14.5L7 13Q9 8 13 8q1-4.5 4.5-4.5T21 7.5Q21 17 12 17.5Q6 17.5 1 14.5Z'),
    draw.filledPath('#9aa9bf', 'M3 14.5Q8 9 14.5 11.5Q11 17 3 14.5Z'),
    draw.filledPath(draw.ORANGE, 'M20.5 5.5l3 1.5l-3 1.3Z'),
    draw.disc(18.3, 6, 0.8, draw.INK),
    draw.strokedPath(draw.ORANGE, 'M10.5 17.5v4.5h2M14 17v5h2', 1.4),
  ],
  // The two outer legs start at y 13, inside the blue oval, which is painted over their tops. The
  // smaller dark oval then leaves a blue rim, 2.8 wide at the sides and 1.9 at top and bottom, and
  // the mesh lines go on top of it.
  net: () => [
    draw.strokedPath(draw.STEEL, 'M4.5 13L3 21M19.5 13l1.5 8M12 15v7', 2),
    draw.oval(12, 10.5, 11, 5.5, draw.BLUE),
    draw.oval(12, 10, 8.2, 3.6, '#26324d'),
    draw.strokedPath(draw.SHINE, 'M5.5 10h13M8.5 7.5l7 5M15.5 7.5l-7 5', 0.9),
  ],
  // The clapper comes first, so the bell, whose lower edge is at y 18.5, hides its upper part. The
  // disc spans 17.4 to 22.6, which leaves about four units showing.
  bell: () => [
    draw.disc(12, 20, 2.6, '#c98a00'),
    draw.filledPath(draw.GOLD, 'M12 2q7 0 7 8.5q0 5 2.5 8H2.5Q5 15.5 5 10.5Q5 2 12 2Z'),
    draw.strokedPath('#fff0a8', 'M8.5 11q0-4 2.5-5.5', 1.6),
  ],
  // Both wings are one path, listed before the egg so that the egg covers their inner ends.
  golden: () => [
    draw.filledPath(draw.WHITE, 'M8 13Q5 6 .8 7q0 7 6.5 9.5ZM16 13q3-7 7.2-6q0 7-6.5 9.5Z'),
    draw.egg(12, 14, 6.5, draw.GOLD),
    draw.strokedPath('#fff3b8', 'M9 14q0-3.5 1.8-5', 1.6),
    draw.plus(19.5, 3.2, 4),
  ],
  // The frame has no bottom bar, as its path stops at the foot of the right post. The ropes run
  // from y 4 to 9 and the pane starts at 8.5, so they overlap by half a unit and no gap shows.
  glazier: () => [
    draw.strokedPath(draw.GOLD, 'M3 22V3h18v19', 2.4),
    draw.strokedPath(draw.SHINE, 'M9 4v5M15 4v5', 1.3),
    pane(6.5, 8.5, 11, 11),
  ],
  // The two plank halves are the same height, but the right one sits two units lower (6.5 to 11.5
  // against 4.5 to 9.5), which shows the shift. Their notched ends leave a gap between x 10.5 and
  // 13 for the red crack.
  quake: () => [
    draw.box(2.5, 3, 4, 17, draw.WOOD),
    draw.box(17.5, 3, 4, 17, draw.WOOD),
    draw.filledPath(draw.PLANK, 'M1 4.5h9.5l-1.5 3l1.5 2H1ZM23 6.5h-8.5l-1.5 2.5l1.5 2.5H23Z'),
    draw.strokedPath(draw.RED, 'M12.5 3L11 8l2.5 4l-3 4l2 5.5', 2),
  ],
  // A larger single bird with its own path; the `goose` helper is not used here. The head is a
  // half circle, since the arc spans 6.4, twice its radius of 3.2. Keep that ratio when resizing,
  // or the head flattens.
  goose: () => [
    draw.filledPath(
      draw.YELLOW,
      'M4.5 5a3.2 3.2 0 0 1 6.4 0v7.5q8 .5 12-1.5Q22 21 13 21Q4.5 21 5 13.5Q6.5 10 4.5 5Z',
    ),
    draw.filledPath(draw.ORANGE, 'M4.8 4L.5 6.2l4.7 1.2Z'),
    draw.disc(7.5, 4.8, 0.9, draw.INK),
    draw.strokedPath('#d99a00', 'M11 15.5q4 3 7.5-.5', 1.4),
    draw.plus(18, 5, 5.4, draw.GREEN, 2.2),
  ],
  // The white plus shares its centre with the green disc and must follow it, or the disc would
  // hide it.
  welcome: () => [
    draw.egg(11, 13, 7.8),
    draw.eyes(11, 12, 2.7, 1.1),
    draw.smile(11, 15, 2.4),
    draw.disc(18.5, 18, 4.4, draw.GREEN),
    draw.plus(18.5, 18, 4.4, draw.WHITE, 1.8),
  ],

  'swab-spill': () => [
    draw.filledPath('#f4f1ea', 'M4.5 8L8 2.5h8L19.5 8v13h-15Z'),
    draw.strokedPath(draw.STEEL, 'M5 8h14M8 2.5h8', 1.4),
    draw.star(12, 14, 5.2, draw.MUD, 8, 0.62),
    draw.filledPath(draw.MUD, 'M10 14h4v4.5q8.5 0 8.5 2.3T12 23T1.5 20.8T10 18.5Z'),
    draw.plus(21, 4, 4),
  ],
  'swab-welcome': () => [
    draw.box(1.5, 9, 14.5, 13, '#f4f1ea', 1),
    draw.filledPath(draw.MUD, 'M7.5 9h3v13h-3ZM1.5 13.5h14.5v2.5H1.5Z'),
    draw.strokedPath(draw.MUD, 'M9 8.5Q3 8 4.5 4.5T9 8.5Q15 8 13.5 4.5T9 8.5Z', 1.8),
    draw.outlinedPath(
      draw.INK,
      '#ffffff',
      'M19 13.5Q13.5 9.5 16.5 6.8Q18.2 5.8 19 7.8Q19.8 5.8 21.5 6.8Q24.5 9.5 19 13.5Z',
      1,
    ),
  ],
  'swab-pipe': () => [
    draw.filledPath(draw.MUD, 'M12 8q6 0 6 6v3q5 1 5 3.5T15 22.5T7 20q.5-2.5 4.5-3Z'),
    draw.box(1, 4.5, 11, 9, draw.STEEL),
    draw.box(10, 3, 4, 12, draw.SHINE),
    draw.strokedPath('#b98552', 'M15.5 11.5v6', 1.4),
  ],
  'swab-forklift': () => [
    draw.crate(14.5, 3, 7.5, '#a5713f', '#6b4424'),
    draw.crate(14.5, 10.8, 7.5, '#a5713f', '#6b4424'),
    draw.strokedPath(draw.STEEL, 'M13 3v16.5h10', 1.7),
    draw.strokedPath(draw.GREEN, 'M3 12V5h6l2 7', 1.8),
    draw.box(1, 11, 11, 7.5, draw.GREEN, 1.2),
    draw.wheel(3.8, 19.5, 2.4),
    draw.wheel(10, 19.5, 2.4),
  ],
  'swab-bucket': () => [
    draw.strokedPath(draw.WOOD, 'M9 11L14.5 1.5', 2),
    draw.filledPath('#eef2f8', 'M5.5 10.5h7l1.5 4H4Z'),
    draw.filledPath(draw.GOLD, 'M1.5 12.5h15L15 19.5H3Z'),
    draw.wheel(5, 20.5, 1.9),
    draw.wheel(13, 20.5, 1.9),
    draw.plus(20, 7, 5.4, draw.GREEN, 2.2),
  ],
  'swab-buffer': () => [
    draw.strokedPath(draw.STEEL, 'M3 2.5h4L14 13.5', 2.2),
    draw.filledPath(draw.YELLOW, 'M8.5 17q0-5.5 6-5.5t6 5.5Z'),
    draw.box(6.5, 16, 16, 2.6, draw.SHINE),
    draw.box(5.5, 18.8, 18, 3.4, draw.GREEN, 1.2),
  ],
  'swab-crew': () => [scrubber(0.6, 4), scrubber(8.5, 4), scrubber(16.4, 4)],
  'swab-flood': () => [
    draw.filledPath(draw.MUD, 'M1 22.5V15Q3 3 13 2.5q9 0 9 7q-3-3.5-6.5-1.5t-.5 6.5q3 2.5 8 2v6Z'),
    draw.strokedPath('#b98552', 'M4.5 17Q6 7 13 6', 1.8),
    draw.disc(20, 13, 1.4, draw.MUD),
  ],

  'ladle-spill': () => [
    draw.tilt(-28, draw.crate(1.5, 1.5, 10.5)),
    draw.chick(15, 9.5, 0.85),
    draw.chick(6, 18.5, 0.8, PINK),
    draw.chick(16, 19, 0.8, BLUE),
    draw.plus(20.5, 2.8, 3.6),
  ],
  'ladle-welcome': () => [draw.chick(8.5, 14.5, 1.35), draw.heart(6, 5, 3.2, draw.RED)],
  'ladle-pipe': () => [
    draw.tilt(-24, draw.box(2, 7, 12, 5.5, '#2f6fd0')),
    draw.filledPath(draw.BLUE, 'M14 9.5h4.5l4 4v5H14Z'),
    draw.box(5, 16.5, 17, 2.2, draw.STEEL, 0.5),
    draw.wheel(9.5, 20, 2.2),
    draw.wheel(18.5, 20, 2.2),
    draw.chick(6, 5.5, 0.7),
    draw.chick(3.3, 15.5, 0.6, PINK),
  ],
  'ladle-forklift': () => [
    draw.filledPath(draw.GOLD, 'M1 1.5h3.5L7 5h11q4.5 0 4.5 3t-4.5 3.5H8Q2.5 9 1 1.5Z'),
    draw.filledPath('#bfeaff', 'M15.5 5h2q2 0 2.5 2.2h-4.5Z'),
    draw.strokedPath(draw.ORANGE, 'M7.5 8.5h6.5', 2.4),
    draw.strokedPath(draw.SHINE, 'M10 11.5v2.5M16 11.5v2.5M7 14.3h13', 1.7),
    draw.chick(5.5, 19.8, 0.65),
    draw.chick(16, 19.8, 0.65, BLUE),
  ],
  'ladle-bucket': () => [
    draw.strokedPath(draw.WOOD, 'M18.5 8L23 1.5', 2.2),
    draw.chick(8.5, 8, 1.05),
    draw.filledPath('#dfe8f5', 'M2.5 12h17q-1 10.5-8.5 10.5T2.5 12Z', 0.6),
    draw.strokedPath(draw.WHITE, 'M7 12.5l2 9M11 12.5v9.5M15 12.5l-2 9M4 16.5h14', 0.9),
    draw.ellipseRing(11, 12, 9, 2, draw.RED, 1.8),
  ],
  'ladle-buffer': () => [
    draw.strokedPath(draw.SHINE, 'M7.5 3v13M12 3v13M16.5 3v13M3 7h18M3 11.5h18', 0.8),
    draw.chick(7.5, 8, 0.85),
    draw.chick(13.5, 13, 0.85, PINK),
    draw.strokedPath(draw.ORANGE, 'M2.5 1.5v12q0 4 4 4h11q4 0 4-4v-12', 2.4),
    water(20, 0.6),
  ],
  'ladle-crew': () => [
    draw.disc(12, 1.8, 1.7, draw.RED),
    boat(6.2, 7),
    water(10.5, 1),
    boat(0.3, 15.5),
    boat(12.2, 15.5),
    draw.strokedPath('#bfeaff', 'M2 21.8h6M14 21.8h7', 1.3),
  ],
  'ladle-flood': () => [
    draw.filledPath(draw.SKY, 'M1 22.5V14Q3 3 12 3q7 0 7.5 5.5q-3-2-5.5 0t1 5q4 1.5 8.5 1v8Z'),
    draw.strokedPath('#bfeaff', 'M4 15Q6 7 12 6.5', 1.6),
    draw.chick(7, 18, 0.75, PINK),
    draw.chick(16.5, 17.5, 0.75),
  ],

  'egg-toss': () => [
    draw.strokedPath(draw.WOOD, 'M4 13Q4 2.5 12 2.5T20 13', 1.8),
    eggs(3, [7, 11], [12, 9.5], [17, 11]),
    draw.filledPath(draw.PLANK, 'M2 12.5h20l-3 10H5Z'),
    draw.strokedPath(draw.WOOD, 'M4 16h16M5 19.3h14', 1.3),
    draw.plus(21, 3.5, 3.6),
  ],
  'egg-truck': () => [eggs(2.6, [7, 7.5], [4, 11.5], [9.8, 11.5]), draw.pickupTruck(draw.TEAL)],
  // The post starts at y 15 and the red body, painted after it, ends at 16.5, so the joint is
  // hidden. The two eggs outside the muzzle rise and shrink from 1.8 to 1.6 to suggest flight.
  turret: () => [
    draw.box(7, 15, 3.6, 7.5, draw.WOOD, 0.5),
    draw.box(3, 8.5, 12, 8, draw.RED),
    draw.filledPath('#7a4a2c', 'M9 1.5L17 9H1Z'),
    draw.disc(11, 12.5, 2.4, draw.INK),
    draw.egg(17, 12, 1.8),
    draw.egg(21.5, 9.5, 1.6),
  ],
  // The eggs are listed before the steel tray, so its rim at y 13 overlaps their undersides and
  // they seem to sit inside.
  chick: () => [
    draw.filledPath(draw.YELLOW, 'M1 12q0-2 2-2q0-5 4-5t4 5q0 7-4.5 7T1 12Z'),
    draw.filledPath(draw.ORANGE, 'M10.5 8l2.5 1l-2.5 1.2Z'),
    draw.disc(8.3, 8, 0.8, draw.INK),
    draw.strokedPath(draw.ORANGE, 'M5 17v4M8 17v4', 1.3),
    eggs(2.2, [15.5, 11], [20, 11]),
    draw.filledPath(draw.STEEL, 'M11.5 13h12l-2.5 5h-6.5Z'),
    draw.wheel(18, 20, 2.2),
  ],
  // The comb goes first so the body covers its base. Both legs end at y 22.5, from starts of 19.5
  // and 19.
  hen: () => [
    draw.filledPath(draw.RED, 'M14.5 4.5q0-3.5 2-2q1.5-2 2.5 0q2.5-.5 1.5 2.5Z'),
    draw.filledPath(
      '#f0e6d8',
      'M1.5 5.5q5 1 6.5 5q4 1 5.5-2.5Q14 3.5 17.5 3.5T21 8q1 11.5-9 11.5Q1.5 19 1.5 5.5Z',
    ),
    draw.filledPath(draw.ORANGE, 'M20.5 6.5L23.5 8l-3 1Z'),
    draw.disc(18, 6.8, 0.9, draw.INK),
    draw.strokedPath('#c0a88a', 'M7 13.5q4 3 7-1', 1.4),
    draw.strokedPath(draw.ORANGE, 'M10 19.5v3M14 19v3.5', 1.5),
  ],
  // An inner array per goose comes from `map`, and `flat` joins the three into one list of nine
  // shapes. The necks end at y 14, exactly where the red cart begins; the cart is painted later
  // and hides what hangs below that line.
  gaggle: () => [
    [4, 11, 18].map((x) => goose(x)).flat(),
    draw.box(1, 14, 22, 5.5, draw.RED, 1.2),
    draw.wheel(6, 20, 2.5),
    draw.wheel(18, 20, 2.5),
  ],
  // The first four places form the upper row and the last five the lower one. The alternating
  // colours run on across the break: index 3 ends the upper row dark and index 4 starts the lower
  // row light.
  biglay: () => [
    draw.filledPath('#d98a4a', 'M5 3.5q4 0 5 2.5q3 0 3-2.5T15.5 1T18 3.5Q18 11 11.5 11T5 3.5Z'),
    draw.filledPath(draw.RED, 'M14 1.2q1.5-2 3 .2Z'),
    draw.disc(16, 3.5, 0.7, draw.INK),
    draw.filledPath(draw.ORANGE, 'M17.8 3.5l2.5 1l-2.5.8Z'),
    eggs(
      2.3,
      [6.5, 13],
      [10.2, 13],
      [13.9, 13],
      [17.5, 13],
      [4, 19.5],
      [8, 19.5],
      [12, 19.5],
      [16, 19.5],
      [20, 19.5],
    ),
    draw.plus(21, 8.5, 3.4),
  ],

  'tack-toss': () => [
    draw.nail(7, 3.5, 10),
    draw.nail(12, 1.5, 12),
    draw.nail(17, 3.5, 10),
    draw.filledPath('#b98046', 'M4 12L.8 8.5L4 7.5l4 4.5ZM20 12l3.2-3.5l-3.2-1l-4 4.5Z'),
    draw.box(3.5, 11.5, 17, 11, '#d9a066', 0.8),
    draw.filledPath('#f0d2a0', 'M10.5 11.5h3v5h-3Z'),
  ],
  'tack-truck': () => [
    draw.nail(3.5, 5, 9),
    draw.nail(7, 5, 9),
    draw.nail(10.5, 5, 9),
    draw.pickupTruck(draw.TEAL),
    draw.strokedPath(draw.WOOD, 'M2 11.5h10', 1.4),
  ],
  'tack-crew': () => [
    draw.strokedPath(draw.TEAL, 'M9 10V3.5M19 10V3.5M7 3h14', 1.9),
    draw.filledPath(draw.TEAL, 'M4 11.5h5V9h12.5v7H4Z'),
    draw.disc(6.8, 16, 6.3, draw.STEEL),
    draw.disc(6.8, 16, 1.6, draw.TEAL),
    draw.wheel(19, 18.6, 3.6),
    draw.strokedPath(draw.SHINE, 'M1 22.8h22', 1.2),
  ],
  // Body, muzzle and flying nail are all centred on y 8: 5 to 11, 6.3 to 9.7, and a nail head from
  // 5.8 to 10.2. Shift them together to keep the nail in line with the barrel.
  nailgun: () => [
    draw.strokedPath(draw.STEEL, 'M7 15.5L3 22.5M7 15.5L11 22.5', 1.8),
    draw.box(1, 5, 12, 6, draw.TEAL, 1.8),
    draw.filledPath('#0f8f95', 'M3.5 10.5h5l-1 6h-4.5Z'),
    draw.box(12.5, 6.3, 2.6, 3.4, draw.SHINE, 0.5),
    draw.strokedPath(draw.SHINE, 'M17 8h6M17 5.8v4.4', 1.9),
    draw.strokedPath(draw.YELLOW, 'M14.5 4l1.8-2M14.5 12l1.8 2', 1.5),
  ],
  // The call inside reaches the module-level helper, because a property name creates no variable
  // of its own; this is not recursion. The shank ends at y 18, half a unit inside the board, which
  // is painted later and hides the end.
  woodpecker: () => [
    woodpecker(),
    draw.strokedPath('#9aa4ae', 'M18.5 9.5h4.5M20.8 10v8', 1.8),
    draw.box(11, 17.5, 12.5, 5, draw.PLANK, 0.8),
  ],
  // The ears come before the head so that it overlaps them. The two teeth are 2.8 wide and leave a
  // gap of 0.4 centred on x 12, like the rest of the face.
  beaver: () => [
    draw.disc(5, 5.5, 2.6, '#7a4a2c'),
    draw.disc(19, 5.5, 2.6, '#7a4a2c'),
    draw.box(3, 3, 18, 17, '#9a6238', 7.5),
    draw.eyes(12, 9.5, 3.8, 1.2),
    draw.oval(12, 14, 5.5, 3.4, '#d9a877'),
    draw.oval(12, 12, 2, 1.4, draw.INK),
    draw.filledPath(draw.WHITE, 'M9 16.5h2.8v5.5H9ZM12.2 16.5H15v5.5h-2.8Z'),
  ],
  // Each nail's top and third argument add up to roughly the board's upper edge at 15.5: 7.5 plus
  // 8, 3.5 plus 12, 6 plus 9, 9 plus 7. A taller nail therefore needs a smaller y. The board
  // follows them to cover the small differences.
  bigpop: () => [
    draw.nail(4, 7.5, 8),
    draw.nail(9.3, 3.5, 12),
    draw.nail(14.6, 6, 9),
    draw.nail(19.9, 9, 7),
    draw.box(1, 15.5, 22, 6.5, draw.PLANK),
    draw.strokedPath(draw.WOOD, 'M4 19h16', 1.2),
    draw.plus(18.5, 3, 4),
  ],
} satisfies draw.Drawings;
