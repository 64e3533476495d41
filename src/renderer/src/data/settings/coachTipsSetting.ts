import { createStore, useStore } from '../createStore.ts';
import { readStoredText, writeStoredText } from '../storedText.ts';

const STORAGE_KEY = 'zl-coach-cues';

/** Reads local storage each time, because the switch may have been changed in another window. */
export const areCoachTipsOn = () => readStoredText(STORAGE_KEY) !== 'off';

const coachTipsEnabled = createStore(areCoachTipsOn());

/** Whether the coach may show tips during a stream. */
export const useCoachTipsEnabled = () => useStore(coachTipsEnabled);

export function setCoachCues(areTipsOn: boolean) {
  writeStoredText(STORAGE_KEY, areTipsOn ? 'on' : 'off');
  coachTipsEnabled.set(areTipsOn);
  window.api?.setCoachCues(areTipsOn);
}
