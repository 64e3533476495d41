/**
 * A round icon. Lengths are in design pixels, times in seconds and angles in radians. `y` grows downwards.
 */
export interface PhysicsBody {
  x: number;
  y: number;
  vx: number;
  vy: number;
  /** The radius. */
  r: number;
  /** The rotation. */
  rotation: number;
  /** The speed of the rotation. */
  spin: number;
  /** Whether the icon has touched the floor, or another icon that has landed. */
  landed: boolean;
  /** The position before the current step. */
  previousX: number;
  previousY: number;
}

/** Simulated steps per second. With longer steps, the heap would tremble. */
export const STEPS_PER_SECOND = 120;
const STEP_SECONDS = 1 / STEPS_PER_SECOND;
const GRAVITY = 2600;
/** The distance between the floor and the frame's lower edge. */
const FLOOR_MARGIN = 4;
/** How much of its speed an icon keeps when it bounces off the floor, a wall or another icon. */
const FLOOR_BOUNCE = 0.34;
const WALL_BOUNCE = 0.4;
const ICON_BOUNCE = 0.16;
/** Landed icons that move less than this in a step stay where they are. */
const MIN_MOVE = 0.09;

export interface PhysicsOptions {
  /** If true, icons don't rotate. */
  isMotionReduced: boolean;
  /**
   * Called once for each icon, when it lands. `impact` is its speed at that moment, in design pixels per
   * second.
   */
  onLand: (body: PhysicsBody, impact: number) => void;
}

/** Simulates icons that fall and pile up. */
export const createPhysics = ({ isMotionReduced, onLand }: PhysicsOptions) => {
  let frameWidth = 1;
  let frameHeight = 1;

  const markLanded = (body: PhysicsBody, impact: number): void => {
    if (body.landed) return;
    body.landed = true;
    onLand(body, impact);
  };

  /** Keeps an icon inside the frame. */
  const confine = (body: PhysicsBody, canBounce: boolean): void => {
    const { r: radius } = body;
    if (body.y + radius > frameHeight - FLOOR_MARGIN) {
      const impact = body.vy;
      body.y = frameHeight - FLOOR_MARGIN - radius;
      if (canBounce) {
        if (body.vy > 0) body.vy *= -FLOOR_BOUNCE;
        if (Math.abs(body.vy) < 70) body.vy = 0;
        body.vx *= 0.94;
        if (!isMotionReduced) body.spin = 0.7 * body.spin + (0.3 * body.vx) / Math.max(4, radius);
      }
      markLanded(body, impact);
    }
    if (body.x < radius) {
      body.x = radius;
      if (canBounce && body.vx < 0) body.vx *= -WALL_BOUNCE;
    }
    if (body.x > frameWidth - radius) {
      body.x = frameWidth - radius;
      if (canBounce && body.vx > 0) body.vx *= -WALL_BOUNCE;
    }
  };

  /**
   * If a falling icon touches a landed one, the falling icon counts as landed, too. It may never reach the
   * floor.
   */
  const checkLanding = (a: PhysicsBody, b: PhysicsBody, normalY: number, speed: number): void => {
    if (a.landed === b.landed) return;
    const [resting, falling] = a.landed ? [a, b] : [b, a];
    const isAbove = resting === a ? normalY < 0 : normalY > 0;
    markLanded(falling, isAbove ? speed : speed / 2);
  };

  /** Pushes two icons apart if they overlap. With `changesSpeed`, they also bounce off each other. */
  const collide = (a: PhysicsBody, b: PhysicsBody, changesSpeed: boolean): void => {
    const dx = b.x - a.x;
    const dy = b.y - a.y;
    const reach = a.r + b.r;
    if (dx * dx + dy * dy >= reach * reach) return;
    const distance = Math.max(0.001, Math.hypot(dx, dy));
    const [normalX, normalY] = distance > 0.001 ? [dx / distance, dy / distance] : [0, 1];
    // An icon's mass is proportional to its area.
    const inverseMassA = 1 / (a.r * a.r);
    const inverseMassB = 1 / (b.r * b.r);
    const inverseMassSum = inverseMassA + inverseMassB;
    const push = (Math.max(0, reach - distance - 0.25) * 0.8) / inverseMassSum;
    a.x -= normalX * push * inverseMassA;
    a.y -= normalY * push * inverseMassA;
    b.x += normalX * push * inverseMassB;
    b.y += normalY * push * inverseMassB;
    if (!changesSpeed) return;
    const normalSpeed = (b.vx - a.vx) * normalX + (b.vy - a.vy) * normalY;
    if (normalSpeed >= 0) return;
    const tangentSpeed = (b.vy - a.vy) * normalX - (b.vx - a.vx) * normalY;
    const bounceImpulse = (-(1 + ICON_BOUNCE) * normalSpeed) / inverseMassSum;
    const frictionImpulse = (-0.12 * tangentSpeed) / inverseMassSum;
    a.vx -= (bounceImpulse * normalX - frictionImpulse * normalY) * inverseMassA;
    a.vy -= (bounceImpulse * normalY + frictionImpulse * normalX) * inverseMassA;
    b.vx += (bounceImpulse * normalX - frictionImpulse * normalY) * inverseMassB;
    b.vy += (bounceImpulse * normalY + frictionImpulse * normalX) * inverseMassB;
    if (!isMotionReduced) {
      a.spin += (0.04 * tangentSpeed) / a.r;
      b.spin -= (0.04 * tangentSpeed) / b.r;
    }
    checkLanding(a, b, normalY, -normalSpeed);
  };

  /**
   * Sorts the icons from left to right. Few change places between two steps, so this insertion sort is fast.
   */
  const sortByX = (bodies: PhysicsBody[]): void => {
    for (let i = 1; i < bodies.length; i++) {
      const body = bodies[i] as PhysicsBody;
      let position = i;
      for (; position > 0 && (bodies[position - 1] as PhysicsBody).x > body.x; position--)
        bodies[position] = bodies[position - 1] as PhysicsBody;
      bodies[position] = body;
    }
  };

  const collideAll = (bodies: readonly PhysicsBody[], maxRadius: number, changesSpeed: boolean): void => {
    for (let i = 0; i < bodies.length; i++) {
      const a = bodies[i] as PhysicsBody;
      for (let j = i + 1; j < bodies.length; j++) {
        const b = bodies[j] as PhysicsBody;
        if (b.x - a.x > a.r + maxRadius) break;
        collide(a, b, changesSpeed);
      }
    }
  };

  return {
    /** Changes the size of the frame. Icons outside are moved back into it. */
    resize(width: number, height: number, bodies: readonly PhysicsBody[]): void {
      frameWidth = width;
      frameHeight = height;
      for (const body of bodies) confine(body, false);
    },
    /** Simulates one step. This sorts `bodies`. */
    step(bodies: PhysicsBody[]): void {
      for (const body of bodies) {
        body.previousX = body.x;
        body.previousY = body.y;
        body.vy += GRAVITY * STEP_SECONDS;
        body.x += body.vx * STEP_SECONDS;
        body.y += body.vy * STEP_SECONDS;
        body.rotation += body.spin * STEP_SECONDS;
        body.spin *= 0.995;
        confine(body, true);
      }
      sortByX(bodies);
      const maxRadius = bodies.reduce((largest, { r: radius }) => Math.max(largest, radius), 0);
      for (const changesSpeed of [true, false]) {
        collideAll(bodies, maxRadius, changesSpeed);
        for (const body of bodies) confine(body, false);
      }
      for (const body of bodies) {
        if (!body.landed) continue;
        const distance = Math.hypot(body.x - body.previousX, body.y - body.previousY);
        if (distance < MIN_MOVE) {
          body.x = body.previousX;
          body.y = body.previousY;
        }
        // Other icons may have stopped this one. Limit its speed to what it has really moved: otherwise
        // gravity would increase the speed with every step, and the heap would tremble.
        const speed = Math.hypot(body.vx, body.vy);
        const realSpeed = Math.min(speed, distance / STEP_SECONDS);
        const keptShare = (realSpeed < 36 ? 0.8 : 1) * (speed > 0 ? realSpeed / speed : 1);
        body.vx *= keptShare;
        body.vy *= keptShare;
        if (realSpeed < 36) body.spin *= 0.8;
      }
    },
  };
};
