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
  listRequests(name: string): LoggedRequest[];
  /**
   * Resolves with the first request of this name whose body has these fields. If it is already in the log,
   * the promise resolves at once.
   */
  waitForRequest(name: string, fields?: Record<string, unknown>): Promise<LoggedRequest>;
}

const MAX_ENTRIES = 2000;

export function createRequestLog(): RequestLog {
  const loggedRequests: LoggedRequest[] = [];
  const pendingChecks = new Set<(entry: LoggedRequest) => void>();
  return {
    add(name, body) {
      const entry = { name, body, at: Date.now() };
      loggedRequests.push(entry);
      if (loggedRequests.length > MAX_ENTRIES) loggedRequests.shift();
      for (const resolveIfMatching of pendingChecks) resolveIfMatching(entry);
    },
    listRequests: (name) => loggedRequests.filter((entry) => entry.name === name),
    waitForRequest(name, fields = {}) {
      const matches = (entry: LoggedRequest) => entry.name === name && hasFields(entry.body, fields);
      const existingEntry = loggedRequests.find(matches);
      if (existingEntry) return Promise.resolve(existingEntry);
      return new Promise((resolve) => {
        const checkEntry = (entry: LoggedRequest) => {
          if (!matches(entry)) return;
          pendingChecks.delete(checkEntry);
          resolve(entry);
        };
        pendingChecks.add(checkEntry);
      });
    },
  };
}

function hasFields(body: unknown, fields: Record<string, unknown>): boolean {
  const bodyFields = (typeof body === 'object' && body !== null ? body : {}) as Record<string, unknown>;
  return Object.entries(fields).every(([name, value]) => isDeepStrictEqual(bodyFields[name], value));
}
