import type { Clock } from '../../src/main/clock.ts';
import type { Random } from './random.ts';
import type { Mood, RoomCommand } from './roomEvents.ts';
import { ROOM_GIFTS, type RoomGift } from './roomGifts.ts';

type CrowdAction = RoomCommand['do'] & ('gift' | 'like' | 'follow' | 'chat' | 'viewers');

interface Pace {
  /** The average time between two actions of the viewers, in ms. */
  meanIntervalMs: number;
  /** How often viewers do each action, relative to the others. */
  weights: Record<CrowdAction, number>;
  /** The price of the most expensive gift that viewers send. */
  maxCoins: number;
}

const PACES: Record<Exclude<Mood, 'quiet'>, Pace> = {
  calm: {
    meanIntervalMs: 1600,
    weights: { like: 34, chat: 34, viewers: 14, gift: 13, follow: 5 },
    maxCoins: 100,
  },
  busy: {
    meanIntervalMs: 420,
    weights: { like: 36, chat: 26, viewers: 8, gift: 25, follow: 5 },
    maxCoins: 1000,
  },
};

export interface Crowd {
  setMood(mood: Mood): void;
  stop(): void;
}

/** Simulates viewers who send gifts, likes, follows and chat messages by themselves. */
export function createCrowd(options: {
  clock: Clock;
  random: Random;
  viewers: () => number;
  act: (command: RoomCommand) => void;
}): Crowd {
  const { clock, random, viewers, act } = options;
  let stopWaiting = () => {};

  const getGiftsUpTo = (maxCoins: number): readonly RoomGift[] =>
    ROOM_GIFTS.filter(({ coins }) => coins <= maxCoins);

  function chooseCommand(pace: Pace): RoomCommand {
    const weights = Object.entries(pace.weights) as [CrowdAction, number][];
    let remaining = random.next() * weights.reduce((sum, [, weight]) => sum + weight, 0);
    const [kind] = weights.find(([, weight]) => (remaining -= weight) < 0) ?? ['like'];
    switch (kind) {
      case 'gift': {
        // Choose the cheaper one of two random gifts. Real viewers send cheap gifts much more often, too.
        const a = random.pick(getGiftsUpTo(pace.maxCoins));
        const b = random.pick(getGiftsUpTo(pace.maxCoins));
        const gift = a.coins < b.coins ? a : b;
        return { do: 'gift', gift: gift.id, count: gift.coins <= 10 ? random.integer(1, 9) : 1 };
      }
      case 'viewers': {
        // The number of viewers changes at random. If it is very low or very high, it tends back to the
        // middle.
        const currentViewers = viewers();
        const drift = currentViewers < 80 ? 4 : currentViewers > 900 ? -9 : 0;
        return { do: 'viewers', count: Math.max(1, currentViewers + drift + random.integer(-7, 8)) };
      }
      case 'like':
        return { do: 'like', count: random.integer(1, 15) };
      default:
        return { do: kind };
    }
  }

  return {
    setMood(mood) {
      stopWaiting();
      if (mood === 'quiet') return;
      const pace = PACES[mood];
      const scheduleNext = () => {
        stopWaiting = clock.after(pace.meanIntervalMs * (0.3 + 1.4 * random.next()), () => {
          act(chooseCommand(pace));
          scheduleNext();
        });
      };
      scheduleNext();
    },
    stop: () => stopWaiting(),
  };
}
