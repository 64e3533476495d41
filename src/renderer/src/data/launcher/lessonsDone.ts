import { createStore, useStore } from '../createStore.ts';
import { readStoredIds, writeStoredText } from '../storedText.ts';

const KEY = 'zl-learn-done';

const readLearnDone = (): ReadonlySet<string> => new Set(readStoredIds(KEY));
const lessonsDone = createStore(readLearnDone());

/** The ids of the lessons that were finished on this computer. */
export const useLearnDone = () => useStore(lessonsDone);

export function setLessonDone(id: string, isDone: boolean) {
  const ids = new Set(readLearnDone());
  if (isDone) ids.add(id);
  else ids.delete(id);
  writeStoredText(KEY, JSON.stringify([...ids]));
  lessonsDone.set(readLearnDone());
}
