import { clearOnAccountChange } from '../../data/account/clearOnAccountChange.ts';
import { fetchCommunityGames, type CommunityGame } from '../../data/games/communityGames.ts';
import { createStore, useStore } from '../../data/createStore.ts';

export interface ListingOrder {
  sort: 'popular' | 'new';
  /** Empty for everything. */
  query: string;
}

interface Listing {
  /** Null while they load. */
  games: readonly CommunityGame[] | null;
  /** Of the page that follows, if there is one. */
  next: string | null;
  isBusy: boolean;
  hasFailed: boolean;
  /** The following page didn't come. */
  hasMoreFailed: boolean;
}

const PAGE = 24;
const EMPTY: Listing = { games: null, next: null, isBusy: false, hasFailed: false, hasMoreFailed: false };

const listing = createStore<Listing>(EMPTY);
export const useCommunityListing = () => useStore(listing);

/** Answers to an older one are dropped. */
let current: ListingOrder | null = null;

// It says which games are the streamer's own.
clearOnAccountChange(() => {
  current = null;
  listing.set(EMPTY);
});

const ask = ({ sort, query }: ListingOrder, cursor?: string) =>
  fetchCommunityGames({ sort, limit: PAGE, ...(cursor && { cursor }), ...(query && { q: query }) });

export async function loadListing(order: ListingOrder) {
  const own = { ...order };
  current = own;
  listing.set({ ...EMPTY, isBusy: true });
  const answer = await ask(own);
  if (current === own) listing.set({ ...EMPTY, ...(answer ?? { hasFailed: true }) });
}

export async function loadMore() {
  const own = current;
  const { next, isBusy } = listing.get();
  if (!own || !next || isBusy) return;
  listing.change({ isBusy: true, hasMoreFailed: false });
  const answer = await ask(own, next);
  if (current !== own) return;
  if (!answer || answer.isForbidden) return listing.change({ isBusy: false, hasMoreFailed: true });
  const games = listing.get().games ?? [];
  const known = new Set(games.map(({ id }) => id));
  listing.change({
    isBusy: false,
    next: answer.next,
    games: [...games, ...answer.games.filter(({ id }) => !known.has(id))],
  });
}
