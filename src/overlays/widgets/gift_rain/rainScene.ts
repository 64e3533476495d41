import { createAnimationLoop, prefersReducedMotion, createSharpCanvas } from '../../kit/kit.ts';
import { type WaitingIcon, type RainIcon, createFallingIcons } from './fallingIcons.ts';
import { STICKER_SCALE } from './stickers.ts';

/** The frame's shorter side in design pixels. So a wider frame gets more space, and not larger icons. */
const DESIGN_SIZE = 720;
const RING_MS = 420;

export type Sticker = HTMLCanvasElement;

interface SplashRing {
  x: number;
  y: number;
  width: number;
  startedAt: number;
}

export interface RainSceneOptions {
  /** How many icons may be visible at once. */
  maxIcons: number;
  /** The color of the splash rings. */
  accent: string;
  /** Called when an icon lands. `impact` is its speed, in design pixels per second. */
  onLand: (icon: RainIcon<Sticker>, impact: number) => void;
  /** Called when the size of a design pixel changes. `scale` is this size in px of the page. */
  onScaleChange: (scale: number) => void;
}

/** Draws the falling icons on a canvas. The animation stops as soon as nothing moves. */
export const createRainScene = (
  canvas: HTMLCanvasElement,
  { maxIcons, accent, onLand, onScaleChange }: RainSceneOptions,
) => {
  let splashRings: SplashRing[] = [];
  let scale = 1;
  const fallingIcons = createFallingIcons<Sticker>({
    maxIcons,
    isMotionReduced: prefersReducedMotion(),
    random: Math.random,
    onLand,
  });

  const drawRing = (
    pen: CanvasRenderingContext2D,
    { x, y, width, startedAt }: SplashRing,
    now: number,
  ): void => {
    const progress = Math.max(0, (now - startedAt) / RING_MS);
    pen.globalAlpha = Math.max(0, 1 - progress);
    pen.lineWidth = 5 * (1 - progress) + 1;
    pen.strokeStyle = accent;
    pen.beginPath();
    pen.ellipse(x, y, width * (0.5 + progress), width * (0.14 + 0.18 * progress), 0, 0, 2 * Math.PI);
    pen.stroke();
  };

  const draw = (now: number): void => {
    const { pen, pixelRatio } = sharpCanvas;
    if (!pen) return;
    const canvasScale = pixelRatio * scale;
    pen.setTransform(1, 0, 0, 1, 0, 0);
    pen.clearRect(0, 0, canvas.width, canvas.height);
    pen.setTransform(canvasScale, 0, 0, canvasScale, 0, 0);
    for (const ring of splashRings) drawRing(pen, ring, now);
    for (const { sticker, x, y, rotation, size, scale: iconScale, opacity } of fallingIcons.icons()) {
      const side = size * iconScale * STICKER_SCALE;
      if (side <= 0.5) continue;
      const cos = Math.cos(rotation) * canvasScale;
      const sin = Math.sin(rotation) * canvasScale;
      pen.setTransform(cos, sin, -sin, cos, x * canvasScale, y * canvasScale);
      pen.globalAlpha = opacity;
      pen.drawImage(sticker, -side / 2, -side / 2, side, side);
    }
    pen.globalAlpha = 1;
  };

  const loop = createAnimationLoop((seconds) => {
    const now = performance.now();
    splashRings = splashRings.filter(({ startedAt }) => now - startedAt < RING_MS);
    const isMoving = fallingIcons.advanceFrame(seconds, now);
    draw(now);
    return isMoving || splashRings.length > 0;
  });
  const wake = (): void => {
    if (!loop.isRunning()) fallingIcons.wake();
    loop.wake();
  };

  const updateLayout = (): void => {
    scale = Math.max(0.05, Math.min(sharpCanvas.w, sharpCanvas.h) / DESIGN_SIZE);
    onScaleChange(scale);
    fallingIcons.resize(sharpCanvas.w / scale, sharpCanvas.h / scale);
    draw(performance.now());
  };
  const sharpCanvas = createSharpCanvas(canvas, {
    onResize() {
      updateLayout();
      wake();
    },
  });
  updateLayout();

  return {
    /** Returns the frame's size in design pixels. */
    size: () => ({ w: sharpCanvas.w / scale, h: sharpCanvas.h / scale }),
    drop(drops: readonly WaitingIcon<Sticker>[]): void {
      fallingIcons.add(drops);
      wake();
    },
    splash(x: number, y: number, width: number): void {
      if (!prefersReducedMotion()) splashRings.push({ x, y, width, startedAt: performance.now() });
    },
    clear(): void {
      fallingIcons.clear(performance.now());
      wake();
    },
    /** Adds icons that already lie in a heap. `x` and `y` are their centers. */
    fill(icons: readonly (WaitingIcon<Sticker> & { x: number; y: number })[]): void {
      for (const { x, y, ...drop } of icons) {
        fallingIcons.spawn(drop, performance.now(), { x, y, vx: 0, vy: 0, landed: true });
      }
      fallingIcons.settle(3);
      draw(performance.now());
    },
    trim: (limit: number): void => fallingIcons.trim(limit, performance.now()),
    /** How many icons are visible. */
    count: (): number => fallingIcons.icons().length,
  };
};
