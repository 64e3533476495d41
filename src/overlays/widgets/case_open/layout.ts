export interface CaseSizes {
  /** Heights of the title's and the winner's bands, px; 0 without a title */
  title: number;
  banner: number;
  /** Height of the reel, and the width of a card on it */
  reel: number;
  card: number;
}

/** Everything in the stylesheet derives from these. */
export const caseSizes = (width: number, height: number, hasTitle: boolean): CaseSizes => {
  const title = hasTitle ? Math.max(12, Math.min(0.06 * width, 0.16 * height)) : 0;
  const banner = Math.max(20, Math.min(0.075 * width, 0.22 * height));
  // In an upright frame three cards are still to be seen.
  const reel = Math.max(40, Math.min(height - 1.5 * title - 1.5 * banner, 0.46 * width));
  return { title, banner, reel, card: Math.max(28, 0.72 * reel) };
};
