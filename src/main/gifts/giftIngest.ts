import { randomUUID } from 'node:crypto';
import type { GiftEvent } from '../../shared/records/live.ts';
import { askSite, type Site } from '../account/siteRequest.ts';
import type { Session } from '../account/session.ts';
import { type Clock, every } from '../clock.ts';
import { createStreakEnds } from '../live/streakEnds.ts';

const FLUSH_MS = 5_000;
const BATCH = 500;
const MAX_QUEUE = 5_000;
const TIMEOUT_MS = 15_000;

/** As the account keeps it: one gift, or all of a streak that the account doesn't have yet. */
export interface IngestedGift {
  /** Of a streak: its latest message. */
  msgId: string;
  giftId: number;
  giftName: string;
  sender: string;
  count: number;
  /** Of one gift. */
  coins: number;
  at: number;
}

/** One evening of one streamer, over whichever transport. */
interface IngestSession {
  id: string;
  username: string;
  viewers: number;
  /** The last that ran while gifts came in: a game that ends takes its stream along. */
  gameId: string | null;
}

/** Every gift on its way to the account, once: a streak is one record. */
export interface GiftIngest {
  readonly sessionId: string | null;
  startIngestSession(username: string): void;
  endIngestSession(): void;
  ingestGift(gift: GiftEvent): void;
  setSessionViewers(count: number): void;
  queueIngestedGift(gift: IngestedGift): void;
  flushGiftIngest(): Promise<void>;
}

export interface GiftIngestNeeds {
  session: Pick<Session, 'token' | 'requestRefresh'>;
  game: { readonly id: string | null };
  site: Site;
}

export function createGiftIngest({ session, game, site }: GiftIngestNeeds, clock: Clock): GiftIngest {
  let current: IngestSession | null = null;
  let queue: { from: IngestSession; gift: IngestedGift }[] = [];
  let isSending = false;
  /** A service that is down is asked again by the timer alone, not by every gift. */
  let isDown = false;
  let stopTimer: (() => void) | null = null;

  const queueIngestedGift = (gift: IngestedGift) => {
    if (!current) return;
    queue.push({ from: current, gift });
    if (queue.length > MAX_QUEUE) queue.splice(0, queue.length - MAX_QUEUE);
    if (queue.length >= BATCH && !isDown) void flushGiftIngest();
  };
  const streaks = createStreakEnds((gift) => {
    if (gift.giftType === 1 && !gift.repeatEnd) return;
    const { msgId, giftId, rawName, name, sender, count, coins } = gift;
    const giftName = rawName || name;
    queueIngestedGift({ msgId, giftId, giftName, sender, count, coins: Math.max(0, coins), at: clock.now() });
  }, clock);

  async function flushGiftIngest(): Promise<void> {
    const { token } = session;
    const from = queue[0]?.from;
    if (isSending || !from || token === null) return;
    // Gifts that wait since an earlier stream keep its name.
    const batch = queue.slice(0, BATCH).filter((entry) => entry.from === from);
    const body = {
      sessionId: from.id,
      tiktokUsername: from.username,
      gameId: from.gameId,
      viewers: from.viewers,
      events: batch.map(({ gift }) => gift),
    };
    isSending = true;
    const answer = await askSite('/api/gifts/ingest', { token, body, timeoutMs: TIMEOUT_MS }, site);
    isSending = false;
    const isRefused = answer?.status === 401 || answer?.status === 403;
    if (isRefused) session.requestRefresh();
    isDown = !answer || answer.status >= 500 || isRefused;
    if (isDown) return;
    // The oldest may have given way to new ones meanwhile.
    const sent = new Set(batch);
    queue = queue.filter((entry) => !sent.has(entry));
    if (queue.length >= BATCH || (queue[0] && queue[0].from !== current)) void flushGiftIngest();
  }

  const tick = () => {
    void flushGiftIngest();
    if (current || queue.length > 0) return;
    stopTimer?.();
    stopTimer = null;
  };

  const endIngestSession = () => {
    if (!current) return;
    streaks.endAll();
    void flushGiftIngest();
    current = null;
  };

  return {
    get sessionId() {
      return current?.id ?? null;
    },
    startIngestSession(username) {
      if (current?.username === username) return;
      endIngestSession();
      current = { id: randomUUID(), username, viewers: 0, gameId: game.id };
      stopTimer ??= every(FLUSH_MS, tick, clock);
    },
    endIngestSession,
    ingestGift(gift) {
      if (!current || !gift.msgId || !gift.sender) return;
      current.gameId = game.id ?? current.gameId;
      streaks.hear(gift);
    },
    setSessionViewers(count) {
      if (current) current.viewers = Math.max(0, count);
    },
    queueIngestedGift,
    flushGiftIngest,
  };
}
