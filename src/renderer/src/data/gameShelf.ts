import type {
  DownloadFailure,
  DownloadProgress,
  LaunchBlocked,
  RunningStatus,
} from '../../../shared/records/games.ts';
import { createStore, useStore } from './createStore.ts';

/** What this computer holds and runs. */
export interface GameShelf {
  installed: ReadonlySet<string>;
  /** Games on their way, by id. */
  downloads: ReadonlyMap<string, DownloadProgress>;
  running: RunningStatus;
  /** Why the last download or launch came to nothing. */
  failure: { gameId: string; download?: DownloadFailure; blocked?: LaunchBlocked } | null;
}

const shelf = createStore<GameShelf>(
  { installed: new Set(), downloads: new Map(), running: { game: false, gameId: null }, failure: null },
  follow,
);

export const useGameShelf = (): GameShelf => useStore(shelf);
export const useGameFailure = () => useStore(shelf, ({ failure }) => failure);

const withDownload = (progress: DownloadProgress) =>
  new Map(shelf.get().downloads).set(progress.gameId, progress);

const withoutDownload = (gameId: string) =>
  new Map([...shelf.get().downloads].filter(([id]) => id !== gameId));

async function readInstalled() {
  const installed = await window.api?.getInstalledGames();
  if (installed) shelf.change({ installed: new Set(installed) });
}

async function readRunning() {
  const running = await window.api?.getRunningStatus();
  if (running) shelf.change({ running: { game: running.game, gameId: running.gameId } });
}

function follow() {
  const ipc = window.desktop?.ipc;
  if (!ipc) return () => {};
  const stops = [
    ipc.on('games:download-progress', (progress) => shelf.change({ downloads: withDownload(progress) })),
    ipc.on('games:download-complete', ({ gameId, success, failure }) => {
      shelf.change({ downloads: withoutDownload(gameId) });
      if (!success) shelf.change({ failure: { gameId, ...(failure && { download: failure }) } });
      void readInstalled();
    }),
    ipc.on('game:running-status', (running) => shelf.change({ running })),
    ipc.on('game:launch-blocked', (blocked) =>
      shelf.change({ failure: { gameId: blocked.gameId, blocked } }),
    ),
  ];
  void readInstalled();
  void readRunning();
  return () => stops.forEach((stop) => stop());
}

export function downloadGame(gameId: string, accessToken: string) {
  shelf.change({
    failure: null,
    downloads: withDownload({ gameId, status: 'downloading', percent: 0 }),
  });
  window.api?.downloadGame(gameId, undefined, undefined, { accessToken });
}

export function launchGame(gameId: string, token: string, lang: string) {
  shelf.change({ failure: null });
  window.desktop?.ipc.send('launch-game', { gameId, token, lang });
}

export const stopGame = () => window.api?.stopGame();
export const forgetFailure = () => shelf.change({ failure: null });
