/**
 * Keeps a list of short-lived particles, which bursts fill, `update` moves and `draw` paints. The
 * list is private to each `createParticles` call, and its users share it through the returned
 * object. `addBurst` gives each particle random values around those of the burst, so that a burst
 * doesn't look uniform. `update` is what removes expired particles, so it has to run regularly, or
 * the list fills up and new bursts are dropped.
 */
type Shape = 'chip' | 'star' | 'puff' | 'heart' | 'confetti';

interface Particle {
  shape: Shape;
  x: number;
  y: number;
  velocityX: number;
  velocityY: number;
  size: number;
  color: string;
  rotation: number;
  rotationSpeed: number;
  ageSeconds: number;
  lifetimeSeconds: number;
}

/**
 * Describes a whole burst; the single particles vary around these values. Without a direction and
 * a spread, they fly to all sides.
 */
export interface Burst {
  shape: Shape;
  x: number;
  y: number;
  count: number;
  colors: readonly string[];
  /**
   * The highest starting speed, in pixels per second. Each particle gets 35 to 100 percent of it.
   */
  speed: number;
  size?: number;
  lifetimeSeconds?: number;
  /** The particles fly in this direction, or up to half of `spreadAngle` beside it. Both are in radians. */
  direction?: number;
  /**
   * The full angle, not the half: 0.7 allows 0.35 to each side of `direction`.
   */
  spreadAngle?: number;
}

/**
 * In pixels per second squared. Positive values pull down, so puffs and hearts, with negative
 * ones, drift upwards.
 */
const GRAVITY: Record<Shape, number> = { chip: 1500, star: 300, puff: -60, heart: -90, confetti: 420 };
const MAX_PARTICLES = 700;

export interface Particles {
  addBurst(burst: Burst): void;
  update(seconds: number): void;
  draw(context: CanvasRenderingContext2D): void;
}

const randomBetween = (low: number, high: number) => low + Math.random() * (high - low);

function drawHeart(context: CanvasRenderingContext2D, size: number) {
  context.beginPath();
  context.moveTo(0, size * 0.9);
  context.bezierCurveTo(-size * 1.6, -size * 0.2, -size * 0.7, -size * 1.2, 0, -size * 0.35);
  context.bezierCurveTo(size * 0.7, -size * 1.2, size * 1.6, -size * 0.2, 0, size * 0.9);
  context.fill();
}

/**
 * Eight corners, alternately far out and near the center, make a star with four points.
 */
function drawStar(context: CanvasRenderingContext2D, size: number) {
  context.beginPath();
  for (let point = 0; point < 8; point++) {
    const radius = point % 2 === 0 ? size : size * 0.38;
    context.lineTo(Math.cos((point * Math.PI) / 4) * radius, Math.sin((point * Math.PI) / 4) * radius);
  }
  context.fill();
}

export function createParticles(): Particles {
  let particles: Particle[] = [];
  return {
    addBurst({
      shape,
      x,
      y,
      count,
      colors,
      speed,
      size = 9,
      lifetimeSeconds = 1,
      direction = 0,
      spreadAngle = Math.PI * 2,
    }) {
      // Stops at the limit and drops the rest of the burst: with 695 particles alive, a burst of
      // 12 adds 5.
      for (let index = 0; index < count && particles.length < MAX_PARTICLES; index++) {
        const angle = direction + randomBetween(-spreadAngle / 2, spreadAngle / 2);
        const particleSpeed = speed * randomBetween(0.35, 1);
        particles.push({
          shape,
          x,
          y,
          velocityX: Math.cos(angle) * particleSpeed,
          velocityY: Math.sin(angle) * particleSpeed,
          size: size * randomBetween(0.6, 1.3),
          color: colors[index % colors.length] ?? '#ffffff',
          rotation: randomBetween(0, 6),
          rotationSpeed: randomBetween(-9, 9),
          ageSeconds: 0,
          lifetimeSeconds: lifetimeSeconds * randomBetween(0.7, 1.3),
        });
      }
    },
    update(seconds) {
      // The exponential makes the slowdown independent of the frame rate: two steps of 0.01 s
      // brake as much as one of 0.02 s.
      const drag = Math.exp(-1.6 * seconds);
      for (const particle of particles) {
        particle.ageSeconds += seconds;
        particle.velocityY += GRAVITY[particle.shape] * seconds;
        // Chips fall without drag, so they keep their sideways speed.
        if (particle.shape !== 'chip') {
          particle.velocityX *= drag;
          particle.velocityY *= drag;
        }
        particle.x += particle.velocityX * seconds;
        particle.y += particle.velocityY * seconds;
        particle.rotation += particle.rotationSpeed * seconds;
      }
      // Leaves only particles with some lifetime left, so `remainingShare` in `draw` stays above
      // 0.
      particles = particles.filter(({ ageSeconds, lifetimeSeconds }) => ageSeconds < lifetimeSeconds);
    },
    draw(context) {
      for (const { shape, x, y, size, color, rotation, ageSeconds, lifetimeSeconds } of particles) {
        const remainingShare = 1 - ageSeconds / lifetimeSeconds;
        context.save();
        context.translate(x, y);
        // Opaque until 40 percent of the lifetime is left, then fading: a share of 0.2 gives 0.5.
        context.globalAlpha = Math.min(1, remainingShare * 2.5);
        context.fillStyle = color;
        if (shape === 'puff') {
          context.globalAlpha = remainingShare * 0.8;
          context.beginPath();
          // Grows from 1 to 1.7 times the size while the puff fades.
          context.arc(0, 0, size * (1.7 - remainingShare * 0.7), 0, 7);
          context.fill();
        } else if (shape === 'heart') {
          // Here `rotation` only shifts the phase: hearts rock by up to 0.35 radians and never
          // turn over.
          context.rotate(Math.sin(ageSeconds * 4 + rotation) * 0.35);
          drawHeart(context, size);
        } else if (shape === 'star') {
          context.rotate(rotation);
          // Keeps its full size for half of the lifetime, then shrinks to nothing.
          drawStar(context, size * Math.min(1, remainingShare * 2));
        } else {
          context.rotate(rotation);
          // Confetti turns over while it falls: change its height.
          const height = shape === 'confetti' ? size * Math.abs(Math.cos(rotation * 1.7)) + 1 : size * 1.5;
          context.beginPath();
          context.roundRect(-size, -height / 2, size * 2, height, shape === 'chip' ? size * 0.4 : 1);
          context.fill();
        }
        context.restore();
      }
    },
  };
}
