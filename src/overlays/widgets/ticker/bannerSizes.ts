export interface BannerStyle {
  style: 'pill' | 'ribbon';
  icon: boolean;
}

/**
 * Calculates the sizes of all parts, in px. The banner is always wide and flat, whatever shape its frame has.
 */
export const getBannerSizes = (width: number, height: number, { style, icon }: BannerStyle) => {
  const isRibbon = style === 'ribbon';
  const plateHeight = Math.max(24, Math.min((isRibbon ? 0.64 : 0.74) * height, 0.14 * width));
  const extrusion = Math.max(3, 0.065 * plateHeight);
  const tailWidth = isRibbon ? 0.62 * plateHeight : 0;
  const iconSize = icon ? (isRibbon ? 0.74 : 1) * plateHeight : 0;
  const iconInset = isRibbon ? 0.17 * plateHeight : 0;
  // The round icon lies completely on a ribbon, but only partly on a pill.
  const iconOverlap = icon ? (isRibbon ? iconSize + iconInset : 0.38 * iconSize) : 0;
  const endPadding = (isRibbon ? 0.32 : 0.42) * plateHeight;
  const iconPadding = isRibbon ? iconInset + iconSize + 0.14 * plateHeight : iconOverlap + 0.18 * plateHeight;
  const outlineWidth = Math.max(2.5, 0.045 * plateHeight);
  return {
    plate: plateHeight,
    length: Math.max(
      1.8 * plateHeight,
      width - 2 * tailWidth - iconSize + iconOverlap - iconInset - 2 * extrusion - 8,
    ),
    extrude: extrusion,
    outline: outlineWidth,
    tail: tailWidth,
    bubble: iconSize,
    rim: Math.max(2.5, 0.045 * iconSize),
    inset: iconInset,
    overlap: iconOverlap,
    left: icon ? iconPadding : endPadding,
    right: endPadding,
    line: plateHeight - 2 * outlineWidth,
    letters: (isRibbon ? 0.44 : 0.42) * plateHeight,
  };
};
