/** Time as a parameter, so that tests drive minutes in a millisecond. */
export interface Clock {
  now(): number;
  /** Runs once after the wait; the answer stops it. A wait never keeps the process alive. */
  after(ms: number, run: () => void): () => void;
}

/**
 * The computer's time, except that it never goes back: after somebody has set the clock by an hour, whatever counts
 * seconds would wait for an hour.
 */
export function createSteadyTime(read: () => number): () => number {
  let ahead = 0;
  let last = -Infinity;
  return () => {
    const time = read();
    ahead = Math.max(ahead, last - time);
    last = time + ahead;
    return last;
  };
}

/** What is to wait for longer would run at once: a server may ask for any pause. */
const LONGEST_WAIT_MS = 2 ** 31 - 1;

export const systemClock: Clock = {
  now: createSteadyTime(() => Date.now()),
  after(ms, run) {
    const timer = setTimeout(run, Math.min(ms, LONGEST_WAIT_MS));
    timer.unref();
    return () => clearTimeout(timer);
  },
};

/** Runs again and again until the answer is called. */
export function every(ms: number, run: () => void, clock: Clock): () => void {
  let stop = () => {};
  const wait = () => {
    stop = clock.after(ms, () => {
      wait();
      run();
    });
  };
  wait();
  return () => stop();
}

/** The promise's outcome, or `late` when that takes too long. */
export async function within<T, L>(ms: number, promise: Promise<T>, late: L, clock: Clock): Promise<T | L> {
  let stopWaiting = () => {};
  const patience = new Promise<L>((resolve) => {
    stopWaiting = clock.after(ms, () => resolve(late));
  });
  try {
    return await Promise.race([promise, patience]);
  } finally {
    stopWaiting();
  }
}
