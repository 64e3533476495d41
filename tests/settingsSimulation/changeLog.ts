import type { SettingKey } from '../../src/shared/records/launcher.ts';
import type { Value } from './settings.ts';

/** A setting that a streamer has changed, or a game on the streamer's behalf. */
export interface Change {
  owner: string;
  setting: string;
  key: SettingKey;
  /** The value that the page showed, and the one that was saved. They differ if the page was outdated. */
  previousValues: readonly Value[];
  value: Value;
  computer: string;
}

interface LoggedChange extends Change {
  /** Whether the change is on the computer's disk. */
  isSaved: boolean;
  /** Whether the change may be lost, because the launcher was killed before it saved the change. */
  mayBeLost: boolean;
}

/** All changes of the simulated streamers. They determine which values are right in the end. */
export interface ChangeLog {
  /** Returns a new value that no setting has had so far. */
  createValue(): number;
  add(change: Change): void;
  /** Marks the changes that the saved text of a document contains. */
  markSaved(computer: string, key: SettingKey, text: string): void;
  markKilled(computer: string): void;
  findOwner(value: Value): string | null;
  /** Returns what is wrong if a setting has this value, or null if the value is right. */
  findError(account: string, setting: string, value: Value): string | null;
}

export function createChangeLog(): ChangeLog {
  const changes: LoggedChange[] = [];
  let lastValue = 100_000;

  const markAsSaved = (change: LoggedChange) => {
    if (change.isSaved) return;
    change.isSaved = true;
    // The changes that this one was based on must have been saved, too.
    for (const earlier of changes) {
      const isEarlierChange = earlier.computer === change.computer && earlier.setting === change.setting;
      if (isEarlierChange && earlier.value !== undefined && change.previousValues.includes(earlier.value))
        markAsSaved(earlier);
    }
  };

  return {
    createValue: () => (lastValue += 1),
    add: (change) => void changes.push({ ...change, isSaved: false, mayBeLost: false }),
    markSaved(computer, key, text) {
      for (const change of changes) {
        if (change.computer !== computer || change.key !== key || change.isSaved) continue;
        const { value, previousValues } = change;
        const isInFile =
          value === undefined
            ? !previousValues.some((previousValue) => text.includes(String(previousValue)))
            : text.includes(String(value));
        if (isInFile) markAsSaved(change);
      }
    },
    markKilled(computer) {
      for (const change of changes)
        if (change.computer === computer && !change.isSaved) change.mayBeLost = true;
    },
    findOwner: (value) => changes.find((change) => change.value === value)?.owner ?? null,
    findError(account, setting, value) {
      const ownChanges = changes.filter((change) => change.owner === account && change.setting === setting);
      const keptChanges = ownChanges.filter((change) => !change.mayBeLost);
      if (value === undefined) {
        const isRight = keptChanges.length === 0 || ownChanges.some((change) => change.value === undefined);
        return isRight ? null : 'is gone';
      }
      const sourceChange = changes.find((change) => change.setting === setting && change.value === value);
      if (!sourceChange) return `is ${value}, which nobody has set`;
      if (sourceChange.owner !== account) return `${value} is of ${sourceChange.owner}`;
      const laterChanges = keptChanges.filter((change) => change.previousValues.includes(value));
      // Whether a later change removed the value. If an upload got no reply and another computer removed the
      // value, launchers can't know whether the upload had ever arrived.
      const isRemoved = (outdatedValue: Value): boolean =>
        ownChanges.some(
          ({ previousValues, value: to }) =>
            previousValues.includes(outdatedValue) && (to === undefined || isRemoved(to)),
        );
      if (laterChanges.length === 0 || isRemoved(value)) return null;
      return `is ${value} again, though ${laterChanges.map((change) => change.value).join(', ')} took its place`;
    },
  };
}
