export type Rgb = readonly [red: number, green: number, blue: number];

const DEFAULT_COLOR: Rgb = [79, 216, 245];

/**
 * Reads any color that the browser knows, for example "red" or "#0af". For all other texts, returns the
 * default color.
 */
export const rgbOf = (pen: CanvasRenderingContext2D | null, color: string): Rgb => {
  if (!pen) return DEFAULT_COLOR;
  pen.fillStyle = '#4fd8f5';
  // If the color is invalid, the browser keeps the previous one.
  pen.fillStyle = color;
  const normalizedColor = String(pen.fillStyle);
  const hex = /^#([0-9a-f]{2})([0-9a-f]{2})([0-9a-f]{2})$/i.exec(normalizedColor);
  const channels = hex
    ? hex.slice(1).map((digits) => Number.parseInt(digits, 16))
    : (/^rgba?\((.+)\)$/.exec(normalizedColor)?.[1] ?? '').split(',').slice(0, 3).map(Number);
  const [r = NaN, g = NaN, b = NaN] = channels;
  return Number.isFinite(r + g + b) ? [r, g, b] : DEFAULT_COLOR;
};

/** `share` is 0 for the color `from`, and 1 for the color `to`. */
export const mixColors = (from: Rgb, to: Rgb, share: number): Rgb => [
  from[0] + (to[0] - from[0]) * share,
  from[1] + (to[1] - from[1]) * share,
  from[2] + (to[2] - from[2]) * share,
];

export const formatColor = (color: Rgb, alpha = 1): string =>
  `rgba(${color.map(Math.round).join(',')},${alpha})`;

/** Returns the water's colors, from the surface to the ground. */
export const getWaterColors = (accent: Rgb): readonly [top: Rgb, middle: Rgb, bottom: Rgb] => [
  mixColors(accent, [255, 255, 255], 0.22),
  mixColors(accent, [10, 70, 140], 0.42),
  mixColors(accent, [6, 20, 46], 0.74),
];
