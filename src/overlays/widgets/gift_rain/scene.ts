/*
 * Draws the icons of a shower and the splash rings on one canvas, measured in design pixels. The
 * shower decides where the icons are; on each frame the loop lets it move on, draws the result,
 * and sleeps once neither icons nor rings need another frame. Dropping and clearing wake the loop,
 * and a resize first works out the scale k anew.
 */
import { createFrameLoop, prefersReducedMotion, createSharpCanvas } from '../../kit/kit.ts';
import { type Drop, type Icon, shower } from './shower.ts';
import { STICKER_SHARE } from './stickers.ts';

/** The frame's shorter side in design pixels: a wider frame is a wider world, not larger icons. */
const SIDE = 720;
const RING_MS = 420;

export type Sticker = HTMLCanvasElement;

interface Ring {
  x: number;
  y: number;
  width: number;
  from: number;
}

export interface SceneOptions {
  /**
   * Icons that shrink away don't count towards this limit.
   */
  most: number;
  accent: string;
  land: (icon: Icon<Sticker>, impact: number) => void;
  /**
   * Also called once before `scene` returns.
   */
  scaled: (k: number) => void;
}

/** The rain on its canvas. It sleeps as soon as the heap lies still. */
export const scene = (canvas: HTMLCanvasElement, { most, accent, land, scaled }: SceneOptions) => {
  let rings: Ring[] = [];
  let k = 1;
  const rain = shower<Sticker>({ most, isStill: prefersReducedMotion(), chance: Math.random, land });

  const drawRing = (pen: CanvasRenderingContext2D, { x, y, width, from }: Ring, now: number): void => {
    // A ring added by `land` during a frame starts after that frame's `now`, so the age is kept
    // from going negative. Halfway, a ring of width 100 has radii of 100 and 23.
    const p = Math.max(0, (now - from) / RING_MS);
    pen.globalAlpha = Math.max(0, 1 - p);
    pen.lineWidth = 5 * (1 - p) + 1;
    pen.strokeStyle = accent;
    pen.beginPath();
    pen.ellipse(x, y, width * (0.5 + p), width * (0.14 + 0.18 * p), 0, 0, 2 * Math.PI);
    pen.stroke();
  };

  const draw = (now: number): void => {
    const { pen, pixelRatio: ratio } = box;
    if (!pen) return;
    const scale = ratio * k;
    pen.setTransform(1, 0, 0, 1, 0, 0);
    pen.clearRect(0, 0, canvas.width, canvas.height);
    pen.setTransform(scale, 0, 0, scale, 0, 0);
    for (const ring of rings) drawRing(pen, ring, now);
    for (const { sticker, x, y, turn, size, scale: own, opacity } of rain.icons()) {
      const side = size * own * STICKER_SHARE;
      if (side <= 0.5) continue;
      const cos = Math.cos(turn) * scale;
      const sin = Math.sin(turn) * scale;
      // Replaces the whole transform, so no icon inherits the rotation of the one before.
      pen.setTransform(cos, sin, -sin, cos, x * scale, y * scale);
      pen.globalAlpha = opacity;
      pen.drawImage(sticker, -side / 2, -side / 2, side, side);
    }
    pen.globalAlpha = 1;
  };

  const loop = createFrameLoop((seconds) => {
    const now = performance.now();
    rings = rings.filter(({ from }) => now - from < RING_MS);
    const moves = rain.frame(seconds, now);
    draw(now);
    return moves || rings.length > 0;
  });
  const wake = (): void => {
    // A running loop keeps its owed steps; only after a sleep are they reset.
    if (!loop.isRunning()) rain.wake();
    loop.wake();
  };

  const lay = (): void => {
    // A box of 1920 × 1080 gives k = 1.5 and a world of 1280 × 720. The lower limit prevents a
    // division by zero.
    k = Math.max(0.05, Math.min(box.w, box.h) / SIDE);
    scaled(k);
    rain.resize(box.w / k, box.h / k);
    draw(performance.now());
  };
  const box = createSharpCanvas(canvas, {
    onResize() {
      lay();
      wake();
    },
  });
  // Has to come after `box`, which `lay` and `draw` read.
  lay();

  return {
    /** In design pixels */
    size: () => ({ w: box.w / k, h: box.h / k }),
    drop(drops: readonly Drop<Sticker>[]): void {
      rain.add(drops);
      wake();
    },
    splash(x: number, y: number, width: number): void {
      if (!prefersReducedMotion()) rings.push({ x, y, width, from: performance.now() });
    },
    clear(): void {
      rain.clear(performance.now());
      wake();
    },
    /** A heap that lies there already: each with the place of its middle */
    fill(drops: readonly (Drop<Sticker> & { x: number; y: number })[]): void {
      for (const { x, y, ...drop } of drops) {
        // Marked as landed, so `clear` takes these icons along with the heap.
        rain.spawn(drop, performance.now(), { x, y, vx: 0, vy: 0, landed: true });
      }
      rain.settle(3);
      draw(performance.now());
    },
    trim: (limit: number): void => rain.trim(limit, performance.now()),
    count: (): number => rain.icons().length,
  };
};
