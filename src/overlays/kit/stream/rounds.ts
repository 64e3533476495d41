/** The rounds of a game. `E` is an event that scores, such as a bid. */
export interface Rounds<E> {
  /** `idle` until the first event of a round, `live` while events count, `over` while the result is shown. */
  phase(): 'idle' | 'live' | 'over';
  /** Returns how many rounds have ended. */
  finishedCount(): number;
  /**
   * Whether a test gift or a demo took part in this round. Then the game must run no action for the result.
   */
  isTest(): boolean;
  /** Returns true if the event counts in this round, and false if it was kept for the next one. */
  addOrKeepForNextRound(event: E): boolean;
  /** Ends the round. Returns false if none is live, so that a result is never drawn twice. */
  end(): boolean;
  /**
   * Prepares the next round, and returns the events that came while the result was shown. Pass each of them
   * to `addOrKeepForNextRound`: the first one starts the round.
   */
  prepareNextRound(): readonly E[];
  /** For `registerRestorableState`. */
  save(): SavedRounds<E>;
  restore(saved: SavedRounds<E>): void;
}

export interface SavedRounds<E> {
  phase: 'idle' | 'live' | 'over';
  count: number;
  isTest: boolean;
  /** The events for the next round. */
  waiting: E[];
}

/**
 * For a game in rounds. Gifts that come while a result is shown aren't lost: they count in the next round.
 */
export const createRounds = <E extends { test?: boolean }>(): Rounds<E> => {
  let phase: SavedRounds<E>['phase'] = 'idle';
  let finishedCount = 0;
  let isTest = false;
  let waitingEvents: E[] = [];

  return {
    phase: () => phase,
    finishedCount: () => finishedCount,
    isTest: () => isTest,
    addOrKeepForNextRound(event) {
      if (phase === 'over') {
        waitingEvents.push(event);
        return false;
      }
      phase = 'live';
      isTest ||= Boolean(event.test);
      return true;
    },
    end() {
      if (phase !== 'live') return false;
      phase = 'over';
      finishedCount++;
      return true;
    },
    prepareNextRound() {
      const eventsForNextRound = waitingEvents;
      waitingEvents = [];
      phase = 'idle';
      isTest = false;
      return eventsForNextRound;
    },
    save: () => ({ phase, count: finishedCount, isTest, waiting: waitingEvents }),
    restore(saved) {
      ({ phase, count: finishedCount, isTest, waiting: waitingEvents } = saved);
    },
  };
};
