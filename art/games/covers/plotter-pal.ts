/*
 * Arranges an artist's studio, with framed portraits on the wall and a figure either drawing at an
 * easel or cheering by a ladder. Both layouts start from the same room. Frames are chosen by
 * number and hung just in front of the wall, whose face is at z = -4.7 while the frames are at
 * -4.4.
 */
import { figure } from '../../figure/figure.ts';
import { framedPortrait, INK, portrait } from '../../props/portrait.ts';
import { ladder } from '../../props/things.ts';
import { createRandom } from '../../studio/random.ts';
import { gloss, matte, metal } from '../../studio/paint.ts';
import { ball, box, group, pill, post } from '../../studio/solids.ts';
import { type Cover, TALL, WIDE } from '../Cover.ts';
import { heroes } from '../heroes.ts';

/**
 * Built once when the module loads. Both parts start at y = -0.2: the barrel goes up from there
 * and the tip, turned 180 degrees, goes down. The figure holds it inside another group, so the
 * tilt and offset for the hand stay out of the pen itself.
 */
export const pen = group([
  post('#ff5f5f', 0.17, 0.17, 1.5, { at: [0, -0.2, 0] }),
  post(metal(), 0.17, 0.03, 0.5, { at: [0, -0.2, 0], turn: [180, 0, 0], edgeRadius: 0.03 }),
]);
export const artStudio = () => {
  // Making the generator inside the function restarts it on every call, so both layouts get the
  // same splashes of paint. Each splash draws its two widths, then x, then z, and reordering those
  // draws would rearrange the floor.
  const random = createRandom('studio');
  return [
    box(matte('#ffcfa4'), 40, 26, 0.6, { at: [0, 7, -5] }),
    box(matte('#d99f70'), 40, 1, 16, { at: [0, -1.6, 1] }),
    ...Array.from({ length: 5 }, (_, i) =>
      ball(
        gloss(['#ff5f5f', '#2fbfa0', '#3f6fe0'][i % 3] ?? ''),
        [random(0.2, 0.5), 0.05, random(0.2, 0.4)],
        {
          at: [random(-6, 6), -1.05, random(0, 3.5)],
        },
      ),
    ),
  ];
};

export const cover: Cover = {
  // The easel's parts share a group so that they tilt as one. The sheet's bottom edge, 0.6 - 2.5 =
  // -1.9, sinks slightly into the ledge, whose top is at -1.8. The drawing sits at z = 0.2 to
  // clear the sheet's front face at 0.12.
  landscape: () => ({
    view: { ...WIDE, at: [0, 2.4, 0], lens: 24 },
    things: [
      ...artStudio(),
      framedPortrait(0, { at: [-5.1, 4.2, -4.4], size: 0.85, turn: [0, 0, -4] }),
      framedPortrait(1, { at: [-2.3, 4.9, -4.4], size: 0.72, turn: [0, 0, 3] }),
      framedPortrait(4, { at: [0.2, 4.8, -4.4], size: 0.7, turn: [0, 0, -2] }),
      group(
        [
          ...[-1, 1].map((side) =>
            pill(matte('#a8744a'), 0.15, 7, { at: [side * 1.9, -0.6, -0.5], turn: [6, 0, side * 7] }),
          ),
          box('#a8744a', 4.8, 0.3, 0.7, { at: [0, -1.95, 0.2] }),
          box(matte('#fffdf6'), 4.6, 5, 0.24, { at: [0, 0.6, 0], edgeRadius: 0.06 }),
          portrait(1, INK, { at: [0, 0.5, 0.2], size: 1.55 }),
        ],
        { at: [3, 1.6, -0.8], turn: [-5, -16, 0] },
      ),
      figure(
        {
          ...heroes.dotty,
          stance: {
            rightHand: [2.05, 1.9, 0.35],
            leftHand: [-0.95, 0.9, 0.4],
            headTurn: [0, 10, 6],
            bodyTurn: [0, 0, -5],
          },
          holds: { rightHand: group([pen], { turn: [-30, 0, -62], at: [0.4, 0, 0.1] }) },
          face: { mood: 'glad', lookDirection: [1, 0.2] },
        },
        { at: [-1.9, -1.1, 0.8], turn: [0, 14, 0], size: 1.36 },
      ),
    ],
  }),
  // The third number in each row picks the portrait and also its tilt: (i % 3) × 4 - 4 gives -4, 0
  // or 4 degrees, so portrait 4 hangs straight and 6 leans by -4. Number 5 is missing from the
  // rows because it appears in the foreground instead. Without "as const" the rows would be plain
  // number arrays rather than fixed triples.
  portrait: () => ({
    view: TALL,
    things: [
      ...artStudio(),
      ...(
        [
          [-2.3, 7, 0],
          [0.2, 7.2, 1],
          [2.6, 6.8, 2],
          [-2.5, 4.3, 3],
          [-2.4, 1.7, 4],
          [2.7, 1.6, 6],
        ] as const
      ).map(([x, y, i]) =>
        framedPortrait(i, { at: [x, y, -4.4], size: 0.78, turn: [0, 0, (i % 3) * 4 - 4] }),
      ),
      ladder(4.6, '#e0a060', { at: [0.3, -1.1, 0], turn: [-8, 0, 0], size: 1.25 }),
      figure(
        {
          ...heroes.dotty,
          pose: 'cheer',
          stance: { rightHand: [1.15, 2, 0.3], leftHand: [-0.9, 1.7, 0.7] },
          face: { mood: 'glad', lookDirection: [0.8, 0.6] },
        },
        { at: [0, 1.3, 0.9], turn: [0, 10, 0], size: 1.2 },
      ),
      framedPortrait(5, { at: [1.9, 4.1, 1.3], size: 0.74, turn: [0, 0, -8] }),
    ],
  }),
};
