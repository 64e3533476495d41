import { useSyncExternalStore } from 'react';
import type { DownloadProgress, LaunchBlocked, RunningStatus } from '../../../shared/records/games.ts';

/** What this computer holds and runs. */
export interface GameShelf {
  installed: ReadonlySet<string>;
  /** Games on their way, by id. */
  downloads: ReadonlyMap<string, DownloadProgress>;
  running: RunningStatus;
  /** Why the last download or launch came to nothing. */
  failure: { gameId: string; reason: string; blocked?: LaunchBlocked } | null;
}

let shelf: GameShelf = {
  installed: new Set(),
  downloads: new Map(),
  running: { game: false, gameId: null },
  failure: null,
};
const listeners = new Set<() => void>();

function change(part: Partial<GameShelf>) {
  shelf = { ...shelf, ...part };
  for (const listener of listeners) listener();
}

const without = (gameId: string) => new Map([...shelf.downloads].filter(([id]) => id !== gameId));

async function readInstalled() {
  const installed = await window.api?.getInstalledGames();
  if (installed) change({ installed: new Set(installed) });
}

let isListening = false;
/** The bridge keeps these listeners for the life of the page, so they are added once. */
function listen() {
  if (isListening || !window.api) return;
  isListening = true;
  window.api.onDownloadProgress((progress) =>
    change({ downloads: new Map(shelf.downloads).set(progress.gameId, progress) }),
  );
  window.api.onDownloadComplete(({ gameId, success, error }) => {
    change({
      downloads: without(gameId),
      failure: success ? shelf.failure : { gameId, reason: error ?? '' },
    });
    void readInstalled();
  });
  window.api.onGameRunningStatus((running) => change({ running }));
  window.desktop?.ipc.on('game:launch-blocked', (blocked) =>
    change({ failure: { gameId: blocked.gameId, reason: blocked.detail ?? '', blocked } }),
  );
  void readInstalled();
  void window.api.getRunningStatus().then(({ game, gameId }) => change({ running: { game, gameId } }));
}

export function useGameShelf(): GameShelf {
  return useSyncExternalStore(
    (listener) => {
      listeners.add(listener);
      listen();
      return () => void listeners.delete(listener);
    },
    () => shelf,
  );
}

export function downloadGame(gameId: string, accessToken: string) {
  change({
    failure: null,
    downloads: new Map(shelf.downloads).set(gameId, { gameId, status: 'downloading', percent: 0 }),
  });
  window.api?.downloadGame(gameId, undefined, undefined, { accessToken });
}

export function launchGame(gameId: string, token: string, lang: string) {
  change({ failure: null });
  window.desktop?.ipc.send('launch-game', { gameId, token, lang });
}

export const stopGame = () => window.api?.stopGame();
export const forgetFailure = () => change({ failure: null });
