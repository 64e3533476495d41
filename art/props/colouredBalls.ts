import type { Group } from 'three';
import { gloss } from '../studio/paint.ts';
import { ball, group, type Point, type Placement } from '../studio/solids.ts';

const COLOURS = ['#ff4b5c', '#ffd21f', '#2f9bff', '#3fc96a', '#a35cff', '#ff8a3d'];

/** A ball at each position. Each has another colour than the one before. */
export const colouredBalls = (positions: readonly Point[], radius = 0.5, where: Placement = {}): Group =>
  group(
    positions.map((at, i) => ball(gloss(COLOURS[i % COLOURS.length] ?? ''), radius, { at })),
    where,
  );
