/*
 * Builds three toy vehicles that face +x and share the same kind of tracks, made once for each
 * side at opposite z. Tracks are 0.95 high and centred on the height they are given, so the ground
 * is at about -0.98 for the tank, -1.58 for the excavator and -1.28 for the bulldozer. Things
 * passed in are treated differently: the tank wraps its `crew` in a group that moves and shrinks
 * it, while the excavator adds its `load` as it is, so the load must already be placed in the
 * excavator's coordinates.
 */
import type { Group, Object3D } from 'three';
import { type Colour, darker, gloss, matte } from '../studio/paint.ts';
import { ball, box, group, pill, post, type Placement } from '../studio/solids.ts';

/**
 * One track with three wheels. The wheels' spacing grows with the length: for 3.3 the outer ones
 * are at 0.36 * 3.3 * 0.85, about 1.01 from the middle. They are centred at z = 0.28 and stand out
 * from the face at 0.31 on the +z side only, which is the side to look from.
 */
const tracks = (length: number, where: Placement): Group =>
  group(
    [
      box(matte('#2f2b40'), length, 0.95, 0.62, { edgeRadius: 0.44 }),
      ...[-0.36, 0, 0.36].map((x) =>
        ball(gloss('#ffd23f'), [0.26, 0.26, 0.14], { at: [x * length * 0.85, 0, 0.28] }),
      ),
    ],
    where,
  );

/**
 * A toy tank, 3.4 long. Its gun points to +x, its tracks stand at height -1. `crew` looks out of the hatch.
 */
export const toyTank = (colour = '#5f9a4a', crew?: Object3D, where: Placement = {}): Group =>
  group(
    [
      ...[0.75, -0.75].map((z) => tracks(3.3, { at: [0, -0.5, z] })),
      box(gloss(colour), 3, 0.7, 1.7, { at: [0, 0.15, 0], edgeRadius: 0.28 }),
      ball(gloss(darker(colour, 0.12)), [1, 0.62, 0.85], { at: [-0.2, 0.72, 0] }),
      pill(gloss(colour), 0.24, 2.2, { at: [1.25, 0.85, 0], turn: [0, 0, -82] }),
      post(gloss(colour), 0.36, 0.36, 0.5, { at: [2.15, 0.97, 0], turn: [0, 0, -82] }),
      crew ? group([crew], { at: [-0.3, 1.5, 0], size: 0.72 }) : undefined,
    ],
    where,
  );

/** An excavator, 4 long, its arm to +x. */
export const excavator = (colour: Colour = '#ffc21f', load?: Object3D, where: Placement = {}): Group =>
  group(
    [
      ...[0.7, -0.7].map((z) => tracks(2.6, { at: [-0.7, -1.1, z] })),
      box(gloss(colour), 2.1, 1, 1.6, { at: [-0.9, -0.2, 0], edgeRadius: 0.3 }),
      box(gloss('#8fe0ff'), 1, 1.1, 1.2, { at: [-0.55, 0.7, 0], edgeRadius: 0.24 }),
      box(gloss(colour), 1.15, 0.28, 1.35, { at: [-0.55, 1.3, 0], edgeRadius: 0.12 }),
      pill(gloss(colour), 0.28, 2.3, { at: [0.75, 0.75, 0.2], turn: [0, 0, -42] }),
      pill(gloss(colour), 0.25, 1.9, { at: [1.75, 0.75, 0.2], turn: [0, 0, 24] }),
      ball(matte('#3a3454'), 0.28, { at: [1.45, 1.55, 0.35] }),
      load,
      post(matte('#3a3454'), 0.55, 0.85, 0.9, {
        at: [2.2, -1, 0.2],
        turn: [0, 0, 18],
        edgeRadius: 0.14,
      }),
    ],
    where,
  );

/** A bulldozer, 3.6 long, its blade to +x. */
export const bulldozer = (colour: Colour = '#ff9a1f', where: Placement = {}): Group =>
  group(
    [
      ...[0.75, -0.75].map((z) => tracks(2.7, { at: [-0.4, -0.8, z] })),
      box(gloss(colour), 2.3, 0.95, 1.5, { at: [-0.1, 0.05, 0], edgeRadius: 0.28 }),
      box(gloss('#8fe0ff'), 1.1, 1.05, 1.3, { at: [-0.75, 0.95, 0], edgeRadius: 0.22 }),
      box(gloss(colour), 1.35, 0.28, 1.5, { at: [-0.75, 1.5, 0], edgeRadius: 0.12 }),
      pill(matte('#3a3454'), 0.14, 0.9, { at: [0.55, 0.8, 0.3] }),
      box(gloss('#8fa0c4'), 0.4, 1.7, 2.6, { at: [1.55, -0.45, 0], turn: [0, 0, -10], edgeRadius: 0.18 }),
      pill(gloss(colour), 0.2, 1.5, { at: [0.9, -0.7, 0.75], turn: [0, 0, 90] }),
    ],
    where,
  );
