/** Red, green and blue, 0 to 255; none for what is no hex color. */
export const hexChannels = (hex: string): [red: number, green: number, blue: number] | undefined => {
  const digits = /^#?([0-9a-f]{3}|[0-9a-f]{6})$/i.exec(hex.trim())?.[1];
  if (!digits) return undefined;
  const long = digits.length === 3 ? digits.replaceAll(/./g, '$&$&') : digits;
  return [0, 2, 4].map((at) => Number.parseInt(long.slice(at, at + 2), 16)) as [number, number, number];
};

/** A colour's hue in degrees, for turning a drawing of one hue into a team's; 0 for greys and what is no hex colour. */
export const hexHue = (hex: string): number => {
  const [r, g, b] = hexChannels(hex) ?? [0, 0, 0];
  const max = Math.max(r, g, b);
  const range = max - Math.min(r, g, b);
  if (range === 0) return 0;
  const sixth = max === r ? ((g - b) / range) % 6 : max === g ? (b - r) / range + 2 : (r - g) / range + 4;
  return (sixth * 60 + 360) % 360;
};

/**
 * A color on its way to another, for canvases, which know no `color-mix`: by a share of 0.4 towards white it is lighter,
 * towards black darker. What is no hex color stays as it is, or becomes `unreadable`.
 */
export const mixHex = (from: string, to: string, share: number, unreadable = from): string => {
  const start = hexChannels(from);
  const end = hexChannels(to);
  if (!start || !end) return unreadable;
  const mixed = start.map((value, i) => Math.round(value * (1 - share) + (end[i] ?? 0) * share));
  return `#${mixed.map((value) => value.toString(16).padStart(2, '0')).join('')}`;
};

/**
 * Whether white reads better on it than ink. Where white is the rule, a `limit` of 0.5 keeps it on all but the pale
 * colors. What is no hex color counts as light.
 */
export const isDark = (hex: string, limit = 0.36): boolean => {
  const channels = hexChannels(hex);
  if (!channels) return false;
  const [r, g, b] = channels.map((value) => {
    const share = value / 255;
    return share <= 0.03928 ? share / 12.92 : ((share + 0.055) / 1.055) ** 2.4;
  }) as [number, number, number];
  return 0.2126 * r + 0.7152 * g + 0.0722 * b < limit;
};
