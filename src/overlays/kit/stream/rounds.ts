export interface Rounds<E> {
  /** `idle` until something scores, `live` while it counts, `over` while the result is up */
  phase(): 'idle' | 'live' | 'over';
  /** How many have been decided */
  count(): number;
  /** A test gift or a demo took part: the round plays out, and fires nothing */
  isTest(): boolean;
  /** Takes an event that scores: true when it counts now, false when it waits for the next round */
  take(event: E): boolean;
  /** Time is up. False unless a round is live, so that nothing is decided twice */
  decide(): boolean;
  /** The result goes. Answers what came meanwhile, in its order: take each again, and the next round has begun */
  clear(): readonly E[];
  /** For the page that takes this one's place */
  tell(): ToldRounds<E>;
  goOn(told: ToldRounds<E>): void;
}

export interface ToldRounds<E> {
  phase: 'idle' | 'live' | 'over';
  count: number;
  isTest: boolean;
  waiting: E[];
}

/** A game of rounds in which no gift is lost: what comes while a result is up opens the next round. */
export const rounds = <E extends { test?: boolean }>(): Rounds<E> => {
  let phase: ToldRounds<E>['phase'] = 'idle';
  let count = 0;
  let isTest = false;
  let waiting: E[] = [];

  return {
    phase: () => phase,
    count: () => count,
    isTest: () => isTest,
    take(event) {
      if (phase === 'over') {
        waiting.push(event);
        return false;
      }
      phase = 'live';
      isTest ||= Boolean(event.test);
      return true;
    },
    decide() {
      if (phase !== 'live') return false;
      phase = 'over';
      count++;
      return true;
    },
    clear() {
      const next = waiting;
      waiting = [];
      phase = 'idle';
      isTest = false;
      return next;
    },
    tell: () => ({ phase, count, isTest, waiting }),
    goOn(told) {
      ({ phase, count, isTest, waiting } = told);
    },
  };
};
