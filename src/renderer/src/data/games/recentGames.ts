import { createStore, useStore } from '../createStore.ts';
import { readStoredIds, writeStoredText } from '../storedText.ts';
import { isGameId } from './storeGame.ts';

const KEY = 'zl-recent-games';
const MOST = 8;

export const readRecentGames = () => readStoredIds(KEY).filter(isGameId).slice(0, MOST);

const recent = createStore<readonly string[]>(readRecentGames());

/** The games launched last, newest first. */
export const useRecentGames = () => useStore(recent);

export function addRecentGame(gameId: string) {
  if (!isGameId(gameId)) return;
  const games = [gameId, ...readRecentGames().filter((id) => id !== gameId)].slice(0, MOST);
  writeStoredText(KEY, JSON.stringify(games));
  recent.set(games);
}
