import { useEffect } from 'react';
import { giftDefaults } from '../../../shared/actions/builtInActions.ts';
import { useGameShelf } from '../data/games/gameShelf.ts';
import { followGiftCatalog } from '../data/gifts/giftCatalog.ts';
import { sendGiftImagesSoon } from '../data/gifts/giftImages.ts';

/** What the main process, the running game and the widgets know of gifts comes from this page. */
export function useGiftData() {
  useEffect(followGiftCatalog, []);
  useEffect(() => window.api?.setGiftDefaults(giftDefaults()), []);
  const gameId = useGameShelf(({ running }) => (running.game ? running.gameId : null));
  useEffect(() => (gameId ? sendGiftImagesSoon(gameId) : undefined), [gameId]);
}
