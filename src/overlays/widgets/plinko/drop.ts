import { type RandomGenerator, ease, pickWeighted } from '../../kit/kit.ts';
import { BOARD, HOPPER_Y, type PegGrid, PLATES } from './pegGrid.ts';

// Plans the whole fall of a ball before it starts:
// 1. Pick the winning bucket at random, by the weights of the prizes.
// 2. Pick a path through the pegs that ends in this bucket. At each peg, the ball moves half a column to the
//    left or to the right. All paths that end in the bucket are equally likely.
// 3. Calculate the hops from peg to peg, so that the fall takes exactly as long as the streamer has set.
//
// Lengths are in design pixels, times in seconds since the ball has left the hopper.

export interface PegHit {
  /** When the ball hits the peg, and the position of the ball's center at that time. */
  time: number;
  x: number;
  y: number;
  row: number;
  /** The position of the peg in half columns, see `PegGrid`, and its center in design pixels. */
  halfColumn: number;
  peg: { x: number; y: number };
}

interface Hop {
  from: { x: number; y: number };
  to: { x: number; y: number };
  startsAt: number;
  duration: number;
  /** The speed at the start of the hop, in px per second. */
  upwardSpeed: number;
}

export interface BallDrop {
  bucket: number;
  pegHits: readonly PegHit[];
  hops: readonly Hop[];
  gravity: number;
  /** When the ball reaches its bucket, and when it lies still there. */
  reachesBucketAt: number;
  liesStillAt: number;
  bouncesInBucket: readonly { height: number; duration: number }[];
  /** Where the ball lies in the end: the center of the bucket. */
  restX: number;
}

const RADIANS = Math.PI / 180;
/** How high the ball bouncesInBucket in its bucket, first and second time. */
const BOUNCE_HEIGHTS = [15, 5];
/**
 * How much the ball's face turns, compared with a rolling ball. With less rotation, viewers can recognise it.
 */
const ROLL_FACTOR = 0.7;

/**
 * With each move, the ball falls half a column to the left or to the right. Returns how many different paths
 * of `steps` moves lead `offset` half columns to the right.
 */
const countPaths = (steps: number, offset: number): number => {
  if (Math.abs(offset) > steps || (steps + offset) % 2 !== 0) return 0;
  const right = (steps + offset) / 2;
  let count = 1;
  for (let i = 1; i <= right; i++) count = (count * (steps - right + i)) / i;
  return count;
};

/** Picks a path at random that ends at the half column `end`. All such paths are equally likely. */
const pickPath = (end: number, { rows, columns }: PegGrid, random: RandomGenerator): number[] => {
  const path = [columns];
  for (let row = 0; row < rows; row++) {
    const halfColumn = path[row] ?? columns;
    const remainingRows = rows - row;
    const pathCount = countPaths(remainingRows, end - halfColumn);
    // From a wall, the ball can only move back.
    const goesRight =
      halfColumn <= 0 ||
      (halfColumn < 2 * columns &&
        random() < (pathCount === 0 ? 0.5 : countPaths(remainingRows - 1, end - halfColumn - 1) / pathCount));
    path.push(halfColumn + (goesRight ? 1 : -1));
  }
  return path;
};

export interface BallDropOptions {
  weights: readonly number[];
  seconds: number;
  isMotionReduced?: boolean;
}

export const planDrop = (
  pegGrid: PegGrid,
  { weights, seconds, isMotionReduced = false }: BallDropOptions,
  random: RandomGenerator,
): BallDrop => {
  const { columnsPerBucket, rows, rowHeight, ballRadius, pegRadius } = pegGrid;
  const bucket = pickWeighted(weights, random);
  const column =
    bucket * columnsPerBucket + Math.min(columnsPerBucket - 1, Math.floor(random() * columnsPerBucket));
  const path = pickPath(2 * column + 1, pegGrid, random);

  const contactDistance = ballRadius + pegRadius;
  const pegContacts = path.slice(0, rows).map((halfColumn, row) => {
    const direction = (path[row + 1] ?? halfColumn) - halfColumn;
    const isWall = halfColumn === 0 || halfColumn === 2 * pegGrid.columns;
    const angle = (isWall ? 54 + (random() - 0.5) * 10 : 30 + (random() - 0.5) * 24) * RADIANS;
    const peg = { x: pegGrid.getX(halfColumn), y: pegGrid.getY(row) };
    // The ball touches the peg on the side to which it then falls, but doesn't go through the walls.
    const x = Math.min(
      BOARD.right - ballRadius,
      Math.max(BOARD.left + ballRadius, peg.x + direction * contactDistance * Math.sin(angle)),
    );
    return { x, y: peg.y - Math.sqrt(contactDistance ** 2 - (x - peg.x) ** 2), row, halfColumn, peg };
  });
  const end = { x: pegGrid.getX(2 * column + 1), y: PLATES.top - ballRadius };

  const hopShapes = [...pegContacts, end].map((to, i) => {
    const from = pegContacts[i - 1] ?? { x: BOARD.middle, y: HOPPER_Y };
    const rise =
      i === 0
        ? 0
        : i < rows
          ? rowHeight * (0.4 - (0.22 * i) / (rows - 1)) * (0.72 + 0.56 * random())
          : rowHeight * (0.14 + 0.08 * random());
    const fall = Math.max(4, to.y - from.y);
    return { from, to, rise, relativeDuration: Math.sqrt(2 * rise) + Math.sqrt(2 * rise + 2 * fall) };
  });
  // Choose the gravity so that all hops together take `seconds`.
  const gravityRoot = hopShapes.reduce((sum, { relativeDuration }) => sum + relativeDuration, 0) / seconds;
  const gravity = gravityRoot ** 2;
  let time = 0;
  const hops = hopShapes.map(({ from, to, rise, relativeDuration }) => {
    const hop = {
      from,
      to,
      startsAt: time,
      duration: relativeDuration / gravityRoot,
      upwardSpeed: Math.sqrt(2 * gravity * rise),
    };
    time += hop.duration;
    return hop;
  });

  const bouncesInBucket = BOUNCE_HEIGHTS.map((height) => ({
    height: isMotionReduced ? 0 : height,
    duration: isMotionReduced ? 0 : 2 * Math.sqrt((2 * height) / gravity),
  }));
  return {
    bucket,
    pegHits: pegContacts.map((point, i) => ({ ...point, time: hops[i + 1]?.startsAt ?? time })),
    hops,
    gravity,
    reachesBucketAt: time,
    liesStillAt: time + bouncesInBucket.reduce((sum, bounce) => sum + bounce.duration, 0),
    bouncesInBucket,
    restX: BOARD.left + ((bucket + 0.5) * (BOARD.right - BOARD.left)) / weights.length,
  };
};

export interface BallPosition {
  x: number;
  y: number;
  /** The rotation of the ball's face, in radians. */
  rotation: number;
}

export const getBallPosition = (drop: BallDrop, ballRadius: number, seconds: number): BallPosition => {
  const getRotation = (x: number): number => ((x - BOARD.middle) / ballRadius) * ROLL_FACTOR;
  const lastHop = drop.hops.at(-1);
  if (!lastHop) return { x: drop.restX, y: 0, rotation: 0 };

  if (seconds < drop.reachesBucketAt) {
    const hop = drop.hops.find(({ startsAt, duration }) => seconds < startsAt + duration) ?? lastHop;
    const hopSeconds = Math.min(hop.duration, Math.max(0, seconds - hop.startsAt));
    const x = hop.from.x + ((hop.to.x - hop.from.x) * hopSeconds) / hop.duration;
    return {
      x,
      y: hop.from.y - hop.upwardSpeed * hopSeconds + (drop.gravity * hopSeconds ** 2) / 2,
      rotation: getRotation(x),
    };
  }

  const { to } = lastHop;
  if (seconds >= drop.liesStillAt) return { x: drop.restX, y: to.y, rotation: 0 };
  let sinceLanding = seconds - drop.reachesBucketAt;
  const settledShare = ease.outCubic(sinceLanding / (drop.liesStillAt - drop.reachesBucketAt));
  let bounceHeight = 0;
  for (const { height, duration } of drop.bouncesInBucket) {
    if (sinceLanding < duration) {
      bounceHeight = (4 * height * sinceLanding * (duration - sinceLanding)) / duration ** 2;
      break;
    }
    sinceLanding -= duration;
  }
  // Turn the face upright, the shortest way round.
  const landingRotation = getRotation(to.x);
  const uprightRotation = Math.round(landingRotation / (2 * Math.PI)) * 2 * Math.PI;
  return {
    x: to.x + (drop.restX - to.x) * settledShare,
    y: to.y - bounceHeight,
    rotation: landingRotation + (uprightRotation - landingRotation) * settledShare,
  };
};
