import { isRecord, listOf } from '../../../../shared/fields.ts';
import type { CommunityListingRequest, RemixOf } from '../../../../shared/records/playground.ts';
import { clearOnAccountChange } from '../account/clearOnAccountChange.ts';
import { getStreamer } from '../account/accountSession.ts';
import { createStore, useStore } from '../createStore.ts';

/** A game that a streamer has built in the Playground and published. */
export interface CommunityGame {
  id: string;
  title: string;
  blurb: string;
  author: string;
  /** A data address. */
  thumb: string | null;
  likes: number;
  plays: number;
  /** ISO 8601 */
  publishedAt: string | null;
  /** Of the signed-in streamer. */
  mine: boolean;
  remixOf: RemixOf | null;
}

const THUMB = /^data:image\/(?:webp|jpeg|png);base64,[A-Za-z0-9+/=]+$/;
const NEW_MS = 30 * 86_400_000;
const FRESH_MS = 300_000;

const cut = (raw: unknown, length: number) => (typeof raw === 'string' ? raw.slice(0, length) : '');
const count = (raw: unknown) => Math.max(0, Math.trunc(Number(raw)) || 0);

function readRemixOf(raw: unknown): RemixOf | null {
  if (!isRecord(raw)) return null;
  const title = cut(raw.title, 60);
  return title ? { id: cut(raw.id, 20), title, author: cut(raw.author, 40) } : null;
}

export function readCommunityGames(raw: unknown): CommunityGame[] {
  return listOf(raw).flatMap((entry: unknown): CommunityGame[] => {
    if (!isRecord(entry) || typeof entry.id !== 'string' || !/^g-[a-z0-9]{10}$/.test(entry.id)) return [];
    const publishedAt = cut(entry.publishedAt, 40);
    const thumb = typeof entry.thumb === 'string' && THUMB.test(entry.thumb) ? entry.thumb : null;
    return [
      {
        id: entry.id,
        title: cut(entry.title, 60) || 'Untitled game',
        blurb: cut(entry.blurb, 160),
        author: cut(entry.author, 40),
        thumb,
        likes: count(entry.likes),
        plays: count(entry.plays),
        publishedAt: Number.isNaN(Date.parse(publishedAt)) ? null : publishedAt,
        mine: entry.mine === true,
        remixOf: readRemixOf(entry.remixOf),
      },
    ];
  });
}

/** Published lately, and nobody has played it yet. */
export const isNewCommunityGame = (
  { likes, plays, publishedAt }: Pick<CommunityGame, 'likes' | 'plays' | 'publishedAt'>,
  now = Date.now(),
) => likes === 0 && plays === 0 && publishedAt !== null && now - Date.parse(publishedAt) < NEW_MS;

/** 1,250 as 1.3K. */
export function formatCommunityCount(value: number): string {
  const short = (unit: number) => (value / unit).toFixed(value < 10 * unit ? 1 : 0);
  if (value >= 1_000_000) return `${short(1_000_000)}M`;
  return value >= 1000 ? `${short(1000)}K` : String(value);
}

/** Null when the games can't be had now. An account that the listing is closed to gets an empty one. */
export async function fetchCommunityGames(request: CommunityListingRequest) {
  const { token } = getStreamer();
  const answer = await window.api
    ?.playgroundCommunity({ ...request, ...(token && { token }) })
    .catch(() => null);
  if (answer?.ok === true) {
    const next = typeof answer.next === 'string' ? answer.next : null;
    return { games: readCommunityGames(answer.games), next, isForbidden: false };
  }
  return answer?.code === 'forbidden' ? { games: [], next: null, isRefused: true } : null;
}

interface PopularGames {
  /** Null until they have come. */
  games: readonly CommunityGame[] | null;
  /** When they came, in ms. */
  at: number;
  isBusy: boolean;
  hasFailed: boolean;
}

const EMPTY: PopularGames = { games: null, at: 0, isBusy: false, hasFailed: false };

const popular = createStore<PopularGames>(EMPTY, () => {
  if (Date.now() - popular.get().at >= FRESH_MS) void loadPopularGames();
  return () => {};
});

/** The most played ones, for the store and the home page. */
export const usePopularGames = () => useStore(popular);

export async function loadPopularGames() {
  if (popular.get().isBusy) return;
  popular.change({ isBusy: true });
  const { userId } = getStreamer();
  const answer = await fetchCommunityGames({ sort: 'popular', limit: 12 });
  if (getStreamer().userId !== userId) return;
  popular.change({ isBusy: false, hasFailed: answer === null });
  if (answer) popular.change({ games: answer.games, at: Date.now() });
}

// They say which games are the streamer's own.
clearOnAccountChange(() => popular.set(EMPTY));
