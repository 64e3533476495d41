import { readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs';

type Content = Record<string, unknown>;

/** One settings file: a JSON object, read and written whole. */
export interface SettingsFile {
  /** Empty while there is no readable file. */
  read(): Content;
  /** Whether the new content has reached the disk; if not, the old file is as it was. */
  write(content: Content): boolean;
}

export const isRecord = (value: unknown): value is Content =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

/** The entry under an id that came from outside: `constructor` and its like are no entries. */
export const entryOf = (content: Content, id: string): unknown =>
  Object.hasOwn(content, id) ? content[id] : undefined;

export function settingsFile(path: string, now: () => number = Date.now): SettingsFile {
  const readText = () => {
    try {
      return readFileSync(path, 'utf8');
    } catch {
      return null;
    }
  };
  const parse = (text: string) => {
    try {
      const content: unknown = JSON.parse(text);
      return isRecord(content) ? content : null;
    } catch {
      return null;
    }
  };
  return {
    read() {
      const text = readText();
      return (text !== null && parse(text)) || {};
    },
    write(content) {
      const fresh = `${path}.new`;
      try {
        writeFileSync(fresh, JSON.stringify(content, null, 2));
        const old = readText();
        // A damaged file may still hold settings that a person can save.
        if (old !== null && !parse(old)) renameSync(path, `${path}.damaged-${now()}`);
        renameSync(fresh, path);
        return true;
      } catch {
        rmSync(fresh, { force: true });
        return false;
      }
    },
  };
}
