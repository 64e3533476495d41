import { useEffect } from 'react';
import { giftDefaults } from '../../../shared/actions/builtInActions.ts';
import { useLocalGames } from '../data/games/localGames.ts';
import { keepGiftCatalogFresh } from '../data/gifts/giftCatalog.ts';
import { sendGiftImagesAfterStart } from '../data/gifts/giftImages.ts';

/** What the main process, the running game and the widgets know of gifts comes from this page. */
export function useGiftData() {
  useEffect(keepGiftCatalogFresh, []);
  useEffect(() => window.api?.setGiftDefaults(giftDefaults()), []);
  const gameId = useLocalGames(({ running }) => (running.game ? running.gameId : null));
  useEffect(() => (gameId ? sendGiftImagesAfterStart(gameId) : undefined), [gameId]);
}
