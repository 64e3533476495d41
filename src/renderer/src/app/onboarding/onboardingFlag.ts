import { writeStoredText } from '../../data/storedText.ts';

type Flag = 'zl-welcome-done' | 'zl-onb-checklist-hidden';

/** Where nothing can be stored it counts as set: what has been closed would come back at each start. */
export function readOnboardingFlag(flag: Flag): boolean {
  try {
    return localStorage.getItem(flag) === '1';
  } catch {
    return true;
  }
}

export const setOnboardingFlag = (flag: Flag) => writeStoredText(flag, '1');
