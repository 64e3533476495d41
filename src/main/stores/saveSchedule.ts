import type { Clock } from '../clock.ts';

const GAP_MS = 1000;
/** After each failure twice as long. */
const RETRY_MS = 200;
const LONGEST_RETRY_MS = 30_000;
/** So many failures in a row are told to whoever waits. */
const PATIENCE = 3;

/** When a file is saved: one save at a time, at most once a second, and again until the disk takes it. */
export interface SaveSchedule {
  soon(): void;
  /** Saves at once. False when a few tries have failed; others follow by themselves. */
  now(): Promise<boolean>;
}

export function createSaveSchedule(
  save: () => Promise<void>,
  isSaved: () => boolean,
  clock: Clock,
  /** Hears of each refusal of a disk that keeps refusing, and null once it has taken everything. */
  tellTrouble: (error: unknown) => void,
): SaveSchedule {
  let waiting: ((isSaved: boolean) => void)[] = [];
  let stopTimer: (() => void) | null = null;
  let dueAt = Infinity;
  let isSaving = false;
  let endedAt = -Infinity;
  let failures = 0;

  const saveIn = (ms: number) => {
    stopTimer?.();
    dueAt = clock.now() + ms;
    stopTimer = clock.after(ms, () => void run());
  };

  const run = async () => {
    stopTimer = null;
    isSaving = true;
    const answers = waiting;
    waiting = [];
    try {
      await save();
      if (failures >= PATIENCE) tellTrouble(null);
      failures = 0;
      for (const answer of answers) answer(true);
    } catch (error) {
      failures += 1;
      if (failures >= PATIENCE) tellTrouble(error);
      if (failures < PATIENCE) waiting.unshift(...answers);
      else for (const answer of answers) answer(false);
    }
    isSaving = false;
    endedAt = clock.now();
    if (failures > 0) saveIn(Math.min(LONGEST_RETRY_MS, RETRY_MS * 2 ** (failures - 1)));
    else if (waiting.length > 0) saveIn(0);
    else if (!isSaved()) saveIn(GAP_MS);
  };

  return {
    soon() {
      const at = Math.max(clock.now(), endedAt + GAP_MS);
      // After many failures the next try may be far.
      if (!isSaving && (!stopTimer || at < dueAt)) saveIn(at - clock.now());
    },
    now: () =>
      new Promise((resolve) => {
        waiting.push(resolve);
        if (!isSaving) saveIn(0);
      }),
  };
}
