import { useEffect } from 'react';
import { getDefaultGiftIdsByGame } from '../../../shared/actions/builtInActions.ts';
import { useLocalGames } from '../data/games/localGames.ts';
import { keepGiftCatalogUpdated } from '../data/gifts/giftCatalog.ts';
import { sendGiftImagesToStartedGame } from '../data/gifts/giftImages.ts';

/**
 * Keeps the gift catalogue up to date. Sends gifts and their pictures to the main process, which passes them
 * on to the running game and the widgets.
 */
export function useGiftDataSync() {
  useEffect(keepGiftCatalogUpdated, []);
  useEffect(() => window.api?.setGiftDefaults(getDefaultGiftIdsByGame()), []);
  const gameId = useLocalGames(({ running }) => (running.game ? running.gameId : null));
  useEffect(() => (gameId ? sendGiftImagesToStartedGame(gameId) : undefined), [gameId]);
}
