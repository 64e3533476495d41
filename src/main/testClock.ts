import type { Clock } from './clock.ts';

export interface TestClock extends Clock {
  /** Runs all that is due on the way, in its order. */
  skip(ms: number): void;
  /** The same, and lets what waits for promises go on in between. */
  pass(ms: number): Promise<void>;
}

export const settle = () => new Promise((resolve) => setImmediate(resolve));

/** A clock that stands still until a test moves it. */
export function createTestClock(): TestClock {
  let time = 0;
  const waits = new Set<{ at: number; run: () => void }>();

  const runNext = (until: number): boolean => {
    let next: { at: number; run: () => void } | undefined;
    for (const wait of waits) if (wait.at <= until && (!next || wait.at < next.at)) next = wait;
    time = next?.at ?? until;
    if (!next) return false;
    waits.delete(next);
    next.run();
    return true;
  };

  return {
    now: () => time,
    after(ms, run) {
      const wait = { at: time + ms, run };
      waits.add(wait);
      return () => waits.delete(wait);
    },
    skip(ms) {
      const until = time + ms;
      while (runNext(until));
    },
    async pass(ms) {
      const until = time + ms;
      while (runNext(until)) await settle();
      await settle();
    },
  };
}
