import { randomUUID } from 'node:crypto';
import type { Row } from '../accounts/tables.ts';
import type { Store } from '../store.ts';

const MINUTE_MS = 60_000;
/** Launchers report every minute; two missing reports end a stream. */
const SILENT_MS = 150_000;
/** Older gifts go: the file is written whole at every change. */
const GIFTS_KEPT = 20_000;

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

/** One live minute. */
export interface LiveMinute {
  accountId: string;
  at: number;
  viewers: number;
}

/** What somebody knows of a stream that goes on. */
export interface Heard {
  /** The launcher's name for the stream; null from the relay, which has none. */
  sessionId: string | null;
  handle: string;
  /** Null leaves the game that is known. */
  gameId: string | null;
  viewers: number;
}

export interface LiveNow extends Heard {
  accountId: string;
  /** Who sees it. */
  by: 'launcher' | 'relay';
  heardAt: number;
}

export interface PastStream extends Omit<Heard, 'sessionId' | 'viewers'> {
  /** In ms. */
  startedAt: number;
  /** One figure a live minute. */
  viewers: readonly number[];
  gifts?: GiftBatch['gifts'];
}

export interface GiftBatch extends Heard {
  sessionId: string;
  gifts: (Pick<EarnedGift, 'sender' | 'count' | 'coins' | 'at'> & { msgId: string })[];
}

const databaseTime = (at: number) => new Date(at).toISOString().replace('Z', '+00:00');
const timeOf = (raw: unknown) => Date.parse(String(raw));
const minuteOf = (at: number) => Math.floor(at / MINUTE_MS);

/** The computer's own: practice happens where this world runs. */
const HERE = new Intl.DateTimeFormat().resolvedOptions().timeZone;

/** So many minutes make a day count. */
export const QUALIFY_MINUTES = 20;

export type Streams = ReturnType<typeof createStreams>;

/**
 * The one record of who streamed when, and what it earned: streaks, leagues, tokens, reports and analytics all read it.
 * A stream counts from the first minute that the launcher or the relay sees it, also without a gift.
 */
export function createStreams(store: Store, now: () => number) {
  const gifts = store.map<EarnedGift>('earned-gifts');
  /** As launchers read them from the database. */
  const sessions = store.map<Row>('table:stream_sessions');
  /** By stream: the viewers of each minute since it began, null for one that nobody saw live. */
  const viewers = store.map<(number | null)[]>('stream-viewers');
  const live = new Map<string, LiveNow>();
  /** Streams that only the relay has seen. The launcher's first word gives them its own name. */
  const unnamed = new Set<string>();

  const sessionsOf = (accountId: string) =>
    [...sessions.values()]
      .filter(({ user_id }) => user_id === accountId)
      .toSorted((one, other) => timeOf(one.started_at) - timeOf(other.started_at));

  function sessionFor(accountId: string, { sessionId, handle }: Heard, at: number): Row | undefined {
    const named = sessionId === null ? undefined : sessions.get(sessionId);
    if (named) return named.user_id === accountId ? named : undefined;
    const running = sessionsOf(accountId).findLast(
      ({ handle: own, last_seen }) => own === handle && Math.abs(at - timeOf(last_seen)) <= SILENT_MS,
    );
    if (running && sessionId === null) return running;
    const id = sessionId ?? randomUUID();
    if (running && unnamed.delete(String(running.id))) {
      const minutes = viewers.get(String(running.id)) ?? [];
      for (const map of [sessions, viewers]) map.delete(String(running.id));
      viewers.set(id, minutes);
      sessions.set(id, Object.assign(running, { id }));
      return running;
    }
    if (sessionId === null) unnamed.add(id);
    const session = {
      id,
      user_id: accountId,
      handle,
      started_at: databaseTime(at),
      last_seen: databaseTime(at),
      total_coins: 0,
      gift_count: 0,
      peak_viewers: 0,
      game_id: null,
    };
    sessions.set(id, session);
    return session;
  }

  /** Notes that the stream was live at this time. */
  function note(accountId: string, heard: Heard, at: number): Row | undefined {
    const session = sessionFor(accountId, heard, at);
    if (!session) return undefined;
    const minutes = viewers.get(String(session.id)) ?? [];
    viewers.set(String(session.id), minutes);
    const minute = Math.max(0, minuteOf(at) - minuteOf(timeOf(session.started_at)));
    const isOneStretch = at - timeOf(session.last_seen) <= SILENT_MS;
    while (minutes.length < minute) minutes.push(isOneStretch ? heard.viewers : null);
    minutes[minute] = heard.viewers;
    session.last_seen = databaseTime(Math.max(at, timeOf(session.last_seen)));
    session.game_id = heard.gameId ?? session.game_id ?? null;
    session.peak_viewers = Math.max(Number(session.peak_viewers), heard.viewers);
    store.save();
    return session;
  }

  function* minutesOf(session: Row): Generator<LiveMinute> {
    const first = minuteOf(timeOf(session.started_at));
    for (const [index, count] of (viewers.get(String(session.id)) ?? []).entries()) {
      if (count === null) continue;
      yield { accountId: String(session.user_id), at: (first + index) * MINUTE_MS, viewers: count };
    }
  }

  /** Local day, as YYYY-MM-DD → live minutes, of all time or between two moments. */
  function days(
    accountId: string,
    timeZone = HERE,
    { from, to } = { from: -Infinity, to: Infinity },
  ): Map<string, number> {
    const format = new Intl.DateTimeFormat('en-CA', {
      timeZone,
      year: 'numeric',
      month: '2-digit',
      day: '2-digit',
    });
    const counted = new Map<string, number>();
    let day = '';
    let last = -Infinity;
    for (const session of sessionsOf(accountId)) {
      for (const { at } of minutesOf(session)) {
        // A launcher that is started anew sees its stream as another one.
        if (at <= last || at < from || at >= to) continue;
        // No time zone changes its day within a quarter of an hour.
        if (Math.floor(at / (15 * MINUTE_MS)) !== Math.floor(last / (15 * MINUTE_MS)))
          day = format.format(at);
        last = at;
        counted.set(day, (counted.get(day) ?? 0) + 1);
      }
    }
    return counted;
  }

  /** A batch that arrives twice, because its answer was lost, counts once. */
  function ingest(accountId: string, batch: GiftBatch): void {
    const { sessionId, gameId } = batch;
    // What has waited since yesterday says nothing about now.
    const newest = batch.gifts.reduce((last, { at }) => Math.max(last, at), 0);
    const session = note(accountId, batch, Math.min(now(), newest || now()));
    if (!session) return;
    for (const { msgId, ...gift } of batch.gifts) {
      const key = `${accountId}:${msgId}`;
      if (gifts.has(key)) continue;
      gifts.set(key, { accountId, sessionId, gameId, ...gift });
      session.total_coins = Number(session.total_coins) + gift.coins * gift.count;
      session.gift_count = Number(session.gift_count) + gift.count;
    }
    for (const key of gifts.keys()) {
      if (gifts.size <= GIFTS_KEPT) break;
      gifts.delete(key);
    }
  }

  return {
    gifts: () => [...gifts.values()],

    /** An account's streams, the oldest first, as rows of the database. */
    of: sessionsOf,

    /** Every live minute of all accounts since then. */
    minutesSince: (from: number): LiveMinute[] =>
      [...sessions.values()]
        .filter(({ last_seen }) => timeOf(last_seen) >= from)
        .flatMap((session) => [...minutesOf(session)])
        .filter(({ at }) => at >= from),

    days,

    /** The local days that count. */
    liveDays: (accountId: string, timeZone?: string) =>
      [...days(accountId, timeZone)].filter(([, minutes]) => minutes >= QUALIFY_MINUTES).map(([day]) => day),

    /** Who is live, each account once. */
    liveNow(): LiveNow[] {
      const seen = [...live.values()].filter(({ heardAt }) => now() - heardAt < SILENT_MS);
      return [...new Map(seen.map((stream) => [stream.accountId, stream])).values()];
    },

    hear(accountId: string, by: LiveNow['by'], heard: Heard): void {
      live.set(`${accountId} ${by}`, { ...heard, accountId, by, heardAt: now() });
      note(accountId, heard, now());
    },

    /** They see it no more; the other may. */
    end(accountId: string, by: LiveNow['by']): void {
      live.delete(`${accountId} ${by}`);
    },

    /** A stream that nobody watched while it went on, for practice. */
    add(accountId: string, { startedAt, viewers: watching, gifts = [], ...stream }: PastStream): void {
      const heard = { ...stream, sessionId: randomUUID() };
      for (const [minute, count] of watching.entries())
        note(accountId, { ...heard, viewers: count }, startedAt + minute * MINUTE_MS);
      if (gifts.length > 0) ingest(accountId, { ...heard, viewers: watching.at(-1) ?? 0, gifts });
    },

    /** By game: how many streams played it, and of how many streamers. */
    playedSince(from: number): Map<string, { streams: number; streamers: number }> {
      const played = new Map<string, { streams: number; accounts: Set<unknown> }>();
      for (const { game_id, last_seen, user_id } of sessions.values()) {
        if (typeof game_id !== 'string' || timeOf(last_seen) < from) continue;
        const game = played.get(game_id) ?? { streams: 0, accounts: new Set() };
        played.set(game_id, { streams: game.streams + 1, accounts: game.accounts.add(user_id) });
      }
      return new Map(
        [...played].map(([id, { streams, accounts }]) => [id, { streams, streamers: accounts.size }]),
      );
    },

    ingest,
  };
}
