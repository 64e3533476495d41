import { type RandomSource, createFrameLoop, prefersReducedMotion, createSharpCanvas } from '../../kit/kit.ts';
import { type Launch, type Origin, type Sky, fan, launch, poseAt } from './flight.ts';

/** The frame in which a heart has the size that the streamer chose */
const REFERENCE = { w: 360, h: 720 } as const;

export interface Heart {
  picture: HTMLImageElement;
  /** Its size beside the others */
  scale: number;
}

interface Sprite {
  /** Seconds; below 0 it still waits */
  age: number;
  life: number;
  isHeart?: true;
  draw(seconds: number, age: number): void;
}

const between = (chance: RandomSource, from: number, to: number): number => from + (to - from) * chance();

/** One canvas for everything that flies; it sleeps when the last heart is gone. */
export const fountain = (
  canvas: HTMLCanvasElement,
  { size, origin, most, accent }: { size: number; origin: Origin; most: number; accent: string },
) => {
  const smooth = (): void => {
    // A canvas forgets it with every new size, and the pictures are far larger than hearts.
    if (box.pen) box.pen.imageSmoothingQuality = 'high';
  };
  const box = createSharpCanvas(canvas, { onResize: smooth });
  smooth();
  let flying: Sprite[] = [];

  const k = (): number => Math.max(0.3, Math.min(box.w / REFERENCE.w, box.h / REFERENCE.h));
  const sky = (): Sky => ({ w: box.w, h: box.h, heart: size * k(), origin, isStill: prefersReducedMotion() });

  const loop = createFrameLoop(
    (seconds) => {
      box.pen?.clearRect(0, 0, box.w, box.h);
      flying = flying.filter((sprite) => {
        sprite.age += seconds;
        if (sprite.age < 0) return true;
        if (sprite.age >= sprite.life) return false;
        sprite.draw(seconds, sprite.age);
        return true;
      });
      return flying.length > 0;
    },
    { firstStepSeconds: 1 / 60 },
  );
  const add = (sprite: Sprite): void => {
    flying.push(sprite);
    loop.wake();
  };

  const heart = ({ picture, scale }: Heart, given: Launch, delay: number): void => {
    if (flying.filter(({ isHeart }) => isHeart).length >= most) return;
    const flight = launch(sky(), { ...given, scale: scale * (given.scale ?? 1) }, Math.random);
    const shape = picture.naturalHeight / picture.naturalWidth || 1;
    add({
      age: -delay,
      life: flight.life,
      isHeart: true,
      draw(_, age) {
        const { pen, pixelRatio: ratio, w } = box;
        if (!pen) return;
        const pose = poseAt(flight, age, w);
        const cos = Math.cos(pose.tilt) * ratio;
        const sin = Math.sin(pose.tilt) * ratio;
        pen.setTransform(cos, sin, -sin, cos, pose.x * ratio, pose.y * ratio);
        pen.globalAlpha = pose.opacity;
        const height = pose.size * shape;
        pen.drawImage(picture, -pose.size / 2, -height / 2, pose.size, height);
        pen.globalAlpha = 1;
        pen.setTransform(ratio, 0, 0, ratio, 0, 0);
      },
    });
  };

  const ring = (x: number, y: number): void => {
    const { heart: s } = sky();
    const life = 0.5;
    add({
      age: 0,
      life,
      draw(_, age) {
        const { pen } = box;
        if (!pen) return;
        const p = age / life;
        const width = 0.14 * s * (1 - 0.7 * p);
        pen.globalAlpha = 1 - p;
        pen.beginPath();
        pen.arc(x, y, s * (0.35 + 2.05 * (1 - (1 - p) ** 3)), 0, 2 * Math.PI);
        // The dark rim keeps it visible on a bright game.
        for (const [lineWidth, color] of [
          [width + 0.07 * s, 'rgba(10, 8, 16, 0.9)'],
          [width, accent],
        ] as const) {
          pen.lineWidth = lineWidth;
          pen.strokeStyle = color;
          pen.stroke();
        }
        pen.globalAlpha = 1;
      },
    });
  };

  const dot = (x: number, y: number, color: string): void => {
    const angle = -Math.PI / 2 + between(Math.random, -1.6, 1.6);
    const speed = between(Math.random, 260, 580) * k();
    const radius = sky().heart * between(Math.random, 0.05, 0.1);
    const life = between(Math.random, 0.5, 0.8);
    const at = { x, y, vx: Math.cos(angle) * speed, vy: Math.sin(angle) * speed };
    add({
      age: 0,
      life,
      draw(seconds, age) {
        const { pen } = box;
        if (!pen) return;
        const kept = 0.9 ** (60 * seconds);
        at.vx *= kept;
        at.vy = at.vy * kept + 300 * k() * seconds;
        at.x += at.vx * seconds;
        at.y += at.vy * seconds;
        pen.globalAlpha = 1 - age / life;
        pen.beginPath();
        pen.arc(at.x, at.y, radius, 0, 2 * Math.PI);
        pen.lineWidth = Math.max(1, 0.45 * radius);
        pen.strokeStyle = 'rgba(10, 8, 16, 0.85)';
        pen.stroke();
        pen.fillStyle = color;
        pen.fill();
        pen.globalAlpha = 1;
      },
    });
  };

  return {
    sky,
    heart,
    /** Thrown to all sides at once, beyond what the bucket grants; only the ceiling holds them back. */
    burst(pick: () => Heart | undefined, from: { x: number; y: number }, count: number): void {
      for (const thrown of fan(sky(), from, count, Math.random)) {
        const one = pick();
        if (one) heart(one, thrown, 0.08 * Math.random());
      }
      if (prefersReducedMotion()) return;
      ring(from.x, from.y);
      const colors = ['#ffffff', '#ffd1e0', accent];
      for (let i = 0; i < 10; i++) dot(from.x, from.y, colors[i % 3] ?? accent);
    },
  };
};
