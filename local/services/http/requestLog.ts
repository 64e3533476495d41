import { isDeepStrictEqual } from 'node:util';

/** A request or socket event that the launcher has sent, logged for tests. */
export interface LoggedRequest {
  /** Such as "POST /api/live/heartbeat" or "/web-live live:connect". */
  name: string;
  body: unknown;
  at: number;
}

export interface RequestLog {
  add(name: string, body: unknown): void;
  entries(name: string): LoggedRequest[];
  /**
   * Resolves with the first entry of this name whose body has these fields. That may be an entry of the past.
   */
  waitFor(name: string, fields?: Record<string, unknown>): Promise<LoggedRequest>;
}

const MAX_ENTRIES = 2000;

export function createRequestLog(): RequestLog {
  const entries: LoggedRequest[] = [];
  const waitingChecks = new Set<(entry: LoggedRequest) => void>();
  return {
    add(name, body) {
      const entry = { name, body, at: Date.now() };
      entries.push(entry);
      if (entries.length > MAX_ENTRIES) entries.shift();
      for (const resolveIfMatching of waitingChecks) resolveIfMatching(entry);
    },
    entries: (name) => entries.filter((entry) => entry.name === name),
    waitFor(name, fields = {}) {
      const matches = (entry: LoggedRequest) => entry.name === name && hasFields(entry.body, fields);
      const existingEntry = entries.find(matches);
      if (existingEntry) return Promise.resolve(existingEntry);
      return new Promise((resolve) => {
        const checkEntry = (entry: LoggedRequest) => {
          if (!matches(entry)) return;
          waitingChecks.delete(checkEntry);
          resolve(entry);
        };
        waitingChecks.add(checkEntry);
      });
    },
  };
}

function hasFields(body: unknown, fields: Record<string, unknown>): boolean {
  const bodyFields = (typeof body === 'object' && body !== null ? body : {}) as Record<string, unknown>;
  return Object.entries(fields).every(([name, value]) => isDeepStrictEqual(bodyFields[name], value));
}
