import type { Row } from '../accounts/tables.ts';
import type { Store } from '../store.ts';

/** One gift, or a whole streak of it, as the launcher reports it. */
export interface EarnedGift {
  accountId: string;
  sessionId: string;
  gameId: string | null;
  sender: string;
  count: number;
  coins: number;
  at: number;
}

export interface ViewerSample {
  accountId: string;
  at: number;
  viewers: number;
}

/** Older ones go: the file is written whole at every change. */
const KEPT = 20_000;

/** What streams have earned: the ground of the tables and functions that the launcher's figures come from. */
export function createStreams(store: Store) {
  const gifts = store.map<EarnedGift>('earned-gifts');
  const samples = store.map<ViewerSample>('viewer-samples');
  const sessions = store.map<Row>('table:stream_sessions');

  return {
    gifts: () => [...gifts.values()],
    samples: () => [...samples.values()],

    /** By game: how many streams played it, and of how many streamers. */
    playedSince(from: number): Map<string, { streams: number; streamers: number }> {
      const played = new Map<string, { streams: number; accounts: Set<unknown> }>();
      for (const { game_id, last_seen, user_id } of sessions.values()) {
        if (typeof game_id !== 'string' || Date.parse(String(last_seen)) < from) continue;
        const game = played.get(game_id) ?? { streams: 0, accounts: new Set() };
        played.set(game_id, { streams: game.streams + 1, accounts: game.accounts.add(user_id) });
      }
      return new Map(
        [...played].map(([id, { streams, accounts }]) => [id, { streams, streamers: accounts.size }]),
      );
    },

    /** A batch that arrives twice, because its answer was lost, counts once. */
    ingest(
      accountId: string,
      batch: {
        sessionId: string;
        gameId: string | null;
        viewers: number;
        gifts: (Omit<EarnedGift, 'accountId' | 'sessionId' | 'gameId'> & { msgId: string })[];
      },
      now: number,
    ): void {
      const { sessionId, gameId, viewers } = batch;
      const time = new Date(now).toISOString().replace('Z', '+00:00');
      const session = sessions.get(sessionId) ?? {
        id: sessionId,
        user_id: accountId,
        started_at: time,
        total_coins: 0,
        gift_count: 0,
        peak_viewers: 0,
      };
      if (session.user_id !== accountId) return;
      for (const { msgId, ...gift } of batch.gifts) {
        const key = `${accountId}:${msgId}`;
        if (gifts.has(key)) continue;
        gifts.set(key, { accountId, sessionId, gameId, ...gift });
        session.total_coins = Number(session.total_coins) + gift.coins * gift.count;
        session.gift_count = Number(session.gift_count) + gift.count;
      }
      session.last_seen = time;
      session.game_id = gameId ?? session.game_id ?? null;
      session.peak_viewers = Math.max(Number(session.peak_viewers), viewers);
      sessions.set(sessionId, session);
      const minute = Math.floor(now / 60_000) * 60_000;
      samples.set(`${accountId}:${minute}`, { accountId, at: minute, viewers });
      for (const map of [gifts, samples]) {
        for (const key of map.keys()) {
          if (map.size <= KEPT) break;
          map.delete(key);
        }
      }
      store.save();
    },
  };
}

export type Streams = ReturnType<typeof createStreams>;
