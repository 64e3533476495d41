import { randomUUID } from 'node:crypto';
import type { TableRow } from '../accounts/tables.ts';
import type { JsonFileStore } from '../store.ts';

const MINUTE_MS = 60_000;
/** Launchers report every minute. After this time without a report, a stream has ended. */
const REPORT_TIMEOUT_MS = 150_000;
/** Older gifts are deleted, because the whole file is written at every change. */
const MAX_GIFTS = 20_000;

/** A gift, or several equal ones that were sent in a streak. */
export interface EarnedGift {
  accountId: string;
  sessionId: string;
  gameId: string | null;
  sender: string;
  count: number;
  coins: number;
  at: number;
}

/** A minute in which an account was live. */
export interface LiveMinute {
  accountId: string;
  at: number;
  viewers: number;
}

type ViewerCount = number;
/** The number of viewers in each minute of a stream. */
type ViewersPerMinute = readonly ViewerCount[];

/** What the launcher or the relay reports about a running stream. */
export interface StreamReport {
  /** The launcher's id for the stream. Null in reports of the relay. */
  sessionId: string | null;
  handle: string;
  /** The running game. Null if the sender of the report doesn't know it: the last known game is kept. */
  gameId: string | null;
  viewers: ViewerCount;
}

export interface LiveStream extends StreamReport {
  accountId: string;
  /** Who reported the stream. */
  source: 'launcher' | 'relay';
  reportedAt: number;
}

export interface PastStream extends Omit<StreamReport, 'sessionId' | 'viewers'> {
  /** When the stream began, in ms. */
  startedAt: number;
  viewers: ViewersPerMinute;
  gifts?: StreamReportWithGifts['gifts'];
}

export interface StreamReportWithGifts extends StreamReport {
  sessionId: string;
  gifts: (Pick<EarnedGift, 'sender' | 'count' | 'coins' | 'at'> & { msgId: string })[];
}

const formatDatabaseTime = (time: number) => new Date(time).toISOString().replace('Z', '+00:00');
const parseTime = (raw: unknown) => Date.parse(String(raw));
const getMinute = (time: number) => Math.floor(time / MINUTE_MS);

/** The services run on the streamer's computer, so this is also the streamer's time zone. */
const LOCAL_TIME_ZONE = new Intl.DateTimeFormat().resolvedOptions().timeZone;

/** How many live minutes a day needs to count as a live day. */
export const MIN_MINUTES_OF_LIVE_DAY = 20;

export type StreamHistory = ReturnType<typeof createStreamHistory>;

/**
 * All streams with their viewers and gifts. Streaks, the league, tokens, reports and analytics are calculated
 * from them. A stream starts with the first report of the launcher or the relay, even without gifts.
 */
export function createStreamHistory(store: JsonFileStore, now: () => number) {
  const gifts = store.getMap<EarnedGift>('earned-gifts');
  /** The database table that launchers read. */
  const streamRows = store.getMap<TableRow>('table:stream_sessions');
  /** By stream: the viewers in each minute since the start. Null for a minute without a report. */
  const viewersByStream = store.getMap<(number | null)[]>('stream-viewers');
  const liveStreams = new Map<string, LiveStream>();
  /**
   * The ids of streams that only the relay has reported. When the launcher reports the same stream, its id
   * replaces this one.
   */
  const streamIdsReportedOnlyByRelay = new Set<string>();

  const listStreamRows = (accountId: string) =>
    [...streamRows.values()]
      .filter(({ user_id }) => user_id === accountId)
      .toSorted((a, b) => parseTime(a.started_at) - parseTime(b.started_at));

  function findOrCreateStreamRow(
    accountId: string,
    { sessionId, handle }: StreamReport,
    at: number,
  ): TableRow | undefined {
    const reportedRow = sessionId === null ? undefined : streamRows.get(sessionId);
    if (reportedRow) return reportedRow.user_id === accountId ? reportedRow : undefined;
    const runningStreamRow = listStreamRows(accountId).findLast(
      ({ handle: ownHandle, last_seen }) =>
        ownHandle === handle && Math.abs(at - parseTime(last_seen)) <= REPORT_TIMEOUT_MS,
    );
    if (runningStreamRow && sessionId === null) return runningStreamRow;
    const id = sessionId ?? randomUUID();
    if (runningStreamRow && streamIdsReportedOnlyByRelay.delete(String(runningStreamRow.id))) {
      const minutes = viewersByStream.get(String(runningStreamRow.id)) ?? [];
      for (const map of [streamRows, viewersByStream]) map.delete(String(runningStreamRow.id));
      viewersByStream.set(id, minutes);
      streamRows.set(id, Object.assign(runningStreamRow, { id }));
      return runningStreamRow;
    }
    if (sessionId === null) streamIdsReportedOnlyByRelay.add(id);
    const streamRow = {
      id,
      user_id: accountId,
      handle,
      started_at: formatDatabaseTime(at),
      last_seen: formatDatabaseTime(at),
      total_coins: 0,
      gift_count: 0,
      peak_viewers: 0,
      game_id: null,
    };
    streamRows.set(id, streamRow);
    return streamRow;
  }

  /** Records that the stream was live at this time. */
  function recordMinute(accountId: string, report: StreamReport, time: number): TableRow | undefined {
    const streamRow = findOrCreateStreamRow(accountId, report, time);
    if (!streamRow) return undefined;
    const minutes = viewersByStream.get(String(streamRow.id)) ?? [];
    viewersByStream.set(String(streamRow.id), minutes);
    const minute = Math.max(0, getMinute(time) - getMinute(parseTime(streamRow.started_at)));
    const isContinuous = time - parseTime(streamRow.last_seen) <= REPORT_TIMEOUT_MS;
    while (minutes.length < minute) minutes.push(isContinuous ? report.viewers : null);
    minutes[minute] = report.viewers;
    streamRow.last_seen = formatDatabaseTime(Math.max(time, parseTime(streamRow.last_seen)));
    streamRow.game_id = report.gameId ?? streamRow.game_id ?? null;
    streamRow.peak_viewers = Math.max(Number(streamRow.peak_viewers), report.viewers);
    store.save();
    return streamRow;
  }

  function* listMinutes(streamRow: TableRow): Generator<LiveMinute> {
    const firstMinute = getMinute(parseTime(streamRow.started_at));
    for (const [index, count] of (viewersByStream.get(String(streamRow.id)) ?? []).entries()) {
      if (count === null) continue;
      yield { accountId: String(streamRow.user_id), at: (firstMinute + index) * MINUTE_MS, viewers: count };
    }
  }

  /**
   * Returns the live minutes of each local day, such as "2026-03-02". `from` and `to` limit the period, in
   * ms.
   */
  function countMinutesByDay(
    accountId: string,
    timeZone = LOCAL_TIME_ZONE,
    { from, to } = { from: -Infinity, to: Infinity },
  ): Map<string, number> {
    const format = new Intl.DateTimeFormat('en-CA', {
      timeZone,
      year: 'numeric',
      month: '2-digit',
      day: '2-digit',
    });
    const minutesByDay = new Map<string, number>();
    let day = '';
    let lastMinuteAt = -Infinity;
    for (const streamRow of listStreamRows(accountId)) {
      for (const { at } of listMinutes(streamRow)) {
        // Count a minute only once if two streams overlap: a restarted launcher reports its stream under a
        // new id.
        if (at <= lastMinuteAt || at < from || at >= to) continue;
        // Formatting dates is slow, so do it only once for each quarter of an hour. Within one, no new day
        // begins in any time zone.
        if (Math.floor(at / (15 * MINUTE_MS)) !== Math.floor(lastMinuteAt / (15 * MINUTE_MS)))
          day = format.format(at);
        lastMinuteAt = at;
        minutesByDay.set(day, (minutesByDay.get(day) ?? 0) + 1);
      }
    }
    return minutesByDay;
  }

  /**
   * Adds a batch of gifts. A gift that was sent before is ignored, because launchers repeat a batch if they
   * don't receive the reply.
   */
  function addGifts(accountId: string, batch: StreamReportWithGifts): void {
    const { sessionId, gameId } = batch;
    // The gifts may have waited since yesterday, so use their time and not the current one.
    const newestGiftAt = batch.gifts.reduce((last, { at }) => Math.max(last, at), 0);
    const streamRow = recordMinute(accountId, batch, Math.min(now(), newestGiftAt || now()));
    if (!streamRow) return;
    for (const { msgId, ...gift } of batch.gifts) {
      const key = `${accountId}:${msgId}`;
      if (gifts.has(key)) continue;
      gifts.set(key, { accountId, sessionId, gameId, ...gift });
      streamRow.total_coins = Number(streamRow.total_coins) + gift.coins * gift.count;
      streamRow.gift_count = Number(streamRow.gift_count) + gift.count;
    }
    for (const key of gifts.keys()) {
      if (gifts.size <= MAX_GIFTS) break;
      gifts.delete(key);
    }
  }

  return {
    listGifts: () => [...gifts.values()],

    /** Returns an account's streams as database rows, the oldest first. */
    listStreamRows,

    /** Returns all accounts' live minutes since this time, in ms. */
    listMinutesSince: (since: number): LiveMinute[] =>
      [...streamRows.values()]
        .filter(({ last_seen }) => parseTime(last_seen) >= since)
        .flatMap((session) => [...listMinutes(session)])
        .filter(({ at }) => at >= since),

    countMinutesByDay,

    /** Returns the local days with enough live minutes. */
    listLiveDays: (accountId: string, timeZone?: string) =>
      [...countMinutesByDay(accountId, timeZone)]
        .filter(([, minutes]) => minutes >= MIN_MINUTES_OF_LIVE_DAY)
        .map(([day]) => day),

    /** Returns the accounts that are live, each once. */
    listLiveStreams(): LiveStream[] {
      const recentReports = [...liveStreams.values()].filter(
        ({ reportedAt }) => now() - reportedAt < REPORT_TIMEOUT_MS,
      );
      return [...new Map(recentReports.map((stream) => [stream.accountId, stream])).values()];
    },

    reportStream(accountId: string, source: LiveStream['source'], report: StreamReport): void {
      liveStreams.set(`${accountId} ${source}`, { ...report, accountId, source, reportedAt: now() });
      recordMinute(accountId, report, now());
    },

    /**
     * Called when the launcher or the relay no longer receives the stream. The other one may still report it.
     */
    endStream(accountId: string, source: LiveStream['source']): void {
      liveStreams.delete(`${accountId} ${source}`);
    },

    /** Adds a finished stream, for tests. */
    addPastStream(
      accountId: string,
      { startedAt, viewers: viewerCounts, gifts = [], ...stream }: PastStream,
    ): void {
      const reportBase = { ...stream, sessionId: randomUUID() };
      for (const [minute, count] of viewerCounts.entries())
        recordMinute(accountId, { ...reportBase, viewers: count }, startedAt + minute * MINUTE_MS);
      if (gifts.length > 0) addGifts(accountId, { ...reportBase, viewers: viewerCounts.at(-1) ?? 0, gifts });
    },

    /** Returns for each game the number of streams and of streamers since this time, in ms. */
    countGamesSince(since: number): Map<string, { streams: number; streamers: number }> {
      const countsByGame = new Map<string, { streams: number; accounts: Set<unknown> }>();
      for (const { game_id, last_seen, user_id } of streamRows.values()) {
        if (typeof game_id !== 'string' || parseTime(last_seen) < since) continue;
        const game = countsByGame.get(game_id) ?? { streams: 0, accounts: new Set() };
        countsByGame.set(game_id, { streams: game.streams + 1, accounts: game.accounts.add(user_id) });
      }
      return new Map(
        [...countsByGame].map(([id, { streams, accounts }]) => [id, { streams, streamers: accounts.size }]),
      );
    },

    addGifts,
  };
}
