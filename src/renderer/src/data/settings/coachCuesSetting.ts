import { createStore, useStore } from '../createStore.ts';
import { readStoredText, writeStoredText } from '../storedText.ts';

const STORAGE_KEY = 'zl-coach-cues';

/** Reads local storage each time, because the switch may have been changed in another window. */
export const areCoachCuesOn = () => readStoredText(STORAGE_KEY) !== 'off';

const coachCuesSwitch = createStore(areCoachCuesOn());

/** Whether the coach may show tips during a stream. */
export const useAreCoachCuesOn = () => useStore(coachCuesSwitch);

export function setCoachCues(isOn: boolean) {
  writeStoredText(STORAGE_KEY, isOn ? 'on' : 'off');
  coachCuesSwitch.set(isOn);
  window.api?.setCoachCues(isOn);
}
