import type { Group } from 'three';
import { type Colour, gloss, metal } from '../studio/paint.ts';
import { ball, group, post, tube, type Placement } from '../studio/solids.ts';

/** A robot's claw that reaches down around the origin. It can hold a thing with a radius of one unit. */
export const robotClaw = (colour: Colour = '#ffb52e', where: Placement = {}): Group =>
  group(
    [
      post(metal('#aab4cc'), 0.22, 0.22, 1.3, { at: [0, 1.9, 0] }),
      post(gloss(colour), 0.75, 0.5, 0.6, { at: [0, 1.35, 0], edgeRadius: 0.2 }),
      ...[-1, 1].flatMap((side) => [
        tube(
          gloss(colour),
          [
            [side * 0.45, 1.45, 0],
            [side * 1.3, 0.9, 0.1],
            [side * 1.38, 0, 0.2],
            [side * 0.85, -0.8, 0.3],
          ],
          [0.26, 0.3, 0.26, 0.12],
        ),
        ball(metal('#dbe3f2'), 0.3, { at: [side * 1.3, 0.75, 0.15] }),
      ]),
    ],
    where,
  );
