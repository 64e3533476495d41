/**
 * The registered objects, in the order of the `passToNextPage` calls. It is the same on every page of a
 * widget.
 */
const passedObjects: object[] = [];

/**
 * Registers an object whose fields the page that replaces this one should get, for instance the counts of
 * open streaks. Otherwise a streak would be counted twice if the streamer changes a setting in the middle of
 * it. Returns the same object.
 */
export const passToNextPage = <T extends object>(object: T): T => {
  passedObjects.push(object);
  return object;
};

export const getPassedObjects = (): readonly object[] => passedObjects;

export const restorePassedObjects = (savedObjects: readonly object[]): void => {
  for (const [i, object] of passedObjects.entries()) Object.assign(object, savedObjects[i]);
};
