export interface CaseSizes {
  /** Heights of the title's and the winner's bands, px; 0 without a title */
  title: number;
  banner: number;
  /** Height of the reel, and the width of a card on it */
  reel: number;
  card: number;
}

/** The reel's height in a frame that is no wider than high: a card is still seen on either side of the winner. */
const UPRIGHT = 0.46;

/** Everything in the stylesheet derives from these. */
export const caseSizes = (width: number, height: number, hasTitle: boolean): CaseSizes => {
  const tallest = UPRIGHT * width;
  const bands = {
    title: hasTitle ? Math.max(12, Math.min(0.06 * width, 0.16 * height)) : 0,
    banner: Math.max(20, Math.min(0.075 * width, 0.22 * height)),
  };
  // Height that the reel leaves over goes to the texts.
  const spare = height / (tallest + 1.5 * (bands.title + bands.banner));
  const growth = Math.min(1.8, Math.max(1, spare));
  const title = growth * bands.title;
  const banner = growth * bands.banner;
  const reel = Math.max(40, Math.min(height - 1.5 * title - 1.5 * banner, tallest));
  return { title, banner, reel, card: Math.max(28, 0.72 * reel) };
};
