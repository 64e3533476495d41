/*
 * Paints the background from back to front: sky, sun, stars, clouds and three rows of hills.
 * Everything follows from the camera's height and the time, so `draw` keeps no state between
 * frames; only the cloud picture and the star positions are prepared once. As the camera rises,
 * the layers sink at different speeds, which gives depth, and the sky turns to night.
 */
import { mixColors, type GameStyle } from './gameStyle.ts';

/**
 * In the order of `skyColors`, from the horizon upwards, as the two are mixed by index.
 */
const NIGHT = ['#5a3f9e', '#2c2166', '#120d33'] as const;

/** Draws a cloud in advance, from overlapping circles. */
function createCloudSprite(): HTMLCanvasElement {
  const sprite = document.createElement('canvas');
  sprite.width = 260;
  sprite.height = 120;
  const context = sprite.getContext('2d');
  // Without a context the sprite stays transparent, and the clouds are simply not visible.
  if (!context) return sprite;
  const light = context.createLinearGradient(0, 10, 0, 110);
  light.addColorStop(0, '#ffffff');
  light.addColorStop(1, '#dfe4ff');
  context.fillStyle = light;
  for (const [x, y, radius] of [
    [60, 78, 34],
    [104, 56, 46],
    [156, 62, 42],
    [200, 82, 30],
    [130, 86, 32],
  ] as const) {
    context.beginPath();
    context.arc(x, y, radius, 0, 7);
    context.fill();
  }
  return sprite;
}

/**
 * Unlike `%` alone, never returns a negative result for a positive size: -30 with size 100 gives
 * 70.
 */
const wrap = (value: number, size: number) => ((value % size) + size) % size;

export interface Scenery {
  /** `cameraHeight`: the camera's height above the ground, in pixels. */
  draw(
    context: CanvasRenderingContext2D,
    size: { width: number; groundY: number },
    cameraHeight: number,
    elapsedSeconds: number,
  ): void;
}

export function createScenery(style: GameStyle): Scenery {
  const cloud = createCloudSprite();
  // Multiples of an irrational-like step, cut to their fraction, scatter the stars evenly and
  // identically each time.
  const stars = Array.from({ length: 70 }, (_, index) => ({
    x: (index * 0.618034) % 1,
    y: (index * 0.754877) % 1,
    size: 1 + ((index * 7) % 3) * 0.7,
  }));

  const drawHill = (
    context: CanvasRenderingContext2D,
    { width, groundY }: { width: number; groundY: number },
    color: string,
    [hillHeight, waveHeight, phase]: readonly [number, number, number],
    cameraOffset: number,
  ) => {
    // The hill has sunk below the ground line. Its waves reach at most 1.25 times `waveHeight`, so
    // the factor 2 leaves a margin.
    if (cameraOffset > hillHeight + waveHeight * 2) return;
    context.fillStyle = color;
    context.beginPath();
    context.moveTo(0, 4000);
    // Goes one step beyond the width, so the hill reaches the right edge even if the width is no
    // multiple of 40.
    for (let x = 0; x <= width + 40; x += 40) {
      const y = Math.sin(x / 170 + phase) * waveHeight + Math.sin(x / 67 + phase * 3) * waveHeight * 0.25;
      context.lineTo(x, groundY - hillHeight + y + cameraOffset);
    }
    context.lineTo(width, 4000);
    context.fill();
  };

  return {
    draw(context, size, cameraHeight, elapsedSeconds) {
      const { width, groundY } = size;
      // 0 up to a height of 2500, 0.5 at 5500 and 1 from 8500 on.
      const nightShare = Math.min(1, Math.max(0, (cameraHeight - 2500) / 6000));
      const sky = context.createLinearGradient(0, groundY, 0, 0);
      style.skyColors.forEach((color, index) =>
        sky.addColorStop(index / 2, mixColors(color, NIGHT[index] ?? color, nightShare)),
      );
      context.fillStyle = sky;
      context.fillRect(0, 0, width, 4000);

      const sunY = groundY * 0.3 + cameraHeight * 0.05;
      const glow = context.createRadialGradient(width * 0.78, sunY, 20, width * 0.78, sunY, 330);
      glow.addColorStop(0, 'rgb(255 252 235 / .95)');
      // The steep drop between 0.16 and 0.18 forms the edge of the sun's disc, at a radius of
      // about 70 to 76 pixels.
      glow.addColorStop(0.16, 'rgb(255 246 214 / .9)');
      glow.addColorStop(0.18, 'rgb(255 240 200 / .35)');
      glow.addColorStop(1, 'rgb(255 240 200 / 0)');
      context.fillStyle = glow;
      context.fillRect(0, 0, width, groundY);

      context.fillStyle = '#ffffff';
      for (const { x, y, size: radius } of nightShare > 0 ? stars : []) {
        // Twinkles between 0.1 and 1 times `nightShare`; the star's x shifts the phase.
        context.globalAlpha = nightShare * (0.55 + 0.45 * Math.sin(elapsedSeconds * 2 + x * 60));
        context.beginPath();
        context.arc(x * width, wrap(y * groundY + cameraHeight * 0.04, groundY), radius, 0, 7);
        context.fill();
      }
      for (let index = 0; index < 6; index++) {
        // 0.35, 0.55 or 0.75. A greater depth value makes a cloud larger, faster and more opaque,
        // so it seems nearer.
        const depth = 0.35 + (index % 3) * 0.2;
        // Runs from -280 to width + 20. The widest cloud has 273 pixels, so the jump back happens
        // out of sight.
        const x = wrap(index * 310 + elapsedSeconds * 9 * depth, width + 300) - 280;
        const y = wrap(index * 197 + 60 + cameraHeight * depth, groundY + 260) - 160;
        context.globalAlpha = 0.5 + depth * 0.45;
        context.drawImage(cloud, x, y, 260 * (0.6 + depth * 0.6), 120 * (0.6 + depth * 0.6));
      }
      // Otherwise the hills would be as translucent as the last cloud.
      context.globalAlpha = 1;

      // The farthest hills come first and move least; the front ones move as fast as the camera.
      drawHill(context, size, style.hillColors[2], [205, 46, 1], cameraHeight * 0.3);
      drawHill(context, size, style.hillColors[1], [120, 34, 3.4], cameraHeight * 0.55);
      drawHill(context, size, style.hillColors[0], [26, 10, 5.2], cameraHeight);
    },
  };
}
