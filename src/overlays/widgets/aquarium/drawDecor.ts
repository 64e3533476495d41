import { type Rgb, formatColor } from './colors.ts';
import type { Effects } from './effects.ts';
import { CHEST_BOUNDS } from './species.ts';
import { CHEST, TANK_INSIDE, TANK, sandY } from './tank.ts';
import type { Water } from './water.ts';

type Pen = CanvasRenderingContext2D;

/** The water plants: x, height, width, color, and the phase of their swaying. */
const WEEDS = [
  [44, 150, 13, '#3fbf5a', 0],
  [70, 196, 14, '#2f9f4a', 1.1],
  [96, 118, 11, '#5fd36b', 2.3],
  [318, 96, 10, '#3fbf5a', 0.7],
  [338, 132, 12, '#2f9f4a', 1.9],
  [512, 160, 13, '#5fd36b', 2.9],
  [690, 176, 13, '#2f9f4a', 0.4],
] as const;

export const CHEST_HEIGHT =
  (CHEST.width * (CHEST_BOUNDS[3] - CHEST_BOUNDS[1])) / (CHEST_BOUNDS[2] - CHEST_BOUNDS[0]);

/** How far the beam has crossed the tank, from 0 to 1. -1 if there is none. */
type BeamProgress = number;

/**
 * The light effects of a big wave: a white flash, and a beam of light that crosses the tank with the wave.
 */
export interface BigWaveLightEffects {
  /** From 0 to 1. */
  flashStrength: number;
  sweep: BeamProgress;
}

/** Draws the water plants. They sway, so their shape depends on the time, in s. */
export const drawWeeds = (pen: Pen, time: number): void => {
  pen.lineJoin = 'round';
  pen.lineWidth = 2.5;
  pen.strokeStyle = '#0a2a14';
  for (const [x, height, width, color, phase] of WEEDS) {
    const bottom = sandY(x) + 6;
    const spine = Array.from({ length: 11 }, (_, i) => {
      const heightShare = i / 10;
      const sway =
        Math.sin(0.9 * time + phase + 2.2 * heightShare) * 16 * heightShare ** 1.4 +
        Math.sin(1.7 * time + 2 * phase + 4 * heightShare) * 4 * heightShare;
      return {
        x: x + sway,
        y: bottom - height * heightShare,
        halfWidth: (width * (1 - 0.82 * heightShare)) / 2,
      };
    });
    pen.beginPath();
    for (const point of spine) pen.lineTo(point.x - point.halfWidth, point.y);
    const tip = spine[10];
    if (tip) pen.quadraticCurveTo(tip.x - tip.halfWidth + 3, tip.y - 8, tip.x + tip.halfWidth, tip.y);
    for (let i = 10; i >= 0; i--) {
      const point = spine[i];
      if (point) pen.lineTo(point.x + point.halfWidth, point.y);
    }
    pen.closePath();
    pen.fillStyle = color;
    pen.fill();
    pen.stroke();
  }
};

/** Draws the treasure chest. When a coin falls in, the chest hops and glows. */
export const drawChest = (pen: Pen, sprite: HTMLCanvasElement, { hop, glow }: Effects['chest']): void => {
  const { x, y } = CHEST.opening;
  if (glow > 0) {
    const glowGradient = pen.createRadialGradient(x, y, 4, x, y, 90);
    glowGradient.addColorStop(0, `rgba(255,226,120,${0.55 * glow})`);
    glowGradient.addColorStop(1, 'rgba(255,226,120,0)');
    pen.globalCompositeOperation = 'lighter';
    pen.fillStyle = glowGradient;
    pen.fillRect(x - 90, y - 90, 180, 180);
    pen.globalCompositeOperation = 'source-over';
  }
  const hopHeight = hop > 0 ? Math.sin((1 - hop) * Math.PI) : 0;
  pen.save();
  pen.translate(CHEST.x, CHEST.bottom);
  pen.beginPath();
  pen.ellipse(0, -6, 0.46 * CHEST.width, 7, 0, 0, 2 * Math.PI);
  pen.fillStyle = 'rgba(40,24,8,.35)';
  pen.fill();
  pen.translate(0, -5 * hopHeight);
  pen.scale(1 + 0.06 * hopHeight, 1 - 0.07 * hopHeight);
  pen.drawImage(sprite, -CHEST.width / 2, -CHEST_HEIGHT, CHEST.width, CHEST_HEIGHT);
  pen.restore();
};

/** Draws the light effects of a big wave. */
export const drawBigWaveBeamAndFlash = (
  pen: Pen,
  { flashStrength, sweep: beamProgress }: BigWaveLightEffects,
  bigWave: ReturnType<Water['swell']>,
  accent: Rgb,
): void => {
  if (beamProgress >= 0) {
    const x = bigWave ? bigWave.x0 + bigWave.dir * beamProgress * 920 : TANK_INSIDE.left;
    const beamGradient = pen.createLinearGradient(x - 120, 0, x + 120, 0);
    for (const [position, alpha] of [
      [0, 0],
      [0.5, 0.34],
      [1, 0],
    ] as const)
      beamGradient.addColorStop(position, `rgba(255,255,255,${alpha})`);
    pen.globalCompositeOperation = 'lighter';
    pen.fillStyle = beamGradient;
    pen.fillRect(x - 120, TANK.y, 240, TANK.height);
    pen.globalCompositeOperation = 'source-over';
  }
  if (flashStrength <= 0) return;
  for (const color of [
    `rgba(255,255,255,${0.7 * flashStrength})`,
    formatColor(accent, 0.35 * flashStrength),
  ]) {
    pen.fillStyle = color;
    pen.fillRect(TANK.x, TANK.y, TANK.width, TANK.height);
  }
};
