/** In px. */
type Height = number;
type Width = number;

/** The sizes of the widget's parts. The stylesheet reads them by these names. */
export interface PrizeCaseSizes {
  /** 0 if there is no title. */
  title: Height;
  /** The banner that shows the result. */
  banner: Height;
  /** The strip of prizes that runs past the viewers. */
  reel: Height;
  /** One prize on the reel. */
  card: Width;
}

/**
 * The reel's greatest height, divided by the frame's width. In a higher reel, the cards beside the winning
 * one would be out of view.
 */
const MAX_REEL_RATIO = 0.46;

/**
 * Divides the frame among the parts of the widget. The stylesheet calculates all other lengths from these.
 */
export const getPrizeCaseSizes = (width: number, height: number, hasTitle: boolean): PrizeCaseSizes => {
  const maxReelHeight = MAX_REEL_RATIO * width;
  const baseSizes = {
    title: hasTitle ? Math.max(12, Math.min(0.06 * width, 0.16 * height)) : 0,
    banner: Math.max(20, Math.min(0.075 * width, 0.22 * height)),
  };
  // If the reel can't use the whole height, the texts become larger.
  const unusedHeightFactor = height / (maxReelHeight + 1.5 * (baseSizes.title + baseSizes.banner));
  const growth = Math.min(1.8, Math.max(1, unusedHeightFactor));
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
