import { mkdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';

/** Named maps in memory, saved to one JSON file in the data folder. */
export interface JsonFileStore {
  /** Returns the map of that name. Change the map, then call `save`. */
  getMap<T>(name: string): Map<string, T>;
  save(): void;
  close(): void;
}

/** How long to wait before saving, so that several changes are written at once. */
const SAVE_AFTER_MS = 50;

export function openJsonFileStore(dataDir: string): JsonFileStore {
  mkdirSync(dataDir, { recursive: true });
  const file = join(dataDir, 'services.json');
  const maps = new Map<string, Map<string, unknown>>(
    Object.entries(readMaps(file)).map(([name, entries]) => [name, new Map(Object.entries(entries))]),
  );
  let timer: NodeJS.Timeout | undefined;
  let isClosed = false;

  const write = () => {
    clearTimeout(timer);
    timer = undefined;
    const content = Object.fromEntries([...maps].map(([name, map]) => [name, Object.fromEntries(map)]));
    // Only the user may read this file: it contains the key that signs access tokens.
    try {
      writeFileSync(`${file}.tmp`, JSON.stringify(content), { mode: 0o600 });
      renameSync(`${file}.tmp`, file);
    } catch (error) {
      // Saving fails if the disk is full, for example. Continue without saving, and try again at the next
      // change.
      console.error(`The practice world could not be saved: ${(error as Error).message}`);
    }
  };

  return {
    getMap<T>(name: string) {
      let entries = maps.get(name);
      if (!entries) maps.set(name, (entries = new Map()));
      return entries as Map<string, T>;
    },
    save() {
      // A request may still be running after `close`.
      if (!isClosed) timer ??= setTimeout(write, SAVE_AFTER_MS);
    },
    close() {
      if (timer) write();
      isClosed = true;
    },
  };
}

function readMaps(file: string): Record<string, Record<string, unknown>> {
  let text: string;
  try {
    text = readFileSync(file, 'utf8');
  } catch {
    return {};
  }
  try {
    return JSON.parse(text) as Record<string, Record<string, unknown>>;
  } catch {
    renameSync(file, `${file}.broken-${Date.now()}`);
    return {};
  }
}
