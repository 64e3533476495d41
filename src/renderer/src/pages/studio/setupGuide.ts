import { createStore, useStore } from '../../data/createStore.ts';
import { readStoredText, writeStoredText } from '../../data/storedText.ts';

const DISMISSED_KEY = 'zl-studio-guide-done';

/** Whether the setup guide is shown above the scene. At first it is, until the streamer closes it. */
const isSetupGuideOpen = createStore(readStoredText(DISMISSED_KEY) !== '1');

export const useIsGuideOpen = () => useStore(isSetupGuideOpen);

export function dismissGuide() {
  writeStoredText(DISMISSED_KEY, '1');
  isSetupGuideOpen.set(false);
}

export const toggleGuide = () => (isSetupGuideOpen.get() ? dismissGuide() : isSetupGuideOpen.set(true));
