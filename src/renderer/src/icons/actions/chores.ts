/*
 * Builds action icons from the helpers in `shapes.tsx`, on a grid 24 units wide and high. Each
 * entry is a function that returns its shapes, so nothing is drawn until an icon is rendered. SVG
 * paints later shapes over earlier ones, so the order in a list is part of the drawing: what lies
 * behind comes first, and many shapes run on under the next one to hide their ends. Lists may be
 * nested, because `ActionIconArt` flattens them.
 */
import * as draw from './shapes.tsx';

const SKIN = '#ffd0a8';
/**
 * All banknotes here share the size 7. Callers give two notes turns with opposite signs, so that
 * they lean apart.
 */
const note = (x: number, y: number, turn: number) => draw.tilt(turn, ...draw.banknote(x, y, 7));
/**
 * The pane is inset by 1.8 on each side of the frame: 12 - 2 × 1.8 = 8.4 wide and 9.5 - 2 × 1.8 =
 * 5.9 high. Change these numbers together.
 */
const kitePanel = (x: number, y: number) => [
  draw.box(x, y, 12, 9.5, draw.PLANK, 1),
  draw.box(x + 1.8, y + 1.8, 8.4, 5.9, '#bfeaff', 0.5),
];
/** A floor-cleaning machine from the side: body, wheels, and a brush at the right. */
const floorMachine = (fill: string) => [
  draw.filledPath(fill, 'M2.5 10h5l1.5 4h6l4 1v4.5H2.5Z'),
  draw.strokedPath(draw.STEEL, 'M14.5 14L12.5 8.5h-2', 1.6),
  draw.wheel(7, 19.5, 2.5),
];

/** Icons for games about money, gardens, winter, kitchens and play balls. */
export const CHORES = {
  // The bottom of the sack is one curve in two halves: `q` goes from (21, 20) to (12, 22.5), and
  // `t` mirrors it to (3, 20). The strap at y 8.8 covers the edge of the neck.
  cashdrop: () => [
    note(1.5, 2.5, -18),
    note(15, 3, 20),
    draw.filledPath('#c9a064', 'M8.5 9h7q6.5 6 5.5 11q-1 2.5-9 2.5t-9-2.5Q2 15 8.5 9Z'),
    draw.strokedPath('#8a6a3a', 'M8.5 8.8h7', 2.2),
    draw.ring(12, 16, 3.2, draw.GREEN, 2),
  ],
  // The front note is moved 2 to the left and 3.5 down, so the darker one behind it shows only at
  // the top and right. The band is 11 high, like the front note.
  deposit: () => [
    draw.box(4, 4.5, 18, 11, '#2f9e4f'),
    draw.box(2, 8, 18, 11, '#5ed07e'),
    draw.disc(11, 13.5, 3, '#d8f7dd'),
    draw.filledPath('#178a3a', 'M4 8h3.5v11H4Z'),
  ],
  // The second eye patch mirrors the first around x 12: it starts at 21 instead of 3 and ends at
  // 13 instead of 11. The white eyes must come after the dark patches.
  raccoon: () => [
    draw.filledPath('#8b93a3', 'M2.5 2l6 3h7l6-3l.5 11L12 22L2 13Z'),
    draw.filledPath(draw.WHITE, 'M4 12l8-3l8 3l-8 9Z'),
    draw.filledPath('#343a49', 'M3 10.5q4-2.5 8 0l-1 4.5q-5 1-7-4.5ZM21 10.5q-4-2.5-8 0l1 4.5q5 1 7-4.5Z'),
    draw.eyes(12, 12, 4.3, 1.2, draw.WHITE),
    draw.oval(12, 18.5, 1.8, 1.4, draw.INK),
  ],
  // The handle ends at y 12, one unit below the top of the bag, which is drawn later and hides the
  // ends.
  bagman: () => [
    note(4, 4, -16),
    note(13, 3.5, 14),
    draw.strokedPath('#0f8f95', 'M7.5 12q0-4.5 4.5-4.5t4.5 4.5', 1.8),
    draw.box(1.5, 11, 21, 10.5, draw.TEAL, 4),
    draw.strokedPath('#0f8f95', 'M7 11.5v9.5M17 11.5v9.5', 1.8),
  ],
  // The crates stand in a grid with a step of 10 and a size of 9.5, which leaves gaps of 0.5. The
  // fourth place, at the top right, is left free for the arrow.
  restock: () => [
    draw.crate(1.5, 12.5, 9.5, '#5fc04a', '#2f7f22'),
    draw.crate(11.5, 12.5, 9.5, '#5fc04a', '#2f7f22'),
    draw.crate(1.5, 2.5, 9.5, '#5fc04a', '#2f7f22'),
    draw.arrow(17, 6.2, 10, draw.ORANGE),
  ],
  // The stalks reach down to y 9 and the bag begins at y 8, so the plants seem to grow out of it.
  seed: () => [
    draw.strokedPath(draw.GREEN, 'M8 9V4M12 9V2.5M16 9V4', 1.6),
    draw.filledPath(
      draw.GREEN,
      'M8 5Q4 5 4 1.5Q8 1.5 8 5ZM16 5q4 0 4-3.5Q16 1.5 16 5ZM12 4Q9 3 10 .5Q13 .8 12 4Z',
    ),
    draw.filledPath('#d9b27a', 'M5 8h14l1.5 12q0 2.5-2.5 2.5H6q-2.5 0-2.5-2.5Z'),
    draw.strokedPath('#a67c42', 'M5.5 10.5h13', 1.4),
    draw.strokedPath('#6b4a22', 'M9 15.5l.6 1M14.5 15l-.6 1M11.8 18.5v1', 1.8),
  ],
  // The grass comes last and covers the foot of the post, which ends at y 18.
  sprinkler: () => [
    draw.strokedPath(
      draw.SKY,
      'M9.5 8Q5 3 2 9M14.5 8Q19 3 22 9M10.5 6Q9 1.5 5.5 2M13.5 6Q15 1.5 18.5 2',
      1.7,
    ),
    draw.box(8, 7.5, 8, 3.6, draw.ORANGE, 1.2),
    draw.box(10.8, 10, 2.4, 8, draw.STEEL, 0.4),
    draw.filledPath(draw.GREEN, 'M1.5 22.5q0-5 2-5l1.5 2.5L7 16l2 4l3-3l3 3l2-4l2 4l1.5-2.5q2 0 2 5Z'),
  ],
  // The tank and the cab both end at y 19, and they meet at x 15.5. The wheels come last to
  // overlap that lower edge.
  fertilizer: () => [
    draw.cloud(6, 8, 5.5, '#8be04a'),
    draw.cloud(4, 14, 3, '#b6f07e'),
    draw.filledPath(draw.WHITE, 'M15.5 9.5h3.5l3.5 4.5v5h-7Z'),
    draw.filledPath('#bfeaff', 'M17 11h1.6l2 3H17Z'),
    draw.box(7.5, 12.5, 8, 6.5, '#3e9b2f', 2),
    draw.wheel(10.5, 19.5, 2.4),
    draw.wheel(18.8, 19.5, 2.4),
  ],
  // The ears reach down to y 12.5, but the head is drawn over their lower parts. The pink ovals
  // are narrower and shorter than the ears, which leaves a rim.
  rabbit: () => [
    draw.oval(8, 6.5, 2.8, 6, '#e9e4f0'),
    draw.oval(16, 6.5, 2.8, 6, '#e9e4f0'),
    draw.oval(8, 7, 1.3, 4, draw.PINK),
    draw.oval(16, 7, 1.3, 4, draw.PINK),
    draw.disc(12, 15, 7.6, '#e9e4f0'),
    draw.eyes(12, 13.5, 3.2, 1.1),
    draw.oval(12, 16.5, 1.2, 0.9, draw.PINK),
    draw.strokedPath(draw.INK, 'M12 17.5v1.5', 1),
  ],
  goat: () => [
    draw.strokedPath('#b9a27a', 'M9 6Q9 2 5 1.5M15 6q0-4 4-4.5', 2.4),
    draw.filledPath('#f3efe6', 'M6.5 8L1 9.5q2 4 5.5 3L8 18h8l1.5-5.5q3.5 1 5.5-3L17.5 8q-5.5-5-11 0Z'),
    draw.filledPath('#c9bfa8', 'M9.5 18h5L12 23.5Z'),
    draw.eyes(12, 10, 2.9, 1.1),
    draw.strokedPath(draw.INK, 'M10.5 15.5l1.5 1l1.5-1', 1.2),
  ],
  overgrowth: () => [
    draw.filledPath('#2f9e1f', 'M4 22.5Q5 10 1 4q7 6 7.5 18.5ZM20 22.5Q19 10 23 4q-7 6-7.5 18.5Z'),
    draw.filledPath(draw.GREEN, 'M8 22.5Q10 8 7 1q6 8 6 21.5ZM17 22.5Q15 12 18.5 3Q12 10 11.5 22.5Z'),
  ],

  // The arc of the shadow has the same radius as the ball, 9.5, so that it follows the rim. With
  // round line ends, a stroke only 0.1 long becomes a dot as wide as the stroke, here 1.8.
  snowball: () => [
    draw.disc(12, 12, 9.5, '#eaf5ff'),
    draw.filledPath('#b8d8f2', 'M21.5 12A9.5 9.5 0 0 1 5 18.5Q17 20 21.5 12Z'),
    draw.strokedPath('#9cc6ea', 'M8 9h.1M12.5 7h.1M10.5 13h.1M15.5 11.5h.1', 1.8),
  ],
  // The white load comes first, so that the front of the truck's bed, which begins at y 8.5, hides
  // its lower part.
  dumptruck: () => [
    draw.cloud(7.5, 7.5, 5.5, draw.WHITE),
    draw.filledPath(draw.ORANGE, 'M.8 8.5h13.5l-1.5 8H3Z'),
    draw.filledPath('#d96f00', 'M14.5 9.5h4.5l3.5 4v4h-8Z'),
    draw.filledPath('#bfeaff', 'M16 11h2.3l2 2.7H16Z'),
    draw.box(3, 16, 19.5, 2.4, draw.STEEL, 0.6),
    draw.wheel(7, 19.5, 2.8),
    draw.wheel(18, 19.5, 2.8),
  ],
  // The eyes are drawn twice: white ones of size 1.3, then smaller ones of 0.6 as pupils. In the
  // other order, the white would cover the pupils.
  penguin: () => [
    draw.filledPath(draw.ORANGE, 'M6 20.5h5v2.2H5ZM13 20.5h5l1 2.2h-6Z'),
    draw.filledPath(
      '#44506b',
      'M12 1.5q6.5 0 6.5 7l3.5 7l-3.5-.5q0 6.5-6.5 6.5t-6.5-6.5L2 15.5l3.5-7q0-7 6.5-7Z',
    ),
    draw.oval(12, 14, 4.4, 6.2, draw.WHITE),
    draw.eyes(12, 6.5, 2.3, 1.3, draw.WHITE),
    draw.eyes(12, 6.5, 2.2, 0.6),
    draw.filledPath(draw.ORANGE, 'M9.8 8.5h4.4L12 11.5Z'),
  ],
  // The antlers start at y 8, behind the top of the head, so no gap shows between them.
  reindeer: () => [
    draw.strokedPath('#c99a62', 'M8.5 8L4.5 1.5M6.5 5L2 5.5M15.5 8l4-6.5M17.5 5l4.5.5', 1.8),
    draw.filledPath('#9a6238', 'M7 8.5L2 10q1 3.5 5 3q0 8.5 5 9t5-9q4 .5 5-3l-5-1.5q-5-3-10 0Z'),
    draw.eyes(12, 12, 2.6, 1.1),
    draw.disc(12, 18, 2.7, draw.RED),
  ],
  plowcrew: () => [
    draw.filledPath(draw.TEAL, 'M2 11h8V5h5.5l3 6v7H2Z'),
    draw.filledPath('#bfeaff', 'M11.5 6.5h3l2 4h-5Z'),
    draw.filledPath(draw.ORANGE, 'M19 9.5q-1.5 5 4.5 11.5h-5.5Z'),
    draw.strokedPath(draw.YELLOW, 'M12.5 3.2h.5', 2.2),
    draw.wheel(6, 19, 3),
    draw.wheel(14, 19, 3),
  ],
  avalanche: () => [
    draw.filledPath('#7d8ba5', 'M1 22.5L14 2l9.5 20.5Z'),
    draw.filledPath(draw.WHITE, 'M14 2l3.5 7.5l-3-1.5L11 12L9.5 9Z'),
    draw.disc(6.5, 17.5, 4.6, '#eaf5ff'),
    draw.disc(13.5, 18.5, 4, draw.WHITE),
    draw.disc(19.5, 19.5, 3, '#eaf5ff'),
    draw.disc(4.5, 10.5, 1.6, draw.WHITE),
  ],
  convoy: () => [
    draw.filledPath(draw.YELLOW, 'M4 13l4-1.5L11 7.5h6.5l3 4.5l2.5 1v5.5H4Z'),
    draw.filledPath('#3a5a80', 'M10.5 12l1.7-2.7h1.8V12ZM15.3 9.3h1.5l1.7 2.7h-3.2Z'),
    draw.wheel(9, 18.5, 2.6),
    draw.wheel(18.5, 18.5, 2.6),
    draw.speedLines(0.8, 13.5, 3.5, 2),
    draw.plus(4, 4, 4.5),
  ],

  // Only the body and its specks are tilted. The face is outside `tilt` and stays level, so moving
  // the body means placing the face again by hand.
  hiccup: () => [
    draw.tilt(
      18,
      draw.box(6, 4, 10, 18.5, '#5aa832', 5),
      draw.strokedPath('#8fd95e', 'M8 16h.1M13.5 18h.1M9 19.5h.1', 1.6),
    ),
    draw.eyes(11.5, 10, 2.2, 1.5, draw.WHITE),
    draw.eyes(11.5, 10, 2.2, 0.7),
    draw.oval(11, 14, 1.3, 1.7, draw.INK),
    draw.filledPath('#8fd95e', 'M19 3l4 1.5l-2.5 3.5l-3-1.5Z'),
  ],
  // The ropes end at y 13.5, just inside the parcel, whose top is at y 13. The tape is 9.5 high,
  // like the parcel.
  delivery: () => [
    draw.strokedPath(draw.SHINE, 'M1 4h8M15 4h8M5 4v3.5h14V4', 1.7),
    draw.box(8, 5.5, 8, 5, draw.SKY, 1.6),
    draw.strokedPath(draw.SHINE, 'M8.5 10.5l-2 3M15.5 10.5l2 3', 1.2),
    draw.box(5.5, 13, 13, 9.5, draw.PLANK),
    draw.filledPath(draw.YELLOW, 'M10.5 13h3v9.5h-3Z'),
  ],
  fork: () => [
    draw.strokedPath(draw.SHINE, 'M6.5 2v6q0 4 5.5 4t5.5-4V2M12 2v20', 2.4),
    draw.box(3.5, 4.5, 17, 4.6, '#ff5a24', 1.4),
  ],
  // The glass is translucent, with an opacity of 0.55. The water narrows with it: its right edge
  // goes from x 19 to 17.8, and the left one from 5 to 6.2, the same distance from the center.
  water: () => [
    draw.filledPath('#d8f4ff', 'M4.5 8h15L18 22.5H6Z', 0.55),
    draw.filledPath(draw.SKY, 'M5 13q3.5-2 7 0t7 0l-1.2 8.5H6.2Z'),
    draw.strokedPath(draw.SKY, 'M9 9.5Q8 5 3.5 4M15 9.5Q16 5 20.5 4', 2),
    draw.drop(12, 6, 2.2, draw.SKY),
    draw.strokedPath(draw.WHITE, 'M8.5 15.5l.4 3.5', 1.4),
  ],
  hotsauce: () => [
    draw.flame(17.5, 15.5, 4.5),
    draw.filledPath(draw.RED, 'M3 6q4-3.5 7.5 0q2 9-5 16q-1.5.5-1-1Q7 15 3 6Z'),
    draw.strokedPath('#3e9b2f', 'M6.5 5Q6.5 2 9.5 1.5', 2.2),
    draw.strokedPath('#ffb3b3', 'M8.5 8q.5 3-.5 6', 1.3),
  ],
  // The hose runs from (12, 13) to (19, 18.5). Both ends lie inside shapes that are drawn later,
  // the body and the nozzle, so it seems connected to them.
  vacuum: () => [
    draw.strokedPath(draw.STEEL, 'M12 13Q10 2 17 3.5t2 15', 2),
    draw.box(15, 18, 8, 3.5, draw.SHINE),
    draw.filledPath(draw.RED, 'M1 20.5V16q0-6 6-6t7 6v4.5Z'),
    draw.disc(7.5, 15.5, 2.4, '#ffb3b3'),
    draw.wheel(4, 20.5, 2),
    draw.wheel(11, 20.5, 2),
  ],
  // The fingers begin above the lower edge of the screen, which is at y 16.5, and are drawn over
  // it. The hand therefore seems to hold the screen.
  doctor: () => [
    draw.box(3, 1.5, 18, 15, '#26324d', 1.2),
    draw.strokedPath('#e9f3ff', 'M12 4v10M7 6q5-2.5 10 0M7 9.3q5-2.5 10 0M7.5 12.6q4.5-2.5 9 0', 1.4),
    draw.strokedPath(draw.SKY, 'M15.5 15v3M12.3 15.5v2.5M9 16v2', 2.6),
    draw.box(7.5, 17, 12, 6, draw.SKY, 2.4),
    draw.strokedPath(draw.SKY, 'M19 19l2.5-4', 2.6),
  ],
  // The panel spans x 6 to 18 and y 12 to 21.5, so its center is about (12, 16.8), where the minus
  // sign is placed.
  surgery: () => [
    draw.strokedPath(draw.STEEL, 'M9 1.5L4 9l3.5 4M15 1.5L20 9l-3.5 4M10 5h4', 2.2),
    kitePanel(6, 12),
    draw.minus(12, 16.8, 5),
  ],
  movingday: () => [
    draw.strokedPath(draw.GOLD, 'M10 .8v3.5a2 2 0 1 1-2 2', 2),
    draw.strokedPath(draw.SHINE, 'M10 8L4 12.5M10 8l6 4.5', 1.3),
    kitePanel(3.5, 12),
    draw.plus(20, 7, 5.4, draw.GREEN, 2.2),
  ],
  // The nail goes down to y 15 and the plank begins at y 14.5, so its tip disappears in the wood.
  nail: () => [
    draw.strokedPath(draw.SHINE, 'M8 2.5h8', 2.8),
    draw.strokedPath(draw.STEEL, 'M12 3v12', 2.8),
    draw.box(1.5, 14.5, 21, 7.5, draw.PLANK, 1.2),
    draw.strokedPath(draw.WOOD, 'M4 18.5h6M14 18.5h6', 1.2),
    draw.strokedPath(draw.YELLOW, 'M8.5 12L6 10M15.5 12L18 10M7.5 7L5 6M16.5 7L19 6', 1.5),
  ],
  helper: () => [
    draw.strokedPath(SKIN, 'M17.5 17L21.5 9.5', 2.8),
    draw.filledPath(draw.ORANGE, 'M3 22.5q0-7.5 8-7.5t8 7.5Z'),
    draw.disc(11, 10, 4.8, SKIN),
    draw.filledPath(draw.YELLOW, 'M5.5 8a5.5 6 0 0 1 11 0h1.5v2H4V8Z'),
    draw.eyes(11, 11, 1.7, 0.7),
    draw.strokedPath(draw.WIND, 'M18.5 4.5l-1.5-1.5M23 5l.5-2', 1.2),
  ],

  spill: () => [
    draw.tilt(62, draw.bucket(4.5, 4.5, 12, draw.BLUE)),
    draw.balls(2.2, [17.5, 15], [20.5, 19.5], [15.5, 20.5], [11, 21], [20.5, 10]),
  ],
  // The box comes after the balls and hides everything below y 9.5. Only their upper parts look
  // out.
  crate: () => [
    draw.balls(3, [6, 7], [12, 5], [18, 7], [9, 9], [15, 9]),
    draw.box(2, 9.5, 20, 13, draw.PLANK, 1),
    draw.strokedPath(draw.WOOD, 'M3 14h18M3 18.3h18', 1.4),
  ],
  // The heights add up without gaps: the upper board ends at 11.5 + 3 = 14.5, and the blocks end
  // at 14.5 + 4 = 18.5, where the lower board begins.
  pallet: () => [
    draw.crate(3, 2, 8.5),
    draw.crate(12.5, 2, 8.5),
    draw.box(1, 11.5, 22, 3, '#d9a066', 0.6),
    draw.filledPath(draw.WOOD, 'M2 14.5h4v4H2ZM10 14.5h4v4h-4ZM18 14.5h4v4h-4Z'),
    draw.box(1, 18.5, 22, 3, '#d9a066', 0.6),
  ],
  // The mop is drawn upright around x 12 and then tilted as a whole. The blue clamp comes last
  // because it covers both the end of the handle and the upper ends of the strands.
  mop: () => [
    draw.tilt(
      28,
      draw.box(10.9, 0, 2.2, 13, draw.WOOD, 1),
      draw.strokedPath(
        '#eef2f8',
        'M9 14.5Q5.5 17 5.5 21M10.5 15L9 22M13.5 15L15 22M15 14.5q3.5 2.5 3.5 6.5M12 15v7.5',
        3,
      ),
      draw.box(7.5, 11.5, 9, 3.6, draw.SKY, 1.6),
    ),
  ],
  bagboy: () => [
    draw.disc(12, 7.5, 4.6, SKIN),
    draw.filledPath(draw.RED, 'M7 6.5a5 5.5 0 0 1 10 0h4v1.8H7Z'),
    draw.eyes(12.5, 9.2, 1.7, 0.7),
    draw.filledPath(draw.GREEN, 'M4.5 22.5v-4q0-6 7.5-6t7.5 6v4Z'),
    draw.balls(2.5, [8, 17], [12, 15.5], [16, 17], [12, 20]),
  ],
  // The machine follows the rider, so that its body hides the rider's lower edge.
  nightcrew: () => [
    draw.oval(12, 21.2, 11, 1.8, '#8fd3ff', 0.7),
    draw.disc(7.5, 4, 2.6, SKIN),
    draw.box(5, 6, 5, 6, draw.BLUE, 1.6),
    floorMachine(draw.ORANGE),
    draw.box(15.5, 18, 7, 3, draw.YELLOW, 0.8),
  ],
  bigspill: () => [
    draw.tilt(
      68,
      draw.box(4, 3.5, 12, 15, draw.STEEL, 2),
      draw.strokedPath(draw.SHINE, 'M4 7.5h12M4 14h12', 1.6),
    ),
    draw.balls(2.4, [17.5, 13], [21, 17], [17, 19.5], [12.3, 21], [21, 21.5], [7.5, 21.3]),
  ],
  toss: () => [
    draw.tilt(-18, draw.bucket(5.5, 11.5, 11, draw.ORANGE)),
    draw.balls(2.5, [6.5, 6], [12, 3.5], [17.5, 5.5], [20.5, 10.5]),
  ],
  // The lowest ball reaches y 21.3 + 2.4 = 23.7, just inside the 24 units of the icon. A larger
  // size would cut it off.
  drop: () => [
    draw.strokedPath(draw.SHINE, 'M4 1.5h16l-2.5 9h-11ZM5 5h14M6 8h12M9.5 1.5l1 9M14.5 1.5l-1 9', 1.3),
    draw.balls(2.4, [7, 14.5], [13, 14], [17.5, 17], [9.5, 20.5], [15, 21.3]),
  ],
  sweeper: () => [
    floorMachine(draw.TEAL),
    draw.strokedPath(draw.HAY, 'M16 18.5l-1 3.5M18.5 18.5v3.5M21 18.5l1 3.5', 2),
    draw.balls(2.2, [5, 7], [9.5, 5], [20.5, 11], [17, 7.5]),
  ],
  // The funnel narrows from 12 to 7 units, and the balls spread out again below it.
  flood: () => [
    draw.box(3, 1, 18, 6, draw.SKY, 1.6),
    draw.filledPath(draw.STEEL, 'M6 7h12l-2.5 3h-7Z'),
    draw.balls(
      2.2,
      [12, 12.5],
      [6.5, 14],
      [17.5, 14],
      [9.5, 17.5],
      [15, 18],
      [4.5, 20.5],
      [19.8, 20.5],
      [12, 21.5],
    ),
  ],
  'tub-net': () => [
    draw.strokedPath(draw.WOOD, 'M16 16L22 22', 3),
    draw.strokedPath(draw.SHINE, 'M4 4l12 12M9.5 2l8 8M2 9.5l8 8M16 4L4 16M10 2L2 10M17.5 9.5l-8 8', 0.9),
    draw.balls(3, [8, 6.5], [13, 10], [7, 12.5]),
    draw.ring(10, 10, 8.3, draw.BLUE, 2.2),
  ],
  'tub-host': () => [
    draw.filledPath(draw.PINK, 'M9 .5L13 8.5H5Z'),
    draw.disc(9, 11, 4.3, SKIN),
    draw.eyes(9, 10.5, 1.6, 0.7),
    draw.smile(9, 12.3, 1.5),
    draw.filledPath('#8b5cf6', 'M2.5 22.5q0-7 6.5-7t6.5 7Z'),
    draw.balls(2.1, [16, 14], [20, 14], [18, 11]),
    draw.box(12.5, 16, 11, 2, draw.WHITE),
  ],
} satisfies draw.Drawings;
