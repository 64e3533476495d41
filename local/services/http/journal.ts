import { isDeepStrictEqual } from 'node:util';

/** What the launcher asked and sent, so that a test can look at it or wait for it. */
export interface Entry {
  /** "POST /api/live/heartbeat" or "/web-live live:connect". */
  name: string;
  body: unknown;
  at: number;
}

export interface Journal {
  write(name: string, body: unknown): void;
  entries(name: string): Entry[];
  /** Resolves with the first entry whose body has these fields, also one that is there already. */
  until(name: string, fields?: Record<string, unknown>): Promise<Entry>;
}

const KEPT = 2000;

export function createJournal(): Journal {
  const entries: Entry[] = [];
  const waiting = new Set<(entry: Entry) => void>();
  return {
    write(name, body) {
      const entry = { name, body, at: Date.now() };
      entries.push(entry);
      if (entries.length > KEPT) entries.shift();
      for (const look of waiting) look(entry);
    },
    entries: (name) => entries.filter((entry) => entry.name === name),
    until(name, fields = {}) {
      const fits = (entry: Entry) => entry.name === name && has(entry.body, fields);
      const there = entries.find(fits);
      if (there) return Promise.resolve(there);
      return new Promise((resolve) => {
        const look = (entry: Entry) => {
          if (!fits(entry)) return;
          waiting.delete(look);
          resolve(entry);
        };
        waiting.add(look);
      });
    },
  };
}

function has(body: unknown, fields: Record<string, unknown>): boolean {
  const given = (typeof body === 'object' && body !== null ? body : {}) as Record<string, unknown>;
  return Object.entries(fields).every(([name, value]) => isDeepStrictEqual(given[name], value));
}
