/**
 * The smallest worth of a big burst, in diamonds. Big bursts also get light rays and smaller bursts around
 * them.
 */
export const BIG = 1000;

/** Returns how large an effect should be: 0 for a gift of one diamond, 1 for `BIG` and more. */
export const tierOf = (worth: number): number =>
  Math.max(0, Math.min(1, Math.log(worth) / Math.log(BIG) || 0));

/**
 * Returns a burst's radius in px. `frameSize` is the frame's shorter side. `scale` is the streamer's setting,
 * 1 for 100%.
 */
export const getBurstRadius = (tier: number, frameSize: number, scale: number): number =>
  Math.min(0.48 * frameSize, frameSize * (0.15 + 0.25 * tier) * scale);
