/** Remembers the highest value, and the id of the gift or streak that holds this record. */
export const createGiftRecordTracker = () => {
  let record = 0;
  let recordGiftOrStreakId: string | undefined;

  return {
    best: () => record,
    save: () => ({ best: record, holder: recordGiftOrStreakId }),
    restore(saved: { best: number; holder: string | undefined }): void {
      ({ best: record, holder: recordGiftOrStreakId } = saved);
    },
    /**
     * Compares a value with the record, and returns
     * - undefined if it isn't higher,
     * - `raised` if the same gift or streak already held the record,
     * - the previous record if another gift or streak held it.
     */
    updateRecord(giftOrStreakId: string, value: number): 'raised' | { previousRecord: number } | undefined {
      if (!(value > record)) return undefined;
      const previousRecord = record;
      record = value;
      if (giftOrStreakId === recordGiftOrStreakId) return 'raised';
      recordGiftOrStreakId = giftOrStreakId;
      return { previousRecord };
    },
  };
};
