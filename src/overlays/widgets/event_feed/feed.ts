import type { GiftEvent } from '../../../shared/records/live.ts';
import { coinsOf, giftName, isStreak } from '../../kit/kit.ts';

export interface Entry {
  kind: 'gift' | 'follow' | 'like';
  who: string;
  face?: string;
  /** A gift's name and picture */
  name?: string;
  image?: string;
  count: number;
  /** A streak that still runs */
  isOpen?: boolean;
  /** From Studio's canvas: the first real entry takes all of these away */
  isSample?: boolean;
}

export interface Change {
  entry: Entry;
  what: 'new' | 'counted' | 'closed';
}

/** How long after a viewer's last like the next ones still join that entry, ms */
const LIKE_MERGE_MS = 6000;

/** What the audience did last, the newest first. A streak and a burst of likes count in their own entry, where it is. */
export const feed = ({ rows, min }: { rows: number; min: number }) => {
  let shown: Entry[] = [];
  let streaks = new Map<string, Entry>();
  const likes = new Map<string, { entry: Entry; at: number }>();

  const add = (entry: Entry): Change => {
    const kept = entry.isSample ? shown : shown.filter(({ isSample }) => !isSample);
    shown = [entry, ...kept].slice(0, rows);
    // Whatever fell off the end counts no longer.
    for (const [key, open] of streaks) if (!shown.includes(open)) streaks.delete(key);
    for (const [key, open] of likes) if (!shown.includes(open.entry)) likes.delete(key);
    return { entry, what: 'new' };
  };

  return {
    shown: (): readonly Entry[] => shown,
    add,
    tell: () => ({ shown, streaks }),
    /** From another page's feed, as far as this one lists such entries */
    goOn(told: { shown: Entry[]; streaks: Map<string, Entry> }, lists: (entry: Entry) => boolean): void {
      shown = told.shown.filter(lists).slice(0, rows);
      streaks = new Map([...told.streaks].filter(([, entry]) => shown.includes(entry)));
    },

    gift(gift: GiftEvent): Change | undefined {
      const { sender, giftId, groupId, count, repeatEnd } = gift;
      if (!sender || coinsOf(gift, count) < min) return undefined;
      const key = `${sender}\n${giftId}\n${groupId}`;
      const running = isStreak(gift) ? streaks.get(key) : undefined;
      // A lower count is the next streak, whose predecessor never closed.
      if (running && count >= running.count) {
        const hasGrown = count > running.count;
        running.count = count;
        running.isOpen = !repeatEnd;
        if (repeatEnd) streaks.delete(key);
        if (!hasGrown && !repeatEnd) return undefined;
        return { entry: running, what: hasGrown ? 'counted' : 'closed' };
      }
      if (running) running.isOpen = false;
      const entry: Entry = {
        kind: 'gift',
        who: sender,
        face: gift.profilePicture,
        name: giftName(gift) || 'Gift',
        image: gift.image,
        count,
        isOpen: isStreak(gift) && !repeatEnd,
      };
      streaks.delete(key);
      if (entry.isOpen) streaks.set(key, entry);
      return add(entry);
    },

    like(who: string, count: number, now: number): Change | undefined {
      if (!who) return undefined;
      const running = likes.get(who);
      if (running && now - running.at <= LIKE_MERGE_MS) {
        running.at = now;
        running.entry.count += count;
        return { entry: running.entry, what: 'counted' };
      }
      const entry: Entry = { kind: 'like', who, count };
      likes.set(who, { entry, at: now });
      return add(entry);
    },
  };
};

/** How far an entry at this place has faded and shrunk, 0 to 1: the two newest never do. */
export const ageOf = (place: number, rows: number): number =>
  Math.min(1, Math.max(0, place - 1) / Math.max(1, rows - 2));
