import { goToPage, openGamePage } from '../navigation.ts';

/** The way back from the game leads to the store. */
export function openStoreGame(gameId: string) {
  goToPage('home');
  openGamePage(gameId);
}
