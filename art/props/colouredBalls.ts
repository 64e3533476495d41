import type { Group } from 'three';
import { gloss } from '../studio/paint.ts';
import { ball, group, type Point, type Where } from '../studio/solids.ts';

const COLOURS = ['#ff4b5c', '#ffd21f', '#2f9bff', '#3fc96a', '#a35cff', '#ff8a3d'];

/** One ball for each place, no two neighbours of one colour. */
export const colouredBalls = (places: readonly Point[], radius = 0.5, where: Where = {}): Group =>
  group(
    places.map((at, i) => ball(gloss(COLOURS[i % COLOURS.length] ?? ''), radius, { at })),
    where,
  );
