import { randomUUID } from 'node:crypto';
import { fieldsOf, textOf } from '../../shared/fields.ts';
import type { GiftEvent } from '../../shared/records/live.ts';
import { askSite, type Site } from '../account/siteRequest.ts';
import type { Session } from '../account/session.ts';
import { type Clock, every } from '../clock.ts';
import { createStreakEnds } from '../live/streakEnds.ts';
import type { Stores } from '../stores/stores.ts';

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
  /** Whose gifts these are. */
  userId: string | null;
}

interface WaitingGift {
  from: IngestSession;
  gift: IngestedGift;
}

const isWaitingGift = (raw: unknown): raw is WaitingGift => {
  const { from, gift } = fieldsOf(raw);
  return textOf(fieldsOf(from).id) !== null && textOf(fieldsOf(gift).msgId) !== null;
};

/** What had not reached the account when the launcher ended. */
export const openUnsentGifts = (stores: Stores) =>
  stores.one('unsent-gifts', (raw) => {
    const { waiting } = fieldsOf(raw);
    return { waiting: Array.isArray(waiting) ? waiting.filter(isWaitingGift) : [] };
  });

/** Every gift on its way to the account, once: a streak is one record. */
export interface GiftIngest {
  readonly sessionId: string | null;
  startIngestSession(username: string): void;
  endIngestSession(): void;
  ingestGift(gift: GiftEvent): void;
  setSessionViewers(count: number): void;
  queueIngestedGift(gift: IngestedGift): void;
  flushGiftIngest(): Promise<void>;
  /** Before the process ends: the next launcher sends what this one could not. */
  keepUnsent(): void;
}

export interface GiftIngestNeeds {
  session: Pick<Session, 'token' | 'userId' | 'requestRefresh'>;
  game: { readonly id: string | null };
  stores: Stores;
  site: Site;
}

export function createGiftIngest({ session, game, stores, site }: GiftIngestNeeds, clock: Clock): GiftIngest {
  const unsent = openUnsentGifts(stores);
  let current: IngestSession | null = null;
  let queue: WaitingGift[] = [];
  let isSending = false;
  /** A service that is down is asked again by the timer alone, not by every gift. */
  let isDown = false;
  let stopTimer: (() => void) | null = null;

  const queueIngestedGift = (gift: IngestedGift) => {
    if (!current) return;
    queue = [...queue, { from: current, gift }].slice(-MAX_QUEUE);
    if (queue.length >= BATCH && !isDown) void flushGiftIngest();
  };
  const streaks = createStreakEnds((gift) => {
    if (gift.giftType === 1 && !gift.repeatEnd) return;
    const { msgId, giftId, rawName, name, sender, count, coins } = gift;
    const giftName = rawName || name;
    queueIngestedGift({ msgId, giftId, giftName, sender, count, coins: Math.max(0, coins), at: clock.now() });
  }, clock);

  async function flushGiftIngest(): Promise<void> {
    const { token, userId } = session;
    const from = queue.find((entry) => (entry.from.userId ?? userId) === userId)?.from;
    if (isSending || !from || token === null) return;
    // Gifts that wait since an earlier stream or game keep its name.
    const batch = queue
      .filter((entry) => entry.from.id === from.id && entry.from.gameId === from.gameId)
      .slice(0, BATCH);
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
    const isBusy = answer?.status === 408 || answer?.status === 429;
    isDown = !answer || answer.status >= 500 || isRefused || isBusy;
    if (isDown) return;
    // The oldest may have given way to new ones meanwhile.
    const sent = new Set(batch);
    queue = queue.filter((entry) => !sent.has(entry));
    if (unsent.value().waiting.length > 0) unsent.change(() => ({ waiting: queue }));
    if (queue.length >= BATCH || (queue[0] && queue[0].from !== current)) void flushGiftIngest();
  }

  const tick = () => {
    void flushGiftIngest();
    if (current || queue.length > 0) return;
    stopTimer?.();
    stopTimer = null;
  };
  const sendRegularly = () => (stopTimer ??= every(FLUSH_MS, tick, clock));
  // A virus scanner may hold the file at the start.
  void unsent.file.whenRead().then(() => {
    queue = [...unsent.value().waiting, ...queue].slice(-MAX_QUEUE);
    if (queue.length > 0) sendRegularly();
  });

  const keepUnsent = () => {
    streaks.endAll();
    if (queue.length + unsent.value().waiting.length > 0) unsent.change(() => ({ waiting: queue }));
    unsent.file.flush();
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
      current = { id: randomUUID(), username, viewers: 0, gameId: game.id, userId: session.userId };
      sendRegularly();
    },
    endIngestSession,
    ingestGift(gift) {
      if (!current || !gift.msgId || !gift.sender) return;
      if (game.id !== null && game.id !== current.gameId) current = { ...current, gameId: game.id };
      streaks.hear(gift);
    },
    setSessionViewers(count) {
      if (current) current.viewers = Math.max(0, count);
    },
    queueIngestedGift,
    flushGiftIngest,
    keepUnsent,
  };
}
