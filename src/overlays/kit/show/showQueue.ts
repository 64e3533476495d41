/** Longer than this, and a viewer sees a gift's show after having stopped watching for it. */
const WAIT_MS = 45_000;

export interface ShowQueueOptions<T> {
  /** Off: what arrives during a show is dropped */
  queue: boolean;
  /** How long one show takes, from its start to the next, ms */
  cycleMs: number;
  /** Starts a show. `follows` means that it comes straight after another: nobody has left the screen */
  play: (trigger: T, follows: boolean) => void;
  /** The last show has ended and nobody waits */
  rest: () => void;
}

export interface ShowQueue<T> {
  /** Plays a trigger now, lets it wait, or drops it and answers false */
  request(trigger: T): boolean;
  /** The page calls it when a result has been up long enough */
  finished(): void;
  busy(): boolean;
  waiting(): readonly T[];
}

/** One show at a time, in the order of the gifts. The queue holds about 45 seconds of shows, but 2 to 8 of them. */
export const showQueue = <T>({ queue, cycleMs, play, rest }: ShowQueueOptions<T>): ShowQueue<T> => {
  const most = Math.max(2, Math.min(8, Math.round(WAIT_MS / cycleMs)));
  const waiting: T[] = [];
  let busy = false;

  return {
    request(trigger) {
      if (!busy) {
        busy = true;
        play(trigger, false);
      } else if (queue && waiting.length < most) {
        waiting.push(trigger);
      } else {
        return false;
      }
      return true;
    },
    finished() {
      const next = waiting.shift();
      if (next !== undefined) {
        play(next, true);
        return;
      }
      busy = false;
      rest();
    },
    busy: () => busy,
    waiting: () => waiting,
  };
};
