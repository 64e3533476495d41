import { params, str } from './address.ts';

const SKINS = new Map([
  ['gold', '#ffd166'],
  ['candy', '#ff8fc7'],
  ['midnight', '#8c9cff'],
]);

export const startSkin = (): void => {
  const skin = str('skin');
  if (SKINS.has(skin)) document.documentElement.classList.add(`wk-skin-${skin}`);
};

/**
 * Sets the page's accent, from which the stylesheet derives its tones, and answers it. A skin's colour stands in for
 * the widget's own, never for one that the streamer chose.
 */
export const accent = (fallback = '#ff5a8a'): string => {
  const color = params.get('color') || SKINS.get(str('skin')) || fallback;
  document.documentElement.style.setProperty('--c', color);
  return color;
};

const channelsOf = (hex: string): [red: number, green: number, blue: number] | undefined => {
  const digits = /^#?([0-9a-f]{3}|[0-9a-f]{6})$/i.exec(hex.trim())?.[1];
  if (!digits) return undefined;
  const long = digits.length === 3 ? digits.replaceAll(/./g, '$&$&') : digits;
  return [0, 2, 4].map((at) => Number.parseInt(long.slice(at, at + 2), 16)) as [number, number, number];
};

/** A colour's hue in degrees, for turning a drawing of one hue into a team's; 0 for greys and what is no hex colour. */
export const hexHue = (hex: string): number => {
  const [r, g, b] = channelsOf(hex) ?? [0, 0, 0];
  const max = Math.max(r, g, b);
  const range = max - Math.min(r, g, b);
  if (range === 0) return 0;
  const sixth = max === r ? ((g - b) / range) % 6 : max === g ? (b - r) / range + 2 : (r - g) / range + 4;
  return (sixth * 60 + 360) % 360;
};

/** The accent's lit tone as a concrete colour, for canvases, which know no style variables. */
export const litTone = (hex: string): string => {
  const channels = channelsOf(hex);
  if (!channels) return '#ffffff';
  return `#${channels
    .map((value) =>
      Math.round(0.74 * value + 0.26 * 255)
        .toString(16)
        .padStart(2, '0'),
    )
    .join('')}`;
};
