import { writeStoredText } from '../../data/storedText.ts';

type Flag = 'zl-welcome-done' | 'zl-onb-checklist-hidden';

/**
 * Returns whether the flag is set. If local storage can't be read, returns true: otherwise, what the streamer
 * has closed would return at each start.
 */
export function readOnboardingFlag(flag: Flag): boolean {
  try {
    return localStorage.getItem(flag) === '1';
  } catch {
    return true;
  }
}

export const setOnboardingFlag = (flag: Flag) => writeStoredText(flag, '1');
