import type { StoreGame } from '../../data/games/storeGame.ts';
import type { HomeNewsItem } from '../../data/launcher/homeNews.ts';
import { SITE_URL } from '../../data/account/webService.ts';

export interface NewsArt {
  /**
   * The URL of the news item's own picture, or else of the first game that it is about. Null if there is
   * neither.
   */
  picture: string | null;
  /**
   * How the picture is shown. "wide": at the right, with space for the text on its left. "whole": uncropped,
   * for widgets. "fill": cropped.
   */
  fit: 'wide' | 'whole' | 'fill';
}

export function newsArtOf(
  { art, games: gameIds }: HomeNewsItem,
  games: readonly StoreGame[],
  failedPictures: ReadonlySet<string>,
): NewsArt {
  const getGameImage = (gameId: string | undefined) => games.find(({ id }) => id === gameId)?.image ?? null;
  const gameArt = { picture: getGameImage(gameIds[0]), fit: 'fill' } as const;
  if (!art) return gameArt;
  if (art.startsWith('game:')) return { picture: getGameImage(art.slice(5)) ?? gameArt.picture, fit: 'fill' };
  const picture = art.startsWith('/') ? `${SITE_URL}${art}` : art;
  if (failedPictures.has(picture)) return gameArt;
  const fit = art.startsWith('/images/news/') ? 'wide' : art.startsWith('overlays/') ? 'whole' : 'fill';
  return { picture, fit };
}
