/** Round, in design pixels, seconds and radians; y grows downwards. */
export interface Body {
  x: number;
  y: number;
  vx: number;
  vy: number;
  r: number;
  turn: number;
  spin: number;
  /** It has touched the floor, or another that has */
  landed: boolean;
  /** Where the last step began */
  fromX: number;
  fromY: number;
}

/** Steps a second: a heap shakes with longer ones. */
export const STEPS = 120;
const STEP = 1 / STEPS;
const GRAVITY = 2600;
/** The floor lies so far above the frame's lower edge. */
const FLOOR = 4;
const FLOOR_BOUNCE = 0.34;
const WALL_BOUNCE = 0.4;
const BOUNCE = 0.16;
/** What moves less than this in a step stays where it is; a free fall begins faster. */
const STICK = 0.09;

export interface Laws {
  /** They never turn */
  isStill: boolean;
  /** Once for each; the speed at which it hit, px/s */
  land: (body: Body, impact: number) => void;
}

export const physics = ({ isStill, land }: Laws) => {
  let w = 1;
  let h = 1;

  const touchDown = (body: Body, impact: number): void => {
    if (body.landed) return;
    body.landed = true;
    land(body, impact);
  };

  const confine = (body: Body, bounces: boolean): void => {
    const { r } = body;
    if (body.y + r > h - FLOOR) {
      const impact = body.vy;
      body.y = h - FLOOR - r;
      if (bounces) {
        if (body.vy > 0) body.vy *= -FLOOR_BOUNCE;
        if (Math.abs(body.vy) < 70) body.vy = 0;
        body.vx *= 0.94;
        if (!isStill) body.spin = 0.7 * body.spin + (0.3 * body.vx) / Math.max(4, r);
      }
      touchDown(body, impact);
    }
    if (body.x < r) {
      body.x = r;
      if (bounces && body.vx < 0) body.vx *= -WALL_BOUNCE;
    }
    if (body.x > w - r) {
      body.x = w - r;
      if (bounces && body.vx > 0) body.vx *= -WALL_BOUNCE;
    }
  };

  /** An icon lands by touching the heap, even where it never reaches the floor. */
  const spreadLanding = (a: Body, b: Body, ny: number, speed: number): void => {
    if (a.landed === b.landed) return;
    const [resting, falling] = a.landed ? [a, b] : [b, a];
    const isAbove = resting === a ? ny < 0 : ny > 0;
    touchDown(falling, isAbove ? speed : speed / 2);
  };

  const collide = (a: Body, b: Body, isFirst: boolean): void => {
    const dx = b.x - a.x;
    const dy = b.y - a.y;
    const reach = a.r + b.r;
    if (dx * dx + dy * dy >= reach * reach) return;
    const distance = Math.max(0.001, Math.hypot(dx, dy));
    const [nx, ny] = distance > 0.001 ? [dx / distance, dy / distance] : [0, 1];
    // Heavier by its area
    const ia = 1 / (a.r * a.r);
    const ib = 1 / (b.r * b.r);
    const sum = ia + ib;
    const push = (Math.max(0, reach - distance - 0.25) * 0.8) / sum;
    a.x -= nx * push * ia;
    a.y -= ny * push * ia;
    b.x += nx * push * ib;
    b.y += ny * push * ib;
    if (!isFirst) return;
    const closing = (b.vx - a.vx) * nx + (b.vy - a.vy) * ny;
    if (closing >= 0) return;
    const sliding = (b.vy - a.vy) * nx - (b.vx - a.vx) * ny;
    const hit = (-(1 + BOUNCE) * closing) / sum;
    const rub = (-0.12 * sliding) / sum;
    a.vx -= (hit * nx - rub * ny) * ia;
    a.vy -= (hit * ny + rub * nx) * ia;
    b.vx += (hit * nx - rub * ny) * ib;
    b.vy += (hit * ny + rub * nx) * ib;
    if (!isStill) {
      a.spin += (0.04 * sliding) / a.r;
      b.spin -= (0.04 * sliding) / b.r;
    }
    spreadLanding(a, b, ny, -closing);
  };

  /** From left to right; between two steps hardly any changes its place. */
  const sort = (bodies: Body[]): void => {
    for (let i = 1; i < bodies.length; i++) {
      const body = bodies[i] as Body;
      let at = i;
      for (; at > 0 && (bodies[at - 1] as Body).x > body.x; at--) bodies[at] = bodies[at - 1] as Body;
      bodies[at] = body;
    }
  };

  const collideAll = (bodies: readonly Body[], widest: number, isFirst: boolean): void => {
    for (let i = 0; i < bodies.length; i++) {
      const a = bodies[i] as Body;
      for (let j = i + 1; j < bodies.length; j++) {
        const b = bodies[j] as Body;
        if (b.x - a.x > a.r + widest) break;
        collide(a, b, isFirst);
      }
    }
  };

  return {
    /** Who stands outside the new frame is put back into it. */
    resize(width: number, height: number, bodies: readonly Body[]): void {
      w = width;
      h = height;
      for (const body of bodies) confine(body, false);
    },
    /** Sorts the bodies that it is given. */
    step(bodies: Body[]): void {
      for (const body of bodies) {
        body.fromX = body.x;
        body.fromY = body.y;
        body.vy += GRAVITY * STEP;
        body.x += body.vx * STEP;
        body.y += body.vy * STEP;
        body.turn += body.spin * STEP;
        body.spin *= 0.995;
        confine(body, true);
      }
      sort(bodies);
      const widest = bodies.reduce((most, { r }) => Math.max(most, r), 0);
      for (const isFirst of [true, false]) {
        collideAll(bodies, widest, isFirst);
        for (const body of bodies) confine(body, false);
      }
      for (const body of bodies) {
        if (!body.landed) continue;
        const way = Math.hypot(body.x - body.fromX, body.y - body.fromY);
        if (way < STICK) {
          body.x = body.fromX;
          body.y = body.fromY;
        }
        // Who is held by the others hasn't fallen: its speed would grow until the heap boils.
        const speed = Math.hypot(body.vx, body.vy);
        const real = Math.min(speed, way / STEP);
        const kept = (real < 36 ? 0.8 : 1) * (speed > 0 ? real / speed : 1);
        body.vx *= kept;
        body.vy *= kept;
        if (real < 36) body.spin *= 0.8;
      }
    },
  };
};
