import { useMemo } from 'react';
import { asRecord, asList } from '../../../../shared/fields.ts';
import { createStore, useStore } from '../createStore.ts';
import { useStoreGames } from './gameList.ts';
import { useLauncherStatus } from '../launcher/launcherStatus.ts';
import { isGameId, isRetiredGame, withoutQuietGames, type StoreGame } from './storeGame.ts';
import { callWebService } from '../account/webService.ts';

/** How much a game was streamed this week. */
export interface TrendingGame {
  id: string;
  rank: number;
  streams: number;
  streamers: number;
}

export interface TrendingList {
  list: readonly StoreGame[];
  /**
   * What the order is based on: "live" for this week's streams, "spotlight" for the games that the web
   * service highlights, "catalog" for the store's order.
   */
  source: 'live' | 'spotlight' | 'catalog';
  /** The number of streamers who played each game. Empty unless `source` is "live". */
  streamers: ReadonlyMap<string, number>;
}

const FRESH_MS = 600_000;
/** The shortest time before another request after a failure, in ms. */
const RETRY_MS = 60_000;
const MAX_TRENDING_GAMES = 10;

const wholeNumber = (raw: unknown) => Math.max(0, Math.trunc(Number(raw)) || 0);

export function readTrendingGames(response: unknown): TrendingGame[] {
  const { games } = asRecord(response);
  const gamesById = new Map<string, TrendingGame>();
  for (const entry of asList(games)) {
    const { id, rank, streams, streamers } = asRecord(entry);
    if (!isGameId(id) || gamesById.has(id)) continue;
    gamesById.set(id, {
      id,
      rank: wholeNumber(rank) || gamesById.size + 1,
      streams: wholeNumber(streams),
      streamers: wholeNumber(streamers),
    });
  }
  return [...gamesById.values()].toSorted((first, second) => first.rank - second.rank);
}

const trendingGames = createStore<readonly TrendingGame[] | null>(null, () => {
  if (Date.now() >= staleAt)
    pendingRequest ??= loadTrendingGames().finally(() => (pendingRequest = undefined));
  return () => {};
});
let staleAt = 0;
let pendingRequest: Promise<void> | undefined;

async function loadTrendingGames() {
  const response = await callWebService('/api/games/trending').catch(() => null);
  const hasResponse = response !== null && (!response.ok || response.body !== undefined);
  staleAt = Date.now() + (hasResponse ? FRESH_MS : RETRY_MS);
  trendingGames.set(response?.ok ? readTrendingGames(response.body) : []);
}

/**
 * Builds the list of trending games. If nobody streamed this week, it contains other games, so that it isn't
 * empty.
 */
export function buildTrendingList(
  games: readonly StoreGame[],
  streamedGames: readonly TrendingGame[],
  spotlightIds: unknown,
  maxGames = MAX_TRENDING_GAMES,
): TrendingList {
  const byId = new Map(games.map((game) => [game.id, game]));
  const findGames = (ids: readonly unknown[]) =>
    [...new Set(ids)].map((id) => byId.get(id as string)).filter((game) => game !== undefined);
  const playedGames = findGames(streamedGames.map(({ id }) => id));
  if (playedGames.length > 0) {
    const streamerCounts = new Map(
      streamedGames.filter(({ id }) => byId.has(id)).map((game) => [game.id, game.streamers]),
    );
    return { list: playedGames.slice(0, maxGames), source: 'live', streamers: streamerCounts };
  }
  const spotlightGames = findGames(asList(spotlightIds));
  return {
    list: [...new Set([...spotlightGames, ...games])].slice(0, maxGames),
    source: spotlightGames.length > 0 ? 'spotlight' : 'catalog',
    streamers: new Map(),
  };
}

/** Null until the web service has responded or the request has failed. */
export function useTrendingList(): TrendingList | null {
  const games = useStoreGames();
  const streamedGames = useStore(trendingGames);
  const spotlightIds = useLauncherStatus(({ config }) => config['store-spotlight']);
  return useMemo(() => {
    const offeredGames = withoutQuietGames(games.filter((game) => !isRetiredGame(game)));
    return streamedGames && buildTrendingList(offeredGames, streamedGames, spotlightIds);
  }, [games, streamedGames, spotlightIds]);
}
