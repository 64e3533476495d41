import { createStore, useStore } from '../createStore.ts';
import { readStoredIds, writeStoredText } from '../storedText.ts';
import { isGameId } from './storeGame.ts';

const KEY = 'zl-recent-games';
const MAX_RECENT_GAMES = 8;

export const readRecentGames = () => readStoredIds(KEY).filter(isGameId).slice(0, MAX_RECENT_GAMES);

const recentGames = createStore<readonly string[]>(readRecentGames());

/** The ids of the games that were launched last, newest first. */
export const useRecentGames = () => useStore(recentGames);

export function addRecentGame(gameId: string) {
  if (!isGameId(gameId)) return;
  const games = [gameId, ...readRecentGames().filter((id) => id !== gameId)].slice(0, MAX_RECENT_GAMES);
  writeStoredText(KEY, JSON.stringify(games));
  recentGames.set(games);
}
