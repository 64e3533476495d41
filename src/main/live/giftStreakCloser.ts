// Makes sure that every streak ends exactly once.
//
// A streak is one gift that a viewer sends repeatedly. TikTok reports it as events with a growing count. Then
// it closes the streak: it sends the last event again, with `repeatEnd`. The comments here write closing
// events in brackets: 1 2 3 (3).
//
// The closing event may be missing, come late or come twice. But the widgets and the streamer's account need
// exactly one end with the full count. Therefore:
// - If a streak stops growing for 12 s, it is closed here: 1 2 3 becomes 1 2 3 (3).
// - Gifts that come later are passed on as a new streak: 3, a pause, 5 (5) becomes 3 (3) 2 (2).

import type { GiftEvent } from '../../shared/records/live.ts';
import type { Clock } from '../clock.ts';

/**
 * A streak that hasn't grown for this long, in ms, is closed here. TikTok's closing event was probably lost.
 */
const SILENCE_MS = 12_000;
/**
 * A closed streak may continue within this time, in ms. After that, an event without a group id belongs to a
 * new streak.
 */
export const MAX_STREAK_PAUSE_MS = 600_000;
/**
 * At least this many streaks are remembered, even after `MAX_STREAK_PAUSE_MS`. The time alone isn't reliable:
 * the connection may have been down for hours, and the user may change the computer's clock.
 */
const MIN_REMEMBERED = 10_000;

/**
 * Whether the oldest remembered streak can be deleted. `rememberedCount`: the number of remembered streaks.
 */
export const canForgetStreak = (rememberedCount: number, ageMs: number) =>
  rememberedCount > MIN_REMEMBERED && ageMs >= MAX_STREAK_PAUSE_MS;

/** A streak that may still grow. */
interface OpenStreak {
  /** The latest event, with TikTok's count. */
  lastEvent: GiftEvent;
  /** The count that was passed on before, if the streak was closed here and then continued. Otherwise 0. */
  forwardedCount: number;
  startedAt: number;
  lastEventAt: number;
}

interface ClosedStreak {
  count: number;
  /** The streak was closed here because it stopped growing, not by TikTok. So it may still continue. */
  isEndMissing: boolean;
  closedAt: number;
}

/** Whether the gift has a group id. TikTok gives one to some streaks. "" and "0" mean that there is none. */
export const hasGroupId = ({ groupId }: GiftEvent) => groupId !== '' && groupId !== '0';

/** Returns the streak's key. It consists of the viewer, the gift and the group id, if there is one. */
export const streakKeyOf = (gift: GiftEvent) =>
  `${gift.sender}\n${gift.rawGiftId ?? gift.giftId}\n${hasGroupId(gift) ? gift.groupId : ''}`;

/**
 * If a streak continues after it was closed, subtracts the gifts that were already passed on. The result
 * looks like an event of a new streak, with another group id. Example: the streak "a" was closed at 3. Its
 * 5th gift becomes the 2nd gift of the streak "a+3".
 */
const subtractForwardedGifts = (gift: GiftEvent, forwardedCount: number): GiftEvent => {
  if (forwardedCount === 0) return gift;
  const groupId = hasGroupId(gift) ? `${gift.groupId}+${forwardedCount}` : gift.groupId;
  return { ...gift, count: gift.count - forwardedCount, groupId };
};

/**
 * Receives the gifts that are passed on. `forwardedBefore` is undefined for the first event of a streak. For
 * later events, it contains the count that was last passed on, and how long ago the streak began.
 */
type GiftEventListener = (gift: GiftEvent, forwardedBefore?: GiftEvent['told']) => void;

type StreakKey = string;
type HasStoppedWithoutEndEvent = boolean;

/** The state of a streak, as it is saved for other launchers. */
export interface ResumableStreak {
  /** The streak's key: see `streakKeyOf`. */
  streak: StreakKey;
  /** The count that was passed on. For an open streak, the count with which it would end now. */
  count: number;
  /** The event that would close the streak now. Null if all its gifts have been passed on. */
  closingEvent: GiftEvent | null;
  /** TikTok hasn't closed the streak, so it may still continue. */
  wasSilent: HasStoppedWithoutEndEvent;
}

export interface GiftStreakCloser {
  /** Handles a gift. Single gifts are passed on unchanged. */
  addGift(gift: GiftEvent): void;
  /** Closes all open streaks. */
  closeAll(): void;
  /** Returns the streaks that have changed since the last call. */
  takeStreaksToSave(): ResumableStreak[];
  /**
   * Continues streaks whose gifts so far were handled elsewhere, e.g. by a launcher process that has ended.
   * Only further gifts are passed on here.
   */
  resumeStreaks(streaks: readonly Omit<ResumableStreak, 'closingEvent'>[]): void;
}

/**
 * Passes gifts to `forwardGift`. If TikTok doesn't close a streak, this adds the missing end, so that every
 * streak ends exactly once.
 */
export function createGiftStreakCloser(forwardGift: GiftEventListener, clock: Clock): GiftStreakCloser {
  /** The open streaks, by `streakKeyOf`. The streak that hasn't grown for the longest time comes first. */
  const openStreaks = new Map<string, OpenStreak>();
  /** The closed streaks, by `streakKeyOf`. The streak that was closed first comes first. */
  const closedStreaks = new Map<string, ClosedStreak>();
  const unsavedStreaks = new Set<string>();
  let cancelTimer: (() => void) | null = null;

  const recordClosed = (streakKey: string, count: number, isEndMissing: boolean) => {
    const time = clock.now();
    unsavedStreaks.add(streakKey);
    openStreaks.delete(streakKey);
    closedStreaks.delete(streakKey);
    closedStreaks.set(streakKey, { count, isEndMissing, closedAt: time });
    for (const [oldestStreakKey, { closedAt }] of closedStreaks) {
      if (!canForgetStreak(closedStreaks.size, time - closedAt)) break;
      closedStreaks.delete(oldestStreakKey);
      if (!openStreaks.has(oldestStreakKey)) unsavedStreaks.delete(oldestStreakKey);
    }
  };

  const createClosingEvent = ({ lastEvent, forwardedCount }: OpenStreak): GiftEvent => ({
    ...subtractForwardedGifts(lastEvent, forwardedCount),
    repeatEnd: true,
  });
  const getForwardedBefore = ({ lastEvent, forwardedCount, startedAt }: OpenStreak) => ({
    count: lastEvent.count - forwardedCount,
    sinceMs: clock.now() - startedAt,
  });
  const closeStreak = (streakKey: string, streakToClose: OpenStreak) => {
    recordClosed(streakKey, Math.max(streakToClose.lastEvent.count, streakToClose.forwardedCount), true);
    if (streakToClose.lastEvent.count > streakToClose.forwardedCount)
      forwardGift(createClosingEvent(streakToClose), getForwardedBefore(streakToClose));
  };

  /**
   * Starts the timer that closes streaks which have stopped growing. One timer is enough: the first streak in
   * `openStreaks` is always the next to be closed.
   */
  const startSilenceTimer = () => {
    const [oldestStreak] = openStreaks.values();
    if (cancelTimer || !oldestStreak) return;
    cancelTimer = clock.after(Math.max(0, oldestStreak.lastEventAt + SILENCE_MS - clock.now()), () => {
      cancelTimer = null;
      for (const [streakKey, openStreak] of openStreaks) {
        if (clock.now() - openStreak.lastEventAt < SILENCE_MS) break;
        closeStreak(streakKey, openStreak);
      }
      startSilenceTimer();
    });
  };

  /** Returns how many gifts of this event's count were already passed on before the streak was closed. */
  const forwardedCountOf = (gift: GiftEvent, closedStreak: ClosedStreak | undefined): number => {
    if (closedStreak && hasGroupId(gift)) return closedStreak.count;
    if (!closedStreak || clock.now() - closedStreak.closedAt >= MAX_STREAK_PAUSE_MS) return 0;
    if (gift.repeatEnd && gift.count === closedStreak.count) return closedStreak.count;
    // Without a group id, the gift usually belongs to a new streak. But if the last streak was closed by the
    // launcher and not by TikTok (`isEndMissing`), a higher count means that this streak has continued.
    return closedStreak.isEndMissing && gift.count > closedStreak.count ? closedStreak.count : 0;
  };

  const addGift = (gift: GiftEvent) => {
    if (gift.giftType !== 1) return forwardGift(gift);
    const streakKey = streakKeyOf(gift);
    let previous = openStreaks.get(streakKey);
    // The count of a streak never falls. A lower count means that a new streak has begun, and that the
    // closing event of the previous streak was lost.
    const isNewStreak =
      previous && !hasGroupId(gift) && !gift.repeatEnd && gift.count < previous.lastEvent.count;
    if (previous && isNewStreak) {
      closeStreak(streakKey, previous);
      previous = undefined;
    }
    const forwardedCount = isNewStreak
      ? 0
      : (previous?.forwardedCount ?? forwardedCountOf(gift, closedStreaks.get(streakKey)));
    const count = Math.max(gift.count, previous?.lastEvent.count ?? 0);
    if (count <= forwardedCount) return;
    openStreaks.delete(streakKey);
    if (gift.repeatEnd) recordClosed(streakKey, count, false);
    else {
      const time = clock.now();
      openStreaks.set(streakKey, {
        lastEvent: { ...gift, count },
        forwardedCount,
        startedAt: previous?.startedAt ?? time,
        lastEventAt: time,
      });
    }
    unsavedStreaks.add(streakKey);
    startSilenceTimer();
    forwardGift(
      subtractForwardedGifts(count === gift.count ? gift : { ...gift, count }, forwardedCount),
      previous && getForwardedBefore(previous),
    );
  };

  return {
    addGift,
    closeAll() {
      for (const [streakKey, openStreak] of openStreaks) closeStreak(streakKey, openStreak);
      cancelTimer?.();
      cancelTimer = null;
    },
    takeStreaksToSave() {
      const streaks = [...unsavedStreaks].map((streakKey): ResumableStreak => {
        const openStreak = openStreaks.get(streakKey);
        const { count = 0, isEndMissing = true } = closedStreaks.get(streakKey) ?? {};
        if (!openStreak) return { streak: streakKey, count, wasSilent: isEndMissing, closingEvent: null };
        const closingEvent =
          openStreak.lastEvent.count > openStreak.forwardedCount ? createClosingEvent(openStreak) : null;
        return { streak: streakKey, count: openStreak.lastEvent.count, wasSilent: true, closingEvent };
      });
      unsavedStreaks.clear();
      return streaks;
    },
    resumeStreaks(streaks) {
      for (const { streak: streakKey, count, wasSilent: isEndMissing } of streaks) {
        const openStreak = openStreaks.get(streakKey);
        // Without a group id, the open streak may be a later one of the same gift. Then the count doesn't
        // apply to it.
        if (openStreak && hasGroupId(openStreak.lastEvent))
          openStreak.forwardedCount = Math.max(openStreak.forwardedCount, count);
        if (!openStreak && (closedStreaks.get(streakKey)?.count ?? 0) < count) {
          closedStreaks.delete(streakKey);
          closedStreaks.set(streakKey, { count, isEndMissing, closedAt: clock.now() });
        }
      }
    },
  };
}
