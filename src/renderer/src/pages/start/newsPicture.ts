import type { StoreGame } from '../../data/games/storeGame.ts';
import type { HomeNewsItem } from '../../data/launcher/homeNews.ts';
import { SITE_URL } from '../../data/account/webService.ts';

export interface NewsPicture {
  /**
   * The URL of the news item's own picture, or else of the first game that it is about. Null if there is
   * neither.
   */
  url: string | null;
  /**
   * How the picture is shown. "wide": at the right, with space for the text on its left. "whole": uncropped,
   * for widgets. "fill": cropped.
   */
  layout: 'wide' | 'whole' | 'fill';
}

export function getNewsPicture(
  { art, games: gameIds }: HomeNewsItem,
  games: readonly StoreGame[],
  failedUrls: ReadonlySet<string>,
): NewsPicture {
  const getGameImage = (gameId: string | undefined) => games.find(({ id }) => id === gameId)?.image ?? null;
  const gamePicture = { url: getGameImage(gameIds[0]), layout: 'fill' } as const;
  if (!art) return gamePicture;
  if (art.startsWith('game:')) return { url: getGameImage(art.slice(5)) ?? gamePicture.url, layout: 'fill' };
  const url = art.startsWith('/') ? `${SITE_URL}${art}` : art;
  if (failedUrls.has(url)) return gamePicture;
  const layout = art.startsWith('/images/news/') ? 'wide' : art.startsWith('overlays/') ? 'whole' : 'fill';
  return { url, layout };
}
