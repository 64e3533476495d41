/** Time as a parameter, so that tests drive minutes in a millisecond. */
export interface Clock {
  now(): number;
  /** Runs once after the wait; the answer stops it. A wait never keeps the process alive. */
  after(ms: number, run: () => void): () => void;
}

export const systemClock: Clock = {
  now: Date.now,
  after(ms, run) {
    const timer = setTimeout(run, ms);
    timer.unref();
    return () => clearTimeout(timer);
  },
};
