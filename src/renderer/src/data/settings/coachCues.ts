import { createStore, useStore } from '../createStore.ts';
import { readStored, writeStored } from '../storedText.ts';

const KEY = 'zl-coach-cues';

/** As it stands now: Studio and the launcher share the switch. */
export const areCoachCuesOn = () => readStored(KEY) !== 'off';

const enabled = createStore(areCoachCuesOn());

/** Whether the coach may speak up during a stream. */
export const useCoachCues = () => useStore(enabled);

export function setCoachCues(on: boolean) {
  writeStored(KEY, on ? 'on' : 'off');
  enabled.set(on);
  window.api?.setCoachCues(on);
}
