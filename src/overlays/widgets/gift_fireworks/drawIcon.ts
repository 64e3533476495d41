import { createSpriteCache } from '../../kit/kit.ts';

type Pen = CanvasRenderingContext2D;
type Picture = HTMLImageElement;

/** The width at which a gift's picture is cached, in px, and the space for the halo on each side. */
const PICTURE_WIDTH = 160;
const HALO_MARGIN = 0.32 * PICTURE_WIDTH;
/** How many pictures with a halo are cached. The picture that hasn't been used for longest is removed. */
const MAX_CACHED_PICTURES = 24;

/**
 * The color and blur of the glow around a picture. `dark` stands out against the game, `light` against the
 * flash of a burst.
 */
const HALOS = {
  dark: ['rgba(8, 6, 14, 0.85)', 25.6],
  light: ['rgba(255, 255, 255, 0.7)', 35.2],
} as const;
export type Halo = keyof typeof HALOS;

const getSprite = createSpriteCache();
const haloCache = new Map<Picture, Partial<Record<Halo, HTMLCanvasElement>>>();

/** Returns the picture's height for a width of 1. */
const getHeightRatio = ({ naturalWidth, naturalHeight }: Picture): number =>
  naturalHeight / naturalWidth || 1;

const getPictureWithHalo = (picture: Picture, halo: Halo): HTMLCanvasElement => {
  const cachedHalos = haloCache.get(picture) ?? {};
  haloCache.delete(picture);
  haloCache.set(picture, cachedHalos);
  const [oldest] = haloCache.keys();
  if (haloCache.size > MAX_CACHED_PICTURES && oldest) haloCache.delete(oldest);
  return (cachedHalos[halo] ??= drawPictureWithHalo(picture, halo));
};

const drawPictureWithHalo = (picture: Picture, halo: Halo): HTMLCanvasElement => {
  const canvas = document.createElement('canvas');
  const height = PICTURE_WIDTH * getHeightRatio(picture);
  canvas.width = Math.round(PICTURE_WIDTH + 2 * HALO_MARGIN);
  canvas.height = Math.round(height + 2 * HALO_MARGIN);
  const pen = canvas.getContext('2d');
  if (!pen) return canvas;
  pen.imageSmoothingQuality = 'high';
  [pen.shadowColor, pen.shadowBlur] = HALOS[halo];
  pen.drawImage(picture, HALO_MARGIN, HALO_MARGIN, PICTURE_WIDTH, height);
  return canvas;
};

/** Returns the color as `rgba(…)`. Colors that aren't written like `#ff9f1c` become white. */
export const withOpacity = (color: string, opacity: number): string => {
  const hexDigits = /^#([0-9a-f]{6})$/i.exec(color)?.[1] ?? 'ffffff';
  const [r, g, b] = [0, 2, 4].map((position) => Number.parseInt(hexDigits.slice(position, position + 2), 16));
  return `rgba(${r}, ${g}, ${b}, ${Math.max(0, Math.min(1, opacity)).toFixed(3)})`;
};

const getGlow = (color: string): HTMLCanvasElement =>
  getSprite(`glow ${color}`, 96, 96, (pen) => {
    const gradient = pen.createRadialGradient(48, 48, 7, 48, 48, 48);
    gradient.addColorStop(0, withOpacity(color, 0.55));
    gradient.addColorStop(1, withOpacity(color, 0));
    pen.fillStyle = gradient;
    pen.fillRect(0, 0, 96, 96);
  });

/**
 * Returns a picture of an ember: a glowing ball with a dark rim. Bursts consist of embers. The rim makes a
 * burst's shape visible in front of a bright game.
 */
export const ember = (color: string): HTMLCanvasElement =>
  getSprite(`ember ${color}`, 40, 40, (pen) => {
    const fillCircle = (x: number, y: number, radius: number, fill: string): void => {
      pen.beginPath();
      pen.arc(x, y, radius, 0, 2 * Math.PI);
      pen.fillStyle = fill;
      pen.fill();
    };
    fillCircle(20, 20, 14.5, color);
    pen.lineWidth = 4.2;
    pen.strokeStyle = 'rgba(10, 8, 16, 0.92)';
    pen.stroke();
    fillCircle(15.5, 15, 4.2, 'rgba(255, 255, 255, 0.88)');
  });

const drawStar = (pen: Pen, radius: number, outlineWidth: number, color: string): void => {
  pen.beginPath();
  for (let i = 0; i < 10; i++) {
    const angle = (i / 10) * 2 * Math.PI - Math.PI / 2;
    const pointRadius = i % 2 === 0 ? radius : radius * 0.45;
    pen.lineTo(Math.cos(angle) * pointRadius, Math.sin(angle) * pointRadius);
  }
  pen.closePath();
  pen.fillStyle = color;
  pen.fill();
  pen.lineJoin = 'round';
  pen.lineWidth = outlineWidth;
  pen.strokeStyle = 'rgba(10, 8, 16, 0.9)';
  pen.stroke();
};

export interface Icon {
  /** Null if the gift's picture is missing or hasn't loaded yet. A star is drawn instead. */
  picture: Picture | null;
  x: number;
  y: number;
  /** The width, in px. */
  size: number;
  /** The rotation, in radians. */
  rotation: number;
  /** The color of the star, and of the light behind the icon. */
  color: string;
  halo: Halo;
  opacity?: number;
  /** Draws a soft light behind the icon. */
  hasGlow?: boolean;
}

export const drawIcon = (
  pen: Pen,
  { picture, x, y, size, rotation, color, halo, opacity = 1, hasGlow = false }: Icon,
): void => {
  pen.save();
  pen.globalAlpha = opacity;
  pen.translate(x, y);
  if (hasGlow) pen.drawImage(getGlow(color), -0.95 * size, -0.95 * size, 1.9 * size, 1.9 * size);
  pen.rotate(rotation);
  if (picture) {
    const sprite = getPictureWithHalo(picture, halo);
    const scale = size / PICTURE_WIDTH;
    const [w, h] = [sprite.width * scale, sprite.height * scale];
    pen.drawImage(sprite, -w / 2, -h / 2, w, h);
  } else {
    drawStar(pen, 0.42 * size, Math.max(1.5, 0.07 * size), color);
  }
  pen.restore();
};
