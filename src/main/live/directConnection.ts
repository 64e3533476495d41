import type { GiftEvent } from '../../shared/records/live.ts';
import { type Clock, withTimeout } from '../clock.ts';
import type { EventLog } from '../log/eventLog.ts';
import { describeConnectError } from './connectErrors.ts';
import type { LiveClient } from './liveClient.ts';
import { readChat, readFollow, readGift, readLike, readViewerCount } from './liveRecords.ts';
import type { LiveEventDistributor } from './liveRouting.ts';

/**
 * The timeout for connecting, in ms. The client itself has no timeout for some steps, and would wait forever
 * if a server didn't respond.
 */
const CONNECT_TIMEOUT_MS = 60_000;

/**
 * The direct connection from the launcher to a TikTok LIVE room. It passes the room's events to
 * `liveRouting.ts` until it is closed.
 */
export interface DirectTikTokConnection {
  /** Resolves to the room's id once the connection is open. Rejects with the client's own error. */
  readonly whenOpened: Promise<unknown>;
  /**
   * When the last event arrived, in ms. A connection may be open but dead: then no events arrive any more.
   */
  readonly lastEventAt: number;
  fetchAvailableGifts(): Promise<unknown>;
  close(): void;
  /** Checks whether the room still sends events. Call this when the streamer clicks "Connect" again. */
  checkForSilence(): void;
}

export interface DirectTikTokConnectionOptions {
  client: LiveClient;
  username: string;
  eventDistributor: LiveEventDistributor;
  /** Called for each of the room's last gifts, which TikTok repeats while the launcher connects. */
  onReplayedGift(gift: GiftEvent): void;
  log: EventLog;
  clock: Clock;
  /**
   * Called when the connection is lost. The stream itself may go on. `isSilent`: the connection is still
   * open, but no events arrive any more.
   */
  onConnectionLost(connection: DirectTikTokConnection, isSilent: boolean): void;
  /** Called when the streamer has ended the stream. */
  onStreamEnd(): void;
}

/** Opens a direct connection. Throws the client's own error if the name is invalid. */
export function openDirectTikTokConnection(options: DirectTikTokConnectionOptions): DirectTikTokConnection {
  const { client, username, eventDistributor, log, clock, onReplayedGift, onConnectionLost, onStreamEnd } =
    options;
  const connection = client.createConnection(username);
  let state: 'opening' | 'open' | 'closed' = 'opening';
  let lastEventAt = -Infinity;

  const close = () => {
    state = 'closed';
    try {
      connection.removeAllListeners();
      Promise.resolve(connection.disconnect()).catch(() => {});
    } catch {
      // Ignore the error: the connection isn't used any more.
    }
  };

  /**
   * Wraps an event handler. If the handler throws, the error is logged, and the next events are handled as
   * usual.
   */
  const withErrorLogging = (handle: (record: unknown) => void) => (record: unknown) => {
    if (state === 'closed') return;
    lastEventAt = clock.now();
    try {
      handle(record);
    } catch (error) {
      log.log('crash', { kind: 'live-event', error: String(error) });
    }
  };
  /**
   * Like `withErrorLogging`, but ignores events until the connection is open. Earlier events are the room's
   * last messages, which TikTok repeats after every connect. Gifts aren't ignored, because the launcher may
   * have missed some of them.
   */
  const ignoreUntilOpen = (handle: (record: unknown) => void) =>
    withErrorLogging((record) => {
      if (state === 'open') handle(record);
    });

  connection.on(
    'gift',
    withErrorLogging((record) => {
      const gift = readGift(record);
      if (state === 'opening') onReplayedGift(gift);
      else eventDistributor.routeGift(gift, 'local');
    }),
  );
  connection.on(
    'like',
    ignoreUntilOpen((record) => eventDistributor.routeLike(readLike(record), 'local')),
  );
  connection.on(
    'follow',
    ignoreUntilOpen((record) => eventDistributor.routeFollow(readFollow(record), 'local')),
  );
  connection.on(
    'roomUser',
    ignoreUntilOpen((record) => eventDistributor.routeViewers(readViewerCount(record), 'local')),
  );
  connection.on(
    'chat',
    ignoreUntilOpen((record) => {
      const chat = readChat(record);
      if (chat) eventDistributor.routeChat(chat, 'local');
    }),
  );
  connection.on('error', (problem) => {
    if (state !== 'opening') return;
    const info = typeof problem?.info === 'string' ? problem.info.slice(0, 160) : '';
    log.log('tiktok-hop', { info, ...describeConnectError(problem?.exception) });
  });
  for (const event of ['disconnected', 'silent'] as const) {
    connection.on(event, () => {
      if (state === 'open') onConnectionLost(directConnection, event === 'silent');
    });
  }
  connection.on('streamEnd', () => {
    if (state !== 'closed') onStreamEnd();
  });

  async function open(): Promise<unknown> {
    // The client can't cancel an attempt to connect. If `close` was called in the meantime, close the
    // connection as soon as it is open.
    const opening = connection.connect().then((room) => {
      if (state === 'closed') close();
      else state = 'open';
      return room;
    });
    const room = await withTimeout(CONNECT_TIMEOUT_MS, opening, null, clock);
    if (!room) throw new Error('Timed out: TikTok LIVE did not answer for a minute.');
    return room.roomId;
  }

  const whenOpened = open();
  // If no caller awaits `whenOpened` any more, a failure would be an unhandled rejection. This prevents it.
  whenOpened.catch(() => {});
  const directConnection: DirectTikTokConnection = {
    whenOpened,
    get lastEventAt() {
      return lastEventAt;
    },
    fetchAvailableGifts: () => connection.fetchAvailableGifts(),
    close,
    checkForSilence: () => connection.checkForSilence?.(),
  };
  return directConnection;
}
