import * as k from './shapes.tsx';

const pigeon = (x: number, y: number, s: number, fill: string) =>
  k.placeAt(
    x,
    y,
    s,
    k.filledPath(fill, 'M-6 2L-2-1Q-1-5 2-5t3 3.5Q5 4 0 4Z'),
    k.filledPath(k.ORANGE, 'M4.8-3.6L7.3-2.7L4.8-1.9Z'),
    k.disc(2.8, -3, 0.7, k.INK),
  );
/** An arm with a bucket on tracks, reaching left. */
const excavator = (fill: string) => [
  k.strokedPath(fill, 'M14 11L9 4L3.5 9.5', 2.4),
  k.filledPath(k.STEEL, 'M1 9.5h5.5v5Q2 15 1 9.5Z'),
  k.box(11.5, 7, 10, 9.5, fill, 1.6),
  k.box(13, 8.5, 4, 4, '#bfeaff', 0.7),
  k.box(9.5, 17, 13, 5, k.TYRE, 2.5),
  k.strokedPath(k.SHINE, 'M12.5 19.5h7', 1.8, '.1 3.5'),
];

/** Icons for games that take place in streets and fields. */
export const TOWNS = {
  pigeons: () => [
    pigeon(8, 6.5, 1, '#b3bdcc'),
    pigeon(15.5, 12.5, 1, '#8f9cb0'),
    pigeon(7.5, 18.5, 1, '#b3bdcc'),
  ],
  alleyoop: () => [
    k.filledPath(k.YELLOW, 'M8 11Q4 3 .8 5q0 8 6 10ZM16 11q4-8 7.2-6q0 8-6 10Z'),
    k.disc(12, 13, 6.8, '#ff8a2a'),
    k.strokedPath('#7a3510', 'M5.5 13h13M12 6.5v13M7.5 8q4 5 0 10M16.5 8q-4 5 0 10', 1),
  ],
  flowerpot: () => [
    k.strokedPath(k.GREEN, 'M12 14V8M12 13q-4 0-5-3M12 13q4 0 5-3', 1.8),
    k.star(12, 5.5, 5, k.PINK, 6, 0.6),
    k.disc(12, 5.5, 1.8, k.YELLOW),
    k.filledPath('#d2693c', 'M6 15h12l-1.5 7.5h-9Z'),
    k.box(4.8, 13.2, 14.4, 3.2, '#e88554', 0.9),
  ],
  mascot: () => [
    k.disc(5, 5.5, 3.6, '#8a5532'),
    k.disc(19, 5.5, 3.6, '#8a5532'),
    k.disc(12, 13, 9, '#a96b40'),
    k.oval(12, 16.5, 4.6, 3.6, '#f0cfa6'),
    k.eyes(12, 11, 3.6, 1.2),
    k.oval(12, 15.2, 1.8, 1.2, k.INK),
  ],
  dumpster: () => [
    k.filledPath('#2e8b57', 'M2 8h20l-2 11.5H4Z'),
    k.tilt(-7, k.box(1.5, 4.5, 20.5, 3.2, '#45b377', 1.2)),
    k.strokedPath('#1f6b40', 'M8 11v5.5M12 11v5.5M16 11v5.5', 1.5),
    k.wheel(6.5, 20.5, 2),
    k.wheel(17.5, 20.5, 2),
  ],
  scaffold: () => [
    k.strokedPath(k.STEEL, 'M3.5 1v20M20.5 1v20', 1.8),
    k.box(1.5, 16.5, 21, 4, k.YELLOW, 1),
    k.bucket(8, 9.5, 8, k.BLUE),
    k.disc(9, 7.5, 2, k.WHITE),
    k.disc(12.5, 6, 2.6, '#e2f5ff'),
    k.disc(15.5, 8, 1.6, k.WHITE),
  ],
  piano: () => [
    k.filledPath('#5a4a6e', 'M2 3h9q2 0 2.5 4t4 5t4.5 4v2.5H2Z'),
    k.box(2, 13.5, 20, 5.5, k.WHITE, 0.6),
    k.strokedPath(k.INK, 'M5 14v2.5M8 14v2.5M13 14v2.5M16 14v2.5M19 14v2.5', 1.4),
    k.strokedPath('#5a4a6e', 'M4 20v2M20 20v2', 2),
  ],
  buzzer: () => [
    k.box(2.5, 10, 7, 12, k.RED, 2),
    k.box(4, 6.5, 4, 4, k.SHINE, 0.8),
    k.filledPath(k.RED, 'M7 6l7-3.5v10L7 9Z'),
    k.strokedPath(k.YELLOW, 'M16.5 5q1.8 2.5 0 5M19.5 3q3.2 4.5 0 9', 1.8),
  ],
  heckler: () => [
    k.tilt(
      -7,
      k.box(3, 2, 18, 20, '#f1ede2', 1.2),
      k.strokedPath(k.INK, 'M6 6h12', 2.4),
      k.box(5.5, 9.5, 6, 5.5, k.STEEL, 0.5),
      k.strokedPath(k.STEEL, 'M14 10.5h4M14 13.7h4M6.3 18h11.7', 1.3),
    ),
  ],
  bale: () => [
    k.filledPath('#ffdc7a', 'M2 10L6.5 4.5H22L17.5 10Z'),
    k.filledPath('#c98f1e', 'M17.5 10L22 4.5v9.5l-4.5 6Z'),
    k.box(2, 10, 15.5, 10, k.HAY, 0.6),
    k.strokedPath('#a06a12', 'M6.5 20V10L11 4.5M13 20V10l4.5-5.5', 1.2),
    k.strokedPath(k.HAY, 'M2 13H.8M2 18l-1.2.5M8 4.5L7.5 3M14 4.5L15 3M4 20v1.5M15 20l.5 1.5', 1.2),
  ],
  crew: () => [
    k.disc(9, 8.5, 3.6, '#ffd0a8'),
    k.oval(9, 6.5, 7.5, 1.9, k.HAY),
    k.filledPath(k.HAY, 'M5.5 6.5q0-5 3.5-5t3.5 5Z'),
    k.filledPath(k.BLUE, 'M4.5 22v-6q0-3.5 4.5-3.5t4.5 3.5v6Z'),
    k.strokedPath(k.WOOD, 'M18.5 8v9M12 15.5l6.5-1.5', 1.8),
    k.filledPath(k.STEEL, 'M15.5 15.5h6v3.5q-3 5-6 0Z'),
  ],
  pickup: () => [k.strokedPath(k.STEEL, 'M9.5 13V6L4 3.5', 2), k.hayBale(1.5, 4.5, 6, 5), k.pickupTruck(k.RED)],
  combine: () => [
    k.filledPath(k.GREEN, 'M7 5h10l1 6h4v7H7Z'),
    k.box(8.5, 6.5, 6, 4.5, '#bfeaff', 0.8),
    k.disc(4.5, 17, 4, k.RED),
    k.strokedPath(k.HAY, 'M4.5 13.5v7M1 17h7', 1.6),
    k.wheel(12, 18.5, 3.6),
    k.wheel(20, 19.5, 2.5),
  ],
  silo: () => [
    k.oval(12, 7, 7, 5.5, k.HAY),
    k.box(5, 7.5, 14, 14.5, k.STEEL, 1.2),
    k.strokedPath(k.SHINE, 'M5 12h14M5 17h14', 1.4),
    k.strokedPath(k.HAY, 'M4 6.5L2 10M20 6.5l2 3.5M7 8v3M16.5 8v2.5', 1.8),
  ],
  airlift: () => [k.helicopter(k.BLUE, 8.5), k.strokedPath(k.SHINE, 'M8 13v3.5', 1), k.hayBale(3.5, 16, 9.5, 6.5)],
  haypocalypse: () => [
    k.disc(14, 12, 9, k.HAY),
    k.ring(14, 12, 8.2, '#a06a12', 1.3, '3 2'),
    k.strokedPath('#a06a12', 'M14 12q2-2 3 .5t-3 3.5t-4.5-4t5-5t6.5 4.5', 1.3),
    k.speedLines(0.9, 12, 4.5, 3),
  ],
  megadig: () => [excavator(k.GOLD), k.plus(19.5, 3.2, 4)],
  scoop: () => [
    k.strokedPath(k.WOOD, 'M1.8 22L11 13', 2),
    k.strokedPath(k.STEEL, 'M8.5 10.5L14 15.5M10 12q2-5 5-7M13 14.5q5-2 7-5M11.5 13.2q4-3 6-6', 1.5),
    k.strokedPath(k.HAY, 'M12 3.5L15 1.5M17 5l3-3M20 7.5l3-1M7.5 6l2-2.5M20.5 13l2 1', 1.8),
  ],
  crow: () => [
    k.filledPath('#6d789a', 'M1.5 17L9 11Q9 3 14 3t5.5 5Q20 18 11 18Z'),
    k.filledPath(k.HAY, 'M19 6l4.5 2.3L19 10.5Z'),
    k.disc(15.5, 7, 1.6, k.WHITE),
    k.disc(15.9, 7, 0.8, k.INK),
    k.strokedPath('#4a5474', 'M8.5 14.5q4 1 6-2.5', 1.5),
    k.strokedPath(k.HAY, 'M10.5 18v4M14 17.5V22', 1.4),
  ],

  seagull: () => [
    k.filledPath('#eef2f8', 'M12 12Q9 2 2 1.5Q2 10 9 13.5h6Q22 10 22 1.5Q15 2 12 12Z'),
    k.disc(12, 9, 3, k.WHITE),
    k.filledPath(k.ORANGE, 'M12 9.5l4.5 1l-4.5 1.2Z'),
    k.disc(12.3, 8.3, 0.7, k.INK),
    k.strokedPath(k.ORANGE, 'M10 14v3.5M14 14v3.5', 1.4),
    k.box(2.5, 17.5, 19, 4.5, '#a9765a', 0.8),
  ],
  crane: () => [
    k.strokedPath(k.GOLD, 'M7 22V4M2 5.5h20M7 2l11 3.5M7 2L3 5.5', 2),
    k.strokedPath(k.SHINE, 'M18.5 6v5', 1.2),
    k.box(15, 11, 7, 5, k.RED, 0.8),
    k.box(3, 20, 8, 2.5, k.STEEL, 0.8),
  ],
  wrecking: () => [
    k.strokedPath(k.GOLD, 'M2 21.5L9 2.5h6', 2.4),
    k.strokedPath(k.SHINE, 'M15 3v6', 1.4),
    k.disc(15, 15, 6.4, k.SOOT),
    k.disc(12.7, 12.7, 1.4, k.SHINE),
    k.strokedPath(k.YELLOW, 'M22.5 10l-1 .6M23 15h-.5M22.5 20l-1-.6', 1.6),
  ],
  lightning: () => [k.cloud(12, 8, 9, '#c7d2e2'), k.lightningBolt(12, 17, 12.5)],
  demolition: () => [
    k.box(3, 12, 18, 10, k.RED, 1.6),
    k.box(10.8, 4, 2.4, 9, k.STEEL, 0.4),
    k.box(5.5, 2, 13, 3.4, k.SHINE, 1.6),
    k.disc(12, 17, 3.2, '#7a1520'),
    k.disc(12, 16.6, 2.2, '#ff8a8a'),
  ],
  skyhook: () => [
    k.filledPath('#d96f00', 'M1.5 3l5 4l-5 5Z'),
    k.oval(13, 7, 9.5, 5.5, k.ORANGE),
    k.strokedPath('#ffd08a', 'M5 6q8-3 16 0', 1.2),
    k.strokedPath(k.SHINE, 'M9.5 12l-2 4M16.5 12l2 4', 1.1),
    k.box(5, 15.5, 16, 6.5, k.BLUE, 0.8),
    k.strokedPath('#9cc4ff', 'M9 17.5v2.5M13 17.5v2.5M17 17.5v2.5', 1.2),
  ],
  rivet: () => [
    k.box(8, 1, 8, 7, k.GOLD, 1.4),
    k.filledPath(k.STEEL, 'M10 8h4v4.5l-2 2.5l-2-2.5Z'),
    k.filledPath(k.RED, 'M1.5 15h21v2.2h-21ZM1.5 20h21v2.2h-21ZM4 17h3.5v3.5H4ZM16.5 17H20v3.5h-3.5Z'),
    k.strokedPath(k.YELLOW, 'M7 12L4.5 10M17 12l2.5-2M6 14.5H3.5M18 14.5h2.5', 1.4),
  ],
  bricklayer: () => [
    k.filledPath(
      '#d2593c',
      'M1.5 13h8v4h-8ZM10.5 13h12v4h-12ZM1.5 18h4.5v4.5H1.5ZM7 18h10v4.5H7ZM18 18h4.5v4.5H18Z',
    ),
    k.filledPath(k.SHINE, 'M4 11L13.5 2.5L15 10Z'),
    k.strokedPath(k.STEEL, 'M14.5 6l3-.5', 1.5),
    k.strokedPath(k.WOOD, 'M18 5.5l4-1.2', 2.8),
  ],
} satisfies k.Drawings;
