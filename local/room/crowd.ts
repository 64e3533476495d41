import type { Clock } from '../../src/main/clock.ts';
import type { Random } from './random.ts';
import type { Mood, RoomCommand } from './roomEvents.ts';
import { ROOM_GIFTS, type RoomGift } from './roomGifts.ts';

type Wish = RoomCommand['do'] & ('gift' | 'like' | 'follow' | 'chat' | 'viewers');

interface Pace {
  /** Mean time between two things that somebody does. */
  everyMs: number;
  /** How often each of them, against the others. */
  chances: Record<Wish, number>;
  mostCoins: number;
}

const PACES: Record<Exclude<Mood, 'quiet'>, Pace> = {
  calm: { everyMs: 1600, chances: { like: 34, chat: 34, viewers: 14, gift: 13, follow: 5 }, mostCoins: 100 },
  busy: { everyMs: 420, chances: { like: 36, chat: 26, viewers: 8, gift: 25, follow: 5 }, mostCoins: 1000 },
};

export interface Crowd {
  setMood(mood: Mood): void;
  stop(): void;
}

/** Viewers who act on their own, so that a demonstration needs no hand on the page. */
export function createCrowd(options: {
  clock: Clock;
  random: Random;
  viewers: () => number;
  act: (command: RoomCommand) => void;
}): Crowd {
  const { clock, random, viewers, act } = options;
  let stopWaiting = () => {};

  const smallGifts = (mostCoins: number): readonly RoomGift[] =>
    ROOM_GIFTS.filter(({ coins }) => coins <= mostCoins);

  function wish(pace: Pace): RoomCommand {
    const chances = Object.entries(pace.chances) as [Wish, number][];
    let left = random.next() * chances.reduce((sum, [, chance]) => sum + chance, 0);
    const [kind] = chances.find(([, chance]) => (left -= chance) < 0) ?? ['like'];
    switch (kind) {
      case 'gift': {
        // Cheap gifts are sent far more often, and in longer streaks.
        const a = random.pick(smallGifts(pace.mostCoins));
        const b = random.pick(smallGifts(pace.mostCoins));
        const gift = a.coins < b.coins ? a : b;
        return { do: 'gift', gift: gift.id, count: gift.coins <= 10 ? random.whole(1, 9) : 1 };
      }
      case 'viewers': {
        // Breathes around where it is, and drifts back when it ran off.
        const now = viewers();
        const drift = now < 80 ? 4 : now > 900 ? -9 : 0;
        return { do: 'viewers', count: Math.max(1, now + drift + random.whole(-7, 8)) };
      }
      case 'like':
        return { do: 'like', count: random.whole(1, 15) };
      default:
        return { do: kind };
    }
  }

  return {
    setMood(mood) {
      stopWaiting();
      if (mood === 'quiet') return;
      const pace = PACES[mood];
      const next = () => {
        stopWaiting = clock.after(pace.everyMs * (0.3 + 1.4 * random.next()), () => {
          act(wish(pace));
          next();
        });
      };
      next();
    },
    stop: () => stopWaiting(),
  };
}
