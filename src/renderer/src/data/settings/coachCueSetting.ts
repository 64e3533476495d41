import { createStore, useStore } from '../createStore.ts';
import { readStoredText, writeStoredText } from '../storedText.ts';

const KEY = 'zl-coach-cues';

/** As it stands now: Studio and the launcher share the switch. */
export const areCoachCuesOn = () => readStoredText(KEY) !== 'off';

const enabled = createStore(areCoachCuesOn());

/** Whether the coach may speak up during a stream. */
export const useAreCoachCuesOn = () => useStore(enabled);

export function setCoachCues(on: boolean) {
  writeStoredText(KEY, on ? 'on' : 'off');
  enabled.set(on);
  window.api?.setCoachCues(on);
}
