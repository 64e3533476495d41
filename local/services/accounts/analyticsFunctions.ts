import { addDays, toLocalDay, getStartOfDayMs } from '../../../src/shared/days.ts';
import type { EarnedGift, StreamHistory } from '../streams/streamHistory.ts';
import type { DatabaseFunctions } from './tableRoutes.ts';
import { formatDatabaseTime, type TableRow } from './tables.ts';

const DAY_MS = 86_400_000;

const sumCoins = (gifts: EarnedGift[]) => gifts.reduce((sum, { coins, count }) => sum + coins * count, 0);
const countGifts = (gifts: EarnedGift[]) => gifts.reduce((sum, { count }) => sum + count, 0);
const getLastTime = (gifts: EarnedGift[]) =>
  gifts.length > 0 ? formatDatabaseTime(gifts.reduce((last, { at }) => Math.max(last, at), 0)) : null;

function groupBy<T>(entries: T[], getKey: (entry: T) => string | null): [string, T[]][] {
  const groups = new Map<string, T[]>();
  for (const entry of entries) {
    const key = getKey(entry);
    if (key === null) continue;
    const group = groups.get(key);
    if (group) group.push(entry);
    else groups.set(key, [entry]);
  }
  return [...groups];
}

const compareCoins = (a: TableRow, b: TableRow) => Number(b.total_coins) - Number(a.total_coins);

/** The database functions for the launcher's earnings and analytics pages. */
export function createAnalyticsFunctions(
  streams: StreamHistory,
  now: () => number = Date.now,
): DatabaseFunctions {
  const parseTime = (value: unknown) => (typeof value === 'string' ? Date.parse(value) : 0);
  const listGifts = (accountId: string, since: number) =>
    streams.listGifts().filter((gift) => gift.accountId === accountId && gift.at >= since);
  const sumByGame = (gifts: EarnedGift[]) =>
    groupBy(gifts, ({ gameId }) => gameId)
      .map(([game_id, gameGifts]) => ({
        game_id,
        total_coins: sumCoins(gameGifts),
        gift_count: countGifts(gameGifts),
      }))
      .toSorted(compareCoins);

  return {
    game_weekly_earnings: () => sumByGame(streams.listGifts().filter(({ at }) => at >= now() - 7 * DAY_MS)),

    gift_earnings_summary({ id }, { p_since }) {
      const gifts = listGifts(id, parseTime(p_since));
      return [
        {
          total_coins: sumCoins(gifts),
          gift_count: countGifts(gifts),
          unique_gifters: new Set(gifts.map(({ sender }) => sender)).size,
          last_at: getLastTime(gifts),
        },
      ];
    },

    gift_top_senders: ({ id }, { p_since, p_limit }) =>
      groupBy(listGifts(id, parseTime(p_since)), ({ sender }) => sender)
        .map(([sender, senderGifts]) => ({
          sender,
          total_coins: sumCoins(senderGifts),
          gift_count: countGifts(senderGifts),
          last_at: getLastTime(senderGifts),
        }))
        .toSorted(compareCoins)
        .slice(0, Number(p_limit ?? 10)),

    gift_earnings_by_game: ({ id }, { p_since }) => sumByGame(listGifts(id, parseTime(p_since))),

    /** Returns one row for each local day, including days without gifts. */
    gift_earnings_daily({ id }, { p_days }) {
      const today = toLocalDay(now());
      const count = Math.min(365, Math.max(1, Number(p_days ?? 30)));
      const days = Array.from({ length: count }, (_, daysBack) => addDays(today, daysBack + 1 - count));
      const gifts = new Map(
        groupBy(listGifts(id, getStartOfDayMs(days[0] ?? today)), ({ at }) => toLocalDay(at)),
      );
      return days.map((day) => {
        const dayGifts = gifts.get(day) ?? [];
        return { day, total_coins: sumCoins(dayGifts), gift_count: countGifts(dayGifts) };
      });
    },

    viewer_timeline({ id }, { p_since, p_bucket_minutes }) {
      const bucketMs = Number(p_bucket_minutes ?? 15) * 60_000;
      const from = parseTime(p_since);
      const samples = streams.listMinutesSince(from).filter(({ accountId }) => accountId === id);
      return groupBy(samples, ({ at }) => formatDatabaseTime(Math.floor(at / bucketMs) * bucketMs))
        .map(([bucket, bucketSamples]) => ({
          bucket,
          avg_viewers: Math.round(
            bucketSamples.reduce((sum, { viewers }) => sum + viewers, 0) / bucketSamples.length,
          ),
          peak_viewers: bucketSamples.reduce((peak, { viewers }) => Math.max(peak, viewers), 0),
          samples: bucketSamples.length,
        }))
        .toSorted((a, b) => a.bucket.localeCompare(b.bucket));
    },
  };
}
