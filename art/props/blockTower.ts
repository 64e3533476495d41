import type { Group } from 'three';
import { chance } from '../studio/chance.ts';
import { darker, gloss, lighter, paint, type Pattern } from '../studio/paint.ts';
import { box, group, type Where } from '../studio/solids.ts';

export interface Tower {
  colours: readonly string[];
  count: number;
  /** How far the tower leans: each block is moved sideways a little more than the one below. */
  lean?: number;
  wide?: number;
  seed?: string;
}

/**
 * A tower of toy blocks, standing at height 0. Each block is 0.95 high. `topOf` returns the height of the
 * same tower.
 */
export function blockTower(
  { colours, count, lean = 0, wide = 1.9, seed = 'blocks' }: Tower,
  where: Where = {},
): Group {
  const any = chance(seed);
  const patterns: readonly Pattern[] = ['plain', 'plain', 'columns', 'rows', 'checks', 'dots'];
  return group(
    Array.from({ length: count }, (_, i) => {
      const colour = colours[i % colours.length] ?? '#ff4d5a';
      return box(
        paint(gloss(colour), {
          pattern: any.pick(patterns),
          second: any() > 0.5 ? lighter(colour, 0.45) : darker(colour, 0.2),
          step: 0.36,
          coat: 0.6,
        }),
        wide + any(-0.14, 0.14),
        0.93,
        1.7,
        {
          at: [shift(i, lean) + any(-0.08, 0.08), 0.48 + i * 0.95, 0],
          turn: [0, any(-13, 13), -slope(i, lean)],
          round: 0.17,
        },
      );
    }),
    where,
  );
}

const shift = (i: number, lean: number) => (lean * i * (i + 1)) / 2;
const slope = (i: number, lean: number) => lean * i * 32;

export const topOf = ({
  count,
  lean = 0,
}: Tower): { at: [number, number, number]; turn: [number, number, number] } => ({
  at: [shift(count - 0.5, lean), count * 0.95, 0],
  turn: [0, 0, -slope(count, lean)],
});
