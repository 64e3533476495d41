type Shape = 'chip' | 'star' | 'puff' | 'heart' | 'confetti';

interface Particle {
  shape: Shape;
  x: number;
  y: number;
  vx: number;
  vy: number;
  size: number;
  colour: string;
  rotation: number;
  rotationSpeed: number;
  age: number;
  lifetime: number;
}

export interface Burst {
  shape: Shape;
  x: number;
  y: number;
  count: number;
  colours: readonly string[];
  speed: number;
  size?: number;
  lifetime?: number;
  /** The middle direction, and the angle over which the particles spread around it, in radians. */
  direction?: number;
  spread?: number;
}

const GRAVITY: Record<Shape, number> = { chip: 1500, star: 300, puff: -60, heart: -90, confetti: 420 };
const MAX_PARTICLES = 700;

export interface Particles {
  burst(burst: Burst): void;
  update(seconds: number): void;
  draw(canvas: CanvasRenderingContext2D): void;
}

const randomBetween = (low: number, high: number) => low + Math.random() * (high - low);

function drawHeart(canvas: CanvasRenderingContext2D, size: number) {
  canvas.beginPath();
  canvas.moveTo(0, size * 0.9);
  canvas.bezierCurveTo(-size * 1.6, -size * 0.2, -size * 0.7, -size * 1.2, 0, -size * 0.35);
  canvas.bezierCurveTo(size * 0.7, -size * 1.2, size * 1.6, -size * 0.2, 0, size * 0.9);
  canvas.fill();
}

function drawStar(canvas: CanvasRenderingContext2D, size: number) {
  canvas.beginPath();
  for (let point = 0; point < 8; point++) {
    const radius = point % 2 === 0 ? size : size * 0.38;
    canvas.lineTo(Math.cos((point * Math.PI) / 4) * radius, Math.sin((point * Math.PI) / 4) * radius);
  }
  canvas.fill();
}

export function createParticles(): Particles {
  let particles: Particle[] = [];
  return {
    burst({
      shape,
      x,
      y,
      count,
      colours,
      speed,
      size = 9,
      lifetime = 1,
      direction = 0,
      spread = Math.PI * 2,
    }) {
      for (let index = 0; index < count && particles.length < MAX_PARTICLES; index++) {
        const angle = direction + randomBetween(-spread / 2, spread / 2);
        const particleSpeed = speed * randomBetween(0.35, 1);
        particles.push({
          shape,
          x,
          y,
          vx: Math.cos(angle) * particleSpeed,
          vy: Math.sin(angle) * particleSpeed,
          size: size * randomBetween(0.6, 1.3),
          colour: colours[index % colours.length] ?? '#ffffff',
          rotation: randomBetween(0, 6),
          rotationSpeed: randomBetween(-9, 9),
          age: 0,
          lifetime: lifetime * randomBetween(0.7, 1.3),
        });
      }
    },
    update(seconds) {
      const drag = Math.exp(-1.6 * seconds);
      for (const particle of particles) {
        particle.age += seconds;
        particle.vy += GRAVITY[particle.shape] * seconds;
        if (particle.shape !== 'chip') {
          particle.vx *= drag;
          particle.vy *= drag;
        }
        particle.x += particle.vx * seconds;
        particle.y += particle.vy * seconds;
        particle.rotation += particle.rotationSpeed * seconds;
      }
      particles = particles.filter(({ age, lifetime }) => age < lifetime);
    },
    draw(canvas) {
      for (const { shape, x, y, size, colour, rotation, age, lifetime } of particles) {
        const remaining = 1 - age / lifetime;
        canvas.save();
        canvas.translate(x, y);
        canvas.globalAlpha = Math.min(1, remaining * 2.5);
        canvas.fillStyle = colour;
        if (shape === 'puff') {
          canvas.globalAlpha = remaining * 0.8;
          canvas.beginPath();
          canvas.arc(0, 0, size * (1.7 - remaining * 0.7), 0, 7);
          canvas.fill();
        } else if (shape === 'heart') {
          canvas.rotate(Math.sin(age * 4 + rotation) * 0.35);
          drawHeart(canvas, size);
        } else if (shape === 'star') {
          canvas.rotate(rotation);
          drawStar(canvas, size * Math.min(1, remaining * 2));
        } else {
          canvas.rotate(rotation);
          // Confetti turns over while it falls: change its height.
          const height = shape === 'confetti' ? size * Math.abs(Math.cos(rotation * 1.7)) + 1 : size * 1.5;
          canvas.beginPath();
          canvas.roundRect(-size, -height / 2, size * 2, height, shape === 'chip' ? size * 0.4 : 1);
          canvas.fill();
        }
        canvas.restore();
      }
    },
  };
}
