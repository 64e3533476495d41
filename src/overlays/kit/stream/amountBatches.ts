export interface AmountBatches<K> {
  add(key: K, amount: number): void;
  /** Drops the amounts that haven't been reported yet, for instance because a larger effect replaces them. */
  clear(): void;
}

interface Batch {
  /** The sum since the last call of `onBatch`. */
  amount: number;
  /** When `onBatch` was last called for this key, in ms of `performance.now()`. */
  lastReportedAt: number;
  timer: ReturnType<typeof setTimeout>;
}

/**
 * Adds up amounts that come in quick succession, separately for each key, such as a viewer or a team.
 * Example: a viewer sends fifty gifts in two seconds. Instead of fifty labels "+1", the widget shows "+16"
 * three times.
 *
 * `onBatch` gets the sums, at most once per `gapMs` for each key. The first call comes after `firstDelayMs`,
 * to include gifts that arrive together.
 */
export const createAmountBatches = <K>(
  gapMs: number,
  onBatch: (key: K, amount: number) => void,
  { firstDelayMs = 0 }: { firstDelayMs?: number } = {},
): AmountBatches<K> => {
  const batches = new Map<K, Batch>();

  const reportAmount = (key: K, batch: Batch): void => {
    const { amount } = batch;
    batch.amount = 0;
    batch.lastReportedAt = performance.now();
    // Delete the entry after the gap. Thousands of viewers take part in a stream, and would fill the memory.
    batch.timer = setTimeout(() => batches.delete(key), gapMs);
    onBatch(key, amount);
  };

  return {
    add(key, amount) {
      if (!(amount > 0)) return;
      const batch = batches.get(key) ?? { amount: 0, lastReportedAt: -Infinity, timer: 0 as never };
      batches.set(key, batch);
      batch.amount += amount;
      // The batch already had an amount, so its timer is running.
      if (batch.amount > amount) return;
      clearTimeout(batch.timer);
      const delayMs = Math.max(firstDelayMs, batch.lastReportedAt + gapMs - performance.now());
      batch.timer = setTimeout(() => reportAmount(key, batch), delayMs);
    },
    clear() {
      for (const { timer } of batches.values()) clearTimeout(timer);
      batches.clear();
    },
  };
};
