import { figure } from '../../figure/figure.ts';
import { cloud } from '../../props/outdoors.ts';
import { far } from '../../studio/bake.ts';
import { chance } from '../../studio/chance.ts';
import { felt, gloss, matte, metal, paint, type Pattern } from '../../studio/paint.ts';
import { ball, box, group, pill, type Point, post, ring, tube } from '../../studio/solids.ts';
import { type Cover, TALL, WIDE } from '../Cover.ts';

/** A toy biplane, three units long, its nose to +z; the pilot looks `aside`. */
const plane = (aside: number, where: { at: Point; turn: Point; size: number }) =>
  group(
    [
      tube(
        gloss('#e8333f'),
        [
          [0, 0, 1.25],
          [0, 0, 0.2],
          [0, 0.1, -1.2],
          [0, 0.28, -2.1],
        ],
        [0.78, 0.72, 0.36, 0.16],
      ),
      post('#ffd23f', 0.6, 0.5, 0.35, { at: [0, 0, 1.5], turn: [90, 0, 0] }),
      ball('#ffffff', 0.24, { at: [0, 0, 2] }),
      ...[0, 90].map((turn) =>
        group([ball(matte('#8a5a34'), [1.25, 0.17, 0.06])], { at: [0, 0, 2.02], turn: [0, 0, turn + 24] }),
      ),
      box(gloss('#ffffff'), 5.6, 0.24, 1.25, { at: [0, -0.3, 0.5], round: 0.1 }),
      ...[-1, 1].flatMap((side) => [
        box('#e8333f', 1, 0.27, 1.28, { at: [side * 2.1, -0.3, 0.5], round: 0.1 }),
        ring('#2b2638', 0.24, 0.13, { at: [side * 0.6, -1, 0.8], turn: [0, 90, 0] }),
        pill(metal(), 0.05, 0.7, { at: [side * 0.5, -0.7, 0.8], turn: [0, 0, side * 18] }),
      ]),
      box('#e8333f', 1.7, 0.14, 0.6, { at: [0, 0.34, -2], round: 0.06 }),
      box('#ffd23f', 0.16, 0.9, 0.65, { at: [0, 0.75, -2.05], round: 0.07 }),
      figure(
        {
          colour: felt('#ffffff'),
          head: 'egg',
          snout: 'bill',
          muzzle: '#ff9a1f',
          hat: 'cap',
          hatColour: '#8a5a34',
          hatTrim: '#8a5a34',
          dress: 'scarf',
          dressColour: '#3aa6d9',
          pose: 'wave',
          face: { mood: 'glad', eyes: 'white', eyeSize: 1.15, at: [0, 0.1] },
        },
        { at: [0, -0.85, -0.4], turn: [0, aside, 0], size: 1.2 },
      ),
    ],
    where,
  );
const FLAGS: readonly (readonly [string, string, Pattern])[] = [
  ['#e8333f', '#ffffff', 'rows'],
  ['#2f8a5a', '#ffd23f', 'columns'],
  ['#3f6fe0', '#ffffff', 'checks'],
  ['#ff9a1f', '#7a3ab8', 'rows'],
  ['#14b3a8', '#ffe27a', 'columns'],
  ['#ff6fa0', '#ffffff', 'dots'],
];
/** Pennants of countries that nobody has been to yet, along a line. */
const pennants = (line: readonly Point[], size: number) =>
  group([
    tube('#ffffff', line, 0.045),
    ...line.slice(1).map(([x, y, z], i) => {
      const [colour, second, pattern] = FLAGS[i % FLAGS.length] ?? ['#e8333f', '#ffffff', 'rows'];
      const [px, py] = line[i] ?? [x, y];
      return box(paint(matte(colour), { pattern, second, step: 0.42 }), 1.35, 0.95, 0.13, {
        at: [(x + px) / 2, (y + py) / 2 - 0.5 * size, z],
        turn: [0, 0, (Math.atan2(y - py, x - px) * 180) / Math.PI + (x < px ? 180 : 0)],
        size,
        round: 0.06,
      });
    }),
  ]);
const globe = (at: Point, size: number, turn: number) => {
  const any = chance('globe');
  return group(
    [
      ball(gloss('#3aa6d9'), 1),
      ...Array.from({ length: 18 }, (_, i) => {
        const up = 0.92 - (i / 18) * 1.7;
        const angle = i * 2.4;
        const flat = Math.sqrt(1 - up * up);
        return group([ball(felt(i % 2 ? '#6fcf5a' : '#8fdc6a'), [any(0.2, 0.42), any(0.16, 0.34), 0.07])], {
          at: [Math.sin(angle) * flat * 0.98, up * 0.98, Math.cos(angle) * flat * 0.98],
          turn: [-up * 60, (angle * 180) / Math.PI, any(0, 90)],
        });
      }),
      ...[0.6, -0.2, 2.4].map((angle, i) =>
        cloud(`gl${i}`, '#ffffff', {
          at: [Math.sin(angle) * 1.08, 0.3 - i * 0.34, Math.cos(angle) * 1.08],
          size: 0.15,
        }),
      ),
    ],
    { at, size, turn: [10, turn, -14] },
  );
};
const sky = () => [
  far(cloud('f1', '#ffffff', { at: [-7, 5.4, -18], size: 1.9 })),
  far(cloud('f2', '#fff6d8', { at: [7, 0.6, -18], size: 1.9 })),
];

export const cover: Cover = {
  landscape: () => ({
    view: WIDE,
    things: [
      ...sky(),
      globe([-2.6, -1.2, -2.6], 3.3, 0),
      pennants(
        [
          [1.3, 2.7, -0.4],
          [-0.1, 3.7, -0.7],
          [-1.5, 4.35, -0.9],
          [-3, 4.4, -0.9],
          [-4.4, 3.8, -0.7],
          [-5.5, 2.8, -0.4],
          [-6.3, 1.5, 0],
        ],
        1,
      ),
      plane(-40, { at: [2, 1.7, 1], turn: [-4, 56, -8], size: 1.3 }),
    ],
  }),
  portrait: () => ({
    view: TALL,
    things: [
      ...sky(),
      globe([0.2, -0.9, -1.6], 3.2, 40),
      pennants(
        [
          [0.6, 5.1, -0.6],
          [1.9, 4.4, -0.4],
          [2.7, 3.3, 0],
          [2.2, 2.2, 0.8],
          [0.9, 1.5, 1.5],
          [-0.7, 1.1, 1.8],
          [-2.1, 0.6, 1.6],
          [-3.1, -0.3, 1.2],
        ],
        0.95,
      ),
      plane(36, { at: [-0.1, 4.3, 0.8], turn: [4, -50, 8], size: 1.02 }),
    ],
  }),
};
