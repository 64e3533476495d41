import { closeSync, fsyncSync, openSync, readFileSync, renameSync, writeFileSync } from 'node:fs';
import { type Fields, isRecord } from '../../shared/fields.ts';
import { type Clock, systemClock } from '../clock.ts';

/** One settings file: a JSON object with an entry for each game, read and written whole. */
export interface SettingsFile {
  /** Empty while there is no readable file. */
  read(): Fields;
  /** Answers whether the new content has been stored. */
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

/**
 * New content goes into a file beside the old one and takes its place once the disk has it for certain: at no
 * moment can a power cut cost both. Until then, and while Windows keeps the old one locked, the new file counts.
 */
export function settingsFile(path: string, clock: Clock = systemClock): SettingsFile {
  const fresh = `${path}.new`;
  let flushedAt = -Infinity;
  let isWaiting = false;

  const settle = () => {
    flushedAt = clock.now();
    try {
      renameSync(fresh, path);
    } catch {
      // A virus scanner or a backup has one of the two open. The next save tries again.
    }
  };

  const settleLater = () => {
    if (isWaiting) return;
    isWaiting = true;
    clock.after(FLUSH_GAP_MS, () => {
      isWaiting = false;
      try {
        const file = openSync(fresh, 'r+');
        fsyncSync(file);
        closeSync(file);
        settle();
      } catch {
        // It has taken its place meanwhile, or stays where it is.
      }
    });
  };

  const save = (content: Fields, isOldUnread: boolean) => {
    try {
      const flush = clock.now() - flushedAt > FLUSH_GAP_MS;
      writeFileSync(fresh, JSON.stringify(content, null, 2), { flush });
      // The new content was made without what is in there; a person may still save it.
      if (isOldUnread) renameSync(path, `${path}.damaged-${clock.now()}`);
      if (flush) settle();
      else settleLater();
      return true;
    } catch {
      return false;
    }
  };

  const current = () => load(fresh) ?? load(path);

  return {
    read: () => current() ?? {},
    write: (content) => save(content, current() === null),
    change(id, value) {
      const old = current();
      const { [id]: _replaced, ...others } = old ?? {};
      const content = value === undefined ? others : { ...others, [id]: value };
      return { content, isSaved: save(content, old === null) };
    },
  };
}
