export interface Sums<K> {
  add(key: K, amount: number): void;
  /** Forgets what is still to come, as when a larger moment takes the place */
  clear(): void;
}

interface Sum {
  amount: number;
  /** ms: when its last total was handed over */
  at: number;
  timer: ReturnType<typeof setTimeout>;
}

/**
 * Adds up what comes in quick succession for the same viewer, side or number, so that fifty gifts show as a few growing
 * amounts: each key hands over a total at most once per `gapMs`. The first waits `soonMs`, for what comes with it.
 */
export const sums = <K>(
  gapMs: number,
  total: (key: K, amount: number) => void,
  { soonMs = 0 }: { soonMs?: number } = {},
): Sums<K> => {
  const open = new Map<K, Sum>();

  const handOver = (key: K, sum: Sum): void => {
    const { amount } = sum;
    sum.amount = 0;
    sum.at = performance.now();
    // Thousands of viewers pass by in a stream.
    sum.timer = setTimeout(() => open.delete(key), gapMs);
    total(key, amount);
  };

  return {
    add(key, amount) {
      if (!(amount > 0)) return;
      const sum = open.get(key) ?? { amount: 0, at: -Infinity, timer: 0 as never };
      open.set(key, sum);
      sum.amount += amount;
      if (sum.amount > amount) return;
      clearTimeout(sum.timer);
      const wait = Math.max(soonMs, sum.at + gapMs - performance.now());
      sum.timer = setTimeout(() => handOver(key, sum), wait);
    },
    clear() {
      for (const { timer } of open.values()) clearTimeout(timer);
      open.clear();
    },
  };
};
