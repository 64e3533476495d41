import { asRecord, asText } from '../../../../shared/fields.ts';

/** One of the account's earlier streams, as listed by the analytics page. */
export interface PastStream {
  id: string;
  /** When the stream started, in ms. */
  startedAt: number;
  /** The stream's duration. Null if the database has no end time. */
  durationMinutes: number | null;
  gameId: string | null;
  coins: number;
  gifts: number;
  peakViewers: number;
}

/** The table of streams in the accounts service's database, and the columns that `readPastStream` needs. */
export const PAST_STREAMS_QUERY = {
  table: 'stream_sessions',
  columns: 'id,started_at,last_seen,total_coins,gift_count,peak_viewers,game_id',
} as const;

export function readPastStream(row: unknown): PastStream | null {
  const { id, started_at, last_seen, total_coins, gift_count, peak_viewers, game_id } = asRecord(row);
  const startedAt = Date.parse(asText(started_at) ?? '');
  if (Number.isNaN(startedAt)) return null;
  const durationMs = Date.parse(asText(last_seen) ?? '') - startedAt;
  return {
    id: asText(id) ?? '',
    startedAt,
    durationMinutes: Number.isNaN(durationMs) ? null : Math.max(0, Math.round(durationMs / 60_000)),
    gameId: asText(game_id),
    coins: Number(total_coins) || 0,
    gifts: Number(gift_count) || 0,
    peakViewers: Number(peak_viewers) || 0,
  };
}
