import { createStore, useStore } from '../createStore.ts';
import { readStoredIds, writeStored } from '../storedText.ts';
import { isGameId } from './storeGame.ts';

const KEY = 'zl-recent-games';
const MOST = 8;

export const readRecentGames = () => readStoredIds(KEY).filter(isGameId).slice(0, MOST);

const recent = createStore<readonly string[]>(readRecentGames());

/** The games launched last, newest first. */
export const useRecentGames = () => useStore(recent);

export function noteLaunch(gameId: string) {
  if (!isGameId(gameId)) return;
  const games = [gameId, ...readRecentGames().filter((id) => id !== gameId)].slice(0, MOST);
  writeStored(KEY, JSON.stringify(games));
  recent.set(games);
}
