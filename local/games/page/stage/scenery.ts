import { mixColors, type GameStyle } from './gameStyle.ts';

const NIGHT = ['#5a3f9e', '#2c2166', '#120d33'] as const;

/** Draws a cloud in advance, from overlapping circles. */
function createCloudSprite(): HTMLCanvasElement {
  const sprite = document.createElement('canvas');
  sprite.width = 260;
  sprite.height = 120;
  const canvas = sprite.getContext('2d');
  if (!canvas) return sprite;
  const light = canvas.createLinearGradient(0, 10, 0, 110);
  light.addColorStop(0, '#ffffff');
  light.addColorStop(1, '#dfe4ff');
  canvas.fillStyle = light;
  for (const [x, y, radius] of [
    [60, 78, 34],
    [104, 56, 46],
    [156, 62, 42],
    [200, 82, 30],
    [130, 86, 32],
  ] as const) {
    canvas.beginPath();
    canvas.arc(x, y, radius, 0, 7);
    canvas.fill();
  }
  return sprite;
}

const wrap = (value: number, size: number) => ((value % size) + size) % size;

export interface Scenery {
  /** `cameraHeight`: the camera's height above the ground, in pixels. */
  draw(
    canvas: CanvasRenderingContext2D,
    size: { width: number; ground: number },
    cameraHeight: number,
    time: number,
  ): void;
}

export function createScenery(style: GameStyle): Scenery {
  const cloud = createCloudSprite();
  const stars = Array.from({ length: 70 }, (_, index) => ({
    x: (index * 0.618034) % 1,
    y: (index * 0.754877) % 1,
    size: 1 + ((index * 7) % 3) * 0.7,
  }));

  const drawHill = (
    canvas: CanvasRenderingContext2D,
    { width, ground }: { width: number; ground: number },
    colour: string,
    [top, wave, phase]: readonly [number, number, number],
    offset: number,
  ) => {
    if (offset > top + wave * 2) return;
    canvas.fillStyle = colour;
    canvas.beginPath();
    canvas.moveTo(0, 4000);
    for (let x = 0; x <= width + 40; x += 40) {
      const y = Math.sin(x / 170 + phase) * wave + Math.sin(x / 67 + phase * 3) * wave * 0.25;
      canvas.lineTo(x, ground - top + y + offset);
    }
    canvas.lineTo(width, 4000);
    canvas.fill();
  };

  return {
    draw(canvas, size, cameraHeight, time) {
      const { width, ground } = size;
      const night = Math.min(1, Math.max(0, (cameraHeight - 2500) / 6000));
      const sky = canvas.createLinearGradient(0, ground, 0, 0);
      style.sky.forEach((colour, index) =>
        sky.addColorStop(index / 2, mixColors(colour, NIGHT[index] ?? colour, night)),
      );
      canvas.fillStyle = sky;
      canvas.fillRect(0, 0, width, 4000);

      const sunY = ground * 0.3 + cameraHeight * 0.05;
      const glow = canvas.createRadialGradient(width * 0.78, sunY, 20, width * 0.78, sunY, 330);
      glow.addColorStop(0, 'rgb(255 252 235 / .95)');
      glow.addColorStop(0.16, 'rgb(255 246 214 / .9)');
      glow.addColorStop(0.18, 'rgb(255 240 200 / .35)');
      glow.addColorStop(1, 'rgb(255 240 200 / 0)');
      canvas.fillStyle = glow;
      canvas.fillRect(0, 0, width, ground);

      canvas.fillStyle = '#ffffff';
      for (const { x, y, size: radius } of night > 0 ? stars : []) {
        canvas.globalAlpha = night * (0.55 + 0.45 * Math.sin(time * 2 + x * 60));
        canvas.beginPath();
        canvas.arc(x * width, wrap(y * ground + cameraHeight * 0.04, ground), radius, 0, 7);
        canvas.fill();
      }
      for (let index = 0; index < 6; index++) {
        const depth = 0.35 + (index % 3) * 0.2;
        const x = wrap(index * 310 + time * 9 * depth, width + 300) - 280;
        const y = wrap(index * 197 + 60 + cameraHeight * depth, ground + 260) - 160;
        canvas.globalAlpha = 0.5 + depth * 0.45;
        canvas.drawImage(cloud, x, y, 260 * (0.6 + depth * 0.6), 120 * (0.6 + depth * 0.6));
      }
      canvas.globalAlpha = 1;

      drawHill(canvas, size, style.hills[2], [205, 46, 1], cameraHeight * 0.3);
      drawHill(canvas, size, style.hills[1], [120, 34, 3.4], cameraHeight * 0.55);
      drawHill(canvas, size, style.hills[0], [26, 10, 5.2], cameraHeight);
    },
  };
}
