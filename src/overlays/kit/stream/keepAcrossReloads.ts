/**
 * The registered objects, in the order of the `keepAcrossReloads` calls. It is the same on every page of a
 * widget.
 */
const keptObjects: object[] = [];

/**
 * Registers an object whose fields the page that replaces this one should get, for instance the counts of
 * open streaks. Otherwise a streak would be counted twice if the streamer changes a setting in the middle of
 * it. Returns the same object.
 */
export const keepAcrossReloads = <T extends object>(object: T): T => {
  keptObjects.push(object);
  return object;
};

export const getKeptObjects = (): readonly object[] => keptObjects;

export const restoreKeptObjects = (savedObjects: readonly object[]): void => {
  for (const [i, object] of keptObjects.entries()) Object.assign(object, savedObjects[i]);
};
