const removedIds = new Set<string>();

/**
 * Call this when the streamer has removed an entry from a list, such as a reported message. `useStableRows` then
 * hides its row at once. The rows of entries that others have removed stay until the pointer leaves the page.
 */
export const recordOwnRemoval = (id: string): void => void removedIds.add(id);
export const isOwnRemoval = (id: string): boolean => removedIds.has(id);
