// Sizes of the board in design pixels, measured from the top of the hopper.
export const BOARD = { width: 560, height: 720, left: 12, right: 548, middle: 280 };
export const ROWS = { first: 146, last: 534 };
/** The plates with the prizes' names, at the bottom of the board. */
export const PLATES = { top: 630, floor: 704 };
/** The center of a ball that waits in the hopper. */
export const HOPPER_Y = 27;

const MAX_ROWS = 14;

/**
 * The grid of the pegs. Their positions are counted in half columns from the left wall, because each row of
 * pegs moves the ball by half a column.
 */
export interface PegGrid {
  columnsPerBucket: number;
  columns: number;
  rows: number;
  rowHeight: number;
  ballRadius: number;
  pegRadius: number;
  getX(halfColumn: number): number;
  getY(row: number): number;
  /** Returns the positions of all pegs in a row, in half columns. */
  getPegs(row: number): number[];
}

const clamp = (value: number, min: number, max: number): number => Math.min(max, Math.max(min, value));

export const createPegGrid = (bucketCount: number, requestedRows: number): PegGrid => {
  const columnsPerBucket = bucketCount <= 3 ? 3 : bucketCount <= 5 ? 2 : 1;
  const columns = bucketCount * columnsPerBucket;
  const columnWidth = (BOARD.right - BOARD.left) / columns;

  // There must be a peg right below the hopper, and in the last row one at each edge between two buckets. For
  // this, the number of rows must be odd if there is an even number of columns, and the other way round.
  let rows = requestedRows;
  if ((rows - columns - 1) % 2 !== 0) rows += rows < MAX_ROWS ? 1 : -1;
  // With fewer rows, the ball couldn't reach the outer buckets.
  while (rows < columns - 1) rows += 2;
  const rowHeight = (ROWS.last - ROWS.first) / (rows - 1);

  return {
    columnsPerBucket,
    columns,
    rows,
    rowHeight,
    ballRadius: clamp(0.3 * columnWidth, 13, 21),
    pegRadius: clamp(0.1 * columnWidth, 6, 8.5),
    getX: (halfColumn) => BOARD.left + (halfColumn * columnWidth) / 2,
    getY: (row) => ROWS.first + row * rowHeight,
    getPegs(row) {
      const firstPeg = (columns + row) % 2;
      return Array.from({ length: columns + 1 - firstPeg }, (_, i) => firstPeg + 2 * i);
    },
  };
};
