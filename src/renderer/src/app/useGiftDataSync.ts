import { useEffect } from 'react';
import { getDefaultGiftIds } from '../../../shared/actions/builtInActions.ts';
import { useLocalGames } from '../data/games/localGames.ts';
import { keepGiftCatalogFresh } from '../data/gifts/giftCatalog.ts';
import { sendGiftImagesAfterStart } from '../data/gifts/giftImages.ts';

/**
 * Keeps the gift catalogue up to date. Sends gifts and their pictures to the main process, which passes them
 * on to the running game and the widgets.
 */
export function useGiftDataSync() {
  useEffect(keepGiftCatalogFresh, []);
  useEffect(() => window.api?.setGiftDefaults(getDefaultGiftIds()), []);
  const gameId = useLocalGames(({ running }) => (running.game ? running.gameId : null));
  useEffect(() => (gameId ? sendGiftImagesAfterStart(gameId) : undefined), [gameId]);
}
