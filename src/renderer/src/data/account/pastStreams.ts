import { fieldsOf, textOf } from '../../../../shared/fields.ts';

export interface PastStream {
  id: string;
  /** ms */
  startedAt: number;
  /** Null for one that nobody saw again after its first moment. */
  minutes: number | null;
  gameId: string | null;
  coins: number;
  gifts: number;
  peakViewers: number;
}

/** The table of an account's streams, and what `readPastStream` asks of it. */
export const PAST_STREAMS_QUERY = {
  table: 'stream_sessions',
  columns: 'id,started_at,last_seen,total_coins,gift_count,peak_viewers,game_id',
} as const;

export function readPastStream(row: unknown): PastStream | null {
  const { id, started_at, last_seen, total_coins, gift_count, peak_viewers, game_id } = fieldsOf(row);
  const startedAt = Date.parse(textOf(started_at) ?? '');
  if (Number.isNaN(startedAt)) return null;
  const length = Date.parse(textOf(last_seen) ?? '') - startedAt;
  return {
    id: textOf(id) ?? '',
    startedAt,
    minutes: Number.isNaN(length) ? null : Math.max(0, Math.round(length / 60_000)),
    gameId: textOf(game_id),
    coins: Number(total_coins) || 0,
    gifts: Number(gift_count) || 0,
    peakViewers: Number(peak_viewers) || 0,
  };
}
