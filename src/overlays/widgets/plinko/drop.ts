import { type RandomSource, ease, pickWeighted } from '../../kit/kit.ts';
import { BOARD, HOPPER, type Lattice, PLATES } from './lattice.ts';

/*
 * The prize is drawn first, by its weight; then a fall that ends there, as likely as any free fall that does. Lengths are
 * design pixels, times seconds from the release.
 */

export interface Strike {
  /** When, and the ball's middle then */
  at: number;
  x: number;
  y: number;
  row: number;
  /** The peg's place in its row, and its middle */
  place: number;
  peg: { x: number; y: number };
}

interface Hop {
  from: { x: number; y: number };
  to: { x: number; y: number };
  start: number;
  seconds: number;
  /** Upwards at its start, px/s */
  lift: number;
}

export interface Drop {
  bucket: number;
  strikes: readonly Strike[];
  hops: readonly Hop[];
  gravity: number;
  /** When the ball touches its bucket, and when it lies still there */
  lands: number;
  rests: number;
  bounces: readonly { height: number; seconds: number }[];
  /** The middle of its bucket */
  home: number;
}

const RADIANS = Math.PI / 180;
/** How high the ball bounces in its bucket */
const BOUNCES = [15, 5];
/** Its face turns less than a rolling ball would, so that one can tell whose it is */
const ROLL = 0.7;

/** How many ways of that many steps to either side end `by` further on. */
const ways = (steps: number, by: number): number => {
  if (Math.abs(by) > steps || (steps + by) % 2 !== 0) return 0;
  const right = (steps + by) / 2;
  let count = 1;
  for (let i = 1; i <= right; i++) count = (count * (steps - right + i)) / i;
  return count;
};

/** A way down to that place, drawn from all those that end there. */
const wayTo = (end: number, { rows, columns }: Lattice, chance: RandomSource): number[] => {
  const way = [columns];
  for (let row = 0; row < rows; row++) {
    const at = way[row] ?? columns;
    const left = rows - row;
    const all = ways(left, end - at);
    // A stud on the wall turns it back.
    const goesRight =
      at <= 0 || (at < 2 * columns && chance() < (all === 0 ? 0.5 : ways(left - 1, end - at - 1) / all));
    way.push(at + (goesRight ? 1 : -1));
  }
  return way;
};

export interface DropOptions {
  weights: readonly number[];
  seconds: number;
  /** The viewer asked for less motion */
  isCalm?: boolean;
}

export const planDrop = (
  lattice: Lattice,
  { weights, seconds, isCalm = false }: DropOptions,
  chance: RandomSource,
): Drop => {
  const { share, rows, rowHeight, ballRadius, pegRadius } = lattice;
  const bucket = pickWeighted(weights, chance);
  const column = bucket * share + Math.min(share - 1, Math.floor(chance() * share));
  const way = wayTo(2 * column + 1, lattice, chance);

  const touching = ballRadius + pegRadius;
  const points = way.slice(0, rows).map((place, row) => {
    const side = (way[row + 1] ?? place) - place;
    const isWall = place === 0 || place === 2 * lattice.columns;
    const angle = (isWall ? 54 + (chance() - 0.5) * 10 : 30 + (chance() - 0.5) * 24) * RADIANS;
    const peg = { x: lattice.x(place), y: lattice.y(row) };
    // On the shoulder that it rolls off, as far as the walls let it.
    const x = Math.min(
      BOARD.right - ballRadius,
      Math.max(BOARD.left + ballRadius, peg.x + side * touching * Math.sin(angle)),
    );
    return { x, y: peg.y - Math.sqrt(touching ** 2 - (x - peg.x) ** 2), row, place, peg };
  });
  const end = { x: lattice.x(2 * column + 1), y: PLATES.top - ballRadius };

  const raw = [...points, end].map((to, i) => {
    const from = points[i - 1] ?? { x: BOARD.middle, y: HOPPER };
    const rise =
      i === 0
        ? 0
        : i < rows
          ? rowHeight * (0.4 - (0.22 * i) / (rows - 1)) * (0.72 + 0.56 * chance())
          : rowHeight * (0.14 + 0.08 * chance());
    const fall = Math.max(4, to.y - from.y);
    return { from, to, rise, length: Math.sqrt(2 * rise) + Math.sqrt(2 * rise + 2 * fall) };
  });
  // One gravity for the whole fall: the hops' times follow from it.
  const root = raw.reduce((sum, { length }) => sum + length, 0) / seconds;
  const gravity = root ** 2;
  let start = 0;
  const hops = raw.map(({ from, to, rise, length }) => {
    const hop = { from, to, start, seconds: length / root, lift: Math.sqrt(2 * gravity * rise) };
    start += hop.seconds;
    return hop;
  });

  const bounces = BOUNCES.map((height) => ({
    height: isCalm ? 0 : height,
    seconds: isCalm ? 0 : 2 * Math.sqrt((2 * height) / gravity),
  }));
  return {
    bucket,
    strikes: points.map((point, i) => ({ ...point, at: hops[i + 1]?.start ?? start })),
    hops,
    gravity,
    lands: start,
    rests: start + bounces.reduce((sum, bounce) => sum + bounce.seconds, 0),
    bounces,
    home: BOARD.left + ((bucket + 0.5) * (BOARD.right - BOARD.left)) / weights.length,
  };
};

export interface BallPlace {
  x: number;
  y: number;
  /** Radians that its face has turned */
  turn: number;
}

export const ballAt = (drop: Drop, ballRadius: number, seconds: number): BallPlace => {
  const turnAt = (x: number): number => ((x - BOARD.middle) / ballRadius) * ROLL;
  const last = drop.hops.at(-1);
  if (!last) return { x: drop.home, y: 0, turn: 0 };

  if (seconds < drop.lands) {
    const hop = drop.hops.find(({ start, seconds: length }) => seconds < start + length) ?? last;
    const t = Math.min(hop.seconds, Math.max(0, seconds - hop.start));
    const x = hop.from.x + ((hop.to.x - hop.from.x) * t) / hop.seconds;
    return { x, y: hop.from.y - hop.lift * t + (drop.gravity * t ** 2) / 2, turn: turnAt(x) };
  }

  const { to } = last;
  if (seconds >= drop.rests) return { x: drop.home, y: to.y, turn: 0 };
  let since = seconds - drop.lands;
  const settled = ease.outCubic(since / (drop.rests - drop.lands));
  let up = 0;
  for (const { height, seconds: length } of drop.bounces) {
    if (since < length) {
      up = (4 * height * since * (length - since)) / length ** 2;
      break;
    }
    since -= length;
  }
  // Its face comes to rest upright, by the shortest way.
  const turned = turnAt(to.x);
  const upright = Math.round(turned / (2 * Math.PI)) * 2 * Math.PI;
  return {
    x: to.x + (drop.home - to.x) * settled,
    y: to.y - up,
    turn: turned + (upright - turned) * settled,
  };
};
