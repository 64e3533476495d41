/** Local storage that never throws: full or closed, it forgets with the page. */
export function readStoredText(key: string): string | null {
  try {
    return localStorage.getItem(key);
  } catch {
    return null;
  }
}

/** Null removes it. */
export function writeStoredText(key: string, text: string | null): void {
  try {
    if (text === null) localStorage.removeItem(key);
    else localStorage.setItem(key, text);
  } catch {
    // What the page holds stays true until it closes.
  }
}

/** The texts of a stored list; none of one that can't be read. */
export function readStoredIds(key: string): string[] {
  try {
    const ids: unknown = JSON.parse(readStoredText(key) ?? '[]');
    return Array.isArray(ids) ? ids.filter((id) => typeof id === 'string') : [];
  } catch {
    return [];
  }
}
