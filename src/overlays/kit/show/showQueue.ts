import { keepTotals } from '../page/handover.ts';
import type { GiftTriggerHit } from '../stream/giftTrigger.ts';
import { forgetFire } from '../stream/outcomes.ts';

/** Longer than this, and a viewer sees a gift's show after having stopped watching for it */
const WAIT_MS = 45_000;
/** After a cut, or on a computer too slow for its shows, more wait than found room at any one time. */
const LATE_MOST = 20;
/** One that is so much longer on its way than others comes after a cut, ms */
const LATE_MS = 3000;
/** Viewers have paid for what runs or waits: hidden, it stays for so long */
const HIDDEN_MS = 5 * 60_000;

type Trigger = Pick<GiftTriggerHit, 'gift' | 'hasRun' | 'isKept' | 'key'>;

export interface ShowQueueOptions<T> {
  /** Off: what arrives during a show is dropped */
  queue: boolean;
  /** About how long one show takes, ms: it says how many may wait */
  cycleMs: number;
  /** Exactly how long, from its start to that of the next, where that is something else */
  lastsMs?: number;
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

/**
 * One show at a time, in the order of the gifts. The queue holds about 45 seconds of shows, but 2 to 8 of them. A gift
 * finds room by the time at which it was given: a surface that hears of it late picks the same ones as all others.
 */
export const showQueue = <T extends Trigger>({
  queue,
  cycleMs,
  lastsMs = cycleMs,
  play,
  rest,
}: ShowQueueOptions<T>): ShowQueue<T> => {
  const most = queue ? Math.max(2, Math.min(8, Math.round(WAIT_MS / cycleMs))) : 0;
  let waiting: T[] = [];
  let busy = false;
  /** By the gifts' clock: the latest of them, and when all that found room are over, had each come in its time */
  let reckoned = { at: -Infinity, until: -Infinity };
  /** This page's clock less the gifts', as the quickest of them has shown it */
  let clocksApart = Infinity;

  keepTotals({
    hasEnd: () => true,
    waitsMs: HIDDEN_MS,
    tell: () => reckoned,
    goOn: (told) => void (reckoned = told),
  });

  const findsRoom = ({ gift: { at } }: T): boolean => {
    if (at === undefined) return !busy || waiting.length < most;
    const apart = performance.now() - at;
    const wasSetBack = at < reckoned.at;
    clocksApart = wasSetBack ? apart : Math.min(clocksApart, apart);
    const isAtRest = !busy && apart - clocksApart < LATE_MS;
    const until = wasSetBack || isAtRest ? at : Math.max(at, reckoned.until);
    // The one that runs then, and those that wait
    const ahead = Math.ceil((until - at) / lastsMs);
    const hasRoom = ahead === 0 || ahead <= most;
    reckoned = { at, until: hasRoom ? until + lastsMs : until };
    return hasRoom;
  };

  return {
    request(trigger) {
      if (!trigger.isKept && !findsRoom(trigger)) return false;
      if (!busy) {
        busy = true;
        play(trigger, false);
        return true;
      }
      const all = [...waiting, trigger];
      // What the game has run makes way for any that it has yet to run.
      const isLate = all.some(({ hasRun }) => !hasRun);
      for (const { key, hasRun } of all) if (isLate && hasRun) forgetFire(key);
      waiting = all.filter(({ hasRun }) => !isLate || !hasRun);
      if (waiting.length <= LATE_MOST) return true;
      waiting.pop();
      return false;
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
