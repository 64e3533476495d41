import { expect, test } from 'vitest';
import { seedFrom } from '../../kit/kit.ts';
import { getBallPosition, planDrop } from './drop.ts';
import { BOARD, PLATES, createLattice } from './lattice.ts';

test.each([
  [3, 9, 10],
  [4, 9, 9],
  [5, 9, 9],
  [6, 9, 9],
  [7, 9, 10],
  [8, 9, 9],
  [9, 9, 10],
  [7, 6, 6],
  [7, 7, 8],
  [9, 6, 8],
  [5, 6, 9],
  [8, 14, 13],
])('%i buckets and %i rows make a board of %i rows', (buckets, requestedRows, rows) => {
  const lattice = createLattice(buckets, requestedRows);
  expect(lattice.rows).toBe(rows);
  // There is a peg right below the hopper, and one at each edge between two buckets.
  expect(lattice.getPegs(0).map(lattice.getX)).toContain(BOARD.middle);
  const edges = lattice.getPegs(rows - 1).map((halfColumn) => halfColumn / (2 * lattice.columnsPerBucket));
  expect(edges.filter(Number.isInteger)).toHaveLength(buckets + 1);
  // The ball fits between two pegs.
  const gap = lattice.getX(2) - lattice.getX(0) - 2 * lattice.pegRadius;
  expect(gap).toBeGreaterThan(2 * lattice.ballRadius);
});

test('a ball hits a peg in each row, stays between the walls and lands in its bucket on time', () => {
  for (const buckets of [3, 5, 7, 9]) {
    for (const rows of [6, 9, 14]) {
      const lattice = createLattice(buckets, rows);
      const weights = Array.from({ length: buckets }, (_, i) => i % 3);
      for (let gift = 0; gift < 100; gift++) {
        const drop = planDrop(lattice, { weights, seconds: 3 }, seedFrom(`m${gift}#0`));
        expect(weights[drop.bucket]).toBeGreaterThan(0);
        expect(drop.landsAt).toBeCloseTo(3);
        expect(drop.pegHits.map(({ row }) => row)).toEqual(drop.pegHits.map((_, i) => i));
        for (const { time, x, y, row, halfColumn } of drop.pegHits) {
          expect(lattice.getPegs(row)).toContain(halfColumn);
          const ball = getBallPosition(drop, lattice.ballRadius, time);
          expect([ball.x, ball.y]).toEqual([expect.closeTo(x, 3), expect.closeTo(y, 3)]);
        }
        const positions = Array.from(
          { length: 300 },
          (_, i) => getBallPosition(drop, lattice.ballRadius, i / 100).x,
        );
        expect(Math.min(...positions) - lattice.ballRadius).toBeGreaterThanOrEqual(BOARD.left - 1e-6);
        expect(Math.max(...positions) + lattice.ballRadius).toBeLessThanOrEqual(BOARD.right + 1e-6);
        const width = (BOARD.right - BOARD.left) / buckets;
        const touch = getBallPosition(drop, lattice.ballRadius, drop.landsAt - 1e-6);
        expect(Math.floor((touch.x - BOARD.left) / width)).toBe(drop.bucket);
        expect(getBallPosition(drop, lattice.ballRadius, 99)).toEqual({
          x: drop.restX,
          y: PLATES.top - lattice.ballRadius,
          rotation: 0,
        });
      }
    }
  }
});

test('each prize wins as often as its weight says', () => {
  const random = seedFrom('weights');
  const lattice = createLattice(7, 9);
  const wins = [0, 0, 0, 0, 0, 0, 0];
  for (let i = 0; i < 4000; i++) {
    const { bucket } = planDrop(lattice, { weights: [1, 1, 1, 14, 1, 1, 1], seconds: 3 }, random);
    wins[bucket] = (wins[bucket] ?? 0) + 1;
  }
  expect((wins[3] ?? 0) / 4000).toBeCloseTo(0.7, 1);
  expect((wins[0] ?? 0) / 4000).toBeCloseTo(0.05, 1);
});
