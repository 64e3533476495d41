import { createSpriteCache } from '../../kit/kit.ts';

type Pen = CanvasRenderingContext2D;
type Picture = HTMLImageElement;

/** A gift picture's width in its sprite, and the room around it for the halo, px */
const WIDTH = 160;
const ROOM = 0.32 * WIDTH;
/** Pictures whose sprites are kept: the latest used */
const KEPT = 24;

/** A dark halo stands out against the sky, a light one against the flash behind it. */
const HALOS = {
  dark: ['rgba(8, 6, 14, 0.85)', 25.6],
  light: ['rgba(255, 255, 255, 0.7)', 35.2],
} as const;
export type Halo = keyof typeof HALOS;

const sprite = createSpriteCache();
const haloed = new Map<Picture, Partial<Record<Halo, HTMLCanvasElement>>>();

const aspectOf = ({ naturalWidth, naturalHeight }: Picture): number => naturalHeight / naturalWidth || 1;

const withHalo = (picture: Picture, halo: Halo): HTMLCanvasElement => {
  const known = haloed.get(picture) ?? {};
  haloed.delete(picture);
  haloed.set(picture, known);
  const [oldest] = haloed.keys();
  if (haloed.size > KEPT && oldest) haloed.delete(oldest);
  return (known[halo] ??= drawHalo(picture, halo));
};

const drawHalo = (picture: Picture, halo: Halo): HTMLCanvasElement => {
  const canvas = document.createElement('canvas');
  const height = WIDTH * aspectOf(picture);
  canvas.width = Math.round(WIDTH + 2 * ROOM);
  canvas.height = Math.round(height + 2 * ROOM);
  const pen = canvas.getContext('2d');
  if (!pen) return canvas;
  pen.imageSmoothingQuality = 'high';
  [pen.shadowColor, pen.shadowBlur] = HALOS[halo];
  pen.drawImage(picture, ROOM, ROOM, WIDTH, height);
  return canvas;
};

/** A colour that fades; what is no hex colour counts as white. */
export const faded = (color: string, opacity: number): string => {
  const digits = /^#([0-9a-f]{6})$/i.exec(color)?.[1] ?? 'ffffff';
  const [r, g, b] = [0, 2, 4].map((at) => Number.parseInt(digits.slice(at, at + 2), 16));
  return `rgba(${r}, ${g}, ${b}, ${Math.max(0, Math.min(1, opacity)).toFixed(3)})`;
};

const glow = (color: string): HTMLCanvasElement =>
  sprite(`glow ${color}`, 96, 96, (pen) => {
    const light = pen.createRadialGradient(48, 48, 7, 48, 48, 48);
    light.addColorStop(0, faded(color, 0.55));
    light.addColorStop(1, faded(color, 0));
    pen.fillStyle = light;
    pen.fillRect(0, 0, 96, 96);
  });

/** A glowing bead with an ink rim, which keeps a burst's shape in front of a bright game. */
export const ember = (color: string): HTMLCanvasElement =>
  sprite(`ember ${color}`, 40, 40, (pen) => {
    const disc = (x: number, y: number, radius: number, fill: string): void => {
      pen.beginPath();
      pen.arc(x, y, radius, 0, 2 * Math.PI);
      pen.fillStyle = fill;
      pen.fill();
    };
    disc(20, 20, 14.5, color);
    pen.lineWidth = 4.2;
    pen.strokeStyle = 'rgba(10, 8, 16, 0.92)';
    pen.stroke();
    disc(15.5, 15, 4.2, 'rgba(255, 255, 255, 0.88)');
  });

const drawStar = (pen: Pen, radius: number, width: number, color: string): void => {
  pen.beginPath();
  for (let i = 0; i < 10; i++) {
    const angle = (i / 10) * 2 * Math.PI - Math.PI / 2;
    const reach = i % 2 === 0 ? radius : radius * 0.45;
    pen.lineTo(Math.cos(angle) * reach, Math.sin(angle) * reach);
  }
  pen.closePath();
  pen.fillStyle = color;
  pen.fill();
  pen.lineJoin = 'round';
  pen.lineWidth = width;
  pen.strokeStyle = 'rgba(10, 8, 16, 0.9)';
  pen.stroke();
};

export interface Icon {
  /** A star stands in for one that is late or missing. */
  picture: Picture | null;
  x: number;
  y: number;
  size: number;
  turn: number;
  color: string;
  halo: Halo;
  opacity?: number;
  glows?: boolean;
}

export const drawIcon = (
  pen: Pen,
  { picture, x, y, size, turn, color, halo, opacity = 1, glows = false }: Icon,
): void => {
  pen.save();
  pen.globalAlpha = opacity;
  pen.translate(x, y);
  if (glows) pen.drawImage(glow(color), -0.95 * size, -0.95 * size, 1.9 * size, 1.9 * size);
  pen.rotate(turn);
  if (picture) {
    const drawn = withHalo(picture, halo);
    const k = size / WIDTH;
    const [w, h] = [drawn.width * k, drawn.height * k];
    pen.drawImage(drawn, -w / 2, -h / 2, w, h);
  } else {
    drawStar(pen, 0.42 * size, Math.max(1.5, 0.07 * size), color);
  }
  pen.restore();
};
