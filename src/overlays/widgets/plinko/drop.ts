import { type RandomSource, ease, pickWeighted } from '../../kit/kit.ts';
import { BOARD, HOPPER_Y, type Lattice, PLATES } from './lattice.ts';

/*
 * The prize is drawn first, by its weight; then a fall that ends there, as likely as any free fall that does. Lengths are
 * design pixels, times seconds from the release.
 */

export interface PegHit {
  /** When, and the ball's middle then */
  time: number;
  x: number;
  y: number;
  row: number;
  /** The peg's place in its row, and its middle */
  halfColumn: number;
  peg: { x: number; y: number };
}

interface Hop {
  from: { x: number; y: number };
  to: { x: number; y: number };
  startsAt: number;
  duration: number;
  /** Upwards at its start, px/s */
  upwardSpeed: number;
}

export interface Drop {
  bucket: number;
  pegHits: readonly PegHit[];
  hops: readonly Hop[];
  gravity: number;
  /** When the ball touches its bucket, and when it lies still there */
  landsAt: number;
  restsAt: number;
  bounces: readonly { height: number; duration: number }[];
  /** The middle of its bucket */
  restX: number;
}

const RADIANS = Math.PI / 180;
/** How high the ball bounces in its bucket */
const BOUNCE_HEIGHTS = [15, 5];
/** Its face turns less than a rolling ball would, so that one can tell whose it is */
const ROLL_FACTOR = 0.7;

/** How many ways of that many steps to either side end `by` further on. */
const countPaths = (steps: number, offset: number): number => {
  if (Math.abs(offset) > steps || (steps + offset) % 2 !== 0) return 0;
  const right = (steps + offset) / 2;
  let count = 1;
  for (let i = 1; i <= right; i++) count = (count * (steps - right + i)) / i;
  return count;
};

/** A way down to that place, drawn from all those that end there. */
const drawPath = (end: number, { rows, columns }: Lattice, random: RandomSource): number[] => {
  const path = [columns];
  for (let row = 0; row < rows; row++) {
    const halfColumn = path[row] ?? columns;
    const remainingRows = rows - row;
    const pathCount = countPaths(remainingRows, end - halfColumn);
    // A stud on the wall turns it back.
    const goesRight =
      halfColumn <= 0 || (halfColumn < 2 * columns && random() < (pathCount === 0 ? 0.5 : countPaths(remainingRows - 1, end - halfColumn - 1) / pathCount));
    path.push(halfColumn + (goesRight ? 1 : -1));
  }
  return path;
};

export interface DropOptions {
  weights: readonly number[];
  seconds: number;
  /** The viewer asked for less motion */
  isMotionReduced?: boolean;
}

export const planDrop = (
  lattice: Lattice,
  { weights, seconds, isMotionReduced = false }: DropOptions,
  random: RandomSource,
): Drop => {
  const { columnsPerBucket: share, rows, rowHeight, ballRadius, pegRadius } = lattice;
  const bucket = pickWeighted(weights, random);
  const column = bucket * share + Math.min(share - 1, Math.floor(random() * share));
  const path = drawPath(2 * column + 1, lattice, random);

  const contactDistance = ballRadius + pegRadius;
  const contacts = path.slice(0, rows).map((halfColumn, row) => {
    const direction = (path[row + 1] ?? halfColumn) - halfColumn;
    const isWall = halfColumn === 0 || halfColumn === 2 * lattice.columns;
    const angle = (isWall ? 54 + (random() - 0.5) * 10 : 30 + (random() - 0.5) * 24) * RADIANS;
    const peg = { x: lattice.getX(halfColumn), y: lattice.getY(row) };
    // On the shoulder that it rolls off, as far as the walls let it.
    const x = Math.min(
      BOARD.right - ballRadius,
      Math.max(BOARD.left + ballRadius, peg.x + direction * contactDistance * Math.sin(angle)),
    );
    return { x, y: peg.y - Math.sqrt(contactDistance ** 2 - (x - peg.x) ** 2), row, place: halfColumn, peg };
  });
  const end = { x: lattice.getX(2 * column + 1), y: PLATES.top - ballRadius };

  const hopShapes = [...contacts, end].map((to, i) => {
    const from = contacts[i - 1] ?? { x: BOARD.middle, y: HOPPER_Y };
    const rise =
      i === 0
        ? 0
        : i < rows
          ? rowHeight * (0.4 - (0.22 * i) / (rows - 1)) * (0.72 + 0.56 * random())
          : rowHeight * (0.14 + 0.08 * random());
    const fall = Math.max(4, to.y - from.y);
    return { from, to, rise, relativeDuration: Math.sqrt(2 * rise) + Math.sqrt(2 * rise + 2 * fall) };
  });
  // One gravity for the whole fall: the hops' times follow from it.
  const gravityRoot = hopShapes.reduce((sum, { relativeDuration }) => sum + relativeDuration, 0) / seconds;
  const gravity = gravityRoot ** 2;
  let time = 0;
  const hops = hopShapes.map(({ from, to, rise, relativeDuration }) => {
    const hop = { from, to, start: time, seconds: relativeDuration / gravityRoot, lift: Math.sqrt(2 * gravity * rise) };
    time += hop.seconds;
    return hop;
  });

  const bounces = BOUNCE_HEIGHTS.map((height) => ({
    height: isMotionReduced ? 0 : height,
    seconds: isMotionReduced ? 0 : 2 * Math.sqrt((2 * height) / gravity),
  }));
  return {
    bucket,
    pegHits: contacts.map((point, i) => ({ ...point, at: hops[i + 1]?.start ?? time })),
    hops,
    gravity,
    landsAt: time,
    restsAt: time + bounces.reduce((sum, bounce) => sum + bounce.seconds, 0),
    bounces,
    restX: BOARD.left + ((bucket + 0.5) * (BOARD.right - BOARD.left)) / weights.length,
  };
};

export interface BallPosition {
  x: number;
  y: number;
  /** Radians that its face has turned */
  rotation: number;
}

export const getBallPosition = (drop: Drop, ballRadius: number, seconds: number): BallPosition => {
  const getRotation = (x: number): number => ((x - BOARD.middle) / ballRadius) * ROLL_FACTOR;
  const last = drop.hops.at(-1);
  if (!last) return { x: drop.restX, y: 0, rotation: 0 };

  if (seconds < drop.landsAt) {
    const hop = drop.hops.find(({ startsAt: start, duration }) => seconds < start + duration) ?? last;
    const hopSeconds = Math.min(hop.duration, Math.max(0, seconds - hop.startsAt));
    const x = hop.from.x + ((hop.to.x - hop.from.x) * hopSeconds) / hop.duration;
    return { x, y: hop.from.y - hop.upwardSpeed * hopSeconds + (drop.gravity * hopSeconds ** 2) / 2, rotation: getRotation(x) };
  }

  const { to } = last;
  if (seconds >= drop.restsAt) return { x: drop.restX, y: to.y, rotation: 0 };
  let sinceLanding = seconds - drop.landsAt;
  const settledShare = ease.outCubic(sinceLanding / (drop.restsAt - drop.landsAt));
  let bounceHeight = 0;
  for (const { height, duration } of drop.bounces) {
    if (sinceLanding < duration) {
      bounceHeight = (4 * height * sinceLanding * (duration - sinceLanding)) / duration ** 2;
      break;
    }
    sinceLanding -= duration;
  }
  // Its face comes to rest upright, by the shortest way.
  const landingRotation = getRotation(to.x);
  const uprightRotation = Math.round(landingRotation / (2 * Math.PI)) * 2 * Math.PI;
  return {
    x: to.x + (drop.restX - to.x) * settledShare,
    y: to.y - bounceHeight,
    rotation: landingRotation + (uprightRotation - landingRotation) * settledShare,
  };
};
