/**
 * Says whether something may happen again, and takes note when it may: `if (mayPunch()) punch(…)`. A rush of gifts
 * would otherwise punch, click and sparkle on every one of them. A call may ask for a gap of its own.
 */
export const atMostEvery = (ms: number): ((gapMs?: number) => boolean) => {
  let last = -Infinity;
  return (gapMs = ms) => {
    const now = performance.now();
    if (now - last < gapMs) return false;
    last = now;
    return true;
  };
};
