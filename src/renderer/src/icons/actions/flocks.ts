import * as k from './shapes.tsx';

const GLASS = '#a9e4ff';
const pane = (x: number, y: number, w: number, h: number) => [
  k.box(x, y, w, h, GLASS, 0.8),
  k.strokedPath(k.WHITE, `M${x + w * 0.25} ${y + h * 0.5}l${w * 0.35} ${-h * 0.3}`, 1.4),
];
/** Its head at the upper right, beak to the right. */
const woodpecker = () => [
  k.filledPath('#3d4a66', 'M2 22L5 12Q6 6 11 5l4 3q0 9-7 11Z'),
  k.filledPath(k.RED, 'M5.5 6Q6 .5 13 2l2 4.5l-5 1Z'),
  k.disc(11.5, 7, 3.4, k.WHITE),
  k.disc(12.3, 6.3, 0.8, k.INK),
  k.filledPath(k.GOLD, 'M14.5 5.5L20 7.3L14.5 9Z'),
];
const goose = (x: number) => [
  k.strokedPath(k.WHITE, `M${x} 5v9M${x + 1.5} 13.5h1`, 3.4),
  k.filledPath(k.ORANGE, `M${x - 1.2} 3.8l-2.6 1.4l2.6 1.2Z`),
  k.disc(x + 0.2, 4.8, 0.7, k.INK),
];
const eggs = (r: number, ...places: readonly (readonly [number, number])[]) =>
  places.map(([x, y], index) => k.egg(x, y, r, index % 2 ? '#f0dfbf' : k.EGG));
/** A floor-cleaning machine from the front: handle, motor and round brush. */
const scrubber = (x: number, y: number) => [
  k.strokedPath(k.SHINE, `M${x + 1.8} ${y}h3.4M${x + 3.5} ${y}v8`, 1.6),
  k.filledPath(k.GREEN, `M${x + 0.3} ${y + 12.5}q0-6 3.2-6t3.2 6Z`),
  k.box(x - 0.2, y + 12, 7.4, 3.4, k.YELLOW, 1.5),
];
const water = (y: number, opacity = 0.6) =>
  k.filledPath(k.SKY, `M1 ${y}q2.75-2 5.5 0t5.5 0t5.5 0t5.5 0V22.5H1Z`, opacity);
const boat = (x: number, y: number) => [
  k.box(x + 3, y - 3.5, 4.5, 4, k.WHITE, 0.8),
  k.filledPath(k.ORANGE, `M${x} ${y}h11.5q-1 4.5-3.5 4.5h-4.5q-2.5 0-3.5-4.5Z`),
];
const PINK = k.PINK;
const BLUE = '#5cb8ff';

/** Icons for games about glass, eggs, ducklings, hens and nails. */
export const FLOCKS = {
  tap: () => [pane(19, 1.5, 4, 21), woodpecker(), k.strokedPath(k.YELLOW, 'M17.5 3.5L16 2M17.5 11.5L16 13', 1.4)],
  crack: () => [
    k.box(2, 2, 17, 20, GLASS),
    k.strokedPath('#2c6f95', 'M12 11L4 6M12 11l-1-8.5M12 11l-7 6M12 11l1.5 10M12 11l6.5-7', 1.4),
    k.filledPath('#8d93a0', 'M11 9l5.5-2.5l6 3l.5 6l-5 2.5l-5.5-2.5Z'),
  ],
  spare: () => [k.parachute(k.RED), k.egg(12, 19, 3.3)],
  hawk: () => [
    k.filledPath('#a8642f', 'M2 22.5Q1 3 12 2.5q8 .5 8.5 7.5q-5 1-5.5 4.5q0 5 2 8Z'),
    k.filledPath('#f0cfa0', 'M7 22.5Q6 15 11 13.5q4 0 4 2q0 4 2 7Z'),
    k.filledPath(k.GOLD, 'M15.5 7.5q7-1 7.3 5.5q.2 2-1.3 3q0-3-6-2.8Z'),
    k.disc(12, 9.5, 2, k.YELLOW),
    k.disc(12.5, 9.5, 1, k.INK),
    k.strokedPath('#5e3517', 'M9.5 6.5l5 1.5', 1.6),
  ],
  gull: () => [
    k.filledPath(k.WHITE, 'M1 14.5L7 13Q9 8 13 8q1-4.5 4.5-4.5T21 7.5Q21 17 12 17.5Q6 17.5 1 14.5Z'),
    k.filledPath('#9aa9bf', 'M3 14.5Q8 9 14.5 11.5Q11 17 3 14.5Z'),
    k.filledPath(k.ORANGE, 'M20.5 5.5l3 1.5l-3 1.3Z'),
    k.disc(18.3, 6, 0.8, k.INK),
    k.strokedPath(k.ORANGE, 'M10.5 17.5v4.5h2M14 17v5h2', 1.4),
  ],
  net: () => [
    k.strokedPath(k.STEEL, 'M4.5 13L3 21M19.5 13l1.5 8M12 15v7', 2),
    k.oval(12, 10.5, 11, 5.5, k.BLUE),
    k.oval(12, 10, 8.2, 3.6, '#26324d'),
    k.strokedPath(k.SHINE, 'M5.5 10h13M8.5 7.5l7 5M15.5 7.5l-7 5', 0.9),
  ],
  bell: () => [
    k.disc(12, 20, 2.6, '#c98a00'),
    k.filledPath(k.GOLD, 'M12 2q7 0 7 8.5q0 5 2.5 8H2.5Q5 15.5 5 10.5Q5 2 12 2Z'),
    k.strokedPath('#fff0a8', 'M8.5 11q0-4 2.5-5.5', 1.6),
  ],
  golden: () => [
    k.filledPath(k.WHITE, 'M8 13Q5 6 .8 7q0 7 6.5 9.5ZM16 13q3-7 7.2-6q0 7-6.5 9.5Z'),
    k.egg(12, 14, 6.5, k.GOLD),
    k.strokedPath('#fff3b8', 'M9 14q0-3.5 1.8-5', 1.6),
    k.plus(19.5, 3.2, 4),
  ],
  glazier: () => [
    k.strokedPath(k.GOLD, 'M3 22V3h18v19', 2.4),
    k.strokedPath(k.SHINE, 'M9 4v5M15 4v5', 1.3),
    pane(6.5, 8.5, 11, 11),
  ],
  quake: () => [
    k.box(2.5, 3, 4, 17, k.WOOD),
    k.box(17.5, 3, 4, 17, k.WOOD),
    k.filledPath(k.PLANK, 'M1 4.5h9.5l-1.5 3l1.5 2H1ZM23 6.5h-8.5l-1.5 2.5l1.5 2.5H23Z'),
    k.strokedPath(k.RED, 'M12.5 3L11 8l2.5 4l-3 4l2 5.5', 2),
  ],
  goose: () => [
    k.filledPath(k.YELLOW, 'M4.5 5a3.2 3.2 0 0 1 6.4 0v7.5q8 .5 12-1.5Q22 21 13 21Q4.5 21 5 13.5Q6.5 10 4.5 5Z'),
    k.filledPath(k.ORANGE, 'M4.8 4L.5 6.2l4.7 1.2Z'),
    k.disc(7.5, 4.8, 0.9, k.INK),
    k.strokedPath('#d99a00', 'M11 15.5q4 3 7.5-.5', 1.4),
    k.plus(18, 5, 5.4, k.GREEN, 2.2),
  ],
  welcome: () => [
    k.egg(11, 13, 7.8),
    k.eyes(11, 12, 2.7, 1.1),
    k.smile(11, 15, 2.4),
    k.disc(18.5, 18, 4.4, k.GREEN),
    k.plus(18.5, 18, 4.4, k.WHITE, 1.8),
  ],

  'swab-spill': () => [
    k.filledPath('#f4f1ea', 'M4.5 8L8 2.5h8L19.5 8v13h-15Z'),
    k.strokedPath(k.STEEL, 'M5 8h14M8 2.5h8', 1.4),
    k.star(12, 14, 5.2, k.MUD, 8, 0.62),
    k.filledPath(k.MUD, 'M10 14h4v4.5q8.5 0 8.5 2.3T12 23T1.5 20.8T10 18.5Z'),
    k.plus(21, 4, 4),
  ],
  'swab-welcome': () => [
    k.box(1.5, 9, 14.5, 13, '#f4f1ea', 1),
    k.filledPath(k.MUD, 'M7.5 9h3v13h-3ZM1.5 13.5h14.5v2.5H1.5Z'),
    k.strokedPath(k.MUD, 'M9 8.5Q3 8 4.5 4.5T9 8.5Q15 8 13.5 4.5T9 8.5Z', 1.8),
    k.outlinedPath(
      k.INK,
      '#ffffff',
      'M19 13.5Q13.5 9.5 16.5 6.8Q18.2 5.8 19 7.8Q19.8 5.8 21.5 6.8Q24.5 9.5 19 13.5Z',
      1,
    ),
  ],
  'swab-pipe': () => [
    k.filledPath(k.MUD, 'M12 8q6 0 6 6v3q5 1 5 3.5T15 22.5T7 20q.5-2.5 4.5-3Z'),
    k.box(1, 4.5, 11, 9, k.STEEL),
    k.box(10, 3, 4, 12, k.SHINE),
    k.strokedPath('#b98552', 'M15.5 11.5v6', 1.4),
  ],
  'swab-forklift': () => [
    k.crate(14.5, 3, 7.5, '#a5713f', '#6b4424'),
    k.crate(14.5, 10.8, 7.5, '#a5713f', '#6b4424'),
    k.strokedPath(k.STEEL, 'M13 3v16.5h10', 1.7),
    k.strokedPath(k.GREEN, 'M3 12V5h6l2 7', 1.8),
    k.box(1, 11, 11, 7.5, k.GREEN, 1.2),
    k.wheel(3.8, 19.5, 2.4),
    k.wheel(10, 19.5, 2.4),
  ],
  'swab-bucket': () => [
    k.strokedPath(k.WOOD, 'M9 11L14.5 1.5', 2),
    k.filledPath('#eef2f8', 'M5.5 10.5h7l1.5 4H4Z'),
    k.filledPath(k.GOLD, 'M1.5 12.5h15L15 19.5H3Z'),
    k.wheel(5, 20.5, 1.9),
    k.wheel(13, 20.5, 1.9),
    k.plus(20, 7, 5.4, k.GREEN, 2.2),
  ],
  'swab-buffer': () => [
    k.strokedPath(k.STEEL, 'M3 2.5h4L14 13.5', 2.2),
    k.filledPath(k.YELLOW, 'M8.5 17q0-5.5 6-5.5t6 5.5Z'),
    k.box(6.5, 16, 16, 2.6, k.SHINE),
    k.box(5.5, 18.8, 18, 3.4, k.GREEN, 1.2),
  ],
  'swab-crew': () => [scrubber(0.6, 4), scrubber(8.5, 4), scrubber(16.4, 4)],
  'swab-flood': () => [
    k.filledPath(k.MUD, 'M1 22.5V15Q3 3 13 2.5q9 0 9 7q-3-3.5-6.5-1.5t-.5 6.5q3 2.5 8 2v6Z'),
    k.strokedPath('#b98552', 'M4.5 17Q6 7 13 6', 1.8),
    k.disc(20, 13, 1.4, k.MUD),
  ],

  'ladle-spill': () => [
    k.tilt(-28, k.crate(1.5, 1.5, 10.5)),
    k.chick(15, 9.5, 0.85),
    k.chick(6, 18.5, 0.8, PINK),
    k.chick(16, 19, 0.8, BLUE),
    k.plus(20.5, 2.8, 3.6),
  ],
  'ladle-welcome': () => [k.chick(8.5, 14.5, 1.35), k.heart(6, 5, 3.2, k.RED)],
  'ladle-pipe': () => [
    k.tilt(-24, k.box(2, 7, 12, 5.5, '#2f6fd0')),
    k.filledPath(k.BLUE, 'M14 9.5h4.5l4 4v5H14Z'),
    k.box(5, 16.5, 17, 2.2, k.STEEL, 0.5),
    k.wheel(9.5, 20, 2.2),
    k.wheel(18.5, 20, 2.2),
    k.chick(6, 5.5, 0.7),
    k.chick(3.3, 15.5, 0.6, PINK),
  ],
  'ladle-forklift': () => [
    k.filledPath(k.GOLD, 'M1 1.5h3.5L7 5h11q4.5 0 4.5 3t-4.5 3.5H8Q2.5 9 1 1.5Z'),
    k.filledPath('#bfeaff', 'M15.5 5h2q2 0 2.5 2.2h-4.5Z'),
    k.strokedPath(k.ORANGE, 'M7.5 8.5h6.5', 2.4),
    k.strokedPath(k.SHINE, 'M10 11.5v2.5M16 11.5v2.5M7 14.3h13', 1.7),
    k.chick(5.5, 19.8, 0.65),
    k.chick(16, 19.8, 0.65, BLUE),
  ],
  'ladle-bucket': () => [
    k.strokedPath(k.WOOD, 'M18.5 8L23 1.5', 2.2),
    k.chick(8.5, 8, 1.05),
    k.filledPath('#dfe8f5', 'M2.5 12h17q-1 10.5-8.5 10.5T2.5 12Z', 0.6),
    k.strokedPath(k.WHITE, 'M7 12.5l2 9M11 12.5v9.5M15 12.5l-2 9M4 16.5h14', 0.9),
    k.ellipseRing(11, 12, 9, 2, k.RED, 1.8),
  ],
  'ladle-buffer': () => [
    k.strokedPath(k.SHINE, 'M7.5 3v13M12 3v13M16.5 3v13M3 7h18M3 11.5h18', 0.8),
    k.chick(7.5, 8, 0.85),
    k.chick(13.5, 13, 0.85, PINK),
    k.strokedPath(k.ORANGE, 'M2.5 1.5v12q0 4 4 4h11q4 0 4-4v-12', 2.4),
    water(20, 0.6),
  ],
  'ladle-crew': () => [
    k.disc(12, 1.8, 1.7, k.RED),
    boat(6.2, 7),
    water(10.5, 1),
    boat(0.3, 15.5),
    boat(12.2, 15.5),
    k.strokedPath('#bfeaff', 'M2 21.8h6M14 21.8h7', 1.3),
  ],
  'ladle-flood': () => [
    k.filledPath(k.SKY, 'M1 22.5V14Q3 3 12 3q7 0 7.5 5.5q-3-2-5.5 0t1 5q4 1.5 8.5 1v8Z'),
    k.strokedPath('#bfeaff', 'M4 15Q6 7 12 6.5', 1.6),
    k.chick(7, 18, 0.75, PINK),
    k.chick(16.5, 17.5, 0.75),
  ],

  'egg-toss': () => [
    k.strokedPath(k.WOOD, 'M4 13Q4 2.5 12 2.5T20 13', 1.8),
    eggs(3, [7, 11], [12, 9.5], [17, 11]),
    k.filledPath(k.PLANK, 'M2 12.5h20l-3 10H5Z'),
    k.strokedPath(k.WOOD, 'M4 16h16M5 19.3h14', 1.3),
    k.plus(21, 3.5, 3.6),
  ],
  'egg-truck': () => [eggs(2.6, [7, 7.5], [4, 11.5], [9.8, 11.5]), k.pickupTruck(k.TEAL)],
  turret: () => [
    k.box(7, 15, 3.6, 7.5, k.WOOD, 0.5),
    k.box(3, 8.5, 12, 8, k.RED),
    k.filledPath('#7a4a2c', 'M9 1.5L17 9H1Z'),
    k.disc(11, 12.5, 2.4, k.INK),
    k.egg(17, 12, 1.8),
    k.egg(21.5, 9.5, 1.6),
  ],
  chick: () => [
    k.filledPath(k.YELLOW, 'M1 12q0-2 2-2q0-5 4-5t4 5q0 7-4.5 7T1 12Z'),
    k.filledPath(k.ORANGE, 'M10.5 8l2.5 1l-2.5 1.2Z'),
    k.disc(8.3, 8, 0.8, k.INK),
    k.strokedPath(k.ORANGE, 'M5 17v4M8 17v4', 1.3),
    eggs(2.2, [15.5, 11], [20, 11]),
    k.filledPath(k.STEEL, 'M11.5 13h12l-2.5 5h-6.5Z'),
    k.wheel(18, 20, 2.2),
  ],
  hen: () => [
    k.filledPath(k.RED, 'M14.5 4.5q0-3.5 2-2q1.5-2 2.5 0q2.5-.5 1.5 2.5Z'),
    k.filledPath('#f0e6d8', 'M1.5 5.5q5 1 6.5 5q4 1 5.5-2.5Q14 3.5 17.5 3.5T21 8q1 11.5-9 11.5Q1.5 19 1.5 5.5Z'),
    k.filledPath(k.ORANGE, 'M20.5 6.5L23.5 8l-3 1Z'),
    k.disc(18, 6.8, 0.9, k.INK),
    k.strokedPath('#c0a88a', 'M7 13.5q4 3 7-1', 1.4),
    k.strokedPath(k.ORANGE, 'M10 19.5v3M14 19v3.5', 1.5),
  ],
  gaggle: () => [
    [4, 11, 18].map((x) => goose(x)).flat(),
    k.box(1, 14, 22, 5.5, k.RED, 1.2),
    k.wheel(6, 20, 2.5),
    k.wheel(18, 20, 2.5),
  ],
  biglay: () => [
    k.filledPath('#d98a4a', 'M5 3.5q4 0 5 2.5q3 0 3-2.5T15.5 1T18 3.5Q18 11 11.5 11T5 3.5Z'),
    k.filledPath(k.RED, 'M14 1.2q1.5-2 3 .2Z'),
    k.disc(16, 3.5, 0.7, k.INK),
    k.filledPath(k.ORANGE, 'M17.8 3.5l2.5 1l-2.5.8Z'),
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
    k.plus(21, 8.5, 3.4),
  ],

  'tack-toss': () => [
    k.nail(7, 3.5, 10),
    k.nail(12, 1.5, 12),
    k.nail(17, 3.5, 10),
    k.filledPath('#b98046', 'M4 12L.8 8.5L4 7.5l4 4.5ZM20 12l3.2-3.5l-3.2-1l-4 4.5Z'),
    k.box(3.5, 11.5, 17, 11, '#d9a066', 0.8),
    k.filledPath('#f0d2a0', 'M10.5 11.5h3v5h-3Z'),
  ],
  'tack-truck': () => [
    k.nail(3.5, 5, 9),
    k.nail(7, 5, 9),
    k.nail(10.5, 5, 9),
    k.pickupTruck(k.TEAL),
    k.strokedPath(k.WOOD, 'M2 11.5h10', 1.4),
  ],
  'tack-crew': () => [
    k.strokedPath(k.TEAL, 'M9 10V3.5M19 10V3.5M7 3h14', 1.9),
    k.filledPath(k.TEAL, 'M4 11.5h5V9h12.5v7H4Z'),
    k.disc(6.8, 16, 6.3, k.STEEL),
    k.disc(6.8, 16, 1.6, k.TEAL),
    k.wheel(19, 18.6, 3.6),
    k.strokedPath(k.SHINE, 'M1 22.8h22', 1.2),
  ],
  nailgun: () => [
    k.strokedPath(k.STEEL, 'M7 15.5L3 22.5M7 15.5L11 22.5', 1.8),
    k.box(1, 5, 12, 6, k.TEAL, 1.8),
    k.filledPath('#0f8f95', 'M3.5 10.5h5l-1 6h-4.5Z'),
    k.box(12.5, 6.3, 2.6, 3.4, k.SHINE, 0.5),
    k.strokedPath(k.SHINE, 'M17 8h6M17 5.8v4.4', 1.9),
    k.strokedPath(k.YELLOW, 'M14.5 4l1.8-2M14.5 12l1.8 2', 1.5),
  ],
  woodpecker: () => [
    woodpecker(),
    k.strokedPath('#9aa4ae', 'M18.5 9.5h4.5M20.8 10v8', 1.8),
    k.box(11, 17.5, 12.5, 5, k.PLANK, 0.8),
  ],
  beaver: () => [
    k.disc(5, 5.5, 2.6, '#7a4a2c'),
    k.disc(19, 5.5, 2.6, '#7a4a2c'),
    k.box(3, 3, 18, 17, '#9a6238', 7.5),
    k.eyes(12, 9.5, 3.8, 1.2),
    k.oval(12, 14, 5.5, 3.4, '#d9a877'),
    k.oval(12, 12, 2, 1.4, k.INK),
    k.filledPath(k.WHITE, 'M9 16.5h2.8v5.5H9ZM12.2 16.5H15v5.5h-2.8Z'),
  ],
  bigpop: () => [
    k.nail(4, 7.5, 8),
    k.nail(9.3, 3.5, 12),
    k.nail(14.6, 6, 9),
    k.nail(19.9, 9, 7),
    k.box(1, 15.5, 22, 6.5, k.PLANK),
    k.strokedPath(k.WOOD, 'M4 19h16', 1.2),
    k.plus(18.5, 3, 4),
  ],
} satisfies k.Drawings;
