import { isRecord, asList } from '../../../../shared/fields.ts';
import type { CommunityListingRequest, RemixSource } from '../../../../shared/records/playground.ts';
import { clearOnAccountChange } from '../account/clearOnAccountChange.ts';
import { getStreamer } from '../account/accountSession.ts';
import { createStore, useStore } from '../createStore.ts';

/** A game that a streamer has built in the Playground and published. */
export interface CommunityGame {
  id: string;
  title: string;
  blurb: string;
  author: string;
  /** A data URL. */
  thumb: string | null;
  likes: number;
  plays: number;
  /** When the game was published, as an ISO time. */
  publishedAt: string | null;
  /** Whether the signed-in streamer has published it. */
  mine: boolean;
  /** The game that this one was made from. */
  remixOf: RemixSource | null;
}

const THUMB = /^data:image\/(?:webp|jpeg|png);base64,[A-Za-z0-9+/=]+$/;
const NEW_GAME_MS = 30 * 86_400_000;
const FRESH_MS = 300_000;

const textOrEmpty = (raw: unknown, length: number) => (typeof raw === 'string' ? raw.slice(0, length) : '');
const wholeNumber = (raw: unknown) => Math.max(0, Math.trunc(Number(raw)) || 0);

function readRemixOf(raw: unknown): RemixSource | null {
  if (!isRecord(raw)) return null;
  const title = textOrEmpty(raw.title, 60);
  return title ? { id: textOrEmpty(raw.id, 20), title, author: textOrEmpty(raw.author, 40) } : null;
}

/** Reads the games in a response. Leaves out games without a valid id. */
export function readCommunityGames(raw: unknown): CommunityGame[] {
  return asList(raw).flatMap((entry: unknown): CommunityGame[] => {
    if (!isRecord(entry) || typeof entry.id !== 'string' || !/^g-[a-z0-9]{10}$/.test(entry.id)) return [];
    const publishedAt = textOrEmpty(entry.publishedAt, 40);
    const thumb = typeof entry.thumb === 'string' && THUMB.test(entry.thumb) ? entry.thumb : null;
    return [
      {
        id: entry.id,
        title: textOrEmpty(entry.title, 60) || 'Untitled game',
        blurb: textOrEmpty(entry.blurb, 160),
        author: textOrEmpty(entry.author, 40),
        thumb,
        likes: wholeNumber(entry.likes),
        plays: wholeNumber(entry.plays),
        publishedAt: Number.isNaN(Date.parse(publishedAt)) ? null : publishedAt,
        mine: entry.mine === true,
        remixOf: readRemixOf(entry.remixOf),
      },
    ];
  });
}

/** Whether the game was published within 30 days and has no plays or likes yet. */
export const isNewCommunityGame = (
  { likes, plays, publishedAt }: Pick<CommunityGame, 'likes' | 'plays' | 'publishedAt'>,
  now = Date.now(),
) => likes === 0 && plays === 0 && publishedAt !== null && now - Date.parse(publishedAt) < NEW_GAME_MS;

/** Shortens a number, e.g. 1,250 to "1.3K". */
export function formatCommunityCount(likesOrPlays: number): string {
  const shorten = (unit: number) => (likesOrPlays / unit).toFixed(likesOrPlays < 10 * unit ? 1 : 0);
  if (likesOrPlays >= 1_000_000) return `${shorten(1_000_000)}M`;
  return likesOrPlays >= 1000 ? `${shorten(1000)}K` : String(likesOrPlays);
}

/**
 * Loads a page of the published games. Null if that fails. `isForbidden`: this account can't see the games.
 */
export async function fetchCommunityGames(request: CommunityListingRequest) {
  const { token } = getStreamer();
  const response = await window.api
    ?.playgroundCommunity({ ...request, ...(token && { token }) })
    .catch(() => null);
  if (response?.ok === true) {
    const nextPage = typeof response.next === 'string' ? response.next : null;
    return { games: readCommunityGames(response.games), next: nextPage, isForbidden: false };
  }
  return response?.code === 'forbidden' ? { games: [], next: null, isForbidden: true } : null;
}

interface PopularGames {
  /** Null until the games have been loaded. */
  games: readonly CommunityGame[] | null;
  /** When the games were loaded, in ms. */
  loadedAt: number;
  isBusy: boolean;
  hasFailed: boolean;
}

const EMPTY: PopularGames = { games: null, loadedAt: 0, isBusy: false, hasFailed: false };

const popularGames = createStore<PopularGames>(EMPTY, () => {
  if (Date.now() - popularGames.get().loadedAt >= FRESH_MS) void loadPopularGames();
  return () => {};
});

/** The most played games, for the store and the home page. */
export const usePopularGames = () => useStore(popularGames);

export async function loadPopularGames() {
  if (popularGames.get().isBusy) return;
  popularGames.change({ isBusy: true });
  const { userId } = getStreamer();
  const response = await fetchCommunityGames({ sort: 'popular', limit: 12 });
  // If another account has signed in meanwhile, ignore the response.
  if (getStreamer().userId !== userId) return;
  popularGames.change({ isBusy: false, hasFailed: response === null });
  if (response) popularGames.change({ games: response.games, loadedAt: Date.now() });
}

// Remove the games when another account signs in: their `mine` field says whether they belong to the previous
// account.
clearOnAccountChange(() => popularGames.set(EMPTY));
