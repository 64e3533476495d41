import { gloss, skin } from '../../studio/paint.ts';
import { ball, box, group, tube } from '../../studio/solids.ts';
import type { Stickers } from '../Stickers.ts';

export const stickers: Stickers = {
  steal: () =>
    group([
      tube(
        skin('#ffe6d6'),
        [
          [2, 2, -0.4],
          [1.1, 1.7, -0.2],
          [0.3, 1, 0],
        ],
        0.46,
      ),
      ...[-0.75, -0.25, 0.25, 0.72].map((x, i) =>
        tube(
          skin('#ffe6d6'),
          [
            [0.2 + x * 0.5, 1, 0.2],
            [x, 0.75, 0.95],
            [x * 1.1, -0.15 + (i % 3) * 0.05, 1.02],
          ],
          0.24,
        ),
      ),
      ball(skin('#ffe6d6'), [0.85, 0.6, 0.7], { at: [0.15, 0.85, 0.2] }),
      box(gloss('#2f6dff'), 2.3, 1.25, 1.4, { at: [0, -0.2, 0.1], turn: [0, 0, -6], round: 0.28 }),
      box(gloss('#2fd0c0'), 1.7, 1, 1.2, { at: [-0.25, -1.35, 0], turn: [0, 0, 10], round: 0.26 }),
    ]),
};
