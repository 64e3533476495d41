import { createStore, type Store, useStore } from '../createStore.ts';

export interface GameRecord<Data> {
  data: Data;
  /** True until the record has been read. Until then `data` is empty and can't be changed. */
  isLoading: boolean;
}

interface GameRecordOptions<Data> {
  /** The data of a game without a stored record. */
  emptyData: Data;
  /** Returns undefined outside of the launcher, where there is no main process. */
  readRecord: (gameId: string) => Promise<Data> | undefined;
  /**
   * Saves the record. `previousData` shows what the streamer has changed. The main process changes only that,
   * because the account may have sent other changes in the meantime.
   */
  saveRecord: (gameId: string, data: Data, previousData: Data) => void;
}

const RETRY_MS = 1_000;

/**
 * Keeps one record for each game, such as its bindings. A record is read from the main process when it is
 * first shown, and saved after each change.
 */
export function createGameRecords<Data>({ emptyData, readRecord, saveRecord }: GameRecordOptions<Data>) {
  const records = new Map<string, Store<GameRecord<Data>>>();
  /** How often the streamer has changed each record, by the game's id. */
  const changeCounts = new Map<string, number>();

  function connectRecord(gameId: string, record: Store<GameRecord<Data>>) {
    let retryTimer: ReturnType<typeof setTimeout> | undefined;
    let isConnected = true;
    const load = async () => {
      const countBefore = changeCounts.get(gameId);
      try {
        const data = (await readRecord(gameId)) ?? emptyData;
        if (!isConnected) return;
        // If the streamer has changed the record during the request, this response is outdated.
        if (changeCounts.get(gameId) === countBefore) record.set({ data, isLoading: false });
        else void load();
      } catch {
        // Keep `isLoading` until the record has been read. Otherwise the streamer's next change would
        // overwrite the stored record.
        if (isConnected) retryTimer = setTimeout(() => void load(), RETRY_MS);
      }
    };
    void load();
    const stopBindingsListener = window.api?.onStudioBindingsChanged((changed) => {
      if (changed.gameId === gameId) void load();
    });
    // This event means that the account's settings have been loaded. If they contain nothing for this game,
    // `onStudioBindingsChanged` isn't called. So load the record here too: otherwise, the streamer's next
    // change would save the previous account's record.
    const stopCopyListener = window.desktop?.ipc.on('studio:copy-applied', () => void load());
    return () => {
      isConnected = false;
      clearTimeout(retryTimer);
      stopBindingsListener?.();
      stopCopyListener?.();
    };
  }

  const getRecord = (gameId: string) => {
    const existingRecord = records.get(gameId);
    if (existingRecord) return existingRecord;
    const record: Store<GameRecord<Data>> = createStore<GameRecord<Data>>(
      { data: emptyData, isLoading: gameId !== '' },
      () => (gameId === '' ? () => {} : connectRecord(gameId, record)),
    );
    records.set(gameId, record);
    return record;
  };

  return {
    /** Returns a game's record. `gameId` is "" if no game is selected. */
    useRecord: (gameId: string): GameRecord<Data> => useStore(getRecord(gameId)),
    change(gameId: string, getChangedData: (data: Data) => Data) {
      const record = getRecord(gameId);
      if (record.get().isLoading || !window.api) return;
      const { data: previousData } = record.get();
      const data = getChangedData(previousData);
      changeCounts.set(gameId, (changeCounts.get(gameId) ?? 0) + 1);
      record.change({ data });
      saveRecord(gameId, data, previousData);
    },
  };
}
