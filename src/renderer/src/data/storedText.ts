/** Reads from local storage. Returns null if the key isn't there or local storage can't be used. */
export function readStoredText(key: string): string | null {
  try {
    return localStorage.getItem(key);
  } catch {
    return null;
  }
}

/** Writes to local storage. Null removes the key. */
export function writeStoredText(key: string, text: string | null): void {
  try {
    if (text === null) localStorage.removeItem(key);
    else localStorage.setItem(key, text);
  } catch {
    // Local storage is full or can't be used. The page goes on with its state, which is lost when it closes.
  }
}

/** Reads a stored JSON array and returns the strings in it. Returns [] if the array is missing or damaged. */
export function readStoredIds(key: string): string[] {
  try {
    const ids: unknown = JSON.parse(readStoredText(key) ?? '[]');
    return Array.isArray(ids) ? ids.filter((id) => typeof id === 'string') : [];
  } catch {
    return [];
  }
}
