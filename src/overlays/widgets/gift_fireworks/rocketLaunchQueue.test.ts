import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { gift } from '../../../../tests/overlays/gifts.ts';
import { createRocketLaunchQueue } from './rocketLaunchQueue.ts';
import { distributeGiftsAmongRockets } from './rocketGifts.ts';

beforeEach(() => {
  vi.useFakeTimers();
});
afterEach(() => {
  vi.useRealTimers();
});

test.each([1, 6, 20])(
  'in a rush of gifts, at most %i rockets fly at once, and every gift bursts in the end',
  (maxFlying) => {
    const launchTimes: number[] = [];
    let flyingCount = 0;
    let mostFlying = 0;
    let burstWorth = 0;
    const launchPad = createRocketLaunchQueue({
      maxFlying,
      getFlyingCount: () => flyingCount,
      launch(gift) {
        launchTimes.push(performance.now());
        mostFlying = Math.max(mostFlying, ++flyingCount);
        setTimeout(() => {
          flyingCount--;
          burstWorth += gift.worth;
          launchPad.scheduleNextLaunch();
        }, 1300);
      },
    });
    for (let i = 0; i < 600; i++) {
      for (const rocketGift of distributeGiftsAmongRockets(
        gift({ sender: `viewer${i % 40}`, coins: 5 }),
        1 + (i % 3),
      ))
        launchPad.add(rocketGift);
      vi.advanceTimersByTime(33);
    }
    vi.advanceTimersByTime(60_000);
    expect(mostFlying).toBe(Math.min(maxFlying, 11));
    expect(
      Math.min(...launchTimes.slice(1).map((time, i) => time - (launchTimes[i] ?? 0))),
    ).toBeGreaterThanOrEqual(120);
    expect([flyingCount, burstWorth]).toEqual([0, 6000]);
  },
);
