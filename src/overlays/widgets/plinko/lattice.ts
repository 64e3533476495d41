/* The board's measures in design pixels, from the top of the hopper. */
export const BOARD = { width: 560, height: 720, left: 12, right: 548, middle: 280 };
export const ROWS = { first: 146, last: 534 };
/** The prizes' plates, down to the floor */
export const PLATES = { top: 630, floor: 704 };
/** Where the ball waits */
export const HOPPER_Y = 27;

const MAX_ROWS = 14;

/** Pegs stand on half columns, counted from the left wall. Each row moves the ball by one of them. */
export interface Lattice {
  /** Columns to a bucket, and in all */
  columnsPerBucket: number;
  columns: number;
  rows: number;
  rowHeight: number;
  ballRadius: number;
  pegRadius: number;
  getX(halfColumn: number): number;
  getY(row: number): number;
  /** Where the pegs of a row stand */
  getPegs(row: number): number[];
}

const clamp = (value: number, min: number, max: number): number => Math.min(max, Math.max(min, value));

export const createLattice = (buckets: number, wantedRows: number): Lattice => {
  const columnsPerBucket = buckets <= 3 ? 3 : buckets <= 5 ? 2 : 1;
  const columns = buckets * columnsPerBucket;
  const columnWidth = (BOARD.right - BOARD.left) / columns;

  // A peg stands right below the hopper, and those of the last row on the buckets' edges.
  let rows = wantedRows;
  if ((rows - columns - 1) % 2 !== 0) rows += rows < MAX_ROWS ? 1 : -1;
  // The outermost bucket must be within reach.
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
