import { renameSync, rmSync } from 'node:fs';
import { setTimeout as pause } from 'node:timers/promises';

const TRIES = 10;
const PAUSE_MS = 200;

/**
 * Puts a finished file in the place of the old one. Windows refuses that while a running game has the old one
 * open, but lets it be moved aside. What can't be removed there yet keeps its name with `.old-` and the time.
 */
export async function replaceFile(fresh: string, path: string): Promise<void> {
  for (let tried = 1; ; tried++) {
    try {
      return replaceNow(fresh, path);
    } catch (error) {
      if (tried === TRIES) throw error;
    }
    // A virus scanner looks at every file that has just been written, and holds it meanwhile.
    await pause(PAUSE_MS);
  }
}

function replaceNow(fresh: string, path: string) {
  const aside = `${path}.old-${Date.now()}`;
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
