import type { Clock } from './clock.ts';

/** So many at once, then one at a time: answers whether there is one left, and takes it. */
export function createBucket(clock: Pick<Clock, 'now'>, atOnce: number, everyMs: number): () => boolean {
  let tokens = atOnce;
  let filledAt = clock.now();
  return () => {
    const now = clock.now();
    tokens = Math.min(atOnce, tokens + Math.max(0, now - filledAt) / everyMs);
    filledAt = now;
    if (tokens < 1) return false;
    tokens -= 1;
    return true;
  };
}
