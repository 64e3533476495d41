import type { GiftEvent } from '../../../shared/records/live.ts';
import { getTikTokStreakId, isGiftInStreak, getStreakKey } from '../../kit/kit.ts';

/** After this time without a new gift, in ms, a combo counts as finished on screen. It may still continue. */
const QUIET_MS = 3000;
/**
 * After this time without a new gift, in ms, a combo is forgotten. Normally, the launcher has closed its
 * streak long before. This is for the case that the closing event was lost.
 */
const FORGET_MS = 60_000;

type ComboState = 'running' | 'quiet' | 'ended';
/** "" for no picture. */
type PictureUrl = string;

/**
 * A viewer's streak of one gift, or several gifts that were sent at once. When the widget's page is reloaded,
 * perhaps in a newer version, it gets these objects. So never rename their fields.
 */
export interface Combo {
  /** How many gifts the combo has so far. */
  count: number;
  /** `quiet`: there was no new gift for a while, but the combo may still continue. */
  state: ComboState;
  /**
   * The first gift event. The action's key is made from it, so it is the same in every copy of the widget.
   */
  first: GiftEvent;
  /** When the last gift came, in ms since 1970. */
  lastAt: number;
  /** The viewer's profile picture. If the first event lacks it, a later one may have it. */
  avatar: PictureUrl;
  /** The gift's picture. If the first event lacks it, a later one may have it. */
  image: PictureUrl;
  /** All gifts came in a single event. */
  isBatch: boolean;
  /**
   * This page was opened too late to see the combo reach the highest tier: the count of the first event was
   * already past it. So the combo fires no action here.
   */
  isLate: boolean;
}

export interface ComboDetectorOptions {
  /** The lowest count that is shown. */
  minCount: number;
  /** The count of the highest tier. */
  topTierCount: number;
  /**
   * Called after every event of a combo, and when it becomes quiet. `previousCount` is its count before that.
   */
  onChange: (combo: Combo, previousCount: number) => void;
  /** Called once for each combo, when it reaches the highest tier. */
  onTopTierReached: (combo: Combo) => void;
}

/**
 * Finds the combos in the room's gifts. Several viewers may have one at the same time. The functions get the
 * current time as a parameter, so tests need no clock.
 */
export const createComboDetector = ({
  minCount,
  topTierCount,
  onChange,
  onTopTierReached,
}: ComboDetectorOptions) => {
  /** The combos that haven't ended, in the order in which they began. */
  const openCombos = new Map<string, Combo>();
  let bestCombo: Combo | undefined;

  const isActive = ({ state, count }: Combo): boolean => state === 'running' && count >= minCount;

  const createCombo = (firstGift: GiftEvent, now: number, isBatch: boolean): Combo => {
    const hasStartedBeforePageOpened = !isBatch && firstGift.count > 1;
    return {
      first: firstGift,
      count: 0,
      avatar: '',
      image: '',
      state: 'running',
      isBatch,
      isLate: hasStartedBeforePageOpened && firstGift.count >= topTierCount,
      lastAt: now,
    };
  };

  const updateCombo = (combo: Combo, { count, profilePicture, image }: GiftEvent): number => {
    const previousCount = combo.count;
    combo.count = Math.max(previousCount, count);
    combo.avatar ||= profilePicture;
    combo.image ||= image;
    if (previousCount < topTierCount && combo.count >= topTierCount && !combo.isLate) onTopTierReached(combo);
    if (!combo.first.test && combo.count >= minCount && combo.count > (bestCombo?.count ?? 0))
      bestCombo = combo;
    return previousCount;
  };

  const endCombo = (key: string, combo: Combo): void => {
    combo.state = 'ended';
    openCombos.delete(key);
  };

  return {
    isActive,
    bestCombo: () => bestCombo,
    /** The combos that the card may show. */
    getActiveCombos: (): Combo[] => [...openCombos.values()].filter(isActive),

    addGift(gift: GiftEvent, now: number): void {
      if (!isGiftInStreak(gift)) {
        if (!(gift.count > 1)) return;
        const singleEventCombo = createCombo(gift, now, true);
        updateCombo(singleEventCombo, gift);
        singleEventCombo.state = 'ended';
        onChange(singleEventCombo, 0);
        return;
      }
      const key = getStreakKey(gift);
      const openCombo = openCombos.get(key);
      // In a streak, the count only rises. A lower count means that the next streak has begun, and that the
      // closing event of the last one was lost.
      const isNextStreak =
        openCombo !== undefined && getTikTokStreakId(gift) === '' && gift.count < openCombo.count;
      if (isNextStreak) {
        endCombo(key, openCombo);
        onChange(openCombo, openCombo.count);
      }
      const combo = isNextStreak || !openCombo ? createCombo(gift, now, false) : openCombo;
      openCombos.set(key, combo);
      combo.lastAt = now;
      combo.state = 'running';
      const previousCount = updateCombo(combo, gift);
      if (gift.repeatEnd) endCombo(key, combo);
      onChange(combo, previousCount);
    },

    /** Marks combos without a new gift as quiet. Returns whether any combos are left to check. */
    markQuietCombos(now: number): boolean {
      for (const [key, combo] of openCombos) {
        const silentMs = now - combo.lastAt;
        // Mark a combo as quiet before forgetting it, because the card waits for that. If the page was
        // hidden, the combo may already be old enough for both.
        if (silentMs > QUIET_MS && combo.state === 'running') {
          combo.state = 'quiet';
          onChange(combo, combo.count);
        } else if (silentMs > FORGET_MS) openCombos.delete(key);
      }
      return openCombos.size > 0;
    },

    /**
     * Finds the combo that was on the card before the page was reloaded. The old page saved it separately, so
     * `savedCombo` is a copy, and gets no new gifts. Returns the open combo with the same first gift, or
     * `savedCombo` if the combo has ended.
     */
    findCombo: (savedCombo: Combo): Combo =>
      [...openCombos.values()].find(({ first: firstGift }) => firstGift.msgId === savedCombo.first.msgId) ??
      savedCombo,
    save: () => ({ open: openCombos, best: bestCombo }),
    restore(saved: { open: ReadonlyMap<string, Combo>; best: Combo | undefined }): void {
      for (const [key, combo] of saved.open) openCombos.set(key, combo);
      ({ best: bestCombo } = saved);
    },
  };
};
