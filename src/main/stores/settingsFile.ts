import { readFileSync, renameSync, writeFileSync } from 'node:fs';
import { type Fields, isRecord } from '../../shared/fields.ts';

/** One settings file: a JSON object with an entry for each game, read and written whole. */
export interface SettingsFile {
  /** Empty while there is no readable file. */
  read(): Fields;
  /** Answers whether the new content has reached the disk. */
  write(content: Fields): boolean;
  /** Replaces one entry of what the file holds now; without a value, removes it. */
  change(id: string, value?: unknown): { content: Fields; isSaved: boolean };
}

/** Null for a file that is there but can't be read or understood, undefined where there is none. */
function load(path: string): Fields | null | undefined {
  try {
    const content: unknown = JSON.parse(readFileSync(path, 'utf8'));
    return isRecord(content) ? content : null;
  } catch (error) {
    return (error as NodeJS.ErrnoException).code === 'ENOENT' ? undefined : null;
  }
}

/** A game may save with every step of a slider: the stream must not wait for the disk as often. */
const FLUSH_GAP_MS = 1000;

export function settingsFile(path: string, now: () => number = Date.now): SettingsFile {
  const fresh = `${path}.new`;
  let flushedAt = -Infinity;

  const save = (content: Fields, isOldUnread: boolean) => {
    try {
      const text = JSON.stringify(content, null, 2);
      // After a power cut there would else be an empty file under the right name.
      const flush = now() - flushedAt > FLUSH_GAP_MS;
      writeFileSync(fresh, text, { flush });
      if (flush) flushedAt = now();
      // The new content was made without what is in there; a person may still save it.
      if (isOldUnread) renameSync(path, `${path}.damaged-${now()}`);
      try {
        renameSync(fresh, path);
      } catch {
        // Windows refuses while a virus scanner or a backup has one of the two open.
        writeFileSync(path, text, { flush: true });
      }
      return true;
    } catch {
      return false;
    }
  };

  /** A computer that stopped while it saved may have left only the new file whole. */
  const orElse = (old: Fields | null | undefined) => old ?? load(fresh) ?? {};

  return {
    read: () => orElse(load(path)),
    write: (content) => save(content, load(path) === null),
    change(id, value) {
      const old = load(path);
      const { [id]: _replaced, ...others } = orElse(old);
      const content = value === undefined ? others : { ...others, [id]: value };
      return { content, isSaved: save(content, old === null) };
    },
  };
}
