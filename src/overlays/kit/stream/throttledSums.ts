export interface ThrottledSums<K> {
  add(key: K, amount: number): void;
  /** Drops the amounts that haven't been reported yet, for instance because a larger effect replaces them. */
  clear(): void;
}

interface PendingSum {
  /** The sum since the last call of `onSum`. */
  amount: number;
  /** When `onSum` was last called for this key, in ms of `performance.now()`. */
  lastReportedAt: number;
  timer: ReturnType<typeof setTimeout>;
}

/**
 * Adds up amounts that come in quick succession, separately for each key, such as a viewer or a team.
 * Example: a viewer sends fifty gifts in two seconds. Instead of fifty labels "+1", the widget shows "+16"
 * three times.
 *
 * `onSum` gets the sums, at most once per `intervalMs` for each key. The first call comes after
 * `firstDelayMs`, to include gifts that arrive together.
 */
export const createThrottledSums = <K>(
  intervalMs: number,
  onSum: (key: K, amount: number) => void,
  { firstDelayMs = 0 }: { firstDelayMs?: number } = {},
): ThrottledSums<K> => {
  const pendingSums = new Map<K, PendingSum>();

  const reportSum = (key: K, pendingSum: PendingSum): void => {
    const { amount } = pendingSum;
    pendingSum.amount = 0;
    pendingSum.lastReportedAt = performance.now();
    // Delete the entry after the interval. Thousands of viewers take part in a stream, and would fill the
    // memory.
    pendingSum.timer = setTimeout(() => pendingSums.delete(key), intervalMs);
    onSum(key, amount);
  };

  return {
    add(key, amount) {
      if (!(amount > 0)) return;
      const pendingSum = pendingSums.get(key) ?? { amount: 0, lastReportedAt: -Infinity, timer: 0 as never };
      pendingSums.set(key, pendingSum);
      pendingSum.amount += amount;
      // The sum already had an amount, so its timer is running.
      if (pendingSum.amount > amount) return;
      clearTimeout(pendingSum.timer);
      const delayMs = Math.max(firstDelayMs, pendingSum.lastReportedAt + intervalMs - performance.now());
      pendingSum.timer = setTimeout(() => reportSum(key, pendingSum), delayMs);
    },
    clear() {
      for (const { timer } of pendingSums.values()) clearTimeout(timer);
      pendingSums.clear();
    },
  };
};
