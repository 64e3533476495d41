/** From this worth on a burst has everything: secondaries and rays behind it, diamonds. */
export const BIG = 1000;

/** 0 for a rose, 1 for all that is big */
export const tierOf = (worth: number): number =>
  Math.max(0, Math.min(1, Math.log(worth) / Math.log(BIG) || 0));

/** In a frame whose shorter side is `short`, px; `scale` is the streamer's. */
export const burstRadius = (tier: number, short: number, scale: number): number =>
  Math.min(0.48 * short, short * (0.15 + 0.25 * tier) * scale);
