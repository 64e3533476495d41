import { createStore, useStore } from '../createStore.ts';
import { readStoredIds, writeStoredText } from '../storedText.ts';

const KEY = 'zl-learn-done';

const readLearnDone = (): ReadonlySet<string> => new Set(readStoredIds(KEY));
const done = createStore(readLearnDone());

/** The ids of the lessons that somebody at this computer has finished. */
export const useLearnDone = () => useStore(done);

export function setLessonDone(id: string, isDone: boolean) {
  const ids = new Set(readLearnDone());
  if (isDone) ids.add(id);
  else ids.delete(id);
  writeStoredText(KEY, JSON.stringify([...ids]));
  done.set(readLearnDone());
}
