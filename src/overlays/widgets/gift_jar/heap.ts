/** A disc in the jar: its middle and its speed, in px and px a step. */
export interface Disc {
  x: number;
  y: number;
  vx: number;
  vy: number;
}

export interface Walls {
  left: number;
  right: number;
  floor: number;
}

/** Steps are this long, whatever the screen's rate: a jar in a browser source of 30 frames must not fall in slow motion. */
export const STEP_MS = 1000 / 60;

const GRAVITY = 0.55;
/** The share of its speed that a disc keeps when it hits a wall or another one */
const BOUNCE = 0.28;
/** Slower hits don't bounce, or nothing would ever lie still. */
const SOFT = 1.5;
/** Air, and the friction of a floor */
const DRAG = 0.992;
const FRICTION = 0.82;
/** One disc carries those above it: with fewer rounds a full jar would sink into itself. */
const ROUNDS = 8;
/** px a step: what moves less lies still */
const STILL = 0.06;
/** px a step: a disc that appears inside a heap is pushed out, not shot out */
const FASTEST_PUSH = 5;

/**
 * Lets all discs of one radius fall and pile up for one step; without walls they fall out. Answers whether anything
 * still moves.
 */
export const stepHeap = (discs: readonly Disc[], radius: number, walls?: Walls): boolean => {
  const before = discs.map((disc) => {
    const { x, y } = disc;
    disc.vy += GRAVITY;
    disc.x += disc.vx;
    disc.y += disc.vy;
    return { x, y, vx: disc.vx, vy: disc.vy };
  });
  const near = neighbours(discs, 2 * radius);
  for (let round = 0; round < ROUNDS; round++) {
    for (const [one, other] of near) separate(one, other, 2 * radius);
    if (walls) for (const disc of discs) confine(disc, radius, walls);
  }

  let isMoving = false;
  for (const [i, disc] of discs.entries()) {
    const start = before[i];
    if (!start) continue;
    const [moveX, moveY] = [disc.x - start.x, disc.y - start.y];
    if (walls && Math.abs(moveX) < STILL && Math.abs(moveY) < STILL) {
      Object.assign(disc, { x: start.x, y: start.y, vx: 0, vy: 0 });
      continue;
    }
    isMoving = true;
    disc.vx = pushed(moveX, start.vx) * DRAG;
    disc.vy = pushed(moveY, start.vy);
    if (walls) bounce(disc, start, radius, walls);
  }
  return isMoving;
};

const neighbours = (discs: readonly Disc[], reach: number): [Disc, Disc][] => {
  const near: [Disc, Disc][] = [];
  const far = (reach + 2) ** 2;
  for (const [i, one] of discs.entries()) {
    for (let j = i + 1; j < discs.length; j++) {
      const other = discs[j] as Disc;
      const [dx, dy] = [other.x - one.x, other.y - one.y];
      if (dx * dx + dy * dy < far) near.push([one, other]);
    }
  }
  return near;
};

const separate = (one: Disc, other: Disc, reach: number): void => {
  const [dx, dy] = [other.x - one.x, other.y - one.y];
  const distance = Math.hypot(dx, dy);
  if (distance >= reach || distance === 0) return;
  const push = (reach - distance) / 2 / distance;
  one.x -= dx * push;
  one.y -= dy * push;
  other.x += dx * push;
  other.y += dy * push;
};

/** There is no lid: discs come in at the top, and a heap may rise over the rim. */
const confine = (disc: Disc, radius: number, { left, right, floor }: Walls): void => {
  disc.x = Math.min(right - radius, Math.max(left + radius, disc.x));
  disc.y = Math.min(floor - radius, disc.y);
};

/** The speed that a disc has after others moved it. */
const pushed = (move: number, speed: number): number =>
  Math.abs(move) > Math.abs(speed)
    ? Math.sign(move) * Math.min(Math.abs(move), Math.max(Math.abs(speed), FASTEST_PUSH))
    : move;

/** Off the floor, off the glass, and off a disc that lay there before. */
const bounce = (
  disc: Disc,
  hit: Pick<Disc, 'vx' | 'vy'>,
  radius: number,
  { left, right, floor }: Walls,
): void => {
  if (hit.vy > SOFT && disc.vy < hit.vy / 2) disc.vy = -hit.vy * BOUNCE;
  if (disc.y >= floor - radius) disc.vx *= FRICTION;
  if (disc.x <= left + radius && hit.vx < -SOFT) disc.vx = -hit.vx * BOUNCE;
  if (disc.x >= right - radius && hit.vx > SOFT) disc.vx = -hit.vx * BOUNCE;
};
