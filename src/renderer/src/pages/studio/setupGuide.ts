import { createStore, useStore } from '../../data/createStore.ts';
import { readStoredText, writeStoredText } from '../../data/storedText.ts';

const DISMISSED_KEY = 'zl-studio-guide-done';

/** Whether the setup guide is shown above the scene. At first it is, until the streamer closes it. */
const isOpen = createStore(readStoredText(DISMISSED_KEY) !== '1');

export const useIsGuideOpen = () => useStore(isOpen);

export function dismissGuide() {
  writeStoredText(DISMISSED_KEY, '1');
  isOpen.set(false);
}

export const toggleGuide = () => (isOpen.get() ? dismissGuide() : isOpen.set(true));
