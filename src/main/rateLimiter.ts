import type { Clock } from './clock.ts';

/**
 * A token bucket: allows `burst` calls at once, then one every `refillIntervalMs`. The returned function uses
 * up a token, or returns false if none is left.
 */
export function createRateLimiter(
  clock: Pick<Clock, 'now'>,
  burst: number,
  refillIntervalMs: number,
): () => boolean {
  let tokens = burst;
  let filledAt = clock.now();
  return () => {
    const now = clock.now();
    tokens = Math.min(burst, tokens + Math.max(0, now - filledAt) / refillIntervalMs);
    filledAt = now;
    if (tokens < 1) return false;
    tokens -= 1;
    return true;
  };
}
