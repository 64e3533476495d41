import { PARTY_COLORS } from './confetti.ts';
import { createAnimationLoop } from './animationLoop.ts';
import { type Particle, type ParticleKind, drawParticle } from './particleShapes.ts';
import { prefersReducedMotion } from './prefersReducedMotion.ts';
import { createSharpCanvas } from './sharpCanvas.ts';

/** One value for all particles, or a range from which each gets a random value. */
export type ValueRange = number | readonly [from: number, to: number];

/** The settings of a burst. Lengths are px of the canvas, or design pixels if the field has a `scale`. */
export interface Burst {
  /** How many particles it has. */
  count?: number;
  kind?: ParticleKind;
  /** The main direction in radians; up by default. */
  angle?: number;
  /** The angle between the outermost directions, in radians; by default a full circle. */
  spread?: number;
  /** In px/s. */
  speed?: ValueRange;
  /** The horizontal and vertical speed in px/s. They replace `angle` and `speed`. */
  vx?: ValueRange;
  vy?: ValueRange;
  /** How far from the point a particle may start, to the left or right, in px. */
  jitter?: ValueRange;
  /** In px/s². */
  gravity?: number;
  /** The share of the speed that remains after 1/60 s. */
  drag?: number;
  /** In px. */
  size?: ValueRange;
  /** How fast the size changes, in px/s. */
  grow?: number;
  /** How fast a particle turns, in rad/s. The direction is random. */
  spin?: ValueRange;
  /** How long a particle lives, in ms. */
  life?: ValueRange;
  color?: string;
  colors?: readonly string[];
  /** For the kind `image`: one picture, or several of which each particle gets a random one. */
  img?: CanvasImageSource | null | readonly (CanvasImageSource | null)[];
  /** How long a particle fades out before it disappears, as a share of its life, from 0 to 1. */
  fade?: number;
  /** How far a falling particle sways from side to side, in px per 1/60 s. */
  wobble?: number;
  glow?: boolean;
  /** The line width of sparks and rings, in px. */
  lineWidth?: number;
  /** Shows the burst even if the system is set to reduced motion. */
  always?: boolean;
}

export interface ParticleOptions {
  /** How many particles may exist at once. Further ones are dropped. */
  max?: number;
  colors?: readonly string[];
  /**
   * The function `scale` of the widget's `ScaledBox`. With it, all lengths of a burst are in design pixels.
   * Only the burst's position is still in px of the canvas.
   */
  scale?: () => number;
}

export interface ParticleField {
  /** Starts a burst at this point of the canvas, in px. */
  burst(x: number, y: number, burst?: Burst): void;
  /** Returns how many particles exist. */
  count(): number;
  clear(): void;
  size(): { w: number; h: number };
}

const pickValue = (range: ValueRange): number =>
  typeof range === 'number' ? range : range[0] + Math.random() * (range[1] - range[0]);

const pickOne = <T>(list: readonly T[]): T | undefined => list[Math.floor(Math.random() * list.length)];

/**
 * Creates a field of particles on a canvas. Its animation loop stops when the last particle has disappeared.
 */
export const particles = (
  canvas: HTMLCanvasElement,
  { max: maxParticles = 700, colors = PARTY_COLORS, scale = () => 1 }: ParticleOptions = {},
): ParticleField => {
  const sharpCanvas = createSharpCanvas(canvas);
  let livingParticles: Particle[] = [];

  const clearCanvas = (): void => {
    sharpCanvas.pen?.setTransform(1, 0, 0, 1, 0, 0);
    sharpCanvas.pen?.clearRect(0, 0, canvas.width, canvas.height);
  };

  const isDead = (particle: Particle): boolean =>
    particle.age >= particle.life ||
    particle.y > sharpCanvas.h + 80 ||
    particle.x < -120 ||
    particle.x > sharpCanvas.w + 120;

  const move = (particle: Particle, seconds: number): void => {
    const remainingSpeed = particle.drag ** (seconds * 60);
    particle.vx *= remainingSpeed;
    particle.vy = (particle.vy + particle.gravity * seconds) * remainingSpeed;
    particle.x += particle.vx * seconds;
    if (particle.wobble !== 0)
      particle.x += Math.sin(particle.age / 260 + particle.phase) * particle.wobble * seconds * 60;
    particle.y += particle.vy * seconds;
    particle.rotation += particle.spin * seconds;
    // The size becomes a radius. `arc` throws an error if it is negative, which would stop the whole loop.
    particle.size = Math.max(0, particle.size + particle.grow * seconds);
  };

  const loop = createAnimationLoop((seconds) => {
    clearCanvas();
    let deadCount = 0;
    // Draw the newest particles first, so that each burst appears behind the previous ones.
    for (let i = livingParticles.length - 1; i >= 0; i--) {
      const particle = livingParticles[i] as Particle;
      particle.age += seconds * 1000;
      if (isDead(particle)) {
        deadCount++;
        continue;
      }
      move(particle, seconds);
      if (sharpCanvas.pen) drawParticle(sharpCanvas.pen, particle, sharpCanvas.pixelRatio);
    }
    if (deadCount > 0) livingParticles = livingParticles.filter((particle) => !isDead(particle));
    return livingParticles.length > 0;
  });

  return {
    burst(x, y, burst = {}) {
      if (!burst.always && prefersReducedMotion()) return;
      const kind = burst.kind ?? 'confetti';
      const currentScale = scale();
      const freePlaces = Math.max(0, maxParticles - livingParticles.length);
      for (let i = 0; i < Math.min(freePlaces, burst.count ?? 24); i++) {
        const direction =
          (burst.angle ?? -Math.PI / 2) + (Math.random() - 0.5) * (burst.spread ?? 2 * Math.PI);
        const speed = pickValue(burst.speed ?? 260) * currentScale;
        const pictures = burst.img ?? null;
        livingParticles.push({
          kind,
          x: x + pickValue(burst.jitter ?? 0) * (Math.random() - 0.5) * 2 * currentScale,
          y,
          vx: burst.vx === undefined ? Math.cos(direction) * speed : pickValue(burst.vx) * currentScale,
          vy: burst.vy === undefined ? Math.sin(direction) * speed : pickValue(burst.vy) * currentScale,
          gravity: (burst.gravity ?? 520) * currentScale,
          drag: burst.drag ?? 0.985,
          size: pickValue(burst.size ?? 8) * currentScale,
          grow: (burst.grow ?? 0) * currentScale,
          rotation: Math.random() * 2 * Math.PI,
          spin: pickValue(burst.spin ?? 6) * (Math.random() < 0.5 ? -1 : 1),
          life: pickValue(burst.life ?? 1400),
          age: 0,
          color: burst.color ?? pickOne(burst.colors ?? colors) ?? '#fff',
          image: (Array.isArray(pictures) ? pickOne(pictures) : pictures) ?? null,
          fade: burst.fade ?? 0.35,
          wobble: (burst.wobble ?? 0) * currentScale,
          phase: Math.random() * 6.28,
          flutter: kind === 'confetti' || kind === 'coin',
          glow: burst.glow ?? false,
          lineWidth: (burst.lineWidth ?? 3) * currentScale,
        });
      }
      if (livingParticles.length > 0) loop.wake();
    },
    count: () => livingParticles.length,
    clear() {
      livingParticles = [];
      clearCanvas();
    },
    size: () => ({ w: sharpCanvas.w, h: sharpCanvas.h }),
  };
};
