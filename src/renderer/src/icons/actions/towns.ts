import * as draw from './shapes.tsx';

const pigeon = (x: number, y: number, s: number, fill: string) =>
  draw.placeAt(
    x,
    y,
    s,
    draw.filledPath(fill, 'M-6 2L-2-1Q-1-5 2-5t3 3.5Q5 4 0 4Z'),
    draw.filledPath(draw.ORANGE, 'M4.8-3.6L7.3-2.7L4.8-1.9Z'),
    draw.disc(2.8, -3, 0.7, draw.INK),
  );
/** An excavator on tracks. Its arm with the bucket reaches to the left. */
const excavator = (fill: string) => [
  draw.strokedPath(fill, 'M14 11L9 4L3.5 9.5', 2.4),
  draw.filledPath(draw.STEEL, 'M1 9.5h5.5v5Q2 15 1 9.5Z'),
  draw.box(11.5, 7, 10, 9.5, fill, 1.6),
  draw.box(13, 8.5, 4, 4, '#bfeaff', 0.7),
  draw.box(9.5, 17, 13, 5, draw.TYRE, 2.5),
  draw.strokedPath(draw.SHINE, 'M12.5 19.5h7', 1.8, '.1 3.5'),
];

/** Icons for games that take place in streets and fields. */
export const TOWNS = {
  pigeons: () => [
    pigeon(8, 6.5, 1, '#b3bdcc'),
    pigeon(15.5, 12.5, 1, '#8f9cb0'),
    pigeon(7.5, 18.5, 1, '#b3bdcc'),
  ],
  alleyoop: () => [
    draw.filledPath(draw.YELLOW, 'M8 11Q4 3 .8 5q0 8 6 10ZM16 11q4-8 7.2-6q0 8-6 10Z'),
    draw.disc(12, 13, 6.8, '#ff8a2a'),
    draw.strokedPath('#7a3510', 'M5.5 13h13M12 6.5v13M7.5 8q4 5 0 10M16.5 8q-4 5 0 10', 1),
  ],
  flowerpot: () => [
    draw.strokedPath(draw.GREEN, 'M12 14V8M12 13q-4 0-5-3M12 13q4 0 5-3', 1.8),
    draw.star(12, 5.5, 5, draw.PINK, 6, 0.6),
    draw.disc(12, 5.5, 1.8, draw.YELLOW),
    draw.filledPath('#d2693c', 'M6 15h12l-1.5 7.5h-9Z'),
    draw.box(4.8, 13.2, 14.4, 3.2, '#e88554', 0.9),
  ],
  mascot: () => [
    draw.disc(5, 5.5, 3.6, '#8a5532'),
    draw.disc(19, 5.5, 3.6, '#8a5532'),
    draw.disc(12, 13, 9, '#a96b40'),
    draw.oval(12, 16.5, 4.6, 3.6, '#f0cfa6'),
    draw.eyes(12, 11, 3.6, 1.2),
    draw.oval(12, 15.2, 1.8, 1.2, draw.INK),
  ],
  dumpster: () => [
    draw.filledPath('#2e8b57', 'M2 8h20l-2 11.5H4Z'),
    draw.tilt(-7, draw.box(1.5, 4.5, 20.5, 3.2, '#45b377', 1.2)),
    draw.strokedPath('#1f6b40', 'M8 11v5.5M12 11v5.5M16 11v5.5', 1.5),
    draw.wheel(6.5, 20.5, 2),
    draw.wheel(17.5, 20.5, 2),
  ],
  scaffold: () => [
    draw.strokedPath(draw.STEEL, 'M3.5 1v20M20.5 1v20', 1.8),
    draw.box(1.5, 16.5, 21, 4, draw.YELLOW, 1),
    draw.bucket(8, 9.5, 8, draw.BLUE),
    draw.disc(9, 7.5, 2, draw.WHITE),
    draw.disc(12.5, 6, 2.6, '#e2f5ff'),
    draw.disc(15.5, 8, 1.6, draw.WHITE),
  ],
  piano: () => [
    draw.filledPath('#5a4a6e', 'M2 3h9q2 0 2.5 4t4 5t4.5 4v2.5H2Z'),
    draw.box(2, 13.5, 20, 5.5, draw.WHITE, 0.6),
    draw.strokedPath(draw.INK, 'M5 14v2.5M8 14v2.5M13 14v2.5M16 14v2.5M19 14v2.5', 1.4),
    draw.strokedPath('#5a4a6e', 'M4 20v2M20 20v2', 2),
  ],
  buzzer: () => [
    draw.box(2.5, 10, 7, 12, draw.RED, 2),
    draw.box(4, 6.5, 4, 4, draw.SHINE, 0.8),
    draw.filledPath(draw.RED, 'M7 6l7-3.5v10L7 9Z'),
    draw.strokedPath(draw.YELLOW, 'M16.5 5q1.8 2.5 0 5M19.5 3q3.2 4.5 0 9', 1.8),
  ],
  heckler: () => [
    draw.tilt(
      -7,
      draw.box(3, 2, 18, 20, '#f1ede2', 1.2),
      draw.strokedPath(draw.INK, 'M6 6h12', 2.4),
      draw.box(5.5, 9.5, 6, 5.5, draw.STEEL, 0.5),
      draw.strokedPath(draw.STEEL, 'M14 10.5h4M14 13.7h4M6.3 18h11.7', 1.3),
    ),
  ],
  bale: () => [
    draw.filledPath('#ffdc7a', 'M2 10L6.5 4.5H22L17.5 10Z'),
    draw.filledPath('#c98f1e', 'M17.5 10L22 4.5v9.5l-4.5 6Z'),
    draw.box(2, 10, 15.5, 10, draw.HAY, 0.6),
    draw.strokedPath('#a06a12', 'M6.5 20V10L11 4.5M13 20V10l4.5-5.5', 1.2),
    draw.strokedPath(draw.HAY, 'M2 13H.8M2 18l-1.2.5M8 4.5L7.5 3M14 4.5L15 3M4 20v1.5M15 20l.5 1.5', 1.2),
  ],
  crew: () => [
    draw.disc(9, 8.5, 3.6, '#ffd0a8'),
    draw.oval(9, 6.5, 7.5, 1.9, draw.HAY),
    draw.filledPath(draw.HAY, 'M5.5 6.5q0-5 3.5-5t3.5 5Z'),
    draw.filledPath(draw.BLUE, 'M4.5 22v-6q0-3.5 4.5-3.5t4.5 3.5v6Z'),
    draw.strokedPath(draw.WOOD, 'M18.5 8v9M12 15.5l6.5-1.5', 1.8),
    draw.filledPath(draw.STEEL, 'M15.5 15.5h6v3.5q-3 5-6 0Z'),
  ],
  pickup: () => [
    draw.strokedPath(draw.STEEL, 'M9.5 13V6L4 3.5', 2),
    draw.hayBale(1.5, 4.5, 6, 5),
    draw.pickupTruck(draw.RED),
  ],
  combine: () => [
    draw.filledPath(draw.GREEN, 'M7 5h10l1 6h4v7H7Z'),
    draw.box(8.5, 6.5, 6, 4.5, '#bfeaff', 0.8),
    draw.disc(4.5, 17, 4, draw.RED),
    draw.strokedPath(draw.HAY, 'M4.5 13.5v7M1 17h7', 1.6),
    draw.wheel(12, 18.5, 3.6),
    draw.wheel(20, 19.5, 2.5),
  ],
  silo: () => [
    draw.oval(12, 7, 7, 5.5, draw.HAY),
    draw.box(5, 7.5, 14, 14.5, draw.STEEL, 1.2),
    draw.strokedPath(draw.SHINE, 'M5 12h14M5 17h14', 1.4),
    draw.strokedPath(draw.HAY, 'M4 6.5L2 10M20 6.5l2 3.5M7 8v3M16.5 8v2.5', 1.8),
  ],
  airlift: () => [
    draw.helicopter(draw.BLUE, 8.5),
    draw.strokedPath(draw.SHINE, 'M8 13v3.5', 1),
    draw.hayBale(3.5, 16, 9.5, 6.5),
  ],
  haypocalypse: () => [
    draw.disc(14, 12, 9, draw.HAY),
    draw.ring(14, 12, 8.2, '#a06a12', 1.3, '3 2'),
    draw.strokedPath('#a06a12', 'M14 12q2-2 3 .5t-3 3.5t-4.5-4t5-5t6.5 4.5', 1.3),
    draw.speedLines(0.9, 12, 4.5, 3),
  ],
  megadig: () => [excavator(draw.GOLD), draw.plus(19.5, 3.2, 4)],
  scoop: () => [
    draw.strokedPath(draw.WOOD, 'M1.8 22L11 13', 2),
    draw.strokedPath(draw.STEEL, 'M8.5 10.5L14 15.5M10 12q2-5 5-7M13 14.5q5-2 7-5M11.5 13.2q4-3 6-6', 1.5),
    draw.strokedPath(draw.HAY, 'M12 3.5L15 1.5M17 5l3-3M20 7.5l3-1M7.5 6l2-2.5M20.5 13l2 1', 1.8),
  ],
  crow: () => [
    draw.filledPath('#6d789a', 'M1.5 17L9 11Q9 3 14 3t5.5 5Q20 18 11 18Z'),
    draw.filledPath(draw.HAY, 'M19 6l4.5 2.3L19 10.5Z'),
    draw.disc(15.5, 7, 1.6, draw.WHITE),
    draw.disc(15.9, 7, 0.8, draw.INK),
    draw.strokedPath('#4a5474', 'M8.5 14.5q4 1 6-2.5', 1.5),
    draw.strokedPath(draw.HAY, 'M10.5 18v4M14 17.5V22', 1.4),
  ],

  seagull: () => [
    draw.filledPath('#eef2f8', 'M12 12Q9 2 2 1.5Q2 10 9 13.5h6Q22 10 22 1.5Q15 2 12 12Z'),
    draw.disc(12, 9, 3, draw.WHITE),
    draw.filledPath(draw.ORANGE, 'M12 9.5l4.5 1l-4.5 1.2Z'),
    draw.disc(12.3, 8.3, 0.7, draw.INK),
    draw.strokedPath(draw.ORANGE, 'M10 14v3.5M14 14v3.5', 1.4),
    draw.box(2.5, 17.5, 19, 4.5, '#a9765a', 0.8),
  ],
  crane: () => [
    draw.strokedPath(draw.GOLD, 'M7 22V4M2 5.5h20M7 2l11 3.5M7 2L3 5.5', 2),
    draw.strokedPath(draw.SHINE, 'M18.5 6v5', 1.2),
    draw.box(15, 11, 7, 5, draw.RED, 0.8),
    draw.box(3, 20, 8, 2.5, draw.STEEL, 0.8),
  ],
  wrecking: () => [
    draw.strokedPath(draw.GOLD, 'M2 21.5L9 2.5h6', 2.4),
    draw.strokedPath(draw.SHINE, 'M15 3v6', 1.4),
    draw.disc(15, 15, 6.4, draw.SOOT),
    draw.disc(12.7, 12.7, 1.4, draw.SHINE),
    draw.strokedPath(draw.YELLOW, 'M22.5 10l-1 .6M23 15h-.5M22.5 20l-1-.6', 1.6),
  ],
  lightning: () => [draw.cloud(12, 8, 9, '#c7d2e2'), draw.lightningBolt(12, 17, 12.5)],
  demolition: () => [
    draw.box(3, 12, 18, 10, draw.RED, 1.6),
    draw.box(10.8, 4, 2.4, 9, draw.STEEL, 0.4),
    draw.box(5.5, 2, 13, 3.4, draw.SHINE, 1.6),
    draw.disc(12, 17, 3.2, '#7a1520'),
    draw.disc(12, 16.6, 2.2, '#ff8a8a'),
  ],
  skyhook: () => [
    draw.filledPath('#d96f00', 'M1.5 3l5 4l-5 5Z'),
    draw.oval(13, 7, 9.5, 5.5, draw.ORANGE),
    draw.strokedPath('#ffd08a', 'M5 6q8-3 16 0', 1.2),
    draw.strokedPath(draw.SHINE, 'M9.5 12l-2 4M16.5 12l2 4', 1.1),
    draw.box(5, 15.5, 16, 6.5, draw.BLUE, 0.8),
    draw.strokedPath('#9cc4ff', 'M9 17.5v2.5M13 17.5v2.5M17 17.5v2.5', 1.2),
  ],
  rivet: () => [
    draw.box(8, 1, 8, 7, draw.GOLD, 1.4),
    draw.filledPath(draw.STEEL, 'M10 8h4v4.5l-2 2.5l-2-2.5Z'),
    draw.filledPath(draw.RED, 'M1.5 15h21v2.2h-21ZM1.5 20h21v2.2h-21ZM4 17h3.5v3.5H4ZM16.5 17H20v3.5h-3.5Z'),
    draw.strokedPath(draw.YELLOW, 'M7 12L4.5 10M17 12l2.5-2M6 14.5H3.5M18 14.5h2.5', 1.4),
  ],
  bricklayer: () => [
    draw.filledPath(
      '#d2593c',
      'M1.5 13h8v4h-8ZM10.5 13h12v4h-12ZM1.5 18h4.5v4.5H1.5ZM7 18h10v4.5H7ZM18 18h4.5v4.5H18Z',
    ),
    draw.filledPath(draw.SHINE, 'M4 11L13.5 2.5L15 10Z'),
    draw.strokedPath(draw.STEEL, 'M14.5 6l3-.5', 1.5),
    draw.strokedPath(draw.WOOD, 'M18 5.5l4-1.2', 2.8),
  ],
} satisfies draw.Drawings;
