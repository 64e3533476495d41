import type { GiftEvent } from '../../shared/records/live.ts';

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

interface Fold {
  gift: Omit<IngestedGift, 'count' | 'at'>;
  /** As TikTok counts the streak. */
  count: number;
  /** So many of them are in the account already. */
  base: number;
  at: number;
}

const IDLE_MS = 12_000;
/** Without a group id, the same viewer's next streak of this gift looks like the last one going on. */
const FRESH_MS = 30_000;
/** A group id names one streak for good. */
const GROUP_FRESH_MS = 600_000;
const MAX_CLOSED = 400;

const hasGroup = ({ groupId }: GiftEvent) => Boolean(groupId) && String(groupId) !== '0';

const keyOf = (gift: GiftEvent) =>
  [gift.sender, Number(gift.giftId) || 0, ...(hasGroup(gift) ? [gift.groupId] : [])].join('_');

const countOf = ({ count }: GiftEvent) => Math.max(1, Number(count) || 1);

const recordOf = (gift: GiftEvent): Fold['gift'] => ({
  msgId: String(gift.msgId),
  giftId: Number(gift.giftId) || 0,
  giftName: String(gift.rawName || gift.name || ''),
  sender: String(gift.sender),
  coins: Math.max(0, Number(gift.coins) || 0),
});

export interface StreakFolds {
  add(gift: GiftEvent): void;
  /** Closes what has been silent for a while. */
  closeIdle(): void;
  closeAll(): void;
}

/** A streak arrives as a growing count and is passed on once, when it closes or falls silent. */
export function createStreakFolds(pass: (gift: IngestedGift) => void, now: () => number): StreakFolds {
  const open = new Map<string, Fold>();
  /** The oldest first. */
  const closed = new Map<string, { count: number; at: number }>();

  const close = (key: string, { gift, count, base }: Fold) => {
    const at = now();
    open.delete(key);
    closed.delete(key);
    closed.set(key, { count, at });
    for (const [old, record] of closed) {
      if (closed.size <= MAX_CLOSED || at - record.at < GROUP_FRESH_MS) break;
      closed.delete(old);
    }
    pass({ ...gift, count: count - base, at });
  };

  const passedOf = (key: string, gift: GiftEvent) => {
    const before = closed.get(key);
    const freshMs = hasGroup(gift) ? GROUP_FRESH_MS : FRESH_MS;
    return before && now() - before.at < freshMs ? before.count : 0;
  };

  const add = (gift: GiftEvent) => {
    const count = countOf(gift);
    if (gift.giftType !== 1) return pass({ ...recordOf(gift), count, at: now() });
    const key = keyOf(gift);
    const running = open.get(key);
    // A count that falls belongs to a new streak.
    const isNew = running !== undefined && running.count > count;
    if (isNew) close(key, running);
    const passed = isNew ? 0 : passedOf(key, gift);
    const base = (isNew ? undefined : running?.base) ?? (count > passed ? passed : 0);
    // The closing copy of a streak that fell silent before.
    if (!open.has(key) && gift.repeatEnd && count <= passed) return;
    const fold = { gift: recordOf(gift), count, base, at: now() };
    open.set(key, fold);
    if (gift.repeatEnd) close(key, fold);
  };

  return {
    add,
    closeIdle() {
      const at = now();
      for (const [key, fold] of open) if (at - fold.at > IDLE_MS) close(key, fold);
    },
    closeAll() {
      for (const [key, fold] of open) close(key, fold);
      closed.clear();
    },
  };
}
