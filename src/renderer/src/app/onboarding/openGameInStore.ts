import { goToPage, openGamePage } from '../navigation.ts';

/** Opens a game's page on top of the store, so that "Back" leads to the store. */
export function openGameInStore(gameId: string) {
  goToPage('home');
  openGamePage(gameId);
}
