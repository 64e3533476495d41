export interface BannerStyle {
  style: 'pill' | 'ribbon';
  icon: boolean;
}

/**
 * Calculates the sizes of all parts, in px. The banner is always wide and flat, whatever shape its frame has.
 */
export const getBannerSizes = (width: number, height: number, { style, icon }: BannerStyle) => {
  const isRibbon = style === 'ribbon';
  const bannerHeight = Math.max(24, Math.min((isRibbon ? 0.64 : 0.74) * height, 0.14 * width));
  const edgeDepth = Math.max(3, 0.065 * bannerHeight);
  const ribbonEndWidth = isRibbon ? 0.62 * bannerHeight : 0;
  const iconSize = icon ? (isRibbon ? 0.74 : 1) * bannerHeight : 0;
  const iconInset = isRibbon ? 0.17 * bannerHeight : 0;
  // The round icon lies completely on a ribbon, but only partly on a pill.
  const iconOverlap = icon ? (isRibbon ? iconSize + iconInset : 0.38 * iconSize) : 0;
  const endPadding = (isRibbon ? 0.32 : 0.42) * bannerHeight;
  const iconPadding = isRibbon
    ? iconInset + iconSize + 0.14 * bannerHeight
    : iconOverlap + 0.18 * bannerHeight;
  const outlineWidth = Math.max(2.5, 0.045 * bannerHeight);
  return {
    plate: bannerHeight,
    length: Math.max(
      1.8 * bannerHeight,
      width - 2 * ribbonEndWidth - iconSize + iconOverlap - iconInset - 2 * edgeDepth - 8,
    ),
    extrude: edgeDepth,
    outline: outlineWidth,
    tail: ribbonEndWidth,
    bubble: iconSize,
    rim: Math.max(2.5, 0.045 * iconSize),
    inset: iconInset,
    overlap: iconOverlap,
    left: icon ? iconPadding : endPadding,
    right: endPadding,
    line: bannerHeight - 2 * outlineWidth,
    letters: (isRibbon ? 0.44 : 0.42) * bannerHeight,
  };
};
