import type { SettingKey } from '../../src/shared/records/launcher.ts';
import type { SettingValue } from './settings.ts';

/** A change of a setting by a streamer, or by a game that the streamer plays. */
export interface SettingChange {
  account: string;
  settingName: string;
  documentKey: SettingKey;
  /** The value that the page showed, and the one that was saved. They differ if the page was outdated. */
  previousValues: readonly SettingValue[];
  value: SettingValue;
  computerName: string;
}

interface LoggedChange extends SettingChange {
  /** Whether the change is on the computer's disk. */
  isSaved: boolean;
  /** Whether the change may be lost, because the launcher was killed before it saved the change. */
  mayBeLost: boolean;
}

/** All changes of the simulated streamers. They determine which values are right in the end. */
export interface SettingChangeChecker {
  /**
   * Returns the value for the next change: a number that no setting has had yet. A simulation may replace
   * this function by one that repeats numbers.
   */
  createNewValue(): number;
  addChange(change: SettingChange): void;
  /** Marks the changes that are in this settings file as saved. `fileText` is the file's content. */
  markChangesInFileAsSaved(computerName: string, documentKey: SettingKey, fileText: string): void;
  markUnsavedChangesAsLost(computerName: string): void;
  findAccountThatSet(value: SettingValue): string | null;
  /** Returns what is wrong if a setting has this value, or null if the value is right. */
  findValueError(account: string, settingName: string, value: SettingValue): string | null;
}

export function createSettingChangeChecker(): SettingChangeChecker {
  const changes: LoggedChange[] = [];
  let lastValue = 100_000;

  const markWithEarlierChangesAsSaved = (change: LoggedChange) => {
    if (change.isSaved) return;
    change.isSaved = true;
    // This change was made on top of earlier ones, so those are saved, too.
    for (const otherChange of changes) {
      const isEarlierChange =
        otherChange.computerName === change.computerName && otherChange.settingName === change.settingName;
      if (
        isEarlierChange &&
        otherChange.value !== undefined &&
        change.previousValues.includes(otherChange.value)
      )
        markWithEarlierChangesAsSaved(otherChange);
    }
  };

  return {
    createNewValue: () => (lastValue += 1),
    addChange: (change) => void changes.push({ ...change, isSaved: false, mayBeLost: false }),
    markChangesInFileAsSaved(computerName, documentKey, fileText) {
      for (const change of changes) {
        if (change.computerName !== computerName || change.documentKey !== documentKey || change.isSaved)
          continue;
        const { value, previousValues } = change;
        const isInFile =
          value === undefined
            ? !previousValues.some((previousValue) => fileText.includes(String(previousValue)))
            : fileText.includes(String(value));
        if (isInFile) markWithEarlierChangesAsSaved(change);
      }
    },
    markUnsavedChangesAsLost(computerName) {
      for (const change of changes)
        if (change.computerName === computerName && !change.isSaved) change.mayBeLost = true;
    },
    findAccountThatSet: (value) => changes.find((change) => change.value === value)?.account ?? null,
    findValueError(account, settingName, value) {
      const accountChanges = changes.filter(
        (change) => change.account === account && change.settingName === settingName,
      );
      const certainChanges = accountChanges.filter((change) => !change.mayBeLost);
      if (value === undefined) {
        const isRight =
          certainChanges.length === 0 || accountChanges.some((change) => change.value === undefined);
        return isRight ? null : 'is gone';
      }
      const sourceChange = changes.find(
        (change) => change.settingName === settingName && change.value === value,
      );
      if (!sourceChange) return `is ${value}, which nobody has set`;
      if (sourceChange.account !== account) return `${value} is of ${sourceChange.account}`;
      const laterChanges = certainChanges.filter((change) => change.previousValues.includes(value));
      // Whether a later change removed this value or one that replaced it. A removed value may come back: if
      // its upload got no reply, no launcher knows whether it arrived.
      const isRemoved = (outdatedValue: SettingValue): boolean =>
        accountChanges.some(
          ({ previousValues, value: to }) =>
            previousValues.includes(outdatedValue) && (to === undefined || isRemoved(to)),
        );
      if (laterChanges.length === 0 || isRemoved(value)) return null;
      return `is ${value} again, though ${laterChanges.map((change) => change.value).join(', ')} took its place`;
    },
  };
}
