import type { GiftEvent } from '../../../shared/records/live.ts';
import { coinsOf, giftName, isGiftInStreak } from '../../kit/kit.ts';

type GiftName = string;
type PictureUrl = string;
type IsStreakRunning = boolean;

/**
 * Something that a viewer has done. Entries are passed to the page that replaces this one, so never rename
 * their fields.
 */
export interface FeedEntry {
  kind: 'gift' | 'follow' | 'like';
  /** The viewer's handle. */
  who: string;
  /** The viewer's profile picture. */
  face?: PictureUrl;
  /** How many gifts or likes. */
  count: number;
  name?: GiftName;
  /** The gift's picture. */
  image?: PictureUrl;
  isOpen?: IsStreakRunning;
  /** An example in Studio's preview. The first real entry removes all examples. */
  isSample?: boolean;
}

export interface FeedChange {
  entry: FeedEntry;
  /** `streakEnded`: a streak has ended, and its count is the same. */
  type: 'new' | 'countRaised' | 'streakEnded';
}

/** If a viewer likes again within this time, in ms, the likes are added to the same entry. */
const LIKE_MERGE_MS = 6000;

/**
 * Creates the list of what viewers have done, the newest first. A streak of gifts has a single entry, which
 * counts up and keeps its place. The same is true for likes in quick succession.
 */
export const createFeed = ({ rows: maxRows, min: minCoins }: { rows: number; min: number }) => {
  let entries: FeedEntry[] = [];
  let openStreakEntries = new Map<string, FeedEntry>();
  const recentLikeEntries = new Map<string, { entry: FeedEntry; at: number }>();

  const addEntry = (entry: FeedEntry): FeedChange => {
    const otherEntries = entry.isSample ? entries : entries.filter(({ isSample }) => !isSample);
    entries = [entry, ...otherEntries].slice(0, maxRows);
    // Entries that have left the list no longer count up.
    for (const [key, openEntry] of openStreakEntries)
      if (!entries.includes(openEntry)) openStreakEntries.delete(key);
    for (const [key, likeEntry] of recentLikeEntries)
      if (!entries.includes(likeEntry.entry)) recentLikeEntries.delete(key);
    return { entry, type: 'new' };
  };

  return {
    entries: (): readonly FeedEntry[] => entries,
    addEntry,
    save: () => ({ shown: entries, streaks: openStreakEntries }),
    /**
     * Continues the list of the page that this one replaced. `isAllowed` decides which entries the current
     * settings allow.
     */
    restore(
      saved: { shown: FeedEntry[]; streaks: Map<string, FeedEntry> },
      isAllowed: (entry: FeedEntry) => boolean,
    ): void {
      entries = saved.shown.filter(isAllowed).slice(0, maxRows);
      openStreakEntries = new Map([...saved.streaks].filter(([, entry]) => entries.includes(entry)));
    },

    addGift(gift: GiftEvent): FeedChange | undefined {
      const { sender, giftId, groupId, count, repeatEnd } = gift;
      if (!sender || coinsOf(gift, count) < minCoins) return undefined;
      const key = `${sender}\n${giftId}\n${groupId}`;
      const openEntry = isGiftInStreak(gift) ? openStreakEntries.get(key) : undefined;
      // A lower count means that the next streak has begun, and that the closing event of the last one was
      // lost.
      if (openEntry && count >= openEntry.count) {
        const hasGrown = count > openEntry.count;
        openEntry.count = count;
        openEntry.isOpen = !repeatEnd;
        if (repeatEnd) openStreakEntries.delete(key);
        if (!hasGrown && !repeatEnd) return undefined;
        return { entry: openEntry, type: hasGrown ? 'countRaised' : 'streakEnded' };
      }
      if (openEntry) openEntry.isOpen = false;
      const entry: FeedEntry = {
        kind: 'gift',
        who: sender,
        face: gift.profilePicture,
        name: giftName(gift) || 'Gift',
        image: gift.image,
        count,
        isOpen: isGiftInStreak(gift) && !repeatEnd,
      };
      openStreakEntries.delete(key);
      if (entry.isOpen) openStreakEntries.set(key, entry);
      return addEntry(entry);
    },

    addLikes(who: string, count: number, now: number): FeedChange | undefined {
      if (!who) return undefined;
      const likeEntry = recentLikeEntries.get(who);
      if (likeEntry && now - likeEntry.at <= LIKE_MERGE_MS) {
        likeEntry.at = now;
        likeEntry.entry.count += count;
        return { entry: likeEntry.entry, type: 'countRaised' };
      }
      const entry: FeedEntry = { kind: 'like', who, count };
      recentLikeEntries.set(who, { entry, at: now });
      return addEntry(entry);
    },
  };
};

/** Returns how far the entry at this position has faded, from 0 to 1. The two newest entries never fade. */
export const getFadeShare = (position: number, maxRows: number): number =>
  Math.min(1, Math.max(0, position - 1) / Math.max(1, maxRows - 2));
