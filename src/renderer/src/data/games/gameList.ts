// The store's games. The web service decides which games are listed and in which order. What it leaves out of
// a game, such as its title, comes from the launcher's built-in catalog.

import { asRecord, isRecord, asList, asText } from '../../../../shared/fields.ts';
import { BUILT_IN_GAMES } from '../../../../shared/games/gameLists.ts';
import { GAMES, GAMES_BY_ID, type Game } from '../../../../shared/games/games.ts';
import { getGamePictures } from '../../assets/gameArt.ts';
import { renewSession } from '../account/accountSession.ts';
import { clearOnAccountChange } from '../account/clearOnAccountChange.ts';
import { createStore, useStore } from '../createStore.ts';
import { useLauncherStatus, type GameStatus } from '../launcher/launcherStatus.ts';
import { writeStoredText } from '../storedText.ts';
import { isNewRelease, releaseDateOf, sortQuietLast, type StoreGame, getTagLabels } from './storeGame.ts';
import { callWebService, SITE_URL } from '../account/webService.ts';
import { toSearchText } from '../toSearchText.ts';

const RETRY_MS = 2000;
/**
 * If the first list takes longer than this to load, in ms, pages show that the web service doesn't respond.
 */
const UNREACHABLE_AFTER_MS = 4_000;
/**
 * The time limit for the first request, in ms. It is doubled after each failure, because the connection may
 * only be slow.
 */
const RESPONSE_TIMEOUT_MS = 8_000;
const MAX_RESPONSE_TIMEOUT_MS = 60_000;
const SERVED_KEY = 'zl-served-games';

interface GameList {
  /** In the web service's order. */
  games: readonly StoreGame[];
  /** True until the first list has been loaded. */
  isLoading: boolean;
  /** Whether the web service doesn't respond. The request is repeated until it does. */
  isUnreachable: boolean;
}

const EMPTY: GameList = { games: [], isLoading: true, isUnreachable: false };
const gameList = createStore(EMPTY);

export const useGameListState = () => useStore(gameList);
export const getGameListState = gameList.get;

/** The games in the launcher's catalog, beginning with `BUILT_IN_GAMES`. */
const CATALOGUE_GAMES: readonly Game[] = [
  ...BUILT_IN_GAMES.map((id) => GAMES_BY_ID.get(id)).filter((game) => game !== undefined),
  ...GAMES.filter(({ id }) => !BUILT_IN_GAMES.some((builtInId) => builtInId === id)),
];

/** Adds the web service's address to a path. */
const toAbsoluteUrl = (path: unknown): string | null => {
  const text = asText(path);
  if (!text || /^https?:\/\//i.test(text)) return text;
  return `${SITE_URL}${text.startsWith('/') ? '' : '/'}${text}`;
};

/** Replaces pictures that couldn't be loaded by the launcher's own. */
export function replaceBrokenPictures(brokenUrls: ReadonlySet<string>) {
  const isBrokenPicture = (picture: string | null) => picture !== null && brokenUrls.has(picture);
  const { games } = gameList.get();
  if (!games.some(({ image, verticalImage }) => isBrokenPicture(image) || isBrokenPicture(verticalImage)))
    return;
  gameList.change({
    games: games.map((game) => {
      const { id, image, verticalImage } = game;
      if (!isBrokenPicture(image) && !isBrokenPicture(verticalImage)) return game;
      const ownPictures = getGamePictures(id);
      return {
        ...game,
        image: isBrokenPicture(image) ? (ownPictures.horizontal ?? null) : image,
        verticalImage: isBrokenPicture(verticalImage) ? (ownPictures.vertical ?? null) : verticalImage,
      };
    }),
  });
}

const readTitle = (raw: unknown) => asText(typeof raw === 'string' ? raw.trim() : raw);

/** Combines the web service's data for a game with the launcher's catalog. */
function mergeGame(game: Game, serverGame: Record<string, unknown>, description: string): StoreGame {
  const releasedAt = releaseDateOf(game.id, serverGame.releasedAt);
  const art = getGamePictures(game.id);
  return {
    id: game.id,
    title: readTitle(serverGame.title) ?? game.title,
    description: asText(serverGame.description) ?? description,
    category: asText(serverGame.category) ?? game.category,
    featured: typeof serverGame.featured === 'boolean' ? serverGame.featured : game.featured === true,
    image: toAbsoluteUrl(serverGame.image) ?? art.horizontal ?? null,
    verticalImage: toAbsoluteUrl(serverGame.verticalImage) ?? art.vertical ?? null,
    releasedAt,
    isNew: typeof serverGame.isNew === 'boolean' ? serverGame.isNew : isNewRelease(releasedAt),
    ...(serverGame.quiet === true && { quiet: true }),
    status: 'active',
    statusMessage: null,
  };
}

/** Returns the games that the web service has listed, followed by the catalog's other games. */
export function buildGameList(
  reply: unknown,
  descriptions: Readonly<Record<string, string>> = {},
): StoreGame[] {
  const { games } = asRecord(reply);
  const serverGames = new Map<string, Record<string, unknown>>();
  for (const entry of asList(games)) {
    if (isRecord(entry) && typeof entry.id === 'string' && !serverGames.has(entry.id))
      serverGames.set(entry.id, entry);
  }
  const listedGames = [...serverGames.keys()]
    .map((id) => GAMES_BY_ID.get(id))
    .filter((game) => game !== undefined);
  const unlistedGames = CATALOGUE_GAMES.filter(
    ({ id, isAlwaysInStore }) => isAlwaysInStore && !serverGames.has(id),
  );
  return [...listedGames, ...unlistedGames].map((game) =>
    mergeGame(game, serverGames.get(game.id) ?? {}, descriptions[game.id] ?? ''),
  );
}

/** Stores the ids of the listed games. Studio offers these games. */
function saveServedGames(reply: unknown) {
  const { games } = asRecord(reply);
  const ids = asList(games)
    .map((game: unknown) => asRecord(game).id)
    .filter((id) => typeof id === 'string');
  writeStoredText(SERVED_KEY, JSON.stringify(ids));
}

const sleep = (ms: number) => new Promise((done) => setTimeout(done, ms));
/**
 * Loads the list and repeats the request until the web service responds. Returns a function that ends this.
 * Must be called again with each new access token.
 */
export function loadGameList(token: string): () => void {
  let isStopped = false;
  let timeoutMs = RESPONSE_TIMEOUT_MS;
  /** Returns false if the request must be repeated. */
  const loadOnce = async (): Promise<boolean> => {
    const version = await window.api?.getAppVersion().catch(() => '');
    const path = `/api/games/list${version ? `?launcher=${encodeURIComponent(version)}` : ''}`;
    const [{ ok, status, body }, { GAME_DESCRIPTIONS }] = await Promise.all([
      callWebService(path, { token, timeoutMs }),
      import('../../../../shared/games/descriptions.ts'),
    ]);
    if (isStopped) return true;
    // The token was refused. Only repeat this request if the session couldn't be renewed because the computer
    // is offline. Otherwise `loadGameList` is called again with the new token.
    if (status === 401) return (await renewSession(token)) !== 'offline';
    if (!ok || !isRecord(body)) return false;
    saveServedGames(body);
    gameList.set({ games: buildGameList(body, GAME_DESCRIPTIONS), isLoading: false, isUnreachable: false });
    return true;
  };
  const loadUntilAnswered = async () => {
    while (!isStopped && !(await loadOnce().catch(() => false))) {
      if (!isStopped) gameList.change({ isUnreachable: true });
      timeoutMs = Math.min(MAX_RESPONSE_TIMEOUT_MS, timeoutMs * 2);
      await sleep(RETRY_MS);
    }
  };
  const unreachableTimer = setTimeout(
    () => gameList.get().isLoading && gameList.change({ isUnreachable: true }),
    UNREACHABLE_AFTER_MS,
  );
  void loadUntilAnswered();
  return () => {
    isStopped = true;
    clearTimeout(unreachableTimer);
  };
}

// Remove the list when another account signs in: that account may see other games.
clearOnAccountChange(() => gameList.set(EMPTY));

/** Moves the games that the web service wants to highlight to the front, in its order. */
export function sortSpotlightFirst(games: readonly StoreGame[], spotlightIds: unknown): readonly StoreGame[] {
  const positions = new Map(
    asList(spotlightIds)
      .map((id: unknown, position) => [id, position] as const)
      .filter(([id]) => typeof id === 'string'),
  );
  const getPosition = ({ id }: StoreGame) => positions.get(id) ?? Infinity;
  const sorted = games.toSorted((first, second) =>
    getPosition(first) < getPosition(second) ? -1 : Number(getPosition(first) > getPosition(second)),
  );
  return sorted.every((game, index) => game === games[index]) ? games : sorted;
}

/** Adds the current status, e.g. "maintenance", to a game. */
const withStatus = (game: StoreGame, currentStatus: GameStatus | undefined): StoreGame => {
  const { status, message: statusMessage } = currentStatus ?? { status: 'active', message: null };
  return game.status === status && game.statusMessage === statusMessage
    ? game
    : { ...game, status, statusMessage };
};

interface StoreViews {
  /** All games, including hidden ones. A game's page that is open stays open when the game is hidden. */
  allGames: readonly StoreGame[];
  /** The games that the store shows. */
  shownGames: readonly StoreGame[];
}

let storeViews: StoreViews & { games: readonly StoreGame[]; cacheKey: string } = {
  allGames: [],
  shownGames: [],
  games: [],
  cacheKey: '',
};

/** Returns the same lists until something in them changes, so that components don't render without need. */
function getStoreViews(
  games: readonly StoreGame[],
  statuses: ReadonlyMap<string, GameStatus>,
  spotlightIds: unknown,
): StoreViews {
  const cacheKey = JSON.stringify([[...statuses], spotlightIds]);
  if (games !== storeViews.games || cacheKey !== storeViews.cacheKey) {
    const allGames = sortQuietLast(games.map((game) => withStatus(game, statuses.get(game.id))));
    const visibleGames = allGames.filter(({ status }) => status !== 'hidden');
    storeViews = {
      allGames,
      shownGames: sortQuietLast(sortSpotlightFirst(visibleGames, spotlightIds)),
      games,
      cacheKey,
    };
  }
  return storeViews;
}

function useStoreViews(): StoreViews {
  const games = useStore(gameList, (list) => list.games);
  const statuses = useLauncherStatus((status) => status.games);
  const spotlightIds = useLauncherStatus(({ config }) => config['store-spotlight']);
  return getStoreViews(games, statuses, spotlightIds);
}

export const useStoreGames = () => useStoreViews().shownGames;
/** A game by its id, even if it is hidden. */
export const useGame = (gameId: string) => useStoreViews().allGames.find(({ id }) => id === gameId);

/** The games in the store when it was last rendered. */
export const getStoreGames = () => storeViews.shownGames;
/** The games in the store when it was last rendered, including hidden ones. */
export const getGamesIncludingHidden = () => storeViews.allGames;

/** Finds games by title, description, genre or the way in which viewers take part. Keeps the list's order. */
export function searchGames(games: readonly StoreGame[], text: string): readonly StoreGame[] {
  if (text.trim() === '') return games;
  const searchText = toSearchText(text);
  return games.filter(({ id, title, description, category }) =>
    [title, description, category, ...getTagLabels(id)].some((gameText) =>
      toSearchText(gameText).includes(searchText),
    ),
  );
}
