/**
 * Returns a function that returns true at most once every `defaultGapMs`. Otherwise a rush of gifts would
 * start an effect or a sound for each of them. Example:
 *   const canPunch = createRateLimit(80);
 *   on('gift', () => canPunch() && punch(card, 1.1));
 * A call can replace the gap: `canPunch(200)`.
 */
export const createRateLimit = (defaultGapMs: number): ((gapMs?: number) => boolean) => {
  let lastTime = -Infinity;
  return (gapMs = defaultGapMs) => {
    const now = performance.now();
    if (now - lastTime < gapMs) return false;
    lastTime = now;
    return true;
  };
};
