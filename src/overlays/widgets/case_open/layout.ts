export interface CaseSizes {
  /**
   * The heights of the title and of the banner that shows the result, in px. `title` is 0 if there is none.
   */
  title: number;
  banner: number;
  /** The height of the reel, and the width of a card on it, in px. */
  reel: number;
  card: number;
}

/**
 * The reel's greatest height, divided by the frame's width. In a higher reel, the cards beside the winning
 * one would be out of view.
 */
const MAX_REEL_RATIO = 0.46;

/**
 * Divides the frame among the parts of the widget. The stylesheet calculates all other lengths from these.
 */
export const getCaseSizes = (width: number, height: number, hasTitle: boolean): CaseSizes => {
  const maxReelHeight = MAX_REEL_RATIO * width;
  const baseSizes = {
    title: hasTitle ? Math.max(12, Math.min(0.06 * width, 0.16 * height)) : 0,
    banner: Math.max(20, Math.min(0.075 * width, 0.22 * height)),
  };
  // If the reel can't use the whole height, the texts become larger.
  const spareFactor = height / (maxReelHeight + 1.5 * (baseSizes.title + baseSizes.banner));
  const growth = Math.min(1.8, Math.max(1, spareFactor));
  const titleHeight = growth * baseSizes.title;
  const bannerHeight = growth * baseSizes.banner;
  const reelHeight = Math.max(40, Math.min(height - 1.5 * titleHeight - 1.5 * bannerHeight, maxReelHeight));
  return {
    title: titleHeight,
    banner: bannerHeight,
    reel: reelHeight,
    card: Math.max(28, 0.72 * reelHeight),
  };
};
