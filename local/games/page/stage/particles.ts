type Shape = 'chip' | 'star' | 'puff' | 'heart' | 'confetti';

interface Particle {
  shape: Shape;
  x: number;
  y: number;
  vx: number;
  vy: number;
  size: number;
  colour: string;
  turn: number;
  spin: number;
  age: number;
  life: number;
}

export interface Burst {
  shape: Shape;
  x: number;
  y: number;
  count: number;
  colours: readonly string[];
  speed: number;
  size?: number;
  life?: number;
  /** The direction in radians, and how far it fans out. */
  towards?: number;
  fan?: number;
}

const GRAVITY: Record<Shape, number> = { chip: 1500, star: 300, puff: -60, heart: -90, confetti: 420 };
const MOST = 700;

export interface Particles {
  burst(burst: Burst): void;
  update(seconds: number): void;
  draw(canvas: CanvasRenderingContext2D): void;
}

const between = (low: number, high: number) => low + Math.random() * (high - low);

function heart(canvas: CanvasRenderingContext2D, size: number) {
  canvas.beginPath();
  canvas.moveTo(0, size * 0.9);
  canvas.bezierCurveTo(-size * 1.6, -size * 0.2, -size * 0.7, -size * 1.2, 0, -size * 0.35);
  canvas.bezierCurveTo(size * 0.7, -size * 1.2, size * 1.6, -size * 0.2, 0, size * 0.9);
  canvas.fill();
}

function star(canvas: CanvasRenderingContext2D, size: number) {
  canvas.beginPath();
  for (let point = 0; point < 8; point++) {
    const radius = point % 2 === 0 ? size : size * 0.38;
    canvas.lineTo(Math.cos((point * Math.PI) / 4) * radius, Math.sin((point * Math.PI) / 4) * radius);
  }
  canvas.fill();
}

export function createParticles(): Particles {
  let all: Particle[] = [];
  return {
    burst({ shape, x, y, count, colours, speed, size = 9, life = 1, towards = 0, fan = Math.PI * 2 }) {
      for (let index = 0; index < count && all.length < MOST; index++) {
        const angle = towards + between(-fan / 2, fan / 2);
        const pace = speed * between(0.35, 1);
        all.push({
          shape,
          x,
          y,
          vx: Math.cos(angle) * pace,
          vy: Math.sin(angle) * pace,
          size: size * between(0.6, 1.3),
          colour: colours[index % colours.length] ?? '#ffffff',
          turn: between(0, 6),
          spin: between(-9, 9),
          age: 0,
          life: life * between(0.7, 1.3),
        });
      }
    },
    update(seconds) {
      const drag = Math.exp(-1.6 * seconds);
      for (const particle of all) {
        particle.age += seconds;
        particle.vy += GRAVITY[particle.shape] * seconds;
        if (particle.shape !== 'chip') {
          particle.vx *= drag;
          particle.vy *= drag;
        }
        particle.x += particle.vx * seconds;
        particle.y += particle.vy * seconds;
        particle.turn += particle.spin * seconds;
      }
      all = all.filter(({ age, life }) => age < life);
    },
    draw(canvas) {
      for (const { shape, x, y, size, colour, turn, age, life } of all) {
        const left = 1 - age / life;
        canvas.save();
        canvas.translate(x, y);
        canvas.globalAlpha = Math.min(1, left * 2.5);
        canvas.fillStyle = colour;
        if (shape === 'puff') {
          canvas.globalAlpha = left * 0.8;
          canvas.beginPath();
          canvas.arc(0, 0, size * (1.7 - left * 0.7), 0, 7);
          canvas.fill();
        } else if (shape === 'heart') {
          canvas.rotate(Math.sin(age * 4 + turn) * 0.35);
          heart(canvas, size);
        } else if (shape === 'star') {
          canvas.rotate(turn);
          star(canvas, size * Math.min(1, left * 2));
        } else {
          canvas.rotate(turn);
          // Confetti turns over while it falls.
          const height = shape === 'confetti' ? size * Math.abs(Math.cos(turn * 1.7)) + 1 : size * 1.5;
          canvas.beginPath();
          canvas.roundRect(-size, -height / 2, size * 2, height, shape === 'chip' ? size * 0.4 : 1);
          canvas.fill();
        }
        canvas.restore();
      }
    },
  };
}
