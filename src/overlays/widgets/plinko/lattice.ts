/* The board's measures in design pixels, from the top of the hopper. */
export const BOARD = { width: 560, height: 720, left: 12, right: 548, middle: 280 };
export const ROWS = { first: 146, last: 534 };
/** The prizes' plates, down to the floor */
export const PLATES = { top: 630, floor: 704 };
/** Where the ball waits */
export const HOPPER = 27;

const MOST_ROWS = 14;

/** Pegs stand on half columns, counted from the left wall. Each row moves the ball by one of them. */
export interface Lattice {
  /** Columns to a bucket, and in all */
  share: number;
  columns: number;
  rows: number;
  rowHeight: number;
  ballRadius: number;
  pegRadius: number;
  x(place: number): number;
  y(row: number): number;
  /** Where the pegs of a row stand */
  pegs(row: number): number[];
}

const clamp = (value: number, from: number, to: number): number => Math.min(to, Math.max(from, value));

export const latticeOf = (buckets: number, wantedRows: number): Lattice => {
  const share = buckets <= 3 ? 3 : buckets <= 5 ? 2 : 1;
  const columns = buckets * share;
  const column = (BOARD.right - BOARD.left) / columns;

  // A peg stands right below the hopper, and those of the last row on the buckets' edges.
  let rows = wantedRows;
  if ((rows - columns - 1) % 2 !== 0) rows += rows < MOST_ROWS ? 1 : -1;
  // The outermost bucket must be within reach.
  while (rows < columns - 1) rows += 2;
  const rowHeight = (ROWS.last - ROWS.first) / (rows - 1);

  return {
    share,
    columns,
    rows,
    rowHeight,
    ballRadius: clamp(0.3 * column, 13, 21),
    pegRadius: clamp(0.1 * column, 6, 8.5),
    x: (place) => BOARD.left + (place * column) / 2,
    y: (row) => ROWS.first + row * rowHeight,
    pegs(row) {
      const first = (columns + row) % 2;
      return Array.from({ length: columns + 1 - first }, (_, i) => first + 2 * i);
    },
  };
};
