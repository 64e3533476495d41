/**
 * Returns the longest time for which the event loop was blocked while `run` ran, in ms. A gift would have to
 * wait for this long.
 */
export async function measureLongestEventLoopDelayMs(run: () => Promise<unknown>): Promise<number> {
  let isFinished = false;
  let longestMs = 0;
  let lastAt = performance.now();
  const checkTime = () => {
    const now = performance.now();
    longestMs = Math.max(longestMs, now - lastAt);
    lastAt = now;
    if (!isFinished) setImmediate(checkTime);
  };
  setImmediate(checkTime);
  await run();
  await new Promise(setImmediate);
  isFinished = true;
  return longestMs;
}
