import {
  type RandomGenerator,
  createAnimationLoop,
  prefersReducedMotion,
  createSharpCanvas,
} from '../../kit/kit.ts';
import {
  type HeartLaunchOptions,
  type Origin,
  type FlightArea,
  createHeartBurst,
  createHeartFlight,
  getHeartPose,
} from './flight.ts';

/**
 * The size of a frame in which hearts are exactly as large as the streamer has set. In larger or smaller
 * frames, hearts are scaled.
 */
const REFERENCE_SIZE = { w: 360, h: 720 } as const;

export interface Heart {
  picture: HTMLImageElement;
  /** The size, as a multiple of the usual one. */
  scale: number;
}

interface Sprite {
  /** The time since the start, in seconds. Negative while the sprite waits to start. */
  age: number;
  life: number;
  isHeart?: true;
  draw(seconds: number, age: number): void;
}

const randomBetween = (random: RandomGenerator, min: number, max: number): number =>
  min + (max - min) * random();

/** Draws hearts, rings and dots on one canvas. The animation stops when the last of them is gone. */
export const createHeartFountain = (
  canvas: HTMLCanvasElement,
  { size, origin, maxHearts, accent }: { size: number; origin: Origin; maxHearts: number; accent: string },
) => {
  const improveScaling = (): void => {
    // Scale the pictures of hearts well, because they are drawn much smaller than they are. Call this again
    // after each resize: a canvas then forgets the setting.
    if (sharpCanvas.pen) sharpCanvas.pen.imageSmoothingQuality = 'high';
  };
  const sharpCanvas = createSharpCanvas(canvas, { onResize: improveScaling });
  improveScaling();
  let sprites: Sprite[] = [];

  const getScale = (): number =>
    Math.max(0.3, Math.min(sharpCanvas.w / REFERENCE_SIZE.w, sharpCanvas.h / REFERENCE_SIZE.h));
  const getArea = (): FlightArea => ({
    w: sharpCanvas.w,
    h: sharpCanvas.h,
    heartSize: size * getScale(),
    origin,
    isMotionReduced: prefersReducedMotion(),
  });

  const loop = createAnimationLoop(
    (seconds) => {
      sharpCanvas.pen?.clearRect(0, 0, sharpCanvas.w, sharpCanvas.h);
      sprites = sprites.filter((sprite) => {
        sprite.age += seconds;
        if (sprite.age < 0) return true;
        if (sprite.age >= sprite.life) return false;
        sprite.draw(seconds, sprite.age);
        return true;
      });
      return sprites.length > 0;
    },
    { firstStepSeconds: 1 / 60 },
  );
  const addSprite = (sprite: Sprite): void => {
    sprites.push(sprite);
    loop.wake();
  };

  const addHeart = ({ picture, scale }: Heart, launchOptions: HeartLaunchOptions, delay: number): void => {
    if (sprites.filter(({ isHeart }) => isHeart).length >= maxHearts) return;
    const flight = createHeartFlight(
      getArea(),
      { ...launchOptions, scale: scale * (launchOptions.scale ?? 1) },
      Math.random,
    );
    const heightRatio = picture.naturalHeight / picture.naturalWidth || 1;
    addSprite({
      age: -delay,
      life: flight.lifeSeconds,
      isHeart: true,
      draw(_, age) {
        const { pen, pixelRatio, w } = sharpCanvas;
        if (!pen) return;
        const pose = getHeartPose(flight, age, w);
        const cos = Math.cos(pose.tilt) * pixelRatio;
        const sin = Math.sin(pose.tilt) * pixelRatio;
        pen.setTransform(cos, sin, -sin, cos, pose.x * pixelRatio, pose.y * pixelRatio);
        pen.globalAlpha = pose.opacity;
        const height = pose.size * heightRatio;
        pen.drawImage(picture, -pose.size / 2, -height / 2, pose.size, height);
        pen.globalAlpha = 1;
        pen.setTransform(pixelRatio, 0, 0, pixelRatio, 0, 0);
      },
    });
  };

  const addRing = (x: number, y: number): void => {
    const { heartSize } = getArea();
    const lifeSeconds = 0.5;
    addSprite({
      age: 0,
      life: lifeSeconds,
      draw(_, age) {
        const { pen } = sharpCanvas;
        if (!pen) return;
        const progress = age / lifeSeconds;
        const width = 0.14 * heartSize * (1 - 0.7 * progress);
        pen.globalAlpha = 1 - progress;
        pen.beginPath();
        pen.arc(x, y, heartSize * (0.35 + 2.05 * (1 - (1 - progress) ** 3)), 0, 2 * Math.PI);
        // Draw a dark ring below the colored one, so that it is visible over a bright game.
        for (const [lineWidth, color] of [
          [width + 0.07 * heartSize, 'rgba(10, 8, 16, 0.9)'],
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

  const addDot = (x: number, y: number, color: string): void => {
    const angle = -Math.PI / 2 + randomBetween(Math.random, -1.6, 1.6);
    const speed = randomBetween(Math.random, 260, 580) * getScale();
    const radius = getArea().heartSize * randomBetween(Math.random, 0.05, 0.1);
    const lifeSeconds = randomBetween(Math.random, 0.5, 0.8);
    const state = { x, y, vx: Math.cos(angle) * speed, vy: Math.sin(angle) * speed };
    addSprite({
      age: 0,
      life: lifeSeconds,
      draw(seconds, age) {
        const { pen } = sharpCanvas;
        if (!pen) return;
        const speedShare = 0.9 ** (60 * seconds);
        state.vx *= speedShare;
        state.vy = state.vy * speedShare + 300 * getScale() * seconds;
        state.x += state.vx * seconds;
        state.y += state.vy * seconds;
        pen.globalAlpha = 1 - age / lifeSeconds;
        pen.beginPath();
        pen.arc(state.x, state.y, radius, 0, 2 * Math.PI);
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
    getArea,
    addHeart,
    /**
     * Starts many hearts at once. Only `maxHearts` limits their number, and not `createHeartsPerSecondLimit`.
     */
    burst(pickHeart: () => Heart | undefined, start: { x: number; y: number }, count: number): void {
      for (const launchOptions of createHeartBurst(getArea(), start, count, Math.random)) {
        const heart = pickHeart();
        if (heart) addHeart(heart, launchOptions, 0.08 * Math.random());
      }
      if (prefersReducedMotion()) return;
      addRing(start.x, start.y);
      const colors = ['#ffffff', '#ffd1e0', accent];
      for (let i = 0; i < 10; i++) addDot(start.x, start.y, colors[i % 3] ?? accent);
    },
  };
};
