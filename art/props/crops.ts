import type { Group } from 'three';
import { felt, gloss, striped } from '../studio/paint.ts';
import { ball, group, lathe, ring, tube, type Placement } from '../studio/solids.ts';

/** One ear of wheat with fat grains, three units long from the origin up. */
const ear = (where: Placement) =>
  group(
    [
      tube(
        gloss('#e0a52a'),
        [
          [0, 0, 0],
          [0.03, 1.2, 0],
          [0, 2.2, 0],
        ],
        0.13,
      ),
      ...[0, 1, 2].flatMap((row) =>
        [-1, 1].map((side) =>
          ball(felt(row % 2 ? '#ffc93a' : '#ffd85a'), [0.2, 0.36, 0.2], {
            at: [side * 0.22, 1.45 + row * 0.46, 0],
            turn: [0, 0, side * -26],
          }),
        ),
      ),
      ball(felt('#ffd85a'), [0.2, 0.4, 0.2], { at: [0, 2.85, 0] }),
    ],
    where,
  );

/** Wheat that grows up from the origin, three units high. With `ribbonColour`, it is tied up as a sheaf. */
export const wheat = (earCount = 3, ribbonColour?: string, where: Placement = {}): Group =>
  group(
    [
      ...Array.from({ length: earCount }, (_, i) => {
        const offset = i - (earCount - 1) / 2;
        return ear({
          at: [offset * 0.26, -Math.abs(offset) * 0.12, (i % 2) * 0.2],
          turn: [0, 0, offset * -15],
        });
      }),
      ribbonColour
        ? ring(gloss(ribbonColour), 0.42, 0.17, { at: [0, 0.7, 0.05], turn: [90, 0, 0] })
        : undefined,
    ],
    where,
  );

/** A cob of corn in its leaves, two and a half units high around the origin. */
export const corn = (where: Placement = {}): Group =>
  group(
    [
      lathe(striped(gloss('#ffd23f'), '#ffb52e', 'checks', 0.3), [
        [0, -1.1],
        [0.6, -0.8],
        [0.66, 0.1],
        [0.4, 1],
        [0, 1.35],
      ]),
      ...[-1, 1].map((side) =>
        tube(
          gloss(side > 0 ? '#5fc04a' : '#4fae3a'),
          [
            [0, -1.25, 0.2],
            [side * 0.62, -0.5, 0.42],
            [side * 1, 0.55, 0.2],
          ],
          [0.36, 0.46, 0.05],
        ),
      ),
    ],
    where,
  );
