import { type Face, face } from '../studio/face.ts';
import { gloss, gold } from '../studio/paint.ts';
import { ball, group, lathe, type Point, tube, type Placement } from '../studio/solids.ts';
import { heart } from './shapes.ts';

export const VIOLET = '#8a55e8';
/**
 * Blot, the hero of Inkwell: a round head that looks out of an inkwell. Each arm follows one of the
 * `armLines`. The quill isn't included: add it at the end of a line.
 */
export const blotInInkwell = (
  faceTraits: Face,
  armLines: readonly (readonly Point[])[],
  where: Placement = {},
) => {
  const head = group([
    lathe(gloss(VIOLET), [
      [0, -0.4],
      [0.85, -0.3],
      [0.95, 0.1],
      [1.22, 0.75],
      [1.05, 1.65],
      [0, 2.1],
    ]),
  ]);
  return group(
    [
      lathe(gloss('#2b2d6a'), [
        [0, -2.2],
        [1.35, -2.15],
        [1.75, -1.5],
        [1.5, -0.75],
        [1.1, -0.45],
        [1.2, -0.2],
        [1.02, -0.15],
        [0.9, -0.4],
        [0, -0.5],
      ]),
      ball(gold(), [0.42, 0.42, 0.1], { at: [0, -1.4, 1.72] }),
      heart(gloss('#ff6f8a'), { at: [0, -1.4, 1.82], size: 0.2 }),
      head,
      face(head, { eyesCentre: [0, 0.78], size: 1.18, ...faceTraits }),
      ...[
        [-0.5, 1.7],
        [0.1, 1.85],
        [0.55, 1.55],
      ].map(([x = 0, y = 0], i) =>
        ball('#b48cff', [0.2 - i * 0.03, 0.13, 0.08], { at: [x, y, 0.62 - i * 0.1], turn: [-50, 0, 0] }),
      ),
      ...armLines.map((line) => tube(gloss(VIOLET), line, [0.36, 0.27, 0.16])),
    ],
    where,
  );
};
