/*
 * Builds a steam engine and an open wagon that share the same kind of wheels and the same
 * direction of travel, +z. Both are lists of solids at fixed coordinates inside one group, and
 * `where` moves the finished vehicle. The driver and the passengers are ready-made objects, each
 * wrapped in a group that carries its seat position.
 */
import type { Group, Object3D } from 'three';

import { darker, gloss, glow, gold, metal } from '../studio/paint.ts';
import {
  ball,
  box,
  type Point2D,
  group,
  pill,
  type Point,
  post,
  ring,
  type Placement,
} from '../studio/solids.ts';

/**
 * Makes a left and a right wheel for each z in `positions`, so three positions give six wheels.
 * The hub height follows the radius (0.62 gives 0.72, 0.42 gives 0.52), which keeps large and
 * small wheels on the same ground. Each pill spans the wheel, so three of them look like six
 * spokes.
 */
const wheels = (radius: number, positions: readonly number[], colour: string) =>
  positions.flatMap((z) =>
    [-1, 1].map((side) =>
      group(
        [
          ring(gloss(colour), radius, 0.13, { turn: [0, 90, 0] }),
          ball(gold(), [0.13, 0.2, 0.2]),
          ...[0, 60, 120].map((turn) => pill(gloss(colour), 0.06, radius * 1.9, { turn: [turn, 0, 0] })),
        ],
        { at: [side * 1.05, radius + 0.1, z] },
      ),
    ),
  );

/** A steam engine with a face, 5 long, driving towards +z at height 0. */
export function steamEngine(
  colour: string,
  eyeDirection: Point2D = [0, 0],
  driver?: Object3D,
  where: Placement = {},
): Group {
  // A `post` grows from its `at` point. Turned by 90 degrees, this one runs from z -0.5 to 2.4,
  // just behind the centre of the brass knob at 2.5.
  const nose = group([
    post(gloss(colour), 1.12, 1.12, 2.9, { at: [0, 1.95, -0.5], turn: [90, 0, 0], edgeRadius: 0.26 }),
  ]);
  // `eyeDirection` moves the pupils and their glints together by 0.1 for each unit: [1, 0] takes
  // the right pupil from x 0.52 to 0.62. Large values would push them off the eyeballs. The glints
  // need the larger z, or the pupils would hide them. The outer bars of the cowcatcher are turned
  // and set back a little, up to 0.12, to form a fan.
  return group(
    [
      nose,
      // The engine's face: two lamps as eyes, a brass knob as its nose, and the cowcatcher as its moustache.
      ...[-1, 1].flatMap((side) => [
        ball(gloss('#ffffff'), 0.5, { at: [side * 0.58, 2.95, 1.95] }),
        ring(gold(), 0.44, 0.09, { at: [side * 0.58, 2.95, 2.12] }),
        ball('#1c1426', [0.2, 0.25, 0.1], {
          at: [side * 0.52 + eyeDirection[0] * 0.1, 2.95 + eyeDirection[1] * 0.1, 2.42],
        }),
        ball(glow('#ffffff', 0.6), 0.07, {
          at: [side * 0.52 + 0.07 + eyeDirection[0] * 0.1, 3.05 + eyeDirection[1] * 0.1, 2.52],
        }),
      ]),
      ball(gold(), 0.42, { at: [0, 1.95, 2.5] }),
      ...[0.2, 1.3].map((z) => ring(gold(), 1.12, 0.09, { at: [0, 1.95, z] })),
      ring(gold(), 1.02, 0.1, { at: [0, 1.95, 2.3] }),
      post(gloss(colour), 0.3, 0.55, 1.4, { at: [0, 2.95, 0.7], edgeRadius: 0.1 }),
      ring(gold(), 0.52, 0.1, { at: [0, 4.3, 0.7], turn: [90, 0, 0] }),
      box(gloss(darker(colour, 0.12)), 2.5, 2.9, 0.26, { at: [0, 2.3, -0.75], edgeRadius: 0.12 }),
      ...[-1, 1].flatMap((side) => [
        pill(gloss(colour), 0.12, 2, { at: [side * 1.1, 3.2, -2.3] }),
        box(gloss(colour), 0.24, 1.5, 1.8, { at: [side * 1.15, 1.6, -1.6], edgeRadius: 0.1 }),
        ball(glow('#fff3b0', 0.8), 0.22, { at: [side * 0.8, 0.95, 2.45] }),
      ]),
      box(gloss('#ffc83d'), 2.9, 0.3, 2.5, { at: [0, 4, -1.6], edgeRadius: 0.14 }),
      box(metal('#4a5068'), 2.1, 0.5, 5, { at: [0, 0.85, -0.1], edgeRadius: 0.12 }),
      ...[-2, -1, 0, 1, 2].map((i) =>
        post(gloss('#ff4b3a'), 0.16, 0.06, 0.95, {
          at: [i * 0.42, 0.75, 2.6 - Math.abs(i) * 0.06],
          turn: [132, 0, i * 7],
          edgeRadius: 0.05,
        }),
      ),
      ...wheels(0.62, [1.55, 0.15, -1.5], '#ff4b3a'),
      driver ? group([driver], { at: [0, 1.1, -1.75] }) : undefined,
    ],
    where,
  );
}

/** An open railway wagon, 3.6 long, with its passengers. */
export function passengerWagon(
  colour: string,
  passengers: readonly Object3D[],
  where: Placement = {},
): Group {
  // There are four seats, two in front and two behind. From the fifth passenger on, the fallback 0
  // puts everyone at the middle of the wagon, in the same place.
  return group(
    [
      box(gloss(colour), 2.5, 1.3, 3.4, { at: [0, 1.3, 0], edgeRadius: 0.26 }),
      box(gold(), 2.62, 0.2, 3.5, { at: [0, 1.9, 0], edgeRadius: 0.09 }),
      box(metal('#4a5068'), 1.8, 0.3, 3.8, { at: [0, 0.6, 0] }),
      ...wheels(0.42, [1.1, -1.1], '#ffc83d'),
      ...[-1, 1].flatMap((x) => [-1, 1].map((z) => pill(gold(), 0.07, 2.4, { at: [x * 1.1, 3, z * 1.5] }))),
      box(gloss(darker(colour, 0.1)), 2.8, 0.26, 3.8, { at: [0, 4.25, 0], edgeRadius: 0.12 }),
      ...passengers.map((passenger, i): Object3D =>
        group([passenger], {
          at: [[-0.55, 0.55, -0.5, 0.5][i] ?? 0, 1.2, [0.8, 0.7, -0.8, -0.7][i] ?? 0] as Point,
        }),
      ),
    ],
    where,
  );
}
