/** Remembers the highest value, and which run holds it. A run is a streak or a single gift. */
export const createRecordTracker = () => {
  let best = 0;
  let holderRunId: string | undefined;

  return {
    best: () => best,
    save: () => ({ best, holder: holderRunId }),
    restore(saved: { best: number; holder: string | undefined }): void {
      ({ best, holder: holderRunId } = saved);
    },
    /**
     * Compares a value with the record, and returns
     * - undefined if it isn't higher,
     * - `raised` if the same run already held the record,
     * - the previous record if another run held it.
     */
    update(runId: string, value: number): 'raised' | { previousBest: number } | undefined {
      if (!(value > best)) return undefined;
      const previousBest = best;
      best = value;
      if (runId === holderRunId) return 'raised';
      holderRunId = runId;
      return { previousBest };
    },
  };
};
