import { clearOnAccountChange } from '../../data/account/clearOnAccountChange.ts';
import { fetchCommunityGames, type CommunityGame } from '../../data/games/communityGames.ts';
import { createStore, useStore } from '../../data/createStore.ts';

export interface GameListRequest {
  sort: 'popular' | 'new';
  /** The searched text. Empty for all games. */
  query: string;
}

interface CommunityGameList {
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
const EMPTY_GAME_LIST: CommunityGameList = {
  games: null,
  next: null,
  isBusy: false,
  hasFailed: false,
  hasNextPageFailed: false,
};

const gameList = createStore<CommunityGameList>(EMPTY_GAME_LIST);
export const useCommunityGameList = () => useStore(gameList);

/** The latest request. Responses to earlier ones are ignored. */
let latestRequest: GameListRequest | null = null;

// The games' `mine` field belongs to the previous account, so start with an empty list.
clearOnAccountChange(() => {
  latestRequest = null;
  gameList.set(EMPTY_GAME_LIST);
});

const fetchPage = ({ sort, query }: GameListRequest, cursor?: string) =>
  fetchCommunityGames({ sort, limit: PAGE_SIZE, ...(cursor && { cursor }), ...(query && { q: query }) });

export async function loadGameList(newRequest: GameListRequest) {
  // Copy the request, because requests are compared by identity below: the same object passed twice must
  // count as two requests.
  const request = { ...newRequest };
  latestRequest = request;
  gameList.set({ ...EMPTY_GAME_LIST, isBusy: true });
  const response = await fetchPage(request);
  if (latestRequest === request) gameList.set({ ...EMPTY_GAME_LIST, ...(response ?? { hasFailed: true }) });
}

export async function loadNextPage() {
  const request = latestRequest;
  const { next: nextCursor, isBusy } = gameList.get();
  if (!request || !nextCursor || isBusy) return;
  gameList.change({ isBusy: true, hasNextPageFailed: false });
  const response = await fetchPage(request, nextCursor);
  if (latestRequest !== request) return;
  if (!response || response.isForbidden) return gameList.change({ isBusy: false, hasNextPageFailed: true });
  const games = gameList.get().games ?? [];
  const listedIds = new Set(games.map(({ id }) => id));
  gameList.change({
    isBusy: false,
    next: response.next,
    games: [...games, ...response.games.filter(({ id }) => !listedIds.has(id))],
  });
}
