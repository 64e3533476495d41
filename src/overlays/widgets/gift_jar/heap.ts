/** A round token in the jar: its center in px, and its speed in px per step. */
export interface Disc {
  x: number;
  y: number;
  vx: number;
  vy: number;
}

/** The inside of the jar, in px. */
export interface JarWalls {
  left: number;
  right: number;
  floor: number;
}

/**
 * The length of a simulated step. It is independent of the screen's frame rate: otherwise tokens would fall
 * in slow motion in a web source with 30 frames per second.
 */
export const STEP_MS = 1000 / 60;

const GRAVITY = 0.55;
/** How much of its speed a disc keeps when it bounces off a wall or another disc. */
const BOUNCE_SHARE = 0.28;
/**
 * The smallest speed at which a disc bounces, in px per step. Without this limit, discs would never lie
 * still.
 */
const MIN_BOUNCE_SPEED = 1.5;
/** How much of its sideways speed a disc in the air keeps in each step. */
const AIR_DRAG = 0.992;
/** How much of its sideways speed a disc on the floor keeps in each step. */
const FLOOR_FRICTION = 0.82;
/**
 * How often overlapping discs are pushed apart in each step. With fewer rounds, the lower discs of a full jar
 * would overlap, because the others press on them.
 */
const SEPARATION_ROUNDS = 8;
/** A disc that moves less than this in a step stays where it is, in px. */
const MIN_MOVE = 0.06;
/**
 * The highest speed at which an overlapping disc is pushed away, in px per step. Without this limit, a disc
 * that appears inside the heap would shoot out of it.
 */
const MAX_PUSH_SPEED = 5;

/**
 * Simulates one step: the discs fall and pile up. All have the same radius. Without walls, they fall out of
 * the jar. Returns whether any disc is still moving.
 */
export const simulateHeapStep = (discs: readonly Disc[], radius: number, walls?: JarWalls): boolean => {
  const previousStates = discs.map((disc) => {
    const { x, y } = disc;
    disc.vy += GRAVITY;
    disc.x += disc.vx;
    disc.y += disc.vy;
    return { x, y, vx: disc.vx, vy: disc.vy };
  });
  const closePairs = findClosePairs(discs, 2 * radius);
  for (let round = 0; round < SEPARATION_ROUNDS; round++) {
    for (const [a, b] of closePairs) separate(a, b, 2 * radius);
    if (walls) for (const disc of discs) confine(disc, radius, walls);
  }

  let isMoving = false;
  for (const [i, disc] of discs.entries()) {
    const previousState = previousStates[i];
    if (!previousState) continue;
    const [moveX, moveY] = [disc.x - previousState.x, disc.y - previousState.y];
    if (walls && Math.abs(moveX) < MIN_MOVE && Math.abs(moveY) < MIN_MOVE) {
      Object.assign(disc, { x: previousState.x, y: previousState.y, vx: 0, vy: 0 });
      continue;
    }
    isMoving = true;
    disc.vx = getPushedSpeed(moveX, previousState.vx) * AIR_DRAG;
    disc.vy = getPushedSpeed(moveY, previousState.vy);
    if (walls) bounce(disc, previousState, radius, walls);
  }
  return isMoving;
};

const findClosePairs = (discs: readonly Disc[], maxDistance: number): [Disc, Disc][] => {
  const pairs: [Disc, Disc][] = [];
  const maxSquaredDistance = (maxDistance + 2) ** 2;
  for (const [i, a] of discs.entries()) {
    for (let j = i + 1; j < discs.length; j++) {
      const b = discs[j] as Disc;
      const [dx, dy] = [b.x - a.x, b.y - a.y];
      if (dx * dx + dy * dy < maxSquaredDistance) pairs.push([a, b]);
    }
  }
  return pairs;
};

const separate = (a: Disc, b: Disc, minDistance: number): void => {
  const [dx, dy] = [b.x - a.x, b.y - a.y];
  const distance = Math.hypot(dx, dy);
  if (distance >= minDistance || distance === 0) return;
  const push = (minDistance - distance) / 2 / distance;
  a.x -= dx * push;
  a.y -= dy * push;
  b.x += dx * push;
  b.y += dy * push;
};

/**
 * Keeps a disc between the walls and above the floor. The jar has no lid, because tokens fall in from above.
 */
const confine = (disc: Disc, radius: number, { left, right, floor }: JarWalls): void => {
  disc.x = Math.min(right - radius, Math.max(left + radius, disc.x));
  disc.y = Math.min(floor - radius, disc.y);
};

/** Returns a disc's new speed after other discs have moved it by `move` px. */
const getPushedSpeed = (move: number, speed: number): number =>
  Math.abs(move) > Math.abs(speed)
    ? Math.sign(move) * Math.min(Math.abs(move), Math.max(Math.abs(speed), MAX_PUSH_SPEED))
    : move;

/**
 * Lets a disc bounce off the floor, the walls and discs below it. `impact` is its speed before it hit them.
 */
const bounce = (
  disc: Disc,
  impact: Pick<Disc, 'vx' | 'vy'>,
  radius: number,
  { left, right, floor }: JarWalls,
): void => {
  if (impact.vy > MIN_BOUNCE_SPEED && disc.vy < impact.vy / 2) disc.vy = -impact.vy * BOUNCE_SHARE;
  if (disc.y >= floor - radius) disc.vx *= FLOOR_FRICTION;
  if (disc.x <= left + radius && impact.vx < -MIN_BOUNCE_SPEED) disc.vx = -impact.vx * BOUNCE_SHARE;
  if (disc.x >= right - radius && impact.vx > MIN_BOUNCE_SPEED) disc.vx = -impact.vx * BOUNCE_SHARE;
};
