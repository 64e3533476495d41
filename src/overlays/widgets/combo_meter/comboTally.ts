import type { GiftEvent } from '../../../shared/records/live.ts';
import { streakIdOf, isStreak, streakKeyOf } from '../../kit/kit.ts';

/** A streak without a gift for so long is over on screen, though more of it may still come. */
const QUIET_MS = 3000;
/** The launcher closes silent streaks long before: this only keeps a lost one from staying for ever. */
const FORGOTTEN_MS = 60_000;

export interface Combo {
  /** Its first event: it names what the combo fires, alike on every surface */
  first: GiftEvent;
  count: number;
  /** Addresses, or "": an event may lack what a later one brings */
  avatar: string;
  image: string;
  state: 'running' | 'quiet' | 'ended';
  /** Came whole, in one event */
  isBatch: boolean;
  /** It had passed the top tier before this page saw it */
  isLate: boolean;
  lastAt: number;
}

export interface ComboTallyOptions {
  /** From this count on a combo shows */
  min: number;
  /** The highest tier */
  top: number;
  /** After every event of a combo, and when it falls silent; `before` is its count until then */
  changed: (combo: Combo, before: number) => void;
  /** Once a combo, as it reaches the highest tier */
  crossed: (combo: Combo) => void;
}

/** Tells the combos of a room apart. The clock comes in with each call. */
export const comboTally = ({ min, top, changed, crossed }: ComboTallyOptions) => {
  /** In the order in which they began */
  const open = new Map<string, Combo>();
  let best: Combo | undefined;

  const isActive = ({ state, count }: Combo): boolean => state === 'running' && count >= min;

  const begin = (first: GiftEvent, now: number, isBatch: boolean): Combo => ({
    first,
    count: 0,
    avatar: '',
    image: '',
    state: 'running',
    isBatch,
    isLate: !isBatch && first.count > 1 && first.count >= top,
    lastAt: now,
  });

  const raise = (combo: Combo, { count, profilePicture, image }: GiftEvent): number => {
    const before = combo.count;
    combo.count = Math.max(before, count);
    combo.avatar ||= profilePicture;
    combo.image ||= image;
    if (before < top && combo.count >= top && !combo.isLate) crossed(combo);
    if (!combo.first.test && combo.count >= min && combo.count > (best?.count ?? 0)) best = combo;
    return before;
  };

  const end = (key: string, combo: Combo): void => {
    combo.state = 'ended';
    open.delete(key);
  };

  return {
    isActive,
    best: () => best,
    /** Those that may have the card */
    active: (): Combo[] => [...open.values()].filter(isActive),

    take(gift: GiftEvent, now: number): void {
      if (!isStreak(gift)) {
        if (!(gift.count > 1)) return;
        const batch = begin(gift, now, true);
        raise(batch, gift);
        batch.state = 'ended';
        changed(batch, 0);
        return;
      }
      const key = streakKeyOf(gift);
      const last = open.get(key);
      // Counts only rise within a streak: with a lower one the next has begun, and nobody closed this one.
      const isNext = last !== undefined && streakIdOf(gift) === '' && gift.count < last.count;
      if (isNext) {
        end(key, last);
        changed(last, last.count);
      }
      const combo = isNext || !last ? begin(gift, now, false) : last;
      open.set(key, combo);
      combo.lastAt = now;
      combo.state = 'running';
      const before = raise(combo, gift);
      if (gift.repeatEnd) end(key, combo);
      changed(combo, before);
    },

    /** Notes who fell silent. Answers whether there is still someone to wait for */
    sweep(now: number): boolean {
      for (const [key, combo] of open) {
        const silence = now - combo.lastAt;
        // First of all, however late: a hidden page may sleep for minutes, and the card waits for this.
        if (silence > QUIET_MS && combo.state === 'running') {
          combo.state = 'quiet';
          changed(combo, combo.count);
        } else if (silence > FORGOTTEN_MS) open.delete(key);
      }
      return open.size > 0;
    },

    /** The tally's own record of a combo that another page has told */
    known: (told: Combo): Combo =>
      [...open.values()].find(({ first }) => first.msgId === told.first.msgId) ?? told,
    tell: () => ({ open, best }),
    goOn(told: { open: ReadonlyMap<string, Combo>; best: Combo | undefined }): void {
      for (const [key, combo] of told.open) open.set(key, combo);
      ({ best } = told);
    },
  };
};
