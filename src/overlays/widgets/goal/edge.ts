import { type Move, MOVES } from '../goal_rounds/goalBar.ts';

/** The kit's ease curve, on which the stylesheet moves the bar: cubic-bezier(0.22, 0.8, 0.28, 1) */
const [X1, Y1, X2, Y2] = [0.22, 0.8, 0.28, 1] as const;

const bezier = (a: number, b: number, u: number): number =>
  3 * a * u * (1 - u) ** 2 + 3 * b * u ** 2 * (1 - u) + u ** 3;

/** How far along a move is after this share of its time. */
export const eased = (time: number): number => {
  let from = 0;
  let to = 1;
  // The curve gives its time too, which only rises: halving finds it to a millionth.
  for (let i = 0; i < 20; i++) {
    const middle = (from + to) / 2;
    if (bezier(X1, X2, middle) < time) from = middle;
    else to = middle;
  }
  return bezier(Y1, Y2, to);
};

export interface Segment {
  /** Shares of the target */
  from: number;
  to: number;
  startedAt: number;
  move: Move;
  /** What the event behind it added, as a share of the target */
  heat: number;
}

export const endOf = ({ startedAt, move }: Segment): number => startedAt + MOVES[move];

/** Where a viewer sees the bar end: it trails the amount while it moves, and nobody has to ask the layout. */
export const edgeAt = (segment: Segment, now: number): number => {
  const { from, to, startedAt, move } = segment;
  if (now >= endOf(segment)) return to;
  return from + (to - from) * eased(Math.max(0, now - startedAt) / MOVES[move]);
};
