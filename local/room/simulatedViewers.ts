import type { Clock } from '../../src/main/clock.ts';
import type { Random } from './random.ts';
import type { ViewerActivity, RoomCommand } from './roomEvents.ts';
import { ROOM_GIFTS, type RoomGift } from './roomGifts.ts';

type ViewerAction = RoomCommand['do'] & ('gift' | 'like' | 'follow' | 'chat' | 'viewers');

interface ActivityLevel {
  /** The average time between two actions of the viewers, in ms. */
  meanIntervalMs: number;
  /** How often viewers do each action, relative to the others. */
  weights: Record<ViewerAction, number>;
  /** The price of the most expensive gift that viewers send. */
  maxCoins: number;
}

const ACTIVITY_LEVELS: Record<Exclude<ViewerActivity, 'quiet'>, ActivityLevel> = {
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

export interface SimulatedViewers {
  setActivity(mood: ViewerActivity): void;
  stop(): void;
}

/** Simulates viewers who send gifts, likes, follows and chat messages by themselves. */
export function createSimulatedViewers(options: {
  clock: Clock;
  random: Random;
  getViewerCount: () => number;
  runCommand: (command: RoomCommand) => void;
}): SimulatedViewers {
  const { clock, random, getViewerCount, runCommand } = options;
  let cancelNextCommand = () => {};

  const getGiftsUpToPrice = (maxCoins: number): readonly RoomGift[] =>
    ROOM_GIFTS.filter(({ coins }) => coins <= maxCoins);

  function chooseCommand(activityLevel: ActivityLevel): RoomCommand {
    const weights = Object.entries(activityLevel.weights) as [ViewerAction, number][];
    let remainingWeight = random.next() * weights.reduce((sum, [, weight]) => sum + weight, 0);
    const [kind] = weights.find(([, weight]) => (remainingWeight -= weight) < 0) ?? ['like'];
    switch (kind) {
      case 'gift': {
        // Choose the cheaper one of two random gifts, because real viewers send cheap gifts much more often.
        const firstGift = random.pick(getGiftsUpToPrice(activityLevel.maxCoins));
        const secondGift = random.pick(getGiftsUpToPrice(activityLevel.maxCoins));
        const gift = firstGift.coins < secondGift.coins ? firstGift : secondGift;
        return { do: 'gift', gift: gift.id, count: gift.coins <= 10 ? random.integer(1, 9) : 1 };
      }
      case 'viewers': {
        // The number of viewers changes at random. A very low number tends to rise, and a very high one to
        // fall.
        const currentViewers = getViewerCount();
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
    setActivity(mood) {
      cancelNextCommand();
      if (mood === 'quiet') return;
      const activityLevel = ACTIVITY_LEVELS[mood];
      const scheduleNext = () => {
        cancelNextCommand = clock.after(activityLevel.meanIntervalMs * (0.3 + 1.4 * random.next()), () => {
          runCommand(chooseCommand(activityLevel));
          scheduleNext();
        });
      };
      scheduleNext();
    },
    stop: () => cancelNextCommand(),
  };
}
