import { renameSync, rmSync } from 'node:fs';

/**
 * Puts a finished file in the place of the old one. Windows refuses that while a running game has the old one
 * open, but lets it be moved aside. What can't be removed there yet keeps its name with `.old-` and the time.
 */
export function replaceFile(fresh: string, path: string, now: () => number = Date.now): void {
  const aside = `${path}.old-${now()}`;
  try {
    renameSync(fresh, path);
    return;
  } catch (error) {
    try {
      renameSync(path, aside);
    } catch {
      throw error;
    }
  }
  try {
    renameSync(fresh, path);
  } catch (error) {
    renameSync(aside, path);
    throw error;
  }
  try {
    rmSync(aside, { recursive: true, force: true });
  } catch {
    // Still open.
  }
}
