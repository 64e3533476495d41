import { expect, test } from 'vitest';
import { seedFrom } from '../../kit/kit.ts';
import { getBallPosition, planDrop } from './drop.ts';
import { BOARD, PLATES, createPegGrid } from './pegGrid.ts';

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
  const pegGrid = createPegGrid(buckets, requestedRows);
  expect(pegGrid.rows).toBe(rows);
  // There is a peg right below the hopper, and one at each edge between two buckets.
  expect(pegGrid.getPegs(0).map(pegGrid.getX)).toContain(BOARD.middle);
  const edges = pegGrid.getPegs(rows - 1).map((halfColumn) => halfColumn / (2 * pegGrid.columnsPerBucket));
  expect(edges.filter(Number.isInteger)).toHaveLength(buckets + 1);
  // The ball fits between two pegs.
  const gap = pegGrid.getX(2) - pegGrid.getX(0) - 2 * pegGrid.pegRadius;
  expect(gap).toBeGreaterThan(2 * pegGrid.ballRadius);
});

test('a ball hits a peg in each row, stays between the walls and lands in its bucket on time', () => {
  for (const buckets of [3, 5, 7, 9]) {
    for (const rows of [6, 9, 14]) {
      const pegGrid = createPegGrid(buckets, rows);
      const weights = Array.from({ length: buckets }, (_, i) => i % 3);
      for (let gift = 0; gift < 100; gift++) {
        const drop = planDrop(pegGrid, { weights, seconds: 3 }, seedFrom(`m${gift}#0`));
        expect(weights[drop.bucket]).toBeGreaterThan(0);
        expect(drop.reachesBucketAt).toBeCloseTo(3);
        expect(drop.pegHits.map(({ row }) => row)).toEqual(drop.pegHits.map((_, i) => i));
        for (const { time, x, y, row, halfColumn } of drop.pegHits) {
          expect(pegGrid.getPegs(row)).toContain(halfColumn);
          const ball = getBallPosition(drop, pegGrid.ballRadius, time);
          expect([ball.x, ball.y]).toEqual([expect.closeTo(x, 3), expect.closeTo(y, 3)]);
        }
        const positions = Array.from(
          { length: 300 },
          (_, i) => getBallPosition(drop, pegGrid.ballRadius, i / 100).x,
        );
        expect(Math.min(...positions) - pegGrid.ballRadius).toBeGreaterThanOrEqual(BOARD.left - 1e-6);
        expect(Math.max(...positions) + pegGrid.ballRadius).toBeLessThanOrEqual(BOARD.right + 1e-6);
        const width = (BOARD.right - BOARD.left) / buckets;
        const touch = getBallPosition(drop, pegGrid.ballRadius, drop.reachesBucketAt - 1e-6);
        expect(Math.floor((touch.x - BOARD.left) / width)).toBe(drop.bucket);
        expect(getBallPosition(drop, pegGrid.ballRadius, 99)).toEqual({
          x: drop.restX,
          y: PLATES.top - pegGrid.ballRadius,
          rotation: 0,
        });
      }
    }
  }
});

test('each prize wins as often as its weight says', () => {
  const random = seedFrom('weights');
  const pegGrid = createPegGrid(7, 9);
  const wins = [0, 0, 0, 0, 0, 0, 0];
  for (let i = 0; i < 4000; i++) {
    const { bucket } = planDrop(pegGrid, { weights: [1, 1, 1, 14, 1, 1, 1], seconds: 3 }, random);
    wins[bucket] = (wins[bucket] ?? 0) + 1;
  }
  expect((wins[3] ?? 0) / 4000).toBeCloseTo(0.7, 1);
  expect((wins[0] ?? 0) / 4000).toBeCloseTo(0.05, 1);
});
