/**
 * Returns the limits for the streamer's `density` setting, from 1 to 5. They keep a rush of likes from
 * slowing down the game:
 * - An event shows only a few hearts, however many likes it has. See `getHeartCount`.
 * - `createHeartsPerSecondLimit` limits the hearts per second.
 * - `maxFlying` limits the hearts that are visible at once.
 */
export const getHeartLimits = (density: number) => ({
  maxFlying: 24 + 14 * density,
  /** How many hearts can appear at once after a pause. */
  maxHeartsAtOnce: 6 + 3 * density,
  /** Hearts per second. */
  heartsPerSecond: 3 + 2.5 * density,
  /** The most gift pictures that fly up for one gift event. */
  maxPerGift: 2 + density,
  /** Hearts of a big burst. */
  burstSize: 12 + 4 * density,
});

/** Returns how many hearts an event with this many likes shows: only a few, even for thousands of likes. */
export const getHeartCount = (likes: number, density: number): number =>
  Math.max(1, Math.min(3 * density, Math.round(density * (1 + Math.log10(likes)) * 0.7 + 0.3)));

/**
 * Creates a function that limits the hearts per second. It returns how many of the `wantedHearts` may appear
 * now; the others are dropped. After a pause, `maxHeartsAtOnce` are available. Each heart that appears
 * reduces this number by 1, and it rises by `heartsPerSecond` each second.
 */
export const createHeartsPerSecondLimit = (
  { maxHeartsAtOnce, heartsPerSecond }: { maxHeartsAtOnce: number; heartsPerSecond: number },
  startedAt: number,
) => {
  let availableHearts = maxHeartsAtOnce;
  let updatedAt = startedAt;
  /** `now` is in ms. */
  return (wantedHearts: number, now: number): number => {
    availableHearts = Math.min(
      maxHeartsAtOnce,
      availableHearts + ((now - updatedAt) / 1000) * heartsPerSecond,
    );
    updatedAt = now;
    const allowedHearts = Math.max(0, Math.min(wantedHearts, Math.floor(availableHearts)));
    availableHearts -= allowedHearts;
    return allowedHearts;
  };
};

/**
 * Returns the new number of likes to show. The room's total is better than the counted one, because it
 * contains likes from before the page was opened. The shown number never falls.
 */
export const getNewLikeTotal = (shownTotal: number, newLikes: number, roomTotal: number): number =>
  roomTotal > 0 ? Math.max(shownTotal, roomTotal) : shownTotal + newLikes;
