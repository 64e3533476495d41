import { createHash } from 'node:crypto';
import type { GiftEvent } from '../../../shared/records/live.ts';
import { sendSiteRequest, type WebService } from '../../account/siteRequest.ts';
import type { Session } from '../../account/session.ts';
import { type Clock, repeatEvery } from '../../clock.ts';
import type { RunningGameTracker } from '../../games/runningGame.ts';
import type { Stream } from '../../live/stream.ts';
import type { EventLog } from '../../log/eventLog.ts';
import { createGiftStreakCloser } from '../../live/giftStreakCloser.ts';
import type { SettingsStores } from '../../stores/stores.ts';
import type { CountedStreak, ReportedStream, IngestedGift, OperatingSystem } from './unsentGiftsFile.ts';
import { createUnsentGiftQueue } from './unsentGifts.ts';

const SAVE_INTERVAL_MS = 1_000;
/** Gifts are saved every second, and sent after every fifth save. */
const SAVES_PER_FLUSH = 5;
/**
 * If there are more unsent gifts than this, the service must be down, and the file has become large. It is
 * then saved only every 5 s.
 */
const MAX_SAVED_EACH_SECOND = 1_000;
const REQUEST_TIMEOUT_MS = 15_000;
/**
 * When the launcher quits, it calls `saveUnsentGifts` and then closes the game. If the process still runs
 * after this time, in ms, the user has cancelled the shutdown.
 */
const SHUTDOWN_TIMEOUT_MS = 10_000;

/**
 * HTTP statuses after which the gifts are sent again later: the token has expired (401, 403), the service is
 * being updated (404) or is busy (408, 429). For other 4xx statuses, another attempt would give the same
 * result.
 */
const RETRY_STATUSES = new Set([401, 403, 404, 408, 429]);
const STATUS_TOO_LARGE = 413;
/**
 * After this many refused requests in a row, sending pauses for 5 s. Ten are enough to find one invalid gift
 * among 500: each refused request is sent again in two halves.
 */
const MAX_REFUSALS_PER_FLUSH = 10;

/** The stream whose gifts are reported. */
type ConnectedStream = Pick<Stream, 'id' | 'username'>;

/**
 * Sends every gift to the streamer's account, exactly once. A streak (one gift that a viewer sends
 * repeatedly) is sent as one record when it ends. To "ingest" a gift means the same as to report it.
 */
export interface GiftReporter {
  ingestGift(giftToReport: GiftEvent): void;
  /**
   * Call this when the launcher or the realtime server has connected to a stream. Gifts are only accepted
   * between this call and `endIngestSession`.
   */
  startIngestSession(stream: ConnectedStream): void;
  endIngestSession(): void;
  setSessionViewers(count: number): void;
  /** Saves all gifts, then sends them. */
  flushGiftIngest(): Promise<void>;
  /** Saves the unsent gifts before the process ends. The next launcher process sends them. */
  saveUnsentGifts(): void;
  /** The stream's id in the account. Null without a stream. */
  readonly sessionId: string | null;
  /** See `StreamEventHandlers`. */
  onUnfinishedStreaksFound(listener: (streaks: readonly CountedStreak[]) => void): void;
}

/**
 * Returns the stream's id in the account, which has the form of a UUID. It is a hash, so that a restarted
 * launcher gets the same id for the same stream. The hash includes the user's id, because the service drops
 * gifts whose id belongs to another account.
 */
function createSessionId(streamId: string, userId: string | null): string {
  const hash = createHash('sha256').update(`${streamId} ${userId}`).digest('hex');
  return `${hash.slice(0, 8)}-${hash.slice(8, 12)}-4${hash.slice(13, 16)}-a${hash.slice(17, 20)}-${hash.slice(20, 32)}`;
}

export interface GiftReporterDeps {
  session: Pick<Session, 'token' | 'userId' | 'requestTokenRefresh' | 'subscribe'>;
  game: Pick<RunningGameTracker, 'subscribe'>;
  stores: SettingsStores;
  webService: WebService;
  log: Pick<EventLog, 'log'>;
}

export function createGiftReporter(
  { session: accountSession, game, stores, webService, log }: GiftReporterDeps,
  clock: Clock,
  operatingSystem: OperatingSystem,
): GiftReporter {
  let reportedStream: ReportedStream | null = null;
  let connectedStream: ConnectedStream | null = null;
  /**
   * The game that new gifts belong to. After a crash, this is still the crashed game, because the streamer
   * will probably open it again.
   */
  let gameId: string | null = null;
  game.subscribe((current, previous) => {
    if (current || !previous?.hasCrashed) gameId = current?.gameId ?? null;
  });
  /** The user who was signed in last. Gifts belong to this user even after signing out. */
  let userId: string | null = null;
  let isSending = false;
  /**
   * The service can't be reached or is busy. While this is true, gifts are only sent every 5 s. While it is
   * false, a batch is also sent at once when it has reached 500 gifts.
   */
  let isServiceDown = false;
  /** The number of refused requests in a row. */
  let refusalCount = 0;
  /**
   * This process is about to end, and another launcher counts gifts in the same room. That launcher will send
   * the open streaks.
   */
  let isShuttingDown = false;
  let stopSaving: (() => void) | null = null;

  const toGiftForReport = ({
    msgId,
    giftId,
    rawName,
    name,
    sender,
    count,
    coins,
  }: GiftEvent): IngestedGift => ({
    msgId,
    giftId,
    giftName: rawName || name,
    sender,
    count,
    coins: Math.max(0, coins),
    at: operatingSystem.getWallClockTime(),
  });
  const streakCloser = createGiftStreakCloser((gift) => {
    if (!reportedStream || (gift.giftType === 1 && !gift.repeatEnd)) return;
    const isFull = unsentGifts.add(reportedStream, toGiftForReport(gift));
    if (isFull && !isServiceDown) void flushGiftIngest();
  }, clock);
  const takeStreaksToSave = () =>
    streakCloser.takeStreaksToSave().map(({ closingEvent, ...streak }) => ({
      ...streak,
      gift: closingEvent && toGiftForReport(closingEvent),
    }));
  const streakListeners: ((streaks: readonly CountedStreak[]) => void)[] = [];
  const unsentGifts = createUnsentGiftQueue(
    stores,
    (recovered) => {
      streakCloser.resumeStreaks(recovered.unfinishedStreaksAlreadyReported);
      for (const listener of streakListeners) listener(recovered.unfinishedStreaks);
      userId ??= recovered.lastUserId;
      if (userId !== null) assignGiftsWithoutUser(userId);
      if (!unsentGifts.isEmpty) startSaving();
    },
    clock,
    operatingSystem,
  );

  /**
   * Saves the gifts before sending them. Otherwise, if the launcher were killed after sending a streak, the
   * file would still contain this streak as unsent, and the next launcher would send it again.
   */
  async function flushGiftIngest(): Promise<void> {
    await unsentGifts.save(reportedStream, takeStreaksToSave());
    if (isSending) return;
    isSending = true;
    refusalCount = 0;
    while (await sendNextRequest());
    isSending = false;
  }

  /** The last result in the event log, such as "kept 503". */
  let loggedResult = '';
  /**
   * Logs whether the account has the gifts, but only if this has changed. Otherwise the log would fill up
   * while refused gifts are sent again every 5 s.
   * - `kept`: the service can't be reached, or has refused the gifts for now. They will be sent again.
   * - `lost`: the service has refused them for good.
   */
  const logResult = (gifts: 'sent' | 'kept' | 'lost', status: number) => {
    const result = `${gifts} ${status}`;
    if (result === loggedResult) return;
    loggedResult = result;
    log.log('gift-report', { gifts, status });
  };

  async function sendNextRequest(): Promise<boolean> {
    const { token } = accountSession;
    const request = token !== null && unsentGifts.createNextRequest(accountSession.userId);
    if (!request) return false;
    const { reportedStream, gifts } = request;
    const body = {
      sessionId: reportedStream.id,
      tiktokUsername: reportedStream.username,
      gameId: reportedStream.gameId,
      viewers: reportedStream.viewers,
      events: gifts,
    };
    const response = await sendSiteRequest(
      '/api/gifts/ingest',
      { token, body, timeoutMs: REQUEST_TIMEOUT_MS },
      webService,
    );
    const status = response?.status ?? 0;
    if (status === 401 || (status === 403 && request.canNewTokenHelp(token)))
      accountSession.requestTokenRefresh();
    // Sometimes the response doesn't come from the service: a hotel's Wi-Fi sends its login page, or a web
    // server sends an error page because the service behind it is down. Such responses are ignored. Only
    // status 413 (too large) counts in any case, because web servers send it themselves.
    const isUnreachable = !response || (response.isNetworkErrorPage && status !== STATUS_TOO_LARGE);
    isServiceDown = isUnreachable || status >= 500 || RETRY_STATUSES.has(status);
    if (isServiceDown) {
      request.keepForRetry();
      logResult('kept', status);
    } else if (status >= 400 && request.gifts.length > 1) {
      request.retryInHalves();
    } else {
      request.deleteGifts();
      if (status >= 400) logResult('lost', status);
      // If other gifts are still refused, log nothing. Otherwise "kept" and "sent" would alternate.
      else if (!unsentGifts.hasRefusedGifts(reportedStream.userId)) logResult('sent', status);
    }
    refusalCount = status >= 400 ? refusalCount + 1 : 0;
    return !isServiceDown && refusalCount < MAX_REFUSALS_PER_FLUSH;
  }

  let saveCount = 0;
  const saveOrFlush = () => {
    saveCount += 1;
    if (saveCount % SAVES_PER_FLUSH > 0) {
      // Save every second. If the launcher is killed, only the gifts of the last second are lost.
      if (unsentGifts.giftCount <= MAX_SAVED_EACH_SECOND)
        void unsentGifts.save(reportedStream, takeStreaksToSave());
      return;
    }
    void flushGiftIngest();
    if (reportedStream || !unsentGifts.isEmpty) return;
    stopSaving?.();
    stopSaving = null;
  };
  const startSaving = () => (stopSaving ??= repeatEvery(SAVE_INTERVAL_MS, saveOrFlush, clock));

  const startIngestSession = (stream: ConnectedStream) => {
    if (reportedStream && connectedStream?.id === stream.id) return;
    endIngestSession();
    // Look for unsent gifts of the same stream. If another launcher was still closing when this one started,
    // its gifts haven't been taken over yet.
    unsentGifts.recoverGiftsOfClosedLaunchers();
    connectedStream = stream;
    const { id, username } = stream;
    reportedStream = { id: createSessionId(id, userId), username, viewers: 0, gameId, userId };
    unsentGifts.saveRoomForOtherLaunchers(reportedStream);
    startSaving();
  };
  const endIngestSession = () => {
    if (!reportedStream) return;
    // While the launcher shuts down, leave the streaks open: another launcher counts gifts in the same room,
    // and will send them.
    if (isShuttingDown) return void flushGiftIngest();
    streakCloser.closeAll();
    reportedStream = null;
    void flushGiftIngest();
  };

  /** Assigns gifts to this user if they arrived while nobody was signed in. */
  const assignGiftsWithoutUser = (userId: string) => {
    unsentGifts.assignGiftsWithoutUser(userId);
    if (reportedStream) reportedStream.userId ??= userId;
  };
  accountSession.subscribe(() => {
    const newUserId = accountSession.userId;
    if (newUserId === null || newUserId === userId) return;
    userId = newUserId;
    unsentGifts.saveLastUserId(newUserId);
    assignGiftsWithoutUser(newUserId);
    if (!reportedStream || !connectedStream || reportedStream.userId === newUserId) return;
    // Another user has signed in while the stream goes on. New gifts belong to the new account. The gifts so
    // far stay with the former one.
    const { viewers } = reportedStream;
    endIngestSession();
    startIngestSession(connectedStream);
    setSessionViewers(viewers);
  });

  const setSessionViewers = (count: number) => {
    if (reportedStream) reportedStream.viewers = Math.max(0, count);
  };

  return {
    get sessionId() {
      return reportedStream?.id ?? null;
    },
    startIngestSession,
    endIngestSession,
    ingestGift(gift) {
      if (!reportedStream || !gift.msgId || !gift.sender) return;
      if (gameId !== reportedStream.gameId) {
        // Another game is running. Close all streaks, because their gifts so far belong to the previous game.
        streakCloser.closeAll();
        reportedStream = { ...reportedStream, gameId };
      }
      streakCloser.addGift(gift);
    },
    onUnfinishedStreaksFound: (listener) => void streakListeners.push(listener),
    setSessionViewers,
    flushGiftIngest,
    saveUnsentGifts() {
      // Close the open streaks, unless another launcher counts gifts in the same room. That launcher then
      // sends the streaks with their full counts. It also reads this launcher's counts from the file, in case
      // it has missed some gifts.
      isShuttingDown = reportedStream !== null && unsentGifts.isOtherLauncherInRoom(reportedStream);
      if (isShuttingDown) clock.after(SHUTDOWN_TIMEOUT_MS, () => (isShuttingDown = false));
      else streakCloser.closeAll();
      unsentGifts.saveSync(reportedStream, takeStreaksToSave());
    },
  };
}
