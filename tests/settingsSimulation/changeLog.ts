import type { SettingKey } from '../../src/shared/records/launcher.ts';
import type { Value } from './settings.ts';

/** Something that a streamer, or a game in a streamer's name, has set. */
export interface Change {
  by: string;
  setting: string;
  key: SettingKey;
  /** What was on the page, and what was in force. */
  over: readonly Value[];
  value: Value;
  computer: string;
}

interface Noted extends Change {
  /** Its computer's disk has it. */
  isSaved: boolean;
  /** It may be lost: the launcher was killed before it was saved. */
  isFree: boolean;
}

/** What each streamer did, and so what must hold in the end. */
export interface Diary {
  /** A value that nobody has had. */
  next(): number;
  note(change: Change): void;
  /** What the file of a document now holds. */
  noteSaved(computer: string, key: SettingKey, text: string): void;
  noteKilled(computer: string): void;
  whose(value: Value): string | null;
  /** What is wrong with it; null when this streamer may find it there. */
  judge(account: string, setting: string, value: Value): string | null;
}

export function createDiary(): Diary {
  const changes: Noted[] = [];
  let last = 100_000;

  const keep = (change: Noted) => {
    if (change.isSaved) return;
    change.isSaved = true;
    // Whatever it was made of was there as well.
    for (const earlier of changes) {
      const isBefore = earlier.computer === change.computer && earlier.setting === change.setting;
      if (isBefore && earlier.value !== undefined && change.over.includes(earlier.value)) keep(earlier);
    }
  };

  return {
    next: () => (last += 1),
    note: (change) => void changes.push({ ...change, isSaved: false, isFree: false }),
    noteSaved(computer, key, text) {
      for (const change of changes) {
        if (change.computer !== computer || change.key !== key || change.isSaved) continue;
        const { value, over } = change;
        const isThere =
          value === undefined
            ? !over.some((old) => text.includes(String(old)))
            : text.includes(String(value));
        if (isThere) keep(change);
      }
    },
    noteKilled(computer) {
      for (const change of changes) if (change.computer === computer && !change.isSaved) change.isFree = true;
    },
    whose: (value) => changes.find((change) => change.value === value)?.by ?? null,
    judge(account, setting, value) {
      const own = changes.filter((change) => change.by === account && change.setting === setting);
      const kept = own.filter((change) => !change.isFree);
      if (value === undefined) {
        const isRight = kept.length === 0 || own.some((change) => change.value === undefined);
        return isRight ? null : 'is gone';
      }
      const maker = changes.find((change) => change.setting === setting && change.value === value);
      if (!maker) return `is ${value}, which nobody has set`;
      if (maker.by !== account) return `${value} is of ${maker.by}`;
      const later = kept.filter((change) => change.over.includes(value));
      // Added here, sent without an answer and removed elsewhere: it can't be told from one that never arrived.
      const isRemoved = (from: Value): boolean =>
        own.some(({ over, value: to }) => over.includes(from) && (to === undefined || isRemoved(to)));
      if (later.length === 0 || isRemoved(value)) return null;
      return `is ${value} again, though ${later.map((change) => change.value).join(', ')} took its place`;
    },
  };
}
