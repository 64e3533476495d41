import { clearOnAccountChange } from '../../data/account/clearOnAccountChange.ts';
import { fetchCommunityGames, type CommunityGame } from '../../data/games/communityGames.ts';
import { createStore, useStore } from '../../data/createStore.ts';

export interface ListingRequest {
  sort: 'popular' | 'new';
  /** The searched text. Empty for all games. */
  query: string;
}

interface Listing {
  /** Null while the first page is loading. */
  games: readonly CommunityGame[] | null;
  /** The cursor of the next page. Null if there is none. */
  next: string | null;
  isBusy: boolean;
  hasFailed: boolean;
  /** Whether the next page couldn't be loaded. */
  hasNextPageFailed: boolean;
}

const PAGE_SIZE = 24;
const INITIAL_LISTING: Listing = {
  games: null,
  next: null,
  isBusy: false,
  hasFailed: false,
  hasNextPageFailed: false,
};

const listing = createStore<Listing>(INITIAL_LISTING);
export const useCommunityListing = () => useStore(listing);

/** The latest request. Responses to earlier ones are ignored. */
let latestRequest: ListingRequest | null = null;

// The games' `mine` field belongs to the previous account, so start with an empty list.
clearOnAccountChange(() => {
  latestRequest = null;
  listing.set(INITIAL_LISTING);
});

const fetchPage = ({ sort, query }: ListingRequest, cursor?: string) =>
  fetchCommunityGames({ sort, limit: PAGE_SIZE, ...(cursor && { cursor }), ...(query && { q: query }) });

export async function loadListing(newRequest: ListingRequest) {
  // Copy the request, so that a repeated one counts as another request.
  const request = { ...newRequest };
  latestRequest = request;
  listing.set({ ...INITIAL_LISTING, isBusy: true });
  const response = await fetchPage(request);
  if (latestRequest === request) listing.set({ ...INITIAL_LISTING, ...(response ?? { hasFailed: true }) });
}

export async function loadNextPage() {
  const request = latestRequest;
  const { next, isBusy } = listing.get();
  if (!request || !next || isBusy) return;
  listing.change({ isBusy: true, hasNextPageFailed: false });
  const response = await fetchPage(request, next);
  if (latestRequest !== request) return;
  if (!response || response.isForbidden) return listing.change({ isBusy: false, hasNextPageFailed: true });
  const games = listing.get().games ?? [];
  const listedIds = new Set(games.map(({ id }) => id));
  listing.change({
    isBusy: false,
    next: response.next,
    games: [...games, ...response.games.filter(({ id }) => !listedIds.has(id))],
  });
}
