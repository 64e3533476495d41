import { type Rgb, cssOf } from './colors.ts';
import type { Effects } from './effects.ts';
import { CHEST_BB } from './species.ts';
import { CHEST, INNER, TANK, sandY } from './tank.ts';
import type { Water } from './water.ts';

type Pen = CanvasRenderingContext2D;

const WEEDS = [
  [44, 150, 13, '#3fbf5a', 0],
  [70, 196, 14, '#2f9f4a', 1.1],
  [96, 118, 11, '#5fd36b', 2.3],
  [318, 96, 10, '#3fbf5a', 0.7],
  [338, 132, 12, '#2f9f4a', 1.9],
  [512, 160, 13, '#5fd36b', 2.9],
  [690, 176, 13, '#2f9f4a', 0.4],
] as const;

export const CHEST_HEIGHT = (CHEST.width * (CHEST_BB[3] - CHEST_BB[1])) / (CHEST_BB[2] - CHEST_BB[0]);

/** The light of a big wave */
export interface Light {
  /** A white flash, 0 to 1 */
  flash: number;
  /** A band that crosses the tank, 0 to 1; -1 while there is none */
  sweep: number;
}

/** They sway at the time `t`, s. */
export const drawWeeds = (to: Pen, t: number): void => {
  to.lineJoin = 'round';
  to.lineWidth = 2.5;
  to.strokeStyle = '#0a2a14';
  for (const [x, tall, w, color, p] of WEEDS) {
    const foot = sandY(x) + 6;
    const spine = Array.from({ length: 11 }, (_, i) => {
      const f = i / 10;
      const sway =
        Math.sin(0.9 * t + p + 2.2 * f) * 16 * f ** 1.4 + Math.sin(1.7 * t + 2 * p + 4 * f) * 4 * f;
      return { x: x + sway, y: foot - tall * f, half: (w * (1 - 0.82 * f)) / 2 };
    });
    to.beginPath();
    for (const part of spine) to.lineTo(part.x - part.half, part.y);
    const tip = spine[10];
    if (tip) to.quadraticCurveTo(tip.x - tip.half + 3, tip.y - 8, tip.x + tip.half, tip.y);
    for (let i = 10; i >= 0; i--) {
      const part = spine[i];
      if (part) to.lineTo(part.x + part.half, part.y);
    }
    to.closePath();
    to.fillStyle = color;
    to.fill();
    to.stroke();
  }
};

/** It hops and shines when a coin falls in. */
export const drawChest = (to: Pen, sprite: HTMLCanvasElement, { hop, glow }: Effects['chest']): void => {
  const { x, y } = CHEST.mouth;
  if (glow > 0) {
    const shine = to.createRadialGradient(x, y, 4, x, y, 90);
    shine.addColorStop(0, `rgba(255,226,120,${0.55 * glow})`);
    shine.addColorStop(1, 'rgba(255,226,120,0)');
    to.globalCompositeOperation = 'lighter';
    to.fillStyle = shine;
    to.fillRect(x - 90, y - 90, 180, 180);
    to.globalCompositeOperation = 'source-over';
  }
  const h = hop > 0 ? Math.sin((1 - hop) * Math.PI) : 0;
  to.save();
  to.translate(CHEST.x, CHEST.bottom);
  to.beginPath();
  to.ellipse(0, -6, 0.46 * CHEST.width, 7, 0, 0, 2 * Math.PI);
  to.fillStyle = 'rgba(40,24,8,.35)';
  to.fill();
  to.translate(0, -5 * h);
  to.scale(1 + 0.06 * h, 1 - 0.07 * h);
  to.drawImage(sprite, -CHEST.width / 2, -CHEST_HEIGHT, CHEST.width, CHEST_HEIGHT);
  to.restore();
};

export const drawWave = (
  to: Pen,
  { flash, sweep }: Light,
  swell: ReturnType<Water['swell']>,
  accent: Rgb,
): void => {
  if (sweep >= 0) {
    const x = swell ? swell.x0 + swell.dir * sweep * 920 : INNER.left;
    const shine = to.createLinearGradient(x - 120, 0, x + 120, 0);
    for (const [at, alpha] of [
      [0, 0],
      [0.5, 0.34],
      [1, 0],
    ] as const)
      shine.addColorStop(at, `rgba(255,255,255,${alpha})`);
    to.globalCompositeOperation = 'lighter';
    to.fillStyle = shine;
    to.fillRect(x - 120, TANK.y, 240, TANK.height);
    to.globalCompositeOperation = 'source-over';
  }
  if (flash <= 0) return;
  for (const fill of [`rgba(255,255,255,${0.7 * flash})`, cssOf(accent, 0.35 * flash)]) {
    to.fillStyle = fill;
    to.fillRect(TANK.x, TANK.y, TANK.width, TANK.height);
  }
};
