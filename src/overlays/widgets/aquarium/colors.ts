export type Rgb = readonly [red: number, green: number, blue: number];

const USUAL: Rgb = [79, 216, 245];

/** Any color that a canvas understands, names and short forms too; the usual water for what it doesn't. */
export const rgbOf = (pen: CanvasRenderingContext2D | null, color: string): Rgb => {
  if (!pen) return USUAL;
  pen.fillStyle = '#4fd8f5';
  pen.fillStyle = color;
  const read = String(pen.fillStyle);
  const hex = /^#([0-9a-f]{2})([0-9a-f]{2})([0-9a-f]{2})$/i.exec(read);
  const channels = hex
    ? hex.slice(1).map((digits) => Number.parseInt(digits, 16))
    : (/^rgba?\((.+)\)$/.exec(read)?.[1] ?? '').split(',').slice(0, 3).map(Number);
  const [r = NaN, g = NaN, b = NaN] = channels;
  return Number.isFinite(r + g + b) ? [r, g, b] : USUAL;
};

export const mixRgb = (one: Rgb, other: Rgb, share: number): Rgb => [
  one[0] + (other[0] - one[0]) * share,
  one[1] + (other[1] - one[1]) * share,
  one[2] + (other[2] - one[2]) * share,
];

export const cssOf = (color: Rgb, alpha = 1): string => `rgba(${color.map(Math.round).join(',')},${alpha})`;

/** The water's colors from the surface down */
export const waterColors = (accent: Rgb): readonly [top: Rgb, middle: Rgb, bottom: Rgb] => [
  mixRgb(accent, [255, 255, 255], 0.22),
  mixRgb(accent, [10, 70, 140], 0.42),
  mixRgb(accent, [6, 20, 46], 0.74),
];
