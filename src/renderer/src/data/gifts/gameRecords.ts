import { createStore, type Store, useStore } from '../createStore.ts';

export interface GameRecord<Data> {
  data: Data;
  /** Until the stored record is here, what is shown is none, and nothing can be changed. */
  isLoading: boolean;
}

interface Source<Data> {
  /** Of a game for which nothing is stored. */
  empty: Data;
  /** Undefined outside the launcher. */
  read: (gameId: string) => Promise<Data> | undefined;
  /** Only what differs from the former data is to change: more may have arrived from the account. */
  write: (gameId: string, data: Data, former: Data) => void;
}

const RETRY_MS = 1_000;

/** What the streamer sets for each game: read when it is shown, and saved with every change. */
export function createGameRecords<Data>({ empty, read, write }: Source<Data>) {
  const records = new Map<string, Store<GameRecord<Data>>>();
  /** How many the streamer has made. */
  const changes = new Map<string, number>();

  function follow(gameId: string, record: Store<GameRecord<Data>>) {
    let retry: ReturnType<typeof setTimeout> | undefined;
    let isFollowed = true;
    const load = async () => {
      const before = changes.get(gameId);
      try {
        const data = (await read(gameId)) ?? empty;
        if (!isFollowed) return;
        // Asked for before the streamer's last change, it would take that back.
        if (changes.get(gameId) === before) record.set({ data, isLoading: false });
        else void load();
      } catch {
        // Changes to a record that nobody could read would be all that is left of it.
        if (isFollowed) retry = setTimeout(() => void load(), RETRY_MS);
      }
    };
    void load();
    const stop = window.api?.onStudioBindingsChanged((changed) => {
      if (changed.gameId === gameId) void load();
    });
    // An account that has nothing for this game doesn't name it: the next edit would save what the last one had.
    const stopHearing = window.desktop?.ipc.on('studio:copy-applied', () => void load());
    return () => {
      isFollowed = false;
      clearTimeout(retry);
      stop?.();
      stopHearing?.();
    };
  }

  const recordOf = (gameId: string) => {
    const known = records.get(gameId);
    if (known) return known;
    const record: Store<GameRecord<Data>> = createStore<GameRecord<Data>>(
      { data: empty, isLoading: gameId !== '' },
      () => (gameId === '' ? () => {} : follow(gameId, record)),
    );
    records.set(gameId, record);
    return record;
  };

  return {
    /** "" for no game. */
    useRecord: (gameId: string): GameRecord<Data> => useStore(recordOf(gameId)),
    change(gameId: string, step: (data: Data) => Data) {
      const record = recordOf(gameId);
      if (record.get().isLoading || !window.api) return;
      const { data: former } = record.get();
      const data = step(former);
      changes.set(gameId, (changes.get(gameId) ?? 0) + 1);
      record.change({ data });
      write(gameId, data, former);
    },
  };
}
