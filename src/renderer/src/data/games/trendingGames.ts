import { useMemo } from 'react';
import { fieldsOf, listOf } from '../../../../shared/fields.ts';
import { createStore, useStore } from '../createStore.ts';
import { useStoreGames } from './gameList.ts';
import { useLauncherStatus } from '../launcher/launcherStatus.ts';
import { isGameId, isRetiredGame, withoutQuietGames, type StoreGame } from './storeGame.ts';
import { callWebService } from '../account/webService.ts';

/** A game that streamers played this week. */
export interface TrendingGame {
  id: string;
  rank: number;
  streams: number;
  streamers: number;
}

export interface TrendingList {
  list: readonly StoreGame[];
  /** Where the order comes from: this week's streams, the store's spotlight, or the store's own order. */
  source: 'live' | 'spotlight' | 'catalog';
  /** How many streamers played each game, with "live". */
  streamers: ReadonlyMap<string, number>;
}

const FRESH_MS = 600_000;
/** After a failure the next one may ask this soon. */
const RETRY_MS = 60_000;
const MOST = 10;

const wholeNumber = (raw: unknown) => Math.max(0, Math.trunc(Number(raw)) || 0);

export function readTrendingGames(answer: unknown): TrendingGame[] {
  const { games } = fieldsOf(answer);
  const read = new Map<string, TrendingGame>();
  for (const entry of listOf(games)) {
    const { id, rank, streams, streamers } = fieldsOf(entry);
    if (!isGameId(id) || read.has(id)) continue;
    read.set(id, {
      id,
      rank: wholeNumber(rank) || read.size + 1,
      streams: wholeNumber(streams),
      streamers: wholeNumber(streamers),
    });
  }
  return [...read.values()].toSorted((one, other) => one.rank - other.rank);
}

const trending = createStore<readonly TrendingGame[] | null>(null, () => {
  if (Date.now() >= staleAt) asked ??= ask().finally(() => (asked = undefined));
  return () => {};
});
let staleAt = 0;
let asked: Promise<void> | undefined;

async function ask() {
  const answer = await callWebService('/api/games/trending').catch(() => null);
  const isAnswered = answer !== null && (!answer.ok || answer.body !== undefined);
  staleAt = Date.now() + (isAnswered ? FRESH_MS : RETRY_MS);
  trending.set(answer?.ok ? readTrendingGames(answer.body) : []);
}

/** Never empty while there are games. */
export function buildTrendingList(
  games: readonly StoreGame[],
  played: readonly TrendingGame[],
  spotlight: unknown,
  most = MOST,
): TrendingList {
  const byId = new Map(games.map((game) => [game.id, game]));
  const pick = (ids: readonly unknown[]) =>
    [...new Set(ids)].map((id) => byId.get(id as string)).filter((game) => game !== undefined);
  const live = pick(played.map(({ id }) => id));
  if (live.length > 0) {
    const streamers = new Map(
      played.filter(({ id }) => byId.has(id)).map((game) => [game.id, game.streamers]),
    );
    return { list: live.slice(0, most), source: 'live', streamers };
  }
  const lit = pick(listOf(spotlight));
  return {
    list: [...new Set([...lit, ...games])].slice(0, most),
    source: lit.length > 0 ? 'spotlight' : 'catalog',
    streamers: new Map(),
  };
}

/** Null until the web service has answered or failed to. */
export function useTrendingList(): TrendingList | null {
  const games = useStoreGames();
  const played = useStore(trending);
  const spotlight = useLauncherStatus(({ config }) => config['store-spotlight']);
  return useMemo(() => {
    const offered = withoutQuietGames(games.filter((game) => !isRetiredGame(game)));
    return played && buildTrendingList(offered, played, spotlight);
  }, [games, played, spotlight]);
}
