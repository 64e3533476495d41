export interface ShowTimers {
  /** Runs a step of the show after `ms` */
  later(ms: number, step: () => void): void;
  /** Cancels every step still to come, so that none lands in the next show */
  clear(): void;
}

export const showTimers = (): ShowTimers => {
  const pending = new Set<number>();
  return {
    later(ms, step) {
      const timer = window.setTimeout(
        () => {
          pending.delete(timer);
          step();
        },
        Math.max(0, Math.round(ms)),
      );
      pending.add(timer);
    },
    clear() {
      for (const timer of pending) clearTimeout(timer);
      pending.clear();
    },
  };
};
