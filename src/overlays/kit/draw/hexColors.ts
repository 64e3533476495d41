/**
 * Returns red, green and blue, each from 0 to 255. Undefined if the text is no hex color, such as "#ff5a8a"
 * or "fff".
 */
export const parseHexColor = (hex: string): [red: number, green: number, blue: number] | undefined => {
  const digits = /^#?([0-9a-f]{3}|[0-9a-f]{6})$/i.exec(hex.trim())?.[1];
  if (!digits) return undefined;
  const sixDigits = digits.length === 3 ? digits.replaceAll(/./g, '$&$&') : digits;
  return [0, 2, 4].map((start) => Number.parseInt(sixDigits.slice(start, start + 2), 16)) as [
    number,
    number,
    number,
  ];
};

/**
 * Returns a color's hue in degrees. 0 for greys and invalid colors. Widgets rotate the colors of a picture by
 * it, to match a team's color.
 */
export const hexHue = (hex: string): number => {
  const [red, green, blue] = parseHexColor(hex) ?? [0, 0, 0];
  const max = Math.max(red, green, blue);
  const channelRange = max - Math.min(red, green, blue);
  if (channelRange === 0) return 0;
  const hueSixth =
    max === red
      ? ((green - blue) / channelRange) % 6
      : max === green
        ? (blue - red) / channelRange + 2
        : (red - green) / channelRange + 4;
  return (hueSixth * 60 + 360) % 360;
};

/**
 * Mixes two hex colors. `share` is that of the second one: `mixHex('#ff0000', '#ffffff', 0.4)` is a lighter
 * red. If one of them is invalid, returns `fallback`. Only needed for canvases: in CSS, use `color-mix`.
 */
export const mixHex = (from: string, to: string, share: number, fallback = from): string => {
  const start = parseHexColor(from);
  const end = parseHexColor(to);
  if (!start || !end) return fallback;
  const mixed = start.map((value, i) => Math.round(value * (1 - share) + (end[i] ?? 0) * share));
  return `#${mixed.map((value) => value.toString(16).padStart(2, '0')).join('')}`;
};

/**
 * Returns whether white text is easier to read on this color than dark text. `maxLuminance` is the highest
 * luminance, from 0 to 1, that counts as dark. With 0.5, only pale colors get dark text. Invalid colors count
 * as light.
 */
export const isDark = (hex: string, maxLuminance = 0.36): boolean => {
  const channels = parseHexColor(hex);
  if (!channels) return false;
  const [red, green, blue] = channels.map((value) => {
    // Convert from sRGB to linear light.
    const share = value / 255;
    return share <= 0.03928 ? share / 12.92 : ((share + 0.055) / 1.055) ** 2.4;
  }) as [number, number, number];
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue < maxLuminance;
};
