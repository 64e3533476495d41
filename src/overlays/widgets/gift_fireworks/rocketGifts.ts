import type { GiftEvent } from '../../../shared/records/live.ts';
import { coinsOf, giftName } from '../../kit/kit.ts';

/** What one rocket carries: a gift, or several that share the rocket. */
export interface RocketGift {
  /** The same for all gifts of one kind from one viewer: the viewer's handle and the gift's id. */
  senderAndGiftKey: string;
  /** The viewer's handle. */
  who: string;
  /** The gift's name; "" if TikTok sent none. */
  giftName: string;
  /** The URL of the gift's picture, or "". */
  picture: string;
  /** In diamonds. */
  worth: number;
  /** The length of the streak so far. The label shows it as ×12. */
  count: number;
  /** If an event launches several rockets, only the last one gets a label. */
  hasLabel: boolean;
  /** The gifts come from several viewers or are of several kinds, so a label with one name would be wrong. */
  combinesDifferentGifts?: boolean;
  /** For demos: no sound and no label. */
  isSilent?: boolean;
}

const MAX_ROCKETS_PER_EVENT = 4;
const MAX_QUEUE_LENGTH = 8;
/**
 * A gift that is worth at least this many diamonds jumps the queue: it is launched before cheaper gifts that
 * are already waiting.
 */
export const JUMP = 100;

/**
 * Distributes the new gifts of an event among at most four rockets. The last rocket carries all remaining
 * gifts, and gets the label.
 */
export const distributeGiftsAmongRockets = (gift: GiftEvent, newGiftCount: number): RocketGift[] => {
  const rocketCount = Math.min(newGiftCount, MAX_ROCKETS_PER_EVENT);
  const who = gift.sender || gift.nickname || '';
  return Array.from({ length: rocketCount }, (_, i) => {
    const isLast = i === rocketCount - 1;
    return {
      senderAndGiftKey: `${who}|${gift.giftId || 0}`,
      who,
      giftName: giftName(gift),
      picture: gift.image || '',
      worth: coinsOf(gift, isLast ? newGiftCount - rocketCount + 1 : 1),
      count: Math.max(1, Number(gift.count) || 1),
      hasLabel: isLast,
    };
  });
};

/**
 * Combines the gifts of two rockets in one. It looks like the more valuable gift, and has the worth of both.
 */
const combineGifts = (first: RocketGift, second: RocketGift): RocketGift => ({
  ...(second.worth > first.worth ? second : first),
  worth: first.worth + second.worth,
  count: Math.max(first.count, second.count),
  combinesDifferentGifts:
    first.combinesDifferentGifts ||
    second.combinesDifferentGifts ||
    first.senderAndGiftKey !== second.senderAndGiftKey,
});

/** Makes the queue shorter by one: combines the two cheapest rockets. */
const combineCheapestGifts = (queue: readonly RocketGift[]): RocketGift[] => {
  const sortedPositions = [...queue.keys()].sort(
    (a, b) => (queue[a]?.worth ?? 0) - (queue[b]?.worth ?? 0) || a - b,
  );
  const [keptPosition = 0, droppedPosition = 0] = sortedPositions.slice(0, 2).sort((a, b) => a - b);
  return queue.flatMap((gift, i) => {
    if (i === droppedPosition) return [];
    const droppedGift = queue[droppedPosition];
    return [i === keptPosition && droppedGift ? combineGifts(gift, droppedGift) : gift];
  });
};

/**
 * Returns the queue with one more gift. The queue has a maximum length, but no gift is lost: when it is full,
 * gifts are combined, which makes their bursts larger.
 */
export const enqueue = (queue: readonly RocketGift[], gift: RocketGift): readonly RocketGift[] => {
  let newQueue = queue;
  if (newQueue.length >= MAX_QUEUE_LENGTH) {
    const sameSenderAndGiftPosition = newQueue
      .map(({ senderAndGiftKey }) => senderAndGiftKey)
      .lastIndexOf(gift.senderAndGiftKey);
    if (sameSenderAndGiftPosition !== -1) {
      return newQueue.map((queuedGift, i) =>
        i === sameSenderAndGiftPosition
          ? {
              ...queuedGift,
              worth: queuedGift.worth + gift.worth,
              count: Math.max(queuedGift.count, gift.count),
              hasLabel: queuedGift.hasLabel || gift.hasLabel,
            }
          : queuedGift,
      );
    }
    newQueue = combineCheapestGifts(newQueue);
  }
  const cheaperPosition = gift.worth >= JUMP ? newQueue.findIndex(({ worth }) => worth < gift.worth) : -1;
  const position = cheaperPosition === -1 ? newQueue.length : cheaperPosition;
  return [...newQueue.slice(0, position), gift, ...newQueue.slice(position)];
};
