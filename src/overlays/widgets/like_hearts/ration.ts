/**
 * Everything that the streamer's choice of density decides. A storm of likes never costs the game its frames: a batch
 * gives as many hearts as its likes have digits, a bucket bounds them a second, and a ceiling those in the air.
 */
export const limitsOf = (density: number) => ({
  inTheAir: 24 + 14 * density,
  bucket: 6 + 3 * density,
  /** Hearts a second */
  refill: 3 + 2.5 * density,
  gift: 2 + density,
  fan: 12 + 4 * density,
});

/** For one event, however many likes it stands for */
export const heartsFor = (likes: number, density: number): number =>
  Math.max(1, Math.min(3 * density, Math.round(density * (1 + Math.log10(likes)) * 0.7 + 0.3)));

/** Hands out hearts as far as there are any. What it refuses is gone: a late heart would answer nobody. */
export const heartBucket = ({ bucket, refill }: { bucket: number; refill: number }, start: number) => {
  let left = bucket;
  let last = start;
  /** `now` in ms */
  return (wanted: number, now: number): number => {
    left = Math.min(bucket, left + ((now - last) / 1000) * refill);
    last = now;
    const given = Math.max(0, Math.min(wanted, Math.floor(left)));
    left -= given;
    return given;
  };
};

/** The room's own total counts likes from before the page opened. The number shown never falls. */
export const likeTotal = (total: number, likes: number, roomTotal: number): number =>
  roomTotal > 0 ? Math.max(total, roomTotal) : total + likes;
