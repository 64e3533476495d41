export interface BannerStyle {
  style: 'pill' | 'ribbon';
  icon: boolean;
}

/**
 * Calculates the sizes of all parts, in px. The banner is always wide and flat, whatever shape its frame has.
 */
export const getBannerSizes = (width: number, height: number, { style, icon }: BannerStyle) => {
  const isRibbon = style === 'ribbon';
  const plate = Math.max(24, Math.min((isRibbon ? 0.64 : 0.74) * height, 0.14 * width));
  const extrude = Math.max(3, 0.065 * plate);
  const tail = isRibbon ? 0.62 * plate : 0;
  const bubble = icon ? (isRibbon ? 0.74 : 1) * plate : 0;
  const inset = isRibbon ? 0.17 * plate : 0;
  // The round icon lies completely on a ribbon, but only partly on a pill.
  const overlap = icon ? (isRibbon ? bubble + inset : 0.38 * bubble) : 0;
  const endPadding = (isRibbon ? 0.32 : 0.42) * plate;
  const iconPadding = isRibbon ? inset + bubble + 0.14 * plate : overlap + 0.18 * plate;
  const outline = Math.max(2.5, 0.045 * plate);
  return {
    plate,
    length: Math.max(1.8 * plate, width - 2 * tail - bubble + overlap - inset - 2 * extrude - 8),
    extrude,
    outline,
    tail,
    bubble,
    rim: Math.max(2.5, 0.045 * bubble),
    inset,
    overlap,
    left: icon ? iconPadding : endPadding,
    right: endPadding,
    line: plate - 2 * outline,
    letters: (isRibbon ? 0.44 : 0.42) * plate,
  };
};
