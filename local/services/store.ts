import { mkdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';

/** Named maps, held in memory and written to one JSON file in the data folder. */
export interface Store {
  /** Change it in place, then call `save`. */
  map<T>(name: string): Map<string, T>;
  save(): void;
  close(): void;
}

/** Changes that come together are written together. */
const SAVE_AFTER_MS = 50;

export function openStore(dataDir: string): Store {
  mkdirSync(dataDir, { recursive: true });
  const file = join(dataDir, 'services.json');
  const maps = new Map<string, Map<string, unknown>>(
    Object.entries(read(file)).map(([name, entries]) => [name, new Map(Object.entries(entries))]),
  );
  let timer: NodeJS.Timeout | undefined;
  let isClosed = false;

  const write = () => {
    clearTimeout(timer);
    timer = undefined;
    const content = Object.fromEntries([...maps].map(([name, map]) => [name, Object.fromEntries(map)]));
    // Passwords are hashed, but the key that signs the tokens is in here as well.
    try {
      writeFileSync(`${file}.tmp`, JSON.stringify(content), { mode: 0o600 });
      renameSync(`${file}.tmp`, file);
    } catch (error) {
      // As on a full disk. The world plays on, and the next change tries again.
      console.error(`The practice world could not be saved: ${(error as Error).message}`);
    }
  };

  return {
    map<T>(name: string) {
      let map = maps.get(name);
      if (!map) maps.set(name, (map = new Map()));
      return map as Map<string, T>;
    },
    save() {
      // A request that outlives its server has nowhere left to write to.
      if (!isClosed) timer ??= setTimeout(write, SAVE_AFTER_MS);
    },
    close() {
      if (timer) write();
      isClosed = true;
    },
  };
}

function read(file: string): Record<string, Record<string, unknown>> {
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
