import type { Group } from 'three';
import { createRandom } from '../studio/random.ts';
import { darker, gloss, lighter, paint, type Pattern } from '../studio/paint.ts';
import { box, group, type Placement } from '../studio/solids.ts';

export interface BlockTowerTraits {
  colours: readonly string[];
  blockCount: number;
  /** How far the tower leans: each block is moved sideways a little more than the one below. */
  lean?: number;
  width?: number;
  seed?: string;
}

/**
 * A tower of toy blocks, standing at height 0. Each block is 0.95 high. `getTowerTop` returns where a thing
 * on top of the same tower stands.
 */
export function blockTower(
  { colours, blockCount, lean = 0, width = 1.9, seed = 'blocks' }: BlockTowerTraits,
  where: Placement = {},
): Group {
  const random = createRandom(seed);
  const patterns: readonly Pattern[] = ['plain', 'plain', 'columns', 'rows', 'checks', 'dots'];
  return group(
    Array.from({ length: blockCount }, (_, i) => {
      const colour = colours[i % colours.length] ?? '#ff4d5a';
      return box(
        paint(gloss(colour), {
          pattern: random.pick(patterns),
          patternColour: random() > 0.5 ? lighter(colour, 0.45) : darker(colour, 0.2),
          patternSize: 0.36,
          lacquer: 0.6,
        }),
        width + random(-0.14, 0.14),
        0.93,
        1.7,
        {
          at: [shift(i, lean) + random(-0.08, 0.08), 0.48 + i * 0.95, 0],
          turn: [0, random(-13, 13), -slope(i, lean)],
          edgeRadius: 0.17,
        },
      );
    }),
    where,
  );
}

const shift = (i: number, lean: number) => (lean * i * (i + 1)) / 2;
const slope = (i: number, lean: number) => lean * i * 32;

export const getTowerTop = ({
  blockCount,
  lean = 0,
}: BlockTowerTraits): { at: [number, number, number]; turn: [number, number, number] } => ({
  at: [shift(blockCount - 0.5, lean), blockCount * 0.95, 0],
  turn: [0, 0, -slope(blockCount, lean)],
});
