import { createStore, useStore } from '../createStore.ts';
import { readStoredIds, writeStoredText } from '../storedText.ts';

const DONE_LESSONS_KEY = 'zl-learn-done';

const readDoneLessonIds = (): ReadonlySet<string> => new Set(readStoredIds(DONE_LESSONS_KEY));
const doneLessonIds = createStore(readDoneLessonIds());

/** The ids of the lessons that were finished on this computer. */
export const useLearnDone = () => useStore(doneLessonIds);

export function setLessonDone(lessonId: string, isDone: boolean) {
  const lessonIds = new Set(readDoneLessonIds());
  if (isDone) lessonIds.add(lessonId);
  else lessonIds.delete(lessonId);
  writeStoredText(DONE_LESSONS_KEY, JSON.stringify([...lessonIds]));
  doneLessonIds.set(readDoneLessonIds());
}
