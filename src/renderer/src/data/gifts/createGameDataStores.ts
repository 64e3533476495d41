import { createStore, type Store, useStore } from '../createStore.ts';

export interface GameDataState<Data> {
  data: Data;
  /** True until the stored data has been read. Until then `data` is empty and can't be changed. */
  isLoading: boolean;
}

interface GameDataStoreOptions<Data> {
  /** The data of a game for which nothing is stored. */
  emptyData: Data;
  /** Returns undefined outside of the launcher, where there is no main process. */
  readStoredData: (gameId: string) => Promise<Data> | undefined;
  /**
   * Saves the data. `previousData` shows what the streamer has changed. The main process changes only that,
   * because the account may have sent other changes in the meantime.
   */
  saveData: (gameId: string, data: Data, previousData: Data) => void;
}

const RETRY_MS = 1_000;

/**
 * Keeps data of the same kind for each game, such as its bindings. A game's data is read from the main
 * process when a component first shows it, and saved after each change.
 */
export function createGameDataStores<Data>({
  emptyData,
  readStoredData,
  saveData,
}: GameDataStoreOptions<Data>) {
  const storesByGame = new Map<string, Store<GameDataState<Data>>>();
  /** How often the streamer has changed the data, by the game's id. */
  const changeCountsByGame = new Map<string, number>();

  function connectToStoredData(gameId: string, store: Store<GameDataState<Data>>) {
    let retryTimer: ReturnType<typeof setTimeout> | undefined;
    let isConnected = true;
    const load = async () => {
      const changeCountBeforeLoading = changeCountsByGame.get(gameId);
      try {
        const data = (await readStoredData(gameId)) ?? emptyData;
        if (!isConnected) return;
        // If the streamer has changed the data during the request, this response is outdated.
        if (changeCountsByGame.get(gameId) === changeCountBeforeLoading)
          store.set({ data, isLoading: false });
        else void load();
      } catch {
        // Keep `isLoading` until the stored data has been read. Otherwise the streamer's next change would
        // overwrite it.
        if (isConnected) retryTimer = setTimeout(() => void load(), RETRY_MS);
      }
    };
    void load();
    const stopBindingsListener = window.api?.onStudioBindingsChanged((changed) => {
      if (changed.gameId === gameId) void load();
    });
    // This event means that the account's settings have been loaded. If they contain nothing for this game,
    // `onStudioBindingsChanged` isn't called. So load the data here too: otherwise, the streamer's next
    // change would save the previous account's data.
    const stopSyncListener = window.desktop?.ipc.on('studio:copy-applied', () => void load());
    return () => {
      isConnected = false;
      clearTimeout(retryTimer);
      stopBindingsListener?.();
      stopSyncListener?.();
    };
  }

  const getStore = (gameId: string) => {
    const existingStore = storesByGame.get(gameId);
    if (existingStore) return existingStore;
    const store: Store<GameDataState<Data>> = createStore<GameDataState<Data>>(
      { data: emptyData, isLoading: gameId !== '' },
      () => (gameId === '' ? () => {} : connectToStoredData(gameId, store)),
    );
    storesByGame.set(gameId, store);
    return store;
  };

  return {
    /** Returns a game's data. `gameId` is "" if no game is selected. */
    useGameData: (gameId: string): GameDataState<Data> => useStore(getStore(gameId)),
    change(gameId: string, getChangedData: (data: Data) => Data) {
      const store = getStore(gameId);
      if (store.get().isLoading || !window.api) return;
      const { data: previousData } = store.get();
      const data = getChangedData(previousData);
      changeCountsByGame.set(gameId, (changeCountsByGame.get(gameId) ?? 0) + 1);
      store.change({ data });
      saveData(gameId, data, previousData);
    },
  };
}
