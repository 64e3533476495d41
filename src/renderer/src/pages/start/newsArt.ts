import type { StoreGame } from '../../data/games/storeGame.ts';
import type { HomeNewsItem } from '../../data/launcher/homeNews.ts';
import { SITE_URL } from '../../data/account/webService.ts';

export interface NewsArt {
  /** Its own picture, or else that of the first game it is about. */
  picture: string | null;
  /** "wide" leaves room for the text on its left, "whole" is a widget's. */
  fit: 'wide' | 'whole' | 'fill';
}

export function newsArtOf(
  { art, games: about }: HomeNewsItem,
  games: readonly StoreGame[],
  failed: ReadonlySet<string>,
): NewsArt {
  const imageOf = (gameId: string | undefined) => games.find(({ id }) => id === gameId)?.image ?? null;
  const ofGame = { picture: imageOf(about[0]), fit: 'fill' } as const;
  if (!art) return ofGame;
  if (art.startsWith('game:')) return { picture: imageOf(art.slice(5)) ?? ofGame.picture, fit: 'fill' };
  const picture = art.startsWith('/') ? `${SITE_URL}${art}` : art;
  if (failed.has(picture)) return ofGame;
  const fit = art.startsWith('/images/news/') ? 'wide' : art.startsWith('overlays/') ? 'whole' : 'fill';
  return { picture, fit };
}
